/*
 * Plays whole levels on the real engine, in virtual time. The constructor sets up engine-wide
 * state and opens a bare board scene; Play loads a level into it and advances frame by frame,
 * tapping when the board is at rest, until the level is over, stalls or is left. Random numbers,
 * clock and active level are global, so a process can have one player at a time. A game that ran
 * to its end is searched for leftovers, which are reported as its fault.
 */
#include "tools/playtest/AutoPlayer.h"

#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <filesystem>
#include <stdexcept>

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/files/Files.h"
#include "engine/host/FrameLoop.h"
#include "engine/scene/SceneManager.h"
#include "game/board/building/LevelLoader.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/ScoreManager.h"
#include "game/board/watch/HintManager.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/playscreen/GamePlayScene.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "tools/playtest/Planner.h"

namespace playtest {

using namespace game;

namespace {

// Game seconds per frame: Patience comes to 1800 frames, Glance to 15.
constexpr double Step = 1. / 30;
/// Seconds of game time in which something must come of a move.
constexpr double Patience = 60;
/// Seconds that even the quickest player takes between two taps: cubes that merge have done so, and what was above them
/// falls.
constexpr double Glance = 0.5;
/// Between two interruptions, on average.
constexpr int RestlessFrames = 1500;
constexpr const char* Scene = "Playtest";

void Frame()
{
    FrameLoop::Run(Step);
}

bool IsPlayersTurn()
{
    return FallManager::IsAtRest() && !TapListener::Instance()->IsBlocked() &&
           !LevelBuilder::ActiveLevel()->JellyItemManager.AreThereSpecialItemsInAction();
}

/// A special item is worth what it would clear, so that the greedy player also uses them.
int Worth(const MatchGroup& group)
{
    // A combo beats any group of up to 39 cubes. A single special item counts as six, so a group
    // of seven goes before it, and at six the earlier one in the list is taken.
    if (group.CanGenerateCombo) return 40;
    if (!group.ClickedCell->CurrentItem()->IsSpecialItem()) return group.Size;
    return 6;
}

// Null when nothing can be tapped, upon which Play just lets a frame pass. The two planning styles
// return before the list of groups is built; Careless asks for the other kind of tap in about half
// of its turns, by chance.
Cell* Choose(Level& level, Style style)
{
    if (style == Style::Faultless) return Planner(level).BestTap(false);
    if (style == Style::Careless) return Planner(level).BestTap(Random::Range(0, 2) == 0);
    const MorvexGrid& grid = *level.CurrentGrid;
    std::vector<MatchGroup> groups;
    grid.PopulateAllMatchesIntoList(groups);
    std::erase_if(groups, [](const MatchGroup& group) {
        Item* item = group.ClickedCell->CurrentItem();
        // Empty cells must go here, since the next line and Worth use the item unchecked.
        if (!item || group.ClickedCell->HasCellItem()) return true;
        return !group.CanMatchExplode && !item->IsSpecialItem();
    });
    if (groups.empty()) return nullptr;
    if (style == Style::Random) return groups[Random::Range(0, int(groups.size()))].ClickedCell;
    return std::ranges::max_element(groups, {}, Worth)->ClickedCell;
}

/// Null when things may fall everywhere.
Cell* FindClosedCell()
{
    const auto& cells = LevelBuilder::ActiveLevel()->CurrentGrid->WalkOnExistings();
    auto closed = std::ranges::find_if(cells, [](const Cell* cell) { return !cell->CanItemsFallInside(); });
    return closed == cells.end() ? nullptr : *closed;
}

int LargestGroup(const MorvexGrid& grid)
{
    std::vector<MatchGroup> groups;
    grid.PopulateAllMatchesIntoList(groups);
    int largest = 0;
    for (const MatchGroup& group : groups)
        largest = std::max(largest, group.Size);
    return largest;
}

/// Whatever still holds the board when all is over, or went on behind the end.
std::string FindLeak()
{
    auto level = [] { return LevelBuilder::ActiveLevel(); };  // one who has tried anew may get another one meanwhile
    // Up to eight seconds of game time, or 240 frames, to come to rest; what is still there
    // afterwards counts as a leak.
    for (double end = Clock::Time() + 8; (!level()->HasSettled() || FindClosedCell()) && Clock::Time() < end;)
        Frame();
    if (FallManager::AreThereFallingItems()) return "something still falls";
    if (FallManager::AreThereMechanicAnimations()) return "a mechanic still runs";
    if (FallManager::AreThereActiveAnimations()) return "a flight never landed";
    if (FallManager::AreFallsBlocked()) return "falls are still blocked";
    if (Cell* closed = FindClosedCell()) return "still closed to falls: " + closed->ToString();
    if (level()->IsActionDue()) return "a piece never acted";
    if (level()->IsLost() && level()->IsWon()) return "won after it was lost";
    return {};
}

/// In memory if possible: each won level is saved, and a disk takes its time for that.
std::filesystem::path FastestFolder()
{
    constexpr const char* Memory = "/dev/shm";
    return access(Memory, W_OK) == 0 ? Memory : std::filesystem::temp_directory_path();
}

}  // namespace

AutoPlayer::AutoPlayer() : home(FastestFolder() / "playtest-XXXXXX")
{
    // mkdtemp writes the real name over the X's, so home is a string that can be changed in place.
    // This comes first: if it fails, nothing of the engine has been altered yet, and the
    // destructor won't run.
    if (!mkdtemp(home.data())) throw std::runtime_error("no place for a home folder");
    Log::SetConsole(false);
    FrameLoop::Reset();
    Clock::UseVirtual(1704110400);
    Files::SetFolders(Files::DataFolder(), home);
    ParticlePool::ShowsEffects = false;
    HintManager::MarksWhileFalling = false;
    RegisterItems();
    LifeStatusHelper::Instance().AddUnlimitedLife(24 * 365);
    SceneManager::Register(Scene, [] { AddLevelRules(Object::Create("Board")); });
    OpenScene();
}

void AutoPlayer::OpenScene()
{
    LevelBuilder::CurrentLevelNo = 0;  // none until it is told
    SceneManager::Load(Scene);
    Frame();
    Frame();
}

AutoPlayer::~AutoPlayer()
{
    FrameLoop::Reset();
    Log::SetConsole(true);
    Files::DeleteFolder(home);
}

Game AutoPlayer::Play(const LevelMetaData& data, int number, Style style, unsigned seed, bool breaksOff)
{
    // Seeded before loading, so that whatever the loading draws at random depends on the seed too.
    Random::Seed(seed);
    LevelBuilder::CurrentLevelNo = number;
    LevelLoader::Given = data;
    LevelBuilder::Instance().PlayGivenLevel();
    while (!LevelBuilder::IsLevelDataLoaded)
        Frame();

    Game result;
    result.LargestAtStart = LargestGroup(*LevelBuilder::ActiveLevel()->CurrentGrid);
    Ref<Attempt> retried;  // until its board is gone
    double waitingSince = Clock::Time();
    for (Level* level = LevelBuilder::ActiveLevel(); !level->IsOver(); level = LevelBuilder::ActiveLevel()) {
        if (LeavesWhenWon && level->IsWon()) break;
        // breaksOff is asked first, so ordinary games draw no random number here. Otherwise one
        // frame in 1500 brings an interruption, about every 50 seconds: half of them leave with
        // the result as it stands, not won and without a fault, the others retry.
        if (breaksOff && !retried && Random::Range(0, RestlessFrames) == 0) {
            if (Random::Range(0, 2) == 0) {
                OpenScene();
                return result;
            }
            // While this is set, the loop runs frames without a tap or a second interruption.
            retried = level->Attempt;
            LevelBuilder::Instance().RetryLevel();
            waitingSince = Clock::Time();
        } else if (retried || level->IsWon() || level->MovesLeft() <= 0 || !IsPlayersTurn() ||
                   Clock::Time() - waitingSince < Glance) {
            Frame();
        } else if (Cell* cell = Choose(*level, style)) {
            // Judged before the tap, which changes the board that the Planner looks at.
            ++result.Taps, result.InVain += Planner(*level).IsInVain(cell);
            level->CurrentGrid->UserPerfomedTouchOnCell(cell);
            waitingSince = Clock::Time();
            Frame();
        } else {
            Frame();  // the board shuffles by itself
        }
        // Counted from the last tap or retry, so a finale has to end within this time too.
        if (Clock::Time() - waitingSince > Patience) {
            result.Fault = "nothing happens any more";
            break;
        }
    }
    Level& level = *LevelBuilder::ActiveLevel();
    result.Won = level.IsWon();
    result.MovesLeft = level.IsWon() ? level.MovesLeftBeforeWin() : level.MovesLeft();
    result.Score = ScoreManager::Score();
    for (const Goal& goal : level.Goals)
        result.GoalsLeft[goal.Type] = goal.Count;
    // With thresholds of 1000, 2000 and 3000, a score of 2500 gives two stars.
    for (int threshold : level.Stars)
        result.Stars += result.Score >= threshold;
    // A game left at its win hasn't come to rest, so it gets a new scene instead of the search for
    // leaks. A fault found earlier is kept, since FindLeak would overwrite it.
    if (LeavesWhenWon && result.Won)
        OpenScene();
    else if (result.Fault.empty())
        result.Fault = FindLeak();
    return result;
}

}  // namespace playtest
