#pragma once
#include "game/board/input/AbstractTapListener.h"

namespace game {

/// Taps in normal play: the group under the finger is played when it lifts.
class TapListener : public AbstractTapListener {
public:
    static TapListener* Instance() { return instance.Get(); }

    void TouchEnded(Vec2 pixels) override;
    void Created() override { instance = this; }

private:
    static inline Ref<TapListener> instance;
};

}  // namespace game
