/*
 * Builds and animates a card that shows one reward. SetContent has to come first: it fills the
 * card and leaves it face down. Then either FlyTo plays the way from the chest to the card's
 * place, turning it over in the air, or PutAt shows it there at once. PlayCountAnimation may run
 * beside the flight, since it moves only the count's text, and both return their sequence so that
 * the caller can wait for it or change its pace.
 */
#include "game/events/chests/opening/ZiboChestItem.h"

#include "engine/files/Texts.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/effects/Emitter.h"
#include "game/shell/images/SharedImageLibrary.h"

namespace game {

namespace {

/// The short names, which fit a card.
std::string TitleOf(InventoryItemType type)
{
    switch (type) {
        case InventoryItemType::Coins:
            return "Coins2";
        case InventoryItemType::Life:
            return "Life";
        case InventoryItemType::BoxingGlove:
            return "BoxingShort";
        case InventoryItemType::DiscoBall:
            return "Disco";
        // Types without a short name here keep their usual term.
        default:
            return TermOf(type);
    }
}

// `perSecond` also chooses the kind: 0 gives a single burst of `count`, anything above it a stream
// that loops until it is stopped.
ParticleSystem& AddSparks(Object& card, int count, float perSecond = 0)
{
    return AddEmitter(card,
                      {.Pictures = {"effects/sparkle", "effects/star"},
                       .Count = count,
                       .PerSecond = perSecond,
                       .Loops = perSecond > 0,
                       .Lifetime = {0.35f, 0.7f},
                       .Speed = {1, 3.5f},
                       .Size = {0.2f, 0.45f},
                       .Rotation = 0,
                       .Box = {2.4f, 3.4f},
                       .Drag = 2,
                       .Colors = {Color::Rgb(0xFFE27A), White},
                       .SizeOverLife = {1, 0.2f},
                       .FromEdge = true},
                      Layer::Dialogs, 50);
}

}  // namespace

const Template ZiboChestItem::Prefab("ChestCard", [](Object& object) {
    auto& card = object.Add<ZiboChestItem>();
    Screen screen(object, Layer::Dialogs);
    card.BackFace = screen.At(0, 0).Picture("chests/card_back").GetObject();
    Screen front = screen.At(0, 0).Group({}, "Front");
    card.FrontFace = front.GetObject();
    front.At(0, 0).Picture("chests/card");
    card.TitleText = front.At(0, 1.37f).Value("", "headline", {2.1f, 0.55f});
    card.RewardSpriteRenderer = front.At(0, 0.08f).Picture("ui/icon_gift", {1.75f, 1.75f});
    card.CountText = front.At(0, -1.28f).Value("", "time", {2.1f, 0.8f});
    card.PlaceParticle = AddSparks(object, 16);
    card.CounterHitParticle = AddSparks(object, 26);
    card.CounterContinousParticle = AddSparks(object, 0, 30);
});

void ZiboChestItem::SetContent(const Reward& content)
{
    // Stored before ShowCount, which looks at the reward's type.
    reward = content;
    RewardSpriteRenderer->sprite = SharedImageLibrary::GetSpriteByInventoryType(reward.Type);
    TitleText->text = Texts::Get(TitleOf(reward.Type));
    ShowCount(reward.Amount);
    Turn(false);
}

void ZiboChestItem::ShowCount(int count)
{
    // A life shows a word, whatever the count, so the text stays the same even while the number is
    // animated.
    CountText->text = reward.Type == InventoryItemType::Life ? Texts::Get("Full") : "+" + std::to_string(count);
}

void ZiboChestItem::Turn(bool toFront)
{
    BackFace->SetActive(!toFront);
    FrontFace->SetActive(toFront);
}

// Leaves the chest at 0.3 seconds, begins to turn at 0.6, shows its front at 0.75, heads for its
// place at 0.9 and lands at 1.2. Each time builds on the one before, so changing one moves all
// that follow.
Sequence ZiboChestItem::FlyTo(Vec3 localPlace)
{
    constexpr float Leaves = 0.3f, Turns = Leaves + 0.3f, Shows = Turns + 0.15f, Lands = Shows + 0.15f;
    Object& card = GetObject();
    // Keeps the card unseen inside the chest until it leaves.
    card.SetLocalScale(0);
    Sequence flight(*this);
    flight
        .Call(Leaves,
              [card = Ref<Object>(card)] {
                  card->SetLocalScale(0.2f);
                  AudioManager::Play(AudioTag::ChestCardFly);
              })
        .Insert(Leaves, Tween::Scale(card, 1.2f, 0.3f).SetEase(Ease::OutSine))
        .Insert(Leaves, Tween::LocalMoveY(card, 0.57f, 0.3f).SetEase(Ease::OutSine))
        .Insert(Turns, Tween::ScaleX(card, 0, 0.15f).SetEase(Ease::InSine))
        .Insert(Turns, Tween::Rotate(card, 8, 0.15f).SetEase(Ease::Linear))
        .Call(Shows,
              [self = Ref(this)] {
                  // The width is 0 at this moment, so nobody sees the faces being exchanged.
                  self->Turn(true);
                  AudioManager::Play(AudioTag::ChestCardTurn);
              })
        .Insert(Shows, Tween::ScaleX(card, 1.2f, 0.15f).SetEase(Ease::OutSine))
        .Insert(Shows, Tween::Rotate(card, 0, 0.15f).SetEase(Ease::Linear))
        .Insert(Lands, Tween::Scale(card, 1, 0.3f).SetEase(Ease::OutBack))
        .Insert(Lands, Tween::LocalMove(card, localPlace, 0.3f).SetEase(Ease::InOutSine));
    flight.OnComplete([self = Ref(this)] {
        AudioManager::Play(AudioTag::ChestCardLand);
        self->PlaceParticle->Play();
    });
    return flight;
}

// The end of FlyTo without its sound and sparks. The count needs nothing, as SetContent has
// already written the full amount.
void ZiboChestItem::PutAt(Vec3 localPlace)
{
    GetObject().SetLocalPosition(localPlace);
    GetObject().SetLocalScale(1);
    Turn(true);
}

Sequence ZiboChestItem::PlayCountAnimation()
{
    constexpr float Begins = 1, SettleSeconds = 0.8f;
    bool isCoins = reward.Type == InventoryItemType::Coins;
    // The steps are the sounds heard. Coins get 15 however many there are, in 1.3 seconds; other
    // rewards get one for each piece and 0.1 seconds for it, so 5 pieces take half a second.
    int steps = isCoins ? 15 : reward.Amount;
    float start = isCoins ? Begins : Begins + 0.2f, duration = isCoins ? 1.3f : 0.1f * float(reward.Amount);
    Object& text = CountText->GetObject();
    // Hidden until the count begins at 1 second; otherwise the full amount would be seen as soon
    // as the card turns at 0.75.
    text.SetActive(false);
    Sequence counting(*this);
    counting
        .Call(Begins,
              [self = Ref(this), isCoins] {
                  self->ShowCount(0);
                  self->CountText->GetObject().SetActive(true);
                  if (isCoins) self->CounterContinousParticle->Play();
              })
        .Insert(start, Tween::Scale(text, isCoins ? 1.8f : 2.2f, duration).SetEase(Ease::Linear))
        .Insert(start, Tween::Number(
                           0, 1, duration,
                           [self = Ref(this), steps, heard = 0](float part) mutable {
                               // The small addition makes up for rounding: 0.3 of 10 may come out
                               // as 2.9999998, which would be cut to 2 instead of 3.
                               self->ShowCount(int(part * float(self->reward.Amount) + 0.001f));
                               int step = int(part * float(steps) + 0.001f);
                               // Sounds once when the step changes. The start at 0 is silent, and
                               // a slow frame that skips several steps makes one sound.
                               if (step == std::exchange(heard, step)) return;
                               bool isCoins = self->reward.Type == InventoryItemType::Coins;
                               AudioManager::Play(isCoins ? AudioTag::UiCoinCollect : AudioTag::ChestCardCountIncrease);
                           },
                           this)
                           .SetEase(Ease::Linear))
        .Insert(start + duration + 0.1f, Tween::Scale(text, 1, SettleSeconds).SetEase(Ease::OutElastic))
        .Call(start + duration + 0.2f, [self = Ref(this)] {
            // Comes 0.2 seconds after the last number; for coins that is 1 + 1.3 + 0.2 = 2.5
            // seconds from the start.
            self->CounterContinousParticle->Stop();
            self->CounterHitParticle->Play();
            AudioManager::Play(AudioTag::UiGameplayStar3, PlayMode::Frame);
        });
    return counting;
}

}  // namespace game
