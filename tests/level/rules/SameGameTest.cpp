#include <nlohmann/json.hpp>

#include "game/board/falls/FallManager.h"
#include "game/core/Inspection.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "tests/level/PlayScene.h"

using namespace game;

namespace {

struct SameGameTest : tests::PlayScene, testing::WithParamInterface<const char*> {
    /// What stands on the board after each move, and at last how the game has ended.
    std::vector<std::string> PlayThrough(const std::string& scene, unsigned seed)
    {
        LevelBuilder::CurrentLevelNo = 0;  // until it is told
        SceneManager::Load(scene);
        Frames(2);
        LevelBuilder::CurrentLevelNo = 3;
        LevelLoader::Given = ParseLevelSource(GetParam(), "test");
        Random::Seed(seed);
        LevelBuilder::Instance().PlayGivenLevel();
        Frames(3);
        auto isTurn = [] {
            return !Level().IsLost() && CanBeTapped() && FallManager::IsAtRest() &&
                   !Level().JellyItemManager.AreThereSpecialItemsInAction();
        };
        std::vector<std::string> game;
        auto isOffered = [] { return OpenDialog() == "EgoDialog"; };
        while (RunUntil([&] { return Level().IsOver() || isTurn() || isOffered(); }, 30) && !Level().IsOver()) {
            if (isOffered()) Level().LostLevelWithoutExtraMoves();
            Seconds(1);  // shuffles a board without a pair
            if (Level().IsOver() || !isTurn()) continue;
            game.push_back(Inspection::Tell("board").dump() + Inspection::Tell("level").dump());
            std::vector<MatchGroup> groups;
            Level().CurrentGrid->PopulateAllMatchesIntoList(groups);
            std::erase_if(groups, [](const MatchGroup& group) {
                Item* item = group.ClickedCell->CurrentItem();
                return !item || (!group.CanMatchExplode && !item->IsSpecialItem());
            });
            if (groups.empty()) break;
            Level().CurrentGrid->UserPerfomedTouchOnCell(groups[game.size() * 7 % groups.size()].ClickedCell);
            Frames();
        }
        game.push_back(Inspection::Tell("level").dump());
        return game;
    }
};

TEST_P(SameGameTest, WithAndWithoutAScreen)
{
    SceneManager::Register("Bare", [] { AddLevelRules(Object::Create("Board")); });
    for (unsigned seed = 1; seed <= 5; ++seed) {
        std::vector<std::string> seen = PlayThrough("GamePlayScene", seed);
        ParticlePool::ShowsEffects = false;
        std::vector<std::string> alone = PlayThrough("Bare", seed);
        ParticlePool::ShowsEffects = true;
        ASSERT_GT(seen.size(), 2u);
        for (std::size_t move = 0; move < std::min(seen.size(), alone.size()); ++move)
            ASSERT_EQ(seen[move], alone[move]) << "before move " << move + 1 << " of game " << seed;
        EXPECT_EQ(seen.size(), alone.size());
    }
}

INSTANTIATE_TEST_SUITE_P(
    Levels, SameGameTest,
    testing::Values("name Won\nmoves 20\ngoal yellowcubegoal 30\ngoal duckgoal 2\nstars 1000 20000 60000\n"
                    "group 1 : 1*2 2*2 3*2 41*1\nboard\n21 41 21 21 41 21\n21 21 21 21 21 21\n21 81 83 21 21 21\n"
                    "21 21 84 21 21 21\n21+ 21+ 21 21 21 21\n",
                    "name Lost\nmoves 6\ngoal redcubegoal 99\nstars 1 2 3\ngroup 1 : 1*1 2*1 3*1 4*1\n"
                    "board\n21 21 21 21 21\n21 21 21 21 21\n21 21 21 21 21\n21 21 21 21 21\n"),
    [](const auto& level) { return std::string(level.index == 0 ? "Won" : "Lost"); });

}  // namespace
