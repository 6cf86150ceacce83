#include "app/Start.h"

#include <SDL.h>

#include "game/core/player/PlayerReport.h"
#include "game/map/MapScene.h"
#include "game/playscreen/GamePlayScene.h"
#include "game/shell/StartGame.h"

namespace app {

void StartGame()
{
    game::PlayerReport::Register();
    game::RegisterLevel();
    game::RegisterMap();
    game::StartGame();
}

std::string DataFolder()
{
    char* folder = SDL_GetBasePath();
    std::string data = (folder ? std::string(folder) : "./") + "data";
    SDL_free(folder);
    return data;
}

}  // namespace app
