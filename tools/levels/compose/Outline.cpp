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
        case 11:  // steps down to the middle
            return top < std::min(side, 3);
        case 12:  // a roof
            return side + top < 3;
        case 13:  // two towers
            return side >= (width - 1) / 2 - 1 && top < 2;
        case 14:  // a bottle
            return side < 2 && top < 3;
        case 15:  // a diamond's edge
            return side == 0 && (top < 2 || y < 2);
        default:
            return false;
    }
}

}  // namespace

Outline::Outline(int width, int height, int cut) : width(width), height(height)
{
    for (int y = 0; y < height; ++y)
        for (int x = 0; x < width; ++x)
            cells.push_back(!IsCutOut(cut, x, y, width, height));
}

}  // namespace compose
