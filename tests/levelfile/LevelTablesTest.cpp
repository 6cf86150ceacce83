/*
 * Checks the lookups that give meaning to the numbers and names in a level: tiles to items and
 * groups, goal names to goals, and the properties and conditions written as text. Most unknown
 * input yields None or nothing, while a malformed number in some places throws. The tests fix
 * which of the two happens, because the reader and the validation of levels depend on it.
 */
#include <gtest/gtest.h>

#include <stdexcept>

#include "game/levelfile/rules/GoalKind.h"
#include "game/levelfile/rules/GroupCondition.h"
#include "game/levelfile/rules/ItemProperties.h"
#include "game/levelfile/tiles/TiledToGroupId.h"
#include "game/levelfile/tiles/TiledToItemType.h"

namespace game {
namespace {

TEST(TiledToItemType, MakesTheItemOfTheTile)
{
    // Includes both ends of runs that share an item, such as 115 and 124 or 153 and 215. Tile 162
    // makes nothing although it lies between two blaster tiles, so the run cannot be replaced by a
    // plain range check.
    struct {
        int Tile;
        ItemType Makes;
    } cases[] = {
        {1, ItemType::SolidColor1},    {6, ItemType::SolidColor6}, {9, ItemType::None},
        {21, ItemType::None},          {67, ItemType::Crate},      {68, ItemType::Ivy},
        {82, ItemType::Rocket},        {89, ItemType::DiscoBall},  {115, ItemType::ColoredCrate},
        {124, ItemType::ColoredCrate}, {153, ItemType::Blaster},   {215, ItemType::Blaster},
        {221, ItemType::None},         {162, ItemType::None},      {-1, ItemType::None},
    };
    for (auto& [tile, makes] : cases)
        EXPECT_EQ(TiledToItemType::AsItemType(TiledEditorId{tile}), makes) << tile;
    EXPECT_EQ(TiledToItemType::AsMatchType(ItemType::SolidColor4), MatchType::Green);
    EXPECT_EQ(TiledToItemType::AsMatchType(ItemType::Bomb), MatchType::None);
}

TEST(TiledToItemType, ReportsTilesThatMakeNothing)
{
    std::string reported;
    // Report is shared by the whole program and this function holds a reference to a local text.
    // It is taken away again below, before that text goes out of scope.
    TiledToItemType::Report = [&](const std::string& line) { reported += line + ";"; };
    for (int tile : {0, 9, 10, 500})
        TiledToItemType::AsItemType(TiledEditorId{tile});
    TiledToItemType::Report = nullptr;
    // 0 and 9 make nothing on purpose and stay silent. 10 is reported by its name and 500, which
    // has none, by its number.
    EXPECT_EQ(reported, "Don't know how to convert: Seperator;Don't know how to convert: 500;");
}

// Tile and name do not reach equally far: group 11 is known by name only. A number out of range
// gives None, but a name without a number throws, so a caller with unchecked names must be ready
// for that.
TEST(TiledToGroupId, KnowsGroupsByTileAndName)
{
    EXPECT_EQ(TiledToGroupId::AsGroupId(TiledEditorId::Group10), GroupId::Group10);
    EXPECT_EQ(TiledToGroupId::AsGroupId(TiledEditorId::Group11), GroupId::None);
    EXPECT_EQ(TiledToGroupId::AsGroupId("group11"), GroupId::Group11);
    EXPECT_EQ(TiledToGroupId::AsGroupId("group12"), GroupId::None);
    EXPECT_EQ(TiledToGroupId::AsGroupId("group0"), GroupId::None);
    EXPECT_THROW(TiledToGroupId::AsGroupId("group"), std::invalid_argument);
}

TEST(GoalKind, IgnoresCapitals)
{
    EXPECT_EQ(GoalKind::OfName("ToasterGoal").Type, ItemType::Bird);
    EXPECT_EQ(GoalKind::OfName("framegoal").Order, 56);
    EXPECT_EQ(GoalKind::OfName("orangecubegoal").Order, 100);
    // An unknown goal is no error here; it is for the caller to notice the None.
    EXPECT_EQ(GoalKind::OfName("cakegoal").Type, ItemType::None);
}

TEST(ItemProperties, ReadsWhatTheTileSays)
{
    // Yellow is the default only where there are no properties at all. With entries that name no
    // matchtype, as below, it is None.
    EXPECT_EQ(ItemProperties(std::vector<MapFieldEntry>{}).MatchType, MatchType::Yellow);

    // Keys ignore capitals, unknown keys are passed over, and a later "0" does not take the frame
    // back. The offset "3" lacks its second number and leaves the earlier one in place.
    ItemProperties framed({{"Frame", "1"}, {"frame", "0"}, {"offset", "0.5:-0.25"}, {"offset", "3"}, {"colour", "x"}});
    EXPECT_TRUE(framed.HasFrame);
    EXPECT_EQ(framed.MatchType, MatchType::None);
    EXPECT_EQ(framed.Offset.X, 0.5f);
    EXPECT_EQ(framed.Offset.Y, -0.25f);
    EXPECT_FALSE(framed.WallGroup);

    // Values that can be read but make no sense fall back to something harmless, and of two orders
    // the last one counts. Only a number that is not whole, as in the last check, throws.
    ItemProperties odd(
        {{"frame", "true"}, {"scale", "nan"}, {"matchtype", "77"}, {"direction", "7"}, {"order", "1"}, {"order", "2"}});
    EXPECT_FALSE(odd.HasFrame);
    EXPECT_EQ(odd.Scale, 0);
    EXPECT_EQ(odd.MatchType, MatchType::None);
    EXPECT_EQ(odd.Direction, Direction::Right);
    EXPECT_EQ(odd.Order, 2);

    EXPECT_THROW(ItemProperties({{"order", "1.5"}}), std::invalid_argument);
}

TEST(GroupCondition, ComparesCounts)
{
    // The three flags say whether 2, 3 and 4 meet the comparison, so each case is tried below, at
    // and above its number. Words and spaces around the comparison are ignored.
    struct {
        const char* Value;
        bool At2, At3, At4;
    } cases[] = {
        {"<3", true, false, false},   {"<= 3", true, true, false},       {"!=3", true, false, true},
        {"=3", false, true, false},   {"count >=3 ", false, true, true}, {"> 3", false, false, true},
        {"< =3", false, true, false},  // the first comparison that is whole
    };
    for (auto& [value, at2, at3, at4] : cases) {
        auto condition = GroupCondition::Create({"CountOfDuck", value});
        ASSERT_TRUE(condition);
        EXPECT_EQ(condition->Counted, ItemType::Duck);
        EXPECT_EQ(condition->IsMet(2), at2) << value;
        EXPECT_EQ(condition->IsMet(3), at3) << value;
        EXPECT_EQ(condition->IsMet(4), at4) << value;
    }
    // Without a known thing to count there is no condition at all, rather than one that is never
    // met.
    EXPECT_FALSE(GroupCondition::Create({"countofstars", "<3"}));
}

}  // namespace
}  // namespace game
