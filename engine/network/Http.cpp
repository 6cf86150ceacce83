/*
 * Sends HTTP requests with libcurl on a thread of its own and tells the game of the answers on the
 * main thread. Send splits a request in two: the callbacks stay in Callers(), the rest goes to
 * Network as a Transfer, and an id joins the halves. The network thread queues and runs the
 * transfers and leaves pieces and ends in a list under a lock. Deliver fetches that list, holds
 * back what is to be late and calls the callbacks. An arrival whose id has no caller any more is
 * dropped, so a cancelled request stays silent.
 */
#include "engine/network/Http.h"

#include <curl/curl.h>

#include <algorithm>
#include <condition_variable>
#include <deque>
#include <list>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/core/Lateness.h"

namespace engine {

namespace {

// Counts running transfers with the same scheme, host and port; a fifth one stays in the queue
// until one of the four ends.
constexpr int ConnectionsPerServer = 4;

/// A request as the network thread sees it. It holds nothing of the game.
struct Transfer {
    long id = 0;
    HttpRequest request;  // without its callbacks
    bool streams = false, headSent = false;
    long received = 0;  // bytes of the body
    std::string server;
    HttpReply reply;
    CURL* easy = nullptr;
    curl_slist* headers = nullptr;

    /// Empty but for the first time.
    HttpReply TakeHead(int status)
    {
        // Later pieces carry a reply with status 0, by which Deliver knows that the head was told
        // before.
        if (std::exchange(headSent, true)) return {};
        return {.result = HttpReply::Result::Finished, .status = status, .headers = reply.headers};
    }

    // The handle goes first, as it still refers to the header list. By then it must have left the
    // multi handle; TakeOrders and Finish see to that.
    ~Transfer()
    {
        if (easy) curl_easy_cleanup(easy);
        curl_slist_free_all(headers);
    }
};

/// Something for the main thread: a piece of a body, or the end. The first piece brings status and headers.
struct Arrival {
    long id;
    std::string piece;
    bool ended = false;
    HttpReply reply;
};

/// What the main thread keeps of a request: only there the callbacks are called, copied and destroyed.
struct Caller {
    std::function<void(const HttpReply&)> done;
    std::function<void(std::string_view)> onData;
    std::function<void(const HttpReply&)> onHead;
    std::string name;
    double patience;  // seconds
};

// For the main thread alone, hence without a lock. The map is never destroyed, so a Cancel from
// the destructor of a static object still finds it.
std::map<long, Caller>& Callers()
{
    static auto* callers = new std::map<long, Caller>;
    return *callers;
}

/// What the callers haven't been told yet.
Latecomers<Arrival>& Arrivals()
{
    static auto* arrivals = new Latecomers<Arrival>;
    return *arrivals;
}

/// An answer that comes later than its caller waits is none.
void Receive(Arrival arrival)
{
    double late = Lateness::Seconds(Lateness::Of::Answer, arrival.id);
    auto caller = Callers().find(arrival.id);
    if (caller != Callers().end() && late > caller->second.patience) {
        // With a patience of 60 seconds and a lateness of 90, the timeout is told after 60.
        late = caller->second.patience;
        arrival = {.id = arrival.id,
                   .ended = true,
                   .reply = {.result = HttpReply::Result::RequestTimeout, .error = "the answer is late"}};
    }
    Arrivals().Add(late, std::move(arrival));
}

std::string ServerOf(const std::string& url)
{
    std::string server;
    CURLU* parts = curl_url();
    char* text = nullptr;
    if (curl_url_set(parts, CURLUPART_URL, url.c_str(), 0) == CURLUE_OK) {
        for (CURLUPart part : {CURLUPART_SCHEME, CURLUPART_HOST, CURLUPART_PORT})
            if (curl_url_get(parts, part, &text, CURLU_DEFAULT_PORT) == CURLUE_OK) {
                server += text + std::string(" ");
                curl_free(text);
            }
    }
    curl_url_cleanup(parts);
    return server;
}

// curl calls this for each header line, the status line included. Any result but `length` makes
// the transfer fail, so a line without a colon is passed over, not refused.
std::size_t OnHeader(char* text, std::size_t, std::size_t length, void* user)
{
    auto& reply = static_cast<Transfer*>(user)->reply;
    std::string_view line(text, length);
    if (line.starts_with("HTTP/")) reply.headers.clear();  // after a redirection
    std::size_t colon = line.find(':');
    if (colon == line.npos) return length;
    std::string name(line.substr(0, colon));
    std::transform(name.begin(), name.end(), name.begin(), [](unsigned char c) { return std::tolower(c); });
    line.remove_prefix(colon + 1);
    // Both ends need the test: after "Name:" with nothing but the line break, `first` finds the
    // carriage return while `last` finds nothing.
    std::size_t first = line.find_first_not_of(" \t"), last = line.find_last_not_of(" \t\r\n");
    std::string value(first == line.npos || last == line.npos ? "" : line.substr(first, last - first + 1));
    auto [at, fresh] = reply.headers.try_emplace(name, value);
    // A header that comes twice, with "a" and "b", becomes "a, b".
    if (!fresh) at->second += ", " + value;
    return length;
}

/// Runs all transfers on a thread of its own.
class Network {
public:
    static Network& Instance()
    {
        static auto* network = new Network;  // its thread outlives every static object
        return *network;
    }

