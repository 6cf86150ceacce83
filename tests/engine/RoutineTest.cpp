/*
 * Checks when coroutines started on a component go on, and that they end and free their frames
 * however they are stopped. A routine runs at once up to its first real wait and is then resumed
 * by the frames that a test lets pass on a virtual clock. Notes carry the frame number, so the
 * trace shows the exact frame of each step. Hold objects inside the coroutines count the living
 * frames, and the fixture expects none at the end of a test. A note of "never" marks code that a
 * stopped or failed chain must not reach.
 */
#include "engine/routines/Routine.h"
#include "engine/tween/Tween.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

int held = 0;

/// Like the holds of the game: gives back what it took, once.
class Hold {
public:
    Hold() { ++held; }
    // Takes the duty over without counting again; the source is switched off, so the count falls
    // once for the pair.
    Hold(Hold&& other) noexcept : on(std::exchange(other.on, false)) {}
    ~Hold()
    {
        if (on) --held;
    }

private:
    bool on = true;
};

struct Actor : Component {
    int score = 250;
    // Its text lies outside the object, so reading it after a wait needs an object whose
    // destructor has not run.
    std::string name = "a name that is long enough for the heap";

    Routine Score(std::shared_ptr<int> result)
    {
        co_await Seconds{1};
        *result = score + int(name.size());
    }
};

struct RoutineTest : tests::Engine {
    RoutineTest()
    {
        trace.clear();
        held = 0;
    }
    // Runs before the engine's own fixture is taken down, so a test must have ended its routines
    // itself; a leaked coroutine frame shows here as a count above zero.
    ~RoutineTest() override { EXPECT_EQ(held, 0); }
    Actor& actor = Make<Actor>();
};

std::string InFrame(const char* what)
{
    return what + std::string(" ") + std::to_string(Clock::Frame());
}

// The text is taken by value, because it is compared again after a wait, when the caller's string
// may be gone.
Routine Waits(std::string kind)
{
    Note(InFrame("start"));
    if (kind == "next frame") co_await NextFrame{};
    if (kind == "no time") co_await Seconds{0};
    if (kind == "half a second") co_await Seconds{0.5};
    if (kind == "real time") co_await RealSeconds{0.5};
    if (kind == "holds already") co_await Until{[] { return true; }};
    if (kind == "frame 4") co_await Until{[] { return Clock::Frame() == 4; }};
    if (kind == "end of frame") co_await EndOfFrame{};
    Note(InFrame("end"));
}

TEST_F(RoutineTest, EveryWaitEndsInItsFrame)
{
    Frames(2);
    // The routines start between frames 2 and 3. Half a second takes 30 frames, hence 2 + 30 = 32.
    // A wait of no time still costs one frame, while a condition that already holds costs none.
    // The end of the frame is that of frame 3, the next one to run.
    std::pair<const char*, const char*> cases[] = {
        {"next frame", "start 2|end 3|"},   {"no time", "start 2|end 3|"},       {"half a second", "start 2|end 32|"},
        {"real time", "start 2|end 32|"},   {"holds already", "start 2|end 2|"}, {"frame 4", "start 2|end 4|"},
        {"end of frame", "start 2|end 3|"},
    };
    for (auto& [kind, expected] : cases) {
        FrameLoop::Reset();
        Clock::UseVirtual(Start);
        Frames(2);
        Make<Actor>().StartRoutine(Waits(kind));
        Frames(40);
        EXPECT_EQ(TakeTrace(), expected) << kind;
    }
}

TEST_F(RoutineTest, GameTimeStopsWithTheTimeScaleAndRealTimeDoesNot)
{
    Clock::SetTimeScale(0);
    auto game = actor.StartRoutine(Waits("half a second")), real = actor.StartRoutine(Waits("real time"));
    Frames(60);
    EXPECT_TRUE(game.IsRunning());
    EXPECT_FALSE(real.IsRunning());
}

Routine Inner(int frames)
{
    Hold hold;
    for (int i = 0; i < frames; ++i)
        co_await NextFrame{};
    Note(InFrame("inner"));
}
Routine Outer()
{
    Hold hold;
    co_await Inner(0);
    co_await Inner(2);
    Note(InFrame("outer"));
}

TEST_F(RoutineTest, GoesOnWithItsChildInTheSameFrame)
{
    Frames();
    auto run = actor.StartRoutine(Outer());
    EXPECT_EQ(TakeTrace(), "inner 1|");
    // One hold belongs to Outer and one to the second Inner; the first Inner has ended at once and
    // given its own back.
    EXPECT_EQ(held, 2);
    Frames(2);
    EXPECT_EQ(TakeTrace(), "inner 3|outer 3|");
    EXPECT_FALSE(run.IsRunning());
}

