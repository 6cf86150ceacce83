// How a level is won and lost.
#include "engine/core/Clock.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/controllers/CollectorItemsController.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelEndRecord.h"
#include "game/board/level/LevelListener.h"
#include "game/board/watch/HintManager.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/animations/WinAnimation.h"
#include "game/playscreen/animations/WinCharsAnimation.h"
#include "game/playscreen/animations/WinLogoAnimation.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/panel/MorvexTopPanel.h"
#include "game/playscreen/panel/ScoreManager.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

constexpr int ExtraMovesForVideo = 3;
// Highest dialog number that ShowEgo asks for; later offers repeat that dialog.
constexpr int EgoOffers = 5;

void LogCancelled()
{
    LogManager::Debug(LogTags::Level, "Cancelling win animations!");
}

// Null when no dialog opened, and also when the one that opened is not a Content. Each caller
// tests the result before using it.
template <class Content>
Content* Show(const Template* dialog, ShowOptions options)
{
    return dynamic_cast<Content*>(DialogManager::Instance().ShowDialog(dialog, std::move(options)));
}

}  // namespace

// Marks the level as won and closes it to input, then leaves the finale to a routine on the
// Attempt.
void Level::Win()
{
    LevelWon = true;
    JellyItemManager.Disable();
    // Kept now because the finale uses up the remaining moves. SkipWinAnimations and the end
    // record need the number as it was at the win.
    MovesLeftBeforeWin = MovesLeft();
    LifeStatusHelper::Instance().IncreaseLife(false);
    FocusListener::ResetGamePlayCrash();
    LevelListeners.Tell(&ILevelListener::LevelWon, *this);
    BlockMoves();
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->DisableBottomPanel();
    if (HintManager* hints = HintManager::InstanceOrNull()) {
        hints->DisableHints();
        hints->StopSpecialItemMarks();
    }
    Attempt->StartRoutine(WaitForFallingItems());
}

// Lets the board come to rest, then chooses between the finale and the direct way to the win
// dialog. Each wait also ends on Cancelled, so that a level given up meanwhile reaches the check
// below instead of hanging.
Routine Level::WaitForFallingItems()
{
    co_await NextFrame{};
    co_await Until{[this] { return Cancelled || !winBlocks; }};
    co_await Until{[this] { return Cancelled || !FallManager::AreThereActiveAnimations(); }};
    if (!Cancelled) co_await Seconds{0.5};
    co_await Until{
        [this] { return Cancelled || CollectorItemsController::Instance().GetBlasters().WaitingToLaunchCount() == 0; }};
    if (Cancelled) {
        LogCancelled();
        co_return;
    }
    // The finale is worth playing if moves are left or a special is still on the board. With 0
    // moves and one rocket it plays; with 0 moves and no specials it is passed over.
    bool somethingToFire = MovesLeft() > 0;
    for (ItemType special : {ItemType::Bomb, ItemType::DiscoBall, ItemType::Rocket})
        somethingToFire |= ItemCounts[int(special)] > 0;
    LevelBuilder& builder = LevelBuilder::Instance();
    if (!somethingToFire) {
        ContinueWinAfterMovesLeft();
        co_return;
    }
    if (!builder.WinLogo) {
        StartWinAnimation();
        co_return;
    }
    DialogManager::Instance().ClearAll();
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull(); settings && settings->Showing()) settings->Hide();
    // The callbacks come later, when the attempt may be gone. They hold their own reference and
    // test it before they touch the level through this.
    Ref<game::Attempt> attempt = Attempt;
    builder.WinLogo->StartWinLogo(
        [this, attempt] {
            if (attempt) StartWinAnimation();
        },
        [this, attempt] {
            if (!attempt || !LevelBuilder::Instance().IsTapToSkipEnabled()) return;
            // Skipping is opened here and not at the win, so SkipWinAnimations does nothing until
            // the logo has made this call.
            CanBeSkipped = true;
            LevelBuilder::Instance().OfferTapToSkip(TapToSkipDelay);
        });
}

void Level::StartWinAnimation()
{
    // Asked again, since the player can quit while the logo plays.
    if (Cancelled) {
        LogCancelled();
        return;
    }
    WinAnimation& finale = Attempt->GetObject().Add<WinAnimation>();
    CurrentWinAnimation = finale;
    finale.StartMovesLeft(*this);
}

// Reached when there is nothing to fire. The dialog follows the characters' animation if the scene
// has one and otherwise comes at once.
void Level::ContinueWinAfterMovesLeft()
{
    LevelBuilder& builder = LevelBuilder::Instance();
    builder.FadeTapToSkipText();
    auto showDialog = [this, attempt = Attempt] {
        // Has to come first: Cancelled belongs to the level, which may be gone together with its
        // attempt.
        if (!attempt) return;
        if (Cancelled)
            LogCancelled();
        else
            ShowWinDialog();
    };
    if (builder.WinChars)
        builder.WinChars->StartWinChars(showDialog);
    else
        showDialog();
}

