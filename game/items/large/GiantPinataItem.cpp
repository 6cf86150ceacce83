#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/items/mechanics/joined/HitMerger.h"
#include "game/playscreen/effects/EffectParts.h"

namespace game {

namespace {

/// Hangs over four cells and swings away from what hits it. Only blasts hurt it, and each one once.
class GiantPinataItem : public LayeredItem {
public:
    void AfterPoolInit() override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }

protected:
    void DecreaseLayerCount() override;

private:
    HitMerger merger{HitMerger::Window::StartsAnew};
    bool belongsToEarlierHit = false;
    Direction lastDirection = Direction::None;
    Tween swing;
};

const std::vector<Color> Paper = {Color::Rgb(0xFF6FD0), Color::Rgb(0xFFD25A), Color::Rgb(0x57D3FF),
                                  Color::Rgb(0x8BE04E)};

const Template GiantPinataTemplate("GiantPinata", [](Object& object) {
    auto& pinata = object.Add<GiantPinataItem>();
    Object& shape = AddShape(pinata);
    shape.SetLocalPosition({0.5f, 1.4f});  // where it hangs
    pinata.CurrentSpriteRenderer->GetObject().SetLocalPosition({0, -0.9f});
    AddFakeItems(pinata, OtherCellsOf(ItemType::GiantPinata));
});
const Template PaperLoss = Effect("PinataPaper", {Chips(14, Paper, {"effects/confetti_1", "effects/confetti_2"})});
const Template PinataBurst =
    Effect("GiantPinataBurst", {Flash(4, 0.3f, White), Wave(4, 0.4f, Paper[1]),
                                Chips(34, Paper, {"effects/confetti_1", "effects/confetti_2", "effects/confetti_3"}),
                                Sparkles(12, {White, Paper[1]})});

}  // namespace

const ItemKind kinds::GiantPinata{
    .Type = ItemType::GiantPinata,
    .GoalPicture = "goals/giant_pinata",
    .Traits = {.Score = 5000, .Falls = false, .FitsInBubble = false},
    .Layers = {{"items/giant_pinata_1", {AudioTag::ItemGiantPinata_3}, &PinataBurst},
               {"items/giant_pinata_2", {AudioTag::ItemGiantPinata_1_2}, &PaperLoss},
               {"items/giant_pinata_3", {AudioTag::ItemGiantPinata_1_2}, &PaperLoss}},
    .Resources = {.Prefab = &GiantPinataTemplate},
};

void GiantPinataItem::AfterPoolInit()
{
    LayeredItem::AfterPoolInit();
    merger.Reset();
    belongsToEarlierHit = false;
}

void GiantPinataItem::InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom)
{
    lastDirection = comingFrom;
    belongsToEarlierHit = merger.Repeats(by);
}

bool GiantPinataItem::TryExplode(bool forceSameFrame)
{
    return (forceSameFrame || !belongsToEarlierHit) && LayeredItem::TryExplode(forceSameFrame);
}

void GiantPinataItem::ExplodeByBlasterItem()
{
    belongsToEarlierHit = false;
    LayeredItem::ExplodeByBlasterItem();
}

void GiantPinataItem::DecreaseLayerCount()
{
    LayeredItem::DecreaseLayerCount();
    swing.Kill();
    Object& shape = *RelativeContainer;
    float away = lastDirection == Direction::Left ? 16.f : -16.f;
    Sequence sequence(shape);
    for (float degrees : {away, -0.6f * away, 0.3f * away, 0.f})
        sequence.Append(Tween::Rotate(shape, degrees, 0.22f).SetEase(Ease::InOutSine));
    swing = sequence;
}

}  // namespace game
