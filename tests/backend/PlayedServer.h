/*
 * Puts a server inside the test process by replacing the transport of BackendCaller. Each request
 * is decoded and recorded, then answered with the first reply waiting in instead or, if there is
 * none, with one that Usual() builds from refusals, bodies and syncId. Deliver() hands the reply
 * over after the delay, so an answer arrives only while the test lets time pass. Tests set these
 * fields before a request goes out and read requests and sent afterwards.
 */
#pragma once
#include <deque>
#include <map>

#include "engine/device/Device.h"
#include "game/backend/RegisterBackend.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/device/NativeToolsSupport.h"
#include "game/core/identity/Settings.h"
#include "game/core/identity/UserIdHelper.h"
#include "tests/Player.h"

namespace tests {

namespace wire = game::wire;

/// A player with an account, whose server is played by the test: it answers each message with what the test says, and
/// those that the test says nothing about with an empty body.
class PlayedServer : public Player {
public:
    using Reply = engine::HttpReply;
    using enum wire::MessageTypes;
    // The account each test starts with; LogIn() with another id stands for a change of player.
    static constexpr std::int64_t UserId = 1001;

    /// What came, decoded.
    std::vector<wire::Request> requests;
    // The same requests as they were sent, with address and time limit. The indexes match those of
    // requests until a test clears one of the two.
    std::vector<engine::HttpRequest> sent;
    // Seconds until a reply arrives. It is read when the request comes in, so a later change does
    // not affect a reply under way.
    double delay = 0.1;
    /// Bodies of replies, by the kind of the command.
    std::map<int, std::function<std::string(const std::string& data)>> bodies;
    // Refuses single commands, by their kind, within a reply that is otherwise fine. An entry here
    // wins over one in bodies.
    std::map<int, wire::ResultCodes> refusals;
    int syncId = 1;
    /// Replies that come in place of the usual one, the first for the next request.
    std::deque<Reply> instead;

    template <class Body>
    void Answer(wire::MessageTypes kind, Body body)
    {
        // The body is serialized now, so changing the message later has no effect; a second call
        // for the same kind replaces the first.
        bodies[kind] = [bytes = body.SerializeAsString()](auto&) { return bytes; };
    }
    static Reply Ok(const google::protobuf::MessageLite& message) { return Ok(message.SerializeAsString()); }
    static Reply Ok(std::string body)
    {
        return {.result = Reply::Result::Finished, .status = 200, .body = std::move(body)};
    }
    // Refuses the request as a whole: the HTTP status is still 200, the code stands in the
    // response, and no command gets an answer of its own.
    static Reply Refused(wire::ResultCodes code, int syncId = 0, const std::string& lastDevice = "")
    {
        wire::Response response;
        response.set_resultcode(code);
        response.set_syncid(syncId);
        response.set_lastdeviceid(lastDevice);
        return Ok(response);
    }

    /// The kinds of the commands of each request.
    std::vector<std::vector<int>> Kinds() const
    {
        std::vector<std::vector<int>> kinds;
        for (auto& request : requests) {
            kinds.emplace_back();
            for (auto& message : request.messages())
                kinds.back().push_back(message.type());
        }
        return kinds;
    }
    template <class Body>
    Body BodyOf(wire::MessageTypes kind) const
    {
        Body body;
        for (auto& request : requests)
            for (auto& message : request.messages())
                if (message.type() == kind) body.ParseFromString(message.data());
        return body;
    }

protected:
    PlayedServer()
    {
        StartWith([this] {
            game::RegisterBackend();
            game::Settings::Set("AdministrationAddress", "http://localhost:1/");
            // The transport is static and holds this fixture, so it may not be called once the
            // fixture is gone.
            game::BackendCaller::transport = [this](engine::HttpRequest request, auto done) {
                requests.emplace_back().ParseFromString(request.body);
                sent.push_back(request);
                Reply reply = instead.empty() ? Usual(requests.back()) : instead.front();
                // The reply was copied above, because this destroys the one in the queue.
                if (!instead.empty()) instead.pop_front();
                // Even without a delay the reply goes through a routine, so that done is called by
                // the runner and not from within the transport.
                engine::RoutineRunner::Instance().Start(Deliver(delay, reply, done), nullptr);
            };
        });
        game::MorvexNativeTools::Set(std::make_unique<game::NativeToolsSupport>());
        LogIn(UserId);
        game::MorvexNativeTools::Instance().StartCloudService();
    }

    static void LogIn(std::int64_t id)
    {
        auto& user = game::UserIdHelper::Instance();
        user.SetUserId(id);
        user.SetToken(id ? "token" : "");
        user.WriteToDb();
    }

    Reply Usual(const wire::Request& request)
    {
        wire::Response response;
        response.set_syncid(syncId);
        for (auto& command : request.messages()) {
            wire::GenericMessage& reply = *response.add_messages();
            // The kind of an answer is the number after that of its command, and the id is sent
            // back so that each answer can be matched to its command.
            reply.set_type(wire::MessageTypes(command.type() + 1));
            reply.set_id(command.id());
            if (auto refusal = refusals.find(command.type()); refusal != refusals.end())
                reply.set_resultcode(refusal->second);
            else
                reply.set_data(bodies.contains(command.type()) ? bodies[command.type()](command.data()) : "");
        }
        return Ok(response);
    }

private:
    // The parameters are taken by value because the routine outlives the call that starts it;
    // references to the locals of the transport would dangle after the wait.
    static engine::Routine Deliver(double delay, Reply reply, std::function<void(const Reply&)> done)
    {
        co_await engine::RealSeconds{delay};
        done(reply);
    }
};

}  // namespace tests
