/*
 * Beats two wing sprites that hang on a flying body, and builds the template that puts body and
 * wings together.
 */
#include "game/items/mechanics/sending/WingedFlight.h"

#include <cmath>

#include "engine/core/Clock.h"

namespace game {

namespace {

SpriteRenderer& AddWing(Object& body, std::string_view picture, Vec3 shoulder)
{
    Object& wing = Object::Create("Wing", &body);
    wing.SetLocalPosition(shoulder);
    return wing.Add<SpriteRenderer>(Sprites::Get(picture));
}

}  // namespace

void WingedFlight::Update()
{
    // Swings between -25 and 45 degrees, a little under five beats a second.
    float degrees = 10 + 35 * std::sin(30 * float(Clock::Time()));
    RightWing->GetObject().SetLocalRotation(degrees);
    // Mirrors the right wing across the vertical: when that one stands at 30 degrees, this one
    // stands at 150.
    LeftWing->GetObject().SetLocalRotation(180 - degrees);
    // Set again in each update, so that the wings stay one order behind the body when its sorting
    // changes.
    for (auto& wing : {LeftWing, RightWing})
        wing->SetOrder(CollectSpriteRenderer->layer, CollectSpriteRenderer->order - 1);
}

Template WingedFlightTemplate(std::string name, std::string_view wing, Vec3 rightShoulder)
{
    // The lambda holds only a view of the wing's name, so the text has to outlive the template.
    return Template(std::move(name), [wing, rightShoulder](Object& object) {
        auto& flight = object.Add<WingedFlight>();
        flight.CollectSpriteRenderer = object.Add<SpriteRenderer>();
        flight.LeftWing = AddWing(object, wing, {-rightShoulder.x, rightShoulder.y});
        flight.RightWing = AddWing(object, wing, rightShoulder);
    });
}

}  // namespace game
