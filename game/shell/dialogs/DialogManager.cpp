/*
 * Keeps the open dialog in `currentDialog` and the waiting ones in `dialogs`, a stack whose back
 * comes next. `ShowDialog` makes a dialog, scales it and either stacks it or puts the open one
 * aside for it; `PlayIn` lets it appear once the former one is out and its sprites are ready.
 * `CloseDialog` accepts just the open dialog, plays its way out, destroys it and brings back the
 * top of the stack. Steps that wait hold a `Ref` and test it afterwards, since a dialog can be
 * destroyed meanwhile.
 */
#include "game/shell/dialogs/DialogManager.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "game/core/logging/LogManager.h"
#include "game/core/tasks/Task.h"
#include "game/shell/GameLinks.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/images/PicturesAtHand.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

namespace {

Routine WaitForLibrary(std::function<void()> action)
{
    co_await Until{[] { return DialogLibrary::InstanceOrNull() != nullptr; }};
    action();
}

void HideBackground()
{
    if (auto* library = DialogLibrary::InstanceOrNull()) library->HideDialogBackground();
}

/// Null, with an error line, when there is no such dialog.
Dialog* Make(const Template* what, bool readFromPool)
{
    if (!what) {
        LogManager::Error(LogTags::DialogManager, "The dialog to show is missing");
        return nullptr;
    }
    LogManager::Debug(LogTags::DialogManager, "Show Dialog:{0}", what->Name());
    Object& object = readFromPool ? ObjectPool::Spawn(*what) : what->Instantiate();
    object.GetOrAdd<PicturesAtHand>();
    if (Dialog* dialog = object.Get<Dialog>()) return dialog;
    LogManager::Error(LogTags::DialogManager, "{0} is no dialog", what->Name());
    object.Destroy();
    return nullptr;
}

}  // namespace

Dialog* DialogManager::ShowDialog(const Template* what, ShowOptions options)
{
    Dialog* dialog = Make(what, options.readFromPool);
    if (!dialog) return nullptr;
    if (auto* library = DialogLibrary::InstanceOrNull(); library && options.showDarkBackground)
        library->ShowDialogBackground(options.showLighterBackground);
    areThereActiveDialogs = true;
    dialog->DialogCreated();
    ScaleDialog(*dialog);
    if (options.runBeforePlayIn) options.runBeforePlayIn(*dialog);

    Dialog* former = currentDialog.Get();
    if (former && options.showAfterActiveIsClosed) {
        dialog->HideSelf();
        // On top of the stack, so it comes before those that were waiting already.
        dialogs.push_back(dialog);
        return dialog;
    }
    Tween wayOut;
    if (former) {
        // One made in this same frame goes at once; `wayOut` then stays empty and the new dialog
        // has no animation to wait for.
        if (former->FrameCreated == Clock::Frame())
            former->PlayDialogOutFast();
        else
            wayOut = former->PlayDialogOutAnimation();
        dialogs.push_back(former);
    }
    // Set before `PlayIn`, because `PlayInAfter` lets a dialog appear only while it is the current
    // one.
    currentDialog = dialog;
    PlayIn(*dialog, wayOut);
    dialog->SetDialogBounds();
    return dialog;
}

void DialogManager::PlayIn(Dialog& dialog, const Tween& before)
{
    if (!before.IsActive() && Sprites::AreReady(dialog.GetObject())) return Appear(dialog);
    dialog.HideSelf();
    Task(PlayInAfter(before, dialog));
}

Routine DialogManager::PlayInAfter(Tween before, Ref<Dialog> dialog)
{
    co_await before;
    // A dialog that is gone ends the wait too; there is no object left whose sprites could be
    // asked about.
    co_await Until{[dialog] { return !dialog || Sprites::AreReady(dialog->GetObject()); }};
    // During the waits another dialog may have taken its place, or it may have been shown already.
    if (dialog && currentDialog == dialog && !dialog->GetObject().IsActive()) Appear(*dialog);
}

void DialogManager::Appear(Dialog& dialog)
{
    dialog.ShowSelf();
    dialog.PlayDialogInAnimation();
}

void DialogManager::ScaleDialog(Dialog& dialog)
{
    float width = CameraHelper::IsIpad ? dialog.IPadReferenceWidth : dialog.ReferenceWidth;
    // The tighter ratio wins. A view 8 wide and 14 high, with no room taken below, gives a dialog
    // of reference 8 by 16 the scale min(14 / 16, 8 / 8) = 0.875.
    dialog.SetRestScale(
        std::min((CameraHelper::Height - dialog.RoomBelow()) / dialog.ReferenceHeight, CameraHelper::Width / width));
}

