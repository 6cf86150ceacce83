/*
 * Builds the chat, social and store addresses from the settings anew at each call, so a value
 * given to `Settings::Set` counts from the next call on.
 */
#include "game/core/identity/Constants.h"

#include "game/core/identity/Settings.h"

namespace game {

namespace {

/// The server itself answers for a host that no setting names.
std::string AddressOf(const char* host)
{
    // The setting holds a bare host name; the scheme is put before it. The slash at the end is
    // needed because callers append paths such as "status/" directly.
    if (std::string name = Settings::Get(host, ""); !name.empty()) return "https://" + name + "/";
    std::string server = Settings::Get("AdministrationAddress", "https://localhost");
    return server.ends_with('/') ? server : server + "/";
}

}  // namespace

std::vector<std::string> Constants::SocketAdresses()
{
    std::vector<std::string> addresses;
    // Shards without a setting of their own give the same server address, so the list can hold
    // duplicates.
    for (const char* shard : {"chatHost1", "chatHost2", "chatHost3", "chatHost4"})
        addresses.push_back(AddressOf(shard) + "socket.io/");
    return addresses;
}

std::string Constants::SocketAddress()
{
    return AddressOf("socialHost");
}

std::string Constants::SocketHealthCheck()
{
    return SocketAddress() + "status/";
}

std::string Constants::StoreUrlString()
{
    return Settings::Get("storeAddress", "https://localhost/store") + "?id=" + Settings::Get("packageId", "game");
}

}  // namespace game
