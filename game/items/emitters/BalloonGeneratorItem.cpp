/*
 * Throws a balloon for each target cell and sends it there along a curve. PlayThrowAnimation takes
 * a flight from the pool, gives it a callback and a target and starts it with Fly; Land ends it,
 * delivers and recycles it. The target is read only at delivery, so a balloon can still change its
 * cell on the way. The generator and its flights share no state beyond what the callback copies.
 */
#include <cmath>
#include <numbers>

#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/mechanics/sending/Delivery.h"
#include "game/items/mechanics/sending/FlightPath.h"
#include "game/items/mechanics/sending/GeneratorBasedItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

/// Blows a balloon up with each hit and lets it fly onto the board.
class BalloonGeneratorItem : public GeneratorBasedItem {
public:
    BalloonGeneratorItem() : GeneratorBasedItem(ItemType::Balloon) {}

    void Setup(const ItemDescription& description) override;
    void Sleep() override;
    void UpdateView() override;
    ItemLook GetLook() const override { return {.Direction = looksLeft ? "left" : "right"}; }
    void ChangeSorting(Sorting sorting) override;

protected:
    void PlayThrowAnimation(const std::vector<Cell*>& targets) override;

private:
    bool looksLeft = false, isSleeping = false;
};

/// A balloon on its way. Pooled.
class BalloonGeneratorThrowAnimation : public Delivery {
public:
    /// Rises out of the generator, then drifts to its target.
    void Fly(const Cell& from, bool toTheLeft);
    /// Turns it to where it flies.
    void LateUpdate() override;

    // Must be set before Fly, which plans the curve to it. Land may replace it.
    Ref<Cell> Target;
    Ref<Object> Container;  ///< turns, with the balloon and what hangs from it
    Ref<SpriteRenderer> CurrentSpriteRenderer, TailSpriteRenderer, ShadowSprite;
    Ref<ParticleSystem> TrailParticle;

private:
    void Squash();
    /// String, shadow and trail.
    void ShowWake(bool on);
    void Land();

    // Where it was at the last LateUpdate; the difference gives the heading.
    Vec3 lastPlace;
};

constexpr int FlyingOrder = 1620;
constexpr float StartDelay = 0.07f, RiseSeconds = 0.25f, GrowSeconds = 0.4f;
constexpr float WakeDelay = 0.2f, TrailFadeSeconds = 1;
// Turning from 0 to 90 degrees shows 72 after one frame and 86.4 after two.
constexpr float RotateSpeed = 0.8f;  // of what is left to turn, in each frame
constexpr float Degrees = 180 / std::numbers::pi_v<float>;
constexpr Vec3 Rise{1.5f, 1.5f}, Mouth{0.15f, 0.08f};
constexpr int Steps = 50;
// The rise covers its length in RiseSeconds, a quarter of a second, so 4 lengths a second, about
// 8.5, lets the drift go on at the same pace.
const float Speed = 4 * Rise.Length();

enum Sounds { Blows, Flies };

const Template GeneratorTemplate("BalloonGenerator", [](Object& object) {
    AddShape(object.Add<BalloonGeneratorItem>(), "items/balloon_generator");
});
const Template ThrowTemplate("FlyingBalloon", [](Object& object) {
    auto& flight = object.Add<BalloonGeneratorThrowAnimation>();
    // Hangs from the root and not from the container, so its place below the balloon doesn't swing
    // round when the container turns.
    flight.ShadowSprite = AddFlightShadow(object, {0, -0.6f}, FlyingOrder - 3);
    flight.ShadowSprite->sprite = Sprites::Get("items/balloon");
    Object& container = Object::Create("Container", &object);
    flight.Container = container;
    Object& balloon = Object::Create("Balloon", &container);
    flight.CurrentSpriteRenderer =
        balloon.Add<SpriteRenderer>(Sprites::Get("items/balloon"), Layer::Mechanics, FlyingOrder);
    Object& tail = Object::Create("String", &balloon);
    tail.SetLocalPosition({0, -0.46f});
    flight.TailSpriteRenderer =
        tail.Add<SpriteRenderer>(Sprites::Get("items/balloon_string"), Layer::Mechanics, FlyingOrder - 1);
    flight.TrailParticle = AddEmitter(container,
                                      {.Pictures = {"effects/sparkle", "effects/star"},
                                       .Place = {0, -1},
                                       .PerSecond = 45,
                                       .Loops = true,
                                       .Lifetime = {0.25f, 0.45f},
                                       .Speed = {0.1f, 0.6f},
                                       .Size = {0.16f, 0.34f},
                                       .Spin = {-180, 180},
                                       .Radius = 0.12f,
                                       .Colors = {White, Color::Rgb(0xFF7FBE)},
                                       .SizeOverLife = {1, 0.9f, 0.3f},
                                       .Light = 0.3f},
                                      FlyingOrder - 2);
});