    void Add(std::unique_ptr<Transfer> transfer)
    {
        // Id and transfer go in under one lock, so the thread can't end a request before it counts
        // as unfinished. The wakeup ends the poll in Run; curl allows this call from another
        // thread.
        std::lock_guard guard(lock);
        unfinished.push_back(transfer->id);
        incoming.push_back(std::move(transfer));
        curl_multi_wakeup(multi);
    }

    void Cancel(long id)
    {
        std::lock_guard guard(lock);
        // Not found means that it has ended or was cancelled before, and there is nothing left to
        // stop.
        if (std::erase(unfinished, id) == 0) return;
        cancelled.push_back(id);
        changed.notify_all();
        curl_multi_wakeup(multi);
    }

    /// What has arrived. When asked to, it waits for the end of everything that was sent and orders it by that.
    std::list<Arrival> Take(bool wait)
    {
        std::unique_lock guard(lock);
        if (wait) changed.wait(guard, [&] { return unfinished.empty(); });
        auto taken = std::exchange(arrivals, {});
        // The sort is stable: pieces of one request keep their order, with the end last. As ids
        // rise with each Send, the result doesn't depend on which server was quicker.
        if (wait) taken.sort([](auto& a, auto& b) { return a.id < b.id; });
        return taken;
    }

private:
    Network()
    {
        curl_global_init(CURL_GLOBAL_DEFAULT);
        // Has to exist before the thread starts, since Run uses it at once.
        multi = curl_multi_init();
        std::thread([this] { Run(); }).detach();
    }

    void Run()
    {
        for (;;) {
            TakeOrders();
            StartWaiting();
            int running = 0;
            curl_multi_perform(multi, &running);
            int left = 0;
            bool finished = false;
            while (CURLMsg* message = curl_multi_info_read(multi, &left))
                if (message->msg == CURLMSG_DONE) {
                    // The message is gone once Finish removes the handle from the multi handle, so
                    // its values are passed instead.
                    Finish(message->easy_handle, message->data.result);
                    finished = true;
                }
            // After an end the loop goes round at once, because a place for a waiting request may
            // be free. Otherwise it sleeps until there is traffic, a timeout of curl, a wakeup, or
            // a minute has passed.
            if (!finished) curl_multi_poll(multi, nullptr, 0, 60000, nullptr);
        }
    }

    void TakeOrders()
    {
        std::vector<long> stopped;
        {
            std::lock_guard guard(lock);
            for (auto& transfer : incoming)
                waiting.push_back(std::move(transfer));
            incoming.clear();
            stopped.swap(cancelled);
        }
        // Comes after the new transfers have moved to `waiting`, so that one sent and cancelled
        // between two rounds is found. It needs no lock, as both lists belong to this thread.
        for (long id : stopped) {
            std::erase_if(waiting, [&](auto& transfer) { return transfer->id == id; });
            std::erase_if(active, [&](auto& transfer) {
                if (transfer->id != id) return false;
                curl_multi_remove_handle(multi, transfer->easy);
                return true;
            });
        }
    }

