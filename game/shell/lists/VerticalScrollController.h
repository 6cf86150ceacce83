#pragma once
#include <array>
#include <functional>
#include <vector>

#include "engine/drawing/Camera.h"
#include "engine/input/Collider.h"
#include "engine/scene/Template.h"
#include "game/core/Hold.h"
#include "game/core/SceneSingleton.h"

namespace game {

class Stack;

/// Pages that are swiped sideways, with lists on them: only one of the two follows the finger.
class SidewaysPager : public SceneSingleton<SidewaysPager> {
public:
    /// The pages stand still as long as it is held.
    virtual Hold BlockSwipes() = 0;
};

/// A vertical list that a finger drags and throws. Heights are those of `Content` in its parent: the higher it stands,
/// the further down the list one sees. Rows hang below the content's own place.
///
/// A content that is a `Stack` tells its height by itself; for any other, `SetContentSize` does. Lists of more than
/// some dozen rows use a `PooledVerticalScrollController`.
class VerticalScrollController : public Component {
public:
    /// How far a finger moves before it drags the list and no longer presses what is under it.
    float DragTreashold = 0.2f;
    /// Past an end: the slope of the rubber band and its greatest length.
    float StretchFactor = 0.2f, StretchOffset = 3;
    /// The window onto the rows, around the list's object.
    Ref<Collider> ScrollArea;
    /// Where a drag may begin; the scroll area when absent.
    Ref<Collider> TouchArea;
    Ref<Object> Content;
    /// The main camera when absent.
    Ref<Camera> CurrentCamera;
    /// After every frame in which the list ran, and when it has jumped.
    std::function<void()> OnScroll;

    /// Of every living list: forgets the touch that is under way.
    static void InvalidateScrolls();

    /// Finds its camera; done by itself in the first frame.
    void Init(Camera* camera = nullptr);
    void Invalidate();
    /// Stands still and ignores touches: something newer stands in front of it, or its rows fit their window.
    bool IsLocked() const;

    /// Room beyond the last and before the first row, from the next content size on.
    void SetOffsets(float offsetBottom, float offsetTop);
    void SetOffsetsAndUpdate(float offsetBottom, float offsetTop);
    /// Jumps to the first row. With `shouldUpdateScrollLock` a list that fits its window is locked.
    void SetContentSize(float height, bool shouldUpdateScrollLock);
    /// The same, but one goes on seeing the same first row, as far as there are rows below it.
    void SetContentSizeInPlace(float height, bool shouldUpdateScrollLock);
    /// Glides to the new end, or stays at the start if it is there (`shouldUpdatePos`), or keeps its place.
    void SetContentSizeAnimated(float height, bool shouldUpdatePos);
    /// Glides to the new end, or keeps its place as far as there are rows.
    void GlideToContentSize(float height, bool toEnd);
    /// One sees the last row, and no finger is dragging the list.
    bool IsAtEnd() const;
    /// The content gets the same height: its size is to be set afterwards.
    void SetScrollAreaHeight(float height);
    /// Measures what the content draws instead of being told, for contents drawn around their own place.
    void CalculateBounds();

    void ScrollToTop();
    void ScrollToBottom();
    void SetLocalPos(float y);
    /// `y` is a world height.
    void SetPos(float y);
    /// How far it is scrolled, less `offset`.
    float GetScrollPosition(float offset) const;
    /// The row at that position, in a list of equal rows.
    int GetScrollTopIndex(float entryHeight, float offset) const;

    Object& AddFromTemplate(Vec3 localPosition, const Template& entry, float localScale);
    void AddSceneObject(Object& object, Vec3 localPosition, float localScale);
    void RemoveSceneObject(Object& object, bool destroy);
    virtual void RemoveAllItems();
    int Count() const { return int(contents.size()); }
    const std::vector<Ref<Object>>& GetContent() const { return contents; }

    void Created() override;
    void FirstFrame() override;
    void Update() override;
    void Disabled() override { Invalidate(); }
    void Destroyed() override;

protected:
    virtual void AfterUpdate();

private:
    void ReadTouch();
    void TouchStarted(Vec2 pixels);
    void TouchMoved(Vec2 pixels);
    void TouchEnded();
    void FollowFinger();
    void Glide();
    void FollowRows();
    void SetLimits(float height);
    /// At once, without a fling.
    void Jump(float y);
    float ContentY() const;
    void SetContentY(float y);
    Vec2 LocalPoint(Vec3 world) const;
    float AreaHeight() const;

    Ref<Stack> rows;
    float rowsHeight = -1;
    bool isDragging = false, touchStarted = false, fitsWindow = false;
    /// While it is dragged.
    Hold pagesWait;
    Vec2 dragStart;
    float dragPosition = 0, prevDragPosition = 0;
    /// The finger's last heights, the newest first.
    std::array<float, 5> dragPositions{};
    /// What the content follows with a delay.
    float finalPosition = 0;
    /// The content's height at the end of the list and at its start.
    float top = 0, bottom = 0;
    float scrollOffsetBottom = 0, scrollOffsetTop = 0, contentHeight = 0;
    /// Units a frame.
    float throwForce = 0;
    /// Part of the way to `finalPosition` that it goes in a frame.
    float scrollSpeed = 0.5f;
    std::vector<Ref<Object>> contents;
};

}  // namespace game
