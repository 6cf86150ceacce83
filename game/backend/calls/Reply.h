#pragma once

#include "backend.pb.h"

namespace game {

/// The messages between game and server.
namespace wire = morvex::protobuf::messages;

/// How a command ended.
enum class ReplyReason {
    /// Nobody needed it any more when its turn came.
    None = 0,
    // An answer that doesn't fit.
    MsgTypeNotCorrect = 1,
    CanNotDeserialize = 2,
    NoId = 3,
    IdDoesNotMatch = 4,
    // Never sent.
    InitFailed = 5,
    FailedAndNoReply = 6,
    NoConnection = 7,
    WaitingCloudResponse = 8,
    // What the server says.
    ResultSuccess = 9,
    ResultFailGeneric = 10,
    ResultFailParseError = 11,
    ResultUnderMaintenance = 12,
    ResultNoSuchUser = 13,
    ResultInvalidToken = 14,
    ResultInvalidFbConnectScenario = 15,
    ResultOutOfSync = 16,
    ResultUnknownBackendStatus = 17,
    // How the request ended that brought no readable answer.
    HttpInitial = 18,
    HttpQueued = 19,
    HttpProcessing = 20,
    HttpFinished = 21,
    HttpError = 22,
    HttpAborted = 23,
    HttpConnectionTimedOut = 24,
    HttpTimedOut = 25,
    HttpNone = 26,
};

struct ResultCodesExtension {
    static constexpr ReplyReason AsReplyReason(wire::ResultCodes code)
    {
        return code <= wire::RESULT_OUT_OF_SYNC ? ReplyReason(int(code) + 9) : ReplyReason::ResultUnknownBackendStatus;
    }
};

/// What a command learns of its end, besides what the answer holds.
struct Reply {
    ReplyReason Reason = ReplyReason::None;
    /// There is no answer, but the server may have done what it was asked.
    bool MayHaveArrived = false;

    /// The server has answered this very command, with a no.
    bool IsRefusal = false;

    bool IsSuccessfull() const { return Reason == ReplyReason::ResultSuccess; }
};

}  // namespace game