    void StartWaiting()
    {
        // Steps over a request whose server is busy, so that a slow server doesn't hold up the
        // others. Requests to one server start in the order in which they were sent.
        for (auto next = waiting.begin(); next != waiting.end();) {
            auto toSameServer = [&](auto& other) { return other->server == (*next)->server; };
            if (std::count_if(active.begin(), active.end(), toSameServer) >= ConnectionsPerServer) {
                ++next;
                continue;
            }
            auto transfer = std::move(*next);
            next = waiting.erase(next);
            if (Prepare(*transfer)) {
                curl_multi_add_handle(multi, transfer->easy);
                active.push_back(std::move(transfer));
            } else {
                // The result is still Failed, its default. Going through End, the request reaches
                // `done` like the others.
                transfer->reply.error = "the request is not valid";
                End(*transfer);
            }
        }
    }

    // Turns the request into options of a curl handle; false when one is refused. curl keeps the
    // address of the transfer for its callbacks, which is why the lists hold pointers: moving
    // those leaves the object in place.
    static bool Prepare(Transfer& transfer)
    {
        HttpRequest& request = transfer.request;
        CURL* easy = transfer.easy = curl_easy_init();
        bool valid = easy;
        // After the first failure the remaining options are skipped. curl_easy_setopt has variable
        // arguments, so a number must have exactly the type that the option expects: hence 1L and
        // curl_off_t.
        auto set = [&](CURLoption option, auto value) {
            valid = valid && curl_easy_setopt(easy, option, value) == CURLE_OK;
        };
        set(CURLOPT_URL, request.url.c_str());
        set(CURLOPT_PROTOCOLS_STR, "http,https");
        set(CURLOPT_REDIR_PROTOCOLS_STR, transfer.server.starts_with("https ") ? "https" : "http,https");
        // A redirection that isn't followed comes back as the answer, with its 3xx status.
        bool onlyReads = request.method == "GET" || request.method == "HEAD";
        set(CURLOPT_FOLLOWLOCATION, onlyReads && request.body.empty() && request.form.empty() ? 1L : 0L);
        set(CURLOPT_MAXREDIRS, 10L);
        set(CURLOPT_NOSIGNAL, 1L);
        set(CURLOPT_MAXFILESIZE_LARGE, curl_off_t(request.mostBytes));
        set(CURLOPT_SSL_VERIFYPEER, 1L);
        set(CURLOPT_SSL_VERIFYHOST, 2L);
        set(CURLOPT_CONNECTTIMEOUT_MS, std::max(1L, long(request.connectSeconds * 1000)));
        // Times are at least 1, because curl takes 0 as its default or as no limit. For a stream,
        // silence means less than a byte a second; that option counts whole seconds, so 2.6
        // becomes 3.
        if (transfer.streams) {
            set(CURLOPT_LOW_SPEED_LIMIT, 1L);
            set(CURLOPT_LOW_SPEED_TIME, std::max(1L, long(request.requestSeconds + 0.5)));
            set(CURLOPT_TIMEOUT_MS, std::max(1L, long(request.streamSeconds * 1000)));
        } else {
            set(CURLOPT_TIMEOUT_MS, std::max(1L, long(request.requestSeconds * 1000)));
        }

        for (auto& [name, value] : request.headers) {
            // curl reads "Name:" as an order to leave the header out; "Name;" sends it with an
            // empty value.
            std::string line = value.empty() ? name + ";" : name + ": " + value;
            // A line break would begin another header within this one.
            if (line.find_first_of("\r\n") != line.npos) return false;
            transfer.headers = curl_slist_append(transfer.headers, line.c_str());
        }
        // Keeps curl from adding "Expect: 100-continue" to larger bodies and then waiting for the
        // server's consent.
        transfer.headers = curl_slist_append(transfer.headers, "Expect:");
        set(CURLOPT_HTTPHEADER, transfer.headers);
        if (!request.user.empty()) {
            set(CURLOPT_HTTPAUTH, long(CURLAUTH_BASIC));
            set(CURLOPT_USERNAME, request.user.c_str());
            set(CURLOPT_PASSWORD, request.password.c_str());
        }

        // The fields a = "1 2" and b = "x" give "a=1%202&b=x".
        for (auto& [name, value] : request.form) {
            if (!request.body.empty()) request.body += '&';
            request.body += Escaped(easy, name) + "=" + Escaped(easy, value);
        }
        if (request.method == "HEAD") set(CURLOPT_NOBODY, 1L);
        // CURLOPT_POSTFIELDS doesn't copy the body. It is therefore set after the form was added,
        // and request.body must stay unchanged while the handle lives.
        if (request.method == "POST" || !request.body.empty()) {
            set(CURLOPT_POST, 1L);
            set(CURLOPT_POSTFIELDSIZE_LARGE, curl_off_t(request.body.size()));
            set(CURLOPT_POSTFIELDS, request.body.c_str());
        }
        // Replaces the method's name alone: a PUT with a body uses the POST options above.
        if (request.method != "GET" && request.method != "HEAD" && request.method != "POST")
            set(CURLOPT_CUSTOMREQUEST, request.method.c_str());

        set(CURLOPT_HEADERFUNCTION, &OnHeader);
        set(CURLOPT_HEADERDATA, &transfer);
        set(CURLOPT_WRITEFUNCTION, &OnBody);
        set(CURLOPT_WRITEDATA, &transfer);
        return valid;
    }

