/*
 * Decides how a finished request ends for its batch and whether the game has to recover. A reply
 * without a readable response fails every command with a reason taken from the transport's result.
 * A readable one is judged by the result code of the whole response: success hands the answers to
 * the batch, an outdated sync id on this device asks for another sending, and other codes fail the
 * batch and start a recovery.
 */
#include "game/backend/calls/BackendRequestHandler.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/backend/progress/Recovery.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::BackendRequestHandler> TellOfRequest;

/// For a request without an answer that can be read.
Reply ReplyWithout(const HttpReply& reply)
{
    switch (reply.result) {
        case HttpReply::Result::ConnectTimeout:
            return {ReplyReason::HttpConnectionTimedOut};
        case HttpReply::Result::RequestTimeout:
            return {ReplyReason::HttpTimedOut, true};
        case HttpReply::Result::Failed:
            return {ReplyReason::HttpError};
        case HttpReply::Result::Finished:
            break;
    }
    // A finished request lands here when its status isn't 200 or its body is empty or unreadable.
    // The server was reached, so it may have acted on the commands.
    return {ReplyReason::HttpFinished, true};
}

std::optional<wire::Response> Read(const HttpReply& reply)
{
    // Protobuf can take zero bytes for a message with nothing but defaults, so an empty body is
    // refused before parsing.
    bool answered = reply.result == HttpReply::Result::Finished && reply.status == 200 && !reply.body.empty();
    return answered ? BackendSerializer::Read<wire::Response>(reply.body) : std::nullopt;
}

void ReportFault(const Batch& batch, const HttpReply& reply)
{
    constexpr std::size_t MostLetters = 100;
    const std::string error = reply.error.empty() ? "Status " + std::to_string(reply.status) : reply.error;
    if (!NetworkHelper::IsThereConnection()) return;
    if (reply.result == HttpReply::Result::ConnectTimeout || reply.result == HttpReply::Result::RequestTimeout)
        Analytics::Send({"ServerTimeout", {}, batch.Names(), std::to_string(batch.GetTimeout())});
    else
        Analytics::Send({"ServerError", {}, batch.Names(), error.substr(0, MostLetters)});
}

}  // namespace

BackendRequestHandler::Next BackendRequestHandler::OnRequestFinished(Batch& batch, const HttpReply& reply, bool lastTry)
{
    auto response = Read(reply);
    if (!response) {
        LogManager::Warning(LogTags::BackendRequestHandler, "Backend gave no answer. Status:{0} {1}", reply.status,
                            reply.error);
        ReportFault(batch, reply);
        const Reply end = ReplyWithout(reply);
        batch.Fail(end);
        // Only ConnectTimeout and Failed leave `MayHaveArrived` false. After a RequestTimeout or
        // an unreadable answer no traceroute starts.
        if (!end.MayHaveArrived) Recovery::StartTraceroute();
        return Next::Done;
    }
    const wire::ResultCodes code = response->resultcode();
    TellOfRequest("Backend answers with {0}, SyncId:{1}", wire::ResultCodes_Name(code), response->syncid());
    UserIdHelper& user = UserIdHelper::Instance();
    switch (code) {
        case wire::RESULT_SUCCESS:
            batch.TakeAnswers(*response);
            return Next::Done;
        case wire::RESULT_NO_SUCH_USER:
        case wire::RESULT_INVALID_TOKEN:
            // The next request logs in first.
            user.SetUserId(0);
            user.SetToken("");
            break;
        case wire::RESULT_OUT_OF_SYNC:
            // `SendAgain` leaves the batch untouched, so its commands can be written once more
            // with the new sync id. `lastTry` keeps this from going on forever: the batch then
            // fails as out of sync.
            if (response->lastdeviceid() != user.DeviceId() || lastTry) break;
            // Only an answer to this device got lost.
            FastPropertiesHelper::Instance().SetSyncId(response->syncid());
            return Next::SendAgain;
        default:
            break;
    }
    bool otherDevice = code == wire::RESULT_OUT_OF_SYNC && response->lastdeviceid() != user.DeviceId();
    // Has to be asked before `Fail`, which empties the batch.
    bool fullSync = batch.Has(wire::SYNC_FULL_MSG);
    // A loading screen that waits for one of them has to go before a wipe can begin.
    batch.Fail({ResultCodesExtension::AsReplyReason(code)});
    // A full sync that is itself refused must not start the next one.
    if (otherDevice && !fullSync) Recovery::SyncFull();
    if (code == wire::RESULT_DELETED_USER)
        Recovery::Wipe();
    else
        Recovery::StartTraceroute();
    return Next::Done;
}

}  // namespace game
