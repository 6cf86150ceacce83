/*
 * Checks the tool that turns a land's text file into a picture: its error messages, the scattering
 * of things, the cutting out of moving parts and the colouring. The fixture writes a small set of
 * colours, a mood and kit pieces into a temporary folder, and Compose adds the lines under test
 * and returns the SVG. The last test reads the real folder of lands instead.
 */
#include <gmock/gmock.h>
#include <unistd.h>

#include <cmath>
#include <fstream>
#include <regex>

#include "tools/lands/Daylight.h"
#include "tools/lands/Land.h"
#include "tools/lands/Palette.h"
#include "tools/lands/Terrain.h"

namespace lands {
namespace {

using testing::AllOf;
using testing::HasSubstr;
namespace fs = std::filesystem;

struct LandTest : testing::Test {
    LandTest()
    {
        fs::create_directories(folder / "moods");
        fs::create_directories(folder / "kit");
        Write("colours.txt",
              "colour red #FF0000\ncolour shadow #000000\ncolour foam #FFFFFF\ncolour lamp #FFFF00 lit\n");
        Write("moods/day.txt", "colour sky_top #0000FF\ncolour sky_middle #0000FF\ncolour sky_low #0000FF\n");
        Write("kit/dot.xml", "<g data-a='red'><circle class='dot' r='2' fill='{red}'/></g>");
    }
    ~LandTest() override { fs::remove_all(folder); }

    // The stream is a temporary that closes at the end of the statement, so the file is complete
    // before it is read.
    void Write(const std::string& name, const std::string& text) { std::ofstream(folder / name) << text; }
    std::string Compose(const std::string& lines)
    {
        Write("001_test.txt", "mood day\n" + lines);
        return ComposeLand(folder / "001_test.txt").svg;
    }

