/*
 * The steps that the map brings itself, from the consent question to the delivered purchase.
 * RegisterMapSteps makes one object of each and hands it to MapSteps; later a flow calls Process,
 * which checks whether its occasion has come, shows what it has to show and waits for its end. The
 * steps affect each other through the status they are given and through flags kept elsewhere, such
 * as EpisodeUnlocked, which one step reads and another takes.
 */
#include "game/map/steps/OwnSteps.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/BoosterUnlocks.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/OnceDataHelper.h"
#include "game/map/MapLinks.h"
#include "game/map/MapManager.h"
#include "game/map/dialogs/BoosterUnlockedDialog.h"
#include "game/map/dialogs/RateUsDialog.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/LevelButton.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/map/steps/StarFlight.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

/// What has flown into the chest is seen first.
Seconds AfterStars()
{
    return {MapManager::Instance().StarsCollected() ? 0.5 : 0};
}

int HighestLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon();
}

/// Asks for the player's consent to the use of data.
struct ConsentPopupAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        ConsentHelper& consent = ConsentHelper::Instance();
        if (!consent.ShouldShowConsentPopup()) {
            // Without a question to ask, the consent data goes out right here.
            consent.SendConsentData();
            co_return false;
        }
        co_await Seconds{0.5};
        consent.ShowConsentPopup();
        // ShowConsentPopup hands no dialog back, so the active one is awaited.
        co_return co_await UntilClosed(DialogManager::Instance().GetActiveDialog());
    }
};

/// Lives came back faster than time passed: the player is told, and begins with none.
struct LifeHackAnimation : MapAnimation {
    static void ResetLife()
    {
        // The lives are reset only after a restore; otherwise a warning is logged, and the dialog
        // and the event follow all the same.
        if (LifeHackHelper::IsRestored())
            LifeStatusHelper::Instance().ResetLifeAfterHack();
        else
            LogManager::Warning(LogTags::LifeStatusHelper, "Life hack detected but restore failed.");
    }
    RoutineFor<bool> Process(bool, bool) override
    {
        if (!LifeHackHelper::IsHacked()) co_return false;
        ResetLife();
        co_await UntilClosed(DialogManager::Instance().ShowDialog(DialogLibrary::LifeHackDialog));
        // Lives may have come in while the dialog was open, and the player is to begin with none.
        if (LifeStatusHelper::Instance().CurrentLifeData().LivesCount != 0) ResetLife();
        LifeHackHelper::SendEvent();
        co_return true;
    }
};

/// The stars of the last level fly into their chest.
struct StaticMapStarCollectAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        NewMapPage& page = *MapManager::Instance().NewMapContent;
        // Held as refs, because the routine waits below and the icons may be gone afterwards.
        Ref<MapDisplayController> icons = page.Icons;
        Ref<StarChestIcon> chest = icons->Find<StarChestIcon>();
        int levelStars = LevelBuilder::LastLevel.StarCount;
        // Without an available chest the count is 0 and no star flies, though the icons may still
        // play their own star animation.
        int count = chest && chest->IsAvailable() ? chest->TakeStarsToCome() : 0;
        bool isFirst = false, isFull = false;
        Run flight;
        if (count > 0) {
            // The check gets the count before the new stars: 5 in the chest with 3 of them new
            // asks with 2.
            isFirst = MapTutorials::ShouldDisplayStarChestStarTutorial(chest->StarCount() - count);
            isFull = MapTutorials::ShouldDisplayStarChestOpenTutorial(true, chest->StarCount() >= chest->StarsToOpen());
            // The flight runs as a routine of the page, so that the tutorial can be handed it and
            // darken the map while the stars still fly.
            flight = page.StartRoutine(FlyStars(chest, count, page.CurrentLevelButton().GetObject().Position()));
        }
        if (isFirst) {
            // Marked before the wait, so that it counts as done even if the routine ends early.
            MapTutorials::Complete(MapTutorials::KeyStarChestStartTutorial);
            std::string capacity = std::to_string(chest->StarsToOpen());
            // This way ends the step: a chest that is also full isn't pointed at a second time.
            co_return co_await PointAtIcon(
                {.Icon = chest, .Message = Texts::Get("starChestStartTutorial", {capacity}), .First = flight});
        }
        co_await flight;
        if (levelStars > 0 && icons) icons->PlayStarCollectAnimations(levelStars);
        // Only a full chest is pointed at, after its stars have landed, and without a message.
        co_return isFull&& co_await PointAtIcon({.Icon = chest});
    }
};

