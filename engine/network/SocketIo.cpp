/*
 * Keeps up a socket.io connection over a WebSocket and passes its events to handlers. SocketIo is
 * a thin owner of a Line, which goes from Closed to Connecting to Open, and to Resting between
 * attempts. Texts from the socket pass through Receive and the queue `unheard` to Hear and
 * HearPacket, and from there to the handlers through Tell. Update has to run regularly: it empties
 * the queues, starts attempts that are due and gives up those that take too long. As handlers may
 * close or reopen the line, `serial` changes with each socket, and work begun for an older one
 * stops.
 */
#include "engine/network/SocketIo.h"

#include <algorithm>
#include <charconv>
#include <map>
#include <optional>
#include <set>
#include <string_view>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/core/Lateness.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"

namespace engine {

namespace {

using Json = nlohmann::json;

// Runs until the server has confirmed the connection, not just until the socket is open.
constexpr double ConnectSeconds = 10;
/// Before the next attempt; doubles up to the longest.
constexpr double FirstDelay = 1, LongestDelay = 5;
/// By which part a delay may be shorter or longer, so that not everybody comes back at once.
constexpr double DelayRandomness = 0.5;
constexpr int DeepestValue = 64;

/// How deeply values lie in each other.
int DepthOf(std::string_view text)
{
    // Brackets inside strings don't count, and the character after a backslash is skipped so that
    // an escaped quote doesn't end the string. [{"a":"]"}] gives 2.
    int depth = 0, deepest = 0;
    bool isString = false;
    for (std::size_t i = 0; i < text.size(); ++i) {
        const char c = text[i];
        if (c == '"')
            isString = !isString;
        else if (isString)
            i += c == '\\';
        else if (c == '[' || c == '{')
            deepest = std::max(deepest, ++depth);
        else if (c == ']' || c == '}')
            --depth;
    }
    return deepest;
}

/// Nothing when it can't be read, or is nested so deeply that copying it would overflow the stack.
std::optional<Json> Parse(std::string_view text)
{
    if (DepthOf(text) > DeepestValue) return {};
    // With exceptions off, unreadable text gives a discarded value instead of throwing.
    Json value = Json::parse(text, nullptr, false);
    if (value.is_discarded()) return {};
    return value;
}

std::string Write(const Json& value)
{
    // Without indentation, on one line. Bytes that aren't valid UTF-8 are replaced; by default
    // dump would throw.
    return value.dump(-1, ' ', false, Json::error_handler_t::replace);
}

std::string SocketAddress(const std::string& address)
{
    std::string url = address.starts_with("http") ? "ws" + address.substr(4) : address;
    return url + (url.find('?') == url.npos ? "?" : "&") + "EIO=4&transport=websocket";
}

}  // namespace

/// The connection. It outlives its `SocketIo` for as long as it tells something.
struct SocketIo::Line : std::enable_shared_from_this<Line> {
    enum class State { Closed, Resting, Connecting, Open };

    std::string address;
    WebSocket::Opener open;
    std::map<std::string, Handler> handlers;
    std::function<void(const SocketIoError&)> onError;

    State state = State::Closed;
    std::unique_ptr<WebSocket> socket;
    int serial = 0;          ///< of the socket
    int attempts = 0;        ///< failed since it was open
    double due = 0;          ///< real time of the next attempt, or at which this one has failed
    std::vector<Json> held;  ///< events that came before the server had confirmed the connection
    int lastId = 0;
    std::set<int> unconfirmed;  ///< ids of events that the virtual clock waits for
    /// What the socket has told.
    Latecomers<std::function<void()>> unheard;

    // Weak, so that the list keeps no line alive; Update goes through it.
    static std::vector<std::weak_ptr<Line>>& All()
    {
        static auto* all = new std::vector<std::weak_ptr<Line>>;
        return *all;
    }

    void Tell(const std::string& event, const Arguments& arguments)
    {
        auto handler = handlers.find(event);
        if (handler == handlers.end()) return;
        // Calls a copy of the handler, because the handler may replace itself or destroy the
        // SocketIo, which clears the map.
        Guarded("network event", [handle = handler->second, &arguments] { handle(arguments); });
    }

