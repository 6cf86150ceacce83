/*
 * Builds a rock from joined tiles that wear down separately but burst together. TryExplode takes a
 * layer off the tile that was hit and shows it through Crack; at zero it starts BurstAll. That
 * routine gets the tiles from Distances, ordered by their steps from the broken one, and calls
 * StartExplode on them ring by ring. StartExplode does the counting, scoring and removal for its
 * own tile, so the layers that the other tiles still had don't matter.
 */
#include <algorithm>

#include "engine/core/Random.h"
#include "game/board/falls/FallManager.h"
#include "game/board/level/ScoreManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/mechanics/joined/GroupTile.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// A rock over as many cells as the level wants. Each tile cracks by itself; the first that breaks through takes the
/// whole rock with it, tile after tile.
class StoneItem : public GroupTile {
public:
    void AfterPoolInit() override;
    bool TryExplode(bool forceSameFrame) override;
    int GetLayerCount() const override { return layers; }
    bool CanRaiseScore() const override { return true; }
    bool CanGenerateScoreWithoutExplode() const override { return true; }
    void PlayWrongMove() override {}
    void StartExplode() override;
    void ChangeSorting(Sorting sorting) override;

    Ref<SpriteRenderer> Detail;  ///< so that no two tiles look alike

private:
    void Crack();
    Routine BurstAll();
    /// Steps from this tile to each other one of the rock.
    std::vector<std::pair<int, LifeRef<StoneItem>>> Distances() const;

    int layers = 0;
    // Set by the first StartExplode. Two tiles of one rock can both reach zero and start a burst
    // each, and this flag keeps a tile from being counted twice.
    bool isBursting = false;
};

// Five layers need four crack pictures, since the fifth hit bursts the tile instead of cracking
// it. Raising Layers calls for another entry in Sprites.
constexpr int Layers = 5, DetailCount = 3;
// Serves both as the pause between rings and as the time a bursting tile stays before it is
// removed; BurstAll relies on the two being equal.
constexpr float StepSeconds = 0.1f;
constexpr Color Rock = Color::Rgb(0x9FB0D0), DarkRock = Color::Rgb(0x5B6C96), Dust = Color::Rgb(0xDCE5F7);

enum Sounds { FirstCrack, FurtherCrack, Burst };
enum Effects { Splinters, Crumbs, TileBurst };

const Template StoneTemplate("Stone", [](Object& object) {
    auto& tile = object.Add<StoneItem>();
    Object& shape = AddShape(tile);
    tile.Outline.AddTo(shape);
    tile.Detail = Object::Create("Detail", &shape).Add<SpriteRenderer>(nullptr, Layer::Mechanics);
});
const Template SplintersFly = Effect("StoneSplinters", {RockChips(4, {Rock, DarkRock}), Smoke(2, Dust)});
const Template CrumbsFly = Effect("StoneCrumbs", {RockChips(7, {Rock, DarkRock}), Smoke(4, Dust, 0.8f)});
const Template RockBursts =
    Effect("StoneBurst", {Flash(1.7f, 0.2f, White), RockChips(12, {Rock, DarkRock, Dust}), Smoke(6, Dust, 1)});

}  // namespace

const ItemKind kinds::Stone{
    .Type = ItemType::Stone,
    .GoalPicture = "goals/stone",
    .Traits = {.Score = 500,
               .HurtByMatches = Matches::AnyColor,
               .Falls = false,
               .Tappable = false,
               .FitsInBubble = false,
               .TakesShadow = true,
               .LooksJoined = true},
    .Resources = {.Prefab = &StoneTemplate,
                  .Particles = {&SplintersFly, &CrumbsFly, &RockBursts},
                  .AudioClips = {{AudioTag::ItemStoneTransform1},
                                 {AudioTag::ItemStoneTransform2},
                                 {AudioTag::ItemStoneExplode}},
                  .Sprites = {"items/stone", "items/stone_crack_1", "items/stone_crack_2", "items/stone_crack_3",
                              "items/stone_crack_4"}},
};

void StoneItem::AfterPoolInit()
{
    GroupTile::AfterPoolInit();
    layers = Layers;
    isBursting = false;
    // An unhurt tile shows no crack; the first call of Crack sets a picture here.
    CurrentSpriteRenderer->sprite = nullptr;
    // The upper bound is left out of the draw, so this picks detail 1, 2 or 3.
    Detail->sprite = PictureOf("items/stone_detail_" + std::to_string(Random::Range(1, DetailCount + 1)));
    Detail->flipX = Random::Range(0, 2) == 0;
}

