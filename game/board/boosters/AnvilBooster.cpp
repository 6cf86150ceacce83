/*
 * Builds the anvil with its smoke trail and plays its landing, while the caller moves the object.
 * The caller is to use `FallBehindPanel` during the last stretch, `PlayHit` on the ground and then
 * `GetWaiter`, which looks at the shakes that `PlayHit` has stored.
 */
#include "game/board/boosters/AnvilBooster.h"

#include "game/board/boosters/ToolPicture.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

AnvilBooster& AnvilBooster::Make(Vec3 position)
{
    Object& object = Object::Create("Anvil");
    object.SetPosition(position);
    auto& anvil = object.Add<AnvilBooster>();
    AddToolPicture(object, "boosters/tool_anvil");
    anvil.trailSmoke = AddEmitter(object, {.Pictures = {"effects/smoke"},
                                           .PerSecond = 40,
                                           .Duration = 3,
                                           .Lifetime = {0.25f, 0.45f},
                                           .Speed = {0.1f, 0.5f},
                                           .Size = {0.5f, 0.9f},
                                           .Radius = 0.5f,
                                           .SizeOverLife = PuffSizes,
                                           .AlphaOverLife = {0.8f, 0.7f}});
    // The emitter is made even when effects are off, so `PlayHit` can stop it without asking.
    if (ParticlePool::ShowsEffects) anvil.trailSmoke->Play();
    AudioManager::Play(AudioTag::BoosterAnvil, PlayMode::Frame);
    return anvil;
}

void AnvilBooster::FallBehindPanel()
{
    for (SpriteRenderer* picture : GetObject().GetAll<SpriteRenderer>())
        picture->order = 5;
}

void AnvilBooster::PlayHit()
{
    trailSmoke->Stop();
    ParticlePool::PlayParticle(ParticlePool::AnvilHitParticle, GetObject().Position() + Vec3{0, 1.95f, 0});
    // Only the pictures vanish. The object has to stay, because `GetWaiter` still runs on this
    // component.
    for (SpriteRenderer* picture : GetObject().GetAll<SpriteRenderer>())
        picture->SetEnabled(false);
    Impact::Play(GetObject().Position(), 7, 0);
    shakes = ShakeAnimation::ShakeScreen(0.2f, 0.3f, 0, ShakeAnimation::Direction::Y);
}

Routine AnvilBooster::GetWaiter()
{
    for (const auto& shake : shakes)
        if (!shake->IsShakedCompleted) co_await NextFrame{};
    co_await NextFrame{};
}

}  // namespace game
