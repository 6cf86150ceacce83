/*
 * Runs a stand of cans that loses one can per accepted hit and explodes with the last. Hits arrive
 * through ExplodeBy, either from TryExplode or for another part of the stand, and a bomb that
 * touched one cell gets a second hit from CheckIfExtraExplodeNeeded. ExplodeByBlasterItem instead
 * clears what is left in one go. Both ways share KnockOffOne, and the count in left tells which
 * can is next, how many layers remain and when the stand is empty.
 */
#include <array>

#include "game/board/level/ScoreManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/base/SpriteBasedItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// Nine cans on a stand over four cells. Everything that touches it knocks one off, as long as the level wants cans.
class CanTossItem : public SpriteBasedItem, public ICanExplodeAtLeast2 {
public:
    static constexpr int Rows = 3, Columns = 3, CanCount = Rows * Columns;

    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override { return ExplodeBy(*this, forceSameFrame); }
    bool ExplodeBy(Item& part, bool forceSameFrame) override;
    void ExplodeByBlasterItem() override;
    /// Each rocket of the fireworks takes two.
    int GetLayerCount() const override { return (left + 1) / 2; }
    Vec3 GetFireworksPositionOffset() const override { return {0.5f, 0.5f}; }
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;

    // A bomb takes two, even if it reaches only one of the cells.
    void MarkShouldExplodeAtLeast2() override { ++cellsHitByBomb; }
    void CheckIfExtraExplodeNeeded() override;

    /// In the order in which they go: from the top row, from the left.
    std::array<Ref<SpriteRenderer>, CanCount> Cans;

private:
    void KnockOffOne();
    void PlayKnock();
    void Shake();
    /// So long the win waits, for the can to be seen.
    void LetItBeSeen();

    // The cans still standing are the last ones of Cans, from index CanCount - left on. knocks
    // picks the next sound, and cellsHitByBomb gathers the marks of a bomb until they are checked.
    int left = CanCount, knocks = 0, cellsHitByBomb = 0;
};

// The first three clips of the kind are knocks, and index 3, right behind them, is the sound of
// the empty stand.
constexpr int KnockSounds = 3, Emptied = 3;
// From the item's own position to the centre of its four cells.
constexpr Vec3 Middle{0.5f, 0.5f};

enum Effects { CanFlies, StandBursts };

const Template CanTossTemplate("CanToss", [](Object& object) {
    auto& toss = object.Add<CanTossItem>();
    Object& shape = AddShape(toss, "items/can_stand");
    shape.SetLocalPosition(Middle);
    for (int i = 0; i < CanTossItem::CanCount; ++i) {
        int row = i / CanTossItem::Columns, column = i % CanTossItem::Columns;
        Object& can = Object::Create("Can", &shape);
        // Columns stand at -0.56, 0 and 0.56, rows at 0.6, 0.08 and -0.44. Row 0 is the top one,
        // which KnockOffOne and Shake count on.
        can.SetLocalPosition({0.56f * float(column - 1), 0.6f - 0.52f * float(row)});
        // Shifts the three pictures by one in each row, so no can has its own kind directly beside
        // or below it: 1 2 3, then 2 3 1, then 3 1 2.
        toss.Cans[std::size_t(i)] = can.Add<SpriteRenderer>(
            Sprites::Get("items/can_" + std::to_string((row + column) % 3 + 1)), Layer::Mechanics);
    }
    AddFakeItems(toss, OtherCellsOf(ItemType::CanToss));
});
/// One can that tumbles away, and what it knocks loose.
const Template CanFliesOff = Effect("CanFliesOff", {{.Pictures = {"items/can_1", "items/can_2", "items/can_3"},
                                                     .Count = 1,
                                                     .Lifetime = 0.9f,
                                                     .Speed = {5, 7},
                                                     .Size = 0.6f,
                                                     .Rotation = 0,
                                                     .Spin = {-700, 700},
                                                     .Direction = 90,
                                                     .DirectionSpread = 50,
                                                     .Gravity = 16,
                                                     .AlphaOverLife = {1, 1, 1, 0},
                                                     .Order = 5},
                                                    Flash(1, 0.15f, White),
                                                    Sparkles(5, {White, Color::Rgb(0xFFD25A)})});
const Template StandBurst =
    Effect("CanTossBurst",
           {Flash(3, 0.25f, White), WoodChips(16, {Color::Rgb(0xEFAA5C), Color::Rgb(0xC9783A), Color::Rgb(0xFF5A4F)}),
            Smoke(8, Color::Rgb(0xFFE3BE), 1), Sparkles(10, {White, Color::Rgb(0xFFD25A)})});

// The body only waits. The hold is a parameter by value, so it lives in the routine's frame and is
// let go when the routine ends.
Routine HoldBackWin(Hold win)
{
    co_await Seconds{0.5};
}

}  // namespace

