/*
 * Renders small scenes through SDL's offscreen driver and compares single pixels of the captured
 * frame with colours worked out by hand. The window and the GL context are static and shared by
 * the suite, while SetUp opens the graphics layer and makes a camera for each test that isn't
 * skipped. A test places renderers, calls Shoot to draw and read back a frame, and looks at spots
 * of it in world units through At. Where it matters whether a frame was drawn at all, the tests
 * call DrawFrame themselves and check its result.
 */
#include <SDL.h>

#include <algorithm>
#include <deque>

#include "engine/core/Clock.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Image.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/frame/Graphics.h"
#include "engine/drawing/frame/Texture.h"
#include "tests/Engine.h"

#if __has_feature(address_sanitizer)
#include <sanitizer/lsan_interface.h>
using KeepsWhatMesaForgets = __lsan::ScopedDisabler;
#else
// Lets the same declarations compile where no leak checker runs. In the other branch the guard
// makes the checker ignore what its thread allocates while the guard lives, so it has to be
// declared before the calls into the driver.
struct KeepsWhatMesaForgets {};
#endif

using namespace engine;

namespace {

constexpr int Side = 100;  // pixels; the camera sees one unit in ten of them

/// Draws into a real context, without a display.
struct PixelTest : tests::Engine {
    // Both pointers stay null when video, window or context can't be had. SetUp asks only for the
    // context, since none is created without a window.
    inline static SDL_Window* window = nullptr;
    inline static SDL_GLContext context = nullptr;

    static void SetUpTestSuite()
    {
        [[maybe_unused]] KeepsWhatMesaForgets forgets;
        // SDL picks its driver while the video subsystem starts, so the hint has to come first.
        SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
        if (SDL_InitSubSystem(SDL_INIT_VIDEO)) return;
        // These attributes apply to windows created afterwards; set after SDL_CreateWindow they
        // would change nothing here.
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MAJOR_VERSION, 2);
        SDL_GL_SetAttribute(SDL_GL_CONTEXT_MINOR_VERSION, 0);
        SDL_GL_SetAttribute(SDL_GL_STENCIL_SIZE, 8);
        window = SDL_CreateWindow("", 0, 0, Side, Side, SDL_WINDOW_OPENGL);
        if (window) context = SDL_GL_CreateContext(window);
    }
    static void TearDownTestSuite()
    {
        // GL objects can only be released while their context exists, so the graphics layer closes
        // first, then the context goes, and the window last.
        Graphics::Close();
        if (context) SDL_GL_DeleteContext(context);
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        context = nullptr;
        window = nullptr;
    }

    void SetUp() override
    {
        if (!context) GTEST_SKIP() << "no OpenGL ES 2 here: " << SDL_GetError();
        [[maybe_unused]] KeepsWhatMesaForgets forgets;
        Device::SetScreenSize({Side, Side});
        ASSERT_TRUE(Graphics::Open());
        // Opaque blue is what a pixel shows where nothing covers it, hence the many 0x0000FF
        // below.
        Make<Camera>().background = Color{0, 0, 1, 1};
    }

    static Image Shoot()
    {
        [[maybe_unused]] KeepsWhatMesaForgets forgets;
        Graphics::DrawFrame();
        return Graphics::Capture();
    }
    /// At a place in the world, as 0xRRGGBB.
    static unsigned At(Image& image, Vec2 place)
    {
        // The world's origin is the middle of the picture and y points up, while rows count down
        // from the top. {-1, 1} becomes column 50 - 10 = 40 and row 50 - 10 = 40. Places must stay
        // within five units of the origin, or the pixel lies outside the image.
        const unsigned char* pixel = image.At(int(Side / 2 + place.x * 10), int(Side / 2 - place.y * 10));
        return unsigned(pixel[0] << 16 | pixel[1] << 8 | pixel[2]);
    }

    /// Four quarters: red and green above, white and half transparent black below.
    static SpriteRef Quarters()
    {
        std::vector<unsigned char> pixels;
        // The quarter's index is its row times two plus its column: x = 40, y = 10 gives 0 * 2 + 1
        // = 1, which is green. Each call builds a picture of its own, also when the name is the
        // same.
        for (int y = 0; y < 64; ++y)
            for (int x = 0; x < 64; ++x)
                for (int c = 0; c < 4; ++c)
                    pixels.push_back(std::array<std::array<unsigned char, 4>, 4>{
                        {{255, 0, 0, 255},
                         {0, 255, 0, 255},
                         {255, 255, 255, 255},
                         {0, 0, 0, 128}}}[size_t(y / 32 * 2 + x / 32)][size_t(c)]);
        return Sprites::FromPixels(64, 64, pixels.data(), "quarters");
    }
};

