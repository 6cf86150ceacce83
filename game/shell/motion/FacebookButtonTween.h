/*
 * Runs an endless scale loop from the first frame: half a second up to 1.08, half a second back to
 * 1, then the same backwards.
 */
#pragma once
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// Breathes, to be noticed.
class FacebookButtonTween : public Component {
public:
    void FirstFrame() override
    {
        Sequence breath(GetObject());
        breath.Append(Tween::Scale(GetObject(), 1.08f, 0.5f).SetEase(Ease::OutSine));
        breath.Append(Tween::Scale(GetObject(), 1, 0.5f).SetEase(Ease::InSine));
        breath.SetEase(Ease::Linear).SetLoops(-1, Loop::BackAndForth).SetDelay(0.5f);
    }
};

}  // namespace game
