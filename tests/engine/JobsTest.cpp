/*
 * Checks that work done on other threads reports back on the main thread, in the order it was
 * given. On the virtual clock a frame waits for the jobs; on the real clock frames go on without
 * them.
 */
#include <chrono>
#include <thread>

#include "engine/core/Jobs.h"
#include "tests/Engine.h"
#include "tests/engine/Trace.h"

using namespace engine;

namespace {

struct JobsTest : tests::Engine {
    JobsTest() { trace.clear(); }

    static void Sleep(int milliseconds) { std::this_thread::sleep_for(std::chrono::milliseconds(milliseconds)); }
};

TEST_F(JobsTest, TheNextFrameWaitsAndKeepsTheOrder)
{
    auto main = std::this_thread::get_id();
    for (int i = 0; i < 6; ++i)
        Jobs::Run(
            [=] {
                EXPECT_NE(std::this_thread::get_id(), main);
                // Job 0 sleeps 10 ms and job 5 not at all, so the later ones are ready first and
                // the order has to be restored.
                Sleep(10 - 2 * i);
                Jobs::OnMainThread([i] { Note("from " + std::to_string(i)); });
            },
            [=] {
                EXPECT_EQ(std::this_thread::get_id(), main);
                Note("done " + std::to_string(i));
            });
    EXPECT_EQ(TakeTrace(), "");
    Frames();
    EXPECT_EQ(TakeTrace(), "from 0|done 0|from 1|done 1|from 2|done 2|from 3|done 3|from 4|done 4|from 5|done 5|");
    EXPECT_EQ(Jobs::Outstanding(), 0);
}

TEST_F(JobsTest, AFailedJobStillReportsItsEnd)
{
    Jobs::Run([] { throw std::runtime_error("broken job"); }, [] { Note("done"); });
    Jobs::Run([] {}, [] { throw std::runtime_error("broken end"); });
    // This end starts another job, which Finish has to wait for as well.
    Jobs::Run([] {}, [] { Jobs::Run([] {}, [] { Note("second"); }); });
    Jobs::Finish();
    EXPECT_EQ(TakeTrace(), "done|second|");
    EXPECT_EQ(TakeErrors().size(), 2u);
}

TEST_F(JobsTest, OnTheRealClockFramesGoOnMeanwhile)
{
    FrameLoop::Reset();
    std::atomic<bool> go = false;
    Jobs::Run(
        [&] {
            // The job holds on until the test lets it go, so the three frames are sure to pass
            // while it runs.
            while (!go)
                Sleep(1);
        },
        [] { Note("done"); });
    Frames(3);
    EXPECT_EQ(TakeTrace(), "");
    go = true;
    // While the trace is something else, the comma expression sleeps a millisecond and yields
    // false, so that the polling does not spin.
    EXPECT_TRUE(RunUntil([] { return TakeTrace() == "done|" || (Sleep(1), false); }));

    // What has ended is told by the next frame, not by the one after it.
    Jobs::OnMainThread([] { Note("told"); });
    Frames(1);
    EXPECT_EQ(TakeTrace(), "told|");
}

}  // namespace
