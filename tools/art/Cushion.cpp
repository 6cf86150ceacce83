#include "Cushion.h"

#include <algorithm>

namespace art {
namespace {

/// A grid with a border of zeros, so that each cell inside has four neighbours.
struct Grid {
    int w, h;
    std::vector<float> cells;

    Grid(int w, int h) : w(w), h(h), cells(size_t(w + 2) * (h + 2)) {}
    float* Row(int y) { return &cells[size_t(y + 1) * (w + 2) + 1]; }
    const float* Row(int y) const { return &cells[size_t(y + 1) * (w + 2) + 1]; }
};

Grid Halved(const Grid& inside)
{
    Grid half((inside.w + 1) / 2, (inside.h + 1) / 2);
    for (int y = 0; y < half.h; ++y) {
        // The border serves as the missing half of the last row and column.
        const float *upper = inside.Row(2 * y), *lower = inside.Row(2 * y + 1);
        for (int x = 0; x < half.w; ++x)
            half.Row(y)[x] = upper[2 * x] + upper[2 * x + 1] + lower[2 * x] + lower[2 * x + 1] >= 2 ? 1 : 0;
    }
    return half;
}

/// Brings each cell nearer to the mean of its neighbours and `rise` above it; outside it stays 0.
void Relax(Grid& squares, const Grid& inside, float rise, int rounds)
{
    Grid next(squares.w, squares.h);
    for (int round = 0; round < rounds; ++round) {
        for (int y = 0; y < squares.h; ++y) {
            const float *above = squares.Row(y - 1), *row = squares.Row(y), *below = squares.Row(y + 1);
            const float* open = inside.Row(y);
            float* out = next.Row(y);
            for (int x = 0; x < squares.w; ++x)
                out[x] = open[x] * (0.25f * (above[x] + below[x] + row[x - 1] + row[x + 1]) + rise);
        }
        std::swap(squares.cells, next.cells);
    }
}

/// Solves Poisson's equation on ever finer grids: each begins with what the coarser one found.
Grid Solve(const Grid& inside, float rise)
{
    constexpr int Smallest = 6, FirstRounds = 40, Rounds = 8;
    Grid squares(inside.w, inside.h);
    if (std::min(inside.w, inside.h) <= Smallest) {
        Relax(squares, inside, rise, FirstRounds);
        return squares;
    }
    const Grid coarse = Solve(Halved(inside), 4 * rise);
    for (int y = 0; y < squares.h; ++y) {
        // Between the four nearest cells of the coarser grid, whose middles lie a quarter off.
        const float *near = coarse.Row(y / 2), *far = coarse.Row(y / 2 + (y % 2 ? 1 : -1));
        for (int x = 0; x < squares.w; ++x) {
            const int a = x / 2, b = a + (x % 2 ? 1 : -1);
            squares.Row(y)[x] = 0.5625f * near[a] + 0.1875f * (near[b] + far[a]) + 0.0625f * far[b];
        }
    }
    Relax(squares, inside, rise, Rounds);
    return squares;
}

}  // namespace

Cushion::Cushion(const Cover& cover) : squares(size_t(cover.w) * cover.h)
{
    Grid inside(cover.w, cover.h);
    for (int y = 0; y < cover.h; ++y)
        for (int x = 0; x < cover.w; ++x)
            inside.Row(y)[x] = cover.alpha[size_t(y) * cover.w + x] > 127 ? 1 : 0;
    const Grid solved = Solve(inside, 1);
    for (int y = 0; y < cover.h; ++y)
        std::copy_n(solved.Row(y), cover.w, &squares[size_t(y) * cover.w]);
}

}  // namespace art
