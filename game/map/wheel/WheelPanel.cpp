/*
 * Builds the wheel's dialog and its map icon, and carries a spin from the click to the prize. Both
 * ways to a spin, coins and video, draw the result and give the reward before Roll starts, so the
 * turning only acts out what is already settled. While `rolling` is set, both click handlers and
 * Close do nothing and ShowButtons keeps the buttons disabled. Roll sets the flag at its start and
 * clears it after ShowPrize and a short pause.
 */
#include "game/map/wheel/WheelPanel.h"

#include <cmath>
#include <numbers>

#include "game/core/outward/AdvertLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/tasks/Task.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/icons/MapDisplay.h"
#include "game/playscreen/dialogs/payment/Payment.h"
#include "game/playscreen/dialogs/payment/PriceButton.h"
#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/screens/Rays.h"
#include "game/shop/catalogue/ShopVisit.h"

namespace game {

namespace {

constexpr float Size = 5.8f, RewardsFromMiddle = 1.85f, PointerAbove = 0.42f, PointerHinge = 0.05f;
constexpr int WholeTurns = 3;
constexpr float TurnSeconds = 3.6f;

// Places the rewards clockwise in steps of 45 degrees, each with its foot to the middle. Reward 2
// gets degrees = -90 and angle = 0, so it stands at (1.85, 0), right of the middle, turned a
// quarter clockwise. This order has to agree with Spin::Segment, which works out the reward at the
// top.
void AddRewards(Screen& wheel)
{
    for (std::size_t i = 0; i < LuckyWheel::Rewards.size(); ++i) {
        const LuckyWheel::Reward& reward = LuckyWheel::Rewards[i];
        float degrees = -45 * float(i), angle = (90 + degrees) * std::numbers::pi_v<float> / 180;
        Screen part =
            wheel.At(std::cos(angle) * RewardsFromMiddle, std::sin(angle) * RewardsFromMiddle).Group({}, "Part");
        part.GetObject().SetLocalRotation(degrees);
        part.At(0, 0.15f).Picture(SharedImageLibrary::GetSpriteByInventoryType(reward.Type)->name, {0.95f, 0.95f});
        part.At(0, -0.5f).Value(std::to_string(reward.Value), "number", {1.1f, 0.5f});
    }
}

/// The way to the wheel, for players who have come far enough.
struct WheelDisplay : MapDisplay {
    static const Template Prefab;
    void Prepare() override
    {
        GetObject().SetActive(LevelHelper::Instance().GetHighestLevelUserWon() > LuckyWheel::UnlockedAfterLevel);
    }
    void Open() override { DialogManager::Instance().ShowDialog(WheelPanel::Prefab); }
};

const Template WheelDisplay::Prefab("WheelIcon", [](Object& object) {
    auto& icon = object.Add<WheelDisplay>();
    Screen(object, Layer::Map).At(0, 0).PictureButton("map/icon_wheel", Call(icon, &MapDisplay::Click));
    // Hidden until Prepare has looked at the player's progress.
    object.SetActive(false);
});

}  // namespace

const Template WheelPanel::Prefab = DialogTemplate<WheelPanel>("WheelPanel", [](WheelPanel& dialog, DialogPage& page) {
    Screen stand = page.Group({Size + 0.2f, Size + 0.5f}, "Stand");
    Screen wheel = stand.At(0, -0.1f).Group({}, "Wheel");
    dialog.wheel = wheel.GetObject();
    wheel.At(0, 0).Picture("map/wheel", {Size, Size});
    AddRewards(wheel);
    // The group's origin is the hinge: the picture hangs 0.27 below it, so turning the group in
    // Roll swings the pointer about that point.
    Screen pointer = stand.At(0, Size / 2 + PointerHinge).Group({}, "Pointer");
    pointer.At(0, -PointerAbove + 0.2f - PointerHinge).Picture("map/wheel_pointer");
    dialog.pointer = pointer.GetObject();

    // A child of the stand and not of the wheel, so the prize stays upright wherever the wheel
    // stops.
    Screen won = stand.At(0, -0.1f).Group({}, "Won");
    dialog.rewardWin = won.GetObject();
    won.At(0, 0).Picture("map/wheel_prize");
    AddRays(won.At(0, 0), 5, White.WithAlpha(0.6f));
    dialog.RewardImage = won.At(0, 0.25f).Picture("ui/icon_coin", {2.4f, 2.4f});
    dialog.RewardText = won.At(0, -1.25f).Value("", "banner", {3.5f, 1});
    dialog.Burst = AddStarBurst(stand.GetObject(), 35, 8);

    Screen buttons = page.Row();
    PriceButton spin = PriceButton::Add(buttons, "Spin", "Spin", 3.5f, Call(dialog, &WheelPanel::OnClickSpin));
    spin.Price.text = std::to_string(LuckyWheel::Price);
    dialog.SpinButton = spin.Button;
    auto& video = buttons.PictureButton("ui/button_purple", Call(dialog, &WheelPanel::OnClickWatch), {2.3f, 1.35f});
    video.GetObject().SetName("Video");
    Screen videoFace = buttons.On(video.GetObject());
    videoFace.At(-0.65f, 0.07f).Picture("ui/icon_video", {0.75f, 0.75f});
    videoFace.At(0.38f, 0.06f).Text("Free", "button", {1.25f, 0.75f});
    Weighty::Mark(video);  // it comes up where the other one was
    dialog.VideoButton = video.GetObject();
    page.Title("Wheel", "orange");
    dialog.CloseButton = page.CloseButton();
});

void WheelPanel::DialogCreated()
{
    SimpleDialog::DialogCreated();
    rewardWin->SetActive(false);
    ShowButtons();
}

/// Between two videos there is a pause.
void WheelPanel::Update()
{
    // Compares with the button's own state, so the row is laid out again only when a video comes
    // or goes. This can happen in the middle of a turn; ShowButtons then still leaves the buttons
    // disabled.
    if (VideoButton->IsActiveSelf() != AdvertLink::IsVideoReady()) ShowButtons();
}

void WheelPanel::ShowButtons()
{
    for (SpriteButton* button : {SpinButton.Get(), VideoButton->Get<SpriteButton>(), CloseButton.Get()})
        rolling ? button->DisableButton() : button->EnableButton();
    VideoButton->SetActive(AdvertLink::IsVideoReady());
    // Comes after SetActive, since the row has to be arranged for the buttons that now show.
    VideoButton->Parent()->Get<Stack>()->Arrange();
}

void WheelPanel::OnClickSpin()
{
    if (!rolling) Task(SellSpin(this));
}

// Static and with a Ref, because the panel may be gone by the time the payment is settled. The
// reward is given in the payment's callback, which does not touch the panel; only the roll needs
// it.
Routine WheelPanel::SellSpin(Ref<WheelPanel> self)
{
    // Drawn once and copied into the callback, so the reward given and the turn shown come from
    // the same spin.
    LuckyWheel::Spin spin = LuckyWheel::Draw();
    // Shared, because the callback fills it in and Roll is handed its content after the wait.
    auto coins = std::make_shared<CoinsOnTheWay>();
    bool paid = co_await Pay({ShopVisit::WHEEL, LuckyWheel::Price, [spin, coins] {
                                  const LuckyWheel::Reward& won = spin.Won();
                                  *coins = CoinsOnTheWay(won.Type == InventoryItemType::Coins ? won.Value : 0);
                                  LuckyWheel::Give(won);
                              }});
    if (paid && self) self->StartRoutine(self->Roll(spin, *coins));
}

void WheelPanel::OnClickWatch()
{
    if (rolling) return;
    AdvertLink::ShowVideo([self = Ref(this)] {
        LuckyWheel::Spin spin = LuckyWheel::Draw();
        const LuckyWheel::Reward& won = spin.Won();
        // Zero stands for a prize other than coins; ShowPrize tells the two kinds apart by this
        // amount.
        CoinsOnTheWay coins(won.Type == InventoryItemType::Coins ? won.Value : 0);
        LuckyWheel::Give(won);
        // A bought spin may have started during the video. The reward is then given without a turn
        // of its own, as two rolls would pull at the same wheel.
        if (self && !self->rolling) self->StartRoutine(self->Roll(spin, coins));
    });
}

Routine WheelPanel::Roll(LuckyWheel::Spin spin, CoinsOnTheWay coins)
{
    rolling = true;
    ShowButtons();
    rewardWin->SetActive(false);
    // Eighths count from reward 0 at the top, not from where the last spin stopped.
    wheel->SetLocalRotation(0);
    // Seven eighths make 45 * 7 + 360 * 3 = 1395 degrees, turned clockwise through the minus sign
    // below; reward 1 ends at the top.
    float way = 45 * float(spin.Eighths) + 360 * float(WholeTurns);
    Tween turn = Tween::Rotate(*wheel, -way, TurnSeconds).SetEase(Ease::OutCubic);
    for (int tick = 0; turn.IsActive(); ++tick) {  // the pins of the wheel pass the pointer
        AudioManager::Play(AudioTag::UiClick, PlayMode::Frame);
        Tween::KillAll(*pointer);
        pointer->SetLocalRotation(22);
        Tween::Rotate(*pointer, 0, 0.18f).SetEase(Ease::OutBack, 3);
        // Wakes at every further 45 degrees: -45 after the first tick, -90 after the second. The
        // angle has to run on below -360 for this to hold over several turns. The end of the turn
        // also wakes it, since the angle after the last one is never reached.
        co_await Until{[turn, wheel = wheel, next = -45.f * float(tick + 1)] {
            return !turn.IsActive() || !wheel || wheel->LocalRotation() <= next;
        }};
    }
    co_await Seconds{0.25};
    ShowPrize(spin.Won(), coins);
    co_await Seconds{Weighty::Moment};  // a tap that was meant for the turning wheel buys nothing
    rolling = false;
    ShowButtons();
}

void WheelPanel::ShowPrize(const LuckyWheel::Reward& reward, const CoinsOnTheWay& coins)
{
    RewardImage->sprite = SharedImageLibrary::GetSpriteByInventoryType(reward.Type);
    bool isCoins = coins.Amount() > 0;
    RewardText->text = isCoins ? "" : "+" + std::to_string(reward.Value);  // the coins tell by themselves
    rewardWin->SetActive(true);
    rewardWin->SetLocalScale(0);
    Tween::KillAll(*rewardWin);
    Sequence steps(*rewardWin);  // then the wheel can be seen again
    // Takes 0.35 + 1.6 + 0.25 = 2.2 seconds for coins and 1.8 for other prizes. Roll does not wait
    // for it; a new spin hides the prize at once.
    steps.Append(Tween::Scale(*rewardWin, 1, 0.35f).SetEase(Ease::OutBack, 2))
        .AppendInterval(isCoins ? 1.6f : 1.2f)
        .Append(Tween::Scale(*rewardWin, 0, 0.25f).SetEase(Ease::InBack));
    Burst->Play();
    AudioManager::Play(AudioTag::UiGoalComplete, PlayMode::Frame);
    auto* flights = MapUIAnimationController::InstanceOrNull();
    if (isCoins && flights)  // below the large one, which smiles on
        flights->StartCoinCollectAnimation(coins, 10, rewardWin->Parent()->WorldPoint({0, -1.6f}));
}

void WheelPanel::Close()
{
    if (!rolling) SimpleDialog::Close();
}

void RegisterWheel()
{
    MapIcons::Add({.Icon = &WheelDisplay::Prefab, .Side = MapSide::Right, .Order = 100});
}

}  // namespace game
