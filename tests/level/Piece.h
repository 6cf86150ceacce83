/*
 * Puts a piece with settable answers on a running level and counts the hits it takes. Put needs an
 * active level, since it takes the level and the item container from LevelBuilder; the caller then
 * changes the public fields before the next move.
 */
#pragma once
#include "game/items/base/SpriteBasedItem.h"
#include "tests/level/Board.h"

namespace tests {

/// A piece of any kind, whose answers the test chooses.
class Piece : public game::SpriteBasedItem {
public:
    explicit Piece(game::ItemType type) : type(type) {}

    /// Puts it into the cell, in place of what is there.
    static Piece& Put(game::Cell& cell, game::ItemType type = game::ItemType::Pinata)
    {
        auto& piece =
            engine::Object::Create("Piece", game::LevelBuilder::Instance().ItemContainer.Get()).Add<Piece>(type);
        piece.CurrentLevel = game::LevelBuilder::ActiveLevel();
        piece.CountOn();
        if (game::Item* old = cell.CurrentItem()) old->RemoveSelf();
        cell.SetCurrentItem(&piece);
        piece.GetObject().SetPosition(cell.GetFrozenPosition());
        return piece;
    }

    int layers = 1, hits = 0;
    bool falls = true, breaksWithNeighbours = true, takesBubble = true;

    game::ItemType GetItemType() const override { return type; }
    bool CanFall() const override { return falls; }
    bool CanExplodeDueToExplodeInNeigbour(game::MatchType) const override { return breaksWithNeighbours; }
    bool CanBeInsideBubble() const override { return takesBubble; }
    int GetLayerCount() const override { return layers; }
    int GetScore() const override { return 100; }
    bool TryExplode(bool force) override
    {
        // A blow that the base class refuses is not counted. An accepted one takes a layer, and
        // true means that the last is gone: with 2 layers the first hit returns false and leaves
        // 1.
        if (!Item::TryExplode(force)) return false;
        ++hits;
        return --layers <= 0;
    }

private:
    game::ItemType type;
};

}  // namespace tests
