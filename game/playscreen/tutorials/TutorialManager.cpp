/*
 * Runs one level's lesson on the board: it lights cells, pieces, goals or a booster in the dark,
 * and holds the lesson's routine until the player answers. StartIfDue makes the object, Created
 * connects it to the guide and the tap listeners, and Run calls the lesson's `Tell`. Taps come
 * back through CanClick and Next, which finishes `answered` and so wakes the routine. Cells have
 * to be lit anew before each question, because every wait ends by clearing them. GiveBack returns
 * the listeners, the boosters and the pieces, whether the lesson ended, failed or was destroyed.
 */
#include "game/playscreen/tutorials/TutorialManager.h"

#include <algorithm>
#include <stdexcept>

#include "engine/files/Texts.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/tutorials/LevelTutorials.h"
#include "game/playscreen/tutorials/TutorialCellDisplayer.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/screens/Attached.h"

namespace game {

namespace {

/// Added to the order that pieces have on the board, in front of the dark.
constexpr int LiftedOrder = 1020;
/// Lower left and upper right corner, in the top panel.
constexpr Vec2 GoalFrame[] = {{-2.24f, -1.88f}, {2.24f, -0.08f}};
constexpr float GoalFrameRoundness = 1.7f;
constexpr float AboveButton = 0.8f, AboveArrow = 3.4f, ArrowRoom = 1.2f;

Rect PlaceOf(const Cell& cell)
{
    return Rect::Around(cell.GetFrozenPosition(), {1, 1});
}

Object& TopPanel()
{
    return LevelBuilder::Instance().CurrentTopPanel->GetObject();
}

Rect PlaceOfGoals()
{
    const Object& panel = TopPanel();
    // Taken from the panel's present place and scale. At scale 1 the frame is 4.48 wide and 1.8
    // high.
    const Vec2 lower = panel.WorldPoint(GoalFrame[0]), upper = panel.WorldPoint(GoalFrame[1]);
    return {lower.x, lower.y, upper.x - lower.x, upper.y - lower.y};
}

const Template RunTemplate("Tutorial", [](Object& object) { object.Add<TutorialManager>(); });

}  // namespace

const LevelTutorial* TutorialManager::GetTutorialForLevel(int levelNo)
{
    const LevelTutorial* tutorial = LevelTutorial::Find(levelNo);
    if (!tutorial || (tutorial->IsCompleted && !IsNotCompleted(*tutorial->IsCompleted))) return nullptr;
    // The hammer is tried out at once.
    if (levelNo == 10 && InventoryHelper::Instance().GetItemAmount(InventoryItemType::Hammer) <= 0) return nullptr;
    return tutorial;
}

bool TutorialManager::IsNotCompleted(const StoredOnce<bool>& lesson)
{
    return !ForceShowTutorials && !lesson;
}

void TutorialManager::StartIfDue()
{
    const Level& level = *LevelBuilder::ActiveLevel();
    const LevelTutorial* tutorial = GetTutorialForLevel(level.LevelNo);
    if (!tutorial || LevelLinks::IsInChampionsLeague() || (level.HasWonBefore() && !ForceShowTutorials)) return;
    // `tutorial` is set only after Instantiate returns, so Created must not use it. The parent is
    // the cell container, which lets GetGlobalCellPosition turn columns and rows into world
    // places.
    RunTemplate.Instantiate<TutorialManager>(LevelBuilder::Instance().CellContainer.Get()).tutorial = tutorial;
}

void TutorialManager::Created()
{
    TutorialActive = true;
    // Made beside this object and not under it, so destroying this one does not take the guide
    // along; RemoveSelf tells it to leave.
    guide = Guide::Prefab.Instantiate<Guide>(GetObject().Parent());
    guide->OnContinue = [self = Ref(this)] {
        if (self) self->Next(nullptr);
    };
    guide->AddOnlooker(*LevelBuilder::Instance().CurrentTopPanel->GuestInFront);
    // The listeners get a plain pointer to this object, so GiveBack must take it back before the
    // object is gone. Either listener may be absent.
    for (AbstractTapListener* taps : {static_cast<AbstractTapListener*>(TapListener::Instance()),
                                      static_cast<AbstractTapListener*>(BoosterTapListener::Instance())})
        if (taps) taps->RegisterTutorial(this);
}

Routine TutorialManager::Run()
{
    co_await Until{[this] { return Sprites::AreReady(guide->GetObject()); }};
    // CellAt, ExpectPiece and ShowGroup throw when the board isn't as the lesson expects. That
    // ends the lesson alone: the error is logged and RemoveSelf below still frees the board.
    try {
        co_await tutorial->Tell(this);
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::Tutorial, "Tutorial ID: {0} Error: {1} ", tutorial->Level, error.what());
    }
    co_await NextFrame{};  // the tap that ended it does nothing else
    RemoveSelf();
}