// With a sprite of 4 by 4 units at the origin, these are the centres of its quarters, ten pixels
// away from the nearest edge, so filtering at the edges doesn't disturb them.
constexpr Vec2 TopLeft{-1, 1}, TopRight{1, 1}, LowerLeft{-1, -1}, LowerRight{1, -1};

TEST_F(PixelTest, ColoursAndEffects)
{
    auto& sprite = Make<SpriteRenderer>(Quarters());
    sprite.size = {4, 4};
    struct Case {
        const char* name;
        Color color;
        Effect effect;
        unsigned topLeft, topRight, lowerLeft, lowerRight;
    };
    // The expected values are blends over the blue background. Half transparent black leaves 255 *
    // (1 - 128 / 255) = 127, or 0x7F, of the blue; at half the sprite's opacity about three
    // quarters remain, 0xBF. Grey weighs the channels by brightness: red gives 0.299 * 255 = 76,
    // or 0x4C, and green 150, or 0x96. Half the circle keeps the right side and drops the left.
    for (const Case& c :
         std::vector<Case>{{"plain", {}, {}, 0xFF0000, 0x00FF00, 0xFFFFFF, 0x00007F},
                           {"tinted", {1, 0.5f, 0, 1}, {}, 0xFF0000, 0x008000, 0xFF8000, 0x00007F},
                           {"half transparent", {1, 1, 1, 0.5f}, {}, 0x80007F, 0x00807F, 0x8080FF, 0x0000BF},
                           {"adds light", {}, {.additive = 1}, 0xFF00FF, 0x00FFFF, 0xFFFFFF, 0x0000FF},
                           {"grey", {}, {.saturation = 0}, 0x4C4C4C, 0x969696, 0xFFFFFF, 0x00007F},
                           {"turned", {}, {.hue = 120}, 0x00FF00, 0x0000FF, 0xFFFFFF, 0x00007F},
                           {"dark", {}, {.value = 0.5f}, 0x800000, 0x008000, 0x808080, 0x00007F},
                           {"half the circle", {}, {.radialFill = 0.5f}, 0x0000FF, 0x00FF00, 0x0000FF, 0x00007F},
                           {"nothing of the circle", {}, {.radialFill = 0}, 0x0000FF, 0x0000FF, 0x0000FF, 0x0000FF}}) {
        sprite.color = c.color;
        // The whole effect is replaced, so nothing of the previous case carries over.
        sprite.effect = c.effect;
        Image image = Shoot();
        auto expect = [&](Vec2 place, unsigned expected) {
            const unsigned seen = At(image, place);
            // Channels are compared one by one with a tolerance of 3, because blending may round
            // differently from driver to driver.
            for (int shift : {0, 8, 16})
                EXPECT_NEAR(int(seen >> shift & 255), int(expected >> shift & 255), 3)
                    << c.name << " at " << place.x << " " << place.y << std::hex << ": " << seen;
        };
        expect(TopLeft, c.topLeft);
        expect(TopRight, c.topRight);
        expect(LowerLeft, c.lowerLeft);
        expect(LowerRight, c.lowerRight);
    }
}

TEST_F(PixelTest, PicturesAsMasksAndDrawnPictures)
{
    auto& sprite = Make<SpriteRenderer>(Quarters());
    sprite.size = {4, 4};
    // Upside down, the sprite has white and half black above, red and green below. The mask isn't
    // flipped, so the two can be told apart.
    sprite.flipY = true;
    sprite.masking = Renderer::Masking::Inside;
    auto& mask = Make<Mask>();
    mask.sprite = Quarters();
    // The lower right quarter has an alpha of 128 / 255, about 0.5, which is below the cutoff; the
    // other three are opaque and count as mask.
    mask.cutoff = 0.9f;  // without the lower right quarter
    mask.GetObject().SetLocalScale(10);
    Image image = Shoot();
    EXPECT_EQ(At(image, TopLeft), 0xFFFFFFu);
    EXPECT_EQ(At(image, LowerLeft), 0xFF0000u);
    EXPECT_EQ(At(image, LowerRight), 0x0000FFu);
    // Outside turns the result round: only the mask's missing quarter lets the sprite through, and
    // there the flipped sprite is green.
    sprite.masking = Renderer::Masking::Outside;
    image = Shoot();
    EXPECT_EQ(At(image, TopLeft), 0x0000FFu);
    EXPECT_EQ(At(image, LowerRight), 0x00FF00u);

    // The same through a picture drawn by a camera of its own.
    auto& camera = Make<Camera>();
    camera.depth = -1;
    camera.background = Color{0, 0, 0, 0};
    // Two units up and two down make 4 units on 40 pixels, the same ten pixels per unit as on the
    // screen, and the sprite fills the picture exactly.
    camera.orthographicSize = 2;
    camera.target = RenderImage::Create(40, 40);
    // Sprite and camera move far to the side together, so the first camera sees the sprite only
    // through the picture in shown.
    sprite.GetObject().SetLocalPosition({100, 0});
    camera.GetObject().SetLocalPosition({100, 0});
    sprite.masking = Renderer::Masking::None;
    auto& shown = Make<SpriteRenderer>(camera.target->AsSprite());
    shown.size = {4, 4};
    image = Shoot();
    EXPECT_EQ(At(image, TopLeft), 0xFFFFFFu);
    EXPECT_EQ(At(image, LowerLeft), 0xFF0000u);
    Image drawn = Image::Decode(camera.target->ToPng(), true);
    ASSERT_EQ(drawn.width, 40);
    // Column 5, row 35 lies in the lower left quarter, which is red after the flip.
    EXPECT_EQ(drawn.At(5, 35)[0], 255);

    // Everything comes back after the screen was closed and opened again.
    Graphics::Close();
    // While the graphics are closed there is nothing to capture. After opening again, both the
    // sprite's own picture and the one drawn by the second camera have to be there without the
    // test making them anew.
    EXPECT_TRUE(Graphics::Capture().IsEmpty());
    ASSERT_TRUE(Graphics::Open());
    image = Shoot();
    EXPECT_EQ(At(image, TopLeft), 0xFFFFFFu);
}

