#pragma once
#include <string>

#include "game/shell/dialogs/DialogManager.h"

namespace game {

/// Where the server is, and whether it can be reached at all.
class NetworkHelper {
public:
    /// Ends in "/"; empty when the game plays without a server. The setting "AdministrationAddress": https, or plain
    /// http to this machine.
    static std::string ServerAddress();
    /// Whether secrets may go there: over https, or to this machine.
    static bool IsSafe(const std::string& address);
    /// The host's name in a web address.
    static std::string HostOf(const std::string& address);
    static bool IsThereConnection();
    /// The dialog, or the one that says that there is no connection.
    static Dialog* ShowIfConnected(const Template* dialog, bool showAfterActiveIsClosed);
};

}  // namespace game
