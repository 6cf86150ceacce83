/*
 * Holds the table of tutorials by level and turns its short notation into what the other classes
 * work with. Find gives the row of a level; Term makes the key of its text, and PlacesOf spreads
 * its blocks into single places. ShowNewPiece is the general lesson, which needs nothing but the
 * data of the row, while rows with steps of their own name a routine of FirstLessons. In a row,
 * Cells are places to be lit and Items are places whose pieces are lifted.
 */
#include "game/playscreen/tutorials/LevelTutorials.h"

#include <algorithm>

#include "game/core/stores/OnceDataHelper.h"
#include "game/playscreen/tutorials/FirstLessons.h"

namespace game {

namespace {

using Lessons = FirstLessons;
using Blocks = std::vector<LevelTutorial::Block>;

// A block means every column of the first string with every row of the second, one digit for each.
// This one gives 5 * 5 = 25 places: 0,0, then 0,2 and so on to 8,8.
const Blocks EveryOther{{"02468", "02468"}};
/// Around the board: the lower edge, the left and the right one.
const Blocks Edges{{"1357", "0"}, {"08", "1357"}};

// They stand before the table because its rows keep their addresses. The rows are constant, but
// through these pointers a lesson can still note that it has been told. Each flag has a key of its
// own, so the four boosters are remembered separately.
StoredOnce<bool> isHammerTold{OnceDataHelper::KeyTutorial10}, isBoxingGloveTold{OnceDataHelper::KeyTutorial13},
    isAnvilTold{OnceDataHelper::KeyTutorial17}, areDiceTold{OnceDataHelper::KeyTutorial20};

/// By level.
const LevelTutorial Tutorials[] = {
    {.Level = 1, .MessageY = 6, .Tell = Lessons::Groups, .Cells = {{"3", "34"}}},
    {.Level = 2,
     .Piece = ItemType::Rocket,
     .MessageY = 7.8f,
     .Tell = Lessons::Specials,
     .Cells = {{"23", "45"}, {"3", "6"}}},
    {.Level = 3,
     .Piece = ItemType::Bomb,
     .MessageY = 7.6f,
     .Tell = Lessons::Specials,
     .Cells = {{"345", "5"}, {"34", "4"}, {"4", "6"}, {"5", "4"}}},
    {.Level = 4,
     .Piece = ItemType::DiscoBall,
     .MessageY = 6.7f,
     .Tell = Lessons::Specials,
     .Cells = {{"2345", "45"}, {"6", "4"}}},
    {.Level = 5, .MessageY = 6, .Tell = Lessons::Combination, .Cells = {{"34", "4"}}},
    {.Level = 6, .Piece = ItemType::Balloon, .MessageY = 8, .Items = {{"012345678", "0145"}}, .Arrows = {{4, 3.4f}}},
    {.Level = 9,
     .Piece = ItemType::Duck,
     .MessageY = 4,
     .Items = {{"147", "8"}},
     .Arrows = {{1, 7.4f}, {4, 7.4f}, {7, 7.4f}},
     .ShowsGoals = true},
    {.Level = 10,
     .MessageY = 3,
     .Tell = Lessons::Hammer,
     .Cells = {{"4", "0"}},
     .Booster = 0,
     .IsCompleted = &isHammerTold},
    {.Level = 13, .Tell = Lessons::Booster, .Booster = 2, .IsCompleted = &isBoxingGloveTold},
    {.Level = 15, .Piece = ItemType::Bubble, .MessageY = 7, .Tell = Lessons::Bubbles, .Cells = {{"12345", "12345"}}},
    {.Level = 17, .Tell = Lessons::Booster, .Booster = 1, .IsCompleted = &isAnvilTold},
    {.Level = 20, .Tell = Lessons::Booster, .Booster = 3, .IsCompleted = &areDiceTold},
    {.Level = 21, .Piece = ItemType::Crate, .MessageY = 8.1f, .Cells = {{"01234567", "012456"}}},
    {.Level = 31, .Piece = ItemType::MagicHat, .MessageY = 8, .Items = Edges},
    {.Level = 41, .Piece = ItemType::LightBulb, .MessageY = 5.12f, .Items = {{"0156", "012345678"}}},
    {.Level = 51, .Piece = ItemType::ColoredBalloon, .MessageY = 5.5f, .Items = {{"012345678", "02468"}}},
    {.Level = 61, .Piece = ItemType::ColoredCrate, .MessageY = 5.9f, .Cells = {{"012345678", "0123"}}},
    {.Level = 71, .Piece = ItemType::Jelly, .MessageY = 8.88f, .Cells = {{"0123456", "06"}, {"06", "12345"}}},
    {.Level = 81,
     .Piece = ItemType::Pinata,
     .MessageY = 8.67f,
     .Items = {{"246", "08"}, {"026", "2"}, {"4", "35"}, {"0358", "4"}, {"268", "6"}}},
    {.Level = 101, .Piece = ItemType::CanToss, .MessageY = 8.07f, .Cells = {{"1256", "1256"}}},
    {.Level = 121, .Piece = ItemType::EasterEgg, .MessageY = 3.5f, .Items = EveryOther},
    {.Level = 141, .Piece = ItemType::Cage, .MessageY = 7.51f, .Cells = {{"345", "012678"}, {"012678", "345"}}},
    {.Level = 161, .Piece = ItemType::GiantPinata, .MessageY = 8.24f, .Items = {{"15", "1"}, {"3", "4"}}},
    {.Level = 181, .Piece = ItemType::Oyster, .MessageY = 9, .Items = {{"23456", "246"}}},
    {.Level = 201, .Piece = ItemType::Soda, .MessageY = 9, .Cells = {{"1256", "12"}, {"34", "56"}}},
    {.Level = 241,
     .Piece = ItemType::WaterMelon,
     .MessageY = 9,
     .Items = {{"4", "0268"}, {"17", "17"}, {"26", "35"}, {"048", "4"}}},
    {.Level = 281, .Piece = ItemType::MetalCrate, .MessageY = 7, .Cells = {{"012345678", "01234"}}},
    {.Level = 321, .Piece = ItemType::Fish, .MessageY = 8.37f, .Items = Edges},
    {.Level = 351, .Piece = ItemType::Honey, .MessageY = 7.24f, .Items = {{"0123456", "14"}}},
    {.Level = 401, .Piece = ItemType::Diamond, .MessageY = 9.4f, .Cells = {{"012345678", "02468"}}},
    {.Level = 451, .Piece = ItemType::Billboard, .MessageY = 8.73f, .Cells = {{"012345", "0246"}}},
    {.Level = 501, .Piece = ItemType::ColoredSoda, .MessageY = 8.94f, .Cells = {{"1267", "1267"}}},
    {.Level = 551,
     .Piece = ItemType::BalloonGenerator,
     .MessageY = 6.07f,
     .Items = {{"012345678", "0"}, {"0", "12345678"}}},
    {.Level = 601, .Piece = ItemType::Blaster, .MessageY = 5.06f, .Items = {{"1256", "1"}}},
    {.Level = 651, .Piece = ItemType::Soap, .MessageY = 4.52f, .Items = {{"1357", "1234567"}, {"35", "8"}}},
    {.Level = 701, .Piece = ItemType::Mole, .MessageY = 7.74f, .Items = {{"01234567", "25"}}},
    {.Level = 751, .Piece = ItemType::Penguin, .MessageY = 4.53f, .Items = {{"1357", "1357"}}},
    {.Level = 801, .Piece = ItemType::BirdHouse, .MessageY = 7.94f, .Cells = {{"012345678", "5"}}},
    {.Level = 851, .Piece = ItemType::Potion, .MessageY = 7.53f, .Items = {{"0358", "012345678"}}},
    {.Level = 901, .Piece = ItemType::Barrel, .MessageY = 0.02f, .Items = {{"246", "246"}}},
    {.Level = 951, .Piece = ItemType::Wall, .MessageY = 6.41f, .Cells = {{"01235678", "0123"}}},
    {.Level = 1001, .Piece = ItemType::Stone, .MessageY = 6.87f, .Cells = {{"0123456", "024"}}},
    {.Level = 1101, .Piece = ItemType::Ufo, .MessageY = 4.95f, .Items = {{"1234567", "1"}}},
    {.Level = 1201, .Piece = ItemType::Hanoi, .MessageY = 8.11f, .Items = {{"01234567", "25"}}},
    {.Level = 1301,
     .Piece = ItemType::Gift,
     .MessageY = 7.86f,
     .Cells = {{"01235678", "5"}},
     .Items = {{"01235678", "2"}}},
    {.Level = 1401, .Piece = ItemType::Coconut, .MessageY = 4.1f, .Items = EveryOther},
    {.Level = 1501, .Piece = ItemType::Ivy, .MessageY = 4.72f, .Cells = {{"01234567", "01234567"}}, .Border = 0.15f},
    {.Level = 1601, .Piece = ItemType::Fireworks, .MessageY = 8.6f, .Items = {{"4", "236"}, {"246", "45"}}},
};

}  // namespace

// Gives null for a level without a tutorial, which is the case for most levels. Otherwise the
// pointer leads into the table itself, so it stays valid and nobody has to free it. The search
// takes the first match, so a second row for the same level would never be found.
const LevelTutorial* LevelTutorial::Find(int level)
{
    auto found = std::ranges::find(Tutorials, level, &LevelTutorial::Level);
    return found == std::end(Tutorials) ? nullptr : &*found;
}

// Level 21 without a step gives Tutorial_0021, and level 1 with step 2 gives Tutorial_0001_2. Step
// 0 stands for a lesson with a single text.
std::string LevelTutorial::Term(int step) const
{
    std::string number = std::to_string(Level);
    // Pads to four digits, so levels must stay below 10000: size() is unsigned, and with a fifth
    // digit the difference would wrap around to a huge length.
    std::string term = "Tutorial_" + std::string(4 - number.size(), '0') + number;
    return step > 0 ? term + "_" + std::to_string(step) : term;
}

// The blocks of level 2, 23 with 45 and 3 with 6, become 2,4 then 2,5 then 3,4 then 3,5 then 3,6.
// The order is kept, and the hammer's lesson relies on the first place. Places that two blocks
// share would come twice.
TutorialManager::Places LevelTutorial::PlacesOf(const std::vector<Block>& blocks)
{
    TutorialManager::Places places;
    for (const Block& block : blocks)
        for (char column : block.Columns)
            for (char row : block.Rows)
                places.push_back({column - '0', row - '0'});
    return places;
}

// Collects the cells of both kinds, lit and lifted, in that order. The grid decides what exists:
// places where it has no cell are left out, so the result may be shorter than the list of places,
// or empty.
std::vector<Cell*> LevelTutorial::LitCells(const MorvexGrid& grid) const
{
    std::vector<Cell*> lit;
    for (const auto& blocks : {Cells, Items})
        for (auto [x, y] : PlacesOf(blocks))
            if (Cell* cell = grid.At(x, y)) lit.push_back(cell);
    return lit;
}

// Tells about a piece in one step: light its cells, lift its items, point at it and wait until the
// text is read. Empty lists are fine, as most rows fill only one of Cells and Items.
Routine LevelTutorial::ShowNewPiece(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    const TutorialManager::Places cells = PlacesOf(level.Cells), items = PlacesOf(level.Items);
    // Items go before cells here. In level 1301, which has both, the piece is expected in row 2,
    // where the items are, and not in row 5, which is only lit.
    run->ExpectPiece(items.empty() ? cells : items, level.Piece);
    run->ShowHighlighCells(cells, level.Border);
    run->LiftItems(items, level.Piece);
    // Tips are in cells too but may have fractions, such as 7.4 in level 9, so an arrow can end
    // between two rows.
    for (Vec2 tip : level.Arrows)
        run->GetGuide().PointAt(run->GetGlobalCellPosition(tip.x, tip.y), 0);
    if (level.ShowsGoals) run->ShowGoals();
    // Comes last, so that everything the text speaks of is already in view while the player reads.
    co_await run->LetRead(level.Term(), level.MessageY);
}

}  // namespace game