/// Presents the booster that came with the last win.
struct BoosterUnlockAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        // Static, so the stored marks are made on the first call and kept for later ones.
        static struct {
            InventoryItemType booster;
            StoredOnce<bool> isPresented;
        } unlocks[] = {{InventoryItemType::Hammer, StoredOnce<bool>(OnceDataHelper::KeyHammerUnlocked)},
                       {InventoryItemType::BoxingGlove, StoredOnce<bool>(OnceDataHelper::KeyBoxingGloveUnlocked)},
                       {InventoryItemType::Anvil, StoredOnce<bool>(OnceDataHelper::KeyAnvilUnlocked)},
                       {InventoryItemType::Dice, StoredOnce<bool>(OnceDataHelper::KeyShuffle)}};
        for (auto& [booster, isPresented] : unlocks) {
            // A booster that first appears in level 10 is presented when 9 is the highest level
            // won, if it wasn't before and the player has at least one. Once level 10 is won it is
            // passed over.
            if (FirstLevelWith(booster) != HighestLevel() + 1 || isPresented ||
                InventoryHelper::Instance().GetItemAmount(booster) <= 0)
                continue;
            co_await AfterStars();
            auto* dialog = DialogManager::Instance().ShowDialog<BoosterUnlockedDialog>(
                BoosterUnlockedDialog::Prefab, {.showAfterActiveIsClosed = true});
            // The dialog must know its booster before the wait, which lasts until it has closed.
            dialog->SetResourceItem(booster);
            co_await UntilClosed(dialog);
            // Marked after the dialog has closed: if the routine ends before that, the booster
            // isn't counted as presented.
            isPresented = true;
            // At most one booster is presented in a pass.
            co_return true;
        }
        co_return false;
    }
};

/// The system's own prompt when there is one, else ours.
RoutineFor<bool> AskToRate(int level)
{
    if (!RateUsDialog::ShouldDisplayRateUsForLevel(level)) co_return false;
    // Noted before either prompt comes up, so the level counts as asked whichever one follows.
    RateUsDialog::RateUsDisplayedForLevel(level);
    // The system's prompt is no Dialog that could be awaited, so the flow goes on at once.
    if (MorvexNativeTools::Instance().ShowNativeReviewPopup()) co_return true;
    co_await AfterStars();
    co_return co_await UntilClosed(
        DialogManager::Instance().ShowDialog(RateUsDialog::Prefab, {.showAfterActiveIsClosed = true}));
}

struct RateUsDialogAnimation : MapAnimation {
    RoutineFor<bool> Process(bool status, bool) override
    {
        if (status) co_return true;  // one dialog is enough
        // When all levels are won, the question is asked for the last but one: of 100 levels, for
        // 99.
        co_return co_await AskToRate(std::min(MapManager::TOTAL_LEVEL_COUNT - 1, HighestLevel()));
    }
};

/// The level button moves on to the next level.
struct LevelUnlockedAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool shouldWaitForNextProcess) override
    {
        MapManager& map = MapManager::Instance();
        // With a new episode the button stays where it is, as EpisodeUnlockedAnimation has its own
        // way to go on.
        if (!NewMapPage::IsNextLevelNew() || map.EpisodeUnlocked) co_return false;
        map.NewMapContent->CurrentLevelButton().PlayButtonAnimation();
        // The longer wait leaves time for the button before something else comes up. The step
        // gives true though no dialog was shown, so the next one sees a status of true.
        co_await Seconds{shouldWaitForNextProcess || MapLinks::HasLevelChest() ? 1.8 : 0.85};
        co_return true;
    }
};

