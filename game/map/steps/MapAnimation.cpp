#include "game/map/steps/MapAnimation.h"

#include "game/map/icons/MapDisplay.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

Until NoDialogIsOpen()
{
    return {[] { return !DialogManager::Instance().AreThereActiveDialogs(); }};
}

}  // namespace

RoutineFor<bool> UntilClosed(Ref<Dialog> dialog)
{
    if (!dialog) co_return false;
    co_await *dialog;
    co_await NoDialogIsOpen();
    co_return true;
}

RoutineFor<bool> PointAtIcon(Ref<MapDisplay> icon, bool canBeDismissed)
{
    constexpr float BelowIcon = 2.1f, Swing = -0.46f, FadeOut = 0.3f;
    if (!icon || !icon->GetObject().IsActive()) co_return false;
    Ref<MapTutorial> overlay = MapTutorial::Prefab.Instantiate<MapTutorial>();
    overlay->Init("", {});
    overlay->EnableBackgroundButton(canBeDismissed);
    icon->BringToFront(true);
    icon->Clicked.Listen(*overlay, &MapTutorial::OnClick);
    CompletionRef removed = overlay->Ended();
    co_await Seconds{0.5};
    if (overlay) {
        overlay->FadeInBackground();
        overlay->ShowArrow(icon->GetObject().Position() - Vec3{0, BelowIcon}, 0, Swing);
    }
    co_await removed;
    co_await Seconds{FadeOut};
    if (icon) icon->BringToFront(false);
    co_await NoDialogIsOpen();
    co_return true;
}

}  // namespace game
