/*
 * Checks how the drive tool finds what a script can read and tap: the visible texts with their
 * places in pixels, and the object and point that a tap by name refers to.
 */
#include <nlohmann/json.hpp>

#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "tests/Engine.h"
#include "tools/drive/Sight.h"

using namespace engine;

namespace {

struct SightTest : tests::Engine {
    SightTest()
    {
        Device::SetScreenSize({500, 1000});
        Make<Camera>();
    }
    static TextRenderer& Text(const std::string& text, Vec3 place)
    {
        // Gives back the renderer, so that a test can hide or mask the text it has just made.
        Object& object = Object::Create(text);
        object.SetLocalPosition(place);
        return object.Add<TextRenderer>(text, 40.f, Layer::UI);
    }
};

TEST_F(SightTest, TellsOnlyTextsThatAPlayerCanSee)
{
    Text("<color=#FF0000>Moves</color> <b>12</b>", {1, 2});
    Text("faded", {}).SetAlpha(0);
    Text("off the screen", {9, 0});
    Text("inactive", {}).GetObject().SetActive(false);
    Text("", {});
    Make<Mask>().layer = Layer::UI;
    Text("scrolled out", {0, -2}).masking = Renderer::Masking::Inside;
    Text("in the list", {}).masking = Renderer::Masking::Inside;
    Frames();

    // Seven texts were made and two remain. Colour and bold tags are dropped from what is told.
    // The screen's middle is at 250, 500 and a unit is 100 pixels, with y counted downwards, so
    // (1, 2) becomes 350, 300, and x = 9 would be at 1150, beyond the width of 500.
    auto texts = drive::VisibleTexts();
    ASSERT_EQ(texts.size(), 2u) << texts;
    EXPECT_EQ(texts[0]["text"], "Moves 12");
    EXPECT_EQ(texts[0]["x"], 350);
    EXPECT_EQ(texts[0]["y"], 300);
    EXPECT_EQ(texts[1]["text"], "in the list");
}

TEST_F(SightTest, TouchesTheColliderOfTheObjectThatHasOne)
{
    Object::Create("Play");
    Object& button = Object::Create("Play");
    button.SetLocalPosition({1, 1});
    button.Add<Collider>(Vec2{2, 1}, Vec2{0, 0.5f});
    Object::Create("Hidden").SetActive(false);

    // The later object is found because it has a collider. The collider's offset counts for the
    // middle: (1, 1) plus (0, 0.5) is (1, 1.5).
    EXPECT_EQ(drive::FindActive("Play"), &button);
    EXPECT_EQ(drive::MiddleOf(button), Vec3(1, 1.5f));
    EXPECT_EQ(drive::FindActive("Hidden"), nullptr);
    EXPECT_EQ(drive::Objects("Play").size(), 2u);
}

}  // namespace