    // The process id keeps test runs at the same time from deleting each other's files.
    fs::path folder = fs::path(testing::TempDir()) / ("land_test" + std::to_string(getpid()));
};

TEST_F(LandTest, ErrorsNameFileAndLine)
{
    const std::pair<const char*, const char*> faults[] = {
        {"ground red 0,900", "two places"},    {"ground read 0,900 1024,900", "no colour 'read'"},
        {"put dot 100", "no place"},           {"put dott 100,900", "dott.xml"},
        {"hang dot 100,90x", "no number"},     {"colour sea #12345", "no colour"},
        {"scater dot 5 0,900 9,990", "scater"}};
    for (auto [line, said] : faults) {
        try {
            Compose(line);
            ADD_FAILURE() << line;
        } catch (const std::runtime_error& error) {
            EXPECT_THAT(error.what(), AllOf(HasSubstr("001_test.txt:2: "), HasSubstr(said)));
        }
    }
    // A fault in the mood must be reported with the mood's own file and line. This spoils the file
    // for the rest of the test, so it comes last.
    Write("moods/day.txt", "colour sky_top blue\n");
    try {
        Compose("");
        ADD_FAILURE();
    } catch (const std::runtime_error& error) {
        EXPECT_THAT(error.what(), AllOf(HasSubstr("day.txt:1: "), Not(HasSubstr("001_test.txt"))));
    }
}

TEST_F(LandTest, ScatteredThingsLeaveRoadButtonAndAnimalsFree)
{
    Write("kit/cow.xml", R"(<g data-shadow="60"/>)");
    const std::string svg = Compose(
        "ground red 0,900 1024,900\nroad red 1 512,900 512,1840\nput cow 200,1200\n"
        "scatter dot 150 0,800 1024,1822 0.3\n");
    static const std::regex Place(R"(translate\(([\d.]+) ([\d.]+)\))");
    int count = 0;
    for (std::sregex_iterator place(svg.begin(), svg.end(), Place), end; place != end; ++place) {
        const double x = std::stod((*place)[1]), y = std::stod((*place)[2]);
        if (y < 100 || (x == 200 && y == 1200)) continue;  // the road's own shadow; the cow
        ++count;
        EXPECT_GT(std::abs(x - 512), RoadHalfWidth(y)) << y;
        // Scattering is asked for from 800 on, but the ground begins at 900, and nothing may stand
        // in the sky.
        EXPECT_GT(y, 900);
        EXPECT_FALSE(y > 1450 && y < 1700) << y;
        // The cow's feet are at 200,1200; a strip of 40 to both sides and 70 upwards must stay
        // free, or things would cover it.
        EXPECT_FALSE(std::abs(x - 200) < 40 && y > 1130 && y < 1205) << x << " " << y;
    }
    // Of the 150 wanted more than 100 must be there, else the checks above could pass on an almost
    // empty land.
    EXPECT_GT(count, 100);
}

TEST_F(LandTest, WhatMovesIsCutOutAndLeavesNoTrace)
{
    // Hung at 500,600 the sail covers 460 to 540 across and 520 to 580 down, with its hinge at 600
    // - 60 = 540. The ground, drawn later, hides it from 560 on.
    Write("kit/sail.xml", R"(<g><g data-moves="turn 9"><rect x="-40" y="-80" width="80" height="60" fill="#FF0000"/>)"
                          R"(<circle cy="-60" r="4" fill="#FF0000" data-hinge="1"/></g></g>)");
    Write("001_test.txt", "mood day\nhang sail 500,600\nground red 0,560 1024,560\n");
    const auto isRed = [](const Photo& photo, int x, int y) { return photo.At(x, y)[0] > photo.At(x, y)[2]; };
    const Daylight sky(ComposeLand(folder / "001_test.txt"));
    EXPECT_FALSE(isRed(sky.still, 470, 540));
    EXPECT_TRUE(isRed(sky.whole, 470, 540));
    ASSERT_EQ(sky.movers.size(), 1u);
    const Mover& sail = sky.movers[0];
    EXPECT_EQ(sail.motion, "turn 9");
    EXPECT_NEAR(sail.foot.y, 540, 1) << "the hinge's place";
    // Pixels have four bytes with alpha last, and their rows start at the mover's own corner, so
    // the picture's coordinates are shifted first.
    const auto alphaAt = [&](int x, int y) { return sail.pixels[size_t((y - sail.y) * sail.w + x - sail.x) * 4 + 3]; };
    EXPECT_EQ(alphaAt(470, 540), 255);
    EXPECT_EQ(alphaAt(470, 575), 0) << "the ground is in front of it";
}

TEST(Palette, LampsShineAtNightAndFarThingsFade)
{
    Palette palette;
    palette.Name("wall", Colour::Parse("#FFFFFF"), false);
    palette.Name("lamp", Colour::Parse("#FFE070"), true);
    palette.light = Colour::Parse("#8090E0");
    palette.haze = Colour::Parse("#4060C0");
    // White takes on exactly the colour of the light, and at distance 1 the haze replaces it
    // wholly. The lit lamp ignores both.
    EXPECT_EQ(palette.Hex("wall", 0), "#8090E0");
    EXPECT_EQ(palette.Hex("wall", 1), "#4060C0");
    EXPECT_EQ(palette.Hex("lamp", 0.5), "#FFE070");
}

TEST(Lands, EveryEpisodeHasOne)
{
    constexpr int Episodes = 41;
    std::vector<int> lands(Episodes + 1);
    for (const auto& entry : fs::directory_iterator(LANDS)) {
        const std::string name = entry.path().filename().string();
        // Files that don't begin with a digit are passed over; a number above 41 makes at throw.
        if (std::isdigit(name[0])) ++lands.at(std::stoi(name.substr(0, 3)));
    }
    // Slot 0 counts too, so the numbers 0 to 41 must occur once each: a gap leaves 0, a double
    // gives 2.
    EXPECT_THAT(lands, testing::Each(1));
}

}  // namespace
}  // namespace lands
