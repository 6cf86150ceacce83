#pragma once
#include "engine/scene/Template.h"
#include "game/map/steps/MapAnimation.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

extern const Template FacebookConnectFailedDialog, FacebookLogoutSuccededDialog, FacebookLogoutFailedDialog;

/// The player is signed in. His coins fly when he has read it.
class FacebookConnectedDialog : public SimpleDialog {
public:
    static const Template Prefab;
    Ref<Object> Reward;

    void DialogCreated() override;
    void OnDialogClosed() override;
};

/// Asks before the player is signed out.
class FacebookLogoutConfirmation : public DefaultDialog {
public:
    static const Template Prefab;
    void LogoutFromFacebook();
};

/// Offers to sign in. The dialog that it has hidden comes back when it closes.
class FacebookNotConnectedDialog : public DefaultDialog {
public:
    static const Template Prefab;
    void ConnectToFacebook();
};

/// Tells on the map how signing in or out went.
class FacebookStatusAnimation : public MapAnimation {
public:
    RoutineFor<bool> Process(bool status, bool shouldWaitForNextProcess) override;
};

}  // namespace game
