/*
 * Deals nine cards face down, lets the player pick one, and then turns them all. Deal brings the
 * cards in and starts Entice; Pick claims the reward through DailyBonusHelper and hands over to
 * TurnAll, which brings up the claim button. `selected` stays an empty Reward until a claim has
 * succeeded, and both Pick and OnDialogClosed go by it. The reward is claimed at the pick, while
 * telling the server and the flights to the bars wait until the dialog closes.
 */
#include "game/events/dailybonus/DailyBonusDialog.h"

#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/tasks/Task.h"
#include "game/events/dailybonus/DailyClaimCommand.h"
#include "game/map/hud/InboxTab.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/screens/Rays.h"

namespace game {

namespace {

// World units.
constexpr float ColumnWidth = 3.02f, RowHeight = 3.381f, FirstRow = 3.678f;
constexpr float TitleY = 6.46f, InfoY = -5.95f, ButtonY = -7.25f, OutOfSight = 12;

Vec2 CardPlace(int card)
{
    // Three columns around the middle, rows going down. Card 5 is in the right column of the
    // second row, at x = 3.02 and y = 3.678 - 3.381 = 0.297.
    return {float(card % 3 - 1) * ColumnWidth, FirstRow - float(card / 3) * RowHeight};
}

}  // namespace

const Template DailyBonusDialog::Prefab = DialogTemplate<DailyBonusDialog>(
    "DailyBonusDialog",
    [](DailyBonusDialog& dialog, DialogPage& page) {
        constexpr Vec2 Everywhere{30, 40};
        dialog.ReferenceWidth = 9.2f;
        dialog.IPadReferenceWidth = 12;
        dialog.ReferenceHeight = 16.2f;
        auto& sky = page.At(0, 0).Picture("effects/pixel", Everywhere);
        sky.color = Color::Rgb(0x2F6FD0);
        dialog.BackgroundImage = sky;
        AddRays(page.At(0, 0.3f), 26, Color::Rgb(0x9AD5FF).WithAlpha(0.35f));
        auto& night = page.At(0, 0).Picture("effects/pixel", Everywhere);
        night.color = Color::Rgb(0x0E173A).WithAlpha(0);
        dialog.BlackLayerSpriteRenderer = night;
        dialog.CardsContainer = page.At(0, 0).Group({}, "Cards").GetObject();

        // Title and info text start beyond the upper and lower edge; Deal moves them in.
        Screen title = page.At(0, OutOfSight).Group({}, "Title");
        title.At(0, 0).Picture("ui/ribbon_orange", {7.4f, 1.5f});
        title.At(0, 0.1f).Text("DailyBonusTitle", "title", {5.6f, 0.85f});
        dialog.DailyBonusTitle = title.GetObject();
        Screen info = page.At(0, -OutOfSight).Group({}, "Info");
        dialog.InfoText = info.At(0, 0).Value("", "title", {8.4f, 0.9f});
        dialog.InfoTextContainer = info.GetObject();
        auto& claim = page.At(0, ButtonY).Button("Claim", "wideGreen", Call(dialog, &Dialog::Close));
        dialog.ClaimButton = claim.GetObject();
    },
    "");

void DailyBonusDialog::DialogCreated()
{
    FullscreenDialog::DialogCreated();
    ClaimButton->SetActive(false);
    InfoText->text = Texts::Get("DailyBonusPick");
    rewards = DailyBonusHelper::GetDailyBonusRewards();
}

void DailyBonusDialog::PlayDialogInAnimation()
{
    PutInTheMiddle();
    EnableColliders();
    Tween::Fade(*BackgroundImage, 0, 0.3f).From();
    // The cards are dealt once, even if the dialog plays its entrance again.
    if (cards.empty()) StartRoutine(Deal());
}

Routine DailyBonusDialog::Deal()
{
    constexpr float Starts = 0.5f, Between = 0.08f, Flies = 0.6f, MoveSeconds = 0.4f;
    Tween::LocalMoveY(*DailyBonusTitle, TitleY, MoveSeconds).SetEase(Ease::OutBack, 1.2f).SetDelay(0.2f);
    for (int i = 0; i < int(rewards.size()); ++i) {
        auto& card = DailyBonusItem::Prefab.Instantiate<DailyBonusItem>(CardsContainer.Get(), {0, -OutOfSight});
        // The cards get the orders 10 to 18, which leaves 9, BehindCards, for the glow of the
        // picked one.
        card.GetObject().Get<SortingGroup>()->order = DailyBonusItem::BehindCards + 1 + i;
        card.SetContent(rewards[std::size_t(i)]);
        // The index stands for both the card and its reward, so `cards` and `rewards` have to keep
        // the same order.
        card.Button->OnClick = Call(*this, &DailyBonusDialog::Pick, i);
        cards.push_back(card);
        Tween::LocalMove(card.GetObject(), CardPlace(i), Flies)
            .SetEase(Ease::OutBack, 0.8f)
            .SetDelay(Starts + Between * float(i));
    }
    // Has to come after the loop, as it reaches just the cards already in `cards`.
    EnableCards(false);
    co_await Seconds{Starts};
    for (int sound = 0; sound < 7; ++sound) {
        AudioManager::Play(AudioTag::DailyBonusCardFly);
        co_await Seconds{0.13};
    }
    Tween::LocalMoveY(*InfoTextContainer, InfoY, MoveSeconds).SetEase(Ease::OutBack, 1.2f);
    // Clicks are let through about 1.4 seconds after the start (0.5 plus seven times 0.13), while
    // the last card arrives at 0.5 + 0.64 + 0.6 = 1.74.
    EnableCards(true);
    enticing = StartRoutine(Entice());
}

Routine DailyBonusDialog::Entice()
{
    // Has no end of its own; Pick stops it through `enticing`.
    while (true) {
        cards[std::size_t(Random::Range(0, int(cards.size())))]->PlayRareIdle();
        co_await Seconds{1.8 + 0.6 * Random::Range(0, 3)};
    }
}

void DailyBonusDialog::EnableCards(bool on)
{
    for (auto& card : cards)
        card->EnableItem(on);
}

void DailyBonusDialog::Pick(int card)
{
    // Further clicks do nothing once a card has been claimed.
    if (selected != Reward{}) return;
    auto taken = DailyBonusHelper::Instance().Take(rewards[std::size_t(card)]);
    // `selected` is still empty here, so OnDialogClosed neither reports a claim nor shows a
    // reward.
    if (!taken) return Close();  // it was taken in another dialog, or on another device
    selected = rewards[std::size_t(card)];
    coins = std::move(*taken);
    // Stopped before the cards turn, or a new shake could move a card in the middle of its turn.
    enticing.Stop();
    EnableCards(false);
    StartRoutine(TurnAll(card));
}

Routine DailyBonusDialog::TurnAll(int picked)
{
    constexpr float Fade = 0.5f;
    cards[std::size_t(picked)]->Turn(0, true);
    // The others follow from left to right and top to bottom, card 0 after 1 second and card 8
    // after 1.4.
    for (int i = 0; i < int(cards.size()); ++i)
        if (i != picked) cards[std::size_t(i)]->Turn(1 + 0.05f * float(i), false);
    Tween::Fade(*BlackLayerSpriteRenderer, 0.6f, Fade);
    // The text is changed while it is invisible, so the fade out has to be awaited first.
    co_await Tween::Fade(*InfoText, 0, Fade);
    InfoText->text = Texts::Get("DailyBonusTomorrow");
    Tween::Fade(*InfoText, 1, Fade);
    co_await Seconds{0.1};
    ClaimButton->SetActive(true);
    Tween::Scale(*ClaimButton, 0, 0.35f).From().SetEase(Ease::OutBack);
}

void DailyBonusDialog::OnDialogClosed()
{
    FullscreenDialog::OnDialogClosed();
    // Closed without a claimed card, there is nothing to report or to show.
    if (selected == Reward{}) return;
    AskServer(DailyClaimCommand());
    auto* flights = MapUIAnimationController::InstanceOrNull();
    // Lives have their own flight, and their entries are already in the inbox, whose tab is
    // brought up to date here.
    if (selected.Type == InventoryItemType::Life && flights) {
        flights->StartLifeCollectAnimation(selected.Amount, 5, CameraHelper::Center);
        InboxTab::Instance().UpdateToCurrentCount();
    }
    Task(FlyToBar(std::move(coins), 10));
    FlyToLevel({selected});
}

}  // namespace game
