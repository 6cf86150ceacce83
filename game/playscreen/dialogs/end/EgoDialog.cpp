/*
 * Runs the offer of extra moves at the end of a level, from filling the dialog to carrying out the
 * answer. SetLevel and OfferAgain both lead to Fill, which leaves the answer at `None`; the first
 * button, video reward or confirmed close then sets it through Take. Nothing happens to the level
 * until OnDialogClosed, which continues it, gives it up or starts the payment. A payment that
 * fails brings up a new dialog with the same offer.
 */
#include "game/playscreen/dialogs/end/EgoDialog.h"

#include "engine/files/Preferences.h"
#include "engine/files/Texts.h"
#include "game/board/boosters/BoosterManager.h"
#include "game/board/building/SpecialPlacement.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/tasks/Task.h"
#include "game/playscreen/dialogs/payment/Payment.h"
#include "game/playscreen/dialogs/payment/PriceButton.h"
#include "game/playscreen/panel/Numbers.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/screens/Rays.h"
#include "game/shop/catalogue/SalesData.h"
#include "game/shop/catalogue/ShopVisit.h"

namespace game {

namespace {

constexpr int Offers = SalesData::EgoStepCount;
constexpr float ContinueAfter = 0.2f;

// Offers count from 1 and the steps from 0, so offer 1 reads the first entry. A number outside the
// table makes `at` throw.
int PriceOf(int offer)
{
    return SalesData::Instance().EgoSteps.at(std::size_t(offer - 1)).CostInCoins;
}

/// What comes with the n-th offer.
std::vector<ItemType> GiftsOf(int offer)
{
    static constexpr ItemType Set[] = {ItemType::Rocket, ItemType::Bomb, ItemType::DiscoBall};
    std::vector<ItemType> gifts;
    // An offer before the last brings one item fewer than its number, so the third has a rocket
    // and a bomb. The last brings six, two of each kind.
    for (int i = 0; i < (offer == Offers ? 6 : offer - 1); ++i)
        gifts.push_back(Set[i % 3]);
    return gifts;
}

void Continue(Level& level, int offer, bool forVideo)
{
    // Filled before either call that continues the level, for a bought, a free and a video offer
    // alike.
    SpecialPlacement::EgoItems = GiftsOf(offer);
    if (forVideo)
        level.ContinueLevelAfterDelayEx(ContinueAfter);
    else
        level.ContinueLevelAfterDelay(ContinueAfter);
    AudioManager::PlayStinger(Stingers::StingerEndGameOfferAccepted, true);
}

void AddOffer(EgoDialog& dialog, DialogPage& page)
{
    Screen offer = page.Group({5.8f, 3.4f});
    dialog.Offer = offer.GetObject();
    offer.At(0, 0).Picture("dialogs/offer");
    AddRays(offer.At(0.95f, 0.1f), 3.2f, White.WithAlpha(0.8f));
    dialog.Character = offer.At(-1.55f, -1.42f).Picture("dialogs/pemko_worried", {2.4f, 2.64f}).GetObject();
    dialog.MoveCountText = offer.At(0.95f, 0.1f).Value("", "extraMoves", {3, 2.2f});

    Screen gifts = offer.At(0.95f, -1.05f).Row(0.02f);
    dialog.GiftsPlace = gifts.GetObject();
    static constexpr const char* Icons[] = {"boosters/rocket_icon", "boosters/bomb_icon", "boosters/disco_icon"};
    for (int i = 0; i < int(dialog.Gifts.size()); ++i)
        dialog.Gifts[i] = gifts.Picture(Icons[i], {0.84f, 0.84f});
    // The text is fixed, since the only offer with more gifts than icons has exactly two of each.
    dialog.GiftsCount = gifts.Value("x2", "title");
}

}  // namespace

const Template EgoDialog::Prefab = DialogTemplate<EgoDialog>("EgoDialog", [](EgoDialog& dialog, DialogPage& page) {
    page.Title("OutOfMoves", "red");
    Weighty::Mark(page.CloseButton());
    AddOffer(dialog, page);
    dialog.Warning = CrownWarning::Add(page);
    page.Text("GoalsMissing", "result");
    dialog.Missing = GoalRow::Add(page);
    dialog.InfoText = page.Text("ExtraMovesInfo", "body");

    PriceButton buy = PriceButton::Add(page, "Buy", "PlayOn", 4.6f, Call(dialog, &EgoDialog::OnBuyClicked));
    dialog.BuyButton = buy.Button.GetObject();
    dialog.CostText = buy.Price;
    auto& free = page.Button("PlayOnFree", "wideGreen", Call(dialog, &EgoDialog::OnFreeClicked));
    dialog.FreeButton = free.GetObject();
    Weighty::Mark(free);
    auto& video = page.PictureButton("ui/button_purple", Call(dialog, &EgoDialog::OnClickWatchAds), {4.6f, 1.25f});
    video.GetObject().SetName("Video");
    Weighty::Mark(video);
    dialog.AdsButton = video.GetObject();
    Screen videoFace = page.On(video.GetObject());
    videoFace.At(-1.3f, 0.07f).Picture("ui/icon_video", {0.8f, 0.8f});
    videoFace.At(0.45f, 0.06f).Text("MovesForVideo", "button", {2.7f, 0.75f});

    Screen purse = page.Row(0.1f);
    dialog.Purse = purse.GetObject();
    purse.Picture("ui/icon_coin", {0.6f, 0.6f});
    dialog.UserCoins = purse.Value("0", "headline");
    dialog.FreeButton->SetActive(false);
    dialog.AdsButton->SetActive(false);
});

void EgoDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    // Stretches the figure a little wider and lower and back again, without end.
    Tween::Scale(*Character, {1.04f, 0.97f, 1}, 0.7f).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
}

