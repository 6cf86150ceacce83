#pragma once
#include "game/backend/calls/Reply.h"

namespace game {

enum class ComesBy { SigningIn, LinkingDevice };

class FbConnectAndLinkServices {
public:
    /// From now on this user plays here. True when another one did: nothing of that one is left, except, when the user
    /// signs in, the way back to the account, or to one that waits since before.
    static bool SwitchUser(const wire::UserMetaData& user, ComesBy way);

private:
    static void ReInit(ComesBy way);
};

}  // namespace game
