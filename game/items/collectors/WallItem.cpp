/*
 * Joins touching wall tiles of one group into a single collector that blows up when it has enough
 * cubes and uncovers the pieces hidden below. The first tile reached by OnBoardBuilt links the
 * others, and it alone registers, keeps the list of tiles and shows the dynamite with its counter.
 * Landing cubes run ShowCount on that tile. Its Go then burns the fuse, uncovers the cells of all
 * tiles and gives back the taps and the level's end. The other tiles draw their part of the wall
 * and keep their own inner item.
 */
#include <algorithm>
#include <array>
#include <vector>

#include "engine/core/Clock.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "game/board/falls/FallManager.h"
#include "game/items/Kinds.h"
#include "game/items/base/ItemParts.h"
#include "game/items/collectors/CollectorItem.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/items/mechanics/joined/GroupTile.h"
#include "game/items/mechanics/joined/Outline.h"
#include "game/playscreen/effects/EffectParts.h"
#include "game/playscreen/effects/ParticlePool.h"
#include "game/playscreen/effects/ShakeAnimation.h"
#include "game/shell/screens/Theme.h"

namespace game {

namespace {

/// One tile of a wall with dynamite on it: it hides a piece, and nothing hurts it. Touching tiles of one name are one
/// wall. The first of them collects for all; once it has enough, the wall blows up and uncovers what lay below.
class WallItem : public CollectorItem, public IContainerItem {
public:
    void Setup(const ItemDescription& description) override;
    // Linking waits for this call, since it needs the neighbouring tiles in place.
    void OnBoardBuilt(Cell&) override;
    void SetInnerItem(Item& item) override;
    Item* GetSubItem() const override;
    Item* ExtractSubItem() override;

    bool BoosterAnvilCanBeUsed() const override { return false; }
    bool BoosterBoxingGloveCanBeUsed() const override { return false; }
    void PlayWrongMove() override {}
    void PlayExplodeAudio() override;
    void PlayOnExplodeStartedAnimation() override;
    void ChangeSorting(Sorting sorting) override;
    // Cubes go to the registered tile, the one whose dynamite is placed and shown.
    Vec3 CollectTarget() const override { return Dynamite->Position(); }

    game::Outline Outline;
    std::array<Ref<SpriteRenderer>, 3> Decorations;  ///< bricks that look different, a crack, moss on the end of a row
    // Shown on the first tile only.
    Ref<Object> Dynamite;
    Ref<SpriteRenderer> Sticks;
    Ref<ParticleSystem> Fuse;
    Ref<TextRenderer> Counter;

protected:
    void ShowCount() override;
    Routine Go() override;

private:
    bool IsSameWall(const Cell* cell) const;
    void Link();
    /// So that not all tiles look alike.
    void Decorate();
    void PlaceDynamite();
    void Uncover(Cell& cell);