    static std::string Escaped(CURL* easy, const std::string& text)
    {
        char* escaped = curl_easy_escape(easy, text.c_str(), int(text.size()));
        std::string result = escaped ? escaped : "";
        curl_free(escaped);
        return result;
    }

    static std::size_t OnBody(char* bytes, std::size_t, std::size_t length, void* user)
    {
        auto& transfer = *static_cast<Transfer*>(user);
        // The server may not have told the size before.
        transfer.received += long(length);
        // Returning less than `length` aborts the transfer. With mostBytes at 100 and 90 received,
        // a piece of 20 makes 110 and ends it; Finish recognizes the case by the same sum.
        if (transfer.received > transfer.request.mostBytes) return 0;
        long status = 0;
        curl_easy_getinfo(transfer.easy, CURLINFO_RESPONSE_CODE, &status);
        // With another status, such as 404, even a stream's body is gathered in the reply, where
        // `done` can read it.
        if (transfer.streams && (status == 200 || status == 206))
            Instance().Arrive({transfer.id, {bytes, length}, false, transfer.TakeHead(int(status))});
        else
            transfer.reply.body.append(bytes, length);
        return length;
    }

    void Finish(CURL* easy, CURLcode result)
    {
        auto found = std::find_if(active.begin(), active.end(), [&](auto& transfer) { return transfer->easy == easy; });
        curl_multi_remove_handle(multi, easy);
        if (found == active.end()) return;
        // Keeps the transfer, and with it `easy`, alive for the questions below; both are
        // destroyed on return.
        auto transfer = std::move(*found);
        active.erase(found);

        long status = 0;
        curl_off_t connected = 0;
        curl_easy_getinfo(easy, CURLINFO_RESPONSE_CODE, &status);
        // The time until the request itself could start, with the connection and TLS set up. If it
        // is still 0 at a timeout, connecting took too long.
        curl_easy_getinfo(easy, CURLINFO_PRETRANSFER_TIME_T, &connected);
        HttpReply& reply = transfer->reply;
        reply.status = int(status);
        if (result == CURLE_OK)
            reply.result = HttpReply::Result::Finished;
        else if (result == CURLE_OPERATION_TIMEDOUT)
            reply.result = connected > 0 ? HttpReply::Result::RequestTimeout : HttpReply::Result::ConnectTimeout;
        if (result != CURLE_OK) reply.error = curl_easy_strerror(result);
        if (transfer->received > transfer->request.mostBytes) {
            reply.error = "the answer is too long";
            reply.body.clear();
        }
        End(*transfer);
    }

