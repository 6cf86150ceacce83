#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

struct HttpRequest {
    std::string method = "GET", url;
    std::map<std::string, std::string> headers;
    /// Raw bytes; or fields, sent as a form.
    std::string body;
    std::vector<std::pair<std::string, std::string>> form;
    /// Basic authentication; sent when a name is given.
    std::string user, password;
    /// The second one covers the whole request; with `onData` it is the longest silence instead.
    double connectSeconds = 20, requestSeconds = 60;
    /// With `onData`: for the whole request.
    double streamSeconds = 1800;
    /// A longer answer fails.
    long mostBytes = 64 << 20;
    /// Gets the body in pieces as it arrives, on the main thread; the reply's body stays empty then. Only for status
    /// 200 and 206.
    std::function<void(std::string_view piece)> onData;
    /// Told the status and the headers before the first piece.
    std::function<void(const struct HttpReply& head)> onHead;
};

struct HttpReply {
    enum class Result { Finished, Failed, ConnectTimeout, RequestTimeout };
    Result result = Result::Failed;
    int status = 0;
    /// Names in lower case.
    std::map<std::string, std::string> headers;
    std::string body;
    /// For the log; holds no address with secrets.
    std::string error;
    bool Ok() const { return result == Result::Finished && status >= 200 && status < 300; }
};

/// Requests over the network, at most four connections a server. Certificates are checked. A redirection is followed by
/// requests that only read, and never from https to http; what is sent reaches the server that it is meant for, or none.
class Http {
public:
    /// A sent request; letting go of it does not cancel it.
    class Call {
    public:
        virtual ~Call() = default;
        /// It never calls back after this.
        virtual void Cancel() = 0;
    };

    /// `done` runs on the main thread between frames, exactly once, never inside this call.
    static std::shared_ptr<Call> Send(HttpRequest request, std::function<void(const HttpReply&)> done);
    /// Delivers what has arrived. On the virtual clock it waits for all requests first. The frame loop calls it.
    static void Deliver();
    /// How many requests are outstanding.
    static int Outstanding();
    static void Reset();

    /// Told of every request that got no answer: its method and server, and what went wrong.
    static std::function<void(const std::string& request, const std::string& error)> onFailure;
};

}  // namespace engine
