/*
 * Creates tweens and sequences, advances the test clock frame by frame, and checks the object's
 * position, whether the handle still holds, and which callbacks ran. The callbacks write to the
 * shared `trace`; TakeTrace returns it and empties it, so a check sees just what came since the
 * one before. Most moves are linear, which makes an expected position plain arithmetic on the
 * elapsed time. Tolerances around 0.05 allow for time advancing in whole frames, while exact
 * comparisons are kept for ends, where a tween has to land on its value.
 */
#include "engine/tween/Tween.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

struct TweenTest : tests::Engine {
    // The trace is a global and outlives a fixture, so what an earlier test in the same process
    // left behind has to go first.
    TweenTest() { trace.clear(); }
    Object& object = Object::Create("object");

    Tween MoveRight(float by, float duration) { return Tween::MoveX(object, by, duration).SetEase(Ease::Linear); }
    float X() { return object.Position().x; }
    // Captures the bare pointer, and the callback runs long after this call returns. Pass string
    // literals, which live as long as the program.
    static auto Says(const char* event)
    {
        return [event] { Note(event); };
    }
};

TEST_F(TweenTest, RunsFromTheNextTweenPhaseOn)
{
    // Calls SetPosition after creating the tween, so a start value read at creation would be 0 and
    // give 1 after one frame instead of 1.8333.
    Tween tween = MoveRight(6, 0.1f).OnComplete(Says("complete")).OnKill(Says("kill"));
    object.SetPosition({1, 0});  // start values are read when it begins
    EXPECT_EQ(TakeTrace(), "");
    Frames();
    // A frame is 1/60 s, so 0.1 s takes six of them. The way from 1 to 6 is 5 long: one frame
    // gives 1 + 5/6, three give 1 + 5/2.
    EXPECT_NEAR(X(), 1 + 5 / 6.f, 1e-4);
    EXPECT_EQ(TakeTrace(), "");
    Frames(2);
    EXPECT_NEAR(X(), 1 + 5 / 2.f, 1e-4);
    Frames(3);
    // The sixth frame must land on 6 exactly, clear the handle and report completion before the
    // kill.
    EXPECT_EQ(X(), 6);
    EXPECT_FALSE(tween);
    EXPECT_EQ(TakeTrace(), "complete|kill|");
}

TEST_F(TweenTest, LoopsDelayAndEnds)
{
    // `seconds` counts from the end of the delay and a round takes one second, going from 0 to 2.
    // Back and forth at 1.25 is a quarter into the way back: 2 - 0.5 = 1.5. Two such rounds end at
    // 0, three at 2. Incremental rounds start where the last one ended, so 1.5 gives 2 + 1 = 3 and
    // the end is 6. At 100.5 the endless one is halfway through a forward round, at 1.
    struct Case {
        int loops;
        Loop kind;
        double seconds;
        float x;
    } cases[] = {
        {3, Loop::Restart, 1.5, 1},         {3, Loop::Restart, 3.1, 2},      {3, Loop::BackAndForth, 1.5, 1},
        {3, Loop::BackAndForth, 1.25, 1.5}, {2, Loop::BackAndForth, 2.1, 0}, {3, Loop::BackAndForth, 3.1, 2},
        {3, Loop::Incremental, 1.5, 3},     {3, Loop::Incremental, 3.1, 6},  {-1, Loop::BackAndForth, 100.5, 1},
    };
    for (auto& [loops, kind, seconds, x] : cases) {
        object.SetPosition({});
        Tween tween = MoveRight(2, 1).SetDelay(0.5f).SetLoops(loops, kind);
        Seconds(0.5 + seconds);
        EXPECT_NEAR(X(), x, 0.05) << loops << " " << int(kind) << " " << seconds;
        // Rounds last one second, so the seconds can be compared with the number of loops
        // directly. A negative number never runs out.
        EXPECT_EQ(bool(tween), loops < 0 || seconds < loops);
        // One that is still running would go on moving the object during the next case.
        tween.Kill();
    }
}

