/*
 * Renders without a window and compares whole captures, to show that a photograph can stand in for
 * tagged scenery without a visible change. The order matters: capture the live scene, take the
 * shot, let a frame pass, then capture again.
 */
#include "engine/drawing/Image.h"
#include "engine/host/Headless.h"
#include "game/shell/cameras/Photographer.h"
#include "tests/Engine.h"

using namespace game;

namespace {

struct PhotographerTest : tests::Engine {
    PhotographerTest() { Headless::Start({.screen = {90, 160}}); }
    ~PhotographerTest() override { Headless::Quit(); }

    static SpriteRenderer& Plate(Vec2 place, Color color)
    {
        auto& plate = Make<SpriteRenderer>(Sprites::Get("effects/pixel"));
        plate.size = {2, 3};
        plate.color = color;
        plate.GetObject().SetPosition(place);
        return plate;
    }
};

TEST_F(PhotographerTest, APictureTakesThePlaceOfTheScenery)
{
    auto& master = Make<Camera>();
    master.orthographicSize = 8;
    master.GetObject().SetPosition({1, 2});
    Ref<Object> scenery = Plate({2, 4}, {1, 0, 0, 1}).GetObject();
    scenery->SetTag(Photographer::ToBePhotographed);
    Ref<Object> piece = Plate({0, -1}, {0, 1, 0, 1}).GetObject();

    auto& photographer = Make<Photographer>();
    photographer.MasterCamera = master;
    photographer.SelfCamera = Make<Camera>();
    photographer.SelfCamera->GetObject().SetActive(false);
    photographer.BackgroundDisplayer = Make<SpriteRenderer>(nullptr, Layer::Default, -10);
    photographer.BackgroundDisplayer->GetObject().SetPosition({1, 2});
    // The displayer starts inactive, so the last comparison can hold only if the shot switches it
    // on.
    photographer.BackgroundDisplayer->GetObject().SetActive(false);

    Image before = Headless::Capture();
    // A half height of 8 units on 160 pixels gives 10 pixels a unit, with the camera's place at
    // pixel 45, 80. Scenery one unit right and two up is at 55, 60.
    EXPECT_EQ(before.At(55, 60)[0], 255) << "the scenery";
    photographer.TakeShot();
    Frames();
    EXPECT_FALSE(scenery);
    EXPECT_TRUE(piece);
    // The untagged piece outlives the shot but is in the picture too, so removing it must not
    // change a pixel.
    piece->Destroy();
    Frames();
    EXPECT_TRUE(before.pixels == Headless::Capture().pixels);
}

}  // namespace
