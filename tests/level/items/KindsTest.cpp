/*
 * Checks properties that every kind of piece has to share, so that a new kind fails here and not
 * in some level. One test walks the tile numbers and looks up the kind and its pictures, one lifts
 * pieces to another sorting layer, and one compares the board report with what can be seen. Apart
 * from the tile walk, they cover just the tiles written into their boards.
 */
#include <nlohmann/json.hpp>

#include "game/board/watch/LevelReport.h"
#include "game/core/Inspection.h"
#include "game/items/base/ItemParts.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "tests/level/Board.h"

using namespace game;

namespace {

/// What a new kind of piece easily lacks: without a check only a level that has it would show.
struct KindsTest : tests::Board {
    static void ExpectPicture(std::string_view name, ItemType type)
    {
        if (name.empty()) return;
        // A name may depend on the colour of the piece, so one colour is put in to get a real
        // picture name.
        const std::string picture = PictureOf(name, MatchType::Blue)->name;
        EXPECT_TRUE(Sprites::Has(picture)) << NameOf(type) << ": there is no data/art/" << picture << ".svg";
    }
};

TEST_F(KindsTest, EachTileMakesAPieceThatIsDescribedAndDrawn)
{
    for (int number = 0; number < 1000; ++number) {
        const TiledEditorId tile{number};
        const ItemType type = TiledToItemType::MadeBy(tile);
        if (type == ItemType::None) continue;
        const ItemKind* kind = ItemResourcesManager::GetKind(type);
        // The kind is dereferenced below, so a missing one ends the test, while a missing picture
        // is reported and the walk goes on.
        ASSERT_TRUE(kind) << "tile " << NameOf(tile) << ": game/items/Kinds.inc has no kind of the type "
                          << NameOf(type);
        ExpectPicture(kind->GoalPicture, type);
        for (const ItemLayer& layer : kind->Layers)
            ExpectPicture(layer.Picture, type);
    }
}

TEST_F(KindsTest, EachPieceIsLiftedWhole)
{
    // The cubes at the end fill the last row, so each of the 27 cells has a piece and CurrentItem
    // can be dereferenced in the loop.
    Play("41 47 48 51 55 62 63 64 71\n74 76 77 78 79 80 90 91 93\n95 100 103 105 1 1 1 1 1\n");
    for (const Cell* cell : Level().CurrentGrid->WalkOnExistings()) {
        Item& piece = *cell->CurrentItem();
        piece.ChangeSorting({Layer::Dialogs, 2000});  // as a lesson does, in front of the dark
        for (const SpriteRenderer* picture : piece.GetObject().GetAll<SpriteRenderer>())
            if (picture->IsEnabled() && picture->sprite && picture->sprite->name != "items/shadow")
                EXPECT_EQ(picture->layer, Layer::Dialogs)
                    << NameOf(piece.GetItemType()) << " " << picture->sprite->name;
    }
}

TEST_F(KindsTest, ScriptsSeeWhatAPlayerSees)
{
    // The report has to be registered before the level starts, since Tell asks for it by name
    // afterwards.
    StartWith(LevelReport::Register);
    Play("9 9 9 9 9 9 9 9\n82 105 97 90 94 3^68 138 9\n1 2 3 86 35 153{direction=7,capacity=8,matchtype=0} 9 71\n");
    const auto cells = Inspection::Tell("board")["cells"];
    const struct {
        int x, y;
        std::string seen;
    } pieces[] = {
        {0, 1, R"({"direction":"vertical"})"},
        {1, 1, R"({"color":"red"})"},
        {2, 1, R"({"open":false})"},
        {3, 1, R"({"open":false})"},
        {4, 1, R"({"direction":"left"})"},
        {0, 0, R"({"color":"yellow"})"},
        {3, 0, R"({"color":"blue"})"},
        {4, 0, R"({"color":"yellow"})"},
        {5, 0, R"({"color":"yellow","direction":"right"})"},
        {6, 1, R"({"color":["purple","red","blue","yellow","green"]})"},
        {7, 0, "{}"},
    };
    for (auto& [x, y, seen] : pieces) {
        // A copy, so erasing the common keys leaves the report alone. Rows come first in it, so
        // the piece at x 5, y 0 is cells[0][5].
        auto told = cells[std::size_t(y)][std::size_t(x)];
        for (const char* other : {"item", "layer", "bubble", "cellItem"})
            told.erase(other);
        // The library writes object keys in alphabetical order, so the expected text must put
        // color before direction.
        EXPECT_EQ(told.dump(), seen) << x << " " << y;
    }
}

}  // namespace