Routine Nothing()
{
    co_return;
}
Routine ManyChildren()
{
    // None of the children ever waits, so resuming the parent from within each child's end would
    // nest a million calls deep.
    for (int i = 0; i < 1000000; ++i)
        co_await Nothing();
    Note("done");
}

TEST_F(RoutineTest, AMillionChildrenThatEndAtOnceNeedNoStack)
{
    actor.StartRoutine(ManyChildren());
    EXPECT_EQ(TakeTrace(), "done|");
}

Routine Late()
{
    Note("never");
    co_return;
}
Routine StopsItself(Ref<Actor> actor, std::string how)
{
    Hold hold;
    co_await NextFrame{};
    if (how == "stop") actor->StopRoutines();
    if (how == "destroy") actor->GetObject().DestroyNow();
    if (how == "deactivate") actor->GetObject().SetActive(false);
    if (how == "recycle") actor->GetObject().EndActivity();
    // A coroutine that is running can't be freed under its own feet, so it goes on to its next
    // wait. Until then its own hold and its parent's both count.
    Note("goes on");
    EXPECT_EQ(held, 2);
    // The chain is stopped by now, so Late is not even entered and both frames are freed here.
    co_await Late();
    Note("never");
}
Routine Parent(Ref<Actor> actor, std::string how)
{
    Hold hold;
    co_await StopsItself(actor, how);
    Note("never");
}

TEST_F(RoutineTest, StoppedFromInsideItsOwnChainItRunsToItsNextWait)
{
    for (const char* how : {"stop", "destroy", "deactivate", "recycle"}) {
        auto& own = Make<Actor>();
        auto run = own.StartRoutine(Parent(own, how));
        Frames();
        EXPECT_EQ(TakeTrace(), "goes on|") << how;
        EXPECT_FALSE(run.IsRunning());
        EXPECT_EQ(held, 0) << how;
        Frames();
    }
}

Routine EndsAfterStop(Ref<Actor> actor)
{
    co_await NextFrame{};
    // Ends right after the stop without another wait, so the end of the child itself must not wake
    // the parent.
    actor->StopRoutines();
}
Routine AwaitsIt(Ref<Actor> actor)
{
    co_await EndsAfterStop(actor);
    Note("never");
}

TEST_F(RoutineTest, AStoppedChainDoesNotGoOnInTheParent)
{
    actor.StartRoutine(AwaitsIt(actor));
    Frames(2);
    EXPECT_EQ(TakeTrace(), "");
}

TEST_F(RoutineTest, EndsWithItsOwner)
{
    for (const char* how : {"component", "object", "inactive", "parent inactive"}) {
        Object& parent = Object::Create("parent");
        // Keeps the component's memory, because it is used once more after its object may have
        // been destroyed.
        Kept<Actor> kept = Object::Create("child", &parent).Add<Actor>();
        Actor& own = *kept;
        auto run = own.StartRoutine(Outer());
        run.OnFinished([](bool) { Note("reported"); });
        std::string kind = how;
        if (kind == "component") own.Destroy();
        if (kind == "object") own.GetObject().Destroy();
        if (kind == "inactive") own.GetObject().SetActive(false);
        if (kind == "parent inactive") parent.SetActive(false);
        // Destroying waits for the end of the frame, so the run still counts as running;
        // deactivating, also through a parent, stops it at once.
        EXPECT_EQ(run.IsRunning(), kind == "component" || kind == "object");
        Frames();
        EXPECT_FALSE(run.IsRunning()) << how;
        EXPECT_EQ(held, 0) << how;
        EXPECT_FALSE(own.StartRoutine(Outer()).IsRunning());
    }
    // One note for each of the four cases, from the start of Outer. The refused second starts add
    // none, and OnFinished is not called when the owner ends the run.
    EXPECT_EQ(TakeTrace(), "inner 0|inner 1|inner 2|inner 3|");
}

TEST_F(RoutineTest, ADisabledComponentKeepsItsRoutines)
{
    auto run = actor.StartRoutine(Outer());
    // Unlike deactivating the object, disabling the component leaves its routines running.
    actor.SetEnabled(false);
    Frames(2);
    EXPECT_FALSE(run.IsRunning());
    EXPECT_THAT(TakeTrace(), HasSubstr("outer"));
}

