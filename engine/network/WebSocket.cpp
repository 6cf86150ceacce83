/*
 * Carries WebSocket traffic between the game's main thread and one network thread that does all
 * the work with lws. Open, Send and Close become commands in a list; waking lws makes its thread
 * take them and apply them to its Wire records. What happens there comes back as Arrival records,
 * which Deliver takes on the main thread and hands to the listener of that id. Both lists lie
 * under one lock, and the two sides know a connection by its id, so either may drop it first.
 */
#include "engine/network/WebSocket.h"

#include <libwebsockets.h>
#include <openssl/ssl.h>

#include <chrono>
#include <condition_variable>
#include <deque>
#include <map>
#include <mutex>
#include <thread>
#include <utility>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"

namespace engine {

namespace {

using RealClock = std::chrono::steady_clock;

/// OpenSSL would clean up at the program's end, while the network's threads still use it.
[[maybe_unused]] const int withoutCleanUp = OPENSSL_init_ssl(OPENSSL_INIT_NO_ATEXIT, nullptr);

/// What the network's thread tells the main one.
struct Arrival {
    enum class Kind { Open, Text, Lost } kind;
    long id;
    std::string text;
};

/// A connection as the network's thread sees it. It holds nothing of the game.
struct Wire {
    long id = 0;
    WebSocket::Request request;
    lws* socket = nullptr;
    bool isOpen = false, isLeft = false;  // nobody listens any more
    std::string incoming;
    std::deque<std::string> outgoing;

    /// What happens when nothing comes in time. The first member that lws hands back.
    struct Deadline {
        lws_sorted_usec_list_t entry{};
        Wire* wire = nullptr;
    } deadline;
    std::string fault;  ///< why we end it
};

/// Runs all connections on a thread of its own.
class Network {
public:
    static Network& Instance()
    {
        static auto* network = new Network;  // its thread outlives every static object
        return *network;
    }

    void Open(long id, WebSocket::Request request)
    {
        Post({.kind = Command::Open, .id = id, .request = std::move(request)});
    }
    void Send(long id, std::string text) { Post({.kind = Command::Send, .id = id, .text = std::move(text)}); }
    void Close(long id) { Post({.kind = Command::Close, .id = id}); }

    std::vector<Arrival> Take()
    {
        std::lock_guard guard(lock);
        return std::exchange(arrivals, {});
    }
    /// False when nothing has come by then.
    bool Wait(RealClock::time_point until)
    {
        std::unique_lock guard(lock);
        return changed.wait_until(guard, until, [&] { return !arrivals.empty(); });
    }

private:
    struct Command {
        enum Kind { Open, Send, Close } kind;
        long id;
        WebSocket::Request request;
        std::string text;
    };

    Network()
    {
        std::thread([this] { Run(); }).detach();
    }

    void Post(Command command)
    {
        std::lock_guard guard(lock);
        commands.push_back(std::move(command));
        // Without a context there is nothing to wake: the command stays in the list until Run
        // takes it after making one.
        if (context) lws_cancel_service(context);
    }

    void Arrive(Arrival arrival)
    {
        std::lock_guard guard(lock);
        arrivals.push_back(std::move(arrival));
        changed.notify_all();
    }

    void Run()
    {
        lws_set_log_level(0, nullptr);
        static const lws_protocols protocols[] = {{"", &OnEvent, 0, 65536, 0, nullptr, 0}, {}};
        lws_context_creation_info info{};
        info.port = CONTEXT_PORT_NO_LISTEN;
        info.protocols = protocols;
        info.http_proxy_address = "";  // not the one that the environment names
        info.options = LWS_SERVER_OPTION_DO_SSL_GLOBAL_INIT;
        // Its own would trust certificates that lie about in the working folder.
        info.provided_client_ssl_ctx = SSL_CTX_new(TLS_client_method());
        SSL_CTX_set_default_verify_paths(info.provided_client_ssl_ctx);
        SSL_CTX_set_verify(info.provided_client_ssl_ctx, SSL_VERIFY_PEER, nullptr);
        lws_context* made = lws_create_context(&info);
        {
            std::lock_guard guard(lock);
            context = made;
        }
        // Commands posted before the context was set woke nobody, so they are fetched here once;
        // later ones come through the cancelled wait in OnEvent.
        TakeCommands();
        while (lws_service(made, 0) >= 0) {
        }
    }

