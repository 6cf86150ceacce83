/*
 * Shows the lives left and the time to the next one, and sells a refill for coins.
 * CreateAndShowOutOfLivesDialog stores the caller's callback in the dialog, a routine refreshes
 * the display each second until the lives are full, and Refill pays or notes that coins are
 * lacking. The callback waits until the dialog has closed, and after a failed payment until the
 * coin shop is done too.
 */
#include "game/playscreen/dialogs/OutOfLivesDialog.h"

#include "engine/files/Texts.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/dialogs/CoinShopDialog.h"
#include "game/playscreen/dialogs/Prices.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

// Minutes are not turned into hours: 125 seconds give "02:05" and 3600 give "60:00".
std::string FormatTimeLeft(int seconds)
{
    auto two = [](int number) { return (number < 10 ? "0" : "") + std::to_string(number); };
    return two(seconds / 60) + ":" + two(seconds % 60);
}

const Template OutOfLivesDialog::Prefab =
    DialogTemplate<OutOfLivesDialog>("OutOfLivesDialog", [](OutOfLivesDialog& dialog, DialogPage& page) {
        page.Title("OutOfLives", "red");
        page.CloseButton();
        Screen heart = page.Group({2.5f, 2.4f});
        heart.At(0, 0).Picture("dialogs/heart");
        dialog.LifeCountText = heart.At(0, 0.15f).Value("0", "banner", {1.4f, 1.1f});
        page.Text("NextLife", "body");
        dialog.TimeLeftText = page.Value("", "headline");
        auto& refill = page.Button("Refill", "wideGreen", Call(dialog, &OutOfLivesDialog::Refill));
        AddPrice(refill.GetObject(), Prices::Life.CostInCoins);
    });

void OutOfLivesDialog::CreateAndShowOutOfLivesDialog(std::string status, std::function<void()> closed)
{
    // Static, and set before the dialog is created; OnDialogClosed clears it.
    RefillStatus = std::move(status);
    auto* dialog = DialogManager::Instance().ShowDialog<OutOfLivesDialog>(Prefab);
    // When no dialog could be opened the callback runs at once, or the caller would wait for a
    // closing that never comes.
    if (dialog)
        dialog->ActionToPerformOnClose = std::move(closed);
    else
        closed();
}

void OutOfLivesDialog::FirstFrame()
{
    StartRoutine(UpdateLife());
}

Routine OutOfLivesDialog::UpdateLife()
{
    for (;;) {
        LifeData lives = LifeStatusHelper::Instance().CurrentLifeData();
        LifeCountText->text = std::to_string(std::max(0, lives.LivesCount));
        // Leaving the loop ends the routine; the count above is already written, so only the time
        // remains to be replaced.
        if (lives.LivesCount >= LifeStatusHelper::MaximumLifes) break;
        TimeLeftText->text = FormatTimeLeft(lives.TimeLeft);
        co_await Seconds{1};
    }
    TimeLeftText->text = Texts::Get("Full");
}

void OutOfLivesDialog::Refill()
{
    if (InventoryHelper::Instance().SpendItemIfPossible(InventoryItemType::Coins, Prices::Life.CostInCoins, true)) {
        AudioManager::Play(AudioTag::UiLifeFill, PlayMode::Frame);
        LifeStatusHelper::Instance().Refill();
    } else {
        // Only noted here, as the shop is opened once this dialog has closed.
        needsToBuyCoins = true;
    }
    Close();
}

void OutOfLivesDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // Taken out of the member first, so a second call finds nothing to run.
    auto closed = std::exchange(ActionToPerformOnClose, nullptr);
    RefillStatus.clear();
    // The shop is told how many coins are lacking: with a price of 900 and 300 in hand, 600. Its
    // answer is ignored, so the caller goes on either way.
    if (needsToBuyCoins)
        CoinShopDialog::Show({"Life", Prices::Life.CostInCoins - InventoryHelper::Instance().CachedCoin()},
                             [closed](bool) {
                                 if (closed) closed();
                             });
    else if (closed)
        closed();
}

}  // namespace game
