#pragma once
#include <array>

#include "game/core/Hold.h"
#include "game/map/pages/ContainerManager.h"
#include "game/shell/lists/VerticalScrollController.h"

namespace game {

/// Drags the map's pages sideways.
class SwipeManager : public SidewaysPager {
public:
    /// World units: how far a finger moves before it drags.
    float DragTreashold = 0.4f;
    /// Past the first and the last page: the slope of the rubber band and its greatest length.
    float StretchFactor = 0.2f, StretchOffset = 3;
    Ref<ContainerManager> CurrentContainerManager;

    /// The pages stand still as long as it is held.
    Hold BlockSwipes() override { return blocks.Take(); }

    void Update() override;
    void Disabled() override { EndDrag(); }

private:
    void ReadTouch();
    void TouchStarted(Vec2 world);
    void TouchMoved(Vec2 world);
    void TouchEnded();
    void FollowFinger();
    void EndDrag();
    Object& Strip() const { return *CurrentContainerManager->Container; }

    HoldCount blocks;
    /// While it drags.
    Hold clicksWait;
    bool touchStarted = false, isDragging = false;
    Vec2 dragStart;
    float dragPosition = 0, previousPosition = 0;
    /// Of the strip.
    float target = 0;
    /// The finger's last ways, the newest first.
    std::array<float, 3> ways{};
};

}  // namespace game
