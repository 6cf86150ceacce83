/*
 * Lets a fish throw bubbles onto the board when it has been hit often enough, and defines the
 * bubble's template and the fish's kind. Emit starts the Blow routine, which checks the need,
 * reserves a cell for each bubble, sends a pooled BubbleAnimation there and then plays the throw.
 * BubbleController chooses the cells, is told of each fish when it is created, and is asked to put
 * the generators to sleep when the last needed bubble is thrown. The flags for throwing and
 * sleeping change only the picture; they don't stop a hit.
 */
#include "game/board/controllers/BubbleController.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/emitters/BubbleAnimation.h"
#include "game/items/mechanics/sending/EmitterItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

/// Blows a bubble onto the board with each hit. All fish fall asleep when their goal has enough of them.
class FishItem : public EmitterItem, public ISleepingGenerator {
public:
    int BubblesPerThrow = 1;
    // Has to be at least 1, since Blow divides the hit count by it. With 3, the first two hits
    // only count and the third one throws.
    int HitsPerThrow = 1;

    void Setup(const ItemDescription& description) override;
    void OnItemCreated(Level& level) override;
    void UpdateView() override;
    ItemLook GetLook() const override { return {.Direction = looksLeft ? "left" : "right"}; }
    void ChangeSorting(Sorting sorting) override;
    void Sleep() override;

protected:
    void Emit() override { StartRoutine(Blow()); }
    int StillNeeded() const override { return CurrentLevel ? CurrentLevel->LeftBubbleCount() : 0; }

private:
    Routine Blow();
    void PlayThrow();

    bool looksLeft = false, isSleeping = false, isThrowing = false;
    int hits = 0;  // since the last throw
};

constexpr int FlyingOrder = 1620;
constexpr float ThrowSeconds = 0.5f;
constexpr Color Water = Color::Rgb(0xBDF3FF);

// Indexes into the kind's Sprites, so the order must be the same in both.
enum Pictures { Awake, Blowing, Asleep };
enum Effects { Landing, Puff };

const Template Settled = Effect("BubbleSettled", {Wave(1.5f, 0.25f, Water), Sparkles(5, {White, Water})});
const Template Breath = Effect("FishBreath", {Smoke(3, White, 0.35f), Sparkles(4, {White, Water})});

const Template FishTemplate("Fish", [](Object& object) { AddShape(object.Add<FishItem>(), "items/fish"); });
// Three nested objects, so that growth, leaning back and wobble each have a scale of their own and
// their tweens don't overwrite one another.
const Template BubbleTemplate("FishBubble", [](Object& object) {
    auto& flight = object.Add<BubbleAnimation>();
    Object& tilt = Object::Create("Tilt", &object);
    Object& bubble = Object::Create("Bubble", &tilt);
    bubble.Add<SpriteRenderer>(Sprites::Get("items/bubble"), Layer::Mechanics, FlyingOrder);
    flight.Tilt = tilt;
    flight.Bubble = bubble;
    flight.LandingEffect = &Settled;
});

}  // namespace

const ItemKind kinds::Fish{
    .Type = ItemType::Fish,
    .Goal = ItemType::Bubble,
    .Traits = {.Score = 0, .HurtByMatches = Matches::AnyColor, .Falls = false, .FitsInBubble = false},
    .Resources = {.Prefab = &FishTemplate,
                  .Particles = {&Settled, &Breath},
                  .Animators = {&BubbleTemplate},
                  .AudioClips = {{AudioTag::ItemFish}, {AudioTag::ItemBubblePlace}},
                  .Sprites = {"items/fish", "items/fish_blowing", "items/fish_asleep"},
                  .RecycledAtStart = {&BubbleTemplate}},
};

void FishItem::Setup(const ItemDescription& description)
{
    // Fish1 looks right and any other id looks left, for which the picture is flipped.
    looksLeft = description.TiledEditorId != TiledEditorId::Fish1;
    isSleeping = isThrowing = false;
    hits = 0;
    CurrentSpriteRenderer->flipX = looksLeft;
    UpdateView();
}

void FishItem::OnItemCreated(Level& level)
{
    EmitterItem::OnItemCreated(level);
    BubbleController::Instance().AddBubbleGeneratorItem(*this);
}

void FishItem::ChangeSorting(Sorting sorting)
{
    // Column 3 adds 80 to the order, and a fish without a cell counts as column 0.
    int column = CurrentCell() ? CurrentCell()->X : 0;
    EmitterItem::ChangeSorting({sorting.LayerId, sorting.Order + 10 * column + 50});
}

void FishItem::UpdateView()
{
    // Throwing comes before sleeping, so a fish put to sleep during its throw finishes it first
    // and shows Asleep when the sequence in PlayThrow ends.
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[isThrowing   ? Blowing
                                                                      : isSleeping ? Asleep
                                                                                   : Awake]);
}

void FishItem::Sleep()
{
    isSleeping = true;
    UpdateView();
}

Routine FishItem::Blow()
{
    co_await NextFrame{};
    // Read before a bubble is reserved, so a value of 1 further down means that this throw fills
    // the need. A hit that comes when nothing is needed doesn't count.
    const int needed = StillNeeded();
    if (needed <= 0 || ++hits % HitsPerThrow != 0) co_return;
    hits = 0;
    int made = 0;
    for (; made < BubblesPerThrow; ++made) {
        Cell* target = BubbleController::Instance().GetRandomCell();
        if (!target) break;
        // Reserved before take-off; the end of the flight fills the place with
        // ApplyReservedBubble.
        target->AddBubble(true);
        ObjectPool::Spawn<BubbleAnimation>(*Kind->Resources.Animators[0])
            .Fly(*CurrentLevel->Attempt, *CurrentCell(), *target, looksLeft);
    }
    if (made == 0) co_return;
    PlayThrow();
    if (needed == 1) BubbleController::Instance().TrySleepGenerators();
}

void FishItem::PlayThrow()
{
    Kind->Resources.AudioClips[0].Play();
    isThrowing = true;
    UpdateView();
    Sequence blowing(*RelativeContainer);
    for (Vec3 scale : {Vec3{1.12f, 1.12f, 1}, Vec3{0.88f, 0.94f, 1}, Vec3{1.05f, 1.03f, 1}, One})
        blowing.Append(Tween::Scale(*RelativeContainer, scale, ThrowSeconds / 4));
    blowing.Call(BubbleAnimation::AnimationDelay, [self = LifeRef<FishItem>(this)] {
        Vec3 mouth{self->looksLeft ? -0.5f : 0.5f, 0};
        ParticlePool::PlayParticle(*self->Kind->Resources.Particles[Puff], self->GetObject().Position() + mouth);
    });
    blowing.OnComplete([self = LifeRef<FishItem>(this)] {
        self->isThrowing = false;
        self->UpdateView();
    });
}

}  // namespace game
