/*
 * Answers HTTP requests over real sockets on the loopback address. The constructor takes a free
 * port and starts the one thread that runs `Serve`, which reads a request with `Receive`, notes
 * it, asks the handler and closes the connection after the answer. The test's thread and the
 * server's share the list of requests under `lock`.
 */
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace tests {

/// A web server on this machine that answers with what the test says, one request after the other.
class HttpServer {
public:
    struct Reply {
        std::string status = "200 OK";
        std::string body;
        std::string headers = {};  // further ones, each with its line end
        /// Breaks off after so many bytes of the body.
        std::size_t breakAfter = std::string::npos;
        // When false, only the end of the connection marks the end of the body.
        bool tellsLength = true;
    };
    /// Gets the request as it came. Runs on the server's thread.
    using Handler = std::function<Reply(const std::string& request)>;

    explicit HttpServer(Handler handler) : handler(std::move(handler)), listening(socket(AF_INET, SOCK_STREAM, 0))
    {
        // The port stays 0, so the system picks a free one, which `getsockname` tells below.
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t size = sizeof address;
        if (bind(listening, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(listening, 16) != 0)
            throw std::runtime_error("no port for the test's server");
        getsockname(listening, reinterpret_cast<sockaddr*>(&address), &size);
        port = ntohs(address.sin_port);
        thread = std::thread([this] { Serve(); });
    }
    ~HttpServer()
    {
        // Wakes the thread from `accept`, which then fails and ends the loop; without it `join`
        // would wait for another caller.
        shutdown(listening, SHUT_RDWR);
        thread.join();
        close(listening);
    }

    std::string Url(const std::string& path) const { return "http://127.0.0.1:" + std::to_string(port) + path; }
    std::vector<std::string> Requests()
    {
        std::lock_guard guard(lock);
        return requests;
    }

private:
    void Serve()
    {
        // The loop's step closes the client, also after `continue`.
        for (int client; (client = accept(listening, nullptr, nullptr)) >= 0; close(client)) {
            const std::string request = Receive(client);
            if (request.empty()) continue;
            {
                // The lock is released before the handler runs, so a handler may itself call
                // `Requests`.
                std::lock_guard guard(lock);
                requests.push_back(request);
            }
            const Reply reply = handler(request);
            std::string answer = "HTTP/1.1 " + reply.status + "\r\nConnection: close\r\n" + reply.headers;
            // Names the full size even when `breakAfter` cuts the body: of 10 bytes with
            // `breakAfter` 4 the caller is promised 10 and gets 4.
            if (reply.tellsLength) answer += "Content-Length: " + std::to_string(reply.body.size()) + "\r\n";
            answer += "\r\n" + reply.body.substr(0, reply.breakAfter);
            for (std::size_t sent = 0; sent < answer.size();) {
                ssize_t count = send(client, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
                if (count <= 0) break;
                sent += std::size_t(count);
            }
        }
    }

    static std::string Receive(int client)
    {
        std::string request;
        char piece[4096];
        std::size_t length = std::string::npos;
        while (request.size() < length) {
            ssize_t count = recv(client, piece, sizeof piece, 0);
            if (count <= 0) break;
            request.append(piece, std::size_t(count));
            std::size_t end = request.find("\r\n\r\n");
            if (length != std::string::npos || end == std::string::npos) continue;
            std::size_t about = request.find("Content-Length: ");
            // With the blank line found at 50 and a Content-Length of 10 the request is 50 + 4 +
            // 10 = 64 bytes long. Until the head has ended, `length` is the largest number and
            // keeps the loop reading.
            length = end + 4 + (about < end ? std::stoul(request.substr(about + 16)) : 0);
        }
        return request;
    }

    Handler handler;
    int listening, port = 0;
    std::thread thread;
    std::mutex lock;
    std::vector<std::string> requests;
};

}  // namespace tests
