#pragma once
#include "game/backend/calls/Reply.h"

namespace game {

class FbConnectAndLinkServices {
public:
    /// From now on this user plays here. True when another one did: nothing of that one is left, except, with
    /// `saveOldUser`, the way back to the account, or to one that waits since before. Without it the user comes by
    /// linking a device.
    static bool SwitchUser(const wire::UserMetaData& user, bool saveOldUser);

private:
    static void ReInit(bool saveOldUser);
};

}  // namespace game
