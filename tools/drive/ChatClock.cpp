/*
 * Keeps the chat server informed of the game's clock. Start replaces the way in which sessions
 * open sockets, so that the time goes out ahead of messages, and adds a component that repeats it
 * once a second. CatchUp sends it at once, for a caller that has just moved the clock.
 */
#include "tools/drive/ChatClock.h"

#include <nlohmann/json.hpp>

#include "engine/core/Clock.h"
#include "engine/host/Headless.h"
#include "engine/scene/Object.h"
#include "game/social/SocialHelper.h"

namespace drive {

using namespace engine;
using game::SocialSession;

namespace {

constexpr const char* Event = "clock";

/// Tells the time before whatever the game says.
class PunctualSocket : public WebSocket {
public:
    explicit PunctualSocket(std::unique_ptr<WebSocket> socket) : socket(std::move(socket)) {}
    void Send(std::string text) override
    {
        // Sent through the inner socket, not through this method, which would otherwise announce
        // its own announcement.
        if (text.starts_with("42")) socket->Send("42" + nlohmann::json{Event, Clock::Utc()}.dump());
        socket->Send(std::move(text));
    }

private:
    std::unique_ptr<WebSocket> socket;
};

// Null unless a session exists and is connected; both callers then send nothing.
SocialSession* Session()
{
    auto* social = game::SocialHelper::InstanceOrNull();
    SocialSession* session = social ? social->CurrentSession() : nullptr;
    return session && session->IsConnected ? session : nullptr;
}

}  // namespace

void ChatClock::Start()
{
    // Applies to sockets opened from now on, so Start has to come before the session connects.
    SocialSession::transport = [](WebSocket::Request request, WebSocket::Listener listener) {
        return std::make_unique<PunctualSocket>(WebSocket::Open(std::move(request), std::move(listener)));
    };
    Object& object = Object::Create("ChatClock");
    object.Add<ChatClock>();
    object.KeepAcrossScenes();
}

void ChatClock::Update()
{
    if (Clock::Time() < next) return;
    next = Clock::Time() + 1;
    if (SocialSession* session = Session()) session->Tell(Event, {Clock::Utc()});
}

void ChatClock::CatchUp()
{
    SocialSession* session = Session();
    if (!session) return;
    session->Tell(Event, {Clock::Utc()});
    Headless::RunFrame();  // waits until the server has confirmed it
    Headless::RunFrame();
}

}  // namespace drive
