/*
 * Runs a box that opens at the first hit and fires rockets at the second. LayeredItem handles the
 * layers; once it lets a hit through, TryExplode sets the firing flag and starts Fire, but answers
 * false because the box must stay until its rockets have left. Fire stands all the rockets in the
 * box, launches them one after another and at last explodes the box.
 */
#include "game/board/controllers/FireworksController.h"
#include "game/board/falls/FallManager.h"
#include "game/items/Kinds.h"
#include "game/items/fireworks/FireworksRocket.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

/// A box of rockets. The first hit opens it; the second fires three of them at what the level needs most.
class FireworksItem : public LayeredItem {
public:
    void AfterPoolInit() override;
    // The rockets are placed around one fixed spot, so the box must not fall away from them.
    bool CanFall() const override { return !isFiring; }
    bool TryExplode(bool forceSameFrame) override;
    /// Only to pop its bubble.
    int GetFireworksPriority() const override { return CurrentCell() && CurrentCell()->HasBubble ? 3 : -1; }
    void PlayExplodeAudio() override {}
    void PlayOnExplodeStartedAnimation() override {}

private:
    Routine Fire();

    bool isFiring = false;
};

constexpr float BetweenRockets = 0.12f, AfterLast = 0.15f;
const std::vector<Color> Party = {Color::Rgb(0xFFD25A), Color::Rgb(0xFF6FD0), Color::Rgb(0x57D3FF), White};

const Template FireworksTemplate = LayeredItemTemplate<FireworksItem>("Fireworks", kinds::Fireworks);
const Template BoxOpens =
    Effect("FireworksOpen", {Flash(1.6f, 0.2f, White), Chips(12, Party, {"effects/confetti_1", "effects/confetti_2"})});
const Template BoxFires =
    Effect("FireworksLaunch", {Flash(2.2f, 0.3f, Party[0]), Smoke(10, White, 1), Sparkles(12, Party)});

}  // namespace

const ItemKind kinds::Fireworks{
    .Type = ItemType::Fireworks,
    .Traits = {.Score = 0, .HurtByMatches = Matches::AnyColor, .CastsShadow = true},
    .Layers = {{"items/fireworks_2"}, {"items/fireworks_1", {AudioTag::FireworksTransform}, &BoxOpens}},
    .Resources = {.Prefab = &FireworksTemplate,
                  .Particles = {&BoxFires, &FireworksRocket::Burst},
                  .ParticlesAhead = 9,
                  .AudioClips = {{AudioTag::FireworksFly}, {AudioTag::FireworksHit}},
                  .Sprites = {"items/fireworks_0"},
                  .RecycledAtStart = {&FireworksRocket::Rocket}},
};

void FireworksItem::AfterPoolInit()
{
    LayeredItem::AfterPoolInit();
    // A box out of the pool would otherwise neither fall nor take a hit.
    isFiring = false;
}

bool FireworksItem::TryExplode(bool forceSameFrame)
{
    if (isFiring || !LayeredItem::TryExplode(forceSameFrame)) return false;
    isFiring = true;
    // Set before Fire, because the rockets register with this controller when they take off.
    FireworksController::Instance().SetGrid(*CurrentCell()->CurrentGrid);
    CurrentLevel->Attempt->StartRoutine(Fire());
    return false;
}

Routine FireworksItem::Fire()
{
    Hold busy = FallManager::StatAnimation();
    const Vec3 place = CurrentCell()->GetFrozenPosition();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[0], place - Vec3{0, 0.5f});
    co_await NextFrame{};
    // Nothing waits between here and the last Prepare, so the new picture and the rockets appear
    // in the same frame.
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[0]);
    Tween::PunchScale(*RelativeContainer, {0.15f, -0.2f}, 0.4f, 5);
    std::vector<LifeRef<FireworksRocket>> rockets;
    for (int slot = 0; slot < FireworksRocket::Count; ++slot)
        rockets.emplace_back(ObjectPool::Spawn<FireworksRocket>(FireworksRocket::Rocket));
    for (int slot = 0; slot < FireworksRocket::Count; ++slot)
        rockets[std::size_t(slot)]->Prepare(*CurrentLevel->Attempt, place, slot);
    for (auto& rocket : rockets) {
        // A rocket may have gone during the waits, hence the LifeRef and this test.
        if (rocket) rocket->Launch();
        co_await Seconds{BetweenRockets};
    }
    co_await Seconds{AfterLast};
    StartExplode();
}

}  // namespace game