    void Connect()
    {
        state = State::Connecting;
        due = Clock::RealTime() + ConnectSeconds;
        // The last socket may have more to say.
        auto ifCurrent = [self = weak_from_this(), serial = ++serial](auto call) {
            auto line = self.lock();
            if (line && line->serial == serial && line->state != State::Closed) call(*line);
        };
        WebSocket::Listener listener{
            .onText = [=](const std::string& text) { ifCurrent([&](Line& line) { line.Receive(text); }); },
            .onLost =
                [=](const std::string& why) {
                    ifCurrent([&](Line& line) { line.Delay([&line, why] { line.Lose({.message = why}); }); });
                },
            .isWaiting =
                [self = weak_from_this()] {
                    auto line = self.lock();
                    if (!line) return false;
                    // With something in `unheard`, the next step is to hear that, not to wait for
                    // the socket.
                    const bool isConnecting = line->state == State::Connecting && line->unheard.IsEmpty();
                    return isConnecting || !line->unconfirmed.empty();
                }};
        WebSocket::Request request{.url = SocketAddress(address), .connectSeconds = ConnectSeconds};
        // Answers a ping: "2" with "3", "2probe" with "3probe". Other texts give an empty answer;
        // Hear in turn passes over pings.
        request.reflex = [](const std::string& text) { return text.starts_with('2') ? "3" + text.substr(1) : ""; };
        socket = open(std::move(request), std::move(listener));
    }

    void Lose(const SocketIoError& error)
    {
        const bool wasOpen = state == State::Open;
        DropSocket();
        state = State::Resting;
        // Failed attempts in a row give 1, 2, 4, then 5 seconds before chance is added. The limit
        // of 10 keeps the shift within an int.
        double delay = std::min(FirstDelay * double(1 << std::min(attempts++, 10)), LongestDelay);
        delay *= 1 + DelayRandomness * (2 * Random::Aside() - 1);
        due = Clock::RealTime() + std::min(delay, LongestDelay);
        // The state and the next attempt are settled by now, so a handler may close or reopen the
        // line. A lost connection is told as "disconnect", a failed attempt through onError.
        if (wasOpen)
            Tell("disconnect", {error.message});
        else if (auto told = onError)
            Guarded("network error", [&] { told(error); });
    }

    void DropSocket()
    {
        // Comes first, so that whatever the old socket still says is ignored, even while it is
        // being destroyed.
        ++serial;
        unheard.Clear();
        held.clear();
        unconfirmed.clear();
        std::exchange(socket, nullptr);
    }

    void Close()
    {
        const bool wasOpen = state == State::Open;
        // The message (4) that disconnects (1); it has to go out before the socket is dropped.
        if (wasOpen) socket->Send("41");
        state = State::Closed;
        DropSocket();
        attempts = 0;
        if (wasOpen) Tell("disconnect", {"closed by the game"});
    }

    /// What the virtual clock waits for is never late.
    void Receive(const std::string& text)
    {
        if (text.starts_with("43")) return Hear(text);
        Delay([this, text] { Hear(text); });
    }

    void Delay(std::function<void()> hear)
    {
        // Counts the messages of all lines; it hides the member of the same name, which counts
        // sockets.
        static long serial = 0;
        unheard.AddLast(Lateness::Seconds(Lateness::Of::Message, ++serial), std::move(hear));
        HearWhatIsDue();
    }
    void HearWhatIsDue()
    {
        // Each entry has left the queue before it runs, since it may call Lose, which clears the
        // queue.
        while (auto hear = unheard.Take())
            (*hear)();
    }

    void Hear(std::string_view text)
    {
        // The leading digit is the kind of Engine.IO packet: 0 opens and is answered with a
        // request to connect, 1 closes, 4 carries a socket.io packet.
        if (text.starts_with('0'))
            socket->Send("40");
        else if (text.starts_with('1'))
            Lose({.message = "closed by the server"});
        else if (text.size() > 1 && text[0] == '4')
            HearPacket(text[1], text.substr(2));
    }

