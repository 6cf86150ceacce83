/*
 * Builds the offer of extra moves and carries out the player's answer. SetLevel stores the level
 * and the number of the offer, then Offer fills in the texts, gifts and buttons. A click only
 * records an answer and closes the dialog; OnDialogClosed then continues the level, gives it up,
 * or sends the player to the coin shop and offers the same step again. Closing without a click
 * counts as declining.
 */
#include "game/playscreen/dialogs/EgoDialog.h"

#include "engine/files/Files.h"
#include "engine/files/Texts.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/player/InventoryHelper.h"
#include "game/playscreen/dialogs/CoinShopDialog.h"
#include "game/playscreen/dialogs/LostDialog.h"
#include "game/playscreen/panel/Numbers.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

constexpr const char* KeyEgoCounter = "KeyEgoCounter";
constexpr int Offers = 5;
constexpr float ContinueAfter = 0.2f;

/// What comes with the n-th offer.
std::vector<ItemType> GiftsOf(int offer)
{
    static constexpr ItemType Set[] = {ItemType::Rocket, ItemType::Bomb, ItemType::DiscoBall};
    std::vector<ItemType> gifts;
    // Before the fifth offer there is one gift fewer than the offer's number: none with the first,
    // a rocket and a bomb with the third. The fifth brings six, two of each kind.
    for (int i = 0; i < (offer == Offers ? 6 : offer - 1); ++i)
        gifts.push_back(Set[i % 3]);
    return gifts;
}

}  // namespace

const Template EgoDialog::Prefab = DialogTemplate<EgoDialog>("EgoDialog", [](EgoDialog& dialog, DialogPage& page) {
    page.Title("OutOfMoves", "red");
    page.CloseButton();
    Screen offer = page.Group({5.8f, 3.3f});
    auto& rays = offer.At(0, 0).Picture("effects/sun_rays", {7.5f, 7.5f});
    dialog.Rays = rays.GetObject();
    offer.At(0, 0).Picture("dialogs/offer");
    dialog.MoveCountText = offer.At(-0.9f, 0.1f).Value("+5", "banner", {2.6f, 1.6f});
    for (int i = 0; i < 3; ++i) {
        static constexpr const char* Icons[] = {"boosters/rocket_icon", "boosters/bomb_icon", "boosters/disco_icon"};
        dialog.Gifts[i] = offer.At(1.2f + 0.55f * float(i % 2), 0.85f - 0.75f * float(i)).Picture(Icons[i], {1, 1});
    }
    dialog.InfoText = page.Text("ExtraMovesInfo", "body", {}, 2);
    auto& buy = page.PictureButton("ui/button_green", Call(dialog, &EgoDialog::OnBuyClicked), {4.4f, 1.35f});
    dialog.BuyButton = buy.GetObject();
    Screen face = page.On(buy.GetObject());
    face.At(-0.9f, 0.07f).Text("PlayOn", "button", {2.2f, 0.8f});
    face.At(0.7f, 0.07f).Picture("ui/icon_coin", {0.75f, 0.75f});
    dialog.CostText = face.At(1.55f, 0.06f).Value("", "button", {1, 0.8f});
    dialog.FreeButton = page.Button("PlayOnFree", "wideGreen", Call(dialog, &EgoDialog::OnFreeClicked)).GetObject();
    // The paid button is the default. An offer made with `checkFree` false never touches the two
    // buttons, so it relies on this state.
    dialog.FreeButton->SetActive(false);
    Screen purse = page.Row(0.1f);
    purse.Picture("ui/icon_coin", {0.6f, 0.6f});
    dialog.UserCoins = purse.Value("0", "headline", {2, 0.6f});
});

void EgoDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    // Clicks stay off until PlayDialogInAnimation turns them on again, so nothing can be bought
    // while the dialog starts to move in.
    DisableColliders();
    // Each loop adds another full turn to the last, which gives an endless, even rotation of 15
    // degrees a second.
    Tween::Rotate(*Rays, -360, 24).SetRelative().SetEase(Ease::Linear).SetLoops(-1, Loop::Incremental);
}

void EgoDialog::SetLevel(Level& lostLevel, int offer)
{
    level = &lostLevel;
    attempt = lostLevel.Attempt;
    // Offers after the fifth repeat it: a seventh is treated as 5, which keeps its price and its
    // six gifts.
    egoId = std::min(offer, Offers);
    Offer(true);
}

