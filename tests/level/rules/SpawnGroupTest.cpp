/*
 * Checks how a spawn group picks new items: by weight, up to a limit for each turn, only under its
 * conditions, and with separate weights for barrels. Data turns pairs of tile and weight into the
 * group's metadata, to which the tests add limits or conditions before they build the ItemGroup.
 * GetItemDescription then draws against the fixture's own level, whose counts and turn number are
 * changed directly, without a board. Ready tells whether the group gives anything at all.
 */
#include "game/board/falls/ItemGroup.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

struct SpawnGroupTest : tests::Board {
    static GroupMetaData Data(std::vector<std::pair<int, int>> tilesAndWeights)
    {
        GroupMetaData data;
        data.Name = "group1";
        for (auto [tile, weight] : tilesAndWeights)
            data.Items.push_back({.Id = tile, .Ratio = weight});
        return data;
    }
    game::Level level;
};

TEST_F(SpawnGroupTest, DrawsByWeightAndZeroCountsAsOne)
{
    ItemGroup group(Data({{1, 0}, {2, 0}, {3, 2}}), GroupId::Group1);
    std::map<ItemType, int> drawn;
    for (int i = 0; i < 8000; ++i)
        ++drawn[group.GetItemDescription(level).ItemType];
    // The weights 0, 0 and 2 count as 1, 1 and 2, so the shares of 8000 draws are 2000, 2000 and
    // 4000. The tolerance is more than four standard deviations.
    EXPECT_NEAR(drawn[ItemType::SolidColor1], 2000, 200);
    EXPECT_NEAR(drawn[ItemType::SolidColor2], 2000, 200);
    EXPECT_NEAR(drawn[ItemType::SolidColor3], 4000, 200);

    group.StopItemGeneration(ItemType::SolidColor3);
    for (int i = 0; i < 50; ++i)
        EXPECT_NE(group.GetItemDescription(level).ItemType, ItemType::SolidColor3);
}

TEST_F(SpawnGroupTest, KeepsToItsLimitATurn)
{
    GroupMetaData data = Data({{1, 1}});
    data.GeneratePerTurn = 2;
    ItemGroup group(data, GroupId::Group1);
    for (bool gives : {true, true, false, false})
        EXPECT_EQ(group.GetItemDescription(level).Ready, gives);
    // The allowance of two belongs to the turn number, so a new turn opens the group again.
    level.IncreaseTurnNo();
    EXPECT_TRUE(group.GetItemDescription(level).Ready);
}

TEST_F(SpawnGroupTest, GivesOnlyWhileItsConditionsHold)
{
    GroupMetaData data = Data({{1, 1}});
    data.Conditions = {{"CountOfDuck", "< 3"}, {"countofjelly", "!= 1"}};
    ItemGroup group(data, GroupId::Group1);
    struct {
        int ducks, jellies;
        bool gives;
    } cases[] = {{0, 0, true}, {2, 2, true}, {3, 0, false}, {0, 1, false}};
    // Both conditions must hold: the third case breaks only the one on ducks, the fourth only the
    // one on jellies. The second shows that two jellies are fine where one is not.
    for (auto& [ducks, jellies, gives] : cases) {
        level.ItemCounts[int(ItemType::Duck)] = ducks;
        level.ItemCounts[int(ItemType::Jelly)] = jellies;
        EXPECT_EQ(group.GetItemDescription(level).Ready, gives) << ducks << " ducks, " << jellies << " jellies";
    }
}

TEST_F(SpawnGroupTest, VariantsKeepTheirTile)
{
    for (int tile : {81, 82, 86}) {
        ItemGroup group(Data({{tile, 1}}), GroupId::Group1);
        // The tile is compared, not the type, since 81 and 82 are both rockets.
        EXPECT_EQ(int(group.GetItemDescription(level).TiledEditorId), tile);
    }
}

TEST_F(SpawnGroupTest, BarrelsHoldWhatTheirWeightsSay)
{
    GroupMetaData data = Data({{1, 1}});
    data.BarrelWeights = "b:1,d:0,r:3";
    ItemGroup group(data, GroupId::Group1);
    std::map<ItemType, int> drawn;
    for (int i = 0; i < 4000; ++i)
        ++drawn[group.GetRandomBarrelItemType()];
    // A quarter of the weight gives 1000 of 4000 draws. Unlike a tile's weight, a zero here means
    // that the item never comes.
    EXPECT_NEAR(drawn[ItemType::Bomb], 1000, 150);
    EXPECT_EQ(drawn.count(ItemType::DiscoBall), 0u);
}

}  // namespace
