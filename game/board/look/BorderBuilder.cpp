/*
 * Goes over the corners between cells and lays a corner piece, the two edges that start there and
 * the middle of the cell. Which cells exist around a spot picks the piece. All pieces hang on the
 * parent of the cell at 0, 0; without it nothing is drawn.
 */
#include "game/board/look/BorderBuilder.h"

#include <array>
#include <string>

#include "game/board/grid/MorvexGrid.h"
#include "game/board/look/Sorting.h"

namespace game {

namespace {

// Full is the plain inside of the plate, used wherever the cells on all sides exist.
constexpr int None = -1, Full = 4;
/// By which of the four cells around a corner exist: right top 8, right bottom 4, left top 2, left bottom 1.
constexpr int Corners[16] = {None, 8, 2, 5, 6, 7, 9, 14, 0, 10, 1, 12, 3, 13, 11, 4};
/// The pieces' own size, and what is left between two corners of a cell, in units.
constexpr float PieceSize = 0.4f, Between = 1 - PieceSize;

void Place(Object& parent, int piece, Vec2 at, Vec2 size)
{
    if (piece == None) return;
    // Loaded once, when the first piece is placed, and shared by later boards.
    static const auto sprites = [] {
        std::array<SpriteRef, 15> all;
        for (int i = 0; i < int(all.size()); ++i)
            all[i] = Sprites::Get("board/border_" + std::to_string(i));
        return all;
    }();
    Object& object = Object::Create("Border", &parent);
    object.SetLocalPosition(at);
    auto& renderer = object.Add<SpriteRenderer>(sprites[piece]);
    renderer.size = size;
    DefinedSortingsExtensions::GetSorting(DefinedSorting::Borders).ApplyTo(renderer);
}

}  // namespace

void BorderBuilder::Build(const MorvexGrid& grid)
{
    Object* parent = grid.At(0, 0) ? grid.At(0, 0)->GetObject().Parent() : nullptr;
    if (!parent) return;
    auto exists = [&](int x, int y) {
        Cell* cell = grid.At(x, y);
        return cell && cell->Exists;
    };
    // One step past the width and height, so that the right and upper frame is drawn too. This
    // needs `At` to give null outside the grid.
    for (int x = 0; x <= grid.Width; ++x)
        for (int y = 0; y <= grid.Height; ++y) {
            Vec2 corner{float(x) - 0.5f, float(y) - 0.5f};
            bool here = exists(x, y), below = exists(x, y - 1), left = exists(x - 1, y);
            // A lone cell to the right and above gives 8 and so piece 0; four cells give 15 and so
            // Full.
            Place(*parent, Corners[here * 8 + below * 4 + left * 2 + exists(x - 1, y - 1)], corner,
                  {PieceSize, PieceSize});
            // The edge between this cell and the one below. It is 0.6 long, as the corner pieces
            // take 0.2 at either end.
            int horizontal = here && below ? Full : below ? 7 : here ? 1 : None;
            Place(*parent, horizontal, {float(x), corner.y}, {Between, PieceSize});
            int vertical = here && left ? Full : left ? 5 : here ? 3 : None;
            Place(*parent, vertical, {corner.x, float(y)}, {PieceSize, Between});
            if (here) Place(*parent, Full, {float(x), float(y)}, {Between, Between});
        }
}

}  // namespace game
