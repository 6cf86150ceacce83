/*
 * Checks the artificial delays that Lateness gives to jobs, replies, socket events and pictures.
 * Start sets the longest delay in seconds and a seed, and the tests then let the clock run and
 * look at what has arrived.
 */
#include "engine/core/Jobs.h"
#include "engine/core/Lateness.h"
#include "engine/drawing/Sprite.h"
#include "engine/network/Http.h"
#include "engine/network/SocketIo.h"
#include "tests/Engine.h"
#include "tests/Server.h"
#include "tests/engine/Trace.h"

using namespace engine;
using testing::AllOf;
using testing::Each;
using testing::Ge;
using testing::Le;

namespace {

struct LatenessTest : tests::Engine {
    LatenessTest() { trace.clear(); }

    /// When ten jobs end that were given at the same time.
    static std::vector<double> EndsOfJobs(std::uint64_t seed)
    {
        Lateness::Start(3, seed);
        std::vector<double> ends(10);
        const double start = Clock::RealTime();
        // The callbacks write into this local vector, so all must have run before it is returned.
        // Delays reach 3 seconds, and the 3.1 below cover them.
        for (double& end : ends)
            Jobs::Run([] {}, [&end, start] { end = Clock::RealTime() - start; });
        Seconds(3.1);
        EXPECT_EQ(Jobs::Outstanding(), 0);
        return ends;
    }
};

TEST_F(LatenessTest, EachJobEndsAtAMomentOfItsOwn)
{
    const std::vector<double> ends = EndsOfJobs(1);
    EXPECT_THAT(ends, Each(AllOf(Ge(0), Le(3.1))));
    EXPECT_FALSE(std::ranges::is_sorted(ends));
    EXPECT_GT(std::ranges::max(ends) - std::ranges::min(ends), 1);
    EXPECT_NE(EndsOfJobs(2), ends);
    // The same kind and number give the same delay under one seed, so a run can be repeated.
    EXPECT_EQ(Lateness::Seconds(Lateness::Of::Job, 7), Lateness::Seconds(Lateness::Of::Job, 7));

    Jobs::Run([] {}, [] { Note("done"); });
    Jobs::Finish();
    EXPECT_EQ(TakeTrace(), "done|");
}

TEST_F(LatenessTest, AnAnswerAfterItsTimeOutIsNone)
{
    tests::Server server([](const std::string&) { return tests::Server::Ok("answer"); });
    // With delays of up to 100 seconds and a limit of 50, some answers come in time and others too
    // late. A late one counts as a time-out with status 0, as if it had never come.
    Lateness::Start(100, 1);
    int inTime = 0, tooLate = 0;
    for (int i = 0; i < 10; ++i)
        Http::Send({.url = server.Url(), .requestSeconds = 50}, [&](const HttpReply& reply) {
            if (reply.Ok())
                inTime += reply.body == "answer";
            else
                tooLate += reply.result == HttpReply::Result::RequestTimeout && reply.status == 0;
        });
    Seconds(50.1);
    EXPECT_GT(inTime, 0);
    EXPECT_GT(tooLate, 0);
    EXPECT_EQ(inTime + tooLate, 10);
}

TEST_F(LatenessTest, AConnectionKeepsItsOrder)
{
    struct Silent : WebSocket {
        void Send(std::string) override {}
    };
    WebSocket::Listener line;
    // Keeps the listener, so that the test can play the server and feed in messages by hand.
    SocketIo socket("https://host/", [&](auto, auto listener) {
        line = std::move(listener);
        return std::make_unique<Silent>();
    });
    for (const char* event : {"connect", "news", "disconnect"})
        socket.On(event, [event](const SocketIo::Arguments& arguments) {
            Note(event + (arguments.empty() ? "" : arguments[0].dump()));
        });
    Lateness::Start(2, 1);
    socket.Open();
    // In Socket.IO "40" opens the connection and "42" carries an event with its arguments.
    line.onText("40{}");
    for (int i = 0; i < 5; ++i)
        line.onText("42[\"news\"," + std::to_string(i) + "]");
    // The loss must wait its turn too and may not overtake news that is still delayed.
    line.onLost("cut");
    EXPECT_EQ(TakeTrace(), "");
    Seconds(2.1);
    EXPECT_EQ(TakeTrace(), "connect|news0|news1|news2|news3|news4|disconnect\"cut\"|");
}

TEST_F(LatenessTest, APictureComesAndIsForgotten)
{
    const unsigned char pixel[4] = {};
    const SpriteRef picture = Sprites::FromPixels(1, 1, pixel, "picture");
    EXPECT_TRUE(Sprites::IsReady(picture));
    Lateness::Start(3, 1);
    // Both rounds start with a picture that is not ready. It comes within 3 seconds, outlasts 5
    // without being asked for, but is forgotten after 20, so the second round waits anew.
    for (int i = 0; i < 2; ++i) {
        EXPECT_FALSE(Sprites::IsReady(picture));
        EXPECT_TRUE(RunUntil([&] { return Sprites::IsReady(picture); }, 3.1));
        Seconds(5);
        EXPECT_TRUE(Sprites::IsReady(picture));
        Seconds(20);
    }
}

}  // namespace
