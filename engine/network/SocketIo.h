#pragma once
#include <functional>
#include <memory>
#include <nlohmann/json.hpp>
#include <string>
#include <vector>

#include "engine/network/WebSocket.h"

namespace engine {

/// Why an attempt to connect has failed.
struct SocketIoError {
    enum Code { NoConnection = 0, TimedOut = 1, Refused = 2 };
    Code code = NoConnection;
    std::string message;
};

/// Speaks with a socket.io server in events: a name and JSON values. When the connection is lost, it connects again by
/// itself, after one to five seconds, until it is closed. All that it calls may close or destroy it.
class SocketIo {
public:
    using Arguments = std::vector<nlohmann::json>;
    using Handler = std::function<void(const Arguments&)>;

    /// `address`: http:// or https://, with the path that the server listens at. A test plays the server with an opener
    /// of its own.
    explicit SocketIo(const std::string& address, WebSocket::Opener open = WebSocket::Open);
    /// Closes it without a word.
    ~SocketIo();
    SocketIo(const SocketIo&) = delete;

    /// One handler an event. "connect" and "disconnect" (the reason) are told as well.
    void On(const std::string& event, Handler handler);
    void OnError(std::function<void(const SocketIoError&)> handler);

    void Open();
    /// Tells "disconnect" before it returns, if it was open.
    void Close();
    /// From "connect" to "disconnect".
    bool IsOpen() const;
    /// What is sent while it isn't open is dropped.
    void Emit(const std::string& event, const Arguments& arguments = {});

    /// Makes the attempts that are due. The frame loop calls it.
    static void Update();

private:
    struct Line;
    std::shared_ptr<Line> line;
};

}  // namespace engine
