#pragma once
#include "game/board/input/AbstractTapListener.h"

namespace game {

/// Taps while a booster is armed: the tapped cell goes to the booster.
class BoosterTapListener : public AbstractTapListener {
public:
    static BoosterTapListener* Instance() { return instance.Get(); }

    void TouchEnded(Vec2 pixels) override;
    void Created() override { instance = this; }

private:
    static inline Ref<BoosterTapListener> instance;
};

}  // namespace game
