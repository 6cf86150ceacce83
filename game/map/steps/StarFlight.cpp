/*
 * Lets the stars of a level appear in the view and drop into the chest one after another. FlyStars
 * starts a sequence for each star at once, with growing delays, and waits as long as the slowest
 * takes. Each sequence cleans up after itself: when it completes, it destroys its star, tells the
 * chest and plays the sound of the landing.
 */
#include "game/map/steps/StarFlight.h"

#include <array>

#include "engine/drawing/particles/ParticleSystem.h"
#include "engine/tween/Tween.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

// Poses and the landing sounds have room for just this many stars.
constexpr int Most = 3, Order = 1600;
// The width of view that the places and sizes were made for. A view half as wide halves them both.
constexpr float DesignWidth = 10.24f;

/// Where a star shows itself, from the middle of the view, and how it leans there and on its way down.
struct Pose {
    Vec2 place;
    float firstAngle, secondAngle, scale;
};
// The row is the number of stars less one, the column the star's index; the places left over in
// the first two rows aren't read.
constexpr std::array<std::array<Pose, Most>, Most> Poses{{
    {{{{0, -2.474f}, 0, -4, 1.7f}}},
    {{{{1.59f, -3.36f}, -9.63f, -8, 1.68f}, {{-1.2f, -3.4f}, 5.86f, 6.8f, 1.68f}}},
    {{{{2.608f, -2.474f}, 20, 8.5f, 1.7f}, {{0.13f, -3.42f}, 7.6f, 3, 2}, {{-2.776f, -3.41f}, 0, -5.73f, 1.72f}}},
}};

const Emitter Trail{.Pictures = {"effects/sparkle"},
                    .PerSecond = 45,
                    .Loops = true,
                    .Lifetime = {0.25f, 0.5f},
                    .Speed = {0.1f, 0.6f},
                    .Size = {0.2f, 0.45f},
                    .Rotation = 0,
                    .Colors = {Color::Rgb(0xFFE27A), White},
                    .SizeOverLife = {1, 0}};

/// Comes up so fast that it is blurred at first, and throws no shadow.
struct LevelStar : Component {
    static const Template Prefab;
    Ref<ParticleSystem> TrailParticle;
    Ref<SpriteRenderer> StarSpriteRenderer, ShadowSpriteRenderer;

    void Sharpen()
    {
        StarSpriteRenderer->sprite = Sprites::Get("map/star");
        ShadowSpriteRenderer->SetEnabled(true);
    }
};

const Template LevelStar::Prefab("LevelStar", [](Object& object) {
    auto& star = object.Add<LevelStar>();
    star.TrailParticle = AddEmitter(object, Trail, Layer::UI, Order);
    Screen parts(object, Layer::UI, Order + 1);
    star.ShadowSpriteRenderer = parts.At(0.06f, -0.14f).Picture("map/star_shadow", {1.36f, 1.36f});
    star.ShadowSpriteRenderer->SetAlpha(0.4f);
    star.ShadowSpriteRenderer->SetEnabled(false);
    star.StarSpriteRenderer = parts.At(0, 0).Picture("map/star_blur", {1.2f, 1.2f});
});

AudioTag LandingSound(int left)
{
    // Read with the number of stars still to land: three stars play StarChestOpen1, 2 and 3 in
    // turn, and a single one plays StarChestOpen3.
    static constexpr AudioTag Sounds[] = {AudioTag::StarChestOpen3, AudioTag::StarChestOpen2, AudioTag::StarChestOpen1};
    return Sounds[left];
}

/// Gives the seconds until it has landed.
float FlyOne(const Ref<StarChestIcon>& chest, int index, int count, Vec3 start)
{
    // Count must lie between 1 and Most, and index below count.
    const Pose& pose = Poses[std::size_t(count - 1)][std::size_t(index)];
    const float unit = CameraHelper::Width / DesignWidth;
    // Of three stars the last waits 1.1 seconds, starts down 1.2 later and falls for 0.6, so it
    // lands after 2.9; the first lands after 2.3.
    const float wait = 0.7f + 0.2f * float(index), down = 1 + 0.1f * float(index);
    auto& levelStar = LevelStar::Prefab.Instantiate<LevelStar>(nullptr, start + Vec3{0, 0.5f * float(index + 1)});
    Object& star = levelStar.GetObject();
    // Without size the star stays unseen during its delay.
    star.SetLocalScale(0);
    star.SetLocalRotation(22.5f);
    Sequence flight(star);
    // Times count from the end of the delay. Growing and moving take 0.7 seconds, so the star
    // rests for a moment before it starts down at 1 or later.
    flight.Insert(0, Tween::Scale(star, pose.scale * unit, 0.7f).SetEase(Ease::OutBack))
        .Insert(0, Tween::Move(star, pose.place * unit, 0.7f).SetEase(Ease::OutBack))
        .Insert(0, Tween::Rotate(star, pose.firstAngle, 0.5f).SetEase(Ease::OutSine))
        .Call(0.25f, [] { AudioManager::Play(AudioTag::ChestCardTurn, PlayMode::Frame); })
        .Call(0.38f, Call(levelStar, &LevelStar::Sharpen))
        .Call(down, Call(*levelStar.TrailParticle, &ParticleSystem::Play))
        .Insert(down, Tween::Rotate(star, pose.secondAngle, 0.15f).SetEase(Ease::OutSine))
        .Insert(down, Tween::Scale(star, unit * 0.7f, 0.6f).SetEase(Ease::InSine))
        .Insert(down, Tween::Move(star, chest->StarPlace(), 0.6f).SetEase(Ease::InCubic))
        .Insert(down + 0.1f, Tween::Rotate(star, 16.5f, 0.45f).SetEase(Ease::InSine));
    flight.SetDelay(wait);
    // Only the last star has none left behind it, which the chest is told. The chest may be gone
    // by then; the star is removed and the sound played even so.
    flight.OnComplete([chest, star = Ref<Object>(star), left = count - 1 - index] {
        star->Destroy();
        if (chest) chest->IncreaseStarCount(left == 0);
        AudioManager::Play(LandingSound(left), PlayMode::Frame);
    });
    // Must match the sequence above: its longest tweens begin at down and last 0.6 seconds.
    return wait + down + 0.6f;
}

}  // namespace

Routine FlyStars(Ref<StarChestIcon> chest, int count, Vec3 start)
{
    // Sharpen puts this picture on in mid-flight, so it has to be ready before a star starts.
    co_await Until{[] { return Sprites::IsReady(Sprites::Get("map/star")); }};
    // More than three would read past the poses. With 0 no star starts, and the wait at the end is
    // 0.
    count = std::min(count, Most);
    float seconds = 0;
    for (int i = 0; i < count; ++i)
        seconds = std::max(seconds, FlyOne(chest, i, count, start));
    // The stars overlap, so the latest landing counts and not the sum: 2.9 seconds for three.
    co_await Seconds{double(seconds)};
}

}  // namespace game
