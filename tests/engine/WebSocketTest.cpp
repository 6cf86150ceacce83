/*
 * Runs the client against small servers inside the test process, good ones and bad ones. Peer does
 * the server's handshake and framing by hand on the raw socket, while the fixture's Open connects
 * a client whose callbacks write to `heard`. The network runs in real time but the frames on a
 * virtual clock, so `isWaiting` tells a frame how long to hold on for the server. It turns false
 * at an agreed text or when the connection is lost; a test that expects more has to set it again.
 */
#include <openssl/evp.h>

#include "engine/network/WebSocket.h"
#include "tests/Engine.h"
#include "tests/Server.h"

using namespace engine;
using testing::ElementsAre;
using tests::Server;

namespace {

/// The server's end of a connection.
class Peer {
public:
    // Answers the client's upgrade request. If the client hangs up before the blank line that ends
    // its headers, nothing is sent.
    explicit Peer(int client) : client(client)
    {
        std::string request;
        // Reads byte by byte so as not to swallow the start of a frame that follows the headers.
        for (char c; !request.ends_with("\r\n\r\n") && read(client, &c, 1) == 1;)
            request += c;
        if (!request.ends_with("\r\n\r\n")) return;
        const std::string name = "Sec-WebSocket-Key: ";
        const std::size_t start = request.find(name) + name.size();
        // The protocol's fixed suffix goes behind the client's key; the SHA-1 of both, in Base64,
        // proves to the client that it talks to a WebSocket server.
        const std::string key =
            request.substr(start, request.find('\r', start) - start) + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";
        // A SHA-1 has 20 bytes, which become 28 characters and a closing zero, so 64 is enough and
        // the text can be read as a C string.
        unsigned char hash[EVP_MAX_MD_SIZE], text[64];
        unsigned size = 0;
        EVP_Digest(key.data(), key.size(), hash, &size, EVP_sha1(), nullptr);
        EVP_EncodeBlock(text, hash, int(size));
        Write(
            "HTTP/1.1 101 Switching Protocols\r\nUpgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Accept: " +
            std::string(reinterpret_cast<char*>(text)) + "\r\n\r\n");
    }

    // The client may be gone already. Without MSG_NOSIGNAL, sending would then raise SIGPIPE and
    // end the whole test process.
    void Write(const std::string& bytes) { send(client, bytes.data(), bytes.size(), MSG_NOSIGNAL); }
    /// `code`: 1 a text, 0 more of it; `last`: it ends there.
    void Frame(const std::string& text, int code = 1, bool last = true)
    {
        std::string head{char(code | (last ? 0x80 : 0)), char(126), char(text.size() >> 8), char(text.size())};
        // Two bytes can't hold such a length, so the head is cut back to two bytes and eight bytes
        // of length follow, highest first. 100,000 ends in 1, 0x86, 0xA0.
        if (text.size() > 0xFFFF) {
            head[1] = 127;
            head.resize(2);
            for (int shift = 56; shift >= 0; shift -= 8)
                head += char(text.size() >> shift);
        }
        Write(head + text);
    }
    /// Empty at the end.
    std::string Read()
    {
        unsigned char head[2], mask[4];
        // Takes nothing but text frames. Another kind, such as the client's close, counts as the
        // end.
        if (!Fill(head, 2) || (head[0] & 0x0F) != 1) return "";
        std::size_t size = head[1] & 0x7F;
        if (unsigned char more[2]; size == 126 && Fill(more, 2)) size = std::size_t(more[0] << 8 | more[1]);
        std::string text(size, ' ');
        if (!Fill(mask, 4) || !Fill(reinterpret_cast<unsigned char*>(text.data()), size)) return "";
        // Clients mask what they send with four repeating bytes; the same XOR takes the mask off
        // again.
        for (std::size_t i = 0; i < size; ++i)
            text[i] = char(text[i] ^ mask[i % 4]);
        return text;
    }

private:
    bool Fill(unsigned char* bytes, std::size_t count)
    {
        // A read may bring fewer bytes than asked for, so it goes on until the count is reached.
        // The end of the connection or an error gives false.
        for (ssize_t got; count > 0; bytes += got, count -= std::size_t(got))
            if ((got = read(client, bytes, count)) <= 0) return false;
        return true;
    }
    int client;
};

struct WebSocketTest : tests::Engine {
    std::vector<std::string> heard;
    // Declared after `heard` and therefore destroyed before it, as its callbacks write there.
    std::unique_ptr<WebSocket> socket;
    bool isWaiting = true;

