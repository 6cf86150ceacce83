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
        ASSERT_TRUE(kind) << "tile " << NameOf(tile) << ": game/items/Kinds.inc has no kind of the type "
                          << NameOf(type);
        ExpectPicture(kind->GoalPicture, type);
        for (const ItemLayer& layer : kind->Layers)
            ExpectPicture(layer.Picture, type);
    }
}

}  // namespace
