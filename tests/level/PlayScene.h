#pragma once
#include <string>

#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/scene/SceneManager.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/ScoreManager.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/levelfile/LevelSource.h"
#include "game/playscreen/GamePlayScene.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/DialogManager.h"
#include "tests/Player.h"
#include "tests/level/Heard.h"

namespace tests {

/// The whole level scene, with its panels and dialogs, for a new player with 200 coins.
class PlayScene : public Player {
protected:
    PlayScene()
    {
        engine::Device::SetScreenSize({720, 1280});
        engine::Random::Seed(1);
        StartWith(game::RegisterLevel);
        engine::SceneManager::Register("NewMapScene", [] {});
        InventoryHelper().SetInitialValues();
    }

    /// Two moves, far from its goal.
    static constexpr const char* Hopeless =
        "name Short\nmoves 2\ngoal yellowcubegoal 99\nstars 100 200 300\ngroup 1 : 1*1 2*1\n"
        "board\n1 1 1 1 1\n2 2 2 2 2\n1 1 1 1 1\n2 2 2 2 2\n1 1 1 1 1\n";

    /// Opens the scene with the text of a level source, until the goals have been shown.
    void Play(const std::string& source, int levelNo = 3)
    {
        game::LevelLoader::Given = game::ParseLevelSource(source, "test");
        game::LevelBuilder::CurrentLevelNo = levelNo;
        engine::SceneManager::Load("GamePlayScene");
        ASSERT_TRUE(RunUntil([] { return game::LevelBuilder::ActiveLevel() != nullptr; }, 5));
        ASSERT_TRUE(RunUntil([] { return OpenDialog().empty(); }, 8));
        Seconds(0.5);
    }
    static game::Level& Level() { return *game::LevelBuilder::ActiveLevel(); }
    static game::InventoryHelper& InventoryHelper() { return game::InventoryHelper::Instance(); }

    static void Tap(int x, int y) { Level().CurrentGrid->UserPerfomedTouchOnCell(Level().CurrentGrid->At(x, y)); }
    /// Spends all moves, until more are offered.
    void LoseLevel()
    {
        for (int row : {2, 0}) {
            Tap(0, row);
            Seconds(2);
        }
        ASSERT_TRUE(WaitForDialog("EgoDialog"));
    }

    /// Empty when none is.
    static std::string OpenDialog()
    {
        game::Dialog* dialog = game::DialogManager::Instance().GetActiveDialog();
        return dialog ? dialog->GetObject().Name() : "";
    }
    static bool WaitForDialog(const std::string& name)
    {
        bool opened = RunUntil([&] { return OpenDialog() == name; }, 20);
        Seconds(1.2);  // its way in
        return opened;
    }
    /// A button of the open dialog, as far as it can be touched.
    static void Press(const std::string& name)
    {
        game::Object* button = game::DialogManager::Instance().GetActiveDialog()->GetObject().FindChild(name);
        ASSERT_TRUE(button && button->IsActive()) << name << " cannot be seen in " << OpenDialog();
        ASSERT_TRUE(button->Get<engine::Collider>()->IsEnabled()) << name;
        button->Get<game::BaseButton>()->ButtonUp(true);
        Frames();
    }
    static bool CanBeTapped() { return !game::TapListener::Instance()->IsBlocked() && OpenDialog().empty(); }
};

}  // namespace tests
