#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// A vertical list that a finger drags and throws.
class VerticalScrollController : public Component {
public:
    /// Of every living list: forgets the touch that is under way.
    static void InvalidateScrolls();
    /// Lists stand still and ignore touches while they are locked.
    static void LockAllScrolls();
    static void UnlockAllScrolls();

    void Invalidate() { isDragging = touchStarted = false; }
    void Lock() { scrollLock = true; }
    void Unlock() { scrollLock = false; }
    bool IsLocked() const { return scrollLock; }

    void Created() override;
    void Destroyed() override;

private:
    bool isDragging = false, touchStarted = false, scrollLock = false;
};

}  // namespace game
