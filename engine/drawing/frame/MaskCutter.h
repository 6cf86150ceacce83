#pragma once
#include <vector>

#include "engine/drawing/Mask.h"
#include "engine/drawing/frame/DrawList.h"

namespace engine {

/// Draws renderers that masks cut. Triangles are cut along rectangles here, so that they stay in their batch; pictures
/// cut through the stencil.
class MaskCutter {
public:
    void BeginPass() { shape.clear(); }
    void Draw(const Renderer& renderer, DrawList& list);

private:
    /// Corners of an area, counter-clockwise.
    using Area = Corners;
    struct Piece {
        uint32_t first, count;  // in `corners`
    };

    /// Those that cut the renderer: into `wanted` and `levels`. False when there are none.
    bool FindMasks(const Renderer& renderer);
    void DrawCut(const Renderer& renderer, DrawList& list);
    /// Cuts all pieces; keeps what is inside any of the areas, or what is outside of all.
    void Cut(const std::vector<Area>& areas, bool keepInside);
    /// Parts a piece at the line from `a` to `b`. Empty parts have no corners.
    void Split(Piece piece, Vec2 a, Vec2 b, Piece& left, Piece& right);
    void DrawShape(DrawList& list);

    DrawList uncut;
    std::vector<DrawVertex> corners;
    std::vector<Piece> pieces, kept, rest, nextRest;
    std::vector<Area> areas;
    std::vector<std::vector<Area>> levels;  // the first `levelCount` are in use: one cut after the other
    size_t levelCount = 0;
    std::vector<const Mask*> wanted, shape;  // pictures: for this renderer, and what the stencil holds
};

}  // namespace engine