/// Bent to the side that lets it come down onto its cell.
FlightPath DriftTo(Vec3 from, Vec3 to)
{
    // The bend lies 0.3 of the way along and 0.6 of the distance to the side. From (0, 0) to (0,
    // -10) part is (0, -3) and the middle (6, -3); to (0, 10) it is (6, 3). The change of sign
    // keeps the bend towards greater x whether it goes up or down.
    Vec3 part = (to - from) * 0.3f;
    float length = part.Length();
    // With start and end in one place there is no direction, and dividing by the length would
    // fail.
    Vec3 side = length > 0.00001f ? Vec3{-part.y / length, part.x / length} : Vec3{};
    Vec3 middle = from + part + side * (2 * length * (part.y > 0 ? -1.f : 1.f));
    return FlightPath::Curve(from, middle, to, Steps).WithSpeed(Speed);
}

}  // namespace

// The order of the lists matters: Sprites is indexed by isSleeping, AudioClips by Blows and Flies,
// and the first animator is the flying balloon.
const ItemKind kinds::BalloonGenerator{
    .Type = ItemType::BalloonGenerator,
    .Goal = ItemType::Balloon,
    .Traits = {.Score = 0, .HurtByMatches = Matches::AnyColor, .Falls = false, .FitsInBubble = false},
    .Resources = {.Prefab = &GeneratorTemplate,
                  .Animators = {&ThrowTemplate},
                  .AudioClips = {{AudioTag::ItemBalloonGenerator1}, {AudioTag::ItemBalloonGenerator2}},
                  .Sprites = {"items/balloon_generator", "items/balloon_generator_asleep"},
                  .RecycledAtStart = {&ThrowTemplate}},
};

void BalloonGeneratorItem::Setup(const ItemDescription& description)
{
    looksLeft = description.TiledEditorId == TiledEditorId::BalloonGenerator2;
    isSleeping = false;
    // There is one picture, drawn facing right; a negative x scale mirrors it.
    CurrentSpriteRenderer->GetObject().SetLocalScale({looksLeft ? -1.f : 1.f, 1, 1});
    UpdateView();
}

void BalloonGeneratorItem::ChangeSorting(Sorting sorting)
{
    if (const Cell* cell = CurrentCell()) {
        sorting = DefinedSortingsExtensions::StandOut(sorting, cell->Y);
        // Facing left, column 3 adds 3 and column 2 adds 2, so it lies over its left neighbour.
        // Facing right they add 7 and 8, so the left one lies over the right.
        sorting.Order += looksLeft ? cell->X : 10 - cell->X;  // the balloon that it holds covers its neighbour
    }
    GeneratorBasedItem::ChangeSorting(sorting);
}

void BalloonGeneratorItem::UpdateView()
{
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[isSleeping]);
}

void BalloonGeneratorItem::Sleep()
{
    // The flag changes at once, the picture a second later. An UpdateView in between would show it
    // asleep early.
    isSleeping = true;
    Tween::After(
        1,
        [self = LifeRef<BalloonGeneratorItem>(this)] {
            self->UpdateView();
            self->Kind->Resources.AudioClips[Flies].Play();
        },
        this);
}

void BalloonGeneratorItem::PlayThrowAnimation(const std::vector<Cell*>& targets)
{
    Kind->Resources.AudioClips[Blows].Play();
    Tween::PunchScale(*RelativeContainer, {0.15f, -0.2f}, 0.4f, 5);
    for (Cell* target : targets) {
        auto& balloon = ObjectPool::Spawn<BalloonGeneratorThrowAnimation>(*Kind->Resources.Animators[0]);
        // Kind and type are copied into the callback, so the delivery doesn't have to ask the
        // generator, which may be gone by then.
        balloon.Carry(*CurrentLevel->Attempt, [balloon = Ref(balloon), type = GenerateItemType, kind = Kind] {
            kind->Resources.AudioClips[Flies].Play();
            OnThrowAnimationComplete(*balloon->Target, type);
        });
        balloon.Target = target;
        Kind->Resources.AudioClips[Flies].Play();
        balloon.Fly(*CurrentCell(), looksLeft);
    }
}

