/*
 * Spawns pooled coins, hearts and boosters, scatters or lines them up at a start and flies them to
 * a target, while a "+N" rises for coins and lives. Each flying coin carries its own part of a
 * CoinsOnTheWay, so the coin bar can count up landing by landing. Landing callbacks run later and
 * look their target up again or check it, as it may be gone by then. The runs handed back to
 * callers end by reckoned time and don't watch the flights.
 */
#include "game/map/hud/MapUIAnimationController.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/files/Texts.h"
#include "engine/tween/Tween.h"
#include "game/map/MapManager.h"
#include "game/map/hud/Hit.h"
#include "game/map/hud/InboxTab.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"
#include "game/map/page/LevelButton.h"
#include "game/map/page/NewMapPage.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/pools/ObjectPool.h"
#include "game/shell/screens/Screen.h"

namespace game {

namespace {

constexpr int PrizeInFront = 2000;  // of open dialogs
// A flight takes 0.3 + 0.1 + 1.3 = 1.7 seconds after its own delay, so FlightSeconds has to follow
// when a step in Fly changes.
constexpr float Apart = 0.1f, FlightSeconds = 1.7f;

/// A coin, a heart or a booster that flies to where it is counted or used.
struct CollectCoin : Component {
    static const Template Coin, Heart, Booster;
    Ref<SpriteRenderer> Picture;
    CoinsOnTheWay coins;

