#pragma once
#include <concepts>
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <stdexcept>
#include <string>
#include <utility>
#include <vector>

#include "game/backend/calls/BackendSerializer.h"
#include "game/backend/calls/Reply.h"

namespace game {

/// Something that the game asks of its server. What a concrete command has to say stands in `CommandFor`.
class Command {
public:
    explicit Command(wire::MessageTypes kind) : Kind(kind) {}
    virtual ~Command() = default;

    /// In its request, from 0.
    int Id = 0;
    wire::MessageTypes Kind;

    /// Asked when its turn comes: one that is no longer needed is not sent.
    virtual bool IsValid() const { return true; }
    /// Seconds for the whole request.
    virtual int GetTimeout() const { return 10; }
    /// Throws when there is nothing that could be sent.
    virtual wire::GenericMessage CreateBackendGenericMessage();
    /// A command has an odd number, its answer the next one.
    wire::MessageTypes GetResponseMessageType() const { return wire::MessageTypes(Kind + 1); }
    const std::string& Name() const { return wire::MessageTypes_Name(Kind); }

    // The one end that each command has: an answer, null when there is none for it, or a failure; after that the
    // callback, once. `TakeAnswer` stores all that follows from the answer or nothing: false when it was of no use.
    bool TakeAnswer(const wire::GenericMessage* answer);
    void Fail(const Reply& reply);
    virtual void CallBack() = 0;

protected:
    virtual void OnSuccess(const wire::GenericMessage& answer) = 0;
    virtual void OnFailure(const Reply& reply) = 0;

    /// The game was left or came back since this was sent: some answers mean nothing any more then.
    bool IsStale() const;
    /// Throws when it can't be one: every server's clock has long passed 0.
    static void CheckServerTime(std::int64_t milliseconds);

private:
    int sentInFocus = 0;
};

/// Stands for the body of a message that has none, or none that the game reads.
struct NoBody {};

/// What a concrete command derives from. `Result` is what comes of it for whoever asked:
///
///     class StClaimCommand : public CommandFor<wire::StClaimMessage, wire::StClaimResponseMessage, bool> {
///     public:
///         explicit StClaimCommand(std::int64_t group) : CommandFor(wire::ST_CLAIM_MSG), group(group) {}
///
///     private:
///         void Write(wire::StClaimMessage& message) override { message.set_groupid(group); }
///         bool Succeeded(const wire::StClaimResponseMessage& answer) override { return answer.success() != 0; }
///         bool Failed(const Reply& reply) override { return reply.MayHaveArrived; }
///
///         std::int64_t group;
///     };
///
///     bool claimed = co_await AskServer(StClaimCommand(group));
template <class Body = NoBody, class Answer = NoBody, class ResultType = bool>
class CommandFor : public Command {
public:
    using Result = ResultType;
    using Callback = std::function<void(const Result&)>;

    void OnComplete(Callback callback) { onComplete = std::move(callback); }
    /// For whom the result doesn't tell enough of a failure. He hears of it before the callback.
    void OnFailed(std::function<void(const Reply&)> listener) { onFailed = std::move(listener); }

    wire::GenericMessage CreateBackendGenericMessage() override
    {
        wire::GenericMessage message = Command::CreateBackendGenericMessage();
        Body body;
        Write(body);
        if constexpr (!std::same_as<Body, NoBody>) message.set_data(BackendSerializer::Write(body));
        return message;
    }
    void CallBack() override
    {
        if (auto callback = std::exchange(onComplete, nullptr)) callback(result);
    }

protected:
    using Command::Command;

    /// Right before it is sent, and again when it is sent again.
    virtual void Write(Body&) {}
    /// Changes what the answer changes, in a transaction that holds all answers of the request. An answer that makes no
    /// sense throws, before anything is changed: the command has failed then.
    virtual Result Succeeded(const Answer& answer)
    {
        if constexpr (std::same_as<Result, bool>)
            return true;
        else if constexpr (std::convertible_to<Answer, Result>)
            return answer;
        else
            throw std::logic_error("nobody says what comes of " + Name());
    }
    virtual Result Failed(const Reply&) { return Result(); }

    Callback onComplete;
    Result result{};

private:
    void OnSuccess(const wire::GenericMessage& message) override
    {
        if constexpr (std::same_as<Answer, NoBody>) {
            result = Succeeded({});
        } else {
            auto answer = message.has_data() ? BackendSerializer::Read<Answer>(message.data()) : std::nullopt;
            if (!answer) throw std::invalid_argument("the answer can't be read");
            result = Succeeded(*answer);
        }
    }
    void OnFailure(const Reply& reply) override
    {
        result = Failed(reply);
        if (onFailed) onFailed(reply);
    }

    std::function<void(const Reply&)> onFailed;
};

}  // namespace game