// Jumps from the logo or the finale straight to the win dialog.
void Level::SkipWinAnimations()
{
    if (!CanBeSkipped) return;
    LevelBuilder& builder = LevelBuilder::Instance();
    if (CurrentWinAnimation) {
        CurrentWinAnimation->SkipAnimations();
        if (builder.WinChars) builder.WinChars->SkipAnimation();
    } else {
        // The finale has not begun, so nothing has been paid for the moves yet. All of them are
        // paid in one sum: 4 moves left at the win bring 4 times SkipRocketScore.
        ScoreManager::RaiseSudden(MovesLeftBeforeWin * SkipRocketScore);
        if (builder.WinLogo) builder.WinLogo->SkipAnimation();
    }
    ShowWinDialog();
}

void Level::ShowWinDialog()
{
    // A skip and the end of the characters' animation can both arrive here. The first one sets
    // ended and the other returns, so there is one dialog and one stinger.
    if (std::exchange(ended, true)) return;
    const Template* dialog = LevelBuilder::LastLevel.IsClLevel ? DialogLibrary::CLWinDialog : DialogLibrary::WinDialog;
    if (auto* win = Show<IWinDialog>(dialog, {})) win->Win(*this);
    // Must precede the stinger, which it would otherwise cut off.
    AudioManager::ForceStopAll();
    AudioManager::PlayStinger(Stingers::StingerLevelComplete, false);
    LevelBuilder::Instance().FinishTapToSkip();
}

void Level::LostLevel()
{
    Clock::SetTimeScale(1);
    BlockMoves();
    Attempt->StartRoutine(ShowEgo());
}

// Offers more moves one second after the level ran out of them. Without a dialog to show, the
// level is lost at once, so the player is not left on a blocked board.
Routine Level::ShowEgo()
{
    co_await Seconds{1};
    AudioManager::PlayStinger(Stingers::StingerEndGameOfferIntro, false);
    ++EgoDialogIndex;
    // The dialog number stops at 5 while EgoDialogIndex goes on. The seventh offer shows
    // dialogs[4], yet SetLevel receives 7.
    int offer = std::min(EgoDialogIndex, EgoOffers);
    const auto& dialogs = DialogLibrary::EgoDialogs;
    // The list may be shorter than EgoOffers: with three dialogs the fourth offer finds null and
    // the level is lost.
    const Template* dialog = offer <= int(dialogs.size()) ? dialogs[offer - 1] : nullptr;
    auto* ego = dialog ? Show<IEgoDialog>(dialog, {.readFromPool = offer == 1, .showDarkBackground = false}) : nullptr;
    if (!ego) {
        LostLevelWithoutExtraMoves();
        co_return;
    }
    if (DialogLibrary* library = DialogLibrary::InstanceOrNull()) library->ShowDialogBackground(false, 0.5f, 0);
    ego->SetLevel(*this, EgoDialogIndex);
}

// Common end of a lost and a quit level; result tells the two apart in the record. The record is
// made after the LevelLost listeners have run, so it includes what they changed.
void Level::Lose(int result)
{
    LevelLost = true;
    LevelBuilder::LastLevel.Lost();
    SpecialPlacement::PreLevelItems.clear();
    FocusListener::ResetGamePlayCrash();
    LevelListeners.Tell(&ILevelListener::LevelLost, *this);
    LevelListeners.Tell(&ILevelListener::LevelEnded, LevelEndRecord::Of(*this, result));
}

void Level::Quit()
{
    // Set before the listeners are told, and it also releases the waits of a finale that is under
    // way.
    Cancelled = true;
    Lose(LevelEndRecord::Quit);
}

// Also the way out when no offer could be shown. The dialog waits for an open one, such as the
// offer just declined, to close.
void Level::LostLevelWithoutExtraMoves()
{
    Lose(LevelEndRecord::Lost);
    const Template* dialog =
        LevelBuilder::LastLevel.IsClLevel ? DialogLibrary::CLLostDialog : DialogLibrary::LostDialog;
    if (auto* lost = Show<ILostDialog>(dialog, {.showAfterActiveIsClosed = true})) lost->SetContent(*this, true);
}

void Level::ContinueLevelAfterDelay(float delay)
{
    Attempt->StartRoutine(ContinueAfter(delay, ExtraMoveCountABValue));
}

void Level::ContinueLevelAfterDelayEx(float delay)
{
    Attempt->StartRoutine(ContinueAfter(delay, ExtraMovesForVideo));
}

// Takes back what the end of the moves had blocked and hands out the extra moves.
Routine Level::ContinueAfter(float delay, int extraMoves)
{
    co_await Seconds{delay};
    endOfMoves.clear();  // the last move's block and the offer's
    lastGoalInFlight = {};
    // Has to grow before the panel reads MovesLeft(). With 20 moves allowed and all made, 3 extra
    // ones show as 3 left.
    MaximumMovesAllowed += extraMoves;
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->EnableBottomPanel();
    LevelBuilder& builder = LevelBuilder::Instance();
    if (builder.CurrentTopPanel) builder.CurrentTopPanel->UpdateMovesLeft(MovesLeft());
    if (HintManager* hints = HintManager::InstanceOrNull()) hints->EnableHints();
    builder.PopulateEgoItems();
}

}  // namespace game