void StoneItem::ChangeSorting(Sorting sorting)
{
    GroupTile::ChangeSorting(sorting);
    sorting.ApplyTo(*Detail, 20);
}

bool StoneItem::TryExplode(bool forceSameFrame)
{
    if (!Item::TryExplode(forceSameFrame)) return false;
    layers = std::max(0, layers - 1);
    if (layers > 0) {
        Crack();
        return false;
    }
    RaiseScoreOfBooster(*this);
    // Runs on the attempt and not on this tile, which is at distance 0 and so the first to go,
    // while the routine still has others to reach.
    CurrentLevel->Attempt->StartRoutine(BurstAll());
    return false;
}

void StoneItem::Crack()
{
    // TryExplode has already lowered layers, so the first crack sees 4 and not 5.
    bool isFirst = layers == Layers - 1;
    // With layers at 4 this is entry 1, the first crack; with layers at 1 it is entry 4, the last.
    // Layers must be above zero here, or the index would run past the list.
    CurrentSpriteRenderer->sprite = PictureOf(Kind->Resources.Sprites[std::size_t(Layers - layers)]);
    CurrentSpriteRenderer->GetObject().SetLocalRotation(isFirst ? Random::Range(-70.f, 70.f) : 0);
    Kind->Resources.AudioClips[isFirst ? FirstCrack : FurtherCrack].Play();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[isFirst ? Splinters : Crumbs], GetObject().Position());
    if (layers == 1) Tween::Shake(*RelativeContainer, 0.3f, {0.04f, 0.04f});
}

// Searches breadth first, with found as both result and queue. A row of three tiles hit at its
// left end gives 0, 1, 2. A tile that no chain of neighbouring rock tiles links to this one is
// left out.
std::vector<std::pair<int, LifeRef<StoneItem>>> StoneItem::Distances() const
{
    std::vector<std::pair<int, LifeRef<StoneItem>>> found;
    std::vector<LifeRef<GroupTile>> left = Members();
    auto take = [&](int distance, const Cell& at) {
        for (LifeRef<GroupTile>& tile : left)
            if (tile && static_cast<StoneItem&>(*tile).PlaceOnBoard() == &at) {
                found.emplace_back(distance, static_cast<StoneItem*>(tile.Get()));
                // Clearing the entry marks the tile as found, so it keeps its shortest distance
                // and the search comes to an end.
                tile = nullptr;
            }
    };
    take(0, *PlaceOnBoard());
    // Goes by index because take appends to found during the loop, which would invalidate
    // iterators.
    for (std::size_t i = 0; i < found.size(); ++i)
        for (const Cell* neighbour : found[i].second->PlaceOnBoard()->GetCachedNeigbours(false))
            take(found[i].first + 1, *neighbour);
    return found;
}

Routine StoneItem::BurstAll()
{
    // Kept in the routine's frame, so the hold lasts until the final wait is over.
    Hold busy = FallManager::StatAnimation();
    int reached = 0;
    for (auto& [distance, tile] : Distances()) {
        // Waits once per ring: distances 0, 1, 1, 2 pause before the first 1 and before the 2, and
        // both tiles at 1 burst together.
        if (distance > reached) co_await Seconds{StepSeconds};
        reached = distance;
        // The tile may have gone during the waits, hence the check.
        if (tile) tile->StartExplode();
    }
    // The last ring is removed StepSeconds after its StartExplode, so the hold has to last that
    // much longer.
    co_await Seconds{StepSeconds};
}

void StoneItem::StartExplode()
{
    if (std::exchange(isBursting, true)) return;
    Kind->Resources.AudioClips[Burst].Play();
    CountOff();
    CurrentLevel->DecreaseGoal(ItemType::Stone, false);
    ScoreManager::RaiseScore(GetScore(), GetObject().Position());
    StopOtherAnimations();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[TileBurst], GetObject().Position());
    // The tile can disappear by other means before the delay is over, so it is held by a LifeRef
    // and checked.
    Tween::After(
        StepSeconds,
        [self = LifeRef<StoneItem>(this)] {
            if (self) self->RemoveSelf();
        },
        CurrentLevel->Attempt.Get());
}

}  // namespace game