void TutorialManager::RemoveSelf()
{
    // `TutorialActive` also tells that GiveBack is still owed. GiveBack clears it, so Destroyed,
    // which follows from here, does not run it a second time.
    if (!TutorialActive) return;
    GiveBack();
    if (guide) guide->Leave();
    GetObject().Destroy();
}

void TutorialManager::Destroyed()
{
    if (TutorialActive) GiveBack();
}

void TutorialManager::GiveBack()
{
    TutorialActive = false;
    ShowBoosterPanel = true;
    // A lifted piece may have left the board in the meantime, so each reference is checked before
    // use.
    for (auto& item : std::exchange(lifted, {}))
        if (item) item->OnCellChanged();
    if (auto* boosters = BoosterManager::InstanceOrNull()) {
        boosters->Buttons.Lift(-1);
        boosters->OnItemClicked = nullptr;
        boosters->ButtonsLocked = false;
    }
    for (AbstractTapListener* taps : {static_cast<AbstractTapListener*>(TapListener::Instance()),
                                      static_cast<AbstractTapListener*>(BoosterTapListener::Instance())})
        if (taps) taps->RegisterTutorial(nullptr);
}

// What the player may do.

bool TutorialManager::CanClick(const Cell* cell) const
{
    return cell && isInteractable && std::ranges::any_of(highlightCells, [&](auto& lit) { return lit == cell; });
}

void TutorialManager::Next(const Cell* tapped)
{
    // A wrong tap leaves the question open. Null comes from the guide's continue and skips the
    // check, as there is no cell to judge.
    if (!isInteractable || (tapped && IsRightTap && !IsRightTap(*tapped))) return;
    // Off before anything else, so a second tap can't replace `leftByTap` before the routine
    // wakes.
    isInteractable = false;
    leftByTap = tapped ? tapped->CurrentItem() : nullptr;
    answered->Finish();
}

Routine TutorialManager::WaitForPlayer(std::string term, float y, bool toRead)
{
    // A fresh one for each question; the last one is already done and would end this wait at once.
    answered = MakeCompletion();
    guide->Darken();
    guide->KeepFree([] {
        const Rect goals = PlaceOfGoals();
        return Rect{CameraHelper::LeftX(), goals.y, CameraHelper::Width, goals.height};  // and the moves beside them
    });
    const Tween words = guide->Say(Texts::Get(term), GetGlobalCellPosition(0, y).y, toRead);
    // A tap on the lit booster finishes `answered` without Next, even while the words still
    // appear. The wait below then returns immediately.
    co_await Until{[this, words] { return !words.IsActive() || answered->IsDone(); }};
    isInteractable = true;
    co_await answered;
    // Next has done this already, but the way through the booster has not.
    isInteractable = false;
    guide->Clear();
    // Windows and lifted pieces stay as they are, for the next step or until WatchBoard or
    // GiveBack.
    highlightCells.clear();
}

RoutineFor<LifeRef<Item>> TutorialManager::AskForTap(std::string term, float y)
{
    co_await WaitForPlayer(term, y, false);
    co_return leftByTap;
}

Routine TutorialManager::LetRead(std::string term, float y)
{
    co_await WaitForPlayer(term, y, true);
}

Routine TutorialManager::WatchBoard()
{
    guide->Brighten();
    // The windows outlast the start of the brightening. Destroyed at once, they would let what is
    // left of the dark fall on the lit cells.
    co_await Seconds{0.4};
    for (auto& window : std::exchange(windows, {}))
        window->Destroy();
    co_await Until{[] { return !FallManager::AreThereActiveAnimations(); }};
}

// What is lit.

Vec3 TutorialManager::GetGlobalCellPosition(float x, float y) const
{
    // Fractions work too: a y of 4.5 lies half a row above row 4.
    return GetObject().Parent()->WorldPoint({x, y});
}

Cell& TutorialManager::CellAt(Place place) const
{
    Cell* cell = LevelBuilder::ActiveLevel()->CurrentGrid->At(place.X, place.Y);
    if (!cell || !cell->Exists) throw std::runtime_error(Format("no cell in column {0}, row {1}", place.X, place.Y));
    return *cell;
}

void TutorialManager::ShowHighlighCells(const Places& places, float border)
{
    // Looks only among the places of this call, so neighbouring cells lit by separate calls get an
    // edge between them.
    auto isLit = [&](int x, int y) {
        return std::ranges::any_of(places, [=](Place place) { return place.X == x && place.Y == y; });
    };
    for (auto [x, y] : places) {
        Cell& cell = CellAt({x, y});
        highlightCells.push_back(cell);
        guide->KeepFree([place = PlaceOf(cell)] { return place; });
        auto& window = TutorialCellDisplayer::Open(
            *guide, PlaceOf(cell), {isLit(x - 1, y), isLit(x + 1, y), isLit(x, y + 1), isLit(x, y - 1)}, border);
        windows.push_back(window.GetObject());
    }
}

