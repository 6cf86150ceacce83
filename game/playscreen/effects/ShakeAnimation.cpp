/*
 * Moves an object to a new random offset around its rest place until a finish time, then eases it
 * home and removes itself. Shake finds or adds the component and starts the Jitter routine. A
 * newer Shake raises `number`, which tells older routines to stop. ShakeScreen does this for the
 * level's panels and hands back handles on which completion can be read.
 */
#include "game/playscreen/effects/ShakeAnimation.h"

#include <cmath>

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/board/level/LevelBuilder.h"

namespace game {

namespace {

/// Chance for the eye only: the board's own must come out the same with and without a screen.
float Flutter(double time, int axis)
{
    double noise = std::sin(time * 917.3 + axis * 78.233) * 43758.5453;
    return float(noise - std::floor(noise));
}

}  // namespace

ShakeAnimation& ShakeAnimation::Shake(Object& object, float duration, float min, float max, Direction direction)
{
    ShakeAnimation* shake = object.Get<ShakeAnimation>();
    if (!shake) {
        shake = &object.Add<ShakeAnimation>();
        // Taken only when the component is new: during a shake the object stands off its place,
        // and the offset would become its rest.
        shake->rest = object.LocalPosition();
    }
    Tween::KillAll(*shake);
    shake->finishTime = Clock::Time() + duration;
    shake->min = min;
    shake->max = max;
    shake->direction = direction;
    shake->StartRoutine(shake->Jitter(++shake->number));
    return *shake;
}

std::vector<Kept<ShakeAnimation>> ShakeAnimation::ShakeScreen(float duration, float min, float max, Direction direction)
{
    std::vector<Kept<ShakeAnimation>> shakes;
    for (const Ref<Object>& panel : LevelBuilder::Instance().ShakePanels)
        if (panel) shakes.push_back(Shake(*panel, duration, min, max, direction));
    return shakes;
}

Routine ShakeAnimation::Jitter(int mine)
{
    for (double left; mine == number && (left = finishTime - Clock::Time()) > 0;) {
        Vec3 place = rest;
        // With min 0.1, max 0.2 and a flutter of 0.5 the offset is 0.05.
        if (direction != Direction::Y) place.x += Lerp(-min, max, Flutter(left, 0));
        if (direction != Direction::X) place.y += Lerp(-min, max, Flutter(left, 1));
        GetObject().SetLocalPosition(place);
        co_await NextFrame{};
    }
    if (mine != number) co_return;
    co_await Tween::LocalMove(GetObject(), rest, 0.1f).SetEase(Ease::OutBack).SetOwner(*this);
    // A new shake may have begun during the way home; this routine must not destroy the component
    // it now uses.
    if (mine != number) co_return;
    IsShakedCompleted = true;
    Destroy();
}

void ShakeAnimation::Disabled()
{
    GetObject().SetLocalPosition(rest);
    IsShakedCompleted = true;
}

}  // namespace game