    void HearPacket(char kind, std::string_view rest)
    {
        if (rest.starts_with('/')) return;  // meant for another namespace
        std::optional<int> id;
        // A number before the JSON is the id for a confirmation: 427["move",3] arrives here as
        // kind 2 and splits into 7 and ["move",3].
        if (int number = 0; !rest.empty() && rest[0] >= '0' && rest[0] <= '9') {
            auto end = std::from_chars(rest.data(), rest.data() + rest.size(), number).ptr;
            rest.remove_prefix(std::size_t(end - rest.data()));
            id = number;
        }
        if (kind == '0')
            Opened();
        else if (kind == '1')
            Lose({.message = "disconnected by the server"});
        else if (kind == '2')
            HearEvent(rest, id);
        else if (kind == '3' && id)
            unconfirmed.erase(*id);
        else if (kind == '4' && state == State::Connecting)
            Lose({SocketIoError::Refused, std::string(rest.substr(0, 200))});
    }

    void Opened()
    {
        if (state != State::Connecting) return;
        state = State::Open;
        attempts = 0;
        const int opened = serial;
        // Taken out before "connect" is told, as its handler may drop the socket. The comparison
        // below then skips the events that are left.
        auto early = std::exchange(held, {});
        Tell("connect", {});
        for (const Json& event : early)
            if (serial == opened) TellEvent(event);
    }

    void HearEvent(std::string_view text, std::optional<int> id)
    {
        auto event = Parse(text);
        // An event is an array with its name in front, such as ["move",3]; its handler gets the
        // rest.
        if (!event || !event->is_array() || event->empty() || !event->front().is_string())
            return Log::Warning("the server has sent an event that can't be read");
        if (state == State::Connecting) return held.push_back(std::move(*event));
        const int current = serial;
        TellEvent(*event);
        // Confirms id 7 with "437[]", after the handler has run. If that has closed or changed the
        // connection, there is nobody to confirm it to.
        if (id && serial == current) socket->Send("43" + std::to_string(*id) + "[]");
    }

    void TellEvent(const Json& event)
    {
        Tell(event.front().get<std::string>(), Arguments(event.begin() + 1, event.end()));
    }

    void Emit(const std::string& event, const Arguments& arguments)
    {
        if (state != State::Open) return Log::Warning("there is no connection to send " + event);
        Json message = Json::array({event});
        for (const Json& argument : arguments)
            message.push_back(argument);
        std::string id;
        // The id asks the server for a confirmation, and isWaiting reports true until it has come.
        // The first event is then 421["move",3] instead of 42["move",3].
        if (Clock::IsVirtual()) {
            unconfirmed.insert(++lastId);
            id = std::to_string(lastId);
        }
        socket->Send("42" + id + Write(message));
    }
};

SocketIo::SocketIo(const std::string& address, WebSocket::Opener open) : line(std::make_shared<Line>())
{
    line->address = address;
    line->open = std::move(open);
    std::erase_if(Line::All(), [](auto& other) { return other.expired(); });
    Line::All().push_back(line);
}

SocketIo::~SocketIo()
{
    // Without handlers, Close tells the game nothing, though the server still hears of it.
    line->handlers.clear();
    line->onError = nullptr;
    line->Close();
}

void SocketIo::On(const std::string& event, Handler handler)
{
    line->handlers[event] = std::move(handler);
}

void SocketIo::OnError(std::function<void(const SocketIoError&)> handler)
{
    line->onError = std::move(handler);
}

void SocketIo::Open()
{
    // Does nothing while connecting, resting or open, so a second call starts no second socket.
    if (line->state == Line::State::Closed) line->Connect();
}

void SocketIo::Close()
{
    auto kept = line;  // who hears of it may destroy this
    kept->Close();
}

bool SocketIo::IsOpen() const
{
    return line->state == Line::State::Open;
}

void SocketIo::Emit(const std::string& event, const Arguments& arguments)
{
    line->Emit(event, arguments);
}

void SocketIo::Update()
{
    // Goes through a copy, because a handler may create a SocketIo and so change the list. The
    // lock keeps each line alive through its turn.
    for (auto& each : std::vector(Line::All())) {
        auto line = each.lock();
        if (!line) continue;
        line->HearWhatIsDue();
        // Compared after hearing, which may have set a new time. For a closed or open line an old
        // time may remain, but neither branch below applies to it.
        if (Clock::RealTime() < line->due) continue;
        if (line->state == Line::State::Resting)
            line->Connect();
        else if (line->state == Line::State::Connecting)
            line->Lose({SocketIoError::TimedOut, "the server doesn't answer"});
    }
}

}  // namespace engine
