#include "game/map/steps/MapAnimation.h"

#include "game/core/player/InventoryHelper.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplay.h"
#include "game/map/pages/ContainerManager.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

Until NoDialogIsOpen()
{
    return {[] { return !DialogManager::Instance().AreThereActiveDialogs(); }};
}

/// Nothing comes up in front of a reward that still flies to its bar.
Until AllCoinsHaveLanded()
{
    return {[] { return InventoryHelper::Instance().DelayedCoins <= 0; }};
}

void PointAt(MapTutorial& overlay, const MapDisplay& icon, bool speaks)
{
    constexpr float FromIcon = 1.7f, MessageFromIcon = 4.6f, Swing = -0.46f;
    const Vec3 place = icon.GetObject().Position();
    const bool fromBelow = place.y > 0;  // where there is room
    const float side = fromBelow ? -1 : 1;
    overlay.Place({0, place.y + side * MessageFromIcon});
    overlay.ShowArrow(place + Vec3{0, side * FromIcon}, fromBelow ? 0 : 180, Swing);
    if (speaks) overlay.ShowDialog(true);
}

}  // namespace

RoutineFor<bool> UntilClosed(Ref<Dialog> dialog)
{
    if (!dialog) co_return false;
    co_await *dialog;
    co_await NoDialogIsOpen();
    co_return true;
}

RoutineFor<bool> PointAtIcon(IconTutorial tutorial)
{
    constexpr float FadeOut = 0.3f;
    Ref<MapDisplay> icon = tutorial.Icon;
    if (!icon || !icon->GetObject().IsActive()) co_return false;
    MapManager::Instance().CurrentContainerManager->ShowMap();
    Ref<MapTutorial> overlay = MapTutorial::Prefab.Instantiate<MapTutorial>();
    overlay->Init(tutorial.Message, {});
    overlay->EnableBackgroundButton(tutorial.CanBeDismissed);
    icon->BringToFront(true);
    icon->Clicked.Listen(*overlay, &MapTutorial::OnClick);
    CompletionRef removed = overlay->Ended();
    co_await Seconds{0.5};
    if (overlay && icon) {
        overlay->FadeInBackground();
        auto point = [overlay, icon, speaks = !tutorial.Message.empty()] {
            if (icon) PointAt(*overlay, *icon, speaks);
        };
        point();
        CameraHelper::ViewChanged.Listen(*overlay, point);
    }
    co_await removed;
    co_await Seconds{FadeOut};
    if (icon) icon->BringToFront(false);
    co_await NoDialogIsOpen();
    co_await AllCoinsHaveLanded();
    co_return true;
}

}  // namespace game