/// The land of the new episode takes the place of the old one.
struct EpisodeUnlockedAnimation : MapAnimation {
    // Only looks at the flag, which must stay set until Process takes it.
    bool WillProcess() override { return MapManager::Instance().EpisodeUnlocked; }
    RoutineFor<bool> Process(bool, bool) override
    {
        MapManager& map = MapManager::Instance();
        // Taking the flag shows each unlocked episode once. LevelUnlockedAnimation reads it too,
        // and wouldn't hold back its button if it ran after this.
        if (!std::exchange(map.EpisodeUnlocked, false)) co_return false;
        co_await AfterStars();
        co_await UntilClosed(
            DialogManager::Instance().ShowDialog(DialogLibrary::EpisodeUnlockedDialog, {.showDarkBackground = false}));
        co_return true;
    }
};

/// The player has won all there is: more comes with a newer version, or later. Once a run.
RoutineFor<bool> TellOfMoreLevels(int beforeServersLast)
{
    // Set before the dialog opens, so a second call in the same run ends here, whichever step
    // makes it.
    if (std::exchange<bool>(MapManager::DidShowMoreLevelsPopup, true)) co_return false;
    // With 100 handed in and a server that knows 120 levels, the player is told of the newer
    // version; with 100 on the server, that more will come.
    bool newerVersionHasThem = beforeServersLast < ServerInfoDataHelper::Instance().MaxLevel();
    co_return co_await UntilClosed(DialogManager::Instance().ShowDialog(
        newerVersionHasThem ? DialogLibrary::NewLevelsDialog : DialogLibrary::MoreLevelsDialog));
}

struct MoreLevelsDialogAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        // The dialog gives way to an open league and to news about signing in, and doesn't use up
        // its one showing then.
        if (HighestLevel() < MapManager::TOTAL_LEVEL_COUNT || !MapLinks::IsLeagueClosed() || MapLinks::HasSignInNews())
            co_return false;
        co_return co_await TellOfMoreLevels(HighestLevel());
    }
};

/// On the first map of a run.
struct InitialDialogsAnimation : MapAnimation {
    RoutineFor<bool> Process(bool status, bool) override
    {
        // Anything shown just before is enough for the first map.
        if (status || !MapLinks::IsLeagueClosed()) co_return false;
        int next = HighestLevel() + 1;
        // The flag is asked here as well, so that after the popup the step goes on to the rating
        // instead of ending.
        if (next > MapManager::TOTAL_LEVEL_COUNT && !MapManager::DidShowMoreLevelsPopup)
            co_return co_await TellOfMoreLevels(next);
        co_return co_await AskToRate(next - 1);
    }
};

/// A purchase was delivered while no shop waited for it.
struct PurchaseRetrySuccessAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        if (!MapLinks::RetryAppliedWithoutAnyAction) co_return false;
        // Cleared before the dialog opens, so that one delivery is told of once.
        MapLinks::RetryAppliedWithoutAnyAction.Clear();
        co_return co_await UntilClosed(
            DialogManager::Instance().ShowDialog(DialogLibrary::PurchaseRetryCompletedDialog));
    }
};

template <class Step>
void Add(MapStep place)
{
    // One object for each type of step, alive until the program ends, as MapSteps keeps nothing
    // but its address.
    static Step step;
    MapSteps::Set(place, step);
}

}  // namespace

// The order of these calls doesn't matter: the flows follow the order of MapStep.
void RegisterMapSteps()
{
    Add<ConsentPopupAnimation>(MapStep::ConsentPopup);
    Add<LifeHackAnimation>(MapStep::LifeHack);
    Add<StaticMapStarCollectAnimation>(MapStep::StarCollect);
    Add<BoosterUnlockAnimation>(MapStep::BoosterUnlock);
    Add<RateUsDialogAnimation>(MapStep::RateUsDialog);
    Add<LevelUnlockedAnimation>(MapStep::LevelUnlocked);
    Add<EpisodeUnlockedAnimation>(MapStep::EpisodeUnlocked);
    Add<MoreLevelsDialogAnimation>(MapStep::MoreLevelsDialog);
    Add<InitialDialogsAnimation>(MapStep::InitialDialogs);
    Add<PurchaseRetrySuccessAnimation>(MapStep::PurchaseRetrySuccess);
}

}  // namespace game
