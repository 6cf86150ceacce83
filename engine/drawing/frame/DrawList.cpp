/*
 * Gathers triangles in growing vertex and index buffers and cuts them into batches and passes.
 * BeginPass comes first and opens a batch; Add then gives out room in the last batch, or in a new
 * one if texture or vertex count doesn't fit, and EndPass closes the range. The brush is copied
 * into new vertices and the stencil state into new batches. Two lists can then be compared,
 * exactly or without their decoration.
 */
#include "engine/drawing/frame/DrawList.h"

#include <algorithm>
#include <cmath>
#include <cstring>

namespace engine {

namespace {

// Indices have 16 bits and count from the first vertex of their batch, so 65535 is the highest a
// batch can reach.
constexpr uint32_t MostVertices = 65536;

// Rounds to the nearest step and clamps before the cast, which is undefined for floats out of
// range. With scale 255, 0.5 gives 128; with scale 64, 1 gives 64 and values from about 4 on stay
// at 255.
uint8_t Byte(float value, float scale)
{
    return uint8_t(std::clamp(value * scale + 0.5f, 0.f, 255.f));
}

}  // namespace

uint32_t Pack(const Color& color)
{
    return Byte(color.r, 255) | uint32_t(Byte(color.g, 255)) << 8 | uint32_t(Byte(color.b, 255)) << 16 |
           uint32_t(Byte(color.a, 255)) << 24;
}

void DrawList::Clear()
{
    batches.clear();
    passes.clear();
    vertices.Clear();
    indices.Clear();
}

void DrawList::BeginPass(Pass pass, const Rect& world, float pixels)
{
    pass.firstBatch = pass.endBatch = uint32_t(batches.size());
    passes.push_back(std::move(pass));
    seen = world;
    // Doubling the middle spares Sees the halving. With a view 10 wide around 0, a square from 5
    // to 7 has the corner sum 12 and the width 2 + 10, so it just touches and counts as seen.
    seenTwice = {world.Center() * 2, {world.width, world.height}};
    pixelsPerUnit = pixels;
    stencil = Stencil::Free;
    clearsStencil = false;
    NewBatch();
}

void DrawList::EndPass()
{
    // An empty batch that clears the stencil stays, or the clearing would be lost. Once the last
    // batch is gone, nothing may be added before the next BeginPass.
    if (!batches.back().indexCount && !batches.back().clearsStencil) batches.pop_back();
    passes.back().endBatch = uint32_t(batches.size());
}

void DrawList::NewBatch()
{
    // Replaces a batch that got no triangles, but leaves those of earlier passes alone.
    if (batches.size() > passes.back().firstBatch && !batches.back().indexCount && !batches.back().clearsStencil)
        batches.pop_back();
    Batch batch;
    batch.firstVertex = vertices.Size();
    batch.firstIndex = indices.Size();
    batch.stencil = stencil;
    // The clearing goes to one batch only: if a shape is split over several, the later ones must
    // not wipe out what the first has drawn.
    batch.clearsStencil = std::exchange(clearsStencil, false);
    batches.push_back(batch);
}

void DrawList::SetStencil(Stencil mode, bool clear)
{
    // Staying in the same batch lets neighbours with equal stencil be drawn together.
    if (mode == stencil && !clear) return;
    stencil = mode;
    clearsStencil = clear;
    NewBatch();
}

void DrawList::SetBrush(const Color& color, const Effect& effect)
{
    brush.color = Pack(color);
    brush.additive = Byte(effect.additive, 255);
    // Shine may be 0 and still count, as only negative values turn it off. The additive part is no
    // effect in this sense.
    brushHasEffect =
        effect.hue != 0 || effect.saturation != 1 || effect.value != 1 || effect.shine >= 0 || effect.radialFill < 1;
    if (!brushHasEffect) {
        brush.hue = 0;
        brush.saturation = brush.value = 64;
        brush.shine = 0;
        brush.fill = Whole;
        return;
    }
    float turns = effect.hue / 360;
    // Wraps any angle into one turn of 256 steps: -90 degrees become 0.75 turns and 192. Just
    // below a full turn rounding gives 256, which the mask turns into 0.
    brush.hue = uint8_t(int(std::lround((turns - std::floor(turns)) * 256)) & 255);
    brush.saturation = Byte(effect.saturation, 64);
    brush.value = Byte(effect.value, 64);
    // 0 stands for no shine, so a shine that begins at 0 is raised to 1.
    brush.shine = effect.shine < 0 ? 0 : std::max<uint16_t>(1, ToWhole(effect.shine));
    brush.fill = ToWhole(effect.radialFill);
}

float DrawList::OnPixelRow(float y) const
{
    // Rows are counted from the edge of the view, not from the world's origin. With seen.y -5 and
    // 100 pixels per unit, 0.013 is 501.3 rows up, rounds to 501 and gives 0.01.
    return seen.y + std::round((y - seen.y) * pixelsPerUnit) / pixelsPerUnit;
}

DrawList::Room DrawList::Add(Texture& texture, uint32_t vertexCount, uint32_t indexCount)
{
    const auto slot = texture.holdsLetters ? &Batch::letters : &Batch::texture;
    const Batch& last = batches.back();
    // An empty slot takes any texture, so pictures and letters can alternate within one batch. A
    // quad after 65534 vertices would need 65538 and starts a new one.
    if ((last.*slot && last.*slot != &texture) || vertices.Size() - last.firstVertex + vertexCount > MostVertices)
        NewBatch();
    // Looked up again, since NewBatch may have moved the batches and left `last` dangling.
    Batch& batch = batches.back();
    batch.*slot = &texture;
    brush.isLetter = texture.holdsLetters;
    // One vertex with an effect is enough to mark the whole batch.
    batch.usesEffects |= brushHasEffect;
    batch.indexCount += indexCount;
    Room room;
    // Has to be taken before the vertices are added, which changes Size(). The pointers below hold
    // until the next Add, as the buffers may move when they grow.
    room.base = uint16_t(vertices.Size() - batch.firstVertex);
    room.vertices = vertices.Add(vertexCount);
    room.indices = indices.Add(indexCount);
    std::fill_n(room.vertices, vertexCount, brush);
    return room;
}

bool DrawList::operator==(const DrawList& other) const
{
    auto same = [](const auto& a, const auto& b) {
        // Comparing bytes works because DrawVertex has no padding and the brush starts zeroed,
        // unused byte included.
        return a.Size() == b.Size() && std::memcmp(a.begin(), b.begin(), a.Size() * sizeof *a.begin()) == 0;
    };
    return passes == other.passes && batches == other.batches && same(indices, other.indices) &&
           same(vertices, other.vertices);
}

namespace {

/// Goes through the corners of a list that are more than decoration.
class Walker {
public:
    explicit Walker(const DrawList& list) : list(list) {}

