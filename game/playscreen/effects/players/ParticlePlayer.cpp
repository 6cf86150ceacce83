/*
 * Starts, watches and ends particle effects, and adapts them before they play. Play sets `Acting`;
 * while it holds, Update asks DoRecycleControl whether the main particle has died, and DoRecycle
 * then returns the effect to its pool or destroys it. The derived players change burst counts,
 * colours, pictures, sorting or seeds, and hook into the same cycle by overriding its steps.
 */
#include "game/playscreen/effects/players/ParticlePlayer.h"

#include <array>
#include <string>

#include "game/core/PerStart.h"
#include "game/playscreen/effects/players/EffectColors.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

void ParticlePlayer::Play()
{
    Acting = true;
    for (auto& system : Particles)
        if (system) system->Play();
}

void ParticlePlayer::Update()
{
    if (Acting) DoRecycleControl();
}

void ParticlePlayer::DoRecycleControl()
{
    if (!MainParticle || !MainParticle->IsAlive()) DoRecycle();
}

void ParticlePlayer::DoRecycle()
{
    if (!CreatedFromPool) {
        GetObject().Destroy();
        return;
    }
    // Cleared so that Update leaves the effect alone while it rests in the pool.
    Acting = false;
    GetObject().SetParent(nullptr);
    ObjectPool::Recycle(this);
}

void ParticlePlayer::DoStop()
{
    for (auto& system : Particles)
        if (system) system->Stop();
}

void ParticlePlayer::SoftStop()
{
    // `Acting` stays set, so Update still recycles the effect after the last particles have died.
    if (Acting) DoStop();
}

void ParticlePlayer::HardStop()
{
    if (!Acting) return;
    DoStop();
    // Virtual, so a derived player's clean-up runs here too.
    DoRecycle();
}

void ParticlePlayer::PlayWithoutParent()
{
    GetObject().SetParent(nullptr);
    Play();
}

void BurstModifierParticlePlayer::SetParticleCount(float multiplier)
{
    // The template's counts are saved before the first change. Later calls scale from these: 0.5
    // twice gives half, not a quarter. The list of systems must keep its order from then on, as
    // the two are paired by index.
    if (bursts.empty())
        for (auto& system : BurstModifierParticles)
            bursts.push_back(system->bursts);
    CountBursts(multiplier);
}

void BurstModifierParticlePlayer::CountBursts(float multiplier)
{
    for (size_t i = 0; i < bursts.size(); ++i) {
        BurstModifierParticles[i]->bursts = bursts[i];
        // Rounds towards zero: 5 particles at 0.5 become 2.
        for (ParticleSystem::Burst& burst : BurstModifierParticles[i]->bursts)
            burst.count = int(float(burst.count) * multiplier);
    }
}

void BurstModifierParticlePlayer::DoRecycle()
{
    // The pool hands out the same object again, so the counts must be restored before it goes
    // back. Without a saved count this does nothing.
    CountBursts(1);
    ParticlePlayer::DoRecycle();
}

void SolidColorParticlePlayer::SetColor(ItemType cube)
{
    struct Pictures {
        SpriteRef cube;
        std::vector<SpriteRef> shards;
    };
    // Loaded at the first call and shared by all players; the index is the match colour.
    static const auto pictures = [] {
        std::array<Pictures, MatchColorCount> all;
        for (int color = 0; color < MatchColorCount; ++color) {
            const std::string name(NameOf(MatchType(color)));
            all[color].cube = Sprites::Get(std::string("items/cube_") + name);
            for (const char* shard : {"_1", "_2", "_3"})
                all[color].shards.push_back(Sprites::Get(std::string("effects/shard_") + name + shard));
        }
        return all;
    }();
    // The distance from SolidColor1 is the colour's index; what is no cube gets red.
    MatchType color = IsCube(cube) ? MatchType(int(cube) - int(ItemType::SolidColor1)) : MatchType::Red;
    for (auto& system : {Glow, CubeFragments})
        if (system) system->colors = {EffectColor(color)};
    if (BigPieces) BigPieces->sprites = pictures[int(color)].shards;
    if (Cube) Cube->sprites = {pictures[int(color)].cube};
}

void SolidColorParticlePlayer::EnableSmokeParticle(bool on)
{
    if (SmokeParticle) SmokeParticle->GetObject().SetActive(on);
}

void SortingParticlePlayer::SetOrder(Layer layer, int order)
{
    if (FirstParticle) FirstParticle->SetOrder(layer, order);
    // One step higher, to lie over the first part.
    if (SecondParticle) SecondParticle->SetOrder(layer, order + 1);
}

void ShadowParticlePlayer::Play()
{
    if (Shadows.empty()) return;
    static PerStart<uint32_t> seed = 0;
    for (size_t i = 0; i < Shadows.size(); ++i) {
        if (!Shadows[i]) return;
        // Raised at even indices only, so a pair shares its seed: four entries get 1, 1, 2, 2 and,
        // at the next play, 3, 3, 4, 4.
        if (i % 2 == 0) ++seed;
        Shadows[i]->seed = seed;
    }
    ParticlePlayer::Play();
}

}  // namespace game
