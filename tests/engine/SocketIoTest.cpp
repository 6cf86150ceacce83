/*
 * Plays the server for a Socket.IO client without a network. The fixture hands the client a line
 * that records what is sent and keeps the listener through which tests feed in raw packets.
 * Handlers write what they hear into "told", so a test compares both directions as plain lists.
 * The virtual clock drives reconnecting and timeouts.
 */
#include "engine/network/SocketIo.h"
#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// Plays the server.
struct SocketIoTest : tests::Engine {
    std::vector<std::string> sent, told;
    std::vector<double> attempts;
    WebSocket::Listener line;
    std::unique_ptr<SocketIo> socket;

    SocketIoTest()
    {
        socket = std::make_unique<SocketIo>("https://host/socket.io/", [this](auto request, auto listener) {
            EXPECT_EQ(request.url, "wss://host/socket.io/?EIO=4&transport=websocket");
            attempts.push_back(Clock::RealTime());
            line = std::move(listener);
            return std::make_unique<Line>(sent);
        });
        for (const char* event : {"connect", "disconnect", "news", "bye"})
            socket->On(event, [this, event](const SocketIo::Arguments& arguments) {
                told.push_back(event + nlohmann::json(arguments).dump());
                // Destroys the socket from inside its own handler, and this callback with it, so
                // nothing captured may be used afterwards.
                if (event == std::string("bye")) socket.reset();
            });
        socket->OnError([this](const SocketIoError& error) { told.push_back("error " + std::to_string(error.code)); });
    }
    struct Line : WebSocket {
        explicit Line(std::vector<std::string>& sent) : sent(sent) {}
        void Send(std::string text) override { sent.push_back(text); }
        std::vector<std::string>& sent;
    };
    void Open()
    {
        socket->Open();
        line.onText("0{\"sid\":\"x\"}");
        line.onText("40{\"sid\":\"y\"}");
    }
};

TEST_F(SocketIoTest, SpeaksInEvents)
{
    // Emitted before there is a connection, so it is dropped and does not appear in "sent" later.
    socket->Emit("early");
    socket->Open();
    EXPECT_TRUE(line.isWaiting());
    line.onText("0{}");
    line.onText("42[\"news\",1]");  // from the server's own connect handler
    EXPECT_TRUE(told.empty());
    line.onText("40{}");
    line.onText("42[\"unknown\"]");
    // 42 marks an event and 12 is its id, so the client has to confirm with 43, the same id and an
    // empty list: "4312[]".
    line.onText("4212[\"news\",{\"a\":null},[2.5]]");
    // The invalid byte becomes the replacement character, and the large number keeps all its
    // digits as an integer. The packet gets id 1, which the server's "431[]" confirms.
    socket->Emit("say", {"ü\xff", {{"n", std::int64_t(1) << 60}}});
    EXPECT_TRUE(line.isWaiting());  // for its confirmation, on the virtual clock
    line.onText("431[]");
    EXPECT_FALSE(line.isWaiting());
    EXPECT_THAT(told, ElementsAre("connect[]", "news[1]", "news[{\"a\":null},[2.5]]"));
    EXPECT_THAT(sent, ElementsAre("40", "4312[]", "421[\"say\",\"ü\uFFFD\",{\"n\":1152921504606846976}]"));

    const std::string deep = std::string(100'000, '[') + std::string(100'000, ']');
    for (const std::string& nonsense : {std::string("42"), std::string("42{"), std::string("42[1]"), std::string(),
                                        std::string("4"), std::string("9"), "42[\"news\"," + deep + "]"})
        line.onText(nonsense);
    EXPECT_EQ(told.size(), 3u);
}

TEST_F(SocketIoTest, ReadsLongListsAndBracketsInTexts)
{
    Open();
    told.clear();
    std::string list = "42[\"news\"";
    for (int i = 0; i < 100'000; ++i)
        list += ",{\"id\":1}";
    EXPECT_LT(ProcessorSeconds([&] { line.onText(list + "]"); }), 5);
    EXPECT_EQ(told.size(), 1u);
    // An escaped quote, 100 brackets and an escaped backslash: the brackets are text and must not
    // count as nesting, and the quote after the backslashes does end the text.
    const std::string text = "\\\"" + std::string(100, '[') + "\\\\";
    line.onText("42[\"news\",\"" + text + "\"]");
    EXPECT_EQ(told.back(), "news[\"" + text + "\"]");
}

TEST_F(SocketIoTest, ComesBackUntilItIsClosed)
{
    Open();
    line.onLost("cut");
    for (int i = 0; i < 5; ++i) {
        const std::size_t before = attempts.size();
        ASSERT_TRUE(RunUntil([&] { return attempts.size() > before; }, 5.1));
        // Measured from the attempt before: a new one comes after about half a second at the
        // earliest and within 5.1 seconds.
        EXPECT_GT(attempts.back() - attempts[before - 1], 0.49);
        line.onLost("nobody there");
    }
    EXPECT_THAT(told,
                ElementsAre("connect[]", "disconnect[\"cut\"]", "error 0", "error 0", "error 0", "error 0", "error 0"));
    told.clear();
    RunUntil([&] { return line.isWaiting(); }, 6);
    // The line is open but the server stays silent, which is reported as error 1 and leads to
    // another attempt.
    Seconds(11);
    EXPECT_EQ(told[0], "error 1");  // it hasn't answered
    RunUntil([&] { return line.isWaiting(); }, 6);
    line.onText("0{}");
    line.onText("44{\"message\":\"full\"}");
    EXPECT_EQ(told.back(), "error 2");

    RunUntil([&] { return line.isWaiting(); }, 6);
    line.onText("40{}");
    told.clear();
    socket->Close();
    EXPECT_THAT(told, ElementsAre(HasSubstr("disconnect")));
    EXPECT_EQ(sent.back(), "41");
    line.onText("42[\"news\"]");
    const std::size_t made = attempts.size();
    // Longer than the longest gap between attempts above, so a reconnection still planned after
    // Close would show.
    Seconds(10);
    EXPECT_EQ(told.size(), 1u);
    EXPECT_EQ(attempts.size(), made);
}

TEST_F(SocketIoTest, WhatItCallsMayDestroyIt)
{
    Open();
    // A copy of the callback that outlives the socket: calling it afterwards must do nothing, so
    // "news" is not told.
    auto hear = line.onText;
    hear("4212[\"bye\"]");
    hear("42[\"news\"]");
    EXPECT_EQ(socket, nullptr);
    EXPECT_THAT(told, ElementsAre("connect[]", "bye[]"));
}

}  // namespace
