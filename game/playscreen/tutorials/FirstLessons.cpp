/*
 * Tells the lessons that need more than showing a piece, each as a routine that waits for the
 * player between its steps. The rows of the tutorial table name these routines, and places, texts
 * and message heights come from the row that the run is at. If the board doesn't offer what a
 * lesson needs, the lesson throws instead of waiting for a tap that can't come.
 */
#include "game/playscreen/tutorials/FirstLessons.h"

#include <stdexcept>

#include "game/board/boosters/BoosterManager.h"
#include "game/playscreen/tutorials/LevelTutorials.h"

namespace game {

Routine FirstLessons::Groups(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    // The second argument is one of the cells lit for level 1, which are 3,3 and 3,4.
    run->ShowGroup(level.PlacesOf(level.Cells), {3, 3});
    co_await run->AskForTap(level.Term(1), level.MessageY);
    co_await run->WatchBoard();
    run->PointAtGoals();
    co_await run->LetRead(level.Term(2), level.MessageY);
}

Routine FirstLessons::Specials(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    // Shared by levels 2, 3 and 4. The cell named here must belong to the group of each: 3,4 for
    // the rocket, 4,4 for the bomb and the disco ball.
    run->ShowGroup(level.PlacesOf(level.Cells), {level.Level == 2 ? 3 : 4, 4});
    LifeRef<Item> special = co_await run->AskForTap(level.Term(1), level.MessageY);
    // The second step is about this very item, so without it the lesson can't go on.
    if (!special || !special->IsSpecialItem()) throw std::runtime_error("the group made no special item");
    co_await run->WatchBoard();
    run->ShowItem(*special);
    co_await run->AskForTap(level.Term(2), level.MessageY);
}

Routine FirstLessons::Combination(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    const auto both = level.PlacesOf(level.Cells);
    run->ShowGroup(both, {4, 4});
    run->LiftItems(both, ItemType::None);
    co_await run->AskForTap(level.Term(), level.MessageY);
}

Routine FirstLessons::Bubbles(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    run->ExpectPiece(level.PlacesOf(level.Cells), level.Piece);
    run->ShowHighlighCells(level.PlacesOf(level.Cells));
    run->GetGuide().TapAt(run->GetGlobalCellPosition(3, 3));
    // Instead of one fixed place, any cell with such a bubble will do; the guide only suggests
    // 3,3.
    run->IsRightTap = [](const Cell& tapped) { return tapped.LastBubbleRemoved > 0; };
    co_await run->AskForTap(level.Term(), level.MessageY);
}

Routine FirstLessons::Hammer(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    const TutorialManager::Places target = level.PlacesOf(level.Cells);
    // Checked before anything is shown, as the second step needs a piece to hit.
    if (!run->CellAt(target[0]).HasItem()) throw std::runtime_error("nothing to smash");
    TutorialManager::ShowBoosterPanel = false;
    const float above = run->ShowBoosterHighlight(level.Booster);
    co_await run->AskForTap(level.Term(1), above);
    // The first tap should have picked up the hammer. Throwing here also leaves IsCompleted unset,
    // because it is written only after the second tap.
    if (BoosterManager::Instance().State() != BoosterManager::BoosterState::InHammer)
        throw std::runtime_error("the hammer can't be used");  // none is left
    run->ShowHighlighCells(target);
    run->GetGuide().TapAt(run->CellAt(target[0]).GetFrozenPosition());
    co_await run->AskForTap(level.Term(2), level.MessageY);
    *level.IsCompleted = true;
}

Routine FirstLessons::Booster(Ref<TutorialManager> run)
{
    const LevelTutorial& level = run->Tutorial();
    const float above = run->ShowBoosterHighlight(level.Booster);
    // Only read, not tried out. The lesson counts as completed once the text is done with, so its
    // row must have an IsCompleted.
    co_await run->LetRead(level.Term(), above);
    *level.IsCompleted = true;
}

}  // namespace game
