/*
 * Checks the binary form of a level, from single bytes up to whole files, and the rules a level
 * must meet to be played. The serializer tests feed handmade messages and compare what is written
 * back. The validation tests start from SmallLevel, change one thing and look for the matching
 * part of the error text. The rest covers refill rows, file names and the contents of barrels.
 */
#include <gmock/gmock.h>

#include <functional>

#include "game/levelfile/LevelFile.h"
#include "game/levelfile/rules/BarrelWeights.h"

namespace game {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
using testing::ThrowsMessage;

// Takes ints so that values such as 0xff need no cast. The length comes from the list, so zero
// bytes stay in the text, where a plain literal would end at the first one.
std::string Bytes(std::initializer_list<int> bytes)
{
    return {bytes.begin(), bytes.end()};
}

TEST(LevelDataMetaSerializer, ReadsListsPackedOrNotAndWritesThemUnpacked)
{
    // Here the tag 0x40 is repeated before each star. The packed form in the loop has one tag
    // 0x42, the length 2 and then both stars. Either must be read, but only the first is written.
    std::string unpacked = Bytes({0x40, 5, 0x40, 6});
    for (const std::string& stars : {unpacked, Bytes({0x42, 2, 5, 6})}) {
        auto level = LevelDataMetaSerializer::Read<LevelMetaData>(stars);
        EXPECT_THAT(level.Stars, ElementsAre(5, 6));
        // Width, height and moves are written although they are 0.
        EXPECT_EQ(LevelDataMetaSerializer::Write(level), Bytes({0x10, 0, 0x18, 0, 0x20, 0}) + unpacked);
    }
}

// Writing back what was read must give the same bytes, or a level that is loaded and saved would
// lose fields that this code has no member for.
TEST(LevelDataMetaSerializer, KeepsWhatItDoesNotKnow)
{
    // A cell whose tile, and which itself, has a field that is not defined.
    std::string cell = Bytes({0x0a, 6, 8, 1, 16, 0, 0x78, 9, 0x10, 0, 0x7a, 1, 'x'});
    EXPECT_EQ(LevelDataMetaSerializer::Write(LevelDataMetaSerializer::Read<CellMetaData>(cell)), cell);
    std::string level = Bytes({0x10, 1, 0x18, 1, 0x20, 1, 0x50, 2, 0x58, 3});
    EXPECT_EQ(LevelDataMetaSerializer::Write(LevelDataMetaSerializer::Read<LevelMetaData>(level)), level);
}

TEST(LevelDataMetaSerializer, RefusesMalformedMessages)
{
    // Each message is read as a level and must end in a LevelError, not in a half-filled result.
    // The first one, for example, promises 9 bytes and brings 1.
    for (const std::string& message : {
             Bytes({0x42, 9, 5}),              // a list longer than the message
             Bytes({0x12, 1, 5}),              // the width as a text
             Bytes({0x0a, 1, 0xff}),           // a name that is no text
             Bytes({0x32, 2, 0x10, 0}),        // a cell without a tile
             Bytes({0x32, 4, 0x0a, 0, 0x18}),  // a cell that ends within a field
         }) {
        EXPECT_THROW(LevelDataMetaSerializer::Read<LevelMetaData>(message), LevelError);
    }
}

TEST(LevelDataMetaSerializer, ReadsAsManyBytesAsThePrefixSays)
{
    // The prefix is four bytes, highest first, and says 2, so only 0x20 7 is read. If the rest
    // were read too, the later 8 would replace the 7.
    std::string file = Bytes({0, 0, 0, 2, 0x20, 7, 0x20, 8});
    EXPECT_EQ(LevelDataMetaSerializer::ReadWithPrefix(file)->MoveCount, 7);
    // Less than a whole prefix gives an empty result. A whole prefix with too few bytes behind it,
    // here 1 of 2, is an error.
    EXPECT_FALSE(LevelDataMetaSerializer::ReadWithPrefix(file.substr(0, 3)));
    EXPECT_THROW(LevelDataMetaSerializer::ReadWithPrefix(file.substr(0, 5)), LevelError);
}

// A playable level of two rows, 1 2 above 3 4, which the tests below change. The cells are listed
// from the upper row down, while CellAt counts rows from the bottom.
LevelMetaData SmallLevel()
{
    LevelMetaData level{.Name = "Small", .Width = 2, .Height = 2, .MoveCount = 5, .Stars = {1, 2, 3}};
    level.GoalList = {{"yellowcubegoal", 3}};
    level.CellList.resize(4);
    for (int i = 0; i < 4; ++i)
        level.CellList[i].TiledObject.Id = i + 1;
    level.GroupList = {{.Name = "group1", .Items = {{.Id = 1}, {.Id = 2}}}};
    return level;
}

TEST(LevelFile, ReadsWhatWasWritten)
{
    LevelMetaData level = ReadLevelFile(LevelDataMetaSerializer::WriteWithPrefix(SmallLevel()));
    // Column 0, row 0 is the third cell of the list, and column 1, row 1 the second.
    EXPECT_EQ(level.CellAt(0, 0).TiledObject.Id, 3) << "row 0 is at the bottom";
    EXPECT_EQ(level.CellAt(1, 1).TiledObject.Id, 2);
    EXPECT_EQ(level.GroupList[0].Items[1].Id, 2);
    // ReadWithPrefix returns nothing for a text this short; ReadLevelFile makes an error of it.
    EXPECT_THROW(ReadLevelFile(""), LevelError);
}

TEST(LevelFile, SaysWhatCannotBePlayed)
{
    // Each case breaks one rule and keeps the others, so that the expected check is the one that
    // speaks. A width and height of -2 still multiply to the 4 cells that are there, so only the
    // check of the width can refuse them.
    struct {
        const char* Fault;
        std::function<void(LevelMetaData&)> Break;
    } cases[] = {
        {"at least one move", [](auto& level) { level.MoveCount = 0; }},
        {"10000 moves are too many", [](auto& level) { level.MoveCount = 10000; }},
        {"star scores", [](auto& level) { level.Stars = {3, 2, 4}; }},
        {"star scores", [](auto& level) { level.Stars = {1, 2}; }},
        {"4 cells do not make 2 columns by 3 rows", [](auto& level) { level.Height = 3; }},
        {"board width -2", [](auto& level) { level.Width = level.Height = -2; }},
        {"board height 10",
         [](auto& level) {
             // 2 columns by 10 rows need 20 cells. Without them the count of cells would be
             // reported instead of the height.
             level.Height = 10;
             level.CellList.resize(20);
         }},
        {"board height 0", [](auto& level) { level.CellList[2].TiledObject.Id = 10; }},
        {"'capacity' is not a whole number",
         [](auto& level) { level.CellList[0].TiledObject.Properties = {{"capacity", "many"}}; }},
        {"tile Bubble cannot lie on a cell", [](auto& level) { level.CellList[0].CellItemId = 61; }},
        {"tile Bomb cannot lie on a cell", [](auto& level) { level.CellList[0].CellItemId = 83; }},
        {"tile Soap cannot lie on a cell", [](auto& level) { level.CellList[0].CellItemId = 76; }},
        {"needs a goal", [](auto& level) { level.GoalList = {{"unheardofgoal", 5}, {"duckgoal", 0}}; }},
        {"5 goals",  // with the bubbles that the soap blows
         [](auto& level) { level.GoalList = {{"soapgoal"}, {"duckgoal"}, {"crategoal"}, {"vasegoal"}}; }},
        {"has the count -1", [](auto& level) { level.GoalList[0].Count = -1; }},
        {"has the count 10000", [](auto& level) { level.GoalList[0].Count = 10000; }},
        {"group name without a number", [](auto& level) { level.GroupList[0].Name = "groupie"; }},
        {"below 0", [](auto& level) { level.GroupList[0].Items[0].Ratio = -1; }},
        {"group1 cannot give a Blaster", [](auto& level) { level.GroupList[0].Items[1].Id = 153; }},
        {"a refill row cannot give a Stone",
         [](auto& level) {
             // Makes three rows of two: tile 99 in the upper one, the separator 10 at the start of
             // the middle one, and the board below. The stone therefore lies in a refill row.
             level.Height = 3;
             level.CellList.resize(6);
             level.CellList[0].TiledObject.Id = 99;
             level.CellList[2].TiledObject.Id = 10;
         }},
        {"weights are too big", [](auto& level) { level.GroupList[0].Items[0].Ratio = 2147483647; }},
        {"no comparison", [](auto& level) { level.GroupList[0].Conditions = {{"countofduck", "few"}}; }},
        {"barrel weight", [](auto& level) { level.GroupList[0].BarrelWeights = "b:1,d"; }},
    };
    for (auto& [fault, breakLevel] : cases) {
        // A fresh level for each case, so no fault is carried into the next.
        LevelMetaData level = SmallLevel();
        breakLevel(level);
        EXPECT_THAT([&] { Validate(level); }, ThrowsMessage<LevelError>(HasSubstr(fault)));
    }
}

TEST(LevelFile, PiecesNeedTheirRoomAndTheirNumbers)
{
    // Cells 0 to 2 are the upper row and 3 to 5 the lower. In the first case the duck at cell 3
    // has tile 9 in cells 0, 1 and 4, which is its room; a group tile or a 0 in cell 1 spoils it.
    // In the wall cases cells 3 and 0 lie one above the other, while cells 3 and 2 do not touch,
    // and the second is refused.
    struct {
        std::vector<int> Tiles;  // two rows of three, the upper one first
        std::vector<std::pair<int, std::vector<MapFieldEntry>>> Properties;
        const char* Fault;  // null: it is good
    } cases[] = {
        {{9, 9, 1, 121, 9, 1}, {}, nullptr},
        {{9, 9, 9, 121, 138, 9}, {}, "no room for the GiantDuck in column 0, row 0"},
        {{9, 9, 9, 121, 9, 138}, {}, "no room for the Soda in column 2, row 0"},
        {{121, 9, 1, 1, 1, 1}, {}, "no room for the GiantDuck in column 0, row 1"},
        {{9, 21, 1, 121, 9, 1}, {}, "no room"},
        {{9, 0, 1, 121, 9, 1}, {}, "no room"},
        {{9, 9, 1, 121, 9, 1}, {{3, {{"frame", "1"}}}}, "too large for what holds it"},
        {{1, 1, 1, 153, 9, 1}, {{3, {{"capacity", "5"}, {"direction", "7"}}}}, nullptr},
        {{1, 1, 1, 153, 9, 1}, {{3, {{"capacity", "5"}}}}, "a blaster without direction"},
        {{1, 1, 1, 153, 9, 1}, {{3, {{"direction", "4"}}}}, "a blaster that collects nothing"},
        {{1, 1, 1, 1, 1, 1}, {{3, {{"wall", "a"}, {"capacity", "5"}}}, {0, {{"wall", "a"}}}}, nullptr},
        {{1, 1, 1, 1, 1, 1}, {{3, {{"wall", "a"}, {"capacity", "5"}}}, {2, {{"wall", "a"}}}}, "a wall that collects"},
    };
    for (auto& [tiles, properties, fault] : cases) {
        LevelMetaData level = SmallLevel();
        // The height stays 2 from SmallLevel, so three columns make the six cells set next.
        level.Width = 3;
        level.CellList.assign(6, {});
        for (int i = 0; i < 6; ++i)
            level.CellList[i].TiledObject.Id = tiles[i];
        for (auto& [cell, entries] : properties)
            level.CellList[cell].TiledObject.Properties = entries;
        // A case without a fault must pass, which shows that the refused ones beside it fail for
        // their one difference.
        if (fault)
            EXPECT_THAT([&] { Validate(level); }, ThrowsMessage<LevelError>(HasSubstr(fault)));
        else
            EXPECT_NO_THROW(Validate(level));
    }
}

// Names and tiles that are unknown are tolerated as long as something playable remains. The yellow
// goal stays in the list; with unknown goals alone the level is refused above. The "?" is not read
// as a comparison, since what it would count is unknown.
TEST(LevelFile, LetsPassWhatTheBoardLeavesOut)
{
    LevelMetaData level = SmallLevel();
    level.CellList[0].TiledObject.Id = 9999;
    level.GoalList.push_back({"unheardofgoal", 1});
    level.GroupList[0].Conditions = {{"countofstars", "?"}};
    EXPECT_NO_THROW(Validate(level));
}

TEST(LevelFile, SeparatesRefillRowsFromTheBoard)
{
    LevelMetaData level{.Width = 9, .Height = 12};
    level.CellList.resize(9 * 12);
    EXPECT_EQ(level.BoardHeight(), 12);
    // The list starts at the top, so this is the second column of the third row.
    level.CellList[2 * 9 + 1].TiledObject.Id = 10;
    EXPECT_EQ(level.BoardHeight(), 12) << "only the first column separates";
    // The separator row and the two above it are no part of the board: 12 - 3 = 9.
    level.CellList[2 * 9].TiledObject.Id = 10;
    EXPECT_EQ(level.BoardHeight(), 9);
}

TEST(LevelFile, IsNamedByADigest)
{
    // The name is fixed by value, because a change in how it is made would look for the files
    // under other names.
    EXPECT_EQ(LevelFileName(7), "49815e13457b3987f1381d0f6579f4d1.bin");
}

// The order of the text is kept, and a weight of 0 keeps its entry. An empty text does not mean no
// contents but falls back to three.
TEST(BarrelWeights, ReadsContentsInOrder)
{
    auto contents = ReadBarrelWeights("b:1,d:0,r:3");
    ASSERT_EQ(contents.size(), 3u);
    EXPECT_EQ(contents[0].Type, ItemType::Bomb);
    EXPECT_EQ(contents[1].Type, ItemType::DiscoBall);
    EXPECT_EQ(contents[2].Type, ItemType::Rocket);
    EXPECT_EQ(contents[2].Weight, 3);
    EXPECT_EQ(ReadBarrelWeights("").size(), 3u);
}

}  // namespace
}  // namespace game
