/*
 * Picks the occasion for a batch and remembers which ones were sent since the map was entered, so
 * that the map's batch leaves out their places.
 */
#include "game/backend/batches/CommandManager.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

void CommandManager::SendGameStartCommands()
{
    if (LifeHackHelper::IsHacked()) return;
    unsigned& told = Instance().told;
    bool isShown = MorvexSceneManager::CurrentScene() == Scenes::Map;
    if (!isShown && MorvexSceneManager::SceneToBeLoaded() != Scenes::Map) return;
    // On the map itself the places of a won level are brought up to date too.
    if (isShown) told &= ~unsigned(Occasion::LevelWon);
    // The ping's answer leads back here.
    if (!MorvexDateTime::IsSet() || LifeHackHelper::WaitHackCheck()) return SendFocusInCommands();
    // Emptied here: after told = 9, from coming back (1) and winning (8), the next count starts
    // from 0.
    Batch batch = BatchParts::Of(isShown ? Occasion::MapShown : Occasion::MapLoading, std::exchange(told, 0));
    BackendCaller::Instance().Send(std::move(batch));
}

void CommandManager::SendFocusInCommands()
{
    Instance().told |= unsigned(Occasion::CameBack);
    Send(Occasion::CameBack);
}

void CommandManager::SendLevelWinCommands()
{
    Instance().told |= unsigned(Occasion::LevelWon);
    Send(Occasion::LevelWon);
}

void CommandManager::Send(Occasion occasion)
{
    BackendCaller::Instance().Send(BatchParts::Of(occasion));
}

}  // namespace game