    /// Null at the end.
    const DrawVertex* Next()
    {
        while (at < list.Vertices().Size() && list.Vertices()[at].decorates)
            ++at;
        if (at == list.Vertices().Size()) return nullptr;
        // A loop, because empty batches share their first vertex with the one after them.
        while (batch + 1 < list.Batches().size() && list.Batches()[batch + 1].firstVertex <= at)
            ++batch;
        // Moves on after the batch is settled, so Batch() still belongs to the corner just
        // returned.
        return &list.Vertices()[at++];
    }
    /// What the last one is drawn with.
    const DrawList::Batch& Batch() const { return list.Batches()[batch]; }

private:
    const DrawList& list;
    uint32_t at = 0;
    size_t batch = 0;
};

}  // namespace

bool DrawList::IsLike(const DrawList& other) const
{
    // The ranges of batches are left out, since decoration may shift them.
    const auto sameView = [](const Pass& a, const Pass& b) {
        return a.view == b.view && a.target == b.target && a.background == b.background;
    };
    if (!std::ranges::equal(passes, other.passes, sameView)) return false;
    Walker mine(*this), others(other);
    for (;;) {
        const DrawVertex *a = mine.Next(), *b = others.Next();
        // Equal only if both lists end together, which makes both pointers null.
        if (!a || !b) return a == b;
        if (std::memcmp(a, b, sizeof *a) != 0 || mine.Batch().texture != others.Batch().texture) return false;
    }
}

void DrawList::BeginLike(const DrawList& other)
{
    Clear();
    // The same view and scale make Sees and OnPixelRow answer as they do in the other list.
    BeginPass({}, other.seen, other.pixelsPerUnit);
    brush.decorates = other.brush.decorates;
}

void DrawList::AddPolygon(const Batch& from, const DrawVertex* corners, uint32_t count)
{
    // Add reads this to mark the batch. It stays until the next SetBrush.
    brushHasEffect = from.usesEffects;
    // Cuts the area into a fan around the first corner: five corners give 0 1 2, 0 2 3 and 0 3 4.
    // There must be at least three corners, or the unsigned count wraps, and they must not lie in
    // this list, whose buffer may move here.
    auto [vertex, index, base] = Add(corners->isLetter ? *from.letters : *from.texture, count, (count - 2) * 3);
    std::copy_n(corners, count, vertex);
    for (uint32_t i = 2; i < count; ++i) {
        *index++ = base;
        *index++ = uint16_t(base + i - 1);
        *index++ = uint16_t(base + i);
    }
}

void DrawList::Quad(Texture& texture, const Corners& corners, Part part, Part place)
{
    Quad(texture, corners, part, place, brush.color, brush.color);
}

void DrawList::Quad(Texture& texture, const Corners& corners, Part part, Part place, uint32_t lower, uint32_t upper)
{
    auto [vertex, index, base] = Add(texture, 4, 6);
    const uint16_t u[] = {part.left, part.right, part.right, part.left};
    const uint16_t v[] = {part.bottom, part.bottom, part.top, part.top};
    const uint16_t x[] = {place.left, place.right, place.right, place.left};
    const uint16_t y[] = {place.bottom, place.bottom, place.top, place.top};
    for (int i = 0; i < 4; ++i) {
        vertex[i].x = corners[i].x;
        vertex[i].y = corners[i].y;
        vertex[i].u = u[i];
        vertex[i].v = v[i];
        vertex[i].placeX = x[i];
        vertex[i].placeY = y[i];
        vertex[i].color = i < 2 ? lower : upper;
    }
    // Both triangles share the diagonal from lower left to upper right.
    for (int i : {0, 1, 2, 0, 2, 3})
        *index++ = uint16_t(base + i);
}

}  // namespace engine
