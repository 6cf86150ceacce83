/*
 * Draws the live board into a flat array of small values, on which taps can be tried without
 * touching the game. The constructor reads the level once and marks the pieces that block the way
 * to something wanted. Taps then lists what can be tapped, and Play carries one such tap out: it
 * passes every effect through Hit, which lowers the goal counts, and closes with EndTurn and Fall.
 * No new pieces come in from above, so cells emptied in the sketch stay empty unless something
 * drops into them. The level has to outlive the sketch, because CellAt looks up the real cell in
 * it.
 */
#include "tools/playtest/Sketch.h"

#include <algorithm>
#include <queue>

#include "game/board/controllers/CollectorItemsController.h"
#include "game/items/base/Item.h"
#include "game/items/base/ItemResourcesManager.h"
#include "game/items/mechanics/joined/FakeItem.h"
#include "game/items/specials/DiscoBallItem.h"
#include "game/items/specials/HorizontalRocketItem.h"

namespace playtest {

using namespace game;

namespace {

// Also bounds the costs in FindLocks: a spot adds at most 20 layers and 1 for ivy, so a way would
// need more than 476 spots to reach `Far`.
constexpr int MostLayers = 20;
constexpr int Far = 9999;

bool IsEmitter(ItemType type)
{
    return type == ItemType::Fish || type == ItemType::BalloonGenerator || type == ItemType::MagicHat ||
           type == ItemType::BirdHouse;
}

// Colours in the sketch count from 1 so that 0 can mean none: match type 0 becomes 1. Hit and the
// drawing of cubes keep to the same shift.
Sketch::Piece DrawSpecial(const Item& item)
{
    Sketch::Piece piece;
    if (item.GetItemType() == ItemType::Rocket) {
        bool stands = dynamic_cast<const VerticalRocketItem*>(&item) != nullptr;
        piece.Kind = stands ? Sketch::Special::Standing : Sketch::Special::Lying;
    } else if (item.GetItemType() == ItemType::Bomb) {
        piece.Kind = Sketch::Special::Bomb;
    } else if (auto* ball = dynamic_cast<const DiscoBallItem*>(&item)) {
        piece.Kind = Sketch::Special::Disco;
        MatchType color = ball->EffectiveItemType;
        piece.BallColor = (unsigned char)(color == MatchType::None ? 0 : int(color) + 1);
    }
    return piece;
}

}  // namespace

Sketch::Piece Sketch::Draw(const Item& item)
{
    const ItemType type = item.GetItemType();
    if (item.IsSpecialItem()) return DrawSpecial(item);
    Piece piece;
    if (IsCube(type)) {
        piece.Color = (unsigned char)(int(type) - int(ItemType::SolidColor1) + 1);
        piece.Served = (unsigned char)type;
        return piece;
    }
    // The parts of a large piece know their kind by its type only.
    const ItemKind* kind = ItemResourcesManager::GetKind(type);
    piece.Served = (unsigned char)(kind ? *kind : ItemKind::Plain).ServedGoal();
    piece.Layers = (unsigned char)std::clamp(item.GetLayerCount(), 0, MostLayers);
    piece.Blinks = type == ItemType::Diamond;
    piece.Hides = type == ItemType::Mole || type == ItemType::Oyster;
    piece.TakesColor = type == ItemType::EasterEgg && piece.Layers > 1;
    // A piece without layers still has to stand in the way, so it gets one, while its goal is set
    // aside in `Resting`. For a piece that blinks, EndTurn swaps the two each turn; for others the
    // goal stays out of play.
    if (piece.Layers == 0) piece.Layers = 1, piece.Resting = std::exchange(piece.Served, 0);
    piece.Falls = item.CanFall();
    piece.BySpecials = item.CanBeExplodedBySpecialItem();
    piece.StaysForGood = IsEmitter(type);
    // What falls but can't be broken by special items; IsBelowToy looks for these.
    piece.IsToy = piece.Falls && !piece.BySpecials;
    // One bit for each colour whose cubes hurt the piece when they go off beside it; match type 0
    // is the lowest bit.
    for (int color = 0; color < MatchColorCount; ++color)
        if (item.CanExplodeDueToExplodeInNeigbour(MatchType(color))) piece.HurtBy |= (unsigned char)(1 << color);
    return piece;
}

// Columns lie one after another with a spare spot at both ends, hence height + 2. At height 9 the
// stride is 11, and cell (2, 3) is 3 * 11 + 4 = 37, which CellAt turns back. The spare spots never
// exist, so a step to a neighbour needs only that check.
Sketch::Sketch(Level& level)
    : level(&level), width(level.CurrentGrid->Width), height(level.CurrentGrid->Height), stride(height + 2)
{
    for (const Goal& goal : level.Goals)
        left[std::size_t(goal.Type)] = short(std::max(0, goal.Count));
    for (int color = 0; color < MatchColorCount; ++color)
        if (CollectorItemsController::Instance().CanBeCollected(MatchType(color)))
            collected |= (unsigned char)(1 << color);
    for (const Cell* cell : level.CurrentGrid->WalkOnExistings()) {
        Spot& spot = SpotAt(Index(cell->X, cell->Y));
        spot.Exists = true;
        spot.HasIvy = cell->HasCellItem();
        spot.HasBubble = cell->HasBubble;
        if (!cell->HasItem()) continue;
        const Item& item = *cell->CurrentItem();
        spot.Top = Draw(item);
        // A part points to the spot of its main piece, which alone keeps the layers: a part at (5,
        // 4) with offset (1, 0) belongs to (4, 4).
        if (auto* part = dynamic_cast<const FakeItem*>(&item))
            spot.Top.Master = short(Index(cell->X - part->Offset.X, cell->Y - part->Offset.Y));
        // The main piece points to itself, so that Hit finds it along with its parts when it
        // clears them all.
        if (!item.FakeItems.empty()) spot.Top.Master = short(Index(cell->X, cell->Y));
        if (const Item* inside = item.GetSubItem(); inside && item.GetItemType() == ItemType::Cage)
            spot.Inside = Draw(*inside);
    }
    // Has to come last, as it needs every spot and the goal counts.
    FindLocks();
}

Cell* Sketch::CellAt(int i) const
{
    return level->CurrentGrid->At(i / stride - 1, i % stride - 1);
}

/// What is wanted and has no cube beside it is reached through what stands between: the first piece on that way is
/// worth a hit.
void Sketch::FindLocks()
{
    std::array<int, MostSpots> cost, from;
    cost.fill(Far), from.fill(-1);
    using Step = std::pair<int, int>;
    // Shortest ways from all open spots at once. Entering a spot costs its layers, at least 1, and
    // 1 more for ivy; `from` remembers the step before.
    std::priority_queue<Step, std::vector<Step>, std::greater<>> open;
    VisitAll([&](int i) {
        if (At(i).Exists && !At(i).HasIvy && !At(i).Top.Layers) open.push({cost[std::size_t(i)] = 0, i});
    });
    while (!open.empty()) {
        auto [so_far, i] = open.top();
        open.pop();
        // A spot is pushed again when a cheaper way to it turns up, and the older entry is skipped
        // here.
        if (so_far > cost[std::size_t(i)]) continue;
        for (int way = 0; way < 4; ++way) {
            int n = Neighbour(i, way);
            if (!At(n).Exists) continue;
            int next = so_far + std::max<int>(1, At(n).Top.Layers) + At(n).HasIvy;
            if (next >= cost[std::size_t(n)]) continue;
            cost[std::size_t(n)] = next, from[std::size_t(n)] = i;
            open.push({next, n});
        }
    }
    VisitAll([&](int i) {
        const Spot& spot = At(i);
        if (!spot.Exists || (!(spot.Top.Layers && IsWanted(spot.Top.Served)) && !IsWanted(spot.Inside.Served))) return;
        // Walks back until the next step would be an open spot. With a cube, a crate of 2 layers
        // and a wanted piece in a row, the costs are 0, 2 and 3, and the crate gets the mark. A
        // wanted piece right beside an open spot marks nothing.
        int first = i;
        for (int before = from[std::size_t(i)]; before >= 0 && cost[std::size_t(before)] > 0;
             before = from[std::size_t(before)])
            first = before;
        if (first != i) SpotAt(first).Opens = std::min(2.f, SpotAt(first).Opens + 1);
    });
}

bool Sketch::IsBelowToy(int i) const
{
    // The index of the column's highest cell: with a stride of 11 and height 9, spot 37 gives 33 +
    // 9 = 42.
    const int top = i / stride * stride + height;
    for (int above = i + 1; above <= top; ++above)
        if (At(above).Top.IsToy) return true;
    return false;
}

// Expects the first spot in `group`, already marked as seen. The list grows while it is walked, so
// it goes by index. A cube takes in its own colour, a special item any other special item, and ivy
// keeps both out.
void Sketch::FollowGroup(std::vector<int>& group, std::bitset<MostSpots>& seen) const
{
    const Piece& first = At(group[0]).Top;
    for (std::size_t k = 0; k < group.size(); ++k)
        for (int way = 0; way < 4; ++way) {
            int n = Neighbour(group[k], way);
            const Spot& spot = At(n);
            if (seen[std::size_t(n)] || !spot.Exists || spot.HasIvy) continue;
            if (first.Color ? spot.Top.Color != first.Color : spot.Top.Kind == Special::None) continue;
            seen[std::size_t(n)] = true;
            group.push_back(n);
        }
}

// The strongest pair decides and the rest adds nothing: a rocket with a bomb gives the wide cross,
// a ball with anything but a ball most of all. A lone rocket that isn't known to lie counts as a
// column, also one made in the sketch.
Sketch::Blast Sketch::BlastOf(const std::vector<int>& group) const
{
    int bombs = 0, balls = 0;
    for (int i : group)
        bombs += At(i).Top.Kind == Special::Bomb, balls += At(i).Top.Kind == Special::Disco;
    if (group.size() > 1)
        return balls > 1   ? Blast::All
               : balls > 0 ? Blast::MostOfAll
               : bombs > 1 ? Blast::WideSquare
               : bombs > 0 ? Blast::WideCross
                           : Blast::Cross;
    if (balls > 0) return Blast::Color;
    if (bombs > 0) return Blast::Square;
    return At(group[0]).Top.Kind == Special::Lying ? Blast::Row : Blast::Column;
}

std::vector<Sketch::Tap> Sketch::Taps() const
{
    std::bitset<MostSpots> seen;
    std::vector<Tap> taps;
    std::vector<int> group;
    VisitAll([&](int start) {
        const Spot& spot = At(start);
        const bool isSpecial = spot.Top.Kind != Special::None;
        if (seen[std::size_t(start)] || spot.HasIvy || (!spot.Top.Color && !isSpecial)) return;
        group.assign(1, start);
        seen[std::size_t(start)] = true;
        FollowGroup(group, seen);
        if (!isSpecial) {
            // A single cube can't be tapped; 2 to 4 leave nothing behind, 5 or 6 a rocket, 7 or 8
            // a bomb, and 9 or more a disco ball.
            if (group.size() < 2) return;
            Special makes = group.size() < 5   ? Special::None
                            : group.size() < 7 ? Special::AnyRocket
                            : group.size() < 9 ? Special::Bomb
                                               : Special::Disco;
            taps.push_back({.At = start, .Group = group, .Makes = makes});
            return;
        }
        const Blast blast = BlastOf(group);
        // One tap for each item, since the blast starts where the tap lands. A group of cubes gets
        // one tap only, and the caller picks the place.
        for (int i : group)
            taps.push_back({.At = i, .Group = group, .What = blast});
    });
    return taps;
}

// `color` is that of the cubes that went off, or 0 for a blast. Ivy takes the whole hit and spares
// what is under it.
void Sketch::Hit(int i, int color)
{
    Spot& spot = SpotAt(i);
    if (spot.HasIvy) {
        spot.HasIvy = false;
        --left[std::size_t(ItemType::Ivy)];
        return;
    }
    Piece& piece = spot.Top;
    if (piece.Color || piece.Kind != Special::None) {
        if (std::exchange(spot.HasBubble, false)) --left[std::size_t(ItemType::Bubble)];
        --left[piece.Served];
        piece = {};
        return;
    }
    if (!piece.Layers || (piece.Blinks && !piece.Served)) return;
    spot.WasHit = true;
    const int of = piece.Master >= 0 ? piece.Master : i;
    Piece& master = SpotAt(of).Top;
    if (!master.StaysForGood && master.Layers > 1) {
        --master.Layers;
        // The first hit on a piece that takes a colour leaves it open to that colour alone: 3 sets
        // just the bit 1 << 2. A blast uses up the chance without changing anything.
        if (std::exchange(master.TakesColor, false) && color) master.HurtBy = (unsigned char)(1 << (color - 1));
        return;
    }
    // Reached with the last layer, so a large piece counts once, not once for each part. What
    // stays for good counts at every hit and keeps its layers.
    --left[master.Served];
    if (master.StaysForGood) return;
    if (piece.Master < 0) {
        piece = std::exchange(spot.Inside, {});
        return;
    }
    for (Spot& other : spots)
        if (other.Top.Master == of) other.Top = {};
}

void Sketch::Fall()
{
    for (int x = 0; x < width; ++x) {
        // Goes upwards, so lower pieces have settled before those above look for room. Missing
        // cells are passed through, while what can't fall, or is large, becomes the new floor.
        // Only `Top` moves; ivy and bubble stay with the cell.
        int free = 0;  // the lowest cell to fall into
        for (int y = 0; y < height; ++y) {
            Spot& spot = SpotAt(Index(x, y));
            if (!spot.Exists || !spot.Top.Stands()) continue;
            if (!spot.Top.Falls || spot.Top.Master >= 0) {
                free = y + 1;
                continue;
            }
            while (free < y && (!At(Index(x, free)).Exists || At(Index(x, free)).Top.Stands()))
                ++free;
            if (free < y) std::swap(spot.Top, SpotAt(Index(x, free)).Top);
        }
    }
}

void Sketch::EndTurn()
{
    // `WasHit` belongs to the spot and not the piece, so it has to be read before anything falls.
    // A hiding piece that was opened this turn stays open for the next one, and closes again if it
    // isn't hit then.
    for (Spot& spot : spots) {
        Piece& piece = spot.Top;
        if (piece.Hides && piece.Layers == 1 && !spot.WasHit) piece.Layers = 2;
        if (piece.Blinks) std::swap(piece.Served, piece.Resting);
        spot.WasHit = false;
    }
    Fall();
}

void Sketch::Play(const Tap& tap)
{
    if (tap.What == Blast::None) {
        const int color = At(tap.At).Top.Color;
        // Gathered before the first hit, since hits change the board that VisitHurt reads.
        std::vector<int> hurt;
        VisitHurt(tap.Group, color, [&](int i) { hurt.push_back(i); });
        for (int i : tap.Group)
            Hit(i, color);
        for (int i : hurt)
            Hit(i, color);
        // Set before the turn ends, so that the new item falls with the rest.
        if (tap.Makes != Special::None) SpotAt(tap.At).Top = {.Kind = tap.Makes, .BallColor = (unsigned char)color};
        return EndTurn();
    }
    struct Shot {
        Blast What;
        int Color, From;
    };
    // The ball's colour is read here because the loop below clears the tapped items, which keeps
    // the blast from setting them off again.
    std::vector<Shot> due{{tap.What, At(tap.At).Top.BallColor, tap.At}};
    for (int i :
         tap.What == Blast::Row || tap.What == Blast::Column || tap.What == Blast::Square || tap.What == Blast::Color
             ? std::vector<int>{tap.At}
             : tap.Group)
        SpotAt(i).Top = {};
    for (std::size_t k = 0; k < due.size(); ++k) {
        // A copy, as adding to `due` may move its elements. Each special item is cleared as soon
        // as it is queued, so it fires once and the chain comes to an end.
        const Shot shot = due[k];
        std::vector<int> hit;
        VisitBlast(shot.What, shot.Color, shot.From, [&](int i) { hit.push_back(i); });
        for (int i : hit) {
            const Piece& piece = At(i).Top;
            if (piece.Kind != Special::None && !At(i).HasIvy) {
                due.push_back({BlastOf({i}), piece.BallColor, i});
                SpotAt(i).Top = {};
            } else if (!piece.Layers || piece.BySpecials) {
                Hit(i, 0);
            }
        }
    }
    EndTurn();
}

}  // namespace playtest
