/*
 * Checks visual helpers of the shell by giving each a small handmade input whose result can be
 * worked out on paper. The text effects get square glyphs from Letters and are judged by the lower
 * edges of those glyphs. The other helpers are set up through their public fields or static calls,
 * then run directly, and their objects, vertices, sprites or pixels are read back. Only the
 * popping letters need time to pass, which Seconds provides.
 */
#include "engine/drawing/MeshRenderer.h"
#include "engine/scene/World.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/effects/JapaneseSunNew.h"
#include "game/shell/images/SharedImageLibrary.h"
#include "game/shell/images/SortingTools.h"
#include "game/shell/images/TextureExtensions.h"
#include "game/shell/texts/BitmapNumberDisplay.h"
#include "game/shell/texts/TM_WaveScale.h"
#include "tests/Player.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct EffectsTest : tests::Player {};

// Letter i is a unit square from x = i to i + 1, standing on y = 0. Its corners run bottom left,
// bottom right, top right, top left, so 0 and 1 are the lower edge that the tests measure.
std::vector<TextRenderer::Glyph> Letters(int count)
{
    std::vector<TextRenderer::Glyph> letters(static_cast<std::size_t>(count));
    for (int i = 0; i < count; ++i) {
        auto x = float(i);
        Vec2 corners[] = {{x, 0}, {x + 1, 0}, {x + 1, 1}, {x, 1}};
        std::ranges::copy(corners, letters[std::size_t(i)].corners);
    }
    return letters;
}
Vec2 Foot(const TextRenderer::Glyph& letter)
{
    return (letter.corners[0] + letter.corners[1]) / 2;
}

TEST_F(EffectsTest, BendsALineOfText)
{
    AnimationCurve hill({{0, 0}, {0.5f, 2}, {1, 0}});
    // Outside its keys the curve holds the value of the nearest end instead of running on.
    EXPECT_EQ(hill.Evaluate(-1), 0);
    EXPECT_EQ(hill.Evaluate(2), 0);
    EXPECT_EQ(hill.Evaluate(0.25f), 1);
    // A rise of 2 over 0.5 gives 4, the slope of a straight line between the first two keys.
    hill.keys[0].slope = 4;

    auto letters = Letters(5);
    TextCurver::Bend(letters, hill, 0.5f);
    // The middle letter has its foot at x = 2.5 of 5, halfway along the curve. The hill is 2 high
    // there, and the factor 0.5 turns that into 1.
    EXPECT_NEAR(Foot(letters[2]).y, 1, 0.001);
    EXPECT_NEAR(letters[2].corners[0].y, letters[2].corners[1].y, 0.01) << "upright at the top";
    EXPECT_LT(letters[0].corners[0].y, letters[0].corners[1].y) << "leans uphill";
    EXPECT_GT(letters[4].corners[0].y, letters[4].corners[1].y);
    // Letters must be turned, not sheared: a sheared lower edge would grow longer than 1 on the
    // slopes.
    for (auto& letter : letters)
        EXPECT_NEAR((letter.corners[1] - letter.corners[0]).Length(), 1, 0.001) << "keeps its size";
    // A text without letters has no width to spread the curve over, so getting past this call is
    // the check.
    std::vector<TextRenderer::Glyph> none;
    TextCurver::Bend(none, hill, 1);
}

TEST_F(EffectsTest, LettersPopUpOneAfterTheOther)
{
    auto& text = Make<TextRenderer>("wave", 40.f);
    auto& wave = text.GetObject().Add<TM_WaveScale>();
    wave.VertexCurve2 = {};
    wave.SetParameters(0.2f, 0.1f, 6.21f);
    wave.Animate();
    // Shapes fresh letters on each call, because the effect changes the corners in place and a
    // second pass over the same letters would add to the first.
    auto widths = [&] {
        auto letters = Letters(4);
        text.shape(letters);
        std::vector<float> found;
        for (auto& letter : letters)
            found.push_back((letter.corners[1] - letter.corners[0]).Length());
        return found;
    };
    EXPECT_THAT(widths(), ElementsAre(0, 0, 0, 0));
    Seconds(0.2);
    // Measured once, so that the three expectations speak of the same moment.
    auto now = widths();
    EXPECT_GE(now[0], 1);
    EXPECT_GT(now[1], 1) << "overshoots";
    EXPECT_LT(now[3], 0.1f);
    // By now 0.7 seconds have passed. The widths are compared exactly, so the wave has to end on
    // full size and not just near it.
    Seconds(0.5);
    EXPECT_THAT(widths(), ElementsAre(1, 1, 1, 1));
}

TEST_F(EffectsTest, ShowsNumbersInPictures)
{
    auto& display = Make<BitmapNumberDisplay>();
    // The pictures go in by rising digit, so the index of a sprite equals the digit it shows, and
    // its name lets the test read the number back.
    for (char digit = '0'; digit <= '9'; ++digit) {
        auto sprite = std::make_shared<Sprite>();
        sprite->name = digit;
        display.Sprites.push_back(sprite);
    }
    for (int i = 0; i < 4; ++i)
        display.SpriteRenderers.push_back(Make<SpriteRenderer>());
    struct {
        int number;
        std::string shown;
        // Expected x of the last digit: 0.1 further left for each unused place. With four places,
        // 42 leaves two free and gives -0.2.
        float right;
    } const cases[] = {{0, "0", -0.3f}, {7, "7", -0.3f},   {42, "42", -0.2f},  {100, "100", -0.1f},
                       {5, "5", -0.3f}, {1234, "1234", 0}, {12345, "2345", 0}, {-3, "", 0}};
    // One display runs through all cases, so the order counts: 5 after 100 proves that places no
    // longer needed are switched off. 12345 keeps only its last four digits, and a negative number
    // shows nothing.
    for (auto& [number, shown, right] : cases) {
        display.Show(number);
        std::string found;
        // Renderer 0 holds the units, so each further digit is put in front of those found.
        for (auto& digit : display.SpriteRenderers)
            if (digit->IsEnabled()) found = digit->sprite->name + found;
        EXPECT_EQ(found, shown);
        if (!shown.empty()) EXPECT_FLOAT_EQ(display.SpriteRenderers[0]->GetObject().LocalPosition().x, right);
    }
}