    void Open(WebSocket::Request request)
    {
        socket = WebSocket::Open(std::move(request), {.onOpen = [this] { heard.push_back("open"); },
                                                      .onText =
                                                          [this](const std::string& text) {
                                                              heard.push_back(text);
                                                              isWaiting = text != "heard !" && text != "end";
                                                          },
                                                      .onLost =
                                                          [this](const std::string& why) {
                                                              heard.push_back("lost: " + why);
                                                              isWaiting = false;
                                                          },
                                                      .isWaiting = [this] { return isWaiting; }});
        // Opening must not call back from within; events come with the frames.
        EXPECT_TRUE(heard.empty());
        Frames(1);  // on the virtual clock it waits for the server
    }
    static std::string Url(const Server& server) { return "ws" + server.Url("/chat?a=b").substr(4); }
};

TEST_F(WebSocketTest, BringsTextsInTheirOrder)
{
    Server server([](int client) {
        Peer peer(client);
        peer.Frame("one");
        peer.Frame("two, ", 1, false);
        peer.Frame("three", 0);
        peer.Frame(std::string(100'000, 'x'));
        peer.Frame("?");
        // Read blocks until the client's text is there, so the replies come in a fixed order. The
        // first is the reflex's "!", the second what the test sends.
        peer.Frame("heard " + peer.Read());
        peer.Frame("heard " + peer.Read());
        peer.Frame("end");
        peer.Read();
    });
    WebSocket::Request request{.url = Url(server)};
    // Answers "?" without the listener: the question is missing from the texts heard, and the
    // server gets its "!" although the test sends nothing. An empty result sends no reply.
    request.reflex = [](const std::string& text) { return std::string(text == "?" ? "!" : ""); };
    auto opened = WebSocket::Open(request, {});
    opened.reset();  // nobody hears of this one
    Open(request);
    // Five events are "open", three texts and "heard !". With fewer, something has gone wrong
    // already, and the comparison below shows it better than a further wait.
    if (heard.size() == 5) {
        isWaiting = true;
        socket->Send("grüße");
        Frames(1);
    }
    socket.reset();
    EXPECT_THAT(heard,
                ElementsAre("open", "one", "two, three", std::string(100'000, 'x'), "heard !", "heard grüße", "end"));
}

TEST_F(WebSocketTest, TellsWhenThereIsNoServer)
{
    Server refuses([](const std::string&) { return Server::Ok("no", "", "403 Forbidden"); });
    Server redirects(
        [](const std::string&) { return Server::Ok("", "Location: http://127.0.0.1:1/\r\n", "302 Found"); });
    Server silent([](const std::string&) { return std::string(); });
    Server chatters([](int client) {
        Peer peer(client);
        peer.Frame(std::string(5000, 'x'));
        peer.Read();
    });
    // Shakes hands and then says nothing, but stays until the client leaves, so the client itself
    // has to notice the silence. The next server returns right after the handshake instead.
    Server mute([](int client) { Peer(client).Read(); });
    Server ends([](int client) { Peer peer(client); });
    const std::pair<const char*, WebSocket::Request> cases[] = {
        {"nobody", {.url = "ws://127.0.0.1:1/"}},
        {"refused", {.url = Url(refuses)}},
        {"redirected", {.url = Url(redirects)}},
        {"no answer", {.url = Url(silent), .connectSeconds = 0.2}},
        {"too long", {.url = Url(chatters), .mostBytes = 1000}},
        {"silent", {.url = Url(mute), .silenceSeconds = 0.2}},
        {"ended", {.url = Url(ends)}},
        {"no address", {.url = "what"}},
        {"a file", {.url = "file:///etc/passwd"}},
        {"in the clear", {.url = "wss" + Url(mute).substr(2), .connectSeconds = 1}},
    };
    for (auto& [name, request] : cases) {
        SCOPED_TRACE(name);
        heard.clear();
        isWaiting = true;
        Open(request);
        // Has to stop the test here, because back() of an empty vector is undefined.
        ASSERT_FALSE(heard.empty());
        EXPECT_THAT(heard.back(), testing::StartsWith("lost: "));
        // At most "open" and one "lost: ": a lost connection is told once.
        EXPECT_LE(heard.size(), 2u);
    }
}

}  // namespace
