/*
 * Hangs leaves over a cell that take the hit meant for it while items fall through behind. The
 * template builds the renderers without all their pictures, and OnCellGridChange fills them in
 * from the cell's place on the board, then starts the swaying and sets the drawing order.
 * SetMasterCell has to come before that, since look, order and delays are all worked out from the
 * cell. TryExplode ends it and wakes the item behind.
 */
#include "engine/core/Random.h"
#include "game/board/level/ScoreManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/covers/CoverItem.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

constexpr float SecondsARow = 0.05f, ShakeSeconds = 0.09f;
constexpr int LowestOrder = 1350, MostCells = 81;
constexpr std::size_t TopSprite = 2;
constexpr Color Leaf = Color::Rgb(0x57C23A), PaleLeaf = Color::Rgb(0xB6F06A), DarkLeaf = Color::Rgb(0x1F8A3A);

/// Hangs over a cell and takes its hits. What it covers falls through behind it.
class IvyItem : public CoverItem {
public:
    Cell* GetMasterCell() const override { return cell.Get(); }
    void SetMasterCell(Cell& master) override { cell = master; }
    void OnCellGridChange(MorvexGrid& grid) override;
    void ChangeSorting(Sorting sorting) override;
    void UpdateOnFallBehind() override;
    void PlayWrongMove() override { Shake(0); }
    bool TryExplode(bool forceSameFrame) override;
    // Only the layer changes. The order stays as it is, so SendToBack brings back the same
    // stacking.
    void BringToFront() override { ChangeSorting({Layer::Dialogs, CurrentSpriteRenderer->order}); }
    void SendToBack() override { ChangeSorting({Layer::Mechanics, CurrentSpriteRenderer->order}); }

    // Set by the template.
    Ref<SpriteRenderer> Shadow;
    Ref<SpriteRenderer> Top;  ///< over the edge of the board

protected:
    // Looked up on each call and not stored, because the item behind changes as things fall.
    Item* Covered() const override { return cell && cell->HasItem() ? cell->CurrentItem() : nullptr; }

private:
    void Shake(float delay);
    void Sway(int look);

    Ref<Cell> cell;
    Tween shaking;
};

const Template IvyTemplate("Ivy", [](Object& object) {
    auto& ivy = object.Add<IvyItem>();
    Object& shape = AddShape(ivy, "items/ivy");
    Object& leaves = ivy.CurrentSpriteRenderer->GetObject();
    Object& shadow = Object::Create("Shadow", &shape);
    shadow.SetLocalPosition({0.04f, -0.07f});
    // Has no picture yet; OnCellGridChange gives it the same one as the leaves.
    ivy.Shadow = shadow.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    ivy.Shadow->color = {0, 0, 0, 0.3f};
    Object& top = Object::Create("Top", &leaves);
    top.SetLocalPosition({0, 0.56f});
    ivy.Top = top.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    Renderer::MarkDecoration(object);
});
const Template Torn = Effect(
    "IvyTorn",
    {Flash(1.5f, 0.15f, PaleLeaf), Chips(16, {Leaf, PaleLeaf, DarkLeaf}, {"effects/leaf"}), Sparkles(3, {White})});

void IvyItem::OnCellGridChange(MorvexGrid&)
{
    // Alternates like a chessboard: cell (3, 4) gives 7 % 2 = 1, its neighbour (4, 4) gives 0. It
    // picks both the picture and the way of swaying.
    const int look = (cell->X + cell->Y) % 2;
    CurrentSpriteRenderer->sprite = Shadow->sprite = PictureOf(Kind->Resources.Sprites[std::size_t(look)]);
    CurrentSpriteRenderer->flipX = Shadow->flipX = Random::Range(0.f, 1.f) > 0.5f;
    const Cell* above = cell->JustAboveCell.Get();
    // Only where no cell exists above. Elsewhere Top keeps an empty picture and shows nothing.
    if (!above || !above->Exists) Top->sprite = PictureOf(Kind->Resources.Sprites[TopSprite]);
    Top->flipX = CurrentSpriteRenderer->flipX;
    Sway(look);
    // Each has its own place in a mixed order, so that neighbours grow over one another either way.
    int place = (cell->X + 9 * cell->Y) * 37 % MostCells;
    // Cell (2, 1) gives 11 * 37 % 81 = 2 and so order 1352, its neighbour (3, 1) gives 39 and
    // 1389. As 37 and 81 share no factor, no two cells of a nine by nine board get the same place.
    ChangeSorting({Layer::Mechanics, LowestOrder + place});
}

