/*
 * Runs a single bonus card from its idle shake to its turn and, if it was picked, its celebration.
 * The face is a ZiboChestItem inside the item: shaking and flipping move that inner card, while
 * the picked card's jump scales the outer object, so the two don't disturb each other.
 * DailyBonusDialog sets the button's action and says when to turn.
 */
#include "game/events/dailybonus/DailyBonusItem.h"

#include "game/playscreen/effects/Celebration.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

const Template DailyBonusItem::Prefab("DailyBonusItem", [](Object& object) {
    auto& item = object.Add<DailyBonusItem>();
    object.Add<SortingGroup>().layer = Layer::Dialogs;
    Screen screen(object, Layer::Dialogs, -1);
    auto& glow = screen.At(0, 0).Picture("effects/light_burst", {6, 6});
    glow.effect.additive = 0.6f;
    glow.GetObject().SetActive(false);
    item.CardGlow = glow;
    item.Card = ZiboChestItem::Prefab.Instantiate<ZiboChestItem>(&object);
    item.Card->GetObject().SetLocalScale(Size);
    // The click area has no action yet; DailyBonusDialog::Deal sets it for each card.
    item.Button = screen.At(0, 0).Area({2.5f, 3.3f}, nullptr);
    item.Button->GetObject().SetName("DailyBonusCard");
    item.ExplosionParticle = AddStarBurst(object, 50, 10, 60);
    item.ExplosionParticle->radius = 1;
});

void DailyBonusItem::SetContent(const Reward& reward)
{
    Card->SetContent(reward);
    const bool isOne = reward.Type != InventoryItemType::Coins && reward.Type != InventoryItemType::Life;
    // Coins and lives show their amount, such as "+50", and the other rewards none. This comes
    // last so that it replaces any text set by the card itself.
    Card->CountText->text = isOne ? "" : "+" + std::to_string(reward.Amount);
}

void DailyBonusItem::Turn(float delay, bool selected)
{
    constexpr float Half = 0.2f, Lands = 0.45f;
    Object& card = Card->GetObject();
    // A shake may still be running, so it is stopped and its tilt and scale are undone before the
    // flip.
    Tween::KillAll(card);
    card.SetLocalRotation(0);
    card.SetLocalScale(Size);
    Sequence turn(*this);
    // The card narrows to nothing, changes its face while it can't be seen, and widens again.
    // Without delay the face changes at 0.2 seconds and the card is open at 0.4.
    turn.Insert(delay, Tween::ScaleX(card, 0, Half).SetEase(Ease::Linear))
        .Call(delay + Half,
              [self = Ref(this), selected] {
                  self->Card->Turn(true);
                  if (!selected) self->Dim();
              })
        .Insert(delay + Half, Tween::ScaleX(card, Size, Half).SetEase(Ease::Linear));
    if (!selected) return;
    Object& object = GetObject();
    // Lifts the picked card above its neighbours, as it grows over them.
    object.Get<SortingGroup>()->order += 300;
    AudioManager::Play(AudioTag::DailyBonusCardTurn, PlayMode::Frame);
    // These times don't include `delay`; they fit the flip because TurnAll passes 0 for the picked
    // card.
    turn.Insert(0, Tween::Scale(object, 1.7f, 0.2f).SetEase(Ease::OutExpo))
        .Insert(0.2f, Tween::Scale(object, 1.2f, 0.2f).SetEase(Ease::InExpo))
        .Call(Lands, [self = Ref(this)] { self->Celebrate(); });
}

/// The one that was picked shines.
void DailyBonusItem::Dim()
{
    for (SpriteRenderer* part : Card->FrontFace->GetAll<SpriteRenderer>())
        part->color = Color::Rgb(0xC2CBEC);
}

void DailyBonusItem::Celebrate()
{
    AudioManager::Play(AudioTag::DailyBonusCardLand, PlayMode::Frame);
    ExplosionParticle->Play();
    // Once it hangs beside the cards, the glow no longer takes part in the item's own scaling.
    CardGlow->GetObject().SetParent(GetObject().Parent());  // behind the other cards: they can still be read
    CardGlow->order = BehindCards;
    CardGlow->GetObject().SetActive(true);
    Tween::Scale(CardGlow->GetObject(), 1.25f, 1).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
}

void DailyBonusItem::PlayRareIdle()
{
    Object& card = Card->GetObject();
    Sequence shake(card);
    for (float angle : {5.f, -5.f, 4.f, -3.f, 0.f})
        shake.Append(Tween::Rotate(card, angle, 0.09f).SetEase(Ease::InOutSine));
    // Growing and shrinking end at 0.45 seconds, together with the five turns of 0.09, the last of
    // which brings the card back to 0 degrees.
    shake.Insert(0, Tween::Scale(card, Size * 1.06f, 0.2f)).Insert(0.25f, Tween::Scale(card, Size, 0.2f));
}

}  // namespace game
