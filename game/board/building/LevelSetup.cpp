/*
 * Takes the scene from whatever attempt came before to a running new one. A life is used and the
 * listeners are warned, the old board is cleared, a level is built from the loaded data, and only
 * after it has started are the listeners told so. The clearing keeps the pooled pieces: they move
 * to a new container before the old one is destroyed with everything left in it. The shared state
 * is in the LevelBuilder, whose containers and current level are replaced here.
 */
#include "game/board/building/LevelSetup.h"

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "game/board/building/BoardBuilder.h"
#include "game/board/building/LevelTries.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/core/PerStart.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/lifecycle/SlowCheckTime.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

void LevelSetup::SceneReloadedSetups()
{
    SlowCheckTime::StartAnew();
    // Cleared first, so that the answer from the last attempt is not still standing while the
    // crash mark is set; the real answer follows from UseLife.
    LevelBuilder::DidUseLife = false;
    FocusListener::SetGamePlayCrash();
    LevelBuilder::DidUseLife = LifeStatusHelper::Instance().UseLife();
    LevelBuilder::GameplayUserId = UserIdHelper::Instance().UserId();
    // Listeners hear this while the old board, if there is one, still exists.
    LevelListeners.Tell(&ILevelListener::LevelStarting);

    ClearOldBoard();
    CreateLevel();
    Level& level = *builder.CurrentLevel;
    builder.LevelBuilt(level);
    level.Start();
    LevelListeners.Tell(&ILevelListener::LevelStarted, level);
}

void LevelSetup::ClearOldBoard()
{
    // First what acts on the board, then the pieces: nothing of the old attempt ever touches the new one.
    if (builder.CurrentLevel) builder.CurrentLevel->Attempt->GetObject().EndActivity();
    ItemResourcesManager::RecycleAll();

    // Held separately, because builder.CellContainer is pointed at the new container before the
    // old one is destroyed. The new one takes over its parent and position.
    Ref<Object> oldContainer = builder.CellContainer;
    Object& container = Object::Create("CellContainer", oldContainer->Parent());
    container.SetLocalPosition(oldContainer->LocalPosition());
    Object& items = Object::Create("ItemContainer", &container);
    // On the first start there is no item container yet and so nothing to keep.
    if (builder.ItemContainer) KeepPooledPieces(items);
    builder.CellContainer = container;
    builder.ItemContainer = items;
    oldContainer->DestroyNow();
    // The level goes after the objects of its board, so the grid it owns outlives the destruction
    // of the cells.
    builder.CurrentLevel.reset();
}

void LevelSetup::KeepPooledPieces(Object& newContainer)
{
    // Walks over a copy, since SetParent changes the list of children.
    for (Object* piece : std::vector<Object*>(builder.ItemContainer->Children())) {
        // Pieces that are still active stay behind and are destroyed with the old container.
        if (piece->IsActiveSelf()) continue;
        piece->SetParent(&newContainer, false);
        Item* item = piece->Get<Item>();
        if (!item) continue;
        // The pool took back those that were still on the board without asking them.
        if (!item->ReCycled) Guarded("removal of an old piece", [item] { item->OnBeforeRemove(); });
        item->OnBeforeNewLevel();
    }
}

void LevelSetup::CreateLevel()
{
    const LevelMetaData& data = builder.levelData;
    // The flag is only ever added to here: once set for this level, it stays set on a retry even
    // if the league no longer reports it.
    LevelBuilder::LastLevel.IsClLevel |= LevelLinks::IsInChampionsLeague();
    // With 25 moves in the file, 2 for the league and 5 for many tries, the attempt starts with
    // 32, while LevelMoves below keeps the file's 25.
    int moves = data.MoveCount + (LevelBuilder::LastLevel.IsClLevel ? LevelLinks::ChampionsLeagueMoves() : 0) +
                LevelTries::LevelMoveABCount();
    LogManager::Debug(LogTags::LevelBuilder, "Starting LevelName:{0} LevelNo:{1} MoveCount:{2} CL:{3}", data.Name,
                      LevelBuilder::CurrentLevelNo, moves, LevelBuilder::LastLevel.IsClLevel);

    static PerStart<int> attempts = 0;
    builder.CurrentLevel = std::make_unique<Level>();
    Level& level = *builder.CurrentLevel;
    level.LevelNo = LevelBuilder::CurrentLevelNo;
    level.Name = data.Name;
    // The counter outlives the single attempt and keeps two ids apart that get the same clock
    // value on one device.
    level.GameId = Format("{0}-{1}-{2}", UserIdHelper::Instance().DeviceId(), int64_t(Clock::Utc()), ++attempts);
    level.MaximumMovesAllowed = moves;
    level.LevelMoves = data.MoveCount;
    level.MovesGiven = moves;
    level.IsTrial = builder.isTrial;
    level.Stars.assign(data.Stars.begin(), data.Stars.end());
    // Belongs to the cell container, so it goes away together with the board it serves.
    level.Attempt = builder.CellContainer->Add<Attempt>();

    BoardBuilder board(data, level, *builder.CellContainer);
    board.Build();
    // Checked once, after the build. If no neighbour can be changed, the level starts with the
    // board as it is.
    if (!BoardBuilder::AreThereAvailableMatches(*level.CurrentGrid)) {
        LogManager::Debug(LogTags::LevelBuilder, "!! There is no match at the grid. Trying to create one");
        board.TryCreateAMatch();
    }
    // Comes last, so that the falls are set up on the final pieces.
    FallManager::Instance().SceneReloadedSetups(level);
}

}  // namespace game
