#pragma once
#include <cstddef>
#include <functional>
#include <memory>
#include <string>

namespace engine {

/// A line to a server over which both speak whenever they want. Certificates are checked, no redirection is followed.
/// Letting go of it closes it: what was sent still goes out, and it is silent from then on.
class WebSocket {
public:
    struct Request {
        /// ws:// or wss://
        std::string url;
        double connectSeconds = 10;
        /// Who says nothing for so long is gone.
        double silenceSeconds = 60;
        /// A longer message ends it.
        std::size_t mostBytes = 4 << 20;
        /// Runs on the network's thread for each message: what it gives is sent back at once, and nobody else hears of
        /// the message. So a game that is busy still answers.
        std::string (*reflex)(const std::string& text) = nullptr;
    };
    /// All are called on the main thread, between frames, in the order in which it happened.
    struct Listener {
        std::function<void()> onOpen;
        std::function<void(const std::string& text)> onText;
        /// Also when it was never open. Nothing comes after it.
        std::function<void(const std::string& reason)> onLost;
        /// Asked on the virtual clock, which then waits for the server, at most ten real seconds.
        std::function<bool()> isWaiting;
    };
    using Opener = std::function<std::unique_ptr<WebSocket>(Request, Listener)>;
    static std::unique_ptr<WebSocket> Open(Request request, Listener listener);

    virtual ~WebSocket() = default;
    virtual void Send(std::string text) = 0;

    /// Tells what has arrived. The frame loop calls it.
    static void Deliver();

protected:
    WebSocket() = default;
};

}  // namespace engine