    void Fly(Vec3 start, Vec3 target, float after, std::function<void()> landed)
    {
        Object& object = GetObject();
        object.SetPosition(start);
        object.SetLocalScale(0);
        Sequence flight(object);
        flight.AppendInterval(after)
            .Append(Tween::Scale(object, 1, 0.3f).SetEase(Ease::OutSine))
            .AppendInterval(0.1f)
            .Append(Tween::Move(object, target, 1.3f).SetEase(Ease::InBack, 1.2f));
        // The landing effects come first, then the coins are let go so that the bar may count
        // them, and the object returns to the pool last, holding nothing.
        flight.OnComplete([self = Ref(this), landed = std::move(landed)] {
            landed();
            self->coins = {};
            ObjectPool::Recycle(self.Get());
        });
    }
    // A coin that is disabled in mid-flight still gives up its share, so the bar doesn't hold the
    // amount back for good. After a normal landing the share is already empty.
    void Disabled() override { coins = {}; }
};

/// A coin turns as it flies, no two in step, and comes out of the dark.
struct TurningCoin : Component {
    // Colour, scale and turn start afresh here, because Disabled stops the tweens wherever they
    // happen to be.
    void Enabled() override
    {
        constexpr float HalfTurn = 0.4f;
        auto& coin = *GetObject().Get<SpriteRenderer>();
        coin.color = Color::Rgb(0x655D36).WithAlpha(0);
        Tween::Tint(coin, White, 0.5f);
        GetObject().SetLocalScale(1);
        Tween turn = Tween::ScaleX(GetObject(), -1, HalfTurn);
        turn.SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
        turn.Goto(Random::Range(0.f, HalfTurn));
    }
    void Disabled() override
    {
        // The turn loops without end, so it would go on with the coin back in the pool. The tint
        // belongs to the renderer and needs its own call.
        Tween::KillAll(GetObject());
        Tween::KillAll(*GetObject().Get<SpriteRenderer>());
    }
};

/// Many at one place would look like one.
Vec3 Scattered(Vec3 start)
{
    return start + Vec3{Random::Range(-0.75f, 0.75f), Random::Range(-0.4f, 0.4f)};
}

CollectCoin& BuildFlying(Object& object, const char* picture, float size = 0.85f)
{
    auto& flying = object.Add<CollectCoin>();
    flying.Picture = Screen(object, Layer::Dialogs, PrizeInFront).At(0, 0).Picture(picture, {size, size});
    return flying;
}

const Template CollectCoin::Coin("FlyingCoin", [](Object& object) {
    // The turn goes on the picture's object and not on the flying one, whose scale Fly animates.
    BuildFlying(object, "ui/icon_coin").Picture->GetObject().Add<TurningCoin>();
});
const Template CollectCoin::Heart("FlyingHeart", [](Object& object) { BuildFlying(object, "ui/icon_heart"); });
// The hammer is just a first picture; StartBoosterCollectAnimation sets the sprite of each item.
const Template CollectCoin::Booster("FlyingBooster",
                                    [](Object& object) { BuildFlying(object, "boosters/hammer_icon", 1.5f); });

const Template AmountText("CollectAmount", [](Object& object) {
    Screen(object, Layer::Dialogs, PrizeInFront + 1).At(0, 0).Value("", "banner", {4, 1.2f});
});

}  // namespace

void MapUIAnimationController::Created()
{
    ObjectPool::CreatePool(CollectCoin::Coin, 5);
    ObjectPool::CreatePool(CollectCoin::Heart);
    ObjectPool::CreatePool(AmountText, 2);
}

Run MapUIAnimationController::StartCoinCollectAnimation(CoinsOnTheWay coins, int count, Vec3 start)
{
    // Read before the loop, since each Split lowers the amount that all copies share.
    int amount = coins.Amount();
    StartCollectAmountAnimation(amount, start);
    for (int left = count; left > 0; --left) {
        auto& coin = ObjectPool::Spawn<CollectCoin>(CollectCoin::Coin);
        // Divides what is left by the coins left, rounded up, so the parts add up exactly. 7 on 3
        // coins gives 9 / 3 = 3, then 5 / 2 = 2, then 2. With more coins than amount the last ones
        // carry 0.
        coin.coins = coins.Split((coins.Amount() + left - 1) / left);
        coin.Fly(Scattered(start), CoinCollectPosition->Position(), Apart * float(count - left), [] {
            if (auto* bar = MapCoinsDisplay::InstanceOrNull()) bar->PlayHitAnimation();
            AudioManager::Play(AudioTag::UiCoinCollect);
        });
    }
    if (amount > 1) AudioManager::Play(AudioTag::LevelWinCoinReward, PlayMode::Single);
    return StartRoutine(UntilLanded(count));
}

// Nothing is held back here as it is for coins: each landing reads the whole inbox count, so lives
// that were stored beforehand all show with the first heart.
Run MapUIAnimationController::StartLifeCollectAnimation(int amount, int count, Vec3 start)
{
    StartCollectAmountAnimation(amount, start);
    for (int i = 0; i < count; ++i)
        ObjectPool::Spawn<CollectCoin>(CollectCoin::Heart)
            .Fly(Scattered(start), LifeCollectPosition->Position(), Apart * float(i), [] {
                if (auto* tab = InboxTab::InstanceOrNull()) {
                    tab->PlayHitAnimation();
                    tab->UpdateToCurrentCount();
                }
                AudioManager::Play(AudioTag::UiLifeCollect);
            });
    return StartRoutine(UntilLanded(count));
}

void MapUIAnimationController::StartBoosterCollectAnimation(const std::vector<InventoryItemType>& boosters, Vec3 start)
{
    constexpr float BetweenThem = 1.7f;
    Object& button = MapManager::Instance().NewMapContent->CurrentLevelButton().GetObject();
    for (std::size_t i = 0; i < boosters.size(); ++i) {
        auto& booster = ObjectPool::Spawn<CollectCoin>(CollectCoin::Booster);
        booster.Picture->sprite = SharedImageLibrary::GetSpriteByInventoryType(boosters[i]);
        // Centres the row on the start: two boosters stand at -0.85 and 0.85, three at -1.7, 0 and
        // 1.7.
        Vec3 place = start + Vec3{(float(i) - float(boosters.size() - 1) / 2) * BetweenThem, 0};
        booster.Fly(place, button.Position(), Apart * float(i), [button = Ref(button)] {
            if (button) GiveWay(*button);
            AudioManager::Play(AudioTag::UiLifeCollect);
        });
    }
}

Routine MapUIAnimationController::UntilLanded(int count)
{
    // Ten coins give 0.1 * 10 + 1.7 = 2.7 seconds. The last one sets off after 0.9 and lands at
    // 2.6, which leaves a tenth to spare.
    co_await Seconds{double(Apart) * count + double(FlightSeconds)};
}

void MapUIAnimationController::StartCollectAmountAnimation(int amount, Vec3 start)
{
    Object& object = ObjectPool::Spawn(AmountText);
    auto& text = *object.GetAll<TextRenderer>().front();
    // A pooled text comes back as its last use left it, so text, alpha, place and scale are all
    // set before the tweens start.
    text.text = "+" + std::to_string(amount);
    text.SetAlpha(0);
    object.SetPosition(start);
    object.SetLocalScale(0);
    Sequence rise(object);
    rise.Insert(0, Tween::Fade(text, 1, 1))
        .Insert(0, Tween::Scale(object, 1, 0.5f).SetEase(Ease::OutSine))
        .Insert(0, Tween::MoveY(object, start.y + 2, 2).SetEase(Ease::InQuad))
        .Insert(1.5f, Tween::Fade(text, 0, 0.5f));
    rise.OnComplete([object = Ref(object)] { ObjectPool::Recycle(object.Get()); });
}

void MapUIAnimationController::StartCoinCollectAnimationWithKey(int amount, const std::string& key)
{
    constexpr float Lowest = -6, Highest = 3.6f;
    // Taking the entry out makes a key work once: a second call finds nothing and returns. An
    // entry whose object has gone is dropped as well.
    auto found = PositionDictionary.extract(key);
    if (found.empty() || !found.mapped().At) return;
    Vec3 start = found.mapped().At->Position();
    // Keeps the start within this height range even if the registered object has scrolled beyond
    // it.
    start.y = std::clamp(start.y, Lowest, Highest);
    StartCoinCollectAnimation(CoinsOnTheWay(amount), amount, start);
}

void MapUIAnimationController::InformTeamLeaveAndRequestLimit(double secondsLeft, int userId)
{
    // Counts the minute that has begun: 61 seconds give 2 and 150 give 3. From 60 seconds down the
    // singular text is used, without a number.
    MapManager::Instance().ShowErrorMessage(
        secondsLeft > 60 ? Texts::Get("WaitForHelpPlural", {std::to_string(std::int64_t(secondsLeft / 60) + 1)})
                         : Texts::Get("WaitForHelpSingular"));
    // The entry stays registered, unlike in StartCoinCollectAnimationWithKey, so it can be refused
    // again or still send coins later.
    auto place = PositionDictionary.find("LifeReq" + std::to_string(userId));
    if (place != PositionDictionary.end() && place->second.Refused) place->second.Refused();
}

}  // namespace game
