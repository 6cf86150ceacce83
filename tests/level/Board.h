#pragma once
#include <memory>
#include <string>

#include "engine/core/Random.h"
#include "engine/scene/Object.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/look/CanCastShadowComponent.h"
#include "game/board/watch/HintManager.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/LevelSource.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "tests/Player.h"

namespace tests {

/// A level on a bare scene: the rules without panels, dialogs and effects. Derive from it:
/// `struct CrateTest : tests::Board {};`
class Board : public Player {
protected:
    Board()
    {
        using namespace game;
        StartWith([] {
            RegisterItems();
            ParticlePool::ShowsEffects = false;
        });
        engine::Random::Seed(1);
        Object& scene = Object::Create("Managers");
        scene.Add<ParticlePool>();
    }

    /// The text of a level source. Again in the same test: the new level takes the place of the old one.
    void PlaySource(const std::string& source)
    {
        using namespace game;
        LevelLoader::Given = ParseLevelSource(source, "test");
        if (LevelBuilder* builder = LevelBuilder::InstanceOrNull()) return builder->PlayGivenLevel();
        Object& panel = Object::Create("Panel");
        auto& builder = Object::Create("LevelBuilder").Add<LevelBuilder>();
        builder.CellContainer = Object::Create("CellContainer", &panel);
        builder.ShakePanels = {panel};
        ASSERT_TRUE(RunUntil([] { return LevelBuilder::ActiveLevel() != nullptr; }, 5));
    }
    /// Only the board of one, the top row first. Nothing is refilled, shuffled or lost.
    void Play(const std::string& rows, const std::string& goals = "goal duckgoal 9\n")
    {
        PlaySource("name Test\nmoves 90\n" + goals + "stars 1 2 3\ngroup 1 drop=0 : 1*1\nboard\n" + rows);
        game::HintManager::Instance().DisableHints();
        Frames(3);
    }

    static game::Level& Level() { return *game::LevelBuilder::ActiveLevel(); }
    static game::Cell& At(int x, int y) { return *Level().CurrentGrid->At(x, y); }
    /// None for an empty cell.
    static game::ItemType TypeAt(int x, int y)
    {
        return At(x, y).HasItem() ? At(x, y).CurrentItem()->GetItemType() : game::ItemType::None;
    }
    /// Whether the piece in the cell shows its shadow on the one below.
    static bool HasShadowAt(int x, int y)
    {
        game::CanCastShadowComponent* shadow = At(x, y).CurrentItem()->GetShadowCaster();
        return shadow && shadow->ShadowSpriteRenderer->IsEnabled();
    }
    static int CountItems()
    {
        int count = 0;
        for (game::Cell* cell : Level().CurrentGrid->WalkOnExistings())
            count += cell->HasItem();
        return count;
    }
    static int Score() { return game::ScoreManager::Score(); }

    static void Tap(int x, int y) { Level().CurrentGrid->UserPerfomedTouchOnCell(&At(x, y)); }

    /// Whether the board could go on: nothing moves, and nothing holds back taps, falls or a cell.
    static bool IsAtRest()
    {
        using namespace game;
        for (Cell* cell : Level().CurrentGrid->WalkOnExistings())
            if (!cell->CanItemsFallInside()) return false;
        return FallManager::IsAtRest() && !TapListener::Instance()->IsBlocked() &&
               !Level().JellyItemManager.AreThereSpecialItemsInAction();
    }
    /// Runs until then and a second more, in which it must stay so.
    static void Rest()
    {
        Frames();
        EXPECT_TRUE(RunUntil(IsAtRest, 60)) << "something is still held";
        Seconds(1);
        EXPECT_TRUE(IsAtRest());
    }
};

}  // namespace tests
