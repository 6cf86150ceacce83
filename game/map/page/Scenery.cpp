#include "game/map/page/Scenery.h"

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/shell/cameras/CameraHelper.h"

namespace game {

namespace {

/// Of a land: who comes to see it, and the light on its clouds.
struct Mood {
    const char* visitors[2];
    Color clouds;
};
constexpr Mood Moods[] = {{{"characters/rudno", "characters/tazlo"}, White},
                          {{"characters/pemko", "characters/rudno"}, Color::Rgb(0xFFE9DF)},
                          {{"characters/tazlo", "characters/pemko"}, Color::Rgb(0xB7A2FF)}};

struct Cloud {
    Vec2 place;  // from the land's middle
    float size, speed;
};
constexpr Cloud Clouds[] = {{{-3.4f, 7}, 0.45f, 0.1f}, {{3.6f, 6.2f}, 0.6f, 0.17f}, {{-1.6f, 5.5f}, 0.8f, 0.28f}};

SpriteRenderer& AddCloud(Object& sky, const Cloud& cloud)
{
    Object& object = Object::Create("Cloud", &sky);
    object.SetLocalPosition(cloud.place);
    object.SetLocalScale(cloud.size);
    auto& picture = object.Add<SpriteRenderer>(Sprites::Get("map/cloud"), Layer::Map);
    auto& drift = object.Add<DriftingCloud>();
    drift.speed = cloud.speed;
    drift.halfWidth = picture.DrawnSize().x * cloud.size;
    return picture;
}

/// Stands there, breathes, and now and then hops. `firstHop` in seconds.
SpriteRenderer& AddVisitor(Object& ground, Vec2 feet, float firstHop)
{
    constexpr float Size = 0.5f, Breath = 1.1f, Hop = 0.28f, Rest = 3.7f;
    Object& place = Object::Create("Visitor", &ground);
    place.SetLocalPosition(feet);
    place.SetLocalScale(Size);
    auto& shadow = place.Add<SpriteRenderer>(Sprites::Get("map/crown_shadow"), Layer::Map, 9);
    shadow.size = {3.8f, 0.8f};
    Object& body = Object::Create("Body", &place);
    Tween::ScaleY(body, 1.035f, Breath).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
    Sequence hops(body);
    for (float height : {0.5f, 0.25f})
        hops.Append(Tween::LocalMoveY(body, height, Hop).SetEase(Ease::OutQuad))
            .Append(Tween::LocalMoveY(body, 0, Hop).SetEase(Ease::InQuad));
    hops.AppendInterval(Rest);
    hops.SetDelay(firstHop).SetLoops(-1);
    return body.Add<SpriteRenderer>(nullptr, Layer::Map, 10);
}

}  // namespace

void DriftingCloud::Update()
{
    Vec3 place = GetObject().Position();
    float end = CameraHelper::Width / 2 + halfWidth;
    place.x += speed * Clock::Delta();
    if (place.x * (speed > 0 ? 1 : -1) > end) place.x = speed > 0 ? -end : end;
    GetObject().SetPosition(place);
}

Scenery& Scenery::Add(Object& page, Object& sky, Object& ground)
{
    auto& scenery = page.Add<Scenery>();
    for (const Cloud& cloud : Clouds)
        scenery.clouds.push_back(AddCloud(sky, cloud));
    scenery.visitors = {AddVisitor(ground, {-3.75f, 0.1f}, 1), AddVisitor(ground, {3.75f, 0.1f}, 2.9f)};
    return scenery;
}

void Scenery::Visit(int land)
{
    const Mood& mood = Moods[size_t(land) % std::size(Moods)];
    for (auto& cloud : clouds)
        cloud->color = mood.clouds;
    for (size_t i = 0; i < visitors.size(); ++i)
        visitors[i]->sprite = Sprites::Get(mood.visitors[i]);
}

void Sway(Object& hanging)
{
    constexpr float Degrees = 1.6f, Seconds = 1.9f;
    hanging.SetLocalRotation(-Degrees);
    Tween::Rotate(hanging, Degrees, Seconds).SetEase(Ease::InOutSine).SetLoops(-1, Loop::BackAndForth);
}

}  // namespace game
