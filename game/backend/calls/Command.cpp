/*
 * Holds what all commands share on their way out and back. Writing one stamps it with its kind,
 * its id and the current focus count. `TakeAnswer` then checks presence, type and result code in
 * this order before the concrete command sees the body, and sends every other outcome through
 * `Fail`. Its return value decides whether the batch may keep the new sync id.
 */
#include "game/backend/calls/Command.h"

#include "game/core/database/Transaction.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"

namespace game {

wire::GenericMessage Command::CreateBackendGenericMessage()
{
    // Taken anew at each writing, so a command that is sent again is measured from its last
    // sending.
    sentInFocus = FocusListener::FocusCounter;
    wire::GenericMessage message;
    message.set_type(Kind);
    message.set_id(Id);
    return message;
}

bool Command::TakeAnswer(const wire::GenericMessage* answer)
{
    if (!answer) {
        LogManager::Error(LogTags::Command, "A command does not have a response with id {0} ", Id);
        Fail({ReplyReason::NoId, true});
        return false;
    }
    if (answer->type() != GetResponseMessageType()) {
        LogManager::Error(LogTags::Command, "Command reply should be {0}. Marking as failed. However it is: {1}",
                          wire::MessageTypes_Name(GetResponseMessageType()), wire::MessageTypes_Name(answer->type()));
        Fail({ReplyReason::MsgTypeNotCorrect, true});
        return false;
    }
    if (answer->resultcode() != wire::RESULT_SUCCESS) {
        Fail({ResultCodesExtension::AsReplyReason(answer->resultcode()), false, true});
        // A refusal is a complete answer too, so the sync id may move on.
        return true;
    }
    try {
        // A transaction of its own inside the batch's: when `OnSuccess` throws, only this
        // command's changes are lost.
        Transaction stored;
        OnSuccess(*answer);
        stored.Commit();
        LogManager::Debug(LogTags::Command, "Command Succes: {0}, Id:{1}", Name(), Id);
        return true;
    } catch (const std::exception& fault) {
        LogManager::Error(LogTags::Command, "Response success; but client can not handle it! {0}", fault);
        // `stored` has ended by now, so what the failure changes isn't undone with it.
        Fail({ReplyReason::CanNotDeserialize, true});
        return false;
    }
}

void Command::Fail(const Reply& reply)
{
    if (reply.Reason == ReplyReason::None)
        LogManager::Debug(LogTags::Command, "Command is not needed anymore: {0}", Name());
    else
        LogManager::Error(LogTags::Command, "Command Failed: {0}, Id:{1}, ReplyReason:{2}", Name(), Id, reply.Reason);
    OnFailure(reply);
}

bool Command::IsStale() const
{
    if (sentInFocus == FocusListener::FocusCounter) return false;
    LogManager::Debug(LogTags::Command, "Response is not in the same focus counter.");
    return true;
}

void Command::CheckServerTime(std::int64_t milliseconds)
{
    // A number that the server left out reads as 0 by default. Thrown from `OnSuccess`, this makes
    // `TakeAnswer` fail the command.
    if (milliseconds <= 0) throw std::invalid_argument("an answer without the server's time");
}

}  // namespace game