void BalloonGeneratorThrowAnimation::Fly(const Cell& from, bool toTheLeft)
{
    auto turned = [toTheLeft](Vec3 offset) { return toTheLeft ? Vec3{-offset.x, offset.y} : offset; };
    Object& balloon = GetObject();
    // Mouth and Rise are written for a generator facing right; turned mirrors their x for the
    // other one.
    Vec3 start = from.GetFrozenPosition() + turned(Mouth), top = start + turned(Rise);
    balloon.SetPosition(start);
    balloon.SetLocalScale(0);
    // Taken after the move to the start. Otherwise the first LateUpdate would see a leap from
    // where the pooled balloon last was, and turn to it.
    lastPlace = balloon.Position();
    Container->SetLocalRotation(0);
    CurrentSpriteRenderer->SetEnabled(true);
    ShowWake(false);
    Squash();
    FlightPath drift = DriftTo(top, Target->GetFrozenPosition());

    Sequence flight(balloon);
    // Rising lasts from 0.07 to 0.32 s and the drift follows without a gap. Growing goes on until
    // 0.47 s, into the drift, and the wake appears at 0.2 s.
    flight.Insert(StartDelay, Tween::Scale(balloon, 1, GrowSeconds));
    flight.Insert(StartDelay, Tween::Move(balloon, top, RiseSeconds).SetEase(Ease::Linear));
    flight.Insert(StartDelay + RiseSeconds, drift.Fly(balloon));
    LifeRef<BalloonGeneratorThrowAnimation> self(this);
    flight.Call(WakeDelay, [self] { self->ShowWake(true); });
    flight.OnComplete([self] { self->Land(); });
}

void BalloonGeneratorThrowAnimation::Squash()
{
    // Scales the picture's object while Fly grows the root, so the two tweens don't fight over one
    // scale.
    Object& balloon = CurrentSpriteRenderer->GetObject();
    balloon.SetLocalScale(1);
    // Not a part of the flight: a short one doesn't wait for it.
    Sequence(balloon)
        .Insert(StartDelay, Tween::ScaleX(balloon, 0.9f, 0.1f))
        .Insert(StartDelay + 0.3f, Tween::Scale(balloon, {1.1f, 0.9f, 1}, 0.1f))
        .Insert(StartDelay + 0.5f, Tween::Scale(balloon, 1, 0.2f));
}

void BalloonGeneratorThrowAnimation::LateUpdate()
{
    const Vec3 place = GetObject().Position(), step = place - std::exchange(lastPlace, place);
    // Standing still gives no direction, so the last heading is kept.
    if (step == Vec3{}) return;
    const float heading = std::atan2(-step.x, step.y) * Degrees;  // the picture points upwards
    // The remainder takes the shorter way round: from 170 to -170 the difference of -340 becomes
    // 20, and the turn goes on to 186.
    const float now = Container->LocalRotation(), turned = now + RotateSpeed * std::remainder(heading - now, 360.f);
    Container->SetLocalRotation(turned);
    ShadowSprite->GetObject().SetLocalRotation(turned);
}

void BalloonGeneratorThrowAnimation::ShowWake(bool on)
{
    TailSpriteRenderer->SetEnabled(on);
    ShadowSprite->SetEnabled(on);
    on ? TrailParticle->Play() : TrailParticle->Stop();
}

void BalloonGeneratorThrowAnimation::Land()
{
    // The cell may have stopped being fit for landing during the flight. With another one given,
    // the balloon drifts on from where it is and asks again on arrival, so it delivers only to a
    // cell that was confirmed.
    Cell& free = ItemGeneratorController::Instance().GetLandingCell(*Target);
    if (Target != &free) {
        Target = free;
        DriftTo(GetObject().Position(), free.GetFrozenPosition())
            .Fly(GetObject())
            .OnComplete([self = LifeRef<BalloonGeneratorThrowAnimation>(this)] { self->Land(); });
        return;
    }
    CurrentSpriteRenderer->SetEnabled(false);
    ShowWake(false);
    // The balloon is hidden and its cell served by now. The object itself stays out of the pool
    // for another second, so that the last trail particles can fade.
    Deliver();
    Tween::After(
        TrailFadeSeconds, [self = LifeRef<BalloonGeneratorThrowAnimation>(this)] { ObjectPool::Recycle(self.Get()); },
        this);
}

}  // namespace game
