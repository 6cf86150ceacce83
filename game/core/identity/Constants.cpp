#include "game/core/identity/Constants.h"

#include "game/core/identity/Settings.h"

namespace game {

std::vector<std::string> Constants::SocketAdresses()
{
    std::vector<std::string> addresses;
    for (const char* shard : {"chatHost1", "chatHost2", "chatHost3", "chatHost4"})
        addresses.push_back("https://" + Settings::Get(shard, "localhost") + "/socket.io/");
    return addresses;
}

std::string Constants::SocketAddress()
{
    return "https://" + Settings::Get("socialHost", "localhost") + "/";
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