    std::string group;
    std::vector<Cell*> tiles;  ///< of the whole wall, on its first tile only
    LifeRef<Item> innerItem;
    // Moves the dynamite away from the middle of the wall's bounds; scale sizes it.
    ItemProperties::Point offset;
    float scale = 1;
    // Set by the first tile on every tile of its wall, so that the others do not link again.
    bool isLinked = false;
};

/// The last seconds of the fuse, and how long the pieces that lay below take to be seen.
constexpr float BurnSeconds = 1.4f, UncoverSeconds = 0.5f;
constexpr Color Brick = Color::Rgb(0xE0794A), DarkBrick = Color::Rgb(0x9C3B22), Fire = Color::Rgb(0xFFC23E);

// These three enums are positions in the lists of kinds::Wall below, which must keep the same
// order.
enum Sounds { Collected, Burning, Burst };
enum Effects { TileBurst, DynamiteBlast, CubeTaken };
// The last three must stay together and in the order of Decorations, because Decorate adds its
// index to OtherBricks.
enum Pictures { Bricks, DynamiteOfColor, OtherBricks, Crack, Moss };

/// From 0 to 9, other for each cell and question. For the eye only: the board's own chance must not notice.
int Roll(const Cell& cell, int question)
{
    // Unsigned, so that the large products wrap around. The 1 keeps cell (0, 0) from giving plain
    // 0 for question 0. Nothing is stored, so a cell gets the same answer each time.
    unsigned mixed = unsigned(cell.X + 9 * cell.Y + 81 * question + 1) * 2654435761u;
    mixed = (mixed ^ mixed >> 15) * 2246822519u;
    // Scales the upper 16 bits to ten values: 32768 gives 327680 >> 16, which is 5, and the
    // highest, 65535, gives 9.
    return int((mixed >> 16) * 10 >> 16);
}

const Template WallTemplate("Wall", [](Object& object) {
    auto& wall = object.Add<WallItem>();
    Object& shape = AddShape(wall);
    wall.Outline.AddTo(shape);
    for (auto& decoration : wall.Decorations)
        decoration = Object::Create("Decoration", &shape).Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    Object& dynamite = Object::Create("Dynamite", &object);
    wall.Dynamite = dynamite;
    wall.Sticks = dynamite.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
    Object& fuse = Object::Create("Fuse", &dynamite);
    fuse.SetLocalPosition({0.33f, 0.55f});
    wall.Fuse = AddEmitter(fuse, {.Pictures = {"effects/sparkle", "effects/star"},
                                  .Loops = true,
                                  .Lifetime = {0.2f, 0.45f},
                                  .Speed = {0.6f, 2.2f},
                                  .Size = {0.16f, 0.4f},
                                  .Spin = {-300, 300},
                                  .Gravity = 4,
                                  .Colors = {White, Fire},
                                  .Light = 0.5f});
    // ShowCount lights the fuse when few cubes are left.
    wall.Fuse->playsOnCreation = false;
    Object& counter = Object::Create("Counter", &dynamite);
    counter.SetLocalPosition({0, -0.05f});
    wall.Counter = counter.Add<TextRenderer>("", 50.f, Layer::Mechanics);
    Theme::Text("counter").ApplyTo(*wall.Counter);
});
const Template BricksFly =
    Effect("WallTileBurst", {RockChips(9, {Brick, DarkBrick}), Smoke(4, Color::Rgb(0xFFE3BE), 0.9f)});
const Template Blast = Effect("DynamiteBlast", {Flash(6, 0.35f, White), Wave(6, 0.45f, Fire),
                                                Smoke(14, Color::Rgb(0xFFE3BE), 1.4f), Sparkles(16, {White, Fire})});

const Template Taken = Effect("DynamiteFed", {Flash(1.3f, 0.15f, White), Sparkles(5, {White, Fire})});

}  // namespace

const ItemKind kinds::Wall{
    .Type = ItemType::Wall,
    .Traits = {.Score = 0,
               .Falls = false,
               .Tappable = false,
               .HurtBySpecials = false,
               .HurtByBoosters = false,
               .HurtByHammer = false,
               .HurtByBlasters = false,
               .FitsInBubble = false,
               .TakesShadow = true,
               .LooksJoined = true,
               .DrawsFireworks = false},
    .Resources = {.Prefab = &WallTemplate,
                  .Particles = {&BricksFly, &Blast, &Taken},
                  .AudioClips = {{AudioTag::ItemWallCollect},
                                 {AudioTag::ItemWallFinalCountdown},
                                 {AudioTag::ItemWallExplode}},
                  .Sprites = {"items/wall", "items/dynamite_*", "items/wall_detail_1", "items/wall_detail_2",
                              "items/wall_moss"}},
};

void WallItem::Setup(const ItemDescription& description)
{
    CollectorItem::Setup(description);
    if (description.Properties) {
        // Tiles whose properties name no wall share one group value, so they join when they touch.
        group = description.Properties->WallGroup.value_or("");
        offset = description.Properties->Offset;
        scale = description.Properties->Scale;
    }
    // Off on each tile at first; PlaceDynamite turns it on for the one that collects.
    Dynamite->SetActive(false);
}

void WallItem::SetInnerItem(Item& item)
{
    innerItem = item;
    // The piece stays hidden until ExtractSubItem wakes it.
    item.GetObject().SetActive(false);
}

Item* WallItem::GetSubItem() const
{
    Item* inner = innerItem.Get();
    // A pooled item can be recycled while its object lives on, so a live reference alone is not
    // enough.
    return inner && !inner->ReCycled ? inner : nullptr;
}

Item* WallItem::ExtractSubItem()
{
    Item* inner = GetSubItem();
    if (!inner) return nullptr;
    inner->GetObject().SetActive(true);
    inner->MasterItemExplode = Clock::Frame();
    return inner;
}

// The wall as a whole.

bool WallItem::IsSameWall(const Cell* cell) const
{
    // The neighbour may lie past the edge, be empty or hold another kind of item; each of these
    // counts as not the same wall.
    auto* tile = cell && cell->HasItem() ? dynamic_cast<WallItem*>(cell->CurrentItem()) : nullptr;
    return tile && tile->group == group;
}

void WallItem::OnBoardBuilt(Cell&)
{
    // The call reaches tiles that an earlier one has already linked; they have nothing left to do.
    if (!isLinked) Link();
}

void WallItem::Link()
{
    // The list stays empty on all other tiles, which ChangeSorting relies on.
    tiles = FindConnected(*CurrentCell(), [this](const Cell& cell) { return IsSameWall(&cell); });
    for (Cell* cell : tiles) {
        // The static cast holds because IsSameWall let only cells with a WallItem through.
        auto& tile = static_cast<WallItem&>(*cell->CurrentItem());
        tile.isLinked = true;
        // Each tile asks about its own neighbours, so the outline can tell the wall's rim from the
        // seams between its tiles.
        tile.Outline.Show(Kind->Resources.Sprites[Bricks], [&](Direction way) {
            return tile.IsSameWall(cell->CurrentGrid->GetCellWithDirection(cell, way));
        });
        tile.Decorate();
        // Brought back by Uncover once the wall is gone.
        cell->HideBubble();
    }
    // One id for the whole wall; the other tiles keep -1 and get no cubes.
    CollectorId = Registry().Register(*this);
    PlaceDynamite();
}

void WallItem::Decorate()
{
    const Cell& cell = *CurrentCell();
    // Five of the ten values go on, so around half of the tiles stay plain.
    if (Roll(cell, 0) > 4) return;
    const bool goesOnLeft = IsSameWall(cell.CurrentGrid->GetCellWithDirection(&cell, Direction::Left)),
               goesOnRight = IsSameWall(cell.CurrentGrid->GetCellWithDirection(&cell, Direction::Right));
    for (int i = 0; i < int(Decorations.size()); ++i) {
        const bool isMoss = OtherBricks + i == Moss;
        // The values 0 to 5 pass, six of ten. Moss also needs an open side, so a tile with wall on
        // its left and right gets none.
        if (Roll(cell, 1 + i) >= 6 || (isMoss && goesOnLeft && goesOnRight)) continue;
        Decorations[std::size_t(i)]->sprite = PictureOf(Kind->Resources.Sprites[std::size_t(OtherBricks + i)]);
        // Moss is mirrored when the wall goes on to the left, which makes this tile the right end.
        // The other two share question 4 and so face the same way on one tile.
        Decorations[std::size_t(i)]->flipX = isMoss ? goesOnLeft : Roll(cell, 4) > 4;
    }
}

void WallItem::PlaceDynamite()
{
    // Only the outermost columns and rows count. For X 2 to 4 and Y 1 to 2 the middle lies between
    // cells (2, 1) and (4, 2). In an L-shaped wall such a corner may be no tile of it, so the
    // positions come from the grid.
    auto [left, right] = std::ranges::minmax(tiles, {}, &Cell::X);
    auto [lowest, highest] = std::ranges::minmax(tiles, {}, &Cell::Y);
    const Vec3 middle = (CurrentCell()->CurrentGrid->At(left->X, lowest->Y)->GetFrozenPosition() +
                         CurrentCell()->CurrentGrid->At(right->X, highest->Y)->GetFrozenPosition()) *
                        0.5f;
    Dynamite->SetActive(true);
    Dynamite->SetPosition(middle + Vec3{offset.X, offset.Y});
    Dynamite->SetLocalScale(scale);
    Sticks->sprite = PictureOf(Kind->Resources.Sprites[DynamiteOfColor], color);
    Counter->text = std::to_string(Left());
    // Sorted again here, because the dynamite's order depends on the list that Link has just
    // filled.
    ChangeSorting(DefinedSortingsExtensions::GetItemSorting(CurrentCell()->Y));
}

// The outline and decorations take the order as given. It is then raised for the dynamite: a wall
// in rows 3 and 4 looks at the orders of rows 5 and 6 and takes the highest. On the other tiles
// the list is empty and nothing is raised.
void WallItem::ChangeSorting(Sorting sorting)
{
    Outline.ChangeSorting(sorting);
    for (int i = 0; i < int(Decorations.size()); ++i)
        sorting.ApplyTo(*Decorations[std::size_t(i)], 5 + i);
    // In front of the row above the wall.
    for (const Cell* cell : tiles)
        sorting.Order = std::max(sorting.Order, DefinedSortingsExtensions::GetItemSorting(cell->Y + 2).Order);
    // The counter lies over the sticks and the sparks over both.
    sorting.ApplyTo(*Sticks, 11);
    sorting.ApplyTo(*Counter, 12);
    sorting.ApplyTo(*Fuse, 13);
}

void WallItem::ShowCount()
{
    static constexpr int FewLeft = 5;
    Kind->Resources.AudioClips[Collected].Play();
    ParticlePool::PlayParticle(*Kind->Resources.Particles[CubeTaken], Dynamite->Position());
    Tween::PunchScale(*Dynamite, {0.12f, 0.12f}, 0.2f, 4);
    Counter->text = std::to_string(Left());
    // With capacity 20 the fuse lights at the 15th cube. Once it burns, later cubes do not start
    // it again.
    if (Left() > FewLeft || Fuse->IsPlaying()) return;
    // A calm burn for now; Go raises it to 90 for the last seconds.
    Fuse->perSecond = 25;
    Fuse->Play();
}

Routine WallItem::Go()
{
    co_await Until{[] { return FallManager::IsAtRest(); }};
    co_await NextFrame{};  // so that all that wait for it go together
    // Both last until Go ends, so that nothing falls while walls are swapped for the pieces below.
    Hold mechanic = FallManager::MechanicAnimation(), falls = FallManager::BlockFalls();
    Kind->Resources.AudioClips[Burning].Play();
    Fuse->perSecond = 90;
    // Grows from the scale set for this wall, so the factor is relative to it.
    Tween::Scale(*Dynamite, 1.3f * scale, BurnSeconds).SetEase(Ease::InCubic);
    Tween::Shake(*Dynamite, BurnSeconds, {0.06f, 0.06f}, 20);
    co_await Seconds{BurnSeconds};

    ParticlePool::PlayParticle(*Kind->Resources.Particles[DynamiteBlast], Dynamite->Position());
    Dynamite->SetActive(false);
    ShakeAnimation::ShakeScreen(0.4f, 0.2f, 0.2f);
    // All cells are uncovered before any piece is told about the board.
    for (Cell* cell : tiles)
        Uncover(*cell);
    // A second pass, because a piece may look at its neighbours in OnBoardBuilt, as a wall does
    // when it links. In a single pass it could still find wall tiles there.
    for (Cell* cell : tiles)
        if (Item* item = cell->HasItem() ? cell->CurrentItem() : nullptr) {
            item->OnBoardBuilt(*cell);
            item->UpdateView();
        }
    co_await Seconds{UncoverSeconds};
    // The board may still shake. The other cells of a large piece move with it.
    for (Cell* cell : tiles)
        if (cell->HasItem() && !dynamic_cast<FakeItem*>(cell->CurrentItem()))
            cell->CurrentItem()->GetObject().SetLocalPosition(cell->GetFrozenLocalPosition());
    // Held since enough cubes were on their way. Given back only now, when the uncovered pieces
    // sit in their cells.
    taps.Release();
    action.Release();
}

void WallItem::Uncover(Cell& cell)
{
    cell.ExplodeCellItemWithBlaster();  // else it would shield the wall
    // Explodes the tile itself, which is why the burst of bricks shows at each cell.
    cell.CurrentGrid->ExplodeCell(&cell);
    cell.ShowBubble();
}

void WallItem::PlayExplodeAudio()
{
    Kind->Resources.AudioClips[Burst].Play();
}

void WallItem::PlayOnExplodeStartedAnimation()
{
    // Played at this tile's own place, while Go plays the large blast once for the whole wall.
    ParticlePool::PlayParticle(*Kind->Resources.Particles[TileBurst], GetObject().Position());
}

}  // namespace game
