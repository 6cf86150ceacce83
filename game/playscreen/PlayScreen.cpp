/*
 * Shows what surrounds the play of a level: goals and music at the start, offers of more moves,
 * the finale, and the dialog for a win or a loss. SceneReloadedSetups comes first for every level,
 * as the other methods rely on the `level` it sets. A win goes from ShowWinLogo through ShowWin
 * and Celebrate to ShowWinDialog, and a tap shortens this way by setting `skipped`. `ahead` holds
 * one dialog that is read in before it is needed.
 */
#include "game/playscreen/PlayScreen.h"

#include "engine/tween/Tween.h"
#include "game/board/level/LevelBuilder.h"
#include "game/playscreen/animations/finale/WinCharsAnimation.h"
#include "game/playscreen/animations/finale/WinLogoAnimation.h"
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/playscreen/panel/SettingsPanel.h"
#include "game/playscreen/panel/top/MorvexTopPanel.h"
#include "game/playscreen/tutorials/LevelTutorials.h"
#include "game/shell/GameLinks.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

constexpr int TapToSkipHints = 30;
constexpr int FirstSkippableLevel = 3;
constexpr int EgoOffers = 5;

// Null if no dialog came or if it lacks the asked interface, so callers have to test the result.
template <class Content>
Content* Show(const Template* dialog, ShowOptions options)
{
    return dynamic_cast<Content*>(DialogManager::Instance().ShowDialog(dialog, std::move(options)));
}

}  // namespace

void PlayScreen::SceneReloadedSetups(Level& newLevel)
{
    level = &newLevel;
    // Stops what is left of the last attempt before the flags are reset; a waiting PlayIntroMusic
    // could otherwise start the song of the new one too early.
    StopRoutines();
    musicStarted = skipped = false;
    Dim(0);
    newLevel.PlayBlocked.Listen(*this, [this](bool blocked) {
        if (blocked && level->IsWon()) Sprites::AreReady(WinLogo->GetObject());  // read until it comes
    });
}

Routine PlayScreen::ShowGoals()
{
    if (auto* banner = Show<IGoalsBanner>(DialogLibrary::GoalsBannerDialog, {.showLighterBackground = true})) {
        // Runs beside the banner. Whichever comes first, the end of this wait or the closing of
        // the banner, starts the music.
        intro = StartRoutine(PlayIntroMusic());
        Question<bool> closed;
        banner->PrepareGoals(*level, [answer = closed.Answerer()] { answer(true); });
        co_await closed;
    }
    PlayMusic();
    if (!level->IsTrial) TutorialManager::StartIfDue();
}

std::vector<Cell*> PlayScreen::CellsOfLesson() const
{
    const LevelTutorial* lesson = level->IsTrial ? nullptr : LevelTutorial::Find(level->LevelNo);
    return lesson ? lesson->LitCells(*level->CurrentGrid) : std::vector<Cell*>();
}

Routine PlayScreen::PlayIntroMusic()
{
    co_await Seconds{0.92 + 2.95};
    PlayMusic();
}

void PlayScreen::PlayMusic()
{
    // Later calls do nothing until SceneReloadedSetups clears the flag, so the song counter goes
    // up once per level.
    if (std::exchange(musicStarted, true)) return;
    AudioManager::IncreaseSongCounter();
    AudioManager::PlaySong();
}

Routine PlayScreen::ShowWinLogo()
{
    DialogManager::Instance().ClearAll();
    if (SettingsPanel* settings = SettingsPanel::InstanceOrNull()) settings->Hide();
    // Started before the waits below, so skipping is offered even while the logo's pictures are
    // still being read.
    if (IsTapToSkipEnabled()) skipOffer = StartRoutine(OfferTapToSkip());
    co_await Until{[this] { return Sprites::AreReady(WinLogo->GetObject()); }};
    WinChars->GetObject().GetOrAdd<PicturesAtHand>();  // read until they come
    ReadAhead(DialogLibrary::WinDialog);
    co_await WinLogo->StartWinLogo();
}

Vec3 PlayScreen::MovesPlace() const
{
    return TopPanel->MovesLeftText->GetObject().Position();
}

bool PlayScreen::IsTapToSkipEnabled() const
{
    return LevelBuilder::CurrentLevelNo >= FirstSkippableLevel;
}

Routine PlayScreen::OfferTapToSkip()
{
    // Only the hint is limited, to the first 30 times; the tap area is enabled after the delay in
    // any case.
    if (GameLinks::TapToSkipCount < TapToSkipHints) {
        GameLinks::TapToSkipCount = GameLinks::TapToSkipCount + 1;
        Object& text = TapToSkipText->GetObject();
        text.SetActive(true);
        TapToSkipText->color = White.WithAlpha(0);
        Tween::Fade(*TapToSkipText, 1, 0.5f);
        text.SetLocalScale(1);
        // Loops without end, until ShowWinDialog kills it.
        Tween::Scale(text, 1.1f, 0.8f).SetEase(Ease::OutSine).SetLoops(-1, Loop::BackAndForth);
    }
    co_await Seconds{TapToSkipDelay};
    TapToSkipCollider->SetEnabled(true);
}

