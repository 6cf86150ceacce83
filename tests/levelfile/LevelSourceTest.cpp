/*
 * Checks the parser that turns the text form of a level into LevelMetaData. One test feeds a
 * source with every statement and follows the values into the result, the other feeds small faults
 * and compares the start of the error message. That start names the file and, where a single line
 * is to blame, its number.
 */
#include <gmock/gmock.h>

#include "game/levelfile/LevelSource.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::StartsWith;
using testing::ThrowsMessage;

constexpr const char* Head = "name Test\nmoves 9\nstars 1 2 3\n";

TEST(LevelSource, ReadsEveryStatement)
{
    // Covers options and cell marks together: a comment, spaces within a name, capitals in a goal,
    // a condition below its group, and cells with bubbles, a cell item or properties.
    LevelMetaData level = ParseLevelSource(R"(
name   First steps      # the players never see this
moves  20
goal   yellowcubegoal 12
goal   DuckGoal 2
stars  1000 2500 4000
potions 0 1
group  1 : 1*30 2
group  2 ratio=5 turn=1 interval=4 drop=0 columns=0,3 barrel=b:1,r:3 : 41{frame=1}*2
  when countofduck < 3
refill
  1 2 3 .
board
  21 1 2 .
  1+ 65 3^68 81{direction=2,wall=a,capacity=3}
)",
                                           "001.txt");
    EXPECT_EQ(level.Name, "First steps");
    EXPECT_EQ(level.MoveCount, 20);
    EXPECT_EQ(level.GoalList[1].Count, 2);
    EXPECT_THAT(level.Stars, ElementsAre(1000, 2500, 4000));
    EXPECT_THAT(level.PotionColorData, ElementsAre(0, 1));

    // Group 1 gives no options, so these are the defaults. Group 2 sets its own values, and its
    // drop=0 shows that a default can be switched off.
    EXPECT_EQ(level.GroupList[0].UseForDrop, 1);
    EXPECT_EQ(level.GroupList[0].Ratio, 100);
    const GroupMetaData& ducks = level.GroupList[1];
    EXPECT_EQ(ducks.Name, "group2");
    EXPECT_EQ(ducks.Ratio, 5);
    EXPECT_EQ(ducks.GeneratePerTurn, 1);
    EXPECT_EQ(ducks.DropInterval, 4);
    EXPECT_EQ(ducks.UseForDrop, 0);
    EXPECT_THAT(ducks.DropPosList, ElementsAre(0, 3));
    EXPECT_EQ(ducks.BarrelWeights, "b:1,r:3");
    EXPECT_EQ(ducks.Items[0].Id, 41);
    // The *2 behind the braces is the weight of the item and not one of its properties.
    EXPECT_EQ(ducks.Items[0].Ratio, 2);
    EXPECT_EQ(ducks.Items[0].Properties[0].key, "frame");
    EXPECT_EQ(ducks.Conditions[0].value, "< 3");

    // One refill row, one separator row that the parser adds, and two board rows make 4; only the
    // last two count as the board.
    EXPECT_EQ(level.Height, 4);
    EXPECT_EQ(level.BoardHeight(), 2);
    // Row 3 is the top one, so this is the 3 of the refill row.
    EXPECT_EQ(level.CellAt(2, 3).TiledObject.Id, 3);
    EXPECT_EQ(level.CellAt(3, 1).TiledObject.Id, 0);
    // The + in "1+" puts one bubble on the cell, and "3^68" lays item 68 on the cell of tile 3.
    EXPECT_EQ(level.CellAt(0, 0).BubbleCount, 1);
    EXPECT_EQ(level.CellAt(2, 0).CellItemId, 68);
    EXPECT_EQ(level.CellAt(3, 0).TiledObject.Properties[1].value, "a");
}

TEST(LevelSource, NamesFileLineAndFault)
{
    struct {
        const char* Rest;  // below the three lines of Head
        const char* Fault;
    } cases[] = {
        {"board\n1 2\n1", "x:6: 1 cells in a board of 2 columns"},
        {"refill\n1\nboard\n1 2", "x:5: 1 cells"},
        {"board\n1 x", "x:5: a whole number expected: 'x'"},
        {"board\n1 7", "x:5: tile 7 makes no item"},
        {"board\n68", "x:5: tile IvyItem makes no item"},
        {"board\n21", "x:5: the level has no group for tile Group1"},
        {"board\n1*3", "x:5: '*3' has no meaning here"},
        {"board\n1{frame=1", "x:5: no '}'"},
        {"board\n1{fame=1}", "x:5: unknown property 'fame'"},
        {"1 2", "x:4: a row belongs below"},
        {"moves 3", "x:4: a second 'moves'"},
        {"mvoes 3", "x:4: unknown statement 'mvoes'"},
        {"goal cakegoal 3", "x:4: unknown goal 'cakegoal'"},
        {"goal duckgoal", "x:4: a whole number expected"},
        {"group 12 : 1", "x:4: groups are numbered"},
        {"group 1 1", "x:4: unknown group option '1'"},
        {"group 1 :", "x:4: a group needs items"},
        {"group 1 : 21", "x:4: a group cannot give '21'"},
        {"when countofduck < 3", "x:4: a condition needs a group"},
        {"group 1 : 1\nwhen countofmice < 3", "x:5: unknown condition 'countofmice'"},
        {"group 1 columns=2 : 1\nboard\n1 2", "x: group1 drops into column 2"},
        {"board", "x: the board has no rows"},
        {"", "x: no 'board'"},
        {"board\n1 1 1 1 1 1 1 1 1 1", "x: board width 10"},
    };
    for (auto& [rest, fault] : cases) {
        EXPECT_THAT([&] { ParseLevelSource(std::string(Head) + rest, "x"); },
                    ThrowsMessage<LevelError>(StartsWith(fault)));
    }
    // Written out without Head, since the fault lies in the name itself: the byte 0xff occurs
    // nowhere in UTF-8.
    std::string level = "name \xff\nmoves 9\ngoal duckgoal 1\nstars 1 2 3\nboard\n1 1";
    EXPECT_THAT([&] { ParseLevelSource(level, "x"); }, ThrowsMessage<LevelError>(testing::HasSubstr("not UTF-8")));
}

}  // namespace
}  // namespace game
