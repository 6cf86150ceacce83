/*
 * The base for tests that play on the map. It starts the game with the map registered, stores wins
 * without playing them, opens the map scene and looks at its dialogs. A win has to be set up
 * before Load or Open, because the map takes it up while it opens.
 */
#pragma once
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/files/Texts.h"
#include "engine/input/Input.h"
#include "engine/scene/SceneManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/map/MapManager.h"
#include "game/map/MapScene.h"
#include "game/map/NewMapAnimationController.h"
#include "game/map/page/NewMapPage.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogManager.h"
#include "tests/Player.h"

namespace tests {

/// A player on the map.
class MapScreen : public Player {
protected:
    MapScreen()
    {
        // Screen size and consent are set before StartWith, so they are in place when the game
        // starts.
        engine::Device::SetScreenSize({720, 1280});
        engine::Preferences::Set(game::PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(game::RegisterMap);
    }

    static void WinUpTo(int level)
    {
        // Begins behind the highest level won: after 3, WinUpTo(5) stores 4 and 5, and WinUpTo(2)
        // does nothing.
        for (int won = game::LevelHelper::Instance().GetHighestLevelUserWon() + 1; won <= level; ++won)
            game::LevelHelper::Instance().SaveOrUpdateLevel(won, 1000, 3);
    }
    /// The map comes right after this level was won.
    static void Win(int level)
    {
        // The stored level, LastLevel and UserPlayedALevel together stand for a level just
        // finished; storing alone would only be progress.
        game::LevelHelper::Instance().SaveOrUpdateLevel(level, 1000, 3);
        game::LevelBuilder::LastLevel.Won(3);
        game::LevelBuilder::UserPlayedALevel = true;
    }
    static game::MapManager& Load()
    {
        // Runs a few frames only, so the map's animations may still be under way on return.
        engine::SceneManager::Load("NewMapScene");
        Frames(8);
        return game::MapManager::Instance();
    }
    /// Until it has told all it had to tell.
    static game::MapManager& Open()
    {
        game::MapManager& map = Load();
        // The result is not checked. If the flow waits for a dialog to be closed, this returns
        // when the time is up, with the dialog still open.
        RunUntil([&] { return !map.CurrentNewMapAnimationController->AnimationFlowInProgress(); });
        return map;
    }
    static std::string OpenDialog()
    {
        game::Dialog* open = game::DialogManager::Instance().GetActiveDialog();
        return open ? open->GetObject().Name() : "";
    }
    static void CloseDialog()
    {
        game::DialogManager::Instance().CloseCurrentDialog();
        // Gives the closing dialog a few frames before the test goes on.
        Frames(3);
    }
};

}  // namespace tests