TEST_F(RoutineTest, AMemberRoutineKeepsTheMemoryOfItsObject)
{
    auto result = std::make_shared<int>();
    auto& piece = Make<Actor>();
    // The routine is owned by one actor but reads the members of another, which is destroyed
    // during the wait. The result must still be 250 + 39 = 289, so the routine keeps that memory
    // until it ends.
    actor.StartRoutine(piece.Score(result));
    piece.GetObject().Destroy();
    Frames();
    Seconds(1);
    EXPECT_EQ(*result, 250 + int(std::string("a name that is long enough for the heap").size()));
}

Routine Throws(int frames)
{
    Hold hold;
    for (int i = 0; i < frames; ++i)
        co_await NextFrame{};
    throw std::runtime_error("broken");
}
Routine Catches()
{
    Hold hold;
    try {
        co_await Throws(1);
    } catch (const std::runtime_error& error) {
        Note(std::string("caught ") + error.what());
    }
    // Outside the try block, so this one ends the routine. The error is reported, and OnFinished
    // gets false, as nobody stopped the run.
    co_await Throws(0);
    Note("never");
}

TEST_F(RoutineTest, AnExceptionGoesOnInWhoeverAwaits)
{
    bool reported = false;
    auto run = actor.StartRoutine(Catches());
    run.OnFinished([&](bool stopped) { reported = !stopped; });
    Frames();
    EXPECT_EQ(TakeTrace(), "caught broken|");
    EXPECT_TRUE(reported);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("broken")));
}

Routine AwaitsRun(Run run)
{
    co_await run;
    Note(InFrame("went on"));
}
Routine AwaitsTween(Tween tween)
{
    co_await tween;
    Note(InFrame("went on"));
}

TEST_F(RoutineTest, AwaitingWhatWasStoppedOrKilledEndsToo)
{
    Frames();
    auto run = actor.StartRoutine(Outer());
    actor.StartRoutine(AwaitsRun(run));
    Tween tween = Tween::Move(actor.GetObject(), {1, 0}, 5);
    actor.StartRoutine(AwaitsTween(tween));
    TakeTrace();
    run.Stop();
    tween.Kill();
    EXPECT_EQ(TakeTrace(), "");  // never inside the call
    Frames();
    EXPECT_EQ(TakeTrace(), "went on 2|went on 2|");
    // What has already ended, and an empty Run too, is no reason to wait: all three go on inside
    // StartRoutine, still in frame 2.
    actor.StartRoutine(AwaitsRun(run));
    actor.StartRoutine(AwaitsTween(tween));
    actor.StartRoutine(AwaitsRun({}));
    EXPECT_EQ(TakeTrace(), "went on 2|went on 2|went on 2|");
}

TEST_F(RoutineTest, WhatATweenWakesGoesOnInTheSameFrame)
{
    Frames();
    int frame = 0;
    Tween tween = Tween::Move(actor.GetObject(), {1, 0}, 0.1f).OnComplete([&] { frame = Clock::Frame(); });
    actor.StartRoutine(AwaitsTween(tween));
    Seconds(0.2);
    EXPECT_EQ(TakeTrace(), "went on " + std::to_string(frame) + "|");
}

/// Ends another run when its own frame goes.
struct EndsOther {
    std::shared_ptr<Run> other;
    ~EndsOther() { other->Stop(); }
};
Routine Guards(std::shared_ptr<Run> other)
{
    // Lives in the coroutine's frame, so freeing that frame stops the other run, whose guard in
    // turn stops this one again while it is still ending.
    EndsOther guard{std::move(other)};
    co_await Seconds{9};
}

TEST_F(RoutineTest, GuardsMayStopEachOther)
{
    auto first = std::make_shared<Run>(), second = std::make_shared<Run>();
    *first = actor.StartRoutine(Guards(second));
    *second = actor.StartRoutine(Guards(first));
    first->Stop();
    EXPECT_FALSE(first->IsRunning() || second->IsRunning());
    Frames();
    *first = *second = {};
}

TEST_F(RoutineTest, PauseAndOrderlyStop)
{
    auto run = actor.StartRoutine(Waits("half a second"));
    TakeTrace();
    run.SetPaused(true);
    Seconds(1);
    EXPECT_EQ(TakeTrace(), "");
    run.SetPaused(false);
    // One frame is enough after the pause: the half second has run out meanwhile, and pausing only
    // held back the resumption.
    Frames();
    EXPECT_THAT(TakeTrace(), HasSubstr("end"));

    bool stopped = false;
    run = actor.StartRoutine(Waits("half a second"));
    TakeTrace();
    run.OnFinished([&](bool manual) { stopped = manual; });
    // Lets the current wait run out and stops the run instead of resuming it: not yet at 0.4
    // seconds, but by 0.6, with no "end" noted.
    run.StopWhenDue();
    Seconds(0.4);
    EXPECT_FALSE(stopped);
    Seconds(0.2);
    EXPECT_TRUE(stopped);
    EXPECT_EQ(TakeTrace(), "");
}

