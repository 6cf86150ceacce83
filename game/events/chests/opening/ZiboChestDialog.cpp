/*
 * Runs the chest dialog from the chest's fall to the flight of its rewards. PlayDialogInAnimation
 * starts Arrive, which ends by starting Wait; OpenChest stops that and starts Unpack, which brings
 * out card after card and then the buttons. The optional `opened` divides the two halves: while it
 * is empty the chest is closed, and once it is filled a returning dialog shows all cards at once
 * and closing sends the rewards off. `speed` carries the player's hurry over to cards that don't
 * exist yet.
 */
#include "game/events/chests/opening/ZiboChestDialog.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/tasks/Task.h"
#include "game/events/chests/ChestModel.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/buttons/Weighty.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/screens/Rays.h"

namespace game {

namespace {

constexpr float ChestFloor = -3.5f, CardsHeight = 2.5f, ButtonsHeight = -4.75f, CardSize = 0.86f;

constexpr int ParticlesOrder = 60;

const Emitter Dust{.Pictures = {"effects/smoke"},
                   .Place = {0, ChestFloor},
                   .Count = 22,
                   .Lifetime = {0.4f, 0.8f},
                   .Speed = {1.5f, 5},
                   .Size = {0.5f, 1.2f},
                   .Rotation = 0,
                   .Box = {4, 0.1f},
                   .DirectionSpread = 85,
                   .Drag = 4,
                   .Colors = {Color::Rgb(0xFFE3B0).WithAlpha(0.8f)}};
const Emitter Burst{.Pictures = {"effects/star", "effects/sparkle", "ui/icon_coin"},
                    .Place = {0, ChestFloor + ChestModel::MouthHeight},
                    .Count = 34,
                    .Lifetime = {0.6f, 1.2f},
                    .Speed = {4, 11},
                    .Size = {0.2f, 0.5f},
                    .Rotation = 0,
                    .Spin = {-300, 300},
                    .Box = {2.6f, 0.1f},
                    .DirectionSpread = 55,
                    .Gravity = 13,
                    .Colors = {White, Color::Rgb(0xFFE27A)}};

Object& AddLight(Screen& page)
{
    Screen circle = page.At(0, ChestFloor + 2.6f).Group({}, "Circle");
    AddRays(circle.At(0, 0), 15, Color::Rgb(0xFFB27A).WithAlpha(0.45f));
    circle.At(0, 0).Picture("effects/glow", {13, 13}).color = Color::Rgb(0xFF9A5A).WithAlpha(0.75f);
    return circle.GetObject();
}

void Grow(Object& button)
{
    // Starts from 0 each time, so it also brings back a button that the out animation has shrunk.
    button.SetActive(true);
    button.SetLocalScale(0);
    Tween::Scale(button, 1, 0.35f).SetEase(Ease::OutBack);
}

/// An advert would hide them on their way, and whatever the player has opened by then.
Routine CollectCoins(CoinsOnTheWay coins, int count, bool isAdvertDue)
{
    // The routine owns the coins, so their flight doesn't depend on the dialog they came from.
    co_await FlyToBar(std::move(coins), count);
    if (isAdvertDue && !DialogManager::Instance().AreThereActiveDialogs()) AdvertLink::ShowInterstitial();
}

}  // namespace

void ZiboChestDialog::Build(ZiboChestDialog& dialog, DialogPage& page, ChestKind kind)
{
    constexpr Vec2 Everywhere{30, 40};
    auto& backdrop = page.At(0, 0).Picture("effects/pixel", Everywhere);
    backdrop.color = Color::Rgb(0x962D38);
    dialog.BackgroundSpriteRenderer = backdrop;
    dialog.Circle = AddLight(page);
    page.At(0, 0).Area(Everywhere, Call(dialog, &ZiboChestDialog::Hurry));
    Screen chest = page.At(0, ChestFloor).Group({}, "ChestPlace");
    dialog.ChestTransform = chest.GetObject();
    dialog.ChestAnimation = ChestModel::AddTo(chest, kind);
    dialog.ChestAnimation->onEvent = [self = Ref(dialog)](const std::string& event) { self->OnChestEvent(event); };
    // The chest does the same as the Open button. OpenChest itself decides whether a tap opens or
    // only hurries.
    chest.At(0, 1.8f).Area({4.4f, 4}, Call(dialog, &ZiboChestDialog::OpenChest));
    dialog.ChestFallParticleSystem = AddEmitter(dialog.GetObject(), Dust, Layer::Dialogs, ParticlesOrder);
    dialog.ChestOpenBurstParticleSystem = AddEmitter(dialog.GetObject(), Burst, Layer::Dialogs, ParticlesOrder);
    dialog.ItemsContainer = page.At(0, CardsHeight).Group({}, "Cards").GetObject();
    // Places inside the container shrink with it: cards 3 apart stand 2.58 apart on the page.
    dialog.ItemsContainer->SetLocalScale(CardSize);

    auto& open = page.At(0, ButtonsHeight).Button("Open", "wideGreen", Call(dialog, &ZiboChestDialog::OpenChest));
    dialog.OpenButton = open.GetObject();
    Screen ways = page.At(0, ButtonsHeight).Row(0.4f);
    auto& video = ways.PictureButton("ui/button_purple", Call(dialog, &ZiboChestDialog::WatchAds), {2.6f, 1.3f});
    video.GetObject().SetName("Video");
    Screen offer = page.On(video.GetObject());
    offer.At(-0.6f, 0.07f).Picture("ui/icon_video", {0.85f, 0.85f});
    offer.At(0.2f, 0.07f).Value("x2", "button");
    offer.At(0.8f, 0.07f).Picture("ui/icon_coin", {0.6f, 0.6f});
    dialog.VideoButton = video.GetObject();
    auto& claim = ways.Button("Claim", "wideGreen", Call(dialog, &ZiboChestDialog::ClaimRewards));
    for (auto* button : {&video, &claim})
        Weighty::Mark(*button);
    // This is the whole row and not just the claim button, so hiding, growing or shrinking it
    // takes the video button along.
    dialog.ClaimButton = ways.GetObject();
}

// Both templates share Build. They differ in the chest's model and in the dialog's type, whose
// ExecuteOpenChest picks the chest to open.
const Template ZiboChestDialog::Prefab = DialogTemplate<ZiboChestDialog>(
    "ZiboChestDialog", [](ZiboChestDialog& dialog, DialogPage& page) { Build(dialog, page, ChestKind::Level); }, "");
const Template StarChestDialog::Prefab = DialogTemplate<StarChestDialog>(
    "StarChestDialog", [](StarChestDialog& dialog, DialogPage& page) { Build(dialog, page, ChestKind::Star); }, "");

void ZiboChestDialog::DialogCreated()
{
    LogManager::Debug(LogTags::ZiboChestDialog, "Chest Dialog Created");
    SimpleDialog::DialogCreated();
    BackgroundSpriteRenderer->SetAlpha(0);
    for (auto& hidden : {Circle, ChestTransform, OpenButton, ClaimButton})
        hidden->SetActive(false);
}

// Can run more than once for one dialog, so each part is put back to its starting value before it
// is animated.
void ZiboChestDialog::PlayDialogInAnimation()
{
    StopRoutines();  // another dialog may have come between
    PutInTheMiddle();
    Tween::Fade(*BackgroundSpriteRenderer, 1, 0.5f).SetEase(Ease::Linear);
    Circle->SetActive(true);
    Circle->SetLocalScale(0);
    Tween::Scale(*Circle, 1, 0.3f).SetEase(Ease::OutBack);
    // The out animation leaves it at 0.
    ChestTransform->SetLocalScale(1);
    // An unopened chest arrives from the beginning again. An opened one already belongs to the
    // player, so its contents and buttons appear without the show, even if Unpack was interrupted
    // halfway.
    if (!opened) {
        StartRoutine(Arrive());
    } else {
        EnableColliders();
        ShowAllCards();
        ShowButtons();
    }
}

Routine ZiboChestDialog::Arrive()
{
    ZiboChestItem::Prefab.Instantiate(&GetObject(), {}, false);  // unseen: its pictures come while the chest waits
    co_await Seconds{0.5};
    // From here on taps count, though the chest hasn't landed. OpenChest treats them as hurrying
    // until `waiting` runs.
    EnableColliders();
    AudioManager::Play(AudioTag::ChestFly, PlayMode::Frame);
    co_await Seconds{0.1};
    ChestTransform->SetActive(true);
    co_await Play("fall");
    Grow(*OpenButton);
    // This run is also the sign for OpenChest that the chest has landed and may be opened.
    waiting = StartRoutine(Wait());
}

Routine ZiboChestDialog::Wait()
{
    // A random start, then one after another: from 3 the chest plays the idles at 4, 0, 1 and so
    // on, so none comes twice in a row.
    nextIdle = Random::Range(0, int(ChestModel::Idles.size()));
    while (true) {
        // The pause also keeps the loop from spinning when the model lacks these clips, since Play
        // then returns at once.
        co_await Seconds{double(Random::Range(0.2f, 1.f))};
        nextIdle = (nextIdle + 1) % int(ChestModel::Idles.size());
        co_await Play(ChestModel::Idles[std::size_t(nextIdle)]);
    }
}

/// To its end. What the chest can't do it leaves out.
Routine ZiboChestDialog::Play(std::string clip)
{
    if (!ChestAnimation->clips.contains(clip)) co_return;
    ChestAnimation->Play(clip);
    // Ends as well when the chest is gone, so that nobody waits for a clip that can't finish.
    co_await Until{[chest = ChestAnimation] { return !chest || !chest->IsPlaying(); }};
}

void ZiboChestDialog::OnChestEvent(const std::string& event)
{
    if (event == "ChestFall") ChestFallParticleSystem->Play();
    if (event != "ChestBurst") return;
    ChestOpenBurstParticleSystem->Play();
    // Each reward may bring a burst, so the light's earlier tween is stopped before it jumps to
    // 1.18 and settles again.
    Tween::KillAll(*Circle);
    Circle->SetLocalScale(1.18f);
    Tween::Scale(*Circle, 1, 0.5f);
}

void ZiboChestDialog::OpenChest()
{
    // During the fall, and once the chest is open, a tap only hurries. This also keeps a second
    // tap from opening another chest.
    if (opened || !waiting.IsRunning()) return Hurry();
    LogManager::Debug(LogTags::ZiboChestDialog, "Chest Opened");
    // The rewards are booked here, before any of them is shown. Closing the dialog from now on
    // doesn't lose them.
    opened = ExecuteOpenChest();
    if (!opened) return Close();  // it was opened on another device
    // Ends the loop of idles, but a clip that has begun plays on; Unpack waits for its end.
    waiting.Stop();
    OpenButton->SetActive(false);
    StartRoutine(Unpack());
}

/// Those of what comes out, too.
bool ZiboChestDialog::ArePicturesReady() const
{
    // Needs `opened` to be filled. The rewards are checked by type, because the cards that will
    // show them may not have been made yet.
    bool all = Sprites::AreReady(GetObject());
    for (const auto& reward : opened->Content)
        all &= Sprites::IsReady(SharedImageLibrary::GetSpriteByInventoryType(reward.Type));
    return all;
}

Routine ZiboChestDialog::Unpack()
{
    constexpr double FirstCounts = 1.2, OthersCount = 0.55;  // seconds
    co_await Until{[this] { return !ChestAnimation->IsPlaying(); }};
    int count = int(opened->Content.size());
    for (int i = 0; i < count; ++i) {
        co_await Until{[this] { return ArePicturesReady(); }};
        // The first reward is tested before the last, so a single one gets "open". Four rewards
        // give "open", "open2", "open2", "open_last".
        ChestAnimation->Play(i == 0 ? "open" : i == count - 1 ? "open_last" : "open2");
        Ref<ZiboChestItem> card = AddCard(i);
        flight = card->FlyTo(CardPlace(i));
        if (CountsUp()) counting = card->PlayCountAnimation();
        // Hurry reaches only the motions that exist when the tap comes. A card made after it has
        // to take the speed over here.
        for (Tween* motion : {&flight, &counting})
            motion->SetTimeScale(speed);
        co_await flight;
        // The pause is fixed when it begins: 1.2 seconds become 0.4 after a hurry, but a tap
        // during the pause shortens only the following ones.
        if (CountsUp()) co_await Seconds{(i == 0 ? FirstCounts : OthersCount) / double(speed)};
    }
    ShowButtons();
}

// Makes a card at the chest's mouth and leaves it to the caller to move it with FlyTo or PutAt.
// The container shifts left by half the row's width: with three rewards the last place is 6, so it
// moves to -6 / 2 * 0.86 = -2.58 and the cards end up at -2.58, 0 and 2.58. The width counts all
// rewards, so the row doesn't shift as cards are added.
ZiboChestItem& ZiboChestDialog::AddCard(int index)
{
    // The cards stand in the middle together.
    ItemsContainer->SetLocalPosition({-CardPlace(int(opened->Content.size()) - 1).x / 2 * CardSize, CardsHeight});
    // Taken after the container has moved, since the mouth is expressed in the container's own
    // coordinates.
    Vec3 mouth = ItemsContainer->LocalPoint(ChestTransform->WorldPoint({0, ChestModel::MouthHeight}));
    auto& card = ZiboChestItem::Prefab.Instantiate<ZiboChestItem>(ItemsContainer.Get(), mouth);
    auto& group = card.GetObject().Add<SortingGroup>();
    group.layer = Layer::Dialogs;
    // Every card gets an order of its own, so that the pictures of two overlapping cards don't
    // mix.
    group.order = 100 + index;
    card.SetContent(opened->Content[std::size_t(index)]);
    cards.push_back(card);
    return card;
}

void ZiboChestDialog::ShowAllCards()
{
    ChestTransform->SetActive(true);
    ChestAnimation->Play("open_last");
    // Cards from an interrupted Unpack go first. The list is emptied in the same step, because
    // AddCard fills it anew and each reward would otherwise appear twice.
    for (auto& card : std::exchange(cards, {}))
        card->GetObject().Destroy();
    for (int i = 0; i < int(opened->Content.size()); ++i)
        AddCard(i).PutAt(CardPlace(i));
}

void ZiboChestDialog::ShowButtons()
{
    // Offered only if there are coins to double, they haven't been doubled yet and a video is at
    // hand.
    VideoButton->SetActive(CanBeDoubled() && opened->Coins.Amount() > 0 && !doubleCoin && AdvertLink::IsVideoReady());
    // Follows the decision about the video button, so that the row is arranged for what is really
    // shown.
    ClaimButton->Get<Stack>()->Arrange();
    Grow(*ClaimButton);
}

void ZiboChestDialog::Hurry()
{
    constexpr float Hurried = 3;
    // Set and not multiplied, so many taps are no faster than one. The field serves later cards,
    // the chest has its own speed, and the loop below reaches motions already under way.
    speed = Hurried;
    ChestAnimation->speed = Hurried;
    for (Tween* motion : {&flight, &counting})
        motion->SetTimeScale(Hurried);
}

void ZiboChestDialog::WatchAds()
{
    AdvertLink::ShowVideo([self = Ref(this), amount = opened->Coins.Amount()] {
        // Claimed before the dialog is looked at, so the player gets the coins even if it is gone
        // when the video ends.
        CoinsOnTheWay more = Claim({{InventoryItemType::Coins, amount}}, [] {});
        if (!self || std::exchange(self->doubleCoin, true)) return;
        // Joins both amounts for a single flight on closing: 50 and 50 fly as 100. `doubleCoin`
        // also keeps the advert after the flight away.
        self->opened->Coins = CoinsOnTheWay(self->opened->Coins.Amount() + more.Amount());
        self->Close();
    });
}

// Buttons go first, then the cards overlapping by half, then chest and light, and the backdrop
// last. With three cards these start at 0.2, 0.3 and 0.4 seconds, the chest at 0.5 and the
// backdrop at 0.7. The dialog is deactivated only when all of it is over.
Tween ZiboChestDialog::PlayDialogOutAnimation()
{
    constexpr float Each = 0.2f;
    // No tap may open or claim anything while the parts are leaving.
    DisableColliders();
    StopRoutines();
    Sequence out(*this);
    for (auto& button : {ClaimButton, OpenButton})
        out.Insert(0, Tween::Scale(*button, 0, Each));
    float after = Each;
    for (auto& card : cards) {
        out.Insert(after, Tween::Scale(card->GetObject(), 0, Each).SetEase(Ease::InBack))
            .Insert(after, Tween::LocalMoveY(card->GetObject(), -1, Each).SetEase(Ease::InBack));
        after += Each / 2;
    }
    for (auto& part : {Circle, ChestTransform})
        out.Insert(after, Tween::Scale(*part, 0, Each).SetEase(Ease::InBack));
    out.Insert(after + Each, Tween::Fade(*BackgroundSpriteRenderer, 0, 0.3f).SetEase(Ease::Linear));
    out.OnComplete([self = Ref(this)] { self->ActivateDialog(false); });
    return out;
}

void ZiboChestDialog::OnDialogClosed()
{
    constexpr int MostCoins = 15;
    FullscreenDialog::OnDialogClosed();
    // Closed without opening, there is nothing to hand out.
    if (!opened) return;
    // Read before the coins are moved away; the arguments below are evaluated in no fixed order.
    int amount = opened->Coins.Amount();
    // Half as many coins fly as were won, up to 15: 20 give 10, and 100 give 15. It is a task of
    // its own because the dialog's routines end with it. An advert follows only if there were
    // coins and the player hasn't already watched a video for them.
    Task(CollectCoins(std::move(opened->Coins), std::min(amount / 2, MostCoins), amount > 0 && !doubleCoin));
    FlyToLevel(opened->Content);
}

}  // namespace game
