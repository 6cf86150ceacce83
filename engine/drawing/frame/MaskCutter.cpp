/*
 * Cuts what a renderer draws to the masks that apply to it: along rectangles by splitting
 * triangles, along pictures through the stencil. `Draw` lets `FindMasks` sort the masks into
 * `wanted` and `levels`, has `DrawShape` fill the stencil if it holds something else, then draws
 * directly or through `DrawCut`. The working lists are members refilled for each renderer, so one
 * cutter serves one renderer at a time. Only `shape` lasts longer: it stands for what the stencil
 * holds, so `BeginPass` has to empty it before the first renderer of a pass.
 */
#include "engine/drawing/frame/MaskCutter.h"

#include <algorithm>

#include "engine/scene/Object.h"

namespace engine {

namespace {

/// Positive to the left of the line from `a` to `b`.
float Side(Vec2 a, Vec2 b, float x, float y)
{
    return (b.x - a.x) * (y - a.y) - (b.y - a.y) * (x - a.x);
}

// With a picture the rectangle comes from its size and pivot, and `mask.area` doesn't count: a
// size of 4 by 2 with the pivot at 0.5, 0.5 gives -2, -1, 4, 2. The corners keep this order even
// when the object is mirrored, because `DrawShape` lays the texture on them.
Corners AreaOf(const Mask& mask)
{
    Rect area = mask.area;
    if (mask.sprite) {
        const Vec2 size = mask.sprite->Size();
        area = {-size.x * mask.sprite->pivot.x, -size.y * mask.sprite->pivot.y, size.x, size.y};
    }
    const Matrix& place = mask.GetObject().ToWorld();
    const float right = area.x + area.width, top = area.y + area.height;
    Corners corners{place.Apply({area.x, area.y}), place.Apply({right, area.y}), place.Apply({right, top}),
                    place.Apply({area.x, top})};
    return corners;
}

Corners CounterClockwise(Corners corners)
{
    // A mirrored object makes the corners run clockwise, and `Split` would then take inside for
    // outside. Swapping the two neighbours of the first corner turns the direction round and
    // leaves the area where it is.
    if (Side(corners[0], corners[1], corners[2].x, corners[2].y) < 0) std::swap(corners[1], corners[3]);
    return corners;
}

/// Whether nothing is cut off: what most of a list's rows are.
bool AnyHolds(const std::vector<Corners>& areas, const Rect& bounds)
{
    // The areas have to run counter-clockwise. A single area must hold all four corners of the
    // bounds: two that cover them only together give false, and the cut is then made as usual.
    return std::any_of(areas.begin(), areas.end(), [&](const Corners& area) {
        for (int i = 0; i < 4; ++i)
            for (float x : {bounds.x, bounds.x + bounds.width})
                for (float y : {bounds.y, bounds.y + bounds.height})
                    if (Side(area[i], area[(i + 1) % 4], x, y) < 0) return false;
        return true;
    });
}

template <class T>
T Between(T a, T b, float t)
{
    // The conversion drops the fraction, so the added half rounds: from 10 to 13 at 0.5 is 11.5,
    // which becomes 12.
    return T(float(a) + (float(b) - float(a)) * t + 0.5f);
}

DrawVertex Between(const DrawVertex& a, const DrawVertex& b, float t)
{
    DrawVertex middle = a;
    middle.x = a.x + (b.x - a.x) * t;
    middle.y = a.y + (b.y - a.y) * t;
    middle.u = Between(a.u, b.u, t);
    middle.v = Between(a.v, b.v, t);
    middle.placeX = Between(a.placeX, b.placeX, t);
    middle.placeY = Between(a.placeY, b.placeY, t);
    if (a.color != b.color) {
        // Each of the four bytes is mixed by itself, so that no channel carries into its
        // neighbour.
        middle.color = 0;
        for (int shift = 0; shift < 32; shift += 8)
            middle.color |= uint32_t(Between(uint8_t(a.color >> shift), uint8_t(b.color >> shift), t)) << shift;
    }
    return middle;
}

}  // namespace

// Pieces must be convex, and their parts are convex again. New corners go to the end of `corners`
// while the old ones stay, so a piece holds positions, which survive when the vector grows.
void MaskCutter::Split(Piece piece, Vec2 a, Vec2 b, Piece& left, Piece& right)
{
    auto side = [&](uint32_t i) { return Side(a, b, corners[i].x, corners[i].y); };
    bool anyLeft = false, anyRight = false;
    for (uint32_t i = piece.first; i < piece.first + piece.count; ++i) {
        const float at = side(i);
        anyLeft |= at > 0;
        anyRight |= at < 0;
    }
    left = right = {0, 0};
    // Corners on the line count for neither side, so a piece that only touches it passes on whole.
    // One that lies entirely on it goes left.
    if (!anyRight) {
        left = piece;
        return;
    }
    if (!anyLeft) {
        right = piece;
        return;
    }
    auto collect = [&](float sign) {
        const uint32_t first = uint32_t(corners.size());
        for (uint32_t i = 0; i < piece.count; ++i) {
            const uint32_t from = piece.first + i, to = piece.first + (i + 1) % piece.count;
            const float here = side(from) * sign, there = side(to) * sign;
            // These are copies because `push_back` may move the vector's contents.
            const DrawVertex start = corners[from], end = corners[to];
            if (here >= 0) corners.push_back(start);
            // The distances on both sides give the crossing: 3 here and -1 there put the new
            // corner at 3 / 4 of the edge.
            if ((here > 0 && there < 0) || (here < 0 && there > 0))
                corners.push_back(Between(start, end, here / (here - there)));
        }
        return Piece{first, uint32_t(corners.size()) - first};
    };
    left = collect(1);
    right = collect(-1);
}

void MaskCutter::Cut(const std::vector<Area>& cutting, bool keepInside)
{
    kept.clear();
    rest = pieces;
    for (const Area& area : cutting) {
        nextRest.clear();
        for (Piece piece : rest) {
            // What lies outside an edge waits for the next area, and what remains after four edges
            // is inside this one. The parts never overlap, so nothing is drawn twice where two
            // areas do, which would show in translucent pictures.
            for (int i = 0; i < 4 && piece.count; ++i) {
                Piece inside, outside;
                Split(piece, area[i], area[(i + 1) % 4], inside, outside);
                if (outside.count >= 3) nextRest.push_back(outside);
                piece = inside;
            }
            if (piece.count >= 3) kept.push_back(piece);
        }
        std::swap(rest, nextRest);
    }
    pieces = keepInside ? kept : rest;
}

void MaskCutter::Draw(const Renderer& renderer, DrawList& list)
{
    const bool inside = renderer.masking == Renderer::Masking::Inside;
    // Without masks, a renderer that shows only inside them isn't drawn, and one that shows
    // outside is drawn whole. `FindMasks` has to run in both cases, since it also resets `wanted`
    // and `levelCount`.
    if (!FindMasks(renderer) && inside) return;
    if (wanted.empty()) {
        list.SetStencil(DrawList::Stencil::Free);
    } else {
        // Renderers that follow each other with the same masks share one filling of the stencil.
        if (wanted != shape) {
            shape = wanted;
            DrawShape(list);
        }
        list.SetStencil(inside ? DrawList::Stencil::Inside : DrawList::Stencil::Outside);
    }
    if (levelCount > 0)
        DrawCut(renderer, list);
    else
        renderer.Draw(list);
}

bool MaskCutter::FindMasks(const Renderer& renderer)
{
    const bool inside = renderer.masking == Renderer::Masking::Inside;
    bool anyMask = false;
    levelCount = 0;
    wanted.clear();
    // From the renderer outwards: the masks beside it, then those beside the groups that hold it.
    Layer layer = renderer.layer;
    int order = renderer.order;
    for (SortingGroup* group = SortingGroup::Of(renderer.GetObject());; group = group->Outer()) {
        areas.clear();
        bool hasPictures = false;
        const size_t wantedBefore = wanted.size();
        for (const Mask* mask : Roster<Mask>::All()) {
            if (mask->layer != layer || order < mask->lowestOrder || order > mask->highestOrder ||
                SortingGroup::Of(mask->GetObject()) != group)
                continue;
            areas.push_back(CounterClockwise(AreaOf(*mask)));
            wanted.push_back(mask);
            hasPictures |= mask->sprite != nullptr;
        }
        anyMask |= !areas.empty();
        // The stencil holds one shape: pictures further out cut as their rectangles.
        if (!areas.empty() && (!hasPictures || wantedBefore > 0)) {
            // This level cuts as rectangles, so its masks leave `wanted` again. In the innermost
            // level that has a picture they all stay, plain rectangles too, since the stencil
            // takes them together as one shape.
            wanted.resize(wantedBefore);
            // An area around the whole renderer makes this level's cut needless. That holds only
            // for drawing inside.
            if (!inside || !AnyHolds(areas, renderer.Bounds())) {
                if (levels.size() <= levelCount) levels.emplace_back();
                levels[levelCount++] = areas;
            }
        }
        // The last round, with no group, is for masks that stand in none.
        if (!group) return anyMask;
        layer = group->layer;
        order = group->order;
    }
}

void MaskCutter::DrawCut(const Renderer& renderer, DrawList& list)
{
    // The renderer draws into a list of its own first, where its triangles can be taken apart
    // before they reach the real one.
    uncut.BeginLike(list);
    renderer.Draw(uncut);
    for (const DrawList::Batch& batch : uncut.Batches()) {
        corners.clear();
        pieces.clear();
        const DrawVertex* vertices = uncut.Vertices().begin() + batch.firstVertex;
        const uint16_t* indices = uncut.Indices().begin() + batch.firstIndex;
        for (uint32_t i = 0; i + 2 < batch.indexCount; i += 3) {
            pieces.push_back({uint32_t(corners.size()), 3});
            for (int corner = 0; corner < 3; ++corner)
                corners.push_back(vertices[indices[i + corner]]);
        }
        // Every level cuts what the one before has left in `pieces`.
        for (size_t i = 0; i < levelCount; ++i)
            Cut(levels[i], renderer.masking == Renderer::Masking::Inside);
        for (Piece piece : pieces)
            list.AddPolygon(batch, &corners[piece.first], piece.count);
    }
}

void MaskCutter::DrawShape(DrawList& list)
{
    list.SetStencil(DrawList::Stencil::Shape, true);
    for (const Mask* mask : shape) {
        list.SetBrush(White.WithAlpha(mask->sprite ? mask->cutoff : 0), {});  // the shader compares with it
        const Corners corners = AreaOf(*mask);
        if (mask->sprite && mask->sprite->texture) {
            const Sprite& picture = *mask->sprite;
            list.Quad(*picture.texture, corners,
                      {ToWhole(picture.u0), ToWhole(picture.v0), ToWhole(picture.u1), ToWhole(picture.v1)});
        } else {
            // White is opaque everywhere, so with a cutoff of 0 the whole rectangle gets into the
            // stencil.
            list.Quad(WhiteTexture(), corners, {});
        }
    }
}

// `FindMasks` looks only through the roster, so a mask cuts just while it is enabled.
void Mask::Enabled()
{
    Roster<Mask>::Enter(*this);
}

void Mask::Disabled()
{
    Roster<Mask>::Leave(*this);
}

}  // namespace engine
