/*
 * Reads the server's address from the settings and accepts it only over https or on this machine.
 * The connection check builds on that: a missing or refused address counts as no connection.
 * Dialogs that need the server go through the same check and are replaced when it fails.
 */
#include "game/backend/calls/NetworkHelper.h"

#include <regex>

#include "engine/core/Log.h"
#include "engine/device/Device.h"
#include "game/core/PerStart.h"
#include "game/core/identity/Settings.h"
#include "game/shell/dialogs/DialogLibrary.h"

namespace game {

namespace {

bool IsThisMachine(const std::string& address)
{
    // The whole address has to match, so a host that merely begins with localhost doesn't pass.
    // The slash after host and port is required, which is why `ServerAddress` adds it before it
    // asks.
    static const std::regex local(R"(http://(127\.0\.0\.1|localhost|\[::1\])(:\d+)?/.*)");
    return std::regex_match(address, local);
}

}  // namespace

std::string NetworkHelper::ServerAddress()
{
    std::string address = Settings::Get("AdministrationAddress", "");
    if (address.empty()) return "";
    if (!address.ends_with('/')) address += '/';
    if (IsSafe(address)) return address;
    static PerStart<std::string> refused;
    // Remembers the last refused address, so repeated calls log it once.
    if (std::exchange<std::string>(refused, address) != address)
        Log::Error("The game speaks with no server over an open line: its address has to begin with https");
    return "";
}

bool NetworkHelper::IsSafe(const std::string& address)
{
    return address.starts_with("https://") || IsThisMachine(address);
}

std::string NetworkHelper::HostOf(const std::string& address)
{
    std::size_t start = address.find("://");
    if (start == address.npos) return "";
    start += 3;
    // Without a port or path the search gives `npos`, and the count then reaches past the end:
    // `substr` takes all that is left.
    return address.substr(start, address.find_first_of(":/", start) - start);
}

bool NetworkHelper::IsThereConnection()
{
    const std::string address = ServerAddress();
    return !address.empty() && (IsThisMachine(address) || Device::Reachability() != Device::Reach::None);
}

Dialog* NetworkHelper::ShowIfConnected(const Template* dialog, bool showAfterActiveIsClosed)
{
    if (!IsThereConnection()) dialog = DialogLibrary::NoConnectionDialog;
    return DialogManager::Instance().ShowDialog(dialog, {.showAfterActiveIsClosed = showAfterActiveIsClosed});
}

}  // namespace game
