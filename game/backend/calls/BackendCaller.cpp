/*
 * Sends batches of commands to the server, one at a time, and with a login first when there is no
 * player yet. Send starts Deliver, which checks for obstacles, waits for LogIn if needed and hands
 * over to Post. Post waits for the request before it, then tries up to three times, leaving it to
 * BackendRequestHandler whether a reply is final. The player for whom a batch was made goes with
 * it, and the batch fails if another one plays by then.
 */
#include "game/backend/calls/BackendCaller.h"

#include "game/backend/account/LoginCommand.h"
#include "game/backend/calls/BackendRequestHandler.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/backend/progress/Recovery.h"
#include "game/core/Numbers.h"
#include "game/core/account/CloudService.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/FastPropertiesHelper.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::BackendCaller> Tell;
constexpr int MostTries = 3;
/// Requests that may take longer than this go to an address of their own.
constexpr int UsualTimeout = 11;

std::int64_t CurrentPlayer()
{
    return UserIdHelper::Instance().UserId();
}

/// Why nothing can be sent now; `None` when it can.
ReplyReason Obstacle()
{
    if (!NetworkHelper::IsThereConnection()) return ReplyReason::NoConnection;
    const CloudService* cloud = MorvexNativeTools::Instance().GetCloudService();
    // Who has no account here may have one in the device's cloud.
    return cloud && cloud->IsCloudServiceReady() ? ReplyReason::None : ReplyReason::WaitingCloudResponse;
}

}  // namespace

void BackendCaller::Send(Batch batch)
{
    RoutineRunner::Instance().Start(Deliver(std::move(batch)), nullptr);
}

Routine BackendCaller::Deliver(Batch batch)
{
    if (ReplyReason obstacle = Obstacle(); obstacle != ReplyReason::None) {
        // The failure comes a frame later, not from inside the call of Send.
        co_await NextFrame{};
        batch.Fail({obstacle});
        co_return;
    }
    std::int64_t player = CurrentPlayer();
    if (player <= 0 || login.IsRunning()) {
        // Batches that arrive while it runs wait for the same login.
        if (!login.IsRunning()) login = RoutineRunner::Instance().Start(LogIn(), nullptr);
        co_await login;
        // Only a batch without a player takes the new one. One made for an earlier player keeps
        // that id, so that Post can tell when it has changed.
        if (player <= 0) player = CurrentPlayer();
        if (player <= 0) {
            batch.Fail({ReplyReason::InitFailed});
            co_return;
        }
    }
    co_await Post(std::move(batch), player);
}

Routine BackendCaller::LogIn()
{
    Tell("Login Command is needed. Performing mobile login.");
    Question<Login> answer;
    // Goes straight to Post: Send would wait for this very login.
    co_await Post(Batch(LoginCommand(), answer.Answerer()), CurrentPlayer());
    if (!answer.Answer().Succeeded) co_return;
    if (answer.Answer().Restore) {
        Question<FullSync> sync;
        co_await Post(Batch(SyncFullCommand(), sync.Answerer()), CurrentPlayer());
        if (sync.Answer().Succeeded) Recovery::FetchPlayer();
    }
    ConsentHelper::Instance().SendConsentData();
}

Routine BackendCaller::Post(Batch batch, std::int64_t player)
{
    // Two at once could tell, or bring, the same twice. Each ends by itself in time, and soon after the game has slept.
    const HoldCount before = std::exchange(last, {});
    // Each request leaves its own count in `last` and waits for the one it found there: of three,
    // the third waits for the second and the second for the first. `line` is released however the
    // routine ends.
    const Hold line = last.Take();
    co_await Until{[before] { return !before; }};
    for (int tries = 1; tries <= MostTries; ++tries) {
        // Asked before each try, since the player can change while the batch waits.
        if (CurrentPlayer() != player) {
            LogManager::Debug(LogTags::BackendCaller, "Another player plays by now, {0} isn't sent", batch.Names());
            batch.Fail({ReplyReason::InitFailed});
            break;
        }
        batch.Prepare();
        if (batch.IsEmpty()) break;
        Question<HttpReply> answered;
        try {
            transport(RequestWith(batch), answered.Answerer());
        } catch (const std::exception& fault) {
            LogManager::Error(LogTags::BackendCaller, "An error occured while sending commands: {0}", fault);
            batch.Fail({ReplyReason::FailedAndNoReply});
            break;
        }
        HttpReply reply = co_await answered;
        // An answer for the earlier player isn't handed on to the commands.
        if (CurrentPlayer() != player) {
            batch.Fail({ReplyReason::HttpFinished, true});
            break;
        }
        bool lastTry = tries == MostTries;
        if (BackendRequestHandler::OnRequestFinished(batch, reply, lastTry) == BackendRequestHandler::Next::Done) break;
    }
}

HttpRequest BackendCaller::RequestWith(const Batch& batch) const
{
    UserIdHelper& user = UserIdHelper::Instance();
    wire::Request request;
    request.set_syncid(FastPropertiesHelper::Instance().SyncId());
    request.set_deviceid(user.DeviceId());
    request.set_versionno(ParseInt(Constants::Version));
    batch.WriteTo(request);
    // A login on a device without a user goes without credentials.
    if (user.UserId() > 0) {
        wire::UserMetaData& credentials = *request.mutable_user();
        credentials.set_userid(user.UserId());
        credentials.set_token(user.Token());
        if (user.IsConnectedToFb()) {
            credentials.set_fbid(user.FacebookId());
            credentials.set_fbtoken(user.FacebookToken());
        }
    }
    // A timeout of 11 still goes to "command", one of 12 to "lcommand".
    int seconds = batch.GetTimeout();
    Tell("Calling backend with {0}, SyncId:{1}", batch.Names(), request.syncid());
    static constexpr const char* Type = "application/x-protobuf";
    return {.method = "POST",
            .url = NetworkHelper::ServerAddress() + (seconds > UsualTimeout ? "lcommand" : "command"),
            .headers = {{"Accept", Type}, {"Content-Type", Type}},
            .body = BackendSerializer::Write(request),
            .connectSeconds = 5,
            .requestSeconds = double(seconds)};
}

}  // namespace game