TEST_F(EffectsTest, BuildsARingOfRays)
{
    Object& object = Object::Create("Sun");
    // This child must vanish: UpdateRays leaves a single child, the holder of the rays.
    Object::Create("left over", &object);
    auto& sun = object.Add<JapaneseSunNew>();
    sun.Count = 4;
    sun.Radius = 1;
    sun.RayAngle = 90;
    sun.RayLength = 2;
    sun.UpdateRays();
    ASSERT_EQ(object.Children().size(), 1u);
    auto& rays = object.Children()[0]->Children();
    ASSERT_EQ(rays.size(), 4u);
    // Four rays stand 90 degrees apart. The first lies at (-1, 0), a quarter turn takes the second
    // to (0, -1), and the fourth is turned by 3 * 90 = 270.
    EXPECT_NEAR(rays[0]->LocalPosition().x, -1, 0.001);
    EXPECT_NEAR(rays[1]->LocalPosition().y, -1, 0.001);
    EXPECT_EQ(rays[3]->LocalRotation(), 270);
    auto& corners = rays[0]->Get<MeshRenderer>()->vertices;
    // Half of RayAngle is 45 degrees, whose tangent is 1, so these heights match Radius and
    // RayLength in size.
    EXPECT_NEAR(corners[1].position.y, 1, 0.001);
    EXPECT_NEAR(corners[4].position.y, -2, 0.001);
    sun.Count = 0;
    sun.UpdateRays();
    // The holder stays even without rays. It is fetched again because the rebuild may have
    // replaced the one that the earlier reference came from.
    EXPECT_TRUE(object.Children()[0]->Children().empty());
}

TEST_F(EffectsTest, FindsPicturesByWhatTheyShow)
{
    using Library = SharedImageLibrary;
    Library::SetGoalImage(ItemType::Diamond, "goals/crate", 1.5f);
    EXPECT_EQ(Library::GetGoalSpriteByItemType(ItemType::Diamond)->name, "goals/crate");
    EXPECT_EQ(Library::GoalImageScale(ItemType::Diamond), 1.5f);
    EXPECT_EQ(Library::GetGoalSpriteByItemType(ItemType::SolidColor3)->name, "goals/cube_blue");
    // A type without a goal picture gives null and a neutral scale of 1.
    EXPECT_FALSE(Library::GetGoalSpriteByItemType(ItemType::Fireworks));
    EXPECT_EQ(Library::GoalImageScale(ItemType::Fireworks), 1);

    for (auto type : {InventoryItemType::Coins, InventoryItemType::Hammer, InventoryItemType::Dice,
                      InventoryItemType::DiscoBall, InventoryItemType::UnlimitedLife})
        EXPECT_TRUE(Sprites::Has(Library::GetSpriteByInventoryType(type)->name));
    EXPECT_FALSE(Library::GetSpriteByInventoryType(InventoryItemType::Stars));
    EXPECT_TRUE(Library::GetGlowSpriteByItemType(InventoryItemType::Life));
    EXPECT_FALSE(Library::GetGlowSpriteByItemType(InventoryItemType::UnlimitedLife));
    EXPECT_EQ(Library::GetMedalSprite(7), Library::GetMedalSprite(2));
    EXPECT_EQ(Library::CubeGoals.NameOf(1), "goals/cube_red");
    EXPECT_THROW(Library::CubeGoals[6], std::out_of_range);
}

TEST_F(EffectsTest, RaisesAWholeContainer)
{
    Object& container = Object::Create("Container");
    auto& lower = container.Add<SpriteRenderer>(nullptr, Layer::Map, 3);
    Object& hidden = Object::Create("Hidden", &container);
    auto& upper = hidden.Add<SpriteRenderer>(nullptr, Layer::Map, 4);
    hidden.SetActive(false);
    SortingTools::ChangeContainerSorting(container, Layer::UI, 5, -2);
    EXPECT_EQ(container.LocalPosition().z, -2);
    // The 5 is added to each order, 3 to 8 and 4 to 9, so the pictures keep their order among
    // themselves. The inactive child is included.
    EXPECT_EQ(lower.order, 8);
    EXPECT_EQ(upper.order, 9);
    EXPECT_EQ(upper.layer, Layer::UI);
}

TEST_F(EffectsTest, ScalesImages)
{
    Image image(4, 2);
    // Each pixel gets its own value, at most 3 * 10 + 100 = 130, which fits a byte.
    for (int x = 0; x < 4; ++x)
        for (int y = 0; y < 2; ++y)
            image.At(x, y)[0] = static_cast<unsigned char>(x * 10 + y * 100);
    // A height of 0 is worked out from the proportions: 4 by 2 becomes 2 by 1, which is 8 bytes at
    // four per pixel.
    Image small = TextureExtensions::ResizePro(image, 2, 0);
    ASSERT_EQ(small.pixels.size(), 8u);
    // Shrinking averages blocks of 2 by 2: (0 + 10 + 100 + 110) / 4 = 55, and 75 for the block
    // beside it.
    EXPECT_EQ(small.At(0, 0)[0], 55);
    EXPECT_EQ(small.At(1, 0)[0], 75);
    EXPECT_EQ(TextureExtensions::ResizePro(image, 8, 4).At(7, 3)[0], 130);
}

}  // namespace
