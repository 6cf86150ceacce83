/*
 * Draws small SVG files from a folder of the test's own and packs made-up pictures onto pages, to
 * check what the atlas tool promises. The drawing tests go from `Write` through `ReadSources` to
 * `Render`; the packing tests skip the files and give `Pack` pictures that have just a name and a
 * size.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <fstream>
#include <nlohmann/json.hpp>

#include "tools/art/Atlas.h"

namespace art {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;
namespace fs = std::filesystem;

class AtlasTest : public testing::Test {
protected:
    // Clears the folder beforehand as well, since a run that broke off may have left files under
    // the same process id.
    AtlasTest() { fs::remove_all(folder); }
    ~AtlasTest() override { fs::remove_all(folder); }

    void Write(const std::string& name, const std::string& text)
    {
        fs::create_directories((folder / name).parent_path());
        std::ofstream(folder / name) << text;
    }

    // Gives a text without any file name when nothing is thrown, so a missing error fails the
    // `HasSubstr` checks too. Exceptions other than `runtime_error` pass through.
    std::string ErrorOf(auto call)
    {
        try {
            call();
        } catch (const std::runtime_error& error) {
            return error.what();
        }
        return "no error";
    }

    fs::path folder = fs::path(testing::TempDir()) / ("atlas_test" + std::to_string(getpid()));
};

// Half opaque, with its colour left to the family. At scale 1.5 its 10 x 8 become 15 x 12 pixels.
const std::string Square = R"(<svg xmlns="http://www.w3.org/2000/svg" width="10" height="8" data-pivot="0.5 0">)"
                           R"(<rect width="10" height="8" fill="{colour.base}" fill-opacity="0.5"/></svg>)";

TEST_F(AtlasTest, FamilyGivesOnePictureForEachMember)
{
    Write("families.json", R"({"colour": {"red": {"base": "#f00"}, "blue": {"base": "#00f"}}})");
    Write("items/cube_{colour}.svg", Square);
    const std::vector<Picture> pictures = Render(ReadSources(folder), 1.5, folder / "cache");
    ASSERT_EQ(pictures.size(), 2u);
    // Blue comes first although the file names red first.
    EXPECT_EQ(pictures[0].name, "items/cube_blue");
    EXPECT_EQ(pictures[0].w, 15);
    EXPECT_EQ(pictures[0].h, 12);
    EXPECT_THAT(pictures[0].pivot, ElementsAre(0.5, 0));
    const std::vector<uint8_t> red(pictures[1].pixels.begin(), pictures[1].pixels.begin() + 4);
    EXPECT_THAT(red, ElementsAre(testing::AllOf(testing::Ge(127), testing::Le(128)), 0, 0, testing::Ge(127)))
        << "colours are premultiplied";

    // The same cache folder is used again, so a picture found by its name alone would still be
    // red, with 0 in its green byte. Half opaque green gives about 127.
    Write("families.json", R"({"colour": {"red": {"base": "#0f0"}}})");
    EXPECT_GT(Render(ReadSources(folder), 1.5, folder / "cache")[0].pixels[1], 100) << "drawn again after a change";
}

TEST_F(AtlasTest, ErrorsNameTheFile)
{
    Write("items/broken.svg", "<svg><rect</svg>");
    EXPECT_THAT(ErrorOf([&] { Render(ReadSources(folder), 1, folder / "cache"); }), HasSubstr("broken.svg"));
    // This time reading alone has to fail, because the part named in braces doesn't exist.
    Write("items/broken.svg", "<svg>{parts/none}</svg>");
    EXPECT_THAT(ErrorOf([&] { ReadSources(folder); }), HasSubstr("broken.svg"));
}

TEST_F(AtlasTest, PicturesNeverTouch)
{
    std::vector<Picture> pictures;
    for (int i = 0; i < 400; ++i) {
        Picture picture;
        picture.name = (i % 3 ? "items/" : "map/") + std::to_string(i);
        // Sizes run from 20 to 279 by 20 to 259: picture 7 is 20 + 259 = 279 wide.
        picture.w = 20 + i * 37 % 260;
        picture.h = 20 + i * 53 % 240;
        pictures.push_back(picture);
    }
    const Layout layout = Pack(pictures);
    ASSERT_GT(layout.pages.size(), 2u);
    for (size_t a = 0; a < pictures.size(); ++a) {
        const Place& at = layout.places[a];
        const Page& page = layout.pages[at.page];
        // Each picture keeps `Padding` free on all sides. At the page's edge that is one
        // `Padding`, between two neighbours it is two.
        EXPECT_TRUE(at.x >= Padding && at.y >= Padding && at.x + pictures[a].w + Padding <= page.w &&
                    at.y + pictures[a].h + Padding <= page.h);
        for (size_t b = 0; b < a; ++b) {
            const Place& other = layout.places[b];
            if (other.page != at.page) continue;
            EXPECT_EQ(pictures[a].name[0], pictures[b].name[0]) << "map and level share a page";
            EXPECT_TRUE(at.x + pictures[a].w + 2 * Padding <= other.x ||
                        other.x + pictures[b].w + 2 * Padding <= at.x ||
                        at.y + pictures[a].h + 2 * Padding <= other.y || other.y + pictures[b].h + 2 * Padding <= at.y)
                << pictures[a].name << " and " << pictures[b].name;
        }
    }
}

TEST_F(AtlasTest, PagesAreNoLargerThanTheirPicturesNeed)
{
    struct Case {
        int pictures, side;
        long mostPixels;
    };
    // The limits are for all pages together. Five pictures of 1000 may take one page of 2048 x
    // 2048 for four of them and one of 1024 x 1024 for the last.
    for (const Case& a : {Case{1, 100, 256 * 256}, Case{3, 500, 2048 * 512}, Case{4, 1000, 2048 * 2048},
                          Case{5, 1000, 2048 * 2048 + 1024 * 1024}, Case{20, 500, 2048 * 2048 + 2048 * 512}}) {
        std::vector<Picture> pictures(size_t(a.pictures));
        for (Picture& picture : pictures) {
            picture.name = "ui/picture";
            picture.w = picture.h = a.side;
        }
        long pixels = 0;
        for (const Page& page : Pack(pictures).pages)
            pixels += long(page.w) * page.h;
        EXPECT_LE(pixels, a.mostPixels) << a.pictures << " of " << a.side;
    }
}

}  // namespace
}  // namespace art