TEST_F(PixelTest, FewerPixelsFillTheSameScreen)
{
    auto& sprite = Make<SpriteRenderer>(Quarters());
    sprite.size = {10, 10};
    // The scene is drawn at 50 by 50 but captured at 100 by 100. The two places looked at are
    // pixels (10, 10) and (10, 90); a small picture left in one corner couldn't cover both.
    Device::SetRenderSize({Side / 2, Side / 2});
    Image image = Shoot();
    EXPECT_EQ(image.width, Side);
    EXPECT_EQ(At(image, {-4, 4}), 0xFF0000u);
    EXPECT_EQ(At(image, {-4, -4}), 0xFFFFFFu);
    // SetUp sets the screen size but not this one, so the test puts it back itself.
    Device::SetRenderSize({Side, Side});

    // A camera that never runs can still take a picture.
    auto& camera = Make<Camera>();
    camera.SetEnabled(false);
    camera.target = RenderImage::Create(10, 10);
    camera.Shoot();
    EXPECT_EQ(Image::Decode(camera.target->ToPng(), true).At(1, 1)[0], 255);
}

TEST_F(PixelTest, WhatStandsStillIsNotDrawnAgain)
{
    [[maybe_unused]] KeepsWhatMesaForgets forgets;
    auto& behind = Make<SpriteRenderer>(Quarters());
    auto& front = Make<SpriteRenderer>(Quarters(), Layer::Dialogs);
    behind.size = front.size = {2, 2};
    behind.GetObject().SetLocalPosition({-3, 0});
    front.GetObject().SetLocalPosition({3, 0});
    Frames();
    // The first call has something new to draw, the second finds nothing changed and declines, and
    // ForgetFrame makes the same scene count as new.
    EXPECT_TRUE(Graphics::DrawFrame());
    EXPECT_FALSE(Graphics::DrawFrame());
    Graphics::ForgetFrame();
    EXPECT_TRUE(Graphics::DrawFrame());

    // Behind a dialog only what lies on its layer is followed at once.
    Camera::Main()->livelyFrom = Layer::Dialogs;
    // This draws one frame under the new setting, so that the change of colour below is the only
    // thing that differs.
    Shoot();
    behind.color = front.color = Color{0, 0, 0, 1};
    Image image = Shoot();
    const Vec2 onBehind{-3.5f, 0.5f}, onFront{2.5f, 0.5f};
    EXPECT_EQ(At(image, onBehind), 0xFF0000u);
    EXPECT_EQ(At(image, onFront), 0u);
    // The sprite behind catches up once real time has moved on and PrepareFrame has run. Until
    // then it keeps its old red although its colour is already black.
    Clock::ShiftRealTime(1);
    Graphics::PrepareFrame();
    image = Shoot();
    EXPECT_EQ(At(image, onBehind), 0u);

    // Without a camera the last picture stays.
    Camera::Main()->SetEnabled(false);
    EXPECT_FALSE(Graphics::DrawFrame());
    image = Graphics::Capture();
    // The spot is bare background. Blue shows that the old picture was kept, not cleared.
    EXPECT_EQ(At(image, {0, 4}), 0x0000FFu);
}

