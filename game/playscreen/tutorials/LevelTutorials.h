#pragma once
#include <string>
#include <string_view>
#include <vector>

#include "game/core/stores/Stored.h"
#include "game/playscreen/tutorials/TutorialManager.h"

namespace game {

/// What one level teaches, and how. Most bring a new piece: it lies in certain cells of the level's board, which are
/// lit while a sentence says what to do with it.
struct LevelTutorial {
    int Level = 0;
    /// What is new. The board has it in the lit cells.
    ItemType Piece = ItemType::None;
    /// Height of the words' middle, in rows of the board. Those about a booster stand above its button.
    float MessageY = 0;
    /// A routine that tells it to the player.
    Routine (*Tell)(Ref<TutorialManager>) = ShowNewPiece;

    /// All cells that lie in one of these columns and in one of these rows, by their digits.
    struct Block {
        std::string_view Columns, Rows;
    };
    /// Seen with their cells, or alone in the dark.
    std::vector<Block> Cells = {}, Items = {};
    /// Light around `Cells`, for what hangs over their edge; in cells.
    float Border = 0;
    /// Point up, from there.
    std::vector<Vec2> Arrows = {};
    bool ShowsGoals = false;
    int Booster = -1;  ///< by its button
    /// Told once for each player.
    StoredOnce<bool>* IsCompleted = nullptr;

    /// Null when the level has none.
    static const LevelTutorial* Find(int level);
    /// Of its only sentence, or of the one at that step.
    std::string Term(int step = 0) const;
    static TutorialManager::Places PlacesOf(const std::vector<Block>& blocks);
    /// Those of `Cells` and `Items` that the board has.
    std::vector<Cell*> LitCells(const MorvexGrid& grid) const;

private:
    static Routine ShowNewPiece(Ref<TutorialManager> run);
};

}  // namespace game
