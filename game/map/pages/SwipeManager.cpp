/*
 * Lets a finger pull the strip of pages sideways. Each frame Update first ends a touch that
 * something has come between, then reads the present one, and then moves the strip while a drag is
 * on. A touch becomes a drag once it has gone far enough sideways, and its release hands the strip
 * to CurrentContainerManager, which slides it to a page.
 */
#include "game/map/pages/SwipeManager.h"

#include <algorithm>
#include <cmath>

#include "engine/input/Input.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/shell/buttons/SpriteButtonListener.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"

namespace game {

namespace {

constexpr float GreatestWay = 3;  // in a frame
/// Units a frame, from which on a release goes to the next page.
constexpr float Fling = 0.2f;

bool IsCovered()
{
    auto* loading = LoadingScreenDisplayer::InstanceOrNull();
    return DialogManager::Instance().AreThereActiveDialogs() || (loading && loading->IsLoadingBeingDiplayed());
}

}  // namespace

void SwipeManager::Update()
{
    // Whatever comes between ends the drag: the pages never stay halfway.
    if (touchStarted && (blocks || IsCovered() || !Input::GetTouch())) {
        if (isDragging) CurrentContainerManager->SlideToNearest();
        EndDrag();
    }
    // After an interruption touchStarted is false, so moves of the same finger are ignored until a
    // new touch begins.
    if (!blocks) ReadTouch();
    // This also runs while the finger rests: the strip catches up, and zeros enter ways, so a
    // pause before the release prevents a fling.
    if (isDragging) FollowFinger();
}

void SwipeManager::ReadTouch()
{
    const Touch* touch = Input::GetTouch();
    if (!touch || !CameraHelper::CurrentCamera) return;
    Vec2 world = CameraHelper::CurrentCamera->ScreenToWorld(touch->position);
    switch (touch->phase) {
        case Touch::Phase::Began:
            return TouchStarted(world);
        case Touch::Phase::Moved:
            return TouchMoved(world);
        case Touch::Phase::Ended:
        case Touch::Phase::Cancelled:
            return TouchEnded();
        case Touch::Phase::Stationary:
            return;
    }
}

void SwipeManager::TouchStarted(Vec2 world)
{
    const MapPageSizer& sizer = MapPageSizer::Instance();
    float half = CameraHelper::Height / 2;
    // World y is 0 in the middle of the view. With a height of 10 and panels of 1.5 below and 1
    // above, touches between -3.5 and 4 count.
    bool onPage = world.y > sizer.BottomPanelHeight - half && world.y < half - sizer.TopPanelHeight;
    touchStarted = onPage && !IsCovered();
    dragStart = world;
}

void SwipeManager::TouchMoved(Vec2 world)
{
    if (!touchStarted) return;
    dragPosition = world.x;
    Vec2 way = world - dragStart;
    // A way of (0.5, 0.3) starts the drag and (0.5, 0.6) doesn't, but that finger may still start
    // it later, as dragStart stays.
    if (isDragging || std::abs(way.x) <= DragTreashold || std::abs(way.x) < std::abs(way.y)) return;
    isDragging = true;
    CurrentContainerManager->KillTweens();
    SpriteButtonListener::Instance().InvalidateTouch();
    clicksWait = SpriteButtonListener::Instance().BlockClicks();
    VerticalScrollController::InvalidateScrolls();
    // The way up to the threshold isn't made up for, else the strip would jump when the drag
    // starts.
    previousPosition = dragPosition;
    target = Strip().LocalPosition().x;
    ways.fill(0);
}

void SwipeManager::TouchEnded()
{
    if (isDragging) {
        // The mean of the last two frames, damped: ways of 0.5 and 0.3 give 0.24, just enough for
        // a fling.
        float velocity = std::clamp((ways[0] + ways[1]) / 2 * 0.6f, -2.f, 2.f);
        if (std::abs(velocity) > Fling)
            CurrentContainerManager->SlideToNext(velocity);
        else
            CurrentContainerManager->SlideToNearest();
    }
    EndDrag();
}

void SwipeManager::EndDrag()
{
    touchStarted = isDragging = false;
    clicksWait.Release();
}

void SwipeManager::FollowFinger()
{
    float way = std::clamp(dragPosition - previousPosition, -GreatestWay, GreatestWay);
    previousPosition = dragPosition;
    std::shift_right(ways.begin(), ways.end(), 1);
    ways.front() = way;

    float end = 2 * CameraHelper::Width;
    // The strip's x runs from -end to end. Only a way that leads further out is slowed: 1 unit
    // past the end the strip takes (3 - 1) * 0.2 = 0.4 of it, and from 3 units on nothing. The way
    // back counts in full.
    float overshoot = std::min(way > 0 ? target - end : -end - target, StretchOffset);
    if (overshoot > 0) way *= std::clamp((StretchOffset - overshoot) * StretchFactor, 0.f, 1.f);
    target += way;
    Vec3 place = Strip().LocalPosition();
    place.x = std::lerp(place.x, target, 0.5f);
    Strip().SetLocalPosition(place);
    // The strip moves left to show pages on the right, so the sign turns: x -5 at a width of 10 is
    // half a page to the right.
    CurrentContainerManager->TabBar->FollowStrip(-place.x / CameraHelper::Width);
}

}  // namespace game
