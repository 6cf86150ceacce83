/*
 * Makes a hanging item lose layers to blasts and swing away from them.
 * InformToBeExplodedBySpecialItem has to come before the hit, because it stores the direction and
 * whether the same blast has struck already. TryExplode reads that answer to turn repeats away,
 * and DecreaseLayerCount uses both to choose the flying paper and the swing. The item covers
 * several cells, so one blast can report to it more than once.
 */
#include "game/items/Kinds.h"
#include "game/items/mechanics/LayeredItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/items/mechanics/joined/HitMerger.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// Where a hit sends it: to the sides it turns around its hook, up and down it bobs below it.
struct Way {
    // Degrees turns the shape; Stretch is added to its height of 1, so -0.18 shortens it to 0.82.
    float Degrees = 0, Stretch = 0;
    Template Paper;  ///< what flies off
};

/// Hangs over four cells and swings away from what hits it. Only blasts hurt it, and each one once.
class GiantPinataItem : public LayeredItem {
public:
    void AfterPoolInit() override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }
    void PlayOnExplodeStartedAnimation() override;

protected:
    void DecreaseLayerCount() override;

private:
    void Swing(const Way& way);

    HitMerger merger{HitMerger::Window::StartsAnew};
    // Holds the answer for the latest blast reported; it stays until the next report, a blaster or
    // a reset.
    bool belongsToEarlierHit = false;
    Direction lastDirection = Direction::None;
    Tween swing;
};

constexpr float SecondsEachWay = 0.22f, PictureDelay = 0.1f;
constexpr Vec3 Middle{0.5f, 0.5f};
// Has to stand above the templates and ways that use it. Objects in one file are initialised from
// top to bottom, and PaperLoss already reads this list while they are being built.
const std::vector<Color> Paper = {Color::Rgb(0xFF6FD0), Color::Rgb(0xFFD25A), Color::Rgb(0x57D3FF),
                                  Color::Rgb(0x8BE04E)};

const Template GiantPinataTemplate("GiantPinata", [](Object& object) {
    auto& pinata = object.Add<GiantPinataItem>();
    Object& shape = AddShape(pinata);
    // The shape's origin is the hook, and the picture hangs 0.9 below it, which puts its centre at
    // {0.5, 0.5}, the middle of the four cells. Rotation and scaling of the shape therefore start
    // from the hook.
    shape.SetLocalPosition({0.5f, 1.4f});  // where it hangs
    pinata.CurrentSpriteRenderer->GetObject().SetLocalPosition({0, -0.9f});
    AddFakeItems(pinata, OtherCellsOf(ItemType::GiantPinata));
});
const Template PinataBurst =
    Effect("GiantPinataBurst", {Flash(4, 0.3f, White), Wave(4, 0.4f, Paper[1]),
                                Chips(34, Paper, {"effects/confetti_1", "effects/confetti_2", "effects/confetti_3"}),
                                Sparkles(12, {White, Paper[1]})});

// The direction is in degrees: 0 flies right, 90 up, 180 left and 270 down, as the four ways below
// use it.
Template PaperLoss(std::string name, float direction)
{
    Emitter paper = Chips(18, Paper, {"effects/confetti_1", "effects/confetti_2"});
    paper.Direction = direction;
    paper.DirectionSpread = 30;
    paper.Radius = 0.5f;
    paper.Speed = {4, 9};
    paper.Drag = 2;
    paper.Gravity = 7;
    return Effect(std::move(name), {paper});
}

const Way ToRight{.Degrees = 16, .Paper = PaperLoss("PinataPaperToRight", 0)};
const Way ToUp{.Stretch = -0.18f, .Paper = PaperLoss("PinataPaperToUp", 90)};
const Way ToLeft{.Degrees = -16, .Paper = PaperLoss("PinataPaperToLeft", 180)};
const Way ToDown{.Stretch = 0.18f, .Paper = PaperLoss("PinataPaperToDown", 270)};

const Way& AwayFrom(Direction hit)
{
    // A hit from the left sends it right, one from below sends it up. Whatever isn't left, down or
    // up goes to the left, Direction::None included.
    return hit == Direction::Left ? ToRight : hit == Direction::Down ? ToUp : hit == Direction::Up ? ToDown : ToLeft;
}

}  // namespace

const ItemKind kinds::GiantPinata{
    .Type = ItemType::GiantPinata,
    .GoalPicture = "goals/giant_pinata",
    .Traits = {.Score = 5000, .Falls = false, .FitsInBubble = false, .TakesShadow = true},
    .Layers = {{"items/giant_pinata_1", {AudioTag::ItemGiantPinata_3}},
               {"items/giant_pinata_2", {AudioTag::ItemGiantPinata_1_2}},
               {"items/giant_pinata_3", {AudioTag::ItemGiantPinata_1_2}}},
    .Resources = {.Prefab = &GiantPinataTemplate,
                  .Particles = {&PinataBurst, &ToRight.Paper, &ToUp.Paper, &ToLeft.Paper, &ToDown.Paper}},
};

void GiantPinataItem::AfterPoolInit()
{
    LayeredItem::AfterPoolInit();
    // A blast remembered from the item's previous use must not make the first new one look like a
    // repeat.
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
    // A forced hit gets through even as a repeat; otherwise the base is not asked at all.
    return (forceSameFrame || !belongsToEarlierHit) && LayeredItem::TryExplode(forceSameFrame);
}

void GiantPinataItem::ExplodeByBlasterItem()
{
    // No report precedes this hit, so an old answer could still be standing, and
    // DecreaseLayerCount would then leave out the swing.
    belongsToEarlierHit = false;
    LayeredItem::ExplodeByBlasterItem();
}

void GiantPinataItem::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(PinataBurst, GetObject().Position() + Middle);
}

void GiantPinataItem::DecreaseLayerCount()
{
    // Comes before the count goes down, so the sound is that of the layer being lost.
    PlaySoundOfLayer();
    --LayerCount;
    const Way& way = AwayFrom(lastDirection);
    ParticlePool::PlayParticle(way.Paper, GetObject().Position() + Middle);
    // A forced repeat costs a layer and throws paper, but the swing that its blast began goes on
    // undisturbed.
    if (!belongsToEarlierHit) Swing(way);
    // The new picture comes 0.1 seconds late, when the paper is already in the air.
    Tween::After(PictureDelay, [self = LifeRef<GiantPinataItem>(this)] { self->UncoverLayer(); }, this);
}

void GiantPinataItem::Swing(const Way& way)
{
    // A swing lasts 0.88 seconds, so the next blast may find one running on the same shape.
    swing.Kill();
    Object& shape = *RelativeContainer;
    Sequence sequence(shape);
    // Swings out, back past the middle and to rest. ToRight turns to 16, -9.6, 4.8 and 0 degrees;
    // ToUp scales the height to 0.82, 1.108, 0.946 and 1.
    for (float part : {1.f, -0.6f, 0.3f, 0.f}) {
        const float length = 1 + part * way.Stretch;
        sequence.Append(Tween::Rotate(shape, part * way.Degrees, SecondsEachWay).SetEase(Ease::InOutSine));
        // Runs beside the rotation. Both are set even where the way leaves one at rest, which
        // brings back whatever tilt or stretch an interrupted swing left behind.
        sequence.Join(Tween::ScaleY(shape, length, SecondsEachWay).SetEase(Ease::InOutSine));
    }
    swing = sequence;
}

}  // namespace game
