/*
 * Makes items from descriptions, with one private path for all of them: look up the prefab of the
 * type, take an instance from the pool, set it up and announce it to the level. The public methods
 * differ in how they choose the description and in whether they place the result. Ordinary items
 * may be wrapped in a cage and a wall, while special items are cast to their own type and moved to
 * a position. An active level is needed throughout, since each new item is told about it.
 */
#include "game/board/building/ItemFactory.h"

#include "engine/core/Random.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/logging/LogManager.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/items/base/SpecialItem.h"
#include "game/levelfile/tiles/TiledToItemType.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

// Gives null, after a log line, when the type has no resources or no prefab. The active level is
// dereferenced here without a test, so it must exist before the call. Kind and parent are set
// before Setup runs, and OnItemCreated comes last, when the item is complete.
Item* Make(const ItemDescription& description)
{
    const ItemResources* resources = ItemResourcesManager::GetResources(description.ItemType);
    if (!resources || !resources->Prefab) {
        LogManager::Error(LogTags::LevelBuilder, "Unexpected type: {0}:", NameOf(description.ItemType));
        return nullptr;
    }
    Level& level = *LevelBuilder::ActiveLevel();
    Item& item = ObjectPool::Spawn<Item>(*resources->PrefabOf(description.TiledEditorId));
    item.Kind = ItemResourcesManager::GetKind(description.ItemType);
    item.GetObject().SetParent(LevelBuilder::Instance().ItemContainer.Get(), false);
    item.Setup(description);
    item.AfterPoolInit();
    item.OnItemCreated(level);
    return &item;
}

/// The container if there is one of that kind, else the item as it is.
Item* Wrap(Item* inner, ItemType container, const ItemDescription& description)
{
    // The container gets the same properties as the item inside it, but no tile id of its own. If
    // no container comes back, the inner item is returned unwrapped.
    Item* outer = Make({container, TiledEditorId::None, description.Properties});
    auto* holder = dynamic_cast<IContainerItem*>(outer);
    if (!holder) return inner;
    inner->GetObject().SetParent(outer->RelativeContainer.Get(), false);
    inner->GetObject().SetLocalPosition({});
    holder->SetInnerItem(*inner);
    return outer;
}

SpecialItem* MakeSpecial(const ItemDescription& description, Vec3 position)
{
    // The cast also covers a failed Make: null stays null, and the caller gets null as well.
    auto* item = dynamic_cast<SpecialItem*>(Make(description));
    if (item) item->GetObject().SetPosition(position);
    return item;
}

/// While the player learns what rockets do, they lie as the lesson needs them.
TiledEditorId TaughtRocket(const Level& level, const Cell& cell)
{
    // On level 2 the cell decides: (0, 5) gives a vertical rocket and (6, 1) a horizontal one,
    // while (5, 5) fits neither area and leaves the choice to chance.
    if (level.LevelNo == 2) {
        if ((cell.Y >= 4 && cell.X <= 1) || (cell.X >= 2 && cell.X <= 4 && cell.Y >= 3 && cell.Y <= 6))
            return TiledEditorId::RocketVertical;
        if (cell.X >= 5 && cell.Y <= 2) return TiledEditorId::RocketHorizantal;
    }
    // On level 11 rockets stand upright wherever they are made, as long as the duck goal still has
    // a count of at least 1.
    const Goal* duck = level.LevelNo == 11 ? level.GetGoalFromItemType(ItemType::GiantDuck) : nullptr;
    return duck && duck->Count >= 1 ? TiledEditorId::RocketVertical : TiledEditorId::None;
}

}  // namespace

Item* ItemFactory::CreateItem(const ItemDescription& description)
{
    if (!LevelBuilder::ActiveLevel()) return nullptr;
    if (description.ItemType == ItemType::Ivy) {
        LogManager::Error(LogTags::LevelBuilder, "Unexpected type: {0}:", NameOf(description.ItemType));
        return nullptr;  // it only lies on cells
    }
    Item* item = Make(description);
    // A wall made for an empty tile carries a WallGroup too; without this return it would be
    // wrapped in a second wall.
    if (!item || !description.Properties || description.ItemType == ItemType::Wall) return item;
    // The cage goes on before the wall. An item with both ends up inside the cage, the cage inside
    // the wall, and the wall is what the caller receives.
    if (description.Properties->HasFrame) item = Wrap(item, ItemType::Cage, description);
    if (description.Properties->WallGroup) item = Wrap(item, ItemType::Wall, description);
    return item;
}

Item* ItemFactory::CreateCellItem(TiledEditorId tile)
{
    return LevelBuilder::ActiveLevel() ? Make({TiledToItemType::AsItemType(tile), tile}) : nullptr;
}

// When nothing can be made, the cell keeps what it had and the result is false.
bool ItemFactory::CreateItemAtCell(ItemType type, Cell& cell)
{
    Item* item = CreateItem(type);
    if (!item) return false;
    cell.SetCurrentItem(item);
    item->GetObject().SetPosition(cell.GetFrozenPosition());
    return true;
}

SpecialItem* ItemFactory::CreateHorizantalRocket(Vec3 position)
{
    return MakeSpecial({ItemType::Rocket, TiledEditorId::RocketHorizantal}, position);
}

SpecialItem* ItemFactory::CreateVerticallRocket(Vec3 position)
{
    return MakeSpecial({ItemType::Rocket, TiledEditorId::RocketVertical}, position);
}

SpecialItem* ItemFactory::CreateRandomRocket(Vec3 position)
{
    return Random::Range(0, 10) < 5 ? CreateHorizantalRocket(position) : CreateVerticallRocket(position);
}

SpecialItem* ItemFactory::CreateSpecialItem(ItemType type, MatchType color, Vec3 position, Cell* cell)
{
    switch (type) {
        case ItemType::Rocket: {
            // Without a cell there is no lesson to look up, and the rocket's direction is random.
            TiledEditorId taught = cell ? TaughtRocket(*LevelBuilder::ActiveLevel(), *cell) : TiledEditorId::None;
            return taught == TiledEditorId::None ? CreateRandomRocket(position) : MakeSpecial({type, taught}, position);
        }
        case ItemType::Bomb:
            return MakeSpecial(type, position);
        case ItemType::DiscoBall: {
            // Relies on the disco ball tiles following one another in the order of the match
            // colours: a colour of value 2 gives the tile two after DiscoBallColor1. A ball
            // without a colour gets no tile.
            auto tile = color == MatchType::None ? TiledEditorId::None
                                                 : TiledEditorId(int(TiledEditorId::DiscoBallColor1) + int(color));
            return MakeSpecial({type, tile}, position);
        }
        default:
            LogManager::Error(LogTags::LevelBuilder, "Can not build special item. Unknown type:{0}", NameOf(type));
            return nullptr;
    }
}

SpecialItem* ItemFactory::CreateComboItem(const MatchGroup& group, Vec3 position)
{
    SpecialItem* item = MakeSpecial(group.ComboType, position);
    // Only items that implement IComboItem are handed the group; others, and null, pass through
    // unchanged.
    if (auto* combo = dynamic_cast<IComboItem*>(item)) combo->SetComboGroup(group);
    return item;
}

}  // namespace game