    void TakeCommands()
    {
        std::vector<Command> taken;
        {
            std::lock_guard guard(lock);
            // Only the swap is locked: Connect can end in Arrive, which takes the same lock, and
            // one thread can't take a std::mutex twice.
            taken.swap(commands);
        }
        for (Command& command : taken) {
            if (command.kind == Command::Open) {
                Connect(command.id, std::move(command.request));
                continue;
            }
            auto found = wires.find(command.id);
            if (found == wires.end()) continue;
            Wire& wire = *found->second;
            if (command.kind == Command::Send)
                wire.outgoing.push_back(std::move(command.text));
            else
                wire.isLeft = true;
            if (wire.isOpen)
                lws_callback_on_writable(wire.socket);
            else if (wire.isLeft)
                End(wire, "");
        }
    }

    void Connect(long id, WebSocket::Request request)
    {
        auto& wire = *(wires[id] = std::make_unique<Wire>());
        wire.id = id;
        wire.request = std::move(request);
        wire.deadline.wire = &wire;

        // lws_parse_uri cuts the text up in place and its results point into it, so this copy has
        // to live until the connect call is over.
        std::string url = wire.request.url;
        const char *scheme = nullptr, *host = nullptr, *path = nullptr;
        int port = 0;
        const bool isValid = lws_parse_uri(url.data(), &scheme, &host, &port, &path) == 0;
        const bool isSafe = isValid && std::string_view(scheme) == "wss";
        if (!isSafe && !(isValid && std::string_view(scheme) == "ws")) return Forget(id, "the address is not valid");
        const std::string target = std::string("/") + path;
        // The port is named only when it isn't the scheme's own: wss with 443 gives the bare host,
        // wss with 8443 adds ":8443".
        const std::string server = host + (port == (isSafe ? 443 : 80) ? "" : ":" + std::to_string(port));

        lws_client_connect_info info{};
        info.context = context;
        info.address = host;
        info.port = port;
        info.path = target.c_str();
        info.host = server.c_str();
        info.ssl_connection = LCCSCF_HTTP_NO_FOLLOW_REDIRECT | (isSafe ? LCCSCF_USE_SSL : 0);
        info.opaque_user_data = &wire;
        // Comes before the connect call: that one can already fail and forget the wire, and a
        // deadline set afterwards would touch freed memory.
        SetDeadline(wire, wire.request.connectSeconds);
        lws* socket = lws_client_connect_via_info(&info);
        if (!socket) return Forget(id, "there is no connection");
        // The connect call can run OnEvent and so Forget. Then `wire` is gone, and the map is
        // asked before it is touched.
        if (wires.contains(id)) wire.socket = socket;
    }

    void SetDeadline(Wire& wire, double seconds)
    {
        // Setting it again moves the same entry, so a wire has one deadline at a time; 10 seconds
        // become 10000000 microseconds.
        lws_sul_schedule(context, 0, &wire.deadline.entry, &OnDeadline, lws_usec_t(seconds * 1e6));
    }
    static void OnDeadline(lws_sorted_usec_list_t* entry)
    {
        // The entry is the first member of a Deadline, so its address is the Deadline's own.
        Wire& wire = *reinterpret_cast<Wire::Deadline*>(entry)->wire;
        End(wire, wire.isOpen ? "the server is silent" : "the server doesn't answer");
    }

    /// The rest follows in `Forget`, outside of whatever lws is doing with it.
    static void End(Wire& wire, const char* fault)
    {
        // The first fault stays: what follows from ending the line can't cover up why it was
        // ended.
        if (wire.fault.empty()) wire.fault = fault;
        if (wire.socket) lws_set_timeout(wire.socket, PENDING_TIMEOUT_KILLED_BY_PARENT, LWS_TO_KILL_ASYNC);
    }

