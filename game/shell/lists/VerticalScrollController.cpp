/*
 * Scrolls a content object behind a window by moving its y between two limits: `bottom` shows the
 * start of the rows, `top` their end. Each frame `Update` takes over a changed height of stacked
 * rows, reads the touch, and lets either the finger or a glide move `finalPosition`, the goal that
 * the content follows by a fraction of the remaining way. `Jump` instead sets goal and content
 * together and tells `OnScroll` at once. Limits have to be set before a jump, which is measured
 * against them.
 */
#include "game/shell/lists/VerticalScrollController.h"

#include <algorithm>
#include <cmath>

#include "engine/drawing/Renderer.h"
#include "engine/input/Input.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/screens/Stack.h"

namespace game {

namespace {

constexpr float GreatestSpeed = 3;  // units a frame

// Plain pointers, so each list enters itself in `Created` and must leave in `Destroyed`.
std::vector<VerticalScrollController*> living;

/// The lower limit counts where they cross, as they do in a list that is shorter than its offsets.
float Clamp(float value, float low, float high)
{
    return value < low ? low : std::min(value, std::max(low, high));
}

}  // namespace

void VerticalScrollController::Created()
{
    living.push_back(this);
}

void VerticalScrollController::Destroyed()
{
    std::erase(living, this);
}

void VerticalScrollController::FirstFrame()
{
    Init();
    // Null when the content has no `Stack`; the height of the rows then has to come from calls
    // such as `SetContentSize`.
    rows = Content->Get<Stack>();
}

void VerticalScrollController::InvalidateScrolls()
{
    for (auto* list : living)
        list->Invalidate();
}

bool VerticalScrollController::IsLocked() const
{
    return fitsWindow || !DialogManager::Instance().IsInFront(GetObject());
}

void VerticalScrollController::Init(Camera* camera)
{
    // The first camera stays: a call with one of its own must come before the first frame, which
    // settles for the main camera.
    if (!CurrentCamera) CurrentCamera = camera ? camera : Camera::Main();
}

// Drops the touch and lets the pager swipe again. `throwForce` is left alone, so a throw set just
// before survives.
void VerticalScrollController::Invalidate()
{
    pagesWait.Release();
    isDragging = touchStarted = false;
}

void VerticalScrollController::SetOffsets(float offsetBottom, float offsetTop)
{
    scrollOffsetBottom = offsetBottom;
    scrollOffsetTop = offsetTop;
}

void VerticalScrollController::SetOffsetsAndUpdate(float offsetBottom, float offsetTop)
{
    SetOffsets(offsetBottom, offsetTop);
    SetContentSize(contentHeight, false);
}

// With a window of 10, rows of 30 and no offsets, `bottom` is 5 and `top` is 25. Rows shorter than
// the window count as filling it, which makes both limits 5.
void VerticalScrollController::SetLimits(float height)
{
    throwForce = 0;
    float area = AreaHeight();
    contentHeight = std::max(height, area);
    top = contentHeight - area / 2 + scrollOffsetBottom;
    bottom = area / 2 + scrollOffsetTop;
}

void VerticalScrollController::SetContentSize(float height, bool shouldUpdateScrollLock)
{
    SetLimits(height);
    // `contentHeight` is never below the window's height, so this holds exactly when the rows fit.
    if (shouldUpdateScrollLock) fitsWindow = contentHeight <= AreaHeight();
    Jump(bottom);
}

void VerticalScrollController::SetContentSizeInPlace(float height, bool shouldUpdateScrollLock)
{
    // Has to be read before the limits change, as it is the distance from the old `bottom`.
    // `SetContentSize` then jumps to the start, and the second jump restores the distance as far
    // as the new limits allow.
    const float scrolled = GetScrollPosition(0);
    SetContentSize(height, shouldUpdateScrollLock);
    if (scrolled != 0) Jump(Clamp(bottom + scrolled, bottom, top));
}

void VerticalScrollController::SetContentSizeAnimated(float height, bool shouldUpdatePos)
{
    SetLimits(height);
    float y = ContentY();
    if (shouldUpdatePos) {
        scrollSpeed = 0.1f;
        // Goes to the start if the content is within one unit of it, otherwise to the end. Only
        // the goal is set; `Glide` does the moving.
        finalPosition = std::abs(y - bottom) <= 1 ? bottom : top;
    } else {
        scrollSpeed = 0;
        Jump(Clamp(y, bottom, top));
    }
}

void VerticalScrollController::GlideToContentSize(float height, bool toEnd)
{
    SetLimits(height);
    // This slower pace lasts until the next touch begins, which sets it to 0.5.
    scrollSpeed = 0.15f;
    finalPosition = toEnd ? top : Clamp(finalPosition, bottom, top);
}

bool VerticalScrollController::IsAtEnd() const
{
    constexpr float Near = 0.5f;
    // Judges by the goal, so a list still gliding towards its end already counts as there.
    return !isDragging && finalPosition >= top - Near;
}

void VerticalScrollController::SetScrollAreaHeight(float height)
{
    ScrollArea->size.y = height;
    // Takes the window's height as that of the rows too, so the limits meet, apart from the
    // offsets, until the real content size is set.
    SetContentSize(height, false);
}

void VerticalScrollController::CalculateBounds()
{
    Object& content = *Content;
    // Starting from 0 keeps the content's own origin within the bounds, even when no renderer is
    // running.
    float low = 0, high = 0;
    for (Renderer* renderer : content.GetAll<Renderer>()) {
        if (!renderer->IsRunning()) continue;
        Rect bounds = renderer->Bounds();
        float lower = content.LocalPoint({bounds.x, bounds.y}).y;
        float upper = content.LocalPoint({bounds.x, bounds.y + bounds.height}).y;
        low = std::min({low, lower, upper});
        high = std::max({high, lower, upper});
    }
    float height = (high - low) * content.LocalScale().y, area = AreaHeight();
    top = height - area / 2 + scrollOffsetBottom;
    bottom = scrollOffsetTop - area / 2;
    float y = height > area ? ContentY() : -(height / 4 + scrollOffsetBottom);
    Jump(std::min(std::max(y, top), bottom));
}

void VerticalScrollController::Jump(float y)
{
    throwForce = 0;
    SetContentY(y);
    finalPosition = y;
    // A locked list does not reach `AfterUpdate`, so this call is what brings its rows up to date.
    if (OnScroll) OnScroll();
}

void VerticalScrollController::ScrollToTop()
{
    Jump(bottom);
}

void VerticalScrollController::ScrollToBottom()
{
    Jump(top);
}

void VerticalScrollController::SetLocalPos(float y)
{
    // Clears x and z, which `SetContentY` would otherwise keep.
    Content->SetLocalPosition({});
    Jump(Clamp(y, bottom, top));
}

void VerticalScrollController::SetPos(float y)
{
    Vec3 place = Content->LocalPosition();
    Content->SetPosition({place.x, Clamp(y, bottom, top), place.z});
    Jump(ContentY());
}

float VerticalScrollController::GetScrollPosition(float offset) const
{
    return ContentY() - bottom - offset;
}

int VerticalScrollController::GetScrollTopIndex(float entryHeight, float offset) const
{
    // Scrolled by 9 with an offset of 3 and rows of 2, the index is 3. Near the start the result
    // can be negative, so callers have to limit it.
    return int(GetScrollPosition(offset) / entryHeight);
}

Object& VerticalScrollController::AddFromTemplate(Vec3 localPosition, const Template& entry, float localScale)
{
    Object& object = entry.Instantiate();
    AddSceneObject(object, localPosition, localScale);
    return object;
}

void VerticalScrollController::AddSceneObject(Object& object, Vec3 localPosition, float localScale)
{
    object.SetParent(Content.Get());
    // Scale and position are relative to the parent, so they follow `SetParent`.
    object.SetLocalScale(localScale);
    object.SetLocalPosition(localPosition);
    contents.push_back(object);
}

void VerticalScrollController::RemoveSceneObject(Object& object, bool destroy)
{
    std::erase_if(contents, [&](const Ref<Object>& row) { return row == &object; });
    // Without `destroy` the object is merely forgotten here and remains a child of the content.
    if (!destroy) return;
    object.SetParent(nullptr);
    object.Destroy();
}

void VerticalScrollController::RemoveAllItems()
{
    // The list is emptied before the first row is destroyed; rows that are already gone are
    // skipped.
    for (auto& row : std::exchange(contents, {}))
        if (row) row->Destroy();
}

void VerticalScrollController::AfterUpdate()
{
    if (OnScroll) OnScroll();
}

void VerticalScrollController::Update()
{
    // Comes before the lock check because it renews `fitsWindow`: a list locked for being short is
    // freed once its rows outgrow the window.
    if (rows) FollowRows();
    if (IsLocked()) return Invalidate();
    ReadTouch();
    if (isDragging)
        FollowFinger();
    else if (!touchStarted)
        Glide();
    AfterUpdate();
}

void VerticalScrollController::FollowRows()
{
    float height = rows->Size().y;
    if (height == rowsHeight) return;
    // A negative `rowsHeight` means nothing was measured yet: the list then opens at its start,
    // while later changes keep the player's place.
    if (std::exchange(rowsHeight, height) < 0)
        SetContentSize(height, true);
    else
        SetContentSizeInPlace(height, true);
}

void VerticalScrollController::ReadTouch()
{
    const Touch* touch = Input::GetTouch();
    if (!touch || !CurrentCamera) return;
    switch (touch->phase) {
        case Touch::Phase::Began:
            return TouchStarted(touch->position);
        case Touch::Phase::Moved:
            return TouchMoved(touch->position);
        case Touch::Phase::Ended:
        case Touch::Phase::Cancelled:
            return TouchEnded();
        case Touch::Phase::Stationary:
            return;
    }
}

void VerticalScrollController::TouchStarted(Vec2 pixels)
{
    // Set before the area is checked, so a touch anywhere stops a running throw.
    scrollSpeed = 0.5f;
    throwForce = 0;
    Vec3 world = CurrentCamera->ScreenToWorld(pixels);
    if (!(TouchArea ? TouchArea : ScrollArea)->Contains(world)) return;
    touchStarted = true;
    dragStart = LocalPoint(world);
    prevDragPosition = dragStart.y;
}

void VerticalScrollController::TouchMoved(Vec2 pixels)
{
    if (!touchStarted) return;
    Vec2 point = LocalPoint(CurrentCamera->ScreenToWorld(pixels)), way = point - dragStart;
    float y = point.y;
    if (!isDragging) {
        // A way of 3 sideways and 2 up is not a drag, however small the threshold. The touch stays
        // open and may still become one.
        if (std::abs(way.y) <= DragTreashold || std::abs(way.y) < std::abs(way.x)) return;
        isDragging = true;
        if (auto* pages = SidewaysPager::InstanceOrNull()) pagesWait = pages->BlockSwipes();
        if (auto* buttons = SpriteButtonListener::InstanceOrNull()) buttons->InvalidateTouch();
        // Fills the samples with the present height, so that a quick release is not measured
        // against an earlier drag. `prevDragPosition` still holds the start, so the first step
        // makes up the way to the threshold.
        dragPositions.fill(y);
    }
    dragPosition = y;
}

void VerticalScrollController::TouchEnded()
{
    if (!touchStarted) return;
    // Past an end no throw is given, which leaves `Glide` just to pull the list back.
    bool pastAnEnd = finalPosition <= bottom || finalPosition >= top;
    // Newest sample minus oldest: 2 units between them give 2 / 4 * 0.98 = 0.49 units a frame.
    // `Invalidate` clears `isDragging`, so it has to follow.
    if (isDragging && !pastAnEnd)
        throwForce = Clamp((dragPositions.front() - dragPositions.back()) / 4 * 0.98f, -GreatestSpeed, GreatestSpeed);
    Invalidate();
}

void VerticalScrollController::FollowFinger()
{
    float delta = Clamp(dragPosition - prevDragPosition, -GreatestSpeed, GreatestSpeed);
    prevDragPosition = dragPosition;
    // Runs every frame, even when the finger rests, so the samples even out and a release after a
    // pause throws little or nothing.
    std::shift_right(dragPositions.begin(), dragPositions.end(), 1);
    dragPositions.front() = dragPosition;

    // Only a pull away from the rows is damped.
    float overshoot = 0;
    if (delta < 0 && finalPosition <= bottom)
        overshoot = bottom - finalPosition;
    else if (delta > 0 && finalPosition >= top)
        overshoot = finalPosition - top;
    // The further past the end, the less the goal follows; at `StretchOffset` it stops.
    if (overshoot > 0) delta *= Clamp((StretchOffset - std::min(overshoot, StretchOffset)) * StretchFactor, 0, 1);
    finalPosition += delta;
    SetContentY(Lerp(ContentY(), finalPosition, 0.5f));
}

void VerticalScrollController::Glide()
{
    if (std::abs(throwForce) > 0.0001f)
        finalPosition += throwForce *= 0.94f;
    else
        throwForce = 0;

    float overshoot = 0;
    if (finalPosition <= bottom)
        overshoot = finalPosition - bottom;
    else if (finalPosition >= top)
        overshoot = finalPosition - top;
    if (overshoot != 0) throwForce *= 0.7f;
    // The goal returns by 0.098 of the overshoot each frame, quickly at first and then ever more
    // slowly; `StretchOffset` limits the step.
    finalPosition -= 0.098f * Clamp(overshoot, -StretchOffset, StretchOffset);
    SetContentY(Lerp(ContentY(), finalPosition, scrollSpeed));
}

float VerticalScrollController::ContentY() const
{
    return Content->LocalPosition().y;
}

void VerticalScrollController::SetContentY(float y)
{
    Vec3 place = Content->LocalPosition();
    if (place.y == y) return;
    place.y = y;
    Content->SetLocalPosition(place);
}

Vec2 VerticalScrollController::LocalPoint(Vec3 world) const
{
    // Measured in the parent's space, which stays put while the content moves; in the content's
    // own space the scrolling would shift the finger's point.
    Object* parent = Content->Parent();
    return parent ? parent->LocalPoint(world) : world;
}

float VerticalScrollController::AreaHeight() const
{
    return ScrollArea->size.y;
}

}  // namespace game