void EgoDialog::Offer(bool checkFree)
{
    // Set before any click, so that the close button needs no handler of its own to decline.
    answer = Answer::Declined;
    package = Prices::EgoStep(egoId);
    // A count of zero or less leaves the static value as it was. A positive one stays in force
    // after this dialog, and the texts below read it back from there.
    if (int moves = AbDataHelper::Instance().GetMoveCountAccordingToAB(); moves > 0)
        Level::ExtraMoveCountABValue = moves;
    std::string count = std::to_string(Level::ExtraMoveCountABValue);
    MoveCountText->text = "+" + count;
    InfoText->text = Texts::Get("ExtraMovesInfo", {count});
    UserCoins->text = FormatInt(InventoryHelper::Instance().CachedCoin());
    CostText->text = std::to_string(package.CostInCoins);
    ShowGifts();
    if (checkFree) ConfigureFreeEgoIfNecessary();
}

void EgoDialog::ShowGifts()
{
    std::vector<ItemType> gifts = GiftsOf(egoId);
    // There are three icons for up to six gifts, so the fifth offer lights the same three as the
    // fourth.
    for (int i = 0; i < int(Gifts.size()); ++i)
        Gifts[i]->SetEnabled(i < int(gifts.size()));
}

void EgoDialog::ConfigureFreeEgoIfNecessary()
{
    AbDataHelper& tests = AbDataHelper::Instance();
    // Later offers leave both the buttons and the stored counter alone.
    if (egoId != 1 || !tests.IsFreeEgoABAvailable()) return;
    int shown = Preferences::GetInt(KeyEgoCounter), interval = tests.FreeEgoInterval();
    // An interval of 0 is handled apart, as it can't be a divisor: the offer is free only while
    // the counter is 0. With an interval of 3 it is free at 0, 3, 6 and so on.
    bool isFree = interval == 0 ? shown == 0 : shown % interval == 0;
    // Only a paid showing moves the counter on. A free offer that is declined leaves it in place,
    // so the next first offer is free again.
    if (!isFree) Preferences::Set(KeyEgoCounter, shown + 1);
    BuyButton->SetActive(!isFree);
    FreeButton->SetActive(isFree);
}

void EgoDialog::OnBuyClicked()
{
    // The coins are spent at the click, while the level goes on only after the dialog has closed.
    bool paid = InventoryHelper::Instance().SpendItemIfPossible(InventoryItemType::Coins, package.CostInCoins, true);
    answer = paid ? Answer::Taken : Answer::NeedsCoins;
    DisableColliders();
    Close();
}

void EgoDialog::OnFreeClicked()
{
    // Restarts the count after a free offer was taken. With an interval of 3, two paid showings
    // follow (1 and 2) before the counter reaches 3.
    Preferences::Set(KeyEgoCounter, 1);
    answer = Answer::Taken;
    DisableColliders();
    Close();
}

void EgoDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // The level may have gone while the dialog closed; `level` must not be used once the attempt
    // is empty.
    if (!attempt) return;
    switch (answer) {
        case Answer::Taken:
            Continue();
            break;
        case Answer::Declined:
            Decline();
            break;
        case Answer::NeedsCoins:
            // The callback runs after this dialog has closed, so it holds copies of the members
            // and not `this`, and checks the attempt again.
            CoinShopDialog::Show([level = level, attempt = attempt, egoId = egoId] {
                if (!attempt) return;
                auto* again = DialogManager::Instance().ShowDialog<EgoDialog>(Prefab);
                if (!again) return;
                again->level = level;
                again->attempt = attempt;
                again->egoId = egoId;
                // Without the free check, returning from the shop neither turns the offer into a
                // free one nor moves the counter.
                again->Offer(false);
            });
            break;
    }
}

void EgoDialog::Continue()
{
    // The gifts are handed over in a static, which is filled before the level is told to continue.
    SpecialPlacement::EgoItems = GiftsOf(egoId);
    AudioManager::PlayStinger(Stingers::StingerEndGameOfferAccepted, true);
    level->ContinueLevelAfterDelay(ContinueAfter);
}

void EgoDialog::Decline()
{
    level->LostLevelWithoutExtraMoves();
}

void EgoDialog::PlayDialogInAnimation()
{
    Object& object = GetObject();
    // Starts a full screen width beyond the left edge, at the height it already has.
    object.SetPosition({CameraHelper::LeftX() - CameraHelper::Width, object.Position().y, -2});
    Sequence in(*this);
    in.Append(Tween::MoveX(object, 0, 0.9f).SetEase(Ease::OutBack, 0.8f));
    in.Call(0.5f, Call(static_cast<SimpleDialog&>(*this), &SimpleDialog::EnableColliders));
}

Tween EgoDialog::PlayDialogOutAnimation()
{
    DisableColliders();
    return Tween::MoveX(GetObject(), CameraHelper::RightX() + CameraHelper::Width, 0.5f).SetEase(Ease::InBack, 0.8f);
}

}  // namespace game
