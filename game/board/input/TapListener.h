#pragma once
#include "game/board/input/AbstractTapListener.h"

namespace game {

/// Taps in normal play: shows the group under the finger and plays it when the finger lifts.
class TapListener : public AbstractTapListener {
public:
    static TapListener* Instance() { return instance.Get(); }

    void TouchStarted(Vec2 pixels) override;
    void TouchMoved(Vec2 pixels) override;
    void TouchEnded(Vec2 pixels) override;
    void TouchCancelled() override;
    void Created() override { instance = this; }

private:
    static inline Ref<TapListener> instance;
    Ref<Cell> latestCell;
};

}  // namespace game