Routine UntilItStops(std::shared_ptr<Run> self)
{
    co_await Until{[self] {
        // The condition is first asked during StartRoutine, before the run has been stored in
        // self; waiting for frame 3 makes sure that it is there.
        if (Clock::Frame() == 3) self->Stop();
        return false;
    }};
    Note("never");
}
Routine UntilItFails()
{
    Hold hold;
    co_await Until{[] { return Clock::Frame() == 2 ? throw std::runtime_error("no condition") : false; }};
    Note("never");
}

TEST_F(RoutineTest, AConditionMayStopOrBreakItsRoutine)
{
    auto self = std::make_shared<Run>();
    *self = actor.StartRoutine(UntilItStops(self));
    auto broken = actor.StartRoutine(UntilItFails());
    Frames(4);
    EXPECT_FALSE(self->IsRunning() || broken.IsRunning());
    EXPECT_EQ(TakeTrace(), "");
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("no condition")));
    *self = {};
}

/// A component that remembers its own run and tween does not keep itself in memory.
RoutineFor<int> Price(std::string thing)
{
    // Waits first, so that both the price and the failure for an empty name reach the buyer in a
    // later frame. "hat" gives 3 * 100 = 300.
    co_await NextFrame{};
    if (thing.empty()) throw std::runtime_error("nothing to buy");
    co_return int(thing.size()) * 100;
}

Routine Buy(Question<bool> paid, std::string thing)
{
    Hold hold;
    try {
        Note("costs " + std::to_string(co_await Price(thing)));
    } catch (const std::exception& fault) {
        Note(fault.what());
    }
    Note(co_await paid ? "paid" : "not paid");
}

TEST_F(RoutineTest, AsksAndGoesOnWithTheAnswer)
{
    Question<bool> now, later, never, twice;
    now.Answerer()(true);
    actor.StartRoutine(Buy(now, "hat"));
    auto answerLater = later.Answerer();
    actor.StartRoutine(Buy(later, ""));
    Frames(2);
    EXPECT_EQ(TakeTrace(), "costs 300|paid|nothing to buy|");

    answerLater(true);
    // The first answer counts; this second one changes nothing, and the buyer still notes "paid".
    answerLater(false);
    EXPECT_EQ(TakeTrace(), "") << "never inside the call";
    actor.StartRoutine(Buy(never, "cap"));
    {
        // When the last answerer goes without an answer, the question is answered with false in
        // the next frame, so nobody waits for ever.
        auto forgotten = never.Answerer();
        Frames(2);
        EXPECT_EQ(TakeTrace(), "paid|costs 300|");
    }
    Frames(1);
    EXPECT_EQ(TakeTrace(), "not paid|");
}

TEST_F(RoutineTest, NothingRemembersItself)
{
    static int living;
    struct Remembers : Component {
        Remembers() { ++living; }
        ~Remembers() override { --living; }
        Run run;
        Tween tween;
    };
    auto& own = Make<Remembers>();
    own.run = own.StartRoutine(Outer());
    // The component holds the tween, and the tween's callbacks hold Refs to the component. If
    // those owned it, the circle would keep "living" above zero.
    own.tween = Sequence(own).Append(Tween::After(1, [self = Ref<Remembers>(own)] {}));
    own.tween.OnComplete([self = Ref<Remembers>(own)] {});
    Frames();
    own.GetObject().Destroy();
    Frames(2);
    EXPECT_EQ(living, 0);
    TakeTrace();
}

// What would outlive its caller is refused when the game is compiled.
using detail::ArgumentsLast;
static_assert(ArgumentsLast<int, std::string, Ref<Actor>, Actor*>::value == false);
static_assert(ArgumentsLast<int, std::string, Ref<Actor>>::value);
// A reference to a component passes in the first place, where a member coroutine receives its own
// object; in a later place it is refused.
static_assert(ArgumentsLast<Actor&, int>::value);
static_assert(!ArgumentsLast<int, Actor&>::value);
static_assert(!ArgumentsLast<const std::string&>::value);
static_assert(!ArgumentsLast<std::string_view>::value);
// The captures lie in the lambda object and not in the coroutine's frame, so a coroutine would
// lose them with the lambda.
inline auto lambda = [text = std::string()] { return text; };
static_assert(!ArgumentsLast<const decltype(lambda)&>::value);

}  // namespace