TEST_F(TweenTest, KillWithAndWithoutCompleting)
{
    Tween tween = MoveRight(2, 1).OnComplete(Says("complete")).OnKill(Says("kill"));
    Seconds(0.5);
    tween.Kill();
    // The handle is already dead here, so asking for completion must neither move the object on to
    // 2 nor report anything again.
    tween.Kill(true);
    EXPECT_NEAR(X(), 1, 0.05);
    EXPECT_EQ(TakeTrace(), "kill|");
    tween = MoveRight(2, 1).OnComplete(Says("complete")).OnKill(Says("kill"));
    // No frame has passed since this tween was made. Completing it still puts the object on its
    // end value at once.
    tween.Kill(true);
    EXPECT_EQ(X(), 2);
    EXPECT_EQ(TakeTrace(), "complete|kill|");
}

// Ending a tween from inside its own setter must not break the update that is just calling it, nor
// report the end twice.
TEST_F(TweenTest, CallbacksMayEndTheirOwnTween)
{
    for (bool complete : {false, true}) {
        // The lambda refers to the variable that is still being initialised. That works because
        // the setter isn't called before the first frame, when the handle has been assigned.
        Tween tween = Tween::Number(0, 1, 1, [&](float) { tween.Kill(complete); });
        tween.OnComplete(Says("complete")).OnKill(Says("kill"));
        // The first frame already ends it; the other two show that nothing is called afterwards.
        Frames(3);
        EXPECT_FALSE(tween);
        EXPECT_EQ(TakeTrace(), complete ? "complete|kill|" : "kill|");
    }

    // An exception from a callback doesn't leave the update. It is collected as an error, which
    // the test has to take.
    Tween::After(0, [] { throw std::runtime_error("broken"); });
    Frames();
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("broken")));
}