void TutorialManager::ShowGroup(const Places& places, Place hand)
{
    MatchGroup group = LevelBuilder::ActiveLevel()->CurrentGrid->GetMatch(&CellAt(hand));
    // Equal size and every place contained mean the same cells, as long as `places` names none
    // twice. A group of 5 fails for a lesson with 4, since the tap would also take a cell that is
    // still in the dark.
    bool isWhole = group.AllCells.size() == places.size() &&
                   std::ranges::all_of(places, [&](Place place) { return group.Contains(&CellAt(place)); });
    if (!isWhole) throw std::runtime_error("the board has no such group");
    ShowHighlighCells(places);
    guide->TapAt(CellAt(hand).GetFrozenPosition());
}

void TutorialManager::Lift(Item& item)
{
    lifted.push_back(item);
    guide->KeepFree([place = PlaceOf(*item.CurrentCell())] { return place; });
    // The row's own order is kept within the sum, so pieces overlap as they did on the board: an
    // order of 12 becomes 1032.
    item.ChangeSorting(
        {Layer::Dialogs, DefinedSortingsExtensions::GetItemSorting(item.CurrentCell()->Y).Order + LiftedOrder});
}

void TutorialManager::ExpectPiece(const Places& places, ItemType kind) const
{
    // A kind can be the piece on the cell, the cell's own item or a bubble, which is only a flag.
    // One match among all the places is enough.
    auto hasIt = [&](Place place) {
        const Cell& cell = CellAt(place);
        return (cell.CurrentItem() && cell.CurrentItem()->Kind->Type == kind) ||
               (cell.CellItem() && cell.CellItem()->Kind->Type == kind) || (cell.HasBubble && kind == ItemType::Bubble);
    };
    if (std::ranges::none_of(places, hasIt)) throw std::runtime_error("no " + std::string(NameOf(kind)) + " there");
}

void TutorialManager::LiftItems(const Places& places, ItemType kind)
{
    for (Place place : places) {
        // An empty cell is passed over, but a place that the board lacks still throws.
        Item* item = CellAt(place).CurrentItem();
        if (item && (kind == ItemType::None || item->GetItemType() == kind)) Lift(*item);
    }
}

void TutorialManager::ShowItem(Item& item)
{
    // No window is needed, as the piece itself comes in front of the dark. Its cell still has to
    // be listed, or CanClick would refuse the tap. The piece must stand on a cell.
    Lift(item);
    highlightCells.push_back(*item.CurrentCell());
    guide->TapAt(item.CurrentCell()->GetFrozenPosition());
}

void TutorialManager::ShowGoals()
{
    const Rect goals = PlaceOfGoals();
    // The roundness is meant for a frame 4.48 wide. On a panel at half scale the width is 2.24 and
    // the roundness 0.85.
    const float roundness = GoalFrameRoundness * goals.width / (GoalFrame[1].x - GoalFrame[0].x);
    Object& window = TutorialCellDisplayer::Open(*guide, goals, {}, 0, roundness).GetObject();
    windows.push_back(window);
    // Attached to the panel, so that the window stays over the goals if the panel moves.
    Attached::To(TopPanel(), window);
}

void TutorialManager::PointAtGoals()
{
    ShowGoals();
    const Rect goals = PlaceOfGoals();
    Attached::To(TopPanel(), guide->PointAt({goals.Center().x, goals.y}, 0));
}

float TutorialManager::ShowBoosterHighlight(int index)
{
    BoosterManager& boosters = BoosterManager::Instance();
    boosters.Buttons.Lift(index);
    boosters.OnItemClicked = [self = Ref(this)] {
        BoosterManager::Instance().ButtonsLocked = true;  // a second tap would disarm it
        self->answered->Finish();                         // also before the words can be read
    };
    Object& button = boosters.Buttons.All[index].Control->GetObject();
    // The offset grows with the button: at a world scale of 0.5 the tip is 0.4 above its middle.
    // Half a turn makes the arrow point down.
    const Vec3 tip = button.Position() + Vec3(0, AboveButton * button.WorldScale().y);
    Attached::To(button, guide->PointAt(tip, 180));
    guide->KeepFree([button = Ref(button)] {
        const float scale = button->WorldScale().y;
        const Vec3 middle = button->Position();
        // Reaches from one scale below the middle to the tip, and 1.2 further for the arrow. At
        // scale 0.5 that is 0.5 below to 1.6 above, a height of 2.1.
        return Rect{middle.x - scale, middle.y - scale, 2 * scale, (1 + AboveButton) * scale + ArrowRoom};
    });
    // Turned back into rows of the board, the unit in which AskForTap takes its `y`.
    return GetObject().Parent()->LocalPoint(tip).y + AboveArrow;
}

}  // namespace game