void EgoDialog::SetLevel(Level& lostLevel, int offer)
{
    level = &lostLevel;
    attempt = lostLevel.Attempt;
    // Offers beyond the last step repeat it, which also keeps PriceOf from reading past that step.
    egoId = std::min(offer, Offers);
    Fill(true);
}

void EgoDialog::Fill(bool checkFree)
{
    // `None` means that the offer is still open; the handlers accept an answer only in that state.
    answer = Answer::None;
    warned = false;
    int price = PriceOf(egoId);
    // Only a positive count replaces the static value, which is then read back for both texts.
    if (int moves = AbDataHelper::Instance().GetMoveCountAccordingToAB(); moves > 0)
        Level::ExtraMoveCountABValue = moves;
    std::string count = std::to_string(Level::ExtraMoveCountABValue);
    MoveCountText->text = "+" + count;
    InfoText->text = Texts::Get("ExtraMovesInfo", {count});
    UserCoins->text = FormatInt(InventoryHelper::Instance().CachedCoin());
    CostText->text = std::to_string(price);
    ShowGifts();
    Missing->Show(level->Goals);

    // The order matters: IsFree may move the stored counter on, so it must not run when
    // `checkFree` is false.
    bool isFree = checkFree && IsFree();
    BuyButton->SetActive(!isFree);
    Purse->SetActive(!isFree);
    FreeButton->SetActive(isFree);
    // A video is an alternative to paying. It needs a player whose highest won level is above
    // `LevelsWithout`, and a video that is ready now.
    AdsButton->SetActive(!isFree && LevelHelper::Instance().GetHighestLevelUserWon() > AdvertLink::LevelsWithout &&
                         AdvertLink::IsVideoReady());
    // Comes last, because the rows shown or hidden above change how much the frame has to hold.
    GetObject().Get<DialogFrame>()->Fit();
}

void EgoDialog::ShowGifts()
{
    int count = int(GiftsOf(egoId).size());
    for (int i = 0; i < int(Gifts.size()); ++i)
        Gifts[i]->GetObject().SetActive(i < count);
    // Six gifts exceed the three icons, so "x2" appears; with up to three it stays hidden.
    GiftsCount->GetObject().SetActive(count > int(Gifts.size()));
    // The number of moves goes up to make room for the row of gifts, and without gifts sits where
    // AddOffer put it.
    MoveCountText->GetObject().SetLocalPosition({0.95f, count > 0 ? 0.4f : 0.1f});
    GiftsPlace->Get<Stack>()->Arrange();
}

// Despite being const it writes to the preferences: each paid first offer moves the counter on
// while the test is available. Call it once for each showing.
bool EgoDialog::IsFree() const
{
    AbDataHelper& tests = AbDataHelper::Instance();
    if (egoId != 1 || !tests.IsFreeEgoABAvailable()) return false;
    int shown = Preferences::GetInt(PlayerPrefsKeys::EGO_COUNTER), interval = tests.FreeEgoInterval();
    // With an interval of 3 the offer is free at 0 and 3. It stays free until taken, which sets
    // the counter to 1; two paid showings then lead back to 3. An interval of 0 means free only
    // while the counter is 0, and avoids dividing by it.
    if (interval == 0 ? shown == 0 : shown % interval == 0) return true;
    Preferences::Set(PlayerPrefsKeys::EGO_COUNTER, shown + 1);
    return false;
}

void EgoDialog::Take(Answer how)
{
    answer = how;
    // Nothing is paid here. The coins are only compared with the price, to tell whether this click
    // will end in a purchase; an advert may follow a refusal or a lack of coins.
    bool needsCoins = answer == Answer::Buy && InventoryHelper::Instance().CachedCoin() < PriceOf(egoId);
    if (answer == Answer::Declined || needsCoins)
        AdvertLink::ShowInterstitialSometimes(LevelHelper::Instance().GetHighestLevelUserWon());
    // Calls the base directly, as the question about crowns is settled once there is an answer.
    SimpleDialog::Close();
}

void EgoDialog::OnBuyClicked()
{
    // A second click during the closing animation finds an answer and does nothing.
    if (answer == Answer::None) Take(Answer::Buy);
}

void EgoDialog::OnFreeClicked()
{
    if (answer != Answer::None) return;
    // Starts the count for the next free offer, see IsFree.
    Preferences::Set(PlayerPrefsKeys::EGO_COUNTER, 1);
    Take(Answer::Free);
    LevelLinks::CoinsSpent({"EGO-1-FREE", InventoryHelper::Instance().CachedCoin(), 0, true});
}