void IvyItem::ChangeSorting(Sorting sorting)
{
    CoverItem::ChangeSorting(sorting);
    // One below the lowest order of the leaves, whatever the sorting, so a shadow doesn't darken a
    // neighbour's leaves.
    Shadow->SetOrder(sorting.LayerId, LowestOrder - 1);
    sorting.ApplyTo(*Top);
}

void IvyItem::Sway(int look)
{
    static constexpr struct {
        float Degrees, Seconds;
    } Idle[] = {{2.5f, 1.5f}, {-2, 1.9f}};
    Object& leaves = CurrentSpriteRenderer->GetObject();
    // Starts at one end of the swing, so that going back and forth passes evenly through the
    // middle.
    leaves.SetLocalRotation(-Idle[look].Degrees);
    Tween swaying = Tween::Rotate(leaves, Idle[look].Degrees, Idle[look].Seconds).SetEase(Ease::InOutSine);
    // Moves the start on by the cell's place, for cell (3, 2) by 0.4 * 7 = 2.8 s, so that
    // neighbours don't swing in step.
    swaying.SetLoops(-1, Loop::BackAndForth).Goto(0.4f * float(cell->X + 2 * cell->Y));
}

void IvyItem::UpdateOnFallBehind()
{
    // The delay grows with the distance from the top row: on a board of height 9 row 8 shakes at
    // once, row 5 after 0.15 s.
    Shake(SecondsARow * float(cell->CurrentGrid->Height - cell->Y - 1));
}

void IvyItem::Shake(float delay)
{
    // A rock cut short can leave a tilt, so the rotation is set back to 0 before the next one
    // starts.
    shaking.Kill();
    Object& leaves = *RelativeContainer;
    leaves.SetLocalRotation(0);
    shaking = Rock(leaves, Random::Range(0, 2) == 0 ? 7 : -7, ShakeSeconds).SetDelay(delay);
}

bool IvyItem::TryExplode(bool)
{
    // A second hit on an ivy that is already recycled must not count towards the goal or the score
    // again.
    if (ReCycled) return false;
    Kind->Resources.AudioClips[0].Play();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[0], GetObject().Position());
    CountOff();
    CurrentLevel->DecreaseGoal(ItemType::Ivy, false);
    if (CanRaiseScore()) ScoreManager::RaiseScore(GetScore(), GetObject().Position());
    // The covered item is looked up before the ivy removes itself. The reference is checked again
    // when the time is up, as the item may be gone or falling by then.
    if (Item* covered = Covered())
        Tween::After(  // it shields its cell to the end of the frame
            0.02f,
            [item = LifeRef<Item>(covered)] {
                if (item && !item->IsFalling) item->OnCellChanged();
            },
            covered);
    RemoveSelf();
    return true;
}

}  // namespace

// The order of Sprites matters: the first two are picked by the look of the cell, the third by
// TopSprite.
const ItemKind kinds::Ivy{
    .Type = ItemType::Ivy,
    .GoalPicture = "goals/ivy",
    .Traits = {.Score = 500, .HurtByMatches = Matches::AnyColor},
    .Resources = {.Prefab = &IvyTemplate,
                  .Particles = {&Torn},
                  .AudioClips = {{AudioTag::IvyExplode}},
                  .Sprites = {"items/ivy", "items/ivy_2", "items/ivy_top"}},
};

}  // namespace game
