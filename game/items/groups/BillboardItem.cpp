/*
 * Gives each tile of a joined wall one star to lose, and keeps the tile standing after its star is
 * gone. TryExplode does the main work: it takes the star, lowers the goal, plays the effect, then
 * looks through the group for stars that are left. When there are none, it calls StartExplode on
 * the whole group, so the isCollected flags of all members together decide when the wall goes.
 */
#include <algorithm>

#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/mechanics/joined/GroupTile.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// A wall of lights: the first hit on each tile takes its star, and the board goes with the last one.
class BillboardItem : public GroupTile {
public:
    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return !isCollected; }
    /// The hit that takes the star pays it; later ones nothing.
    bool CanGenerateScoreOnEachTryExplode() const override { return hits <= 1; }
    /// The last star's hit removes the tile with it.
    bool CanGenerateScoreWithoutExplode() const override { return !isCollected; }
    bool CanRaiseScore() const override { return true; }
    void PlayWrongMove() override {}
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;

private:
    bool isCollected = false;
    int hits = 0;
};

const Template BillboardTemplate("Billboard", [](Object& object) {
    auto& tile = object.Add<BillboardItem>();
    tile.Outline.AddTo(AddShape(tile, "items/billboard_star"));
});
const Template StarTaken = Effect(
    "BillboardStarTaken", {Flash(1.8f, 0.25f, Color::Rgb(0xFFE873)), Sparkles(9, {White, Color::Rgb(0xFFD25A)})});
const Template TileBurst =
    Effect("BillboardBurst", {Chips(8, {Color::Rgb(0x7E5BE8), Color::Rgb(0xC9B6FF)}), Smoke(4, Color::Rgb(0xE3D8FF))});

// Both values index Particles as well as AudioClips of the kind below, so those two lists must
// keep the same order: the star first, the tile's end second.
enum Effects { Taken, Burst };

}  // namespace

const ItemKind kinds::Billboard{
    .Type = ItemType::Billboard,
    .GoalPicture = "goals/billboard",
    .GoalPictureScale = 1.25f,
    .Traits = {.Score = 500,
               .HurtByMatches = Matches::AnyColor,
               .Falls = false,
               .Tappable = false,
               .FitsInBubble = false,
               .TakesShadow = true,
               .LooksJoined = true},
    .Resources = {.Prefab = &BillboardTemplate,
                  .Particles = {&StarTaken, &TileBurst},
                  .AudioClips = {{AudioTag::ItemBillboard1}, {AudioTag::ItemBillboard2}},
                  .Sprites = {"items/billboard"}},
};

void BillboardItem::AfterPoolInit()
{
    GroupTile::AfterPoolInit();
    // Tiles are reused. With the old flag left standing, a tile would refuse its first hit and
    // count as collected in the check for the last star.
    isCollected = false;
    hits = 0;
}

bool BillboardItem::TryExplode(bool forceSameFrame)
{
    ++hits;
    // The base is asked first, even for a tile without a star. isCollected then keeps goal, effect
    // and score from running a second time.
    if (!Item::TryExplode(forceSameFrame) || isCollected) return false;
    isCollected = true;
    CurrentLevel->DecreaseGoal(ItemType::Billboard, false);
    CurrentSpriteRenderer->SetEnabled(false);
    ParticlePool::PlayParticle(*Kind->Resources.Particles[Taken], GetObject().Position());
    Kind->Resources.AudioClips[Taken].Play();
    RaiseScoreOfBooster(*this);
    // An empty slot counts as collected. In a wall of three, the hit on the third star finds all
    // flags set, its own included, because it was set above.
    bool isLast = std::ranges::all_of(
        Members(), [](const auto& tile) { return !tile || static_cast<BillboardItem&>(*tile).isCollected; });
    // Walks a copy of the list, so a tile that drops out of the group while exploding can't upset
    // the loop.
    if (isLast)
        for (auto& tile : std::vector(Members()))
            if (tile) tile->StartExplode();
    // False even for the last star, as the StartExplode calls above have already sent the tiles
    // off.
    return false;
}

void BillboardItem::PlayExplodeAudio()
{
    Kind->Resources.AudioClips[Burst].Play();
}

void BillboardItem::PlayOnExplodeStartedAnimation()
{
    ParticlePool::PlayParticle(*Kind->Resources.Particles[Burst], GetObject().Position());
}

}  // namespace game