void DialogManager::CloseDialog(Dialog* dialog)
{
    GameLinks::BeforeDialogCloses();
    if (!dialog || currentDialog != dialog) {
        LogManager::Warning(LogTags::DialogManager, "Can not close dialog! Not latest dialog.");
        return;
    }
    LogManager::Debug(LogTags::DialogManager, "Close arrived for:{0}", dialog->GetObject().Name());
    KillDialog(*dialog);
}

void DialogManager::CloseCurrentDialog()
{
    if (currentDialog) CloseDialog(currentDialog.Get());
}

void DialogManager::KillDialog(Dialog& dialog)
{
    Tween wayOut = dialog.PlayDialogOutAnimation();
    // Cleared before the way out ends, so a second close is refused, and a dialog shown meanwhile
    // opens at once instead of stacking this one.
    currentDialog = nullptr;
    if (wayOut.IsActive())
        Task(ShowOldDialogAfter(wayOut, dialog));
    else
        ShowOldDialog(dialog);
}

Routine DialogManager::ShowOldDialogAfter(Tween wayOut, Ref<Dialog> closed)
{
    co_await wayOut;
    if (closed) ShowOldDialog(*closed);
}

void DialogManager::ShowOldDialog(Dialog& closed)
{
    // Entries whose dialog was destroyed go first, so that an empty list really means that nobody
    // waits.
    std::erase_if(dialogs, [](const Ref<Dialog>& dialog) { return !dialog; });
    if (!currentDialog) {  // otherwise another was shown on the way out, and needs the backdrop and the input
        if (dialogs.empty()) areThereActiveDialogs = false;
        HideBackground();
    }
    closed.OnDialogClosed();
    closed.GetObject().Destroy();
    // `OnDialogClosed` may have shown another dialog or emptied the stack, so the state is read
    // again here.
    if (currentDialog || !areThereActiveDialogs || dialogs.empty()) return;
    currentDialog = dialogs.back();
    dialogs.pop_back();
    ScaleDialog(*currentDialog);  // the room below it may be another
    currentDialog->SetDialogBounds();
    if (auto* library = DialogLibrary::InstanceOrNull()) library->ShowDialogBackground(false);
    PlayIn(*currentDialog);
}

bool DialogManager::IsInFront(const Object& object) const
{
    const Dialog* own = object.GetInParents<Dialog>();
    // Asked only when no dialog stands above the object. If the dialog it belongs to is gone,
    // `own` stays null and the object counts as part of the screen.
    if (auto* part = own ? nullptr : object.GetInParents<BesideDialog>()) own = part->dialog.Get();
    return own ? currentDialog == own : !areThereActiveDialogs;
}

void DialogManager::ClearWaiting()
{
    // The member is emptied before the first object is destroyed, so code that runs on destruction
    // finds no waiting dialogs.
    for (auto& dialog : std::exchange(dialogs, {}))
        if (dialog) dialog->GetObject().Destroy();
}

std::vector<std::string> DialogManager::Names() const
{
    std::vector<std::string> names;
    if (currentDialog) names.push_back(currentDialog->GetObject().Name());
    for (auto dialog = dialogs.rbegin(); dialog != dialogs.rend(); ++dialog)
        if (*dialog) names.push_back((*dialog)->GetObject().Name());
    return names;
}

void DialogManager::ClearAll(bool force)
{
    ClearWaiting();
    if (currentDialog && (force || currentDialog->ShouldBeClosedOnSceneChange())) {
        HideBackground();
        currentDialog->GetObject().Destroy();
    }
    Reset();
}

void DialogManager::ClearStackWithoutAnimation()
{
    ClearWaiting();
    HideBackground();
    // While a dialog is open the flag stays set; `ShowOldDialog` clears it when that one has
    // closed.
    if (!currentDialog) areThereActiveDialogs = false;
}

void DialogManager::Reset()
{
    currentDialog = nullptr;
    dialogs.clear();
    areThereActiveDialogs = false;
}

void DialogManager::RescaleDialogs()
{
    for (auto& dialog : dialogs)
        if (dialog) ScaleDialog(*dialog);
    if (currentDialog) ScaleDialog(*currentDialog);
}

void DialogManager::WaitDialogLibraryAndTakeAction(std::function<void()> action)
{
    if (DialogLibrary::InstanceOrNull())
        action();
    else
        Task(WaitForLibrary(std::move(action)));
}

}  // namespace game