const ItemKind kinds::CanToss{
    .Type = ItemType::CanToss,
    .GoalPicture = "goals/can",
    .Traits =
        {.Score = 250, .HurtByMatches = Matches::AnyColor, .Falls = false, .FitsInBubble = false, .PaysEachHit = true},
    .Resources =
        {.Prefab = &CanTossTemplate,
         .Particles = {&CanFliesOff, &StandBurst},
         .AudioClips = {{AudioTag::ItemCan1}, {AudioTag::ItemCan2}, {AudioTag::ItemCan3}, {AudioTag::ItemCanClear}}},
};

void CanTossItem::AfterPoolInit()
{
    SpriteBasedItem::AfterPoolInit();
    left = CanCount;
    knocks = cellsHitByBomb = 0;
}

bool CanTossItem::ExplodeBy(Item& part, bool)
{
    // A stand whose cans the level no longer wants ignores the hit: nothing falls, sounds or
    // scores.
    if (left == 0 || !CurrentLevel->CanBeCollected(ItemType::CanToss)) return false;
    KnockOffOne();
    PlayKnock();
    // The goal is lowered here for every can but the last. For that one the method returns true
    // and leaves the rest to the explosion of the item.
    if (left > 0) {
        Shake();
        CurrentLevel->DecreaseGoal(ItemType::CanToss, false);
    }
    // The part is the item through which the hit came, the stand itself when TryExplode was
    // called. It matters for the booster's score alone.
    RaiseScoreOfBooster(part);
    LetItBeSeen();
    return left == 0;
}

void CanTossItem::KnockOffOne()
{
    // The index must be taken before left goes down: nine left gives can 0, one left gives can 8.
    // With none left it would point past the array, so callers check first.
    SpriteRenderer& can = *Cans[std::size_t(CanCount - left)];
    --left;
    can.SetEnabled(false);
    ParticlePool::PlayParticle(*Kind->Resources.Particles[CanFlies], can.GetObject().Position());
}

void CanTossItem::PlayKnock()
{
    // Goes round the clips 0, 1, 2, 0 and so on, and does not reach the one for the empty stand.
    Kind->Resources.AudioClips[std::size_t(knocks++ % KnockSounds)].Play();
}

void CanTossItem::Shake()
{
    Tween::PunchScale(*RelativeContainer, {0.04f, -0.05f}, 0.3f, 5);
    for (int i = CanCount - left; i < CanCount; ++i) {
        // The higher a can stands, the more it wobbles.
        int row = i / Columns, rowsBelow = Rows - 1 - row;
        // Gives 15 degrees in the top row, 10 in the middle and 5 at the bottom, with neighbours
        // leaning opposite ways. Can 4 is even and in the middle row, so it turns to -10, 6, -3
        // and back to 0.
        float degrees = (i % 2 ? 5.f : -5.f) * float(1 + rowsBelow);
        Object& can = Cans[std::size_t(i)]->GetObject();
        // A second hit may come within the 0.32 seconds of a wobble, and two sequences would pull
        // the same can to different angles.
        Tween::KillAll(can);
        Sequence wobble(can);
        for (float angle : {degrees, -0.6f * degrees, 0.3f * degrees, 0.f})
            wobble.Append(Tween::Rotate(can, angle, 0.08f));
    }
}

void CanTossItem::LetItBeSeen()
{
    CurrentLevel->Attempt->StartRoutine(HoldBackWin(CurrentLevel->BlockWin()));
}

void CanTossItem::CheckIfExtraExplodeNeeded()
{
    // One mark means the bomb reached a single cell, which has cost one can, so the cell is
    // exploded again. Two or more marks have had their hits already. The count is cleared before
    // the call, so the extra hit can't ask for another.
    if (std::exchange(cellsHitByBomb, 0) == 1 && left > 0 && CurrentCell())
        CurrentCell()->CurrentGrid->ExplodeCell(CurrentCell());
}

void CanTossItem::ExplodeByBlasterItem()
{
    if (left == 0) return;
    CountOff();
    // The goal falls for each can, but the first one's score is left to the blaster. With four
    // cans left, the goal goes down by four and the score is raised here three times.
    for (bool paidByBlaster = true; left > 0; paidByBlaster = false) {
        KnockOffOne();
        CurrentLevel->DecreaseGoal(ItemType::CanToss, false);
        if (!paidByBlaster) ScoreManager::RaiseScore(GetScore(), GetObject().Position() + Middle);
    }
    // One sound and one delay of the win do for all the cans together.
    PlayKnock();
    LetItBeSeen();
    StartExplode();
}

void CanTossItem::PlayExplodeAudio()
{
    Kind->Resources.AudioClips[Emptied].Play();
}

void CanTossItem::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(*Kind->Resources.Particles[StandBursts], GetObject().Position() + Middle);
}

void CanTossItem::ChangeSorting(Sorting sorting)
{
    SpriteBasedItem::ChangeSorting(sorting);
    for (int i = 0; i < CanCount; ++i)
        sorting.ApplyTo(*Cans[std::size_t(i)], CanCount + 1 - i);
}

}  // namespace game
