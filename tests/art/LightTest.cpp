/*
 * Checks the light that `DrawLit` adds to drawn shapes by comparing the brightness of single
 * pixels. `Lit` draws once when it is made, and `At` reads from that picture.
 */
#include <gmock/gmock.h>

#include "tools/art/Parts.h"

namespace art {
namespace {

constexpr int Side = 100;

/// Draws shapes on a picture of 100 x 100 and tells how bright it is at a place.
class Lit {
public:
    explicit Lit(const std::string& shapes)
        : pixels(DrawLit("<svg xmlns='http://www.w3.org/2000/svg' width='100' height='100'>" + shapes + "</svg>", Side,
                         Side, 1))
    {
    }
    // Reads the green byte of the four: the fills used here have A0 or more there.
    int At(int x, int y) const { return pixels[size_t(y * Side + x) * 4 + 1]; }

private:
    Pixels pixels;
};

TEST(Light, MakesOutlinedShapesRoundAndLeavesTheRestAsDrawn)
{
    const Lit ball("<circle cx='50' cy='50' r='40' fill='#30A030' stroke='#103010' stroke-width='4'/>");
    // Up and to the left of the middle it gets brighter than the fill, down and to the right
    // darker.
    EXPECT_GT(ball.At(30, 28), 0xA0 + 10);
    EXPECT_LT(ball.At(68, 72), 0xA0 - 5);

    for (const char* shape :
         {"<circle cx='50' cy='50' r='40' fill='#30A030'/>",
          "<g data-light='0'><circle cx='50' cy='50' r='40' fill='#30A030' stroke='#103010'/></g>"}) {
        const Lit flat(shape);
        EXPECT_EQ(flat.At(30, 28), 0xA0) << shape;
        EXPECT_EQ(flat.At(68, 72), 0xA0) << shape;
    }
}

TEST(Light, PartsShadeWhatLiesBehindThem)
{
    const std::string wall = "<rect x='2' y='2' width='96' height='96' fill='#30A030' stroke='#103010'/>",
                      nose = "<circle cx='50' cy='40' r='16' fill='#F0D030' stroke='#604010' stroke-width='2'/>";
    // Where it stands twice, the definition is drawn by `use`.
    const std::string used = "<defs><g id='nose'>" + nose + "</g></defs><use href='#nose' x='0' y='0'/>";
    // The place is about 21 from the nose's middle, outside its radius of 16, so it shows the wall
    // with the nose's shade on it.
    EXPECT_LT(Lit(wall + nose).At(54, 61), Lit(wall).At(54, 61) - 10);
    EXPECT_EQ(Lit(wall + used).At(54, 61), Lit(wall + nose).At(54, 61));
    EXPECT_NEAR(Lit(nose + wall).At(54, 61), Lit(wall).At(54, 61), 1) << "nothing shades what is in front of it";
}

}  // namespace
}  // namespace art
