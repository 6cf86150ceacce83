/*
 * Wires the game's parts together before the first scene. StartGame fills in the settings, lets
 * each part register itself, adds the listeners and then hands over to the game's own StartGame.
 * DataFolder is asked for earlier, by main, before the window runs.
 */
#include "app/Start.h"

#include <SDL.h>

#include <cstdlib>

#include "game/backend/RegisterBackend.h"
#include "game/backend/batches/CommandManager.h"
#include "game/core/identity/Settings.h"
#include "game/core/player/PlayerReport.h"
#include "game/devicelink/RegisterDeviceLink.h"
#include "game/events/RegisterEvents.h"
#include "game/events/chests/RegisterChests.h"
#include "game/map/MapListener.h"
#include "game/map/MapScene.h"
#include "game/playscreen/GamePlayScene.h"
#include "game/publisher/RegisterPublisher.h"
#include "game/publisher/analytics/RegisterAnalytics.h"
#include "game/shell/StartGame.h"
#include "game/shop/RegisterShop.h"
#include "game/social/RegisterSocial.h"
#include "game/social/boards/RegisterBoards.h"
#include "game/social/network/RegisterNetwork.h"
#include "game/support/RegisterSupport.h"

namespace app {

namespace {

// One object for the whole program, so whatever a listener list keeps of it stays valid after
// StartGame has returned.
struct StartCommands : game::IMapListener {
    void MapEntered() override { game::CommandManager::SendGameStartCommands(); }
} startCommands;

}  // namespace

void StartGame()
{
    game::Settings::Set("GameName", Title);
    // Unset leaves the setting alone. Set but empty still counts, as getenv then gives a pointer
    // to an empty text.
    if (const char* server = std::getenv("PUZZLE_SERVER")) game::Settings::Set("AdministrationAddress", server);
    game::PlayerReport::Register();
    game::RegisterLevel();
    game::RegisterBackend();
    game::RegisterMap();
    game::RegisterSupport();
    game::RegisterDeviceLink();
    game::RegisterSocial();
    game::RegisterNetwork();
    game::RegisterBoards();
    game::MapListeners::All.Add(startCommands);
    // In the order in which they hear.
    game::RegisterChests();
    game::RegisterEvents();
    game::RegisterAnalytics();
    game::RegisterPublisher();
    game::RegisterShop();
    game::LevelListeners.Add(game::CommandManager::Instance());
    // Last, since the registrations and listeners above must stand before the game begins.
    game::StartGame();
}

std::string DataFolder()
{
    char* folder = SDL_GetBasePath();
    // SDL's folder ends with a separator: "/opt/game/" gives "/opt/game/data". Null falls back to
    // the working directory.
    std::string data = (folder ? std::string(folder) : "./") + "data";
    SDL_free(folder);
    return data;
}

}  // namespace app
