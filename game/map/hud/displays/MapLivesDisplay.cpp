/*
 * Shows either the time left of unlimited lives or the count of lives with the time to the next
 * one. A routine brings this up to date each second, and the end of a pause or of the lives dialog
 * does so at once. A tap opens that dialog if lives are missing.
 */
#include "game/map/hud/displays/MapLivesDisplay.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/map/MapManager.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/shell/screens/Screen.h"
#include "game/shell/texts/StringFormatUtils.h"

namespace game {

void MapLivesDisplay::FirstFrame()
{
    StartRoutine(UpdateEverySecond());
}

Routine MapLivesDisplay::UpdateEverySecond()
{
    for (;;) {
        UpdateLives();
        co_await Seconds{1};
    }
}

void MapLivesDisplay::Paused(bool paused)
{
    // The time shown is from before the pause, so it is renewed without waiting for the routine's
    // next turn.
    if (!paused) UpdateLives();
}

void MapLivesDisplay::UpdateLives()
{
    LifeStatusHelper& status = LifeStatusHelper::Instance();
    int unlimited = status.GetUnlimitedLifeTime();
    UnlimitedLifeImage->SetActive(unlimited > 0);
    LivesCount->GetObject().SetActive(unlimited <= 0);
    AddLivesButton->SetActive(unlimited <= 0);
    if (unlimited > 0) {
        LivesTimer->text = StringFormatUtils::FormatSeconds(unlimited, true);
        return;
    }
    LifeData lives = status.CurrentLifeData();
    // The text stays within zero and the maximum, and anything at or above the maximum reads as
    // full.
    int count = std::clamp(lives.LivesCount, 0, LifeStatusHelper::MaximumLifes);
    LivesCount->text = std::to_string(count);
    LivesTimer->text = count == LifeStatusHelper::MaximumLifes
                           ? Texts::Get("Full")
                           : StringFormatUtils::FormatSeconds(lives.TimeLeft, false);
}

void MapLivesDisplay::AddLifes()
{
    LifeStatusHelper& status = LifeStatusHelper::Instance();
    // One dialog at a time, and none while lives are unlimited. The flag is cleared in
    // LivesDialogClosed.
    if (hasOpenDialog || status.GetUnlimitedLifeTime() > 0) return;
    if (status.CurrentLifeData().LivesCount >= LifeStatusHelper::MaximumLifes) {
        MapManager::Instance().ShowErrorMessageAtPosition(Texts::Get("LifesFull"),
                                                          {0, AddLivesButton->Position().y - 2});
        return;
    }
    // Set before the dialog is made, so that its closing callback is sure to come later and clear
    // it.
    hasOpenDialog = true;
    OutOfLivesDialog::CreateAndShowOutOfLivesDialog("map", Call(*this, &MapLivesDisplay::LivesDialogClosed));
}

void MapLivesDisplay::LivesDialogClosed()
{
    if (CurrentMapCoinsDisplay) CurrentMapCoinsDisplay->Refresh();
    UpdateLives();
    hasOpenDialog = false;
}

}  // namespace game
