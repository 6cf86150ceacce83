/*
 * Serves many connections at a time on the loopback address. One thread runs `Accept` and starts a
 * further thread for each caller, which runs `talk`: either the test's own function or `Serve`,
 * which gathers whole requests and answers them one by one. The waits for callers and in `Serve`
 * go through `Readable`, so that they notice `stopping`. The list of requests is shared under
 * `lock`, the counts of connections are atomic.
 */
#pragma once
#include <arpa/inet.h>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

#include <atomic>
#include <functional>
#include <mutex>
#include <string>
#include <thread>
#include <vector>

namespace tests {

/// A web server on this machine, each connection on a thread of its own.
class Server {
public:
    /// Gets the request as it came, gives the whole answer; an empty one keeps the caller waiting. The connection ends
    /// after an answer that says so.
    using Answer = std::function<std::string(const std::string& request)>;

    // Builds on the other constructor: the answering server is one whose talk on each connection
    // is `Serve`.
    explicit Server(Answer answer) : Server([this, answer](int client) { Serve(client, answer); }) {}
    /// Speaks for itself on each connection.
    explicit Server(std::function<void(int client)> talk) : talk(std::move(talk))
    {
        sockaddr_in address{};
        address.sin_family = AF_INET;
        address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
        socklen_t length = sizeof address;
        listener = socket(AF_INET, SOCK_STREAM, 0);
        bind(listener, reinterpret_cast<sockaddr*>(&address), length);
        listen(listener, 50);
        getsockname(listener, reinterpret_cast<sockaddr*>(&address), &length);
        port = ntohs(address.sin_port);
        accepting = std::thread([this] { Accept(); });
    }
    ~Server()
    {
        // The order matters: `Accept` appends to `threads`, so it must have ended before they are
        // walked. A `talk` of the test's own has to return by itself, or the join waits for it.
        stopping = true;
        accepting.join();
        for (std::thread& talking : threads)
            talking.join();
        close(listener);
    }

    std::string Url(const std::string& path = "/") const { return "http://127.0.0.1:" + std::to_string(port) + path; }
    // The most that were open at the same moment, not the number of all so far.
    int MostConnections() const { return most; }
    std::vector<std::string> Requests()
    {
        std::lock_guard guard(lock);
        return requests;
    }

    static std::string Ok(const std::string& body, const std::string& headers = "", const char* status = "200 OK")
    {
        return std::string("HTTP/1.1 ") + status + "\r\n" + headers + "Content-Length: " + std::to_string(body.size()) +
               "\r\n\r\n" + body;
    }

private:
    bool Readable(int socket)
    {
        // Waits 10 ms at a time, so a stop is noticed soon. A caller who hangs up counts as
        // readable too; `recv` then gives 0.
        pollfd wait{socket, POLLIN, 0};
        while (!stopping)
            if (poll(&wait, 1, 10) > 0) return true;
        return false;
    }

    void Accept()
    {
        while (Readable(listener))
            threads.emplace_back([this, client = accept(listener, nullptr, nullptr)] {
                int now = ++connections;
                // Raises `most` to `now` unless it is higher already. A failed exchange loads the
                // current value into `before`, so the comparison is made anew against what another
                // thread has just stored.
                for (int before = most; now > before && !most.compare_exchange_weak(before, now);) {
                }
                talk(client);
                --connections;
                close(client);
            });
    }

    static bool IsWhole(const std::string& request)
    {
        std::size_t end = request.find("\r\n\r\n"), length = request.find("Content-Length: ");
        if (end == request.npos) return false;
        // With the blank line at 50 and a Content-Length of 10 it takes 64 bytes. Without a length
        // the request ends with its head.
        return length == request.npos || request.size() >= end + 4 + std::stoul(request.substr(length + 16));
    }

    void Serve(int client, const Answer& answer)
    {
        std::string request;
        char bytes[4096];
        while (Readable(client)) {
            ssize_t got = recv(client, bytes, sizeof bytes, 0);
            if (got <= 0) return;
            request.append(bytes, std::size_t(got));
            if (!IsWhole(request)) continue;
            {
                std::lock_guard guard(lock);
                requests.push_back(request);
            }
            // Leaves `request` empty for the next one on the same connection. An empty reply sends
            // nothing, and the loop goes on reading while the caller waits.
            std::string reply = answer(std::exchange(request, {}));
            if (!reply.empty()) send(client, reply.data(), reply.size(), MSG_NOSIGNAL);
            if (reply.find("Connection: close\r\n") != reply.npos) return;
        }
    }

    std::function<void(int client)> talk;
    int listener = -1, port = 0;
    std::atomic<bool> stopping = false;
    std::atomic<int> connections = 0, most = 0;
    std::thread accepting;
    std::vector<std::thread> threads;  // of the connections
    std::mutex lock;
    std::vector<std::string> requests;
};

}  // namespace tests
