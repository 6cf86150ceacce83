#pragma once
#include "game/board/grid/MatchGroup.h"
#include "game/board/level/Level.h"
#include "game/levelfile/rules/ItemDescription.h"

namespace game {

class SpecialItem;

/// Makes every item of the game. Kinds register themselves (see ItemResources); the factory knows none by name, except
/// that a group of cubes earns a rocket, a bomb or a disco ball.
class ItemFactory {
public:
    /// Null when the kind makes nothing. The item stands in no cell yet.
    static Item* CreateItem(const ItemDescription& description);
    /// A piece that lies on a cell itself.
    static Item* CreateCellItem(TiledEditorId tile);
    static bool CreateItemAtCell(ItemType type, Cell& cell);
    /// A rocket lies or stands at even chance.
    static SpecialItem* CreateSpecialItem(ItemType type, MatchType color, Vec3 position, Cell* cell = nullptr);
    static SpecialItem* CreateHorizantalRocket(Vec3 position);
    static SpecialItem* CreateVerticallRocket(Vec3 position);
    static SpecialItem* CreateRandomRocket(Vec3 position);
    static SpecialItem* CreateComboItem(const MatchGroup& group, Vec3 position);
};

}  // namespace game
