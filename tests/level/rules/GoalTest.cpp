/*
 * Checks which goals a level has, how they are counted and when they count as reached. Some tests
 * use a bare Level and set its counters by hand, others play a board. A goal compares three
 * numbers: what it still needs, what is on the board and what is flying towards it. Pieces in
 * flight already count as delivered when the level asks whether it is finished.
 */
#include "tests/level/Board.h"

using namespace game;

namespace {

struct GoalTest : tests::Board {};

TEST_F(GoalTest, GoalsStandInTheirOrderAndUnknownOnesAreLeftOut)
{
    LevelMetaData data = ParseLevelSource(
        "name Test\nmoves 9\ngoal cangoal 1\ngoal soapgoal 2\ngoal giantduckgoal 1\nstars 1 2 3\ngroup 1 : "
        "1*1\nboard\n1 1",
        "test");
    // Added after parsing, so the unknown name reaches the builder directly.
    data.GoalList.push_back({"newgoal", 5});
    LevelLoader::Given = data;
    auto& builder = Object::Create("LevelBuilder").Add<LevelBuilder>();
    builder.CellContainer = Object::Create("CellContainer");
    Frames(3);
    std::vector<std::pair<ItemType, int>> goals;
    for (const Goal& goal : Level().Goals)
        goals.push_back({goal.Type, goal.Count});
    // The order differs from the text: the giant duck was named last and stands first. The bubble
    // goal was not named and starts at 0.
    EXPECT_THAT(goals, testing::ElementsAre(std::pair(ItemType::GiantDuck, 1), std::pair(ItemType::Bubble, 0),
                                            std::pair(ItemType::CanToss, 1), std::pair(ItemType::Soap, 2)))
        << "soap brings the goal of its bubbles along";
}

TEST_F(GoalTest, WhatMayStillAppearIsWhatTheGoalLacks)
{
    game::Level level;
    level.Goals = {Goal("duckgoal", 5)};
    level.ItemCounts[int(ItemType::Duck)] = 2;
    // Five are needed and two are on the board, so three more may come. An item without a goal
    // gives -1, which means no limit.
    EXPECT_EQ(level.CanGenerateCount(ItemType::Duck), 3);
    EXPECT_EQ(level.CanGenerateCount(ItemType::Balloon), -1) << "nobody asks for them";
    EXPECT_TRUE(level.CanGenerateGoalItem(ItemType::Duck));
    EXPECT_TRUE(level.CanGenerateGoalItem(ItemType::Balloon));
    level.ToGoalToItemCounts[int(ItemType::Duck)] = 3;
    // Two on the board and three in flight make up the five.
    EXPECT_FALSE(level.CanGenerateGoalItem(ItemType::Duck));
    EXPECT_FALSE(level.IsGoalsCompleted());
    level.ToGoalToItemCounts[int(ItemType::Duck)] = 5;
    // Finished although Count is still 5, since as many are on their way.
    EXPECT_TRUE(level.IsGoalsCompleted());
}

TEST_F(GoalTest, NothingCountsOnceTheLevelIsGivenUp)
{
    Play("1 1 2 2 3 3", "goal yellowcubegoal 2\n");
    EXPECT_TRUE(Level().CanBeCollected(ItemType::SolidColor1));
    Level().Quit();
    Level().DecreaseGoal(ItemType::SolidColor1, false);
    // After Quit a late arrival leaves the goal as it was.
    EXPECT_EQ(Level().Goals[0].Count, 2);
    EXPECT_FALSE(Level().CanBeCollected(ItemType::SolidColor1));
}

TEST_F(GoalTest, NoMoreMovesOnceTheLastPieceIsOnItsWay)
{
    Play("1 1 2 2 3 3", "goal yellowcubegoal 2\ngoal redcubegoal 1\n");
    Level().PreCheckDecreaseGoal(ItemType::SolidColor2);
    EXPECT_FALSE(TapListener::Instance()->IsBlocked()) << "the other goal is open";
    Level().Goals[0].Count = 0;
    // Now red is the only open goal and needs one piece, so the same call blocks taps before that
    // piece has arrived.
    Level().PreCheckDecreaseGoal(ItemType::SolidColor2);
    EXPECT_TRUE(TapListener::Instance()->IsBlocked());
    Level().IncreaseGoal(ItemType::SolidColor2);
    EXPECT_FALSE(TapListener::Instance()->IsBlocked()) << "one more is needed after all";
}

TEST_F(GoalTest, PotionsCycleThroughTheirColours)
{
    game::Level level;
    level.ParsePotionData({2, -1, 7}, {});
    // The index is passed by reference and moved on by each call. Starting at -1 makes the first
    // call return the first entry.
    int index = -1;
    EXPECT_EQ(level.GetNextMatchType(index), MatchType::Blue);
    EXPECT_EQ(level.GetNextMatchType(index), MatchType::None);
    // The three numbers give a cycle of only two, blue and none, so the third call is back at
    // blue.
    EXPECT_EQ(level.GetNextMatchType(index), MatchType::Blue);

    Play("1 1");
    EXPECT_EQ(Level().GetPotionMatchTypeIndex(MatchType::Yellow), 0) << "without any: those of the spawn groups";
    // A colour that is not in the list gives -1.
    EXPECT_EQ(Level().GetPotionMatchTypeIndex(MatchType::Red), -1);
}

}  // namespace
