#include "game/board/look/ColumnEdge.h"

#include "engine/drawing/Mask.h"
#include "game/board/grid/MorvexGrid.h"
#include "game/items/base/Item.h"
#include "game/playscreen/effects/ParticlePool.h"

namespace game {

namespace {

/// From a cell's middle to the upper edge of the piece in it.
constexpr float Edge = 0.55f;
/// So far some pieces stand out to the sides of their cell.
constexpr float Overhang = 0.1f;
constexpr float Depth = 20;

const Cell* TopOf(const MorvexGrid& grid, int x)
{
    for (int y = grid.Height - 1; y >= 0; --y)
        if (const Cell* cell = grid.At(x, y); cell && cell->Exists) return cell;
    return nullptr;
}

}  // namespace

void ColumnEdge::Build(const MorvexGrid& grid)
{
    if (!ParticlePool::ShowsEffects) return;
    for (int x = 0; x < grid.Width; ++x) {
        const Cell* top = TopOf(grid, x);
        if (!top) continue;
        // Beside a lower column it would show what comes down there.
        auto overhang = [&](int beside) {
            const Cell* other = TopOf(grid, beside);
            return other && other->Y < top->Y ? 0 : Overhang;
        };
        const float left = 0.5f + overhang(x - 1), right = 0.5f + overhang(x + 1);
        auto& mask = Object::Create("ColumnEdge", &top->GetObject()).Add<Mask>();
        mask.layer = Layer::Mechanics;
        mask.area = {-left, Edge - Depth, left + right, Depth};
    }
}

void ColumnEdge::HideAbove(Item& item, bool hidden)
{
    if (!ParticlePool::ShowsEffects) return;
    for (Renderer* renderer : item.GetObject().GetAll<Renderer>())
        renderer->masking = hidden ? Renderer::Masking::Inside : Renderer::Masking::None;
}

}  // namespace game
