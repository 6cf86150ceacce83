/*
 * Checks what the board holds before the first move: specials chosen ahead of the level, a pair
 * that is sure to be there, a cage that must stay, and rockets whose pose is fixed in lessons.
 * Play builds a board from rows of tiles, and the tests then read the level's counters, the
 * inventory and the cells. PreLevelItems and the random seed have to be set before Play, because
 * the build uses them.
 */
#include "game/board/building/BoardBuilder.h"
#include "game/board/building/ItemFactory.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/core/player/InventoryHelper.h"
#include "game/items/base/SpecialItem.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

/// What stands on the board before the first move.
struct PlacementTest : tests::Board {};

TEST_F(PlacementTest, ChosenSpecialsReplaceCubesAndArePaidWhenPlaced)
{
    auto& inventory = InventoryHelper::Instance();
    for (auto item : {InventoryItemType::Rocket, InventoryItemType::Bomb, InventoryItemType::DiscoBall})
        inventory.SetItemAmount(item, 3, Sync::WithNext);
    SpecialPlacement::PreLevelItems = {ItemType::Rocket, ItemType::Bomb, ItemType::DiscoBall};
    // Only the two cubes can give way, so rocket and bomb take them and the ball finds no room.
    // With the rocket 81 already there the board ends with two rockets and one bomb.
    Play("1 2 81 .");
    EXPECT_TRUE(TapListener::Instance()->IsBlocked());
    Rest();
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Rocket)], 2);
    EXPECT_EQ(Level().ItemCounts[int(ItemType::Bomb)], 1);
    EXPECT_EQ(CountItems(), 3);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Rocket), 2);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Bomb), 2);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::DiscoBall), 3) << "there was no room for it";
    // The list is emptied even though the ball was not placed, so it cannot turn up in a later
    // level.
    EXPECT_TRUE(SpecialPlacement::PreLevelItems.empty());
}

TEST_F(PlacementTest, TheFirstMoveIsCertain)
{
    for (unsigned seed = 1; seed <= 200; ++seed) {
        // Seeding anew for each build lets the seed printed on failure reproduce that very board.
        engine::Random::Seed(seed);
        Play("21 21 21");
        ASSERT_TRUE(BoardBuilder::AreThereAvailableMatches(*Level().CurrentGrid)) << seed;
    }
}

TEST_F(PlacementTest, NoCageGoesForTheFirstMove)
{
    Play("21 21{frame=1}", "goal framegoal 1\n");
    EXPECT_EQ(TypeAt(1, 0), ItemType::Cage);
}

TEST_F(PlacementTest, LessonsFixTheirRockets)
{
    struct {
        int level, x, y;
        const char* pose;
    } cases[] = {{2, 1, 5, "Vertical"}, {2, 6, 1, "Horizontal"}, {2, 3, 3, "Vertical"}};
    Play("9 9 9 9 9 9 9\n9 9 9 9 9 9 9\n9 9 9 9 9 9 9\n9 9 9 9 9 9 9\n9 9 9 9 9 9 9\n9 9 9 9 9 9 9\n9 9 9 9 9 9 9");
    for (auto& [level, x, y, pose] : cases) {
        Level().LevelNo = level;
        std::set<std::string> poses;
        // If two poses were equally likely, twenty rockets would agree by chance only once in 2^19
        // runs, so a single name means a fixed pose.
        for (int i = 0; i < 20; ++i)
            poses.insert(
                ItemFactory::CreateSpecialItem(ItemType::Rocket, MatchType::None, {}, &At(x, y))->GetObject().Name());
        EXPECT_EQ(poses.size(), 1u) << x << " " << y;
        EXPECT_THAT(*poses.begin(), testing::HasSubstr(pose));
    }
}

}  // namespace
