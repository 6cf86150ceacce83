/*
 * Brings a land to life with clouds, weather, flyers, visitors and moving parts. Add sets it up
 * for the map page, and AddBehindBoard makes a fainter one with just clouds and air. The clouds
 * are made once and recoloured by Visit, which also changes the visitors and rebuilds movers and
 * air for the new episode. NewMapPage waits for IsReady before it calls Visit, so that the old
 * land stays until the new pictures are there. Clouds and flyers move through Drifting, which
 * needs a Scenery above it in the object tree.
 */
#include "game/map/page/Scenery.h"

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/map/Episodes.h"
#include "game/map/page/LandLife.h"
#include "game/map/page/LandMovers.h"
#include "game/map/page/Visitor.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/effects/Emitter.h"

namespace game {

namespace {

/// Two come to see a land; they take turns.
constexpr const char* Visitors[][2] = {{"rudno", "tazlo"}, {"pemko", "rudno"}, {"tazlo", "pemko"}};

struct Cloud {
    Vec2 place;  // from the land's middle
    float size, speed;
};
constexpr float Feet = 0.1f;  // of the visitors
// From the highest to the lowest. The higher ones are smaller and slower, which makes them look
// farther away. AddBehindBoard relies on this order.
constexpr Cloud Clouds[] = {{{-3.4f, 7}, 0.45f, 0.1f}, {{3.6f, 6.2f}, 0.6f, 0.17f}, {{-1.6f, 5.5f}, 0.8f, 0.28f}};

SpriteRenderer& AddCloud(Object& sky, const Cloud& cloud)
{
    Object& object = Object::Create("Cloud", &sky);
    object.SetLocalPosition(cloud.place);
    object.SetLocalScale(cloud.size);
    auto& picture = object.Add<SpriteRenderer>(Sprites::Get("map/cloud"), Layer::Map);
    auto& drift = object.Add<Drifting>();
    drift.speed = cloud.speed;
    drift.halfWidth = picture.DrawnSize().x * cloud.size;
    picture.decorates = true;
    return picture;
}

void AddWeather(Object& air, const Weather& weather)
{
    constexpr float Lifetime = 7;
    // A particle lives 4.9 to 7 seconds, so the rate also sets how full the air is: 13 a second
    // keeps roughly 64 to 91 of them in view or near it.
    AddEmitter(air,
               {.Pictures = {weather.picture},
                .PerSecond = weather.perSecond,
                .Loops = true,
                .Lifetime = {Lifetime * 0.7f, Lifetime},
                .Speed = weather.speed,
                .Size = weather.size,
                .Spin = {-60, 60},
                .Box = {10, 15},  // the view
                .Direction = weather.direction,
                .DirectionSpread = 20,
                .Colors = weather.colors,
                .AlphaOverLife = weather.alphaOverLife},
               Layer::Map, 12)
        .Play();
}

std::string FlyerPicture(const char* kind)
{
    return "NewMapAssets/" + std::string(kind);
}

/// Two of them cross the sky, one each way.
void AddFlyers(Object& air, const char* kind)
{
    constexpr float Size = 0.8f, Rise = 0.35f, Beat = 1.3f;
    // The sign also varies height, speed and beat, so the two don't look alike: one flies right at
    // 0.57 from a height of 3.7, the other left at 0.33 from 1.5.
    for (float way : {1.f, -1.f}) {
        Object& flyer = Object::Create("Flyer", &air);
        flyer.SetLocalPosition({3 * way, 2.6f + 1.1f * way});
        flyer.SetLocalScale(Size);
        // The body bobs inside the flyer that drifts. Drifting sets the whole position in each
        // frame and would undo a bob on the same object.
        Object& body = Object::Create("Body", &flyer);
        auto& picture = body.Add<SpriteRenderer>(Sprites::Get(FlyerPicture(kind)), Layer::Map, 5);
        picture.flipX = way < 0;
        Tween::LocalMoveY(body, Rise, Beat - 0.2f * way).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
        auto& drift = flyer.Add<Drifting>();
        drift.speed = way * (0.45f + 0.12f * way);
        drift.halfWidth = picture.DrawnSize().x;
    }
}

}  // namespace

void Drifting::Update()
{
    Vec3 place = GetObject().Position();
    // Read in each frame, so that the range moves along with the page.
    float middle = GetObject().GetInParents<Scenery>()->GetObject().Position().x;
    float end = CameraHelper::Width / 2 + halfWidth;
    place.x += speed * Clock::Delta();
    // Once past the edge by halfWidth, it comes in again from the other side. With a view of 10
    // and a halfWidth of 1 the end is 6: at 6.1 right of the middle it jumps to 6 left of it.
    if ((place.x - middle) * (speed > 0 ? 1 : -1) > end) place.x = middle + (speed > 0 ? -end : end);
    GetObject().SetPosition(place);
}

Scenery& Scenery::Add(Object& page, Object& sky, Object& ground)
{
    // The sky has to lie below the page, since the clouds look for this component among their
    // parents.
    auto& scenery = page.Add<Scenery>();
    for (const Cloud& cloud : Clouds)
        scenery.clouds.push_back(AddCloud(sky, cloud));
    scenery.visitors = {Visitor::Add(ground, {-3.75f, Feet}, 1), Visitor::Add(ground, {3.75f, Feet}, 2.9f)};
    // Also tells Visit to add movers. AddBehindBoard leaves it unset and gets none.
    scenery.land = sky;
    return scenery;
}

void Scenery::AddBehindBoard(Object& sky, int episode)
{
    auto& scenery = sky.Add<Scenery>();
    Object& clouds = Object::Create("Clouds", &sky);
    clouds.SetLocalPosition({0, -1.7f});               // the panel hides the highest part of the sky
    for (const Cloud& cloud : {Clouds[0], Clouds[1]})  // the lowest would pass in front of the hills
        scenery.clouds.push_back(AddCloud(clouds, cloud));
    scenery.Visit(episode);
    // Applied after Visit, which sets the clouds' whole colour including alpha. Another Visit
    // would make them full again.
    constexpr float Faint = 0.6f;  // they belong to a picture out of focus
    for (auto& cloud : scenery.clouds)
        cloud->color.a *= Faint;
}

bool Scenery::IsReady(int episode)
{
    std::vector<std::string> pictures{Episodes::Picture(episode), Episodes::Movers(episode) + "_0"};
    if (const char* flyer = LandLife::Of(episode).flyer) pictures.push_back(FlyerPicture(flyer));
    bool all = true;
    // A picture that doesn't exist is passed over, as a land without movers would otherwise keep
    // the page waiting for ever. The loop doesn't stop at the first one that isn't ready, so all
    // are asked for in each call.
    for (const std::string& picture : pictures)
        if (Sprites::Has(picture)) all &= Sprites::IsReady(Sprites::Get(picture));
    return all;
}

void Scenery::Visit(int episode)
{
    const LandLife& life = LandLife::Of(episode);
    for (auto& cloud : clouds)
        cloud->color = life.clouds;
    // Pairs repeat every three episodes: episode 5 has 5 % 3 = 2, which puts tazlo on the left and
    // pemko on the right.
    for (size_t i = 0; i < visitors.size(); ++i)
        visitors[i]->Become(Visitors[size_t(episode) % std::size(Visitors)][i]);
    if (land) {
        if (movers) movers->Destroy();
        movers = Object::Create("Movers", land.Get());
        AddLandMovers(*movers, episode);
        Renderer::MarkDecoration(*movers);
    }
    // Takes the old weather and flyers with it, even when the new land has neither.
    if (air) air->Destroy();
    air = Object::Create("Air", &GetObject());
    if (life.weather) AddWeather(*air, *life.weather);
    if (life.flyer) AddFlyers(*air, life.flyer);
    Renderer::MarkDecoration(*air);
}

void Scenery::MakeRoom(std::size_t visitor, bool isPlaceTaken, bool isCovered)
{
    // On a wide screen they look over the icons: higher up they would stand on the land's animals.
    const float furtherBack = CameraHelper::IsIpad ? 1.2f : 2.35f;
    if (!visitors[visitor]) return;
    // Counted from the ground each time, so repeated calls don't add up: a taken place gives 0.1 +
    // 2.35 = 2.45, or 1.3 on an iPad.
    visitors[visitor]->StandAt(Feet + (isPlaceTaken ? furtherBack : 0));
    visitors[visitor]->GetObject().SetActive(!isCovered);
}

void Sway(Object& hanging)
{
    constexpr float Degrees = 1.6f, Seconds = 1.9f;
    // Begins at one end of the swing, so that the tween covers the whole way to the other. There
    // and back takes 3.8 seconds.
    hanging.SetLocalRotation(-Degrees);
    Tween::Rotate(hanging, Degrees, Seconds).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
    Renderer::MarkDecoration(hanging);
}

}  // namespace game
