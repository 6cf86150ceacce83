#include "tools/levels/compose/Outline.h"

#include <algorithm>

namespace compose {

namespace {

/// Counted from the edges, so that left and right are the same.
bool IsCutOut(int cut, int x, int y, int width, int height)
{
    int side = std::min(x, width - 1 - x), end = std::min(y, height - 1 - y), top = height - 1 - y;
    bool inMiddleColumns = side >= (width - 1) / 2;
    switch (cut) {
        case 1:  // round corners
            return side + end < 1;
        case 2:  // an octagon
            return side + end < 2;
        case 3:  // a notch in the upper edge
            return inMiddleColumns && top < 2;
        case 4:  // one in the lower edge
            return inMiddleColumns && y < 2;
        case 5:  // a waist
            return side == 0 && end >= height / 2 - 1;
        case 6:  // a cross
            return side < 2 && end < 2;
        case 7:  // a funnel
            return side + y < 2;
        case 8:  // a tent
            return side + top < 2;
        case 9:  // a window
            return side >= (width - 1) / 2 - 1 + width % 2 && (y == height / 2);
        case 10:  // towers
            return side == 1 && top < 2;
        default:
            return false;
    }
}

}  // namespace

Outline::Outline(int width, int height, int cut) : width(width), height(height), cut(cut)
{
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            cells.push_back(!IsCutOut(cut, x, y, width, height));
}

Outline Outline::Random(Chance& chance, int lastCut)
{
    int cut = chance.Draw(0, Cuts - 1);
    if (cut == lastCut) cut = (cut + 1 + chance.Draw(0, Cuts - 3)) % Cuts;
    int width = chance.OneIn(4) ? chance.Draw(7, 8) : 9;
    return {width, chance.Draw(7, 9), cut};
}

int Outline::Count() const
{
    return int(std::ranges::count(cells, true));
}

const std::vector<Pattern>& Patterns()
{
    static const std::vector<Pattern> patterns = {
        {"floor", [](int, int, int y, const Outline&) { return y < 2; }},
        {"cellar", [](int, int, int y, const Outline&) { return y < 3; }},
        {"belt", [](int, int, int y, const Outline& o) { return y == o.Height() / 2 || y == o.Height() / 2 - 1; }},
        {"walls", [](int, int x, int, const Outline& o) { return std::min(x, o.Width() - 1 - x) < 1; }},
        {"tower", [](int middle, int, int y, const Outline& o) { return middle <= 2 && y < o.Height() - 2; }},
        {"heart of it",
         [](int middle, int, int y, const Outline& o) { return middle <= 3 && y >= 2 && y < o.Height() - 2; }},
        {"ring",
         [](int, int x, int y, const Outline& o) {
             int edge = std::min({x, y, o.Width() - 1 - x, o.Height() - 1 - y});
             return edge == 1;
         }},
        {"chessboard", [](int, int x, int y, const Outline& o) { return (x + y) % 2 == 0 && y < o.Height() - 2; }},
        {"valley", [](int middle, int, int y, const Outline&) { return y < 1 + middle / 2; }},
        {"hill", [](int middle, int, int y, const Outline&) { return y < 5 - middle / 2; }},
        {"crossing", [](int middle, int, int y, const Outline& o) { return middle <= 1 || y == o.Height() / 2; }},
        {"stripes", [](int, int x, int y, const Outline& o) { return x % 2 == 1 && y < o.Height() - 2; }},
        {"corners",
         [](int, int x, int y, const Outline& o) {
             return std::min(x, o.Width() - 1 - x) < 2 && std::min(y, o.Height() - 1 - y) < 2;
         }},
        {"steps", [](int, int x, int y, const Outline&) { return y <= x / 2; }},
        {"two islands",
         [](int middle, int, int y, const Outline&) { return middle >= 3 && middle <= 6 && y >= 2 && y < 5; }},
    };
    return patterns;
}

}  // namespace compose
