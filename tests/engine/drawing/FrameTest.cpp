/*
 * Sets up small scenes, turns them into a draw list and measures that list, without looking at
 * pixels. Triangles() and Covered() each build the frame anew, so one of them has to run after a
 * change before batches or vertices are read. Lengths follow from two facts: 100 pixels of a
 * picture are one unit, and the camera sees ten units from top to bottom. A whole picture of the
 * default size therefore covers an area of 1 with two triangles.
 */
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/drawing/Mask.h"
#include "engine/drawing/MeshRenderer.h"
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/frame/FrameBuilder.h"
#include "engine/drawing/particles/ParticleSystem.h"
#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;

namespace {

struct FrameTest : tests::Engine {
    DrawList list;
    Camera* camera;

    FrameTest()
    {
        // A square screen makes the view as wide as it is high, five units to each side of the
        // camera.
        Device::SetScreenSize({1000, 1000});
        camera = &Make<Camera>();
    }
    static SpriteRef Picture(int width = 100, int height = 100)
    {
        // Four bytes for each pixel, all 255: opaque white.
        const std::vector<unsigned char> pixels(size_t(width) * height * 4, 255);
        return Sprites::FromPixels(width, height, pixels.data(), "white");
    }
    static SpriteRenderer& Add(SpriteRef picture, Vec3 place, Object* parent = nullptr)
    {
        Object& object = Object::Create("sprite", parent);
        object.SetLocalPosition(place);
        return object.Add<SpriteRenderer>(std::move(picture));
    }
    int Triangles()
    {
        BuildFrame(list);
        return int(list.Indices().Size()) / 3;
    }
    /// World units covered, counting what lies on top of one another twice.
    float Covered()
    {
        BuildFrame(list);
        float sum = 0;
        for (const auto& batch : list.Batches())
            for (uint32_t i = 0; i < batch.indexCount; i += 3) {
                // Indices count from the batch's own first vertex, not from the start of the list.
                const DrawVertex* all = &list.Vertices()[batch.firstVertex];
                const uint16_t* index = &list.Indices()[batch.firstIndex + i];
                const DrawVertex &a = all[index[0]], &b = all[index[1]], &c = all[index[2]];
                // Half the cross product of two sides is the triangle's area. Mirrored triangles
                // turn the other way and give a negative one, hence the abs.
                sum += std::abs((b.x - a.x) * (c.y - a.y) - (b.y - a.y) * (c.x - a.x)) / 2;
            }
        return sum;
    }
};

TEST_F(FrameTest, OnlyWhatACameraSeesIsDrawn)
{
    SpriteRef picture = Picture();
    Add(picture, {0, 0});
    Add(picture, {5.4f, 0}).SetOrder(Layer::UI, 0);  // half a unit wide to each side: just inside
    // Its left edge is at 5.6 - 0.5 = 5.1, just outside of the view.
    Add(picture, {5.6f, 0});
    Add(picture, {0, -20});
    Add(nullptr, {0, 0});
    Add(picture, {0, 0}).SetAlpha(0);
    // Two pictures of two triangles each. The two out of view, the one without a picture and the
    // transparent one add nothing.
    EXPECT_EQ(Triangles(), 4);
    // One bit for each layer: what remains is the sprite on the UI layer.
    camera->layers = 1u << int(Layer::UI);
    EXPECT_EQ(Triangles(), 2);
    camera->layers = ~0u;
    camera->GetObject().SetPosition({0, -20});
    EXPECT_EQ(Triangles(), 2);
    camera->SetEnabled(false);
    EXPECT_EQ(Triangles(), 0);
}

TEST_F(FrameTest, ABatchForEachTextureAndNoneTooLarge)
{
    const SpriteRef pictures[] = {Picture(4, 4), Picture(4, 4)};
    for (int i = 0; i < 800; ++i) {
        SpriteRenderer& sprite = Add(pictures[i % 2], {0, 0});
        // Sorting by order puts the 400 sprites of each texture side by side. Drawn alternately,
        // they would need a batch for each change of texture. The differing hues must not split a
        // batch either.
        sprite.order = i % 2;
        sprite.effect.hue = float(i);
    }
    Triangles();
    EXPECT_EQ(list.Batches().size(), 2u);

    // 17,400 sprites now share the second texture. With four vertices each that is 69,600, more
    // than the 65,536 a 16-bit index can reach, so their batch has to be split.
    for (int i = 0; i < 17000; ++i)
        Add(pictures[1], {0, 0}).order = 1;
    Triangles();
    ASSERT_EQ(list.Batches().size(), 3u);
    EXPECT_LE(list.Batches()[2].firstVertex - list.Batches()[1].firstVertex, 65536u);
}

TEST_F(FrameTest, StretchedPicturesKeepTheirBorders)
{
    // Changes a copy, so that the sprite handed out by Picture() keeps its own borders.
    auto picture = std::make_shared<Sprite>(*Picture());
    picture->left = picture->right = picture->top = 20;
    picture->bottom = 30;
    SpriteRenderer& sprite = Add(picture, {0, 0});
    sprite.size = {3, 0.25f};
    // Borders on four sides cut the picture into nine fields of two triangles each.
    EXPECT_EQ(Triangles(), 18);
    EXPECT_NEAR(Covered(), 0.75f, 1e-4f);
    std::vector<float> columns, rows;
    // The vertices come row by row, four to a row: the first four give the columns, and each
    // fourth one gives a row.
    for (int i = 0; i < 4; ++i) {
        columns.push_back(list.Vertices()[uint32_t(i)].x);
        rows.push_back(list.Vertices()[uint32_t(i) * 4].y);
    }
    using testing::FloatNear;
    // 20 pixels of border are 0.2 units at each end: -1.5 + 0.2 = -1.3. The rows would need 0.3 +
    // 0.2 units but have 0.25, so both borders are halved, to 0.15 and 0.1, and meet at 0.025.
    EXPECT_THAT(columns, ElementsAre(FloatNear(-1.5f, 1e-4f), FloatNear(-1.3f, 1e-4f), FloatNear(1.3f, 1e-4f),
                                     FloatNear(1.5f, 1e-4f)));
    // Too low for its borders: they share what there is, and don't overlap.
    EXPECT_THAT(rows, ElementsAre(FloatNear(-0.125f, 1e-4f), FloatNear(0.025f, 1e-4f), FloatNear(0.025f, 1e-4f),
                                  FloatNear(0.125f, 1e-4f)));
}

TEST_F(FrameTest, FlipsTurnAroundThePivot)
{
    auto picture = std::make_shared<Sprite>(*Picture(200, 100));
    // With the pivot on its left edge, the picture two units wide reaches from 0 to 2, and flipped
    // from -2 to 0.
    picture->pivot = {0, 0.5f};
    SpriteRenderer& sprite = Add(picture, {0, 0});
    EXPECT_EQ(sprite.Bounds().x, 0);
    sprite.flipX = true;
    EXPECT_EQ(sprite.Bounds().x, -2);
    Triangles();
    EXPECT_EQ(list.Vertices()[0].x, 0);
    EXPECT_EQ(list.Vertices()[1].x, -2);
}

TEST_F(FrameTest, BrokenMeshesDrawNothing)
{
    auto& mesh = Make<MeshRenderer>();
    mesh.vertices = {{{0, 0}, {}, {}}, {{1, 0}, {}, {}}, {{0, 1}, {}, {}}};
    // The last two indices don't make a triangle and are left out.
    mesh.indices = {0, 1, 2, 0, 1};
    EXPECT_EQ(Triangles(), 1);
    // Index 3 points behind the three vertices, so its triangle must not reach the list.
    mesh.indices = {0, 1, 3};
    EXPECT_EQ(Triangles(), 0);
}

TEST_F(FrameTest, RectanglesCutWhatAsksForIt)
{
    SpriteRenderer& sprite = Add(Picture(), {0, 0});
    Mask& mask = Make<Mask>();
    mask.GetObject().SetLocalPosition({0.5f, 0});
    // A renderer that doesn't ask for masking ignores the mask.
    EXPECT_NEAR(Covered(), 1, 1e-4f);
    sprite.masking = Renderer::Masking::Inside;
    EXPECT_NEAR(Covered(), 0.5f, 1e-4f);
    sprite.masking = Renderer::Masking::Outside;
    EXPECT_NEAR(Covered(), 0.5f, 1e-4f);

    // Two beside one another add up and cover nothing twice; turned and mirrored ones work too.
    Mask& second = Make<Mask>();
    // Turned and mirrored, it covers x from -0.75 to 0.25 and y from 0 to 1. Of the sprite's left
    // half, which the first mask leaves free, that is 0.5 * 0.5 = 0.25. Inside both, 0.5 + 0.25
    // are drawn; outside, 0.25 remain.
    second.GetObject().SetLocalPosition({-0.25f, 0.5f});
    second.GetObject().SetLocalRotation(90);
    second.GetObject().SetLocalScale({-1, 1, 1});
    EXPECT_NEAR(Covered(), 0.25f, 1e-4f);
    sprite.masking = Renderer::Masking::Inside;
    EXPECT_NEAR(Covered(), 0.75f, 1e-4f);
    EXPECT_EQ(list.Batches().size(), 1u);

    // The sprite has order 0 and is now below what the second mask applies to, so the first one
    // cuts alone.
    second.lowestOrder = 1;
    EXPECT_NEAR(Covered(), 0.5f, 1e-4f);
    mask.layer = Layer::UI;
    EXPECT_EQ(Triangles(), 0) << "inside of nothing";
}

TEST_F(FrameTest, MasksInAGroupCutOnlyTheGroup)
{
    Object& row = Object::Create("row");
    row.Add<SortingGroup>().layer = Layer::UI;
    SpriteRenderer& inRow = Add(Picture(), {0, 0}, &row);
    inRow.masking = Renderer::Masking::Inside;
    SpriteRenderer& outside = Add(Picture(), {0, 0});
    outside.masking = Renderer::Masking::Outside;
    Object::Create("row's mask", &row).Add<Mask>().area = {0, -1, 2, 2};
    // The mask in the row leaves half of the row's sprite. The sprite outside asks to be cut as
    // well but isn't in the group, so it stays whole: 0.5 + 1.
    EXPECT_NEAR(Covered(), 1.5f, 1e-4f);
    // The list's own window cuts the row further.
    Mask& window = Make<Mask>();
    window.layer = Layer::UI;
    window.area = {-1, 0, 2, 2};
    // A mask in the group and one around it both have to let a point through, unlike two side by
    // side, which add up. The row's sprite shrinks to a quarter, 0.25 + 1.
    EXPECT_NEAR(Covered(), 1.25f, 1e-4f);
}

TEST_F(FrameTest, ParticlesFollowTheClockWithOrWithoutAScreen)
{
    auto& system = Make<ParticleSystem>();
    system.sprites = {Picture(8, 8)};
    system.duration = 0.5f;
    system.lifetime = 1;
    system.perSecond = 20;
    // Five at the start, seven at 0.25 s and 20 per second for half a second make 22 in all. They
    // live for one second, so the last are gone after 1.5 s.
    system.bursts = {{0, 5}, {0.25f, 7}};
    system.Play();
    Frames();
    EXPECT_TRUE(system.IsPlaying());
    Seconds(0.45);
    // Drawn for the first time late: what should fly by now does.
    Triangles();
    EXPECT_NEAR(system.Count(), 5 + 7 + 9, 1);
    Seconds(0.1);
    EXPECT_FALSE(system.IsPlaying());
    // Playing ends with the duration, but the system stays alive as long as particles fly.
    EXPECT_TRUE(system.IsAlive());
    Triangles();
    EXPECT_NEAR(system.Count(), 5 + 7 + 10, 1);
    Seconds(1);
    EXPECT_FALSE(system.IsAlive());
    EXPECT_EQ(Triangles(), 0);

    system.loops = true;
    system.perSecond = 0;
    system.Play();
    Triangles();
    EXPECT_EQ(system.Count(), 5) << "in the frame in which it plays: what it takes the place of has gone";
    for (int i = 0; i < 57; ++i) {
        Frames();
        Triangles();
    }
    // 57 frames are 0.95 s, nearly two rounds of 0.5 s: 5 + 7 + 5 + 7 = 24. The first burst lives
    // until 1 s and still counts.
    EXPECT_EQ(system.Count(), 24) << "each burst once in each round, however the frames fall";
    system.limit = 10;
    // Removes the flying particles too, so the limit is tested from zero.
    system.Stop(true);
    EXPECT_FALSE(system.IsAlive());
    system.Play();
    Frames(60);
    Triangles();
    EXPECT_EQ(system.Count(), 10);
}

TEST_F(FrameTest, MissingPicturesAreReplacedAndNamedOnce)
{
    SpriteRef missing = Sprites::Get("nowhere/thing");
    ASSERT_TRUE(missing && missing->texture);
    EXPECT_EQ(missing, Sprites::Get("nowhere/thing"));
    EXPECT_FALSE(Sprites::Has("nowhere/thing"));
    EXPECT_GT(missing->width, 0);
    EXPECT_THAT(TakeLog(), ElementsAre(testing::HasSubstr("nowhere/thing")));
    // Unlike Get, loading from bytes or a file gives null on failure, and the caller has to check
    // for it.
    EXPECT_EQ(Sprites::FromBytes("not a picture", "friend's picture"), nullptr);
    EXPECT_EQ(Sprites::FromFile("/nowhere"), nullptr);
    EXPECT_EQ(Sprites::Get("items/cube_red"), Sprites::Get("items/cube_red"));
}

TEST_F(FrameTest, APhotoMayBeCutOffOrBroken)
{
    std::string photo = Files::Read(Files::DataFolder() + "/art/NewMapAssets/NewMap001.jpg").value_or("");
    SpriteRef whole = Sprites::FromBytes(photo, "land");
    ASSERT_TRUE(whole);
    EXPECT_EQ(whole->width, 1024);
    // Cut off before the first row there is nothing to show, while half a file still gives a
    // picture.
    EXPECT_EQ(Sprites::FromBytes(photo.substr(0, 200), "before its first row"), nullptr);
    EXPECT_TRUE(Sprites::FromBytes(photo.substr(0, photo.size() / 2), "its upper half"));
    photo.replace(30, 600, 600, '\x11');
    EXPECT_EQ(Sprites::FromBytes(photo, "without its tables"), nullptr);
}

TEST_F(FrameTest, OnlyPhotosAndDrawnPicturesAreDecodedAndNoneForLong)
{
    using namespace std::string_literals;
    // The `s` suffix keeps the zero bytes inside; as plain C strings the pieces would end at the
    // first one.
    const std::string grey = "\xff\xd8\xff\xdb\0\x43\0"s + std::string(64, '\1') +  // 8 by 8, progressive
                             "\xff\xc2\0\x0b\x08\0\x08\0\x08\1\1\x11\0\xff\xc4\0\x14\0\1"s + std::string(16, '\0');
    const auto withScans = [&](int count) {
        std::string photo = grey;
        for (int i = 0; i < count; ++i)
            photo += "\xff\xda\0\x08\1\1\0\0\0\0\0"s;
        return photo;
    };
    EXPECT_TRUE(Sprites::FromBytes(withScans(10), "a camera's"));
    // The picture is tiny but the number of scans isn't. The count itself must lead to refusal,
    // since each scan costs work over the picture's whole size.
    EXPECT_EQ(Sprites::FromBytes(withScans(10'000), "one that takes minutes when it is large"), nullptr);
    EXPECT_EQ(Sprites::FromBytes("<svg width='9' height='9'/>", "a text that draws"), nullptr);
}

TEST_F(FrameTest, CamerasTurnPixelsIntoPlacesAndBack)
{
    Device::SetScreenSize({500, 1000});
    camera->GetObject().SetPosition({1, 2, -10});
    EXPECT_EQ(Camera::Main(), camera);
    const Vec2 corner = camera->ScreenToWorld({0, 0});
    // Pixels count from the top left corner, while the world's y goes up. The view is 10 units
    // high and, on this screen, 5 wide, so the corner lies 2.5 to the left of and 5 above the
    // camera at (1, 2).
    EXPECT_EQ(corner, (Vec2{1 - 2.5f, 2 + 5}));
    EXPECT_EQ(camera->WorldToScreen(Vec3(corner)), (Vec2{0, 0}));
    EXPECT_EQ(camera->ViewportToWorld({0.5f, 0.5f}).x, 1);
    camera->target = RenderImage::Create(300, 100);
    EXPECT_EQ(camera->Aspect(), 3);
    // A camera that draws into an image doesn't count as the main one, even if there is no other.
    EXPECT_EQ(Camera::Main(), nullptr);
}

}  // namespace
