/*
 * Builds a small figure from nested objects and moves its pupils. Add puts the gaze inside the
 * body and the body inside a place that also carries the shadow, so the pupils follow each hop
 * while the shadow stays on the ground. Both renderers have no sprite until Become sets them. From
 * then on Update turns looksAt by touch or by a timer, and the pupils glide after it.
 */
#include "game/map/page/Visitor.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/drawing/Camera.h"
#include "engine/input/Input.h"
#include "engine/tween/Tween.h"

namespace game {

namespace {

/// Where the pupils belong, from the feet.
constexpr Vec2 Eyes{-0.07f, 3.15f};

/// Where it looks while nothing happens, one after the other.
constexpr Vec2 Glances[] = {{}, {0.8f, 0.3f}, {}, {-0.7f, 0.5f}, {0.4f, -0.6f}, {}, {-0.9f, -0.1f}, {0.2f, 0.8f}};
constexpr float GlanceSeconds = 1.7f;

}  // namespace

Visitor& Visitor::Add(Object& ground, Vec2 feet, float firstHop)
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
    // The second hop is half as high as the first. Four moves of 0.28 s make 1.12 s of motion,
    // then come 3.7 s of rest.
    for (float height : {0.5f, 0.25f})
        hops.Append(Tween::LocalMoveY(body, height, Hop).SetEase(Ease::OutQuad))
            .Append(Tween::LocalMoveY(body, 0, Hop).SetEase(Ease::InQuad));
    hops.AppendInterval(Rest);
    hops.SetDelay(firstHop).SetLoops(-1);

    auto& visitor = place.Add<Visitor>();
    visitor.secondsLeft = firstHop;
    visitor.body = body.Add<SpriteRenderer>(nullptr, Layer::Map, 10);
    Object& gaze = Object::Create("Gaze", &body);
    gaze.SetLocalPosition(Eyes);
    visitor.gaze = gaze.Add<SpriteRenderer>(nullptr, Layer::Map, 11);
    Renderer::MarkDecoration(place);
    return visitor;
}

void Visitor::Become(const std::string& name)
{
    body->sprite = Sprites::Get("map/visitor_" + name);
    gaze->sprite = Sprites::Get("map/gaze_" + name);
}

void Visitor::StandAt(float height)
{
    Object& place = GetObject();
    place.SetLocalPosition({place.LocalPosition().x, height});
}

void Visitor::Update()
{
    constexpr float Attention = 2.5f, Quickness = 12, Near = 2;
    constexpr Vec2 Room{0.09f, 0.06f};  // of the pupils in the eyes
    Object& eyes = gaze->GetObject();
    const Camera* camera = Camera::Main();
    if (const Touch* touch = Input::GetTouch(); touch && camera) {
        const Vec3 there = camera->ScreenToWorld(touch->position) - eyes.Position();
        const Vec2 way{there.x, there.y};
        // Dividing by at least 2 keeps the result at most 1 long: a touch 4 units away gives 1,
        // one at 1 unit gives 0.5, and one right on the eyes gives 0 without a division by zero.
        looksAt = way / std::max(way.Length(), Near);
        secondsLeft = Attention;
    } else if ((secondsLeft -= Clock::Delta()) <= 0) {
        // Counted up before use, so the first glance is the second entry; the remainder wraps
        // round at the end.
        looksAt = Glances[++glance % std::size(Glances)];
        secondsLeft = GlanceSeconds;
    }
    const Vec2 aim = Eyes + Vec2{looksAt.x * Room.x, looksAt.y * Room.y};
    const Vec3 now = eyes.LocalPosition();
    // Capped at 1 so that a long frame lands on the aim and not beyond it: at 1/60 s the step is
    // 0.2 of the remaining way.
    const float step = std::min(1.f, Quickness * Clock::Delta());
    eyes.SetLocalPosition({now.x + (aim.x - now.x) * step, now.y + (aim.y - now.y) * step});
}

}  // namespace game