    // Several events may come here for one connection. The first takes the wire out of the map and
    // later ones find nothing, so the main thread hears of one loss per id.
    void Forget(long id, std::string reason)
    {
        auto wire = wires.extract(id);
        if (!wire) return;
        // lws keeps a pointer to the entry, which lies inside the wire; it has to leave the list
        // before the wire is freed.
        lws_sul_cancel(&wire.mapped()->deadline.entry);
        if (wire.mapped()->socket) lws_set_opaque_user_data(wire.mapped()->socket, nullptr);
        // A line that we ended for silence is also reported as closed; the listener then hears
        // "the server is silent", not "the connection is lost".
        if (!wire.mapped()->fault.empty()) reason = wire.mapped()->fault;
        Arrive({Arrival::Kind::Lost, id, std::move(reason)});
    }

    /// Its result ends the connection, but for a message it must not: lws would write past its buffer.
    static int OnEvent(lws* socket, lws_callback_reasons reason, void*, void* data, std::size_t length)
    {
        Network& network = Instance();
        if (reason == LWS_CALLBACK_EVENT_WAIT_CANCELLED) {
            network.TakeCommands();
            return 0;
        }
        auto* wire = socket ? static_cast<Wire*>(lws_get_opaque_user_data(socket)) : nullptr;
        if (!wire) return 0;
        switch (reason) {
            case LWS_CALLBACK_CLIENT_ESTABLISHED:
                wire->isOpen = true;
                wire->socket = socket;
                network.SetDeadline(*wire, wire->request.silenceSeconds);
                network.Arrive({Arrival::Kind::Open, wire->id, ""});
                if (wire->isLeft || !wire->outgoing.empty()) lws_callback_on_writable(socket);
                break;
            case LWS_CALLBACK_CLIENT_RECEIVE:
                network.Hear(*wire, {static_cast<const char*>(data), length});
                break;
            case LWS_CALLBACK_CLIENT_WRITEABLE:
                return Write(*wire);
            case LWS_CALLBACK_CLIENT_CONNECTION_ERROR:
                network.Forget(wire->id, data ? std::string(static_cast<const char*>(data), length) : "refused");
                break;
            case LWS_CALLBACK_CLIENT_CLOSED:
                network.Forget(wire->id, "the connection is lost");
                break;
            case LWS_CALLBACK_WSI_DESTROY:
                wire->socket = nullptr;
                network.Forget(wire->id, "the connection has ended");
                break;
            default:
                break;
        }
        return 0;
    }

    void Hear(Wire& wire, std::string_view piece)
    {
        // After End the socket closes a little later, and pieces can still come until then.
        if (!wire.fault.empty()) return;
        SetDeadline(wire, wire.request.silenceSeconds);
        // Checked before appending, so the buffer never grows past the limit; a message of exactly
        // `mostBytes` still passes.
        if (wire.incoming.size() + piece.size() > wire.request.mostBytes) return End(wire, "a message is too long");
        wire.incoming += piece;
        if (lws_remaining_packet_payload(wire.socket) > 0 || !lws_is_final_fragment(wire.socket)) return;
        // The buffer is emptied before a binary message is dropped, or its bytes would begin the
        // next text.
        std::string text = std::exchange(wire.incoming, {});
        if (lws_frame_is_binary(wire.socket)) return;
        std::string answer = wire.request.reflex ? wire.request.reflex(text) : "";
        // An empty answer leaves the message to the listener.
        if (answer.empty()) return Arrive({Arrival::Kind::Text, wire.id, std::move(text)});
        wire.outgoing.push_back(std::move(answer));
        lws_callback_on_writable(wire.socket);
    }