void PlayScreen::TapToSkip()
{
    // Counts once. During the celebration the dialog opens straight away; before it, the level
    // cuts its own animations short, and ShowWin then finds `skipped` set and leaves the
    // celebration out.
    if (std::exchange(skipped, true)) return;
    if (celebration.IsRunning())
        ShowWinDialog(level->Result());
    else
        level->SkipWinAnimations();
}

void PlayScreen::Quit()
{
    if (Level* active = LevelBuilder::ActiveLevel(); active && active->IsWon()) active->EndFinale();
}

void PlayScreen::ShowWin(const LevelResult& result)
{
    if (skipped)
        ShowWinDialog(result);
    else
        celebration = StartRoutine(Celebrate(result));
}

// Takes the result by value, since the routine lives on after the reference given to ShowWin may
// have ended.
Routine PlayScreen::Celebrate(LevelResult result)
{
    // It can be skipped as well, but nothing says so any more.
    Tween::Fade(*TapToSkipText, 0, 0.5f).SetDelay(1).OnComplete([text = TapToSkipText] {
        if (text) text->GetObject().SetActive(false);
    });
    if (!ahead) ReadAhead(DialogLibrary::WinDialog);  // there was nothing to fire
    co_await WinChars->StartWinChars();
    ShowWinDialog(result);
}

void PlayScreen::ShowWinDialog(LevelResult result)
{
    celebration.Stop();
    // Has to be stopped before the area is disabled below; its delay could otherwise run out later
    // and enable the area again under the dialog.
    skipOffer.Stop();
    WinLogo->SkipAnimation();
    if (skipped) WinChars->SkipAnimation();
    TapToSkipCollider->SetEnabled(false);
    Tween::KillAll(*TapToSkipText);
    // The fade runs on the text and the pulsing on its object, so both have to be killed.
    Tween::KillAll(TapToSkipText->GetObject());
    TapToSkipText->GetObject().SetActive(false);
    AudioManager::ForceStopAll();
    auto fill = [&](Dialog& dialog) {
        if (auto* win = dynamic_cast<IWinDialog*>(&dialog)) win->Win(*level, result);
    };
    DialogManager::Instance().ShowDialog(result.IsClLevel ? DialogLibrary::CLWinDialog : DialogLibrary::WinDialog,
                                         {.runBeforePlayIn = fill});
}

void PlayScreen::ShowOutOfMoves()
{
    Dim(0.5f);
    ReadAhead(DialogLibrary::EgoDialogs.empty() ? nullptr : DialogLibrary::EgoDialogs.front());
}

// Keeps at most one dialog: the former one is destroyed first, and null merely clears. The copy is
// there to get its pictures read; the dialog shown later is opened from the template.
void PlayScreen::ReadAhead(const Template* dialog)
{
    if (ahead) ahead->Destroy();
    ahead = nullptr;
    if (dialog) ahead = dialog->Instantiate(&GetObject(), {}, false);
    GetObject().GetOrAdd<PicturesAtHand>();
}

void PlayScreen::Dim(float alpha)
{
    // An earlier fade would otherwise pull at the same alpha.
    Tween::KillAll(*Shade);
    Shade->SetEnabled(true);
    Tween::Fade(*Shade, alpha, 0.5f).OnComplete([shade = Shade, alpha] { shade->SetEnabled(alpha > 0); });
}

// Offers count from 1, and those beyond the fifth reuse the fifth dialog: offer 7 gives kind 5 and
// dialogs[4], while SetLevel still gets 7. False means that no offer is on the screen.
bool PlayScreen::OfferMoves(int offer)
{
    Dim(0);
    AudioManager::PlayStinger(Stingers::StingerEndGameOfferIntro, false);
    const auto& dialogs = DialogLibrary::EgoDialogs;
    int kind = std::min(offer, EgoOffers);
    if (kind > int(dialogs.size())) return false;
    auto* ego = Show<IEgoDialog>(dialogs[kind - 1], {.readFromPool = kind == 1, .showDarkBackground = false});
    if (!ego) return false;
    DialogLibrary::Instance().ShowDialogBackground(false, 0.5f, 0);
    ego->SetLevel(*level, offer);
    // The copy from ShowOutOfMoves is let go only now that the real dialog is up.
    ReadAhead(nullptr);
    return true;
}

void PlayScreen::ShowLoss()
{
    // Runs only when the dialog is about to come in, which may be later, as it waits for the
    // active one to close.
    auto fill = [this](Dialog& dialog) {
        if (auto* lost = dynamic_cast<ILostDialog*>(&dialog)) lost->SetContent(*level, true);
    };
    DialogManager::Instance().ShowDialog(
        LevelBuilder::LastLevel.IsClLevel ? DialogLibrary::CLLostDialog : DialogLibrary::LostDialog,
        {.showAfterActiveIsClosed = true, .runBeforePlayIn = fill});
}

void PlayScreen::Leave()
{
    StopRoutines();
    MorvexSceneManager::Load(LevelLoaderController::IsLevelTest() ? Scenes::LevelLoader : Scenes::Map);
}

}  // namespace game