TEST_F(PixelTest, DecorationAloneIsDrawnHalfAsOften)
{
    [[maybe_unused]] KeepsWhatMesaForgets forgets;
    auto& petal = Make<SpriteRenderer>(Quarters());
    auto& piece = Make<SpriteRenderer>(Quarters());
    petal.decorates = true;
    // Moves the sprite a little before each of six frames and writes x for a drawn frame and - for
    // one left out.
    const auto drawn = [](SpriteRenderer& moving, bool spares) {
        std::string frames;
        for (int i = 0; i < 6; ++i) {
            moving.GetObject().SetPosition(moving.GetObject().Position() + Vec3{0.1f, 0});
            frames += Graphics::DrawFrame(spares) ? 'x' : '-';
        }
        return frames;
    };
    Shoot();
    // The row begins with a gap because Shoot has just drawn a frame. Sparing needs both the flag
    // in the call and a moving sprite that merely decorates; the next two rows lack one of these
    // each.
    EXPECT_EQ(drawn(petal, true), "-x-x-x");
    EXPECT_EQ(drawn(petal, false), "xxxxxx");
    EXPECT_EQ(drawn(piece, true), "xxxxxx");
}

TEST_F(PixelTest, APlayersFrameGoesOnWithoutAPictureThatIsStillRead)
{
    [[maybe_unused]] KeepsWhatMesaForgets forgets;
    const Vec2 onFirst{-3.5f, 0.5f}, onSecond{2.5f, 0.5f};
    const auto add = [](Vec3 place) {
        auto& renderer = Make<SpriteRenderer>(Quarters());
        renderer.size = {2, 2};
        renderer.GetObject().SetLocalPosition(place);
    };
    // Opening afresh makes the test begin without a picture from before.
    Graphics::Close();
    ASSERT_TRUE(Graphics::Open());
    Graphics::SetLive(true);
    add({-3, 0});
    Image image = Shoot();
    EXPECT_EQ(At(image, onFirst), 0xFF0000u) << "nothing else is there to see";

    // This second picture is a new one and still has to be read. The frame is drawn without it, so
    // its place shows the background, while the first sprite and the text appear at once.
    add({3, 0});
    Make<TextRenderer>("I", 800).color = Color{1, 0, 0, 1};
    image = Shoot();
    EXPECT_EQ(At(image, onFirst), 0xFF0000u);
    EXPECT_EQ(At(image, onSecond), 0x0000FFu);
    EXPECT_EQ(At(image, {0, 0}), 0xFF0000u) << "letters don't wait for it";
    EXPECT_FALSE(Graphics::ShowsAll());
    // Waits at least a millisecond per round and gives up after 2000, so a picture that doesn't
    // come fails the check below instead of hanging.
    for (int i = 0; i < 2000 && !Graphics::ShowsAll(); ++i) {
        SDL_Delay(1);
        image = Shoot();
    }
    EXPECT_EQ(At(image, onSecond), 0xFF0000u);
    Graphics::SetLive(false);
}

TEST_F(PixelTest, APictureThatIsAwaitedComesBeforeThoseAskedForInAdvance)
{
    [[maybe_unused]] KeepsWhatMesaForgets forgets;
    Make<SpriteRenderer>(Quarters());
    Graphics::SetLive(true);
    const auto read = [] { return Image(4, 4); };
    // A deque leaves its elements where they are when it grows at the end, so the addresses of
    // textures already asked for stay valid.
    std::deque<PictureTexture> inAdvance;
    for (int i = 0; i < 100; ++i)
        inAdvance.emplace_back(read).IsReady();
    PictureTexture awaited(read);
    // IsReady is also what asks for a picture. The hundred are asked once, the awaited one again
    // before each round.
    for (int i = 0; i < 1000 && !awaited.IsReady(); ++i) {
        Graphics::DrawFrame();
        Frames();
    }
    EXPECT_TRUE(awaited.IsReady());
    // Served in order of arrival, all hundred would be current before the awaited one. Fewer than
    // fifty proves that it overtook them.
    EXPECT_LT(std::ranges::count_if(inAdvance, &PictureTexture::IsCurrent), 50);
    Graphics::SetLive(false);
}

TEST_F(PixelTest, TextsHaveEdgesAndShadows)
{
    auto& text = Make<TextRenderer>("I", 800);
    text.color = Color{1, 0, 0, 1};
    text.outline = 50;
    text.outlineColor = Color{0, 1, 0, 1};
    text.shadow = {0, -100};
    text.shadowColor = Color{0, 0, 0, 1};
    Image image = Shoot();
    EXPECT_EQ(At(image, {0, 0}), 0xFF0000u);
    // Letter, edge and shadow are told apart by channel. The blue background adds up to 255 and so
    // isn't counted as black.
    int red = 0, green = 0, black = 0;
    for (int y = 0; y < Side; ++y)
        for (int x = 0; x < Side; ++x) {
            const unsigned char* pixel = image.At(x, y);
            red += pixel[0] > 200;
            green += pixel[1] > 200;
            black += pixel[0] + pixel[1] + pixel[2] < 50;
        }
    EXPECT_GT(red, 200);
    EXPECT_GT(green, 300);
    EXPECT_GT(black, 50);
}

}  // namespace
