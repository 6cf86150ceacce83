#include "game/board/boosters/AnvilBooster.h"

#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

AnvilBooster& AnvilBooster::Make(Vec3 position)
{
    Object& object = Object::Create("Anvil");
    object.SetPosition(position);
    auto& anvil = object.Add<AnvilBooster>();
    anvil.picture = object.Add<SpriteRenderer>(Sprites::Get("boosters/tool_anvil"), Layer::UI, 310);
    anvil.trailSmoke = AddEmitter(object, {.Pictures = {"effects/smoke"},
                                           .PerSecond = 40,
                                           .Duration = 3,
                                           .Lifetime = {0.25f, 0.45f},
                                           .Speed = {0.1f, 0.5f},
                                           .Size = {0.4f, 0.8f},
                                           .Radius = 0.35f,
                                           .AlphaOverLife = {0.6f, 0}});
    if (ParticlePool::ShowsEffects) anvil.trailSmoke->Play();
    AudioManager::Play(AudioTag::BoosterAnvil, PlayMode::Frame);
    return anvil;
}

void AnvilBooster::FallBehindPanel()
{
    picture->order = 5;
}

void AnvilBooster::PlayHit()
{
    trailSmoke->Stop();
    ParticlePool::PlayParticle(ParticlePool::AnvilHitParticle, GetObject().Position() + Vec3{0, 1.95f, 0});
    picture->SetEnabled(false);
    shakes = ShakeAnimation::ShakeScreen(0.2f, 0.3f, 0, ShakeAnimation::Direction::Y);
}

Routine AnvilBooster::GetWaiter()
{
    for (const auto& shake : shakes)
        if (!shake->IsShakedCompleted) co_await NextFrame{};
    co_await NextFrame{};
}

}  // namespace game
