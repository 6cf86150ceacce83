#pragma once
#include "engine/network/Http.h"
#include "game/Prelude.h"
#include "game/backend/calls/Batch.h"

namespace game {

/// What the end of a request means: for its commands, and for a game that the server no longer agrees with.
class BackendRequestHandler {
public:
    enum class Next {
        Done,
        /// No command has ended: the request was out of date, and no longer is.
        SendAgain
    };
    static Next OnRequestFinished(Batch& batch, const HttpReply& reply, bool lastTry);
};

}  // namespace game
