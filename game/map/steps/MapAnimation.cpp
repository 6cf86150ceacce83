/*
 * Waits and pointers that the steps of the map share. UntilClosed follows a dialog to its end, and
 * PointAtIcon runs a whole tutorial around one icon; both tell whether there was something to
 * show. Icon and overlay can vanish during any wait, so they are held as refs and asked again
 * after it.
 */
#include "game/map/steps/MapAnimation.h"

#include "game/core/player/InventoryHelper.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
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

/// Nothing comes up in front of a reward that still flies to its bar. What the bar has awaited before is told of by a
/// later step.
Until CoinsHaveLanded(int awaitedBefore)
{
    return {[=] { return InventoryHelper::Instance().DelayedCoins <= awaitedBefore; }};
}

void PointAt(MapTutorial& overlay, const MapDisplay& icon, bool speaks)
{
    constexpr float FromIcon = 1.7f, MessageFromIcon = 4.6f, Swing = -0.46f;
    const Vec3 place = icon.GetObject().Position();
    // For an icon at y 2 the arrow stands at 0.3 and the message at -2.6; for one at -2 they stand
    // at -0.3 and 2.6.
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
    constexpr float FadeOut = 0.3f, Seen = 0.8f;
    Ref<MapDisplay> icon = tutorial.Icon;
    if (!icon || !icon->GetObject().IsActive()) co_return false;
    // Taken before the tap. With 20 coins on their way now and 30 more from the tap, the wait at
    // the end is over once 20 are left.
    const int awaitedCoins = InventoryHelper::Instance().DelayedCoins;
    MapManager::Instance().CurrentContainerManager->ShowMap();
    Ref<MapTutorial> overlay = MapTutorial::Prefab.Instantiate<MapTutorial>();
    overlay->Init(tutorial.Message, {});
    overlay->EnableBackgroundButton(false);
    icon->Clicked.Listen(*overlay, &MapTutorial::OnClick);
    // Can still be asked when the overlay itself is gone, which the wait below relies on.
    CompletionRef removed = overlay->Ended();
    co_await MapTutorial::UntilReady(overlay);
    // In front but not yet open to taps, while what is to be watched first still runs.
    if (icon) icon->BringToFront(true, true);
    if (overlay) overlay->FadeInBackground();
    if (tutorial.First.IsRunning()) {
        co_await tutorial.First;
        co_await Seconds{0.3};
    }
    if (overlay && icon) {
        icon->BringToFront(true);
        auto point = [overlay, icon, removed, speaks = !tutorial.Message.empty()] {
            if (icon && !removed->IsDone()) PointAt(*overlay, *icon, speaks);
        };
        point();
        // The icon's place on the screen changes with the view and with the arrangement of the
        // icons, so arrow and message are placed anew each time.
        CameraHelper::ViewChanged.Listen(*overlay, point);
        if (icon->Controller) icon->Controller->Arranged.Listen(*overlay, point);
        // A tap beside the icon counts only after 0.8 seconds, so that an early one doesn't end
        // the tutorial unseen.
        if (tutorial.CanBeDismissed)
            Tween::After(Seen, [overlay] { overlay->EnableBackgroundButton(true); }, overlay.Get());
    }
    co_await Until{[removed, icon] { return removed->IsDone() || !icon || !icon->GetObject().IsActive(); }};
    if (overlay) overlay->Remove(false);
    if (icon) icon->BringToFront(true, true);  // a second tap doesn't open it again
    // The icon stays in front until the darkness has faded, else it would drop behind it for a
    // moment.
    co_await Seconds{FadeOut};
    if (icon) icon->BringToFront(false);
    co_await NoDialogIsOpen();
    co_await CoinsHaveLanded(awaitedCoins);
    co_return true;
}

}  // namespace game
