#pragma once
#include <memory>
#include <string>
#include <vector>

#include "game/Prelude.h"
#include "game/levelfile/tiles/ItemType.h"
#include "game/levelfile/tiles/MatchType.h"

namespace game {

class Cell;
class Item;

/// What a tap on a cell would act on: the touching cubes of one colour, or the touching special items. Lives within the
/// call that asked for it.
class MatchGroup {
public:
    std::vector<Cell*> AllCells;  ///< in the order found, the tapped one first
    Cell* ClickedCell = nullptr;
    game::MatchType MatchType = game::MatchType::None;
    int Size = 0;
    int Score = 0;
    bool CanMatchExplode = false;         ///< 2 and more
    bool CanGenerateSpecialItem = false;  ///< 5 and more
    /// Rocket for 4 to 6 cells, bomb for 7 and 8, disco ball for more.
    ItemType SpecialItemType = ItemType::None;
    bool CanGenerateCombo = false;
    ItemType ComboType = ItemType::None;
    bool AtLeastOneFalling = false;  ///< or just refilled

    /// Its memory stays, for the next search.
    void Clear();
    void Init(Cell& cell);
    void Summarize();
    Item* GetFirstDiscoBall() const;
    bool Contains(const Cell* cell) const;
    std::string ToString() const;
};

}  // namespace game
