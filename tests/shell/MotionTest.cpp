/*
 * Checks the motion helpers against numbers worked out by hand: easing curves, routines that move,
 * shake and turn an object, values that swing with the clock, a component that turns for ever and
 * a ghost sprite that lags behind its target. Each test gets a new object to move and a host on
 * which its routines are started. A test sets a motion going, lets game time pass through Seconds
 * or Frames and reads the object again. Tolerances are wide where a moment may fall between two
 * frames, and a finished motion is compared exactly.
 */
#include "engine/core/Clock.h"
#include "engine/scene/World.h"
#include "game/shell/motion/Auto.h"
#include "game/shell/motion/BlurFollower.h"
#include "game/shell/motion/Rotate.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct Host : Component {};
struct MotionTest : tests::Player {
    Object& object = Object::Create("Moved");
    Host& host = Make<Host>();
};

TEST_F(MotionTest, CurvesHaveTheirShapes)
{
    // The loop relies on the order of the enumeration: after 0 the curves come in threes with the
    // in-out one last, so 3, 6 and on to 18 must pass through the middle at half time. The
    // tolerance leaves room for ExpoIn, which starts at 1/1024 and not at 0.
    for (int type = 0; type <= 18; ++type) {
        Easer ease = AutoEaseType(type);
        EXPECT_NEAR(ease(0), 0, 0.001f) << type;
        EXPECT_NEAR(ease(1), 1, 0.001f) << type;
        bool isInOut = type && type % 3 == 0;
        if (isInOut) EXPECT_NEAR(ease(0.5f), 0.5f, 0.001f) << type;
    }
    // Half squared is 0.25 and 1 - 0.5³ is 0.875, while the back and elastic curves leave the
    // range from 0 to 1. The types 19 and -1 lie just outside the loop above and must give the
    // time back unchanged.
    struct {
        AutoEaseType type;
        float at, value;
    } const cases[] = {
        {AutoEaseType::QuadIn, 0.5f, 0.25f},
        {AutoEaseType::CubeOut, 0.5f, 0.875f},
        {AutoEaseType::BackIn, 0.42f, -0.1f},
        {AutoEaseType::BackOut, 0.58f, 1.1f},
        {AutoEaseType::ExpoIn, 0, 1 / 1024.f},
        {AutoEaseType::SineOut, 0.5f, 0.7071f},
        {AutoEaseType::ElasticOut, 0.135f, 1.373f},
        {AutoEaseType(19), 0.3f, 0.3f},
        {AutoEaseType(-1), 0.3f, 0.3f},
    };
    for (auto [type, at, value] : cases)
        EXPECT_NEAR(Easer(type)(at), value, 0.001f) << int(type);
}

TEST_F(MotionTest, FliesAlongACurveAndEndsOnItsTarget)
{
    Object& parent = Object::Create("Parent");
    parent.SetLocalPosition({5, 5});
    object.SetParent(&parent);
    object.SetPosition({0, 0});
    // The parent's offset would show if local and world places were mixed up. Half way, a
    // quadratic curve weighs its start, control point and end by 1/4, 1/2 and 1/4: x is 4/4 = 1, y
    // is 4/2 + 4/4 = 3.
    Run flight = host.StartRoutine(Auto::CurveToGlobal(object, {0, 4}, {4, 4}, 1, AutoEaseType::Linear));
    Seconds(0.5);
    EXPECT_NEAR(object.Position().x, 1, 0.2);
    EXPECT_NEAR(object.Position().y, 3, 0.2);
    Seconds(0.6);
    EXPECT_EQ(object.Position(), (Vec3{4, 4}));
    EXPECT_FALSE(flight.IsRunning());
}

TEST_F(MotionTest, OvershootsAndStillEndsExactly)
{
    host.StartRoutine(Auto::MoveFrom(object, {8, 0}, 0.5f, AutoEaseType::BackOut));
    // No frame has passed yet, so starting the routine must itself have put the object near 8.
    EXPECT_GT(object.LocalPosition().x, 5);
    float lowest = 0;
    for (int i = 0; i < 40; ++i) {
        Frames();
        lowest = std::min(lowest, object.LocalPosition().x);
    }
    // BackOut rises to about 1.1, which takes the object to about 8 × (1 - 1.1) = -0.8 before it
    // settles on 0.
    EXPECT_LT(lowest, -0.5f);
    EXPECT_EQ(object.LocalPosition(), Vec3{});

    object.SetLocalRotation(350);
    host.StartRoutine(Auto::RotateTo(object, 10, 1, AutoEaseType::Linear));
    Seconds(0.5);
    // Half way from 350 to 10 is 0 or 360, which remainder makes equal; the longer way would be at
    // 180.
    EXPECT_NEAR(std::remainder(object.LocalRotation(), 360), 0, 1) << "the shorter way";
}

TEST_F(MotionTest, EndsWithItsObject)
{
    Run runs[] = {host.StartRoutine(Auto::MoveToGlobal(object, {4, 4}, 1, AutoEaseType::Linear)),
                  host.StartRoutine(Auto::Shake(object, {1, 1}, 1))};
    Frames(5);
    // The routines run on the host, which is not destroyed, so the loss of the moved object must
    // end them.
    object.Destroy();
    Frames(3);
    for (Run& run : runs)
        EXPECT_FALSE(run.IsRunning());
}

TEST_F(MotionTest, SwingsWithTheClock)
{
    Seconds(7);
    struct {
        float offset, wave, loop;
    } const cases[] = {{0, 5, 2}, {0.25f, 8, 3.5f}, {0.5f, 5, 5}, {0.75f, 2, 6.5f}};
    // The clock stands 1.0001 periods in, so the offset alone picks the phase. At a quarter Wave
    // is at its top of 8, while Loop has risen to 2 + 6 × 0.25 = 3.5.
    auto whole = float(Clock::Time() / 1.0001);  // so that a round begins now
    for (auto [offset, wave, loop] : cases) {
        EXPECT_NEAR(Auto::Wave(whole, 2.f, 8.f, offset), wave, 0.01);
        EXPECT_NEAR(Auto::Loop(whole, 2.f, 8.f, offset), loop, 0.01);
    }
}

TEST_F(MotionTest, TurnsWithoutEnd)
{
    auto& turning = object.Add<Rotate>();
    turning.speed = 2;
    turning.delay = 1;
    Seconds(1);
    EXPECT_EQ(object.LocalRotation(), 0);
    Seconds(1);
    EXPECT_NEAR(object.LocalRotation(), -288, 10);
    // Five more seconds add 5 × 288 = 1440 degrees, and the angle is not folded back into one
    // turn.
    Seconds(5);
    EXPECT_NEAR(object.LocalRotation(), -288 - 1440, 10);
}

TEST_F(MotionTest, AGhostTrailsByItsFrames)
{
    Ref<SpriteRenderer> target, ghost;
    World::Instance().Build([&] {
        target = object.Add<SpriteRenderer>();
        ghost = Make<SpriteRenderer>();
        auto& follower = Make<BlurFollower>();
        follower.DelayInFrames = 3;
        follower.TargetSpriteRenderer = target;
        follower.GhostSpriteRenderer = ghost;
    });
    for (int frame = 1; frame <= 8; ++frame) {
        object.SetLocalPosition({float(frame), 0});
        Frames();
        // In frame 3 the ghost first appears, where the target was in frame 1; in frame 8 it
        // stands where the target was in frame 6.
        EXPECT_EQ(ghost->IsEnabled(), frame >= 3);
        if (frame >= 3) EXPECT_EQ(ghost->GetObject().Position().x, float(frame - 2));
    }
}

}  // namespace
