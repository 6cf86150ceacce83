/*
 * Swells, turns and brightens an additive sprite over a given time. Add builds it as an inactive
 * child, Gather restarts its age and switches it on, and Update advances the age. Show derives the
 * whole look from that age, so nothing accumulates between frames.
 */
#include "game/playscreen/effects/light/GatheringLight.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/Object.h"

namespace game {

GatheringLight& GatheringLight::Add(Object& parent, Color color, float size, int order, const std::string& picture)
{
    Object& object = Object::Create("GatheringLight", &parent);
    auto& gathering = object.Add<GatheringLight>();
    auto& light = object.Add<SpriteRenderer>(Sprites::Get(picture), Layer::Mechanics, order);
    light.size = {size, size};
    light.color = color;
    light.effect.additive = 1;
    gathering.light = light;
    gathering.brightest = color.a;
    object.SetActive(false);
    return gathering;
}

void GatheringLight::Gather(float duration)
{
    seconds = duration;
    age = 0;
    GetObject().SetActive(true);
    Show();
}

void GatheringLight::Update()
{
    age += Clock::Delta();
    Show();
}

void GatheringLight::Show()
{
    constexpr float First = 0.3f, TurnDegrees = 200, Trembles = 60;
    // Halfway through, part is 0.5 and grown 0.25: scale 0.475 and 0.55 of the full alpha, before
    // the tremble. Past the end both stay at 1.
    const float part = std::min(1.f, age / seconds), grown = part * part;
    // The phase grows with the square of the age, which quickens the tremble.
    const float tremble = std::sin(Trembles * grown * seconds);
    GetObject().SetLocalScale(Lerp(First, 1.f, grown) * (1 + 0.06f * tremble));
    GetObject().SetLocalRotation(TurnDegrees * grown);
    light->SetAlpha(brightest * Lerp(0.1f, 1.f, part) * (0.85f + 0.15f * tremble));
}

}  // namespace game
