/*
 * Gives dialogs their default ways to close, hide, show and scale, with closing left to
 * `DialogManager`.
 */
#include "game/shell/dialogs/Dialog.h"

#include "game/shell/GameLinks.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

void Dialog::OnDialogClosed()
{
    if (ShoudlPlayMapAnimationsOnClose) GameLinks::StartMapAnimations();
}

void Dialog::Close()
{
    DialogManager::Instance().CloseDialog(this);
}

Routine Dialog::CloseInTurn()
{
    // The manager refuses to close a dialog that waits, and it keeps such a one inactive.
    co_await Until{[self = Ref(this)] { return self->GetObject().IsActive(); }};
    Close();
}

void Dialog::HideSelf()
{
    GetObject().SetActive(false);
}

void Dialog::ShowSelf()
{
    GetObject().SetActive(true);
}

void Dialog::SetRestScale(float scale)
{
    GetObject().SetLocalScale(scale);
}

}  // namespace game