void EgoDialog::OnClickWatchAds()
{
    // The reward can arrive after the dialog has gone, so the callback holds a Ref that it can
    // test instead of a bare `this`.
    AdvertLink::ShowVideo([self = Ref<EgoDialog>(this)] {
        // The reward of an offer that was answered meanwhile comes too late.
        if (self && self->answer == Answer::None) self->Take(Answer::Video);
    });
}

void EgoDialog::Close()
{
    if (answer != Answer::None) return SimpleDialog::Close();
    // `warned` is set only when there are crowns to lose. The first attempt to close then shows
    // the warning and keeps the dialog open; the second declines.
    if (int stage = LevelLinks::CrownStage(); stage > 0 && !std::exchange(warned, true)) return WarnOfCrowns(stage);
    Take(Answer::Declined);
}

void EgoDialog::WarnOfCrowns(int stage)
{
    Object& object = GetObject();
    // Ends the entry if it is still running, so that two tweens don't move the dialog at once.
    motion.Kill(true);
    DisableColliders();
    Sequence change(*this);
    change.Append(Tween::MoveX(object, CameraHelper::RightX() + CameraHelper::Width, 0.4f).SetEase(Ease::InBack, 0.8f));
    // The contents are swapped while the dialog is out of view on the right. It is then placed
    // beyond the left edge, so that it comes in like a new one.
    change.Call([self = Ref(this), stage] {
        if (!self) return;
        self->Offer->SetActive(false);
        self->Warning->Show(stage);
        self->GetObject().Get<DialogFrame>()->Fit();
        self->GetObject().SetPosition(
            {CameraHelper::LeftX() - CameraHelper::Width, self->GetObject().Position().y, -2});
    });
    change.Append(Tween::MoveX(object, 0, 0.6f).SetEase(Ease::OutBack, 0.8f));
    // Clicks work again before the bubble has grown, so the player needn't wait for it.
    change.Call(Call(static_cast<SimpleDialog&>(*this), &SimpleDialog::EnableColliders));
    change.Append(Warning->Speak());
    // Kept so that PlayDialogOutAnimation can stop it if the player answers while it runs.
    motion = change;
}

void EgoDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    if (!attempt) return;
    switch (answer) {
        case Answer::Buy:
            // The payment outlasts this dialog, so the static routine gets copies of all it needs.
            Task(Sell(level, attempt, egoId));
            break;
        case Answer::Free:
        case Answer::Video:
            Continue(*level, egoId, answer == Answer::Video);
            break;
        // A dialog closed without any answer is treated as declined, so the level always gets an
        // outcome.
        case Answer::None:
        case Answer::Declined:
            level->LostLevelWithoutExtraMoves();
            break;
    }
}

Routine EgoDialog::Sell(Level* level, Ref<Attempt> attempt, int offer)
{
    bool paid = co_await Pay({ShopVisit::EgoIdToTriggerReason(offer), PriceOf(offer)});
    // Done whether or not the payment succeeded, and before the attempt is checked, since it
    // doesn't need the level.
    if (BoosterManager* boosters = BoosterManager::InstanceOrNull()) boosters->UpdateBoosterCounts();
    // The attempt may have ended during the wait, and `level` can't be used after that.
    if (!attempt) co_return;
    if (paid)
        Continue(*level, offer, false);
    else
        OfferAgain(*level, offer);
}

void EgoDialog::OfferAgain(Level& level, int offer)
{
    auto* dialog = DialogManager::Instance().ShowDialog<EgoDialog>(Prefab);
    // Without a dialog nobody could answer, so the level is lost at once instead of staying open.
    if (!dialog) {
        level.LostLevelWithoutExtraMoves();
        return;
    }
    // Sets the members itself instead of calling SetLevel, which would check for a free offer and
    // could move the counter on.
    dialog->level = &level;
    dialog->attempt = level.Attempt;
    dialog->egoId = offer;
    dialog->Fill(false);
}

void EgoDialog::PlayDialogInAnimation()
{
    if (answer != Answer::None) {  // given while another dialog was in front
        SimpleDialog::Close();
        return;
    }
    Object& object = GetObject();
    object.SetPosition({CameraHelper::LeftX() - CameraHelper::Width, object.Position().y, -2});
    Sequence in(*this);
    in.Append(Tween::MoveX(object, 0, 1.5f).SetEase(Ease::OutBack, 0.8f));
    // Matches the DisableColliders calls elsewhere: without it the buttons would stay dead.
    in.Call(0.5f, Call(static_cast<SimpleDialog&>(*this), &SimpleDialog::EnableColliders));
    motion = in;
}

Tween EgoDialog::PlayDialogOutAnimation()
{
    // Stops an entry or warning still in progress, which would otherwise pull against the move to
    // the right.
    motion.Kill();
    DisableColliders();
    return Tween::MoveX(GetObject(), CameraHelper::RightX() + CameraHelper::Width, 0.6f).SetEase(Ease::InBack, 0.8f);
}

}  // namespace game
