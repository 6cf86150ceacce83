/*
 * Sets up a hat that throws carrots to their goal, and keeps hats that stand on one another in
 * drawing order. FeederItem calls SendOut, which starts the ThrowCarrot routine: the hat bows, and
 * a moment later a pooled CollectAnimation leaves with its stars. Apart from that, SortColumn runs
 * when the board is built or a sub-item is created, and numbers the whole column from its top hat
 * downwards.
 */
#include "game/board/falls/FallManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/emitters/FeederItem.h"
#include "game/playscreen/collect/CollectAnimation.h"
#include "game/playscreen/collect/CollectStrategies.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

constexpr float SecondsToCarrot = 0.15f;
constexpr int HatOrder = 130;

class MagicHatItem : public FeederItem {
public:
    void OnBoardBuilt(Cell&) override { SortColumn(); }
    void OnSubItemCreated() override { SortColumn(); }
    void ChangeSorting(Sorting sorting) override
    {
        FeederItem::ChangeSorting({sorting.LayerId, sorting.Order + HatOrder});
    }

protected:
    void SendOut() override { StartRoutine(ThrowCarrot()); }

private:
    Routine ThrowCarrot();
    void SortColumn();
    MagicHatItem* Next(Direction way) const;
};

const Template MagicHatTemplate("MagicHat", [](Object& object) {
    auto& hat = object.Add<MagicHatItem>();
    AddShape(hat, "items/magic_hat");
    AddShadow(hat);
});
const Template Stars = Effect("MagicHatStars", {{.Pictures = {"effects/star", "effects/sparkle"},
                                                 .PerSecond = 36,
                                                 .Duration = 1.2f,
                                                 .Lifetime = {0.35f, 0.6f},
                                                 .Speed = {0.4f, 1.4f},
                                                 .Size = {0.16f, 0.34f},
                                                 .Spin = {-300, 300},
                                                 .Radius = 0.2f,
                                                 .Colors = {White, Color::Rgb(0xFFD25A), Color::Rgb(0xFF8FE0)},
                                                 .SizeOverLife = {1, 0.2f}}});

Routine MagicHatItem::ThrowCarrot()
{
    // Held for the whole routine, through the wait as well, and let go when it ends.
    Hold busy = FallManager::StatAnimation();
    Kind->Resources.AudioClips[0].Play();
    PlayThrow();
    // The bow takes 0.1 seconds a step, so at 0.15 the hat is halfway from its squeeze to its
    // stretch when the carrot is launched.
    co_await Seconds{SecondsToCarrot};
    const Vec3 place = GetObject().Position();
    auto& carrot = ObjectPool::Spawn<CollectAnimation>(GenericCollectItem(), place);
    // PlayParticle may give null; the carrot then flies without stars.
    if (ParticlePlayer* stars = ParticlePool::PlayParticle(*Kind->Resources.Particles[0], place))
        carrot.SetParticle(*stars);
    carrot.Prepare(*CurrentLevel, Kind->Goal, DefinedSortingsExtensions::GetSorting(DefinedSorting::Collecting),
                   nullptr, CurrentCell());
    carrot.CollectSpriteRenderer->SetEnabled(false);  // until it comes out
    carrot.StartAnimation();
}

MagicHatItem* MagicHatItem::Next(Direction way) const
{
    // The result is null at the edge, for a cell that doesn't exist, for an empty cell and for an
    // item other than a hat, so the column ends there.
    Cell* cell = CurrentCell() ? CurrentCell()->CurrentGrid->GetCellWithDirection(CurrentCell(), way) : nullptr;
    return cell && cell->Exists ? dynamic_cast<MagicHatItem*>(cell->CurrentItem()) : nullptr;
}

/// Of hats on one another the lower one stands in front.
void MagicHatItem::SortColumn()
{
    // The count starts from the top whichever hat was asked, so each hat of a column gives the
    // same order. If the top one has 130, those below get 131, 132 and so on.
    MagicHatItem* hat = this;
    while (MagicHatItem* above = hat->Next(Direction::Up))
        hat = above;
    Sorting sorting = hat->GetSorting();
    while ((hat = hat->Next(Direction::Down))) {
        ++sorting.Order;
        // Set right on the renderer: ChangeSorting would add HatOrder once more.
        sorting.ApplyTo(*hat->CurrentSpriteRenderer);
    }
}

}  // namespace

const ItemKind kinds::MagicHat{
    .Type = ItemType::MagicHat,
    .Goal = ItemType::Carrot,
    .Traits = {.Score = 0,
               .HurtByMatches = Matches::AnyColor,
               .Falls = false,
               .Tappable = false,
               .FitsInBubble = false,
               .CastsShadow = true},
    .Resources = {.Prefab = &MagicHatTemplate, .Particles = {&Stars}, .AudioClips = {{AudioTag::ItemMagichat}}},
};

/// Comes out of a hat and stands in no cell.
const ItemKind kinds::Carrot{
    .Type = ItemType::Carrot, .GoalPicture = "goals/carrot", .Flight = CollectStrategies::Carrot};

}  // namespace game
