/*
 * Checks what happens within a frame and in which order, how the clocks move, and that random
 * numbers repeat for a seed. The phases write words into a shared trace, which is compared as one
 * string.
 */
#include "engine/core/Jobs.h"
#include "engine/core/Random.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "engine/tween/Tween.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;

namespace {

struct FrameLoopTest : tests::Engine {
    FrameLoopTest() { trace.clear(); }
    // Takes back the callback that a test may have set, so that no later frame calls it.
    ~FrameLoopTest() override { FrameLoop::SetDraw(nullptr); }
};

Routine EveryPhase()
{
    co_await NextFrame{};
    Note("routine");
    co_await EndOfFrame{};
    Note("end of frame");
}

struct Phases : Component {
    void FirstFrame() override { Note(Input::GetTouch() ? "input|first" : "first"); }
    void Update() override { Note("update"); }
    void LateUpdate() override { Note("late"); }
    void Destroyed() override { Note("destroyed"); }
};

TEST_F(FrameLoopTest, PhasesComeInTheirOrder)
{
    Frames();
    auto& phases = Make<Phases>();
    phases.StartRoutine(EveryPhase());
    Tween::After(0, [] { Note("tween"); });
    FrameLoop::SetDraw([] { Note("draw"); });
    SceneManager::Register("next", [] { Note("load"); });
    SceneManager::Load("next");
    Jobs::Run([] {}, [] { Note("job"); });
    Input::Press({});
    // Destroyed before the frame starts, the object still goes through all its phases; "destroyed"
    // comes only after the end of the frame.
    phases.GetObject().Destroy();
    Frames();
    EXPECT_EQ(TakeTrace(), "input|first|update|routine|tween|late|draw|end of frame|destroyed|job|load|");
}

TEST_F(FrameLoopTest, FiveClocks)
{
    EXPECT_EQ(Clock::Frame(), 0);
    // A frame of ten seconds moves the game time by a third of a second at most, while real time
    // and UTC move by all ten.
    Frames(1, 10);
    EXPECT_EQ(Clock::Frame(), 1);
    EXPECT_NEAR(Clock::Time(), 1 / 3., 1e-6);
    EXPECT_EQ(Clock::RealTime(), 10);
    EXPECT_EQ(Clock::Utc(), Start + 10);

    Clock::SetTimeScale(0.5f);
    Clock::ShiftUtc(-3600);
    Clock::ShiftRealTime(5);
    Clock::SetUtcOffset(7200);
    // Real time becomes 10 + 5 + 0.1 = 15.1. UTC takes its own shift of -3600 but not the 5, and
    // the offset is merely reported.
    Frames(1, 0.1);
    EXPECT_NEAR(Clock::Delta(), 0.05, 1e-6);
    EXPECT_NEAR(Clock::UnscaledDelta(), 0.1, 1e-6);
    EXPECT_NEAR(Clock::RealTime(), 15.1, 1e-6);
    EXPECT_NEAR(Clock::Utc(), Start + 10.1 - 3600, 1e-6);
    EXPECT_EQ(Clock::UtcOffset(), 7200);
}

TEST_F(FrameLoopTest, TheSameSeedGivesTheSameChance)
{
    auto draw = [] {
        std::vector<int> numbers{1, 2, 3, 4, 5, 6, 7, 8};
        Random::Shuffle(numbers);
        for (int i = 0; i < 100; ++i) {
            numbers.push_back(Random::Range(-3, 4));
            EXPECT_TRUE(numbers.back() >= -3 && numbers.back() <= 3);
        }
        return numbers;
    };
    Random::Seed(5);
    auto first = draw();
    EXPECT_NE(draw(), first);
    Random::Seed(5);
    EXPECT_EQ(draw(), first);
    // The upper end is excluded, yet an empty range gives its lower end.
    EXPECT_EQ(Random::Range(4, 4), 4);
}

}  // namespace
