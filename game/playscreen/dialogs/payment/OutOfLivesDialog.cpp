/*
 * Shows the lives and the time to the next one, and sells a refill. A routine renews the display
 * each second until the lives are full. The refill button only notes the wish; once the dialog is
 * closed, SellRefill takes the payment and opens the dialog again if it fails. RefillStatus is set
 * while the dialog is open or a payment is under way, and cleared in between.
 */
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"

#include "engine/files/Texts.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/tasks/Task.h"
#include "game/playscreen/dialogs/payment/Payment.h"
#include "game/playscreen/dialogs/payment/PriceButton.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/shell/texts/StringFormatUtils.h"
#include "game/shop/catalogue/SalesData.h"

namespace game {

namespace {

/// A refill that is not paid yet.
struct WantedRefill {
    // Sets the status for as long as the object lives; the destructor clears it however the scope
    // is left.
    explicit WantedRefill(const std::string& status) { OutOfLivesDialog::RefillStatus = status; }
    ~WantedRefill() { OutOfLivesDialog::RefillStatus.clear(); }
};

// Asked when the button is pressed and again by Pay after a visit to the shop, as lives can return
// in between.
bool AreLivesMissing()
{
    return LifeStatusHelper::Instance().CurrentLifeData().LivesCount < LifeStatusHelper::MaximumLifes;
}

}  // namespace

const Template OutOfLivesDialog::Prefab =
    DialogTemplate<OutOfLivesDialog>("OutOfLivesDialog", [](OutOfLivesDialog& dialog, DialogPage& page) {
        dialog.TitleText = page.Title("OutOfLives", "red");
        dialog.Heart = page.HeaderPicture("dialogs/heart_empty");
        Screen heart = page.On(dialog.Heart->GetObject());
        heart.At(1, -0.55f).Picture("ui/round_blue", {1.05f, 1.12f});
        dialog.LifeCountText = heart.At(1, -0.52f).Value("0", "title", {0.9f, 0.8f});
        page.CloseButton();
        page.Text("NextLife", "headline");
        Screen time = page.Row(0.15f);
        time.Picture("ui/icon_clock", {0.8f, 0.8f});
        dialog.TimeLeftText = time.Value("", "time", {2, 0.8f});
        PriceButton refill = PriceButton::Add(page, "Refill", "Refill", 4.6f, Call(dialog, &OutOfLivesDialog::Refill));
        refill.Price.text = std::to_string(SalesData::Instance().Life.CostInCoins);
        // The button needs both a set action and the map scene. AskFriends calls the action
        // without a test and relies on this.
        if (AskFriendsAction && MorvexSceneManager::CurrentScene() == Scenes::Map)
            page.Button("AskFriends", "blue", Call(dialog, &OutOfLivesDialog::AskFriends));
    });

void OutOfLivesDialog::CreateAndShowOutOfLivesDialog(std::string status, std::function<void()> closed)
{
    // Set before the dialog is made, so it is already there while the template builds.
    RefillStatus = std::move(status);
    auto* dialog = DialogManager::Instance().ShowDialog<OutOfLivesDialog>(Prefab);
    if (dialog)
        dialog->ActionToPerformOnClose = std::move(closed);
    else if (closed)
        closed();
}

void OutOfLivesDialog::FirstFrame()
{
    StartRoutine(UpdateLife());
}

// Runs at once and then every second. From one life on, the title and the heart change while the
// clock goes on; at the maximum the loop ends and "Full" replaces the time.
Routine OutOfLivesDialog::UpdateLife()
{
    for (;;) {
        LifeData lives = LifeStatusHelper::Instance().CurrentLifeData();
        // A count below zero is shown as 0.
        LifeCountText->text = std::to_string(std::max(0, lives.LivesCount));
        if (lives.LivesCount > 0) {
            TitleText->text = Texts::Get("MoreLives");
            Heart->sprite = Sprites::Get("dialogs/heart");
        }
        if (lives.LivesCount >= LifeStatusHelper::MaximumLifes) break;
        TimeLeftText->text = StringFormatUtils::FormatSeconds(lives.TimeLeft, false);
        co_await Seconds{1};
    }
    TimeLeftText->text = Texts::Get("Full");
}

void OutOfLivesDialog::AskFriends()
{
    // Clears the waiting dialogs before this one closes, so that none of them comes up over what
    // the action opens.
    DialogManager::Instance().ClearStackWithoutAnimation();
    Close();
    AskFriendsAction();
}

void OutOfLivesDialog::Refill()
{
    // They may have come back while the dialog was open.
    isWanted = AreLivesMissing();
    Close();
}

void OutOfLivesDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    auto closed = std::exchange(ActionToPerformOnClose, nullptr);
    // Takes the status along and clears the shared one. SellRefill needs the copy to set it again.
    std::string status = std::exchange<std::string>(RefillStatus, "");
    if (isWanted)
        Task(SellRefill(status, closed));
    else if (closed)
        closed();
}

Routine OutOfLivesDialog::SellRefill(std::string status, std::function<void()> closed)
{
    bool paid = false;
    {
        // The inner block ends this object before the dialog can open again. Otherwise its
        // destructor would wipe the status that the new dialog has just set.
        WantedRefill wanted(status);
        paid = co_await Pay({.What = "Life",
                             .Price = SalesData::Instance().Life.CostInCoins,
                             .Grant = [] { LifeStatusHelper::Instance().Refill(); },
                             .IsNeeded = AreLivesMissing});
    }
    // The player is back at the same choice, with the same status and callback; `closed` waits
    // until that dialog is done.
    if (!paid) {
        CreateAndShowOutOfLivesDialog(status, closed);
        co_return;
    }
    AudioManager::Play(AudioTag::UiLifeFill, PlayMode::Frame);
    if (closed) closed();
}

}  // namespace game