TEST_F(TweenTest, EndsSilentlyWithItsTarget)
{
    Tween tween = MoveRight(2, 1).OnComplete(Says("complete"));
    // The third argument ties the delayed call to the object, which it doesn't otherwise touch, so
    // it goes with the object too.
    Tween::After(0.1f, Says("never"), &object);
    Frames();
    object.Destroy();
    Frames();
    EXPECT_FALSE(tween);
    // Runs past both due times, 0.1 s and 1 s, to show that neither callback comes late.
    Seconds(1);
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(TweenTest, FromAndRelative)
{
    object.SetPosition({5, 0});
    // From() takes effect at once, without a frame: the object jumps to 1 and then runs back to 5,
    // where it stood.
    MoveRight(1, 1).From();
    EXPECT_EQ(X(), 1);
    Seconds(1.1);
    EXPECT_EQ(X(), 5);
    // Relative, the 2 is a distance: from 5 it ends at 7.
    MoveRight(2, 1).SetRelative();
    Seconds(1.1);
    EXPECT_EQ(X(), 7);
}

// Both would move one unit per second. The clock runs at half speed and the first tween at double,
// which cancels out; the unscaled one ignores the clock's scale. After 61 frames, about one
// second, both are near 1.
TEST_F(TweenTest, TimeScales)
{
    Object& other = Object::Create("other");
    MoveRight(10, 10).SetTimeScale(2);
    Tween::MoveX(other, 10, 10).SetEase(Ease::Linear).SetUnscaled();
    Clock::SetTimeScale(0.5f);
    Frames(61);
    EXPECT_NEAR(X(), 1, 0.05);
    EXPECT_NEAR(other.Position().x, 1, 0.05);
}

TEST_F(TweenTest, AreFoundByTargetAndOwner)
{
    Object& owner = Object::Create("owner");
    // The first is found through the object it moves; the second moves nothing and is found
    // through its owner.
    Tween first = MoveRight(2, 1), second = Tween::After(1, Says("never")).SetOwner(owner);
    Tween::KillAll(object);
    Tween::KillAll(owner);
    EXPECT_FALSE(first || second);
}

TEST_F(TweenTest, PathsPassTheirPointsAndShakesEndAtRest)
{
    object.SetPosition({1, 1});
    // Halfway through a round the object passes the first of the two points. The second round,
    // over after 2 of the 2.1 seconds, ends on the last point again.
    Tween path = Tween::Path(object, {{2, 5}, {4, 0}}, 1).SetEase(Ease::Linear).SetLoops(2);
    Seconds(0.5);
    EXPECT_LT((object.Position() - Vec3(2, 5)).Length(), 0.3f);
    Seconds(1.6);
    EXPECT_LT((object.Position() - Vec3(4, 0)).Length(), 1e-4f);
    float furthest = 0;
    Tween::Shake(object, 0.5f, {1, 1, 0});
    Tween::PunchScale(object, One, 0.5f);
    // 36 frames are 0.6 s, a little more than the 0.5 s of both effects. The distance is taken
    // after each frame because a shake may be near its rest in any single one.
    for (int frame = 0; frame < 36; ++frame) {
        Frames();
        furthest = std::max(furthest, (object.Position() - Vec3(4, 0)).Length());
    }
    EXPECT_GT(furthest, 0.2f);
    EXPECT_LT((object.Position() - Vec3(4, 0)).Length(), 1e-4f);
    EXPECT_EQ(object.LocalScale(), One);
}

// A frame of 0.3 s covers the due times of two plain tweens, three calls and an inserted tween,
// made in another order than they are due. They must come sorted by time across tweens and
// sequence: the inserted one starts at 0.1, waits 0.05 and so comes at 0.15, between 0.12 and 0.2.
// The sequence runs although its temporary handle is gone after the statement.
TEST_F(TweenTest, OneLongFrameFiresAllCallbacksInTimeOrder)
{
    Frames();
    Tween::After(0.2f, Says("tween 0.2"));
    Sequence()
        .Call(0.25f, Says("call 0.25"))
        .Call(0, Says("call 0"))
        .Insert(0.1f, Tween::After(0.05f, Says("inner 0.15")))
        .Call(0.05f, Says("call 0.05"));
    Tween::After(0.12f, Says("tween 0.12"));
    Frames(1, 0.3);
    EXPECT_EQ(TakeTrace(), "call 0|call 0.05|tween 0.12|inner 0.15|tween 0.2|call 0.25|");
}

TEST_F(TweenTest, ASequenceRunsStepsOneAfterTheOther)
{
    Sequence line(object);
    // Scaling takes 0 to 0.5, the move to the right 0.5 to 1.5 with the joined one beside it from
    // 0.5 to 1. The call comes at 1.5, the pause lasts until 2 and the way back until 3.
    line.Append(Tween::Scale(object, 2, 0.5f).OnComplete(Says("scaled")))
        .Append(MoveRight(2, 1))
        .Join(Tween::MoveY(object, 4, 0.5f).SetEase(Ease::Linear))
        .Call(Says("first done"))
        .AppendInterval(0.5f)
        .Append(Tween::MoveX(object, 0, 1).SetEase(Ease::Linear))
        .OnComplete(Says("complete"));
    EXPECT_FLOAT_EQ(line.Duration(), 3);
    Seconds(1);
    EXPECT_NEAR(X(), 1, 0.05);
    EXPECT_EQ(object.Position().y, 4);
    EXPECT_EQ(TakeTrace(), "scaled|");
    Seconds(1.5);
    // 2.5 s in, the last move is halfway from 2 back to 0.
    EXPECT_NEAR(X(), 1, 0.05);
    Seconds(0.6);
    EXPECT_EQ(X(), 0);
    EXPECT_EQ(TakeTrace(), "first done|complete|");
}

TEST_F(TweenTest, SequencesLoopAndTurn)
{
    auto build = [&] {
        Sequence line;
        // A round takes two seconds: 0 to 2 in the first, 2 to 6 in the second, with a call in
        // between.
        line.Append(MoveRight(2, 1)).Append(MoveRight(6, 1)).Call(1, Says("middle"));
        return line;
    };
    // Back and forth at 2.5 is half a second into the way back: 6 - 2 = 4. At 3.5 it has passed
    // the call a second time, yet "middle" stands there once, as calls stay silent on the way
    // back. The endless one at 9.5 has four rounds behind it and is 1.5 s into the fifth, hence
    // five calls.
    struct Case {
        int loops;
        Loop kind;
        double seconds;
        float x;
        const char* calls;
    } cases[] = {
        {2, Loop::Restart, 2.5, 1, "middle|"},
        {2, Loop::Restart, 4.1, 6, "middle|middle|"},
        {2, Loop::BackAndForth, 2.5, 4, "middle|"},
        {2, Loop::BackAndForth, 3.5, 1, "middle|"},
        {2, Loop::BackAndForth, 4.1, 0, "middle|"},
        {3, Loop::BackAndForth, 5.5, 4, "middle|middle|"},
        {-1, Loop::Restart, 9.5, 4, "middle|middle|middle|middle|middle|"},
    };
    for (auto& [loops, kind, seconds, x, calls] : cases) {
        object.SetPosition({});
        Tween line = build().SetLoops(loops, kind);
        Seconds(seconds + 0.01);
        EXPECT_NEAR(X(), x, 0.12) << loops << " " << int(kind) << " " << seconds;
        EXPECT_EQ(TakeTrace(), calls) << loops << " " << int(kind) << " " << seconds;
        line.Kill();
    }
}

TEST_F(TweenTest, SequencesNest)
{
    Sequence inner;
    inner.Append(MoveRight(1, 0.5f)).Call(Says("inner")).SetLoops(2, Loop::Restart);
    Tween endless = Tween::Scale(object, 2, 0.1f).SetLoops(-1, Loop::BackAndForth);
    Sequence outer;
    // The delay is sped up as well: one second of delay and one of playing take one second
    // together at double speed. At 0.5 s nothing has moved yet, at 1.1 s it is over.
    outer.Append(inner).Join(endless).Call(Says("outer")).SetDelay(1).SetTimeScale(2);
    // Two rounds of 0.5 s make up the duration; the endless tween joined to them doesn't lengthen
    // it.
    EXPECT_FLOAT_EQ(outer.Duration(), 1);
    Seconds(0.5);
    EXPECT_NEAR(X(), 0, 1e-4);
    Seconds(0.6);
    EXPECT_EQ(TakeTrace(), "inner|inner|outer|");
    EXPECT_FALSE(outer || inner || endless);
    // Nested ones end with the outer sequence, the endless one included, so whoever waits for them
    // isn't left waiting.
    EXPECT_TRUE(inner.Ended()->IsDone() && endless.Ended()->IsDone());
}

TEST_F(TweenTest, AnEaseOverTheWholeSequence)
{
    Sequence line;
    // The ease bends the time of the whole line: after one of two seconds it gives 0.5 * 0.5 =
    // 0.25, which is 0.5 s into the line and thus x = 0.5.
    line.Append(MoveRight(1, 1)).Append(MoveRight(2, 1)).SetEase(Ease::InQuad);
    Seconds(1);
    EXPECT_NEAR(X(), 0.5, 0.05);
    Seconds(1.1);
    EXPECT_EQ(X(), 2);
}

// Completion waits for the next update, so that a listener added after the creation still hears
// it.
TEST_F(TweenTest, AnEmptySequenceCompletesAtTheNextUpdate)
{
    Sequence empty;
    empty.OnComplete(Says("complete"));
    EXPECT_EQ(TakeTrace(), "");
    Frames();
    EXPECT_EQ(TakeTrace(), "complete|");
    EXPECT_FALSE(empty);
}

TEST_F(TweenTest, ASequenceSeeksWithoutItsCallbacks)
{
    Sequence line;
    line.Append(MoveRight(2, 1)).Call(Says("never")).Append(MoveRight(4, 1)).Call(Says("end"));
    // Seeking to 1.5 finishes the first move and does half of the second, 2 + 1 = 3, and passes
    // the call at 1 silently. Seeking back to 0.5 undoes that. Played on from 1.5, the line
    // reaches just the call at its end.
    line.Goto(1.5f);
    EXPECT_NEAR(X(), 3, 1e-4);
    line.Goto(0.5f);
    EXPECT_NEAR(X(), 1, 1e-4);
    line.Goto(1.5f);
    Seconds(0.6);
    EXPECT_EQ(X(), 4);
    EXPECT_EQ(TakeTrace(), "end|");
}

TEST_F(TweenTest, ASequenceSurvivesATargetAndGoesWithItsOwner)
{
    Object& target = Object::Create("target");
    Sequence line(object);
    // When the target goes, its step ends without its callback but the line plays on.
    line.Append(Tween::Move(target, {1, 1}, 0.2f).OnComplete(Says("never"))).Call(Says("call")).AppendInterval(1);
    line.Call(Says("never"));
    target.Destroy();
    Seconds(0.5);
    EXPECT_EQ(TakeTrace(), "call|");
    object.Destroy();
    Frames(2);
    EXPECT_FALSE(line);
    // Passes 1.2 s, when the last call would have been due had the line outlived its owner.
    Seconds(1);
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(TweenTest, EachEaseHasItsCurve)
{
    // Values at 0.2, for instance 0.2 * 0.2 = 0.04 for InQuad and 1 - 0.8 * 0.8 = 0.36 for
    // OutQuad. Some lie below 0 or above 1, so results must not be clamped.
    const std::pair<Ease, float> afterAFifth[] = {
        {Ease::Linear, 0.2f},          {Ease::InSine, 0.0489f},     {Ease::OutSine, 0.3090f},
        {Ease::InOutSine, 0.0955f},    {Ease::InQuad, 0.0400f},     {Ease::OutQuad, 0.3600f},
        {Ease::InOutQuad, 0.0800f},    {Ease::InCubic, 0.0080f},    {Ease::OutCubic, 0.4880f},
        {Ease::InOutCubic, 0.0320f},   {Ease::InQuart, 0.0016f},    {Ease::OutQuart, 0.5904f},
        {Ease::InOutQuart, 0.0128f},   {Ease::InQuint, 0.0003f},    {Ease::OutQuint, 0.6723f},
        {Ease::InOutQuint, 0.0051f},   {Ease::InExpo, 0.0039f},     {Ease::OutExpo, 0.7500f},
        {Ease::InOutExpo, 0.0078f},    {Ease::InCirc, 0.0202f},     {Ease::OutCirc, 0.6000f},
        {Ease::InOutCirc, 0.0417f},    {Ease::InBack, -0.0465f},    {Ease::OutBack, 0.7058f},
        {Ease::InOutBack, -0.0926f},   {Ease::InElastic, -0.0020f}, {Ease::OutElastic, 1.1250f},
        {Ease::InOutElastic, 0.0078f}, {Ease::InBounce, 0.0600f},   {Ease::OutBounce, 0.3025f},
        {Ease::InOutBounce, 0.1138f},
    };
    for (auto [ease, expected] : afterAFifth)
        EXPECT_NEAR(Evaluate(ease, 0.2f), expected, 1e-4) << int(ease);
    // Walks the enum by number and relies on InOutBounce being its last value; an ease added
    // behind it would not be checked.
    for (int ease = 0; ease <= int(Ease::InOutBounce); ++ease) {
        EXPECT_NEAR(Evaluate(Ease(ease), 0), 0, 1e-4) << ease;
        EXPECT_NEAR(Evaluate(Ease(ease), 1), 1, 1e-4) << ease;
    }
    // 0.75 is what OutQuad gives halfway: 1 - 0.5 * 0.5.
    EXPECT_NEAR(Evaluate(DefaultEase, 0.5f), 0.75, 1e-4);
}

}  // namespace
