/*
 * Builds the boxing glove with its clips and particle emitters, and plays its effects while the
 * caller moves the object. The calls belong in order: PlayAnimationIn starts the stretch and the
 * streaks, ShakeScreen ends the streaks and keeps the shakes it starts, and PlayAnimationOut looks
 * at those shakes before it plays the second clip.
 */
#include "game/board/boosters/BoxingGloveBooster.h"

#include "game/board/boosters/ToolPicture.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/Impact.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

namespace {

constexpr const char *In = "BoxingGloveInAnimation", *Out = "BoxingGloveOutAnimation";
// The clip's keys run from 0 to 1, so at this speed it lasts about 1 / 1.42 = 0.7 seconds.
constexpr float OutSpeed = 1.42f;

}  // namespace

BoxingGloveBooster& BoxingGloveBooster::Make(Vec3 position)
{
    Object& object = Object::Create("BoxingGlove");
    object.SetPosition(position);
    auto& glove = object.Add<BoxingGloveBooster>();
    AddToolPicture(object, "boosters/tool_boxing_glove");
    auto& animator = object.Add<Animator>();
    using Property = Clip::Property;
    // The glove grows longer as it grows flatter, holds that from 0.3 to 0.8, and ends at scale 1,
    // where the other clip begins.
    animator.clips[In].tracks = {{"", Property::ScaleX, {{0, 0.8f}, {0.3f, 1.25f}, {0.8f, 1.25f}, {1, 1}}},
                                 {"", Property::ScaleY, {{0, 1.15f}, {0.3f, 0.85f}, {0.8f, 0.85f}, {1, 1}}}};
    animator.clips[Out].tracks = {{"", Property::ScaleX, {{0, 1}, {0.4f, 0.85f}, {1, 1}}},
                                  {"", Property::Rotation, {{0, 0}, {0.3f, 12}, {0.7f, -8}, {1, 0}}}};
    glove.animator = animator;
    glove.explodeParticle = AddEmitter(object, {.Pictures = {"effects/streak"},
                                                .PerSecond = 70,
                                                .Duration = 2,
                                                .Lifetime = {0.2f, 0.35f},
                                                .Speed = {3, 6},
                                                .Size = {0.5f, 1.1f},
                                                .Box = {0.3f, 1.1f},
                                                .Direction = 180,
                                                .DirectionSpread = 10,
                                                .Light = 0.7f,
                                                .Stretch = 0.1f,
                                                .FacesFlight = true});
    glove.hitParticle = AddEmitter(object, {.Pictures = {"effects/star"},
                                            .Count = 16,
                                            .Lifetime = {0.3f, 0.6f},
                                            .Speed = {3, 7},
                                            .Size = {0.25f, 0.5f},
                                            .Drag = 0.7f});
    return glove;
}

void BoxingGloveBooster::PlayAnimationIn(float duration)
{
    // The clip is one second long at speed 1, so the reciprocal stretches it to the duration,
    // which must not be zero: 0.56 seconds gives a speed of about 1.79.
    animator->speed = 1 / duration;
    animator->Play(In);
    if (ParticlePool::ShowsEffects) explodeParticle->Play();
    AudioManager::Play(AudioTag::BoosterBoxing, PlayMode::Frame);
}

void BoxingGloveBooster::ShakeScreen()
{
    if (ParticlePool::ShowsEffects) hitParticle->Play();
    // Outside the check for effects, so streaks already flying also stop if effects have been
    // turned off meanwhile.
    explodeParticle->Stop();
    Impact::Play(GetObject().Position(), 6, 0);
    shakes = ShakeAnimation::ShakeScreen(0.08f, 0.3f, 0.3f, ShakeAnimation::Direction::X);
}

// After the fixed pause, each shake still unfinished adds at most one frame, so this does not wait
// for the shaking to end.
Routine BoxingGloveBooster::PlayOut()
{
    co_await Seconds{0.33};
    for (const auto& shake : shakes)
        if (!shake->IsShakedCompleted) co_await NextFrame{};
    animator->speed = OutSpeed;
    animator->Play(Out);
}

}  // namespace game
