#include "game/board/building/LevelSetup.h"

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/boosters/BoosterTapListener.h"
#include "game/board/building/BoardBuilder.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/controllers/BubbleController.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/controllers/FireworksController.h"
#include "game/board/controllers/ItemGeneratorController.h"
#include "game/board/controllers/UfoController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/input/TapListener.h"
#include "game/board/level/LevelLinks.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelTries.h"
#include "game/board/watch/HintManager.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/ScoreManager.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/playscreen/tutorials/TutorialManager.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

void LevelSetup::SceneReloadedSetups()
{
    builder.musicStarted = builder.skipped = false;
    FocusListener::SetGamePlayCrash();
    LevelBuilder::DidUseLife = LifeStatusHelper::Instance().UseLife();
    LevelBuilder::GameplayUserId = UserIdHelper::Instance().UserId();
    LevelListeners.Tell(&ILevelListener::LevelStarting);

    ClearOldBoard();
    CreateLevel();
    Level& level = *builder.CurrentLevel;
    if (MorvexTopPanel* panel = builder.CurrentTopPanel.Get()) {
        panel->SceneReloadedSetups(level);
        panel->InitStars(level.Stars);
    }
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull()) boosters->Reset();
    if (TapListener* taps = TapListener::Instance()) taps->ResetCount(level.CurrentGrid.get());
    if (BoosterTapListener* taps = BoosterTapListener::Instance()) {
        taps->ResetCount(level.CurrentGrid.get());
        taps->GetObject().SetActive(false);
    }
    HintManager::Instance().SceneReloadedSetups();
    FallManager::Instance().SceneReloadedSetups(level);
    ScoreManager::Instance().SceneReloadedSetups(level);
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->EnableBottomPanel();
    ShowGoals();
    LevelListeners.Tell(&ILevelListener::LevelStarted, level);
}

void LevelSetup::LeaveBoard()
{
    if (HintManager* hints = HintManager::InstanceOrNull()) hints->DisableHints();
    BubbleController::Instance().Reset();
    ItemGeneratorController::Instance().Reset();
    CollectorItemsController::Instance().Reset();
}

void LevelSetup::ClearOldBoard()
{
    LeaveBoard();
    FireworksController::ResetSelf();
    UfoController::ResetSelf();
    FallManager::Instance().Forget();
    for (AbstractTapListener* taps : {static_cast<AbstractTapListener*>(TapListener::Instance()),
                                      static_cast<AbstractTapListener*>(BoosterTapListener::Instance())})
        if (taps) taps->ResetCount(nullptr);

    // First what acts on the board, then the pieces: nothing of the old attempt ever touches the new one.
    if (builder.CurrentLevel) builder.CurrentLevel->Attempt->GetObject().EndActivity();
    ObjectPool::RecycleAll(GenericCollectItem());
    ItemResourcesManager::RecycleAll();

    Ref<Object> oldContainer = builder.CellContainer;
    Object& container = Object::Create("CellContainer", oldContainer->Parent());
    container.SetLocalPosition(oldContainer->LocalPosition());
    Object& items = Object::Create("ItemContainer", &container);
    if (builder.ItemContainer) KeepPooledPieces(items);
    builder.CellContainer = container;
    builder.ItemContainer = items;
    oldContainer->DestroyNow();
    builder.CurrentLevel.reset();
}

void LevelSetup::KeepPooledPieces(Object& newContainer)
{
    for (Object* piece : std::vector<Object*>(builder.ItemContainer->Children())) {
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
    LevelBuilder::LastLevel.IsClLevel |= LevelLinks::IsInChampionsLeague();
    int moves = data.MoveCount + (LevelBuilder::LastLevel.IsClLevel ? LevelLinks::ChampionsLeagueMoves() : 0) +
                LevelTries::LevelMoveABCount();
    LogManager::Debug(LogTags::LevelBuilder, "Starting LevelName:{0} LevelNo:{1} MoveCount:{2} CL:{3}", data.Name,
                      LevelBuilder::CurrentLevelNo, moves, LevelBuilder::LastLevel.IsClLevel);

    static int attempts = 0;
    builder.CurrentLevel = std::make_unique<Level>();
    Level& level = *builder.CurrentLevel;
    level.LevelNo = LevelBuilder::CurrentLevelNo;
    level.Name = data.Name;
    level.GameId = Format("{0}-{1}-{2}", UserIdHelper::Instance().DeviceId(), int64_t(Clock::Utc()), ++attempts);
    level.MaximumMovesAllowed = moves;
    level.LevelMoves = data.MoveCount;
    level.Stars.assign(data.Stars.begin(), data.Stars.end());
    level.HasWonBefore = LevelHelper::Instance().GetLevelEntity(level.LevelNo).Score > 0;
    level.Attempt = builder.CellContainer->Add<Attempt>();

    BoardBuilder board(data, level, *builder.CellContainer);
    board.Build();
    if (!BoardBuilder::AreThereAvailableMatches(*level.CurrentGrid)) {
        LogManager::Debug(LogTags::LevelBuilder, "!! There is no match at the grid. Trying to create one");
        board.TryCreateAMatch();
    }
}

void LevelSetup::ShowGoals()
{
    Dialog* dialog =
        DialogManager::Instance().ShowDialog(DialogLibrary::GoalsBannerDialog, {.showLighterBackground = true});
    auto* banner = dynamic_cast<IGoalsBanner*>(dialog);
    if (!banner) {
        StartPlay();
        return;
    }
    builder.CurrentLevel->Attempt->StartRoutine(builder.PlayIntroMusic());
    banner->PrepareGoals(*builder.CurrentLevel, [this, attempt = builder.CurrentLevel->Attempt] {
        if (attempt) StartPlay();
    });
}

void LevelSetup::StartPlay()
{
    builder.PlayMusic();
    if (!builder.isTrial && builder.CurrentTopPanel) TutorialManager::StartIfDue();
    SpecialPlacement::PopulateSelectedPreLevelItems(*builder.CurrentLevel, {}, TutorialManager::TutorialActive);
}

}  // namespace game