    static int Write(Wire& wire)
    {
        if (!wire.outgoing.empty()) {
            std::string text = std::move(wire.outgoing.front());
            wire.outgoing.pop_front();
            const std::size_t size = text.size();
            // lws writes the frame's header into the LWS_PRE bytes before the payload. `size` was
            // taken earlier, so it counts the payload alone.
            text.insert(0, LWS_PRE, '\0');
            auto* bytes = reinterpret_cast<unsigned char*>(text.data()) + LWS_PRE;
            if (lws_write(wire.socket, bytes, size, LWS_WRITE_TEXT) < int(size)) return -1;
        }
        if (!wire.outgoing.empty())
            lws_callback_on_writable(wire.socket);
        else if (wire.isLeft)
            return -1;  // with a closing frame
        return 0;
    }

    std::map<long, std::unique_ptr<Wire>> wires;  // belongs to the thread

    std::mutex lock;  // for all that follows
    std::condition_variable changed;
    // Null until Run has made it. The network's thread set it and reads it without the lock;
    // others need the lock.
    lws_context* context = nullptr;
    std::vector<Command> commands;
    std::vector<Arrival> arrivals;
};

/// What the main thread keeps of a connection.
struct Ear {
    WebSocket::Listener listener;
    bool hasWaited = false;  ///< in vain, since the last message
};

std::map<long, std::shared_ptr<Ear>>& Ears()
{
    static auto* ears = new std::map<long, std::shared_ptr<Ear>>;
    return *ears;
}

class OpenSocket : public WebSocket {
public:
    explicit OpenSocket(long id) : id(id) {}
    ~OpenSocket() override
    {
        auto ear = Ears().extract(id);  // its callbacks may hold the last word of something: destroyed on return
        // After a loss Tell has already taken the ear out, and the network has nothing left to
        // close.
        if (ear) Network::Instance().Close(id);
    }
    void Send(std::string text) override
    {
        auto ear = Ears().find(id);
        if (ear == Ears().end()) return;
        ear->second->hasWaited = false;
        Network::Instance().Send(id, std::move(text));
    }

private:
    long id;
};

void Tell(const Arrival& arrival)
{
    auto found = Ears().find(arrival.id);
    if (found == Ears().end()) return;
    std::shared_ptr<Ear> ear = found->second;  // it may let go of its own connection
    ear->hasWaited = false;
    // Taken out before onLost runs: a listener that lets go of its socket there sends no Close,
    // and nothing is asked or told for this id again.
    if (arrival.kind == Arrival::Kind::Lost) Ears().erase(found);
    Guarded("network message", [&] {
        if (arrival.kind == Arrival::Kind::Open && ear->listener.onOpen) ear->listener.onOpen();
        if (arrival.kind == Arrival::Kind::Text && ear->listener.onText) ear->listener.onText(arrival.text);
        if (arrival.kind == Arrival::Kind::Lost && ear->listener.onLost) ear->listener.onLost(arrival.text);
    });
}

bool IsAnybodyWaiting()
{
    for (auto& [id, ear] : Ears())
        if (!ear->hasWaited && ear->listener.isWaiting && ear->listener.isWaiting()) return true;
    return false;
}

}  // namespace

std::unique_ptr<WebSocket> WebSocket::Open(Request request, Listener listener)
{
    // Ids start at 1 and aren't used twice, so an arrival that comes late for a closed line finds
    // no ear in Tell.
    static long serial = 0;
    const long id = ++serial;
    Ears()[id] = std::make_shared<Ear>(std::move(listener));
    Network::Instance().Open(id, std::move(request));
    return std::make_unique<OpenSocket>(id);
}

void WebSocket::Deliver()
{
    if (Ears().empty()) return;
    // One limit for the whole call; messages that come in between don't lengthen it.
    const auto patience = RealClock::now() + std::chrono::seconds(10);
    for (;;) {
        for (const Arrival& arrival : Network::Instance().Take())
            Tell(arrival);
        // With the real clock a single round is enough. With the virtual one it goes round again
        // while a listener says that it waits, as each arrival may change that answer.
        if (!Clock::IsVirtual() || !IsAnybodyWaiting()) return;
        if (Network::Instance().Wait(patience)) continue;
        // The time is up. Everybody is marked, so the next calls don't wait for a line until
        // something is sent or arrives on it.
        for (auto& [id, ear] : Ears())
            ear->hasWaited = true;
        return;
    }
}

}  // namespace engine
