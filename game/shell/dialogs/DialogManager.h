#pragma once
#include <functional>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "game/core/Service.h"
#include "game/shell/dialogs/Dialog.h"

namespace game {

/// How a dialog comes up.
struct ShowOptions {
    /// Waits until the one that is open has closed. Of several that wait, the last one asked for comes first.
    bool showAfterActiveIsClosed = false;
    bool showLighterBackground = false;
    bool readFromPool = false;
    std::function<void(Dialog&)> runBeforePlayIn = {};
    bool showDarkBackground = true;
};

/// Shows one dialog at a time; the others wait, the last one first.
class DialogManager : public Service<DialogManager> {
public:
    /// The new dialog, or null when the template is missing. One that is open already makes place and comes back later.
    Dialog* ShowDialog(const Template* dialog, ShowOptions options = {});
    Dialog* ShowDialog(const Template& dialog, ShowOptions options = {})
    {
        return ShowDialog(&dialog, std::move(options));
    }
    template <class T>
    T* ShowDialog(const Template& dialog, ShowOptions options = {})
    {
        return dynamic_cast<T*>(ShowDialog(&dialog, std::move(options)));
    }

    /// Only the open dialog can be closed.
    void CloseDialog(Dialog* dialog);
    void CloseCurrentDialog();
    /// Null when none is open.
    Dialog* GetActiveDialog() const { return currentDialog.Get(); }
    /// Names of the open dialog and then of those that wait, the next one first.
    std::vector<std::string> Names() const;
    /// From the first dialog shown until the last one has gone.
    bool AreThereActiveDialogs() const { return areThereActiveDialogs; }
    /// Nothing newer stands before it: it is a part of the open dialog, or of the screen while there is none.
    bool IsInFront(const Object& object) const;
    /// The open one can't be seen yet.
    bool IsReadingPictures() const { return currentDialog && !currentDialog->GetObject().IsActive(); }

    /// Before a scene goes: all of them, except an open one that outlives scene changes unless `force` is set.
    void ClearAll(bool force = false);
    /// Only those that wait.
    void ClearStackWithoutAnimation();
    /// Forgets all dialogs without touching them.
    void Reset();

    /// After the screen's size has changed.
    void RescaleDialogs();
    static void ScaleDialog(Dialog& dialog);
    /// Now, or as soon as the scene has a dialog library.
    void WaitDialogLibraryAndTakeAction(std::function<void()> action);

    bool InputsBlocked = false;

private:
    void KillDialog(Dialog& dialog);
    void ShowOldDialog(Dialog& closed);
    /// As soon as its pictures are there and what has to go before it has gone.
    void PlayIn(Dialog& dialog, const Tween& before = {});
    void Appear(Dialog& dialog);
    Routine PlayInAfter(Tween before, Ref<Dialog> dialog);
    Routine ShowOldDialogAfter(Tween wayOut, Ref<Dialog> closed);
    void ClearWaiting();

    std::vector<Ref<Dialog>> dialogs;
    Ref<Dialog> currentDialog;
    bool areThereActiveDialogs = false;
};

}  // namespace game
