#pragma once
#include <algorithm>
#include <array>
#include <cmath>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/drawing/Renderer.h"
#include "engine/drawing/frame/Texture.h"

namespace engine {

class Camera;
class RenderImage;

/// A corner as the shader reads it.
struct DrawVertex {
    float x, y;
    uint16_t u, v;
    uint32_t color;  // red, green, blue, alpha in memory, not premultiplied
    uint8_t additive;
    uint8_t sharper;  // sixteenths of a level of smaller copies
    uint8_t isLetter;
    uint8_t decorates;
    uint8_t hue, saturation, value, unused2;
    uint16_t placeX, placeY;  // in the whole picture, for shine and radial fill
    uint16_t shine, fill;
};
static_assert(sizeof(DrawVertex) == 32);

constexpr uint16_t Whole = 65535;
constexpr uint16_t ToWhole(float part)
{
    return !(part > 0) ? 0 : part >= 1 ? Whole : uint16_t(part * Whole + 0.5f);
}
/// As four bytes in memory: red, green, blue, alpha.
uint32_t Pack(const Color& color);

/// Four corners of something drawn: lower left, lower right, upper right, upper left.
using Corners = std::array<Vec2, 4>;

/// Part of a texture or picture, the top left corner first.
struct Part {
    uint16_t left = 0, top = 0, right = Whole, bottom = Whole;
};

/// A growing list that is reused each frame and never filled with zeros.
template <class T>
class Buffer {
public:
    T* Add(uint32_t count)
    {
        if (size + count > capacity) Grow(size + count);
        return &items[std::exchange(size, size + count)];
    }
    void Clear() { size = 0; }
    uint32_t Size() const { return size; }
    T* begin() const { return items.get(); }
    T* end() const { return items.get() + size; }
    T& operator[](uint32_t i) const { return items[i]; }

private:
    void Grow(uint32_t needed)
    {
        capacity = std::max(needed, capacity * 2 + 256);
        auto larger = std::make_unique_for_overwrite<T[]>(capacity);
        std::copy(begin(), end(), larger.get());
        items = std::move(larger);
    }
    std::unique_ptr<T[]> items;
    uint32_t size = 0, capacity = 0;
};

/// The triangles of a frame in the order of drawing. Those that follow one another share a batch as long as they need
/// no more than one texture with pictures and one with letters. Knows nothing of OpenGL.
class DrawList {
public:
    /// What the masks that are pictures do with a batch.
    enum class Stencil : unsigned char {
        Free,
        /// Adds its visible part to the shape; `clearsStencil` starts a new one.
        Shape,
        Inside,
        Outside
    };
    struct Batch {
        /// Either may be missing.
        Texture *texture = nullptr, *letters = nullptr;
        uint32_t firstVertex = 0, firstIndex = 0, indexCount = 0;
        bool usesEffects = false;
        bool clearsStencil = false;
        Stencil stencil = Stencil::Free;
        bool operator==(const Batch&) const = default;
    };
    /// What one camera draws.
    struct Pass {
        /// World to screen, from -1 to 1.
        Matrix view;
        std::shared_ptr<RenderImage> target;
        bool clears = true;
        Color background;
        uint32_t firstBatch = 0, endBatch = 0;
        bool operator==(const Pass&) const = default;
    };

    void Clear();
    /// `world` is what the camera sees, as an upright rectangle around it.
    void BeginPass(Pass pass, const Rect& world, float pixelsPerUnit);
    void EndPass();
    void SetStencil(Stencil mode, bool clear = false);

    /// Tint and effect of what is added next.
    void SetBrush(const Color& color, const Effect& effect);
    void SetColor(const Color& color) { brush.color = Pack(color); }
    /// Whether what is added next only decorates.
    void SetDecorates(bool on) { brush.decorates = on; }

    /// Whether any of it may be in view. Without a branch for each side: this is asked of everything in every frame.
    bool Sees(const Corners& corners) const
    {
        const Vec2 sum = corners[0] + corners[2] - seenTwice.middle;  // the corners are those of a parallelogram
        const Vec2 a = corners[2] - corners[0], b = corners[3] - corners[1];
        const float width = std::max(std::abs(a.x), std::abs(b.x)) + seenTwice.size.x;
        const float height = std::max(std::abs(a.y), std::abs(b.y)) + seenTwice.size.y;
        const bool hasArea = a.x * b.y != a.y * b.x;
        return hasArea & (std::max(std::abs(sum.x) - width, std::abs(sum.y) - height) <= 0);
    }
    float PixelsPerUnit() const { return pixelsPerUnit; }
    /// The height in the world nearest to `y` that lies between two rows of pixels.
    float OnPixelRow(float y) const;

    void Quad(Texture& texture, const Corners& corners, Part part, Part place = {});
    /// With one colour at the lower corners and one at the upper ones.
    void Quad(Texture& texture, const Corners& corners, Part part, Part place, uint32_t lower, uint32_t upper);

    /// Room for triangles, to be filled at once. Vertices start as the brush; indices count from `base`.
    struct Room {
        DrawVertex* vertices;
        uint16_t* indices;
        uint16_t base;
    };
    Room Add(Texture& texture, uint32_t vertexCount, uint32_t indexCount);

    /// An empty list for what is drawn now, to be changed before it comes here.
    void BeginLike(const DrawList& other);
    /// A convex area whose corners are as they stand in a batch of another list.
    void AddPolygon(const Batch& from, const DrawVertex* corners, uint32_t count);

    /// Whether both give the same picture, as long as their textures stay as they are.
    bool operator==(const DrawList& other) const;
    /// Whether the pictures differ by decoration at most.
    bool IsLike(const DrawList& other) const;
    const std::vector<Batch>& Batches() const { return batches; }
    const std::vector<Pass>& Passes() const { return passes; }
    const Buffer<DrawVertex>& Vertices() const { return vertices; }
    const Buffer<uint16_t>& Indices() const { return indices; }

private:
    void NewBatch();

    std::vector<Batch> batches;
    std::vector<Pass> passes;
    Buffer<DrawVertex> vertices;
    Buffer<uint16_t> indices;
    DrawVertex brush{};
    bool brushHasEffect = false;
    Stencil stencil = Stencil::Free;
    bool clearsStencil = false;
    Rect seen;
    struct {
        Vec2 middle, size;  // the middle counts twice, as the sum of two opposite corners does
    } seenTwice;
    float pixelsPerUnit = 100;
};

}  // namespace engine
