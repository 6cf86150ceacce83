/*
 * Sends requests over local connections to small servers inside the test and checks what Http
 * makes of the answers. Tests that look at one reply at a time go through Get, which sends, runs
 * frames and returns the reply. Those about cancelling and order call Http::Send themselves and
 * compare the trace that the callbacks leave. A server's handler gets the raw request and returns
 * the raw answer, so a test can check what was sent as well as what came back.
 */
#include <openssl/ssl.h>

#include <algorithm>
#include <mutex>
#include <thread>

#include "engine/network/Http.h"
#include "tests/Engine.h"
#include "tests/Server.h"
#include "tests/engine/Trace.h"

using namespace engine;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::Not;
using tests::Server;
using Result = HttpReply::Result;

namespace {

struct HttpTest : tests::Engine {
    HttpTest() { trace.clear(); }

    /// The reply, after one frame: on the virtual clock the frame waits for it.
    static HttpReply Get(HttpRequest request)
    {
        HttpReply reply;
        int calls = 0;
        // The callback writes to locals of Get, so it has to come before Get returns. The counts
        // hold it to that: none during Send, exactly one after the frames.
        Http::Send(std::move(request), [&](const HttpReply& got) {
            reply = got;
            ++calls;
        });
        EXPECT_EQ(calls, 0);
        Frames(2);
        EXPECT_EQ(calls, 1);
        return reply;
    }
};

TEST_F(HttpTest, SendsWhatWasAskedFor)
{
    // The request comes back as the body, so reply.body shows what went over the line. The added
    // header checks that names are found in lower case and that spaces around the value are
    // dropped.
    Server echo([](const std::string& request) { return Server::Ok(request, "X-Mixed-Case:  some value \r\n"); });
    HttpReply reply = Get({.url = echo.Url("/a?b=c"), .headers = {{"Accept", "application/json"}}});
    EXPECT_TRUE(reply.Ok());
    EXPECT_EQ(reply.headers["x-mixed-case"], "some value");
    EXPECT_THAT(reply.body, testing::StartsWith("GET /a?b=c HTTP/1.1\r\n"));
    EXPECT_THAT(reply.body, HasSubstr("Accept: application/json\r\n"));

    // Seven bytes, the zero included, which must not end the body early.
    std::string bytes("\0binary", 7);
    reply = Get({.method = "POST", .url = echo.Url(), .body = bytes, .user = "name", .password = "word"});
    EXPECT_THAT(reply.body, testing::EndsWith("\r\n\r\n" + bytes));
    // This is "name:word" in Base64.
    EXPECT_THAT(reply.body, HasSubstr("Authorization: Basic bmFtZTp3b3Jk\r\n"));

    reply = Get({.method = "POST", .url = echo.Url(), .form = {{"version", "1"}, {"a b", "c&d"}}});
    EXPECT_THAT(reply.body, HasSubstr("application/x-www-form-urlencoded"));
    // The "&" inside the value must become %26, or it would start another field.
    EXPECT_THAT(reply.body, testing::EndsWith("version=1&a%20b=c%26d"));

    reply = Get({.method = "PUT", .url = echo.Url(), .body = "x"});
    EXPECT_THAT(reply.body, testing::StartsWith("PUT / "));
    EXPECT_EQ(Get({.method = "HEAD", .url = echo.Url()}).status, 200);
}

TEST_F(HttpTest, TellsFailuresApart)
{
    // An empty answer leaves the client waiting, which is how the request time-out is reached.
    Server silent([](const std::string&) { return std::string(); });
    Server missing([](const std::string&) { return Server::Ok("no", "", "404 Not Found"); });
    HttpReply reply = Get({.url = missing.Url()});
    // A 404 is still a complete exchange: the result is Finished and the body is kept, only Ok()
    // is false.
    EXPECT_EQ(reply.result, Result::Finished);
    EXPECT_FALSE(reply.Ok());
    EXPECT_EQ(reply.body, "no");

    EXPECT_EQ(Get({.url = silent.Url(), .requestSeconds = 0.1}).result, Result::RequestTimeout);

    // Longer than allowed, whether the server says so before or not.
    EXPECT_EQ(Get({.url = missing.Url(), .mostBytes = 1}).result, Result::Failed);
    // Without a Content-Length the excess shows only while the bytes are counted. What had arrived
    // by then is thrown away, so the body is empty.
    Server endless([](const std::string&) { return "HTTP/1.0 200 OK\r\n\r\n" + std::string(100'000, 'x'); });
    reply = Get({.url = endless.Url(), .mostBytes = 1000});
    EXPECT_EQ(reply.result, Result::Failed);
    EXPECT_EQ(reply.body, "");

    // A server whose queue is full does not answer a connection.
    int full = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t length = sizeof address;
    // The port is left at 0, so the system picks a free one, and getsockname has to read it back
    // afterwards.
    bind(full, reinterpret_cast<sockaddr*>(&address), length);
    listen(full, 0);
    getsockname(full, reinterpret_cast<sockaddr*>(&address), &length);
    // Nobody accepts this connection, so it keeps the queue occupied while the next one tries to
    // get in.
    int waiting = socket(AF_INET, SOCK_STREAM, 0);
    connect(waiting, reinterpret_cast<sockaddr*>(&address), length);
    std::string url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    EXPECT_EQ(Get({.url = url, .connectSeconds = 0.1}).result, Result::ConnectTimeout);
    close(waiting);
    close(full);

    // The socket is closed now, so the connection is refused at once. The error text must not
    // repeat the query, which may hold a token.
    reply = Get({.url = url + "/?token=hush"});
    EXPECT_EQ(reply.result, Result::Failed);
    EXPECT_THAT(reply.error, Not(HasSubstr("hush")));
    EXPECT_EQ(Get({.url = "file:///etc/passwd"}).result, Result::Failed);
    // The line break would turn one header into two, so the request has to fail.
    EXPECT_EQ(Get({.url = missing.Url(), .headers = {{"A", "b\r\nHost: evil"}}}).result, Result::Failed);
}

/// A certificate that names this machine but that nobody vouches for.
std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> SelfSigned()
{
    std::unique_ptr<SSL_CTX, decltype(&SSL_CTX_free)> context(SSL_CTX_new(TLS_server_method()), SSL_CTX_free);
    EVP_PKEY* key = EVP_EC_gen("P-256");
    X509* certificate = X509_new();
    // Valid from an hour ago to an hour ahead, so that its dates give no reason to refuse it.
    X509_gmtime_adj(X509_getm_notBefore(certificate), -3600);
    X509_gmtime_adj(X509_getm_notAfter(certificate), 3600);
    X509_set_pubkey(certificate, key);
    X509_NAME* name = X509_get_subject_name(certificate);
    X509_NAME_add_entry_by_txt(name, "CN", MBSTRING_ASC, reinterpret_cast<const unsigned char*>("localhost"), -1, -1,
                               0);
    // Issuer and subject are the same and the key signs itself, so no chain leads to a known
    // authority.
    X509_set_issuer_name(certificate, name);
    X509_sign(certificate, key, EVP_sha256());
    SSL_CTX_use_certificate(context.get(), certificate);
    SSL_CTX_use_PrivateKey(context.get(), key);
    // The context holds references of its own to both, so these are released here.
    X509_free(certificate);
    EVP_PKEY_free(key);
    return context;
}

TEST_F(HttpTest, OnlyWhoReadsIsRedirected)
{
    std::atomic<int> asked = 0;
    Server other([&](const std::string&) {
        ++asked;
        return Server::Ok("there");
    });
    Server server([&](const std::string&) { return Server::Ok("", "Location: " + other.Url() + "\r\n", "307 Moved"); });
    EXPECT_EQ(Get({.url = server.Url()}).body, "there");
    // A 307 asks for the same method and body to be sent to the new place. With a body this is not
    // followed and the caller gets the 307 itself; the count of 1 comes from the GET above.
    EXPECT_EQ(Get({.method = "POST", .url = server.Url(), .body = "a token"}).status, 307);
    EXPECT_EQ(Get({.method = "POST", .url = server.Url(), .form = {{"a", "b"}}}).status, 307);
    EXPECT_EQ(asked, 1);
}

TEST_F(HttpTest, RefusesACertificateThatNobodyVouchesFor)
{
    auto context = SelfSigned();
    bool accepted = false;
    Server server([&](int client) {
        SSL* connection = SSL_new(context.get());
        SSL_set_fd(connection, client);
        // True only if the handshake succeeds and the client then sends at least a byte. That byte
        // lands in the flag too, but the result of the whole expression overwrites it.
        accepted = SSL_accept(connection) == 1 && SSL_read(connection, &accepted, 1) > 0;
        SSL_free(connection);
    });
    std::string url = server.Url();
    // Keeps the server's port but names the host "localhost", as the certificate does, so that the
    // name cannot be the reason for the refusal.
    HttpReply reply = Get({.url = "https://localhost" + url.substr(url.rfind(':'))});
    EXPECT_EQ(reply.result, Result::Failed);
    EXPECT_THAT(reply.error, HasSubstr("certificate"));
    EXPECT_FALSE(accepted);
}

TEST_F(HttpTest, StreamsTheBodyInPieces)
{
    std::string content(300000, 'x');
    Server server([&](const std::string& request) {
        bool found = request.find("GET /found") == 0;
        return Server::Ok(content, "", found ? "206 Partial Content" : "500 Broken");
    });
    std::string body;
    int pieces = 0;
    auto collect = [&](std::string_view piece) {
        body += piece;
        ++pieces;
    };
    // With a success status the pieces go to onData and reply.body stays empty. With an error
    // status, as for "/broken" below, it is the other way round, so an error page never mixes with
    // the content.
    HttpReply reply = Get({.url = server.Url("/found"), .onData = collect});
    EXPECT_EQ(reply.status, 206);
    EXPECT_EQ(reply.body, "");
    EXPECT_EQ(body, content);
    EXPECT_GT(pieces, 1);
    body.clear();
    EXPECT_EQ(Get({.url = server.Url("/broken"), .onData = collect}).body, content);
    EXPECT_EQ(body, "");
}

TEST_F(HttpTest, ACancelledRequestNeverCallsBack)
{
    Server server([](const std::string&) { return Server::Ok("content"); });
    Server silent([](const std::string&) { return std::string(); });
    auto never = [](const HttpReply&) { Note("never"); };
    Http::Send({.url = silent.Url()}, never)->Cancel();
    // The first callback needs the handle of a call that is sent only after it, so it shares a
    // place that is filled later. The streamed call refers to itself in this way, a cycle that is
    // broken at the end by emptying the place.
    auto second = std::make_shared<std::shared_ptr<Http::Call>>();
    Http::Send({.url = server.Url()}, [second](const HttpReply&) {
        Note("first");
        (*second)->Cancel();  // its reply has arrived as well
        (*second)->Cancel();
    });
    *second = Http::Send({.url = server.Url()}, never);
    auto streamed = std::make_shared<std::shared_ptr<Http::Call>>();
    *streamed = Http::Send({.url = server.Url(),
                            .onData =
                                [streamed](std::string_view) {
                                    Note("piece");
                                    (*streamed)->Cancel();
                                }},
                           never);
    Frames(3);
    // Cancelling twice does no harm, and a call cancelled during its first piece gets neither
    // another piece nor an end.
    EXPECT_EQ(TakeTrace(), "first|piece|");
    EXPECT_EQ(Http::Outstanding(), 0);
    *second = *streamed = nullptr;
}

TEST_F(HttpTest, RepliesComeInTheOrderOfSendingOverFourConnections)
{
    Server server([](const std::string& request) {
        // In "GET /3" the digit is at index 5. Request 0 takes 20 ms and request 8 only 4, so
        // answers tend to be ready in another order than the calls were made.
        int number = request[5] - '0';
        std::this_thread::sleep_for(std::chrono::milliseconds(20 - 2 * number));
        return Server::Ok("");
    });
    // Ok() is a factor of the noted number, so a failed reply would show as 0.
    for (int i = 0; i < 9; ++i)
        Http::Send({.url = server.Url("/" + std::to_string(i))},
                   [i](const HttpReply& reply) { Note(std::to_string(i * reply.Ok())); });
    EXPECT_EQ(Http::Outstanding(), 9);
    Frames();
    EXPECT_EQ(TakeTrace(), "0|1|2|3|4|5|6|7|8|");
    EXPECT_EQ(server.MostConnections(), 4);
}

}  // namespace