    void End(Transfer& transfer) { Arrive({transfer.id, {}, true, std::move(transfer.reply)}); }

    void Arrive(Arrival arrival)
    {
        std::lock_guard guard(lock);
        // Under the same lock as the push, so that a waiting Take finds the last end in the list
        // when it wakes.
        if (arrival.ended) std::erase(unfinished, arrival.id);
        arrivals.push_back(std::move(arrival));
        changed.notify_all();
    }

    CURLM* multi = nullptr;
    std::deque<std::unique_ptr<Transfer>> waiting;  // for a connection; these two belong to the thread
    std::vector<std::unique_ptr<Transfer>> active;

    std::mutex lock;  // for all that follows
    std::condition_variable changed;
    std::vector<std::unique_ptr<Transfer>> incoming;
    std::vector<long> cancelled, unfinished;
    std::list<Arrival> arrivals;
};

class SentCall : public Http::Call {
public:
    explicit SentCall(long id) : id(id) {}
    void Cancel() override
    {
        auto caller = Callers().extract(id);  // its callbacks may hold the last word of something: destroyed on return
        if (caller) Network::Instance().Cancel(id);
    }

private:
    long id;
};

}  // namespace

std::function<void(const std::string&, const std::string&)> Http::onFailure;

std::shared_ptr<Http::Call> Http::Send(HttpRequest request, std::function<void(const HttpReply&)> done)
{
    static long serial = 0;
    auto transfer = std::make_unique<Transfer>();
    transfer->id = ++serial;
    // Has to be read before onData is taken out of the request below.
    transfer->streams = bool(request.onData);
    transfer->server = ServerOf(request.url);
    Callers()[serial] = {std::move(done), std::exchange(request.onData, nullptr),
                         std::exchange(request.onHead, nullptr), request.method + " " + transfer->server,
                         request.requestSeconds};
    transfer->request = std::move(request);
    auto call = std::make_shared<SentCall>(serial);
    Network::Instance().Add(std::move(transfer));
    return call;
}

void Http::Deliver()
{
    if (Callers().empty()) return;
    for (Arrival& arrival : Network::Instance().Take(Clock::IsVirtual()))
        Receive(std::move(arrival));
    // Taken one by one, since a callback may send, cancel or reset and so change what is still to
    // come.
    while (auto next = Arrivals().Take()) {
        Arrival& arrival = *next;
        auto caller = Callers().find(arrival.id);
        if (caller == Callers().end()) continue;
        if (arrival.ended) {
            auto done = std::move(caller->second.done);
            if (arrival.reply.result != HttpReply::Result::Finished && onFailure)
                Guarded("failed request", [&] { onFailure(caller->second.name, arrival.reply.error); });
            // Erased by id, as onFailure may have removed the entry already. It happens before
            // `done` runs, so the request no longer counts as outstanding there and a Cancel does
            // nothing.
            Callers().erase(arrival.id);
            if (done) Guarded("request's end", [&] { done(arrival.reply); });
        } else {
            if (arrival.reply.status != 0 && caller->second.onHead) {
                auto onHead = std::move(caller->second.onHead);
                Guarded("request's head", [&] { onHead(arrival.reply); });
                // onHead may have cancelled the request, which leaves the old iterator invalid.
                caller = Callers().find(arrival.id);
                if (caller == Callers().end()) continue;
            }
            auto onData = caller->second.onData;  // it may cancel its own request
            Guarded("request's data", [&] { onData(arrival.piece); });
        }
    }
}

int Http::Outstanding()
{
    // A request counts until its end has been told, even when the network thread is through with
    // it.
    return int(Callers().size());
}

void Http::Reset()
{
    // The map is emptied before the callbacks are destroyed, uncalled; a Cancel from one of their
    // destructors finds nothing to do.
    for (auto& [id, caller] : std::exchange(Callers(), {}))
        Network::Instance().Cancel(id);
    Arrivals().Clear();
}

}  // namespace engine
