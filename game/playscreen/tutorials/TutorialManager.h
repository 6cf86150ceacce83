#pragma once
#include <string>
#include <vector>

#include "game/board/grid/Cell.h"
#include "game/board/input/TapGuide.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/core/stores/Stored.h"
#include "game/items/base/Item.h"
#include "game/shell/GameLinks.h"
#include "game/shell/guide/Guide.h"

namespace game {

struct LevelTutorial;

/// Runs the tutorial of a level: it grows dark but for what the player shall look at, and only the lit cells can be
/// tapped. Made for each run. Everything that it changes is put back at its end, however that comes.
class TutorialManager : public SceneSingleton<TutorialManager, TapGuide> {
public:
    static inline PerStart<bool> TutorialActive = false;
    /// Off while a tutorial explains a booster by itself.
    static inline PerStart<bool> ShowBoosterPanel = true;
    static inline bool& ForceShowTutorials = GameLinks::ForceShowTutorials;

    /// Null for a level that has none, or whose own was seen already.
    static const LevelTutorial* GetTutorialForLevel(int levelNo);
    static bool IsNotCompleted(const StoredOnce<bool>& lesson);
    /// On the board that stands, unless the player has won the level before.
    static void StartIfDue();

    /// Whether the running tutorial lets this cell be tapped.
    bool CanClick(const Cell* cell) const override;
    /// The player has done what was asked: tapped the cell, read the words, armed the booster.
    void Next(const Cell* tapped) override;
    /// Ends the run now.
    void RemoveSelf();

    // What tutorials are told with. Cells are named by column and row of the attempt's board.
    struct Place {
        int X, Y;
    };
    using Places = std::vector<Place>;
    const LevelTutorial& Tutorial() const { return *tutorial; }
    Guide& GetGuide() const { return *guide; }
    Vec3 GetGlobalCellPosition(float x, float y) const;
    /// Throws when the board has none there.
    Cell& CellAt(Place place) const;
    /// Throws when the kind lies in none of the cells.
    void ExpectPiece(const Places& places, ItemType kind) const;
    /// Cells seen through windows in the dark. They can be tapped as soon as the player is asked to.
    void ShowHighlighCells(const Places& places, float border = 0);
    /// Cells that one tap takes together, and the hand that shows where. Throws when the board has no such group there.
    void ShowGroup(const Places& places, Place hand);
    /// What stands on the cells is lifted into the light. Pieces of other kinds stay in the dark, if one is named.
    void LiftItems(const Places& places, ItemType kind);
    /// One piece that can be tapped, and the hand on it.
    void ShowItem(Item& item);
    void ShowGoals();
    /// With an arrow from below.
    void PointAtGoals();
    /// The booster's button can be seen and tapped, with an arrow. Gives back the height for words above it.
    float ShowBoosterHighlight(int index);

    /// Says the text and waits until one of the lit cells or the lit button has been tapped. Gives back what stands on
    /// the cell after the tap.
    RoutineFor<LifeRef<Item>> AskForTap(std::string term, float y);
    /// Other taps do what they do, and the player is still asked.
    bool (*IsRightTap)(const Cell& tapped) = nullptr;
    /// Says the text and waits until the player goes on.
    Routine LetRead(std::string term, float y);
    /// Bright again, until nothing on the board moves.
    Routine WatchBoard();

    void Created() override;
    void FirstFrame() override { StartRoutine(Run()); }
    void Destroyed() override;

private:
    Routine Run();
    Routine WaitForPlayer(std::string term, float y, bool toRead);
    void Lift(Item& item);
    void GiveBack();

    const LevelTutorial* tutorial = nullptr;
    Ref<Guide> guide;
    bool isInteractable = false;
    std::vector<Ref<Cell>> highlightCells;
    std::vector<Ref<Object>> windows;
    std::vector<LifeRef<Item>> lifted;
    LifeRef<Item> leftByTap;
    CompletionRef answered;
};

}  // namespace game
