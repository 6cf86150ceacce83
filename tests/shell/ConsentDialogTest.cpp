/*
 * Shows the consent dialog and the forced update over a bare scene and follows when each of them
 * goes away. The fixture sets up the camera, the dialog library and both registrations before a
 * test asks for a dialog. The tests ask through the helpers, give the animations a second, and
 * then act on whichever dialog is active.
 */
#include "engine/device/Device.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/shell/cameras/CameraSizer.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/messages/ConsentDialog.h"
#include "game/shell/dialogs/messages/ForceUpdateDialog.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct ConsentDialogTest : tests::Player {
    ConsentDialogTest()
    {
        Object& view = Object::Create("Camera");
        view.Add<Camera>();
        view.Add<CameraSizer>();
        DialogLibrary::AddToScene();
        ConsentDialog::Register();
        ForceUpdateDialog::Register();
        Frames();
    }
    // The handler that a test sets refers to a local string of that test and mustn't outlive it.
    ~ConsentDialogTest() override { Device::openUrl = nullptr; }

    template <class T>
    static T* Open()
    {
        // Null when none is open or another kind is active, so it also serves as the check for
        // which dialog is up.
        return dynamic_cast<T*>(DialogManager::Instance().GetActiveDialog());
    }
};

TEST_F(ConsentDialogTest, StaysUntilThePlayerAgrees)
{
    auto& consent = ConsentHelper::Instance();
    consent.ShowConsentPopup();
    // Asking twice must open one dialog: a single Accept leaves none behind.
    consent.ShowConsentPopup();
    Seconds(1);
    ASSERT_TRUE(Open<ConsentDialog>());
    EXPECT_THAT(Open<ConsentDialog>()->PrivacyUrl, testing::EndsWith("/privacy-policy"));
    EXPECT_FALSE(Open<ConsentDialog>()->CanHandleBackButton());
    EXPECT_TRUE(consent.ShouldShowConsentPopup());

    Open<ConsentDialog>()->Accept();
    Seconds(1);
    EXPECT_FALSE(consent.ShouldShowConsentPopup());
    EXPECT_FALSE(DialogManager::Instance().AreThereActiveDialogs());
}

TEST_F(ConsentDialogTest, AnUpdateIsAskedForUntilTheBackendTakesItBack)
{
    std::string opened;
    Device::openUrl = [&](const std::string& url) { opened = url; };
    auto& tools = MorvexNativeTools::Instance();
    // Nothing has been asked for yet, so this must not disturb the message that follows.
    tools.CancelForceUpdateMessage();
    tools.ShowForceUpdateMessage();
    tools.ShowForceUpdateMessage();
    Seconds(1);
    ASSERT_TRUE(Open<ForceUpdateDialog>());
    Open<ForceUpdateDialog>()->OpenStore();
    EXPECT_NE(opened, "");
    tools.CancelForceUpdateMessage();
    Seconds(1);
    EXPECT_FALSE(DialogManager::Instance().AreThereActiveDialogs());

    // Taken back while another dialog covers it: it must not return, nobody could close it.
    tools.ShowForceUpdateMessage();
    Seconds(1);
    ConsentHelper::Instance().ShowConsentPopup();
    Seconds(1);
    tools.CancelForceUpdateMessage();
    Open<ConsentDialog>()->Accept();
    Seconds(1);
    EXPECT_FALSE(DialogManager::Instance().AreThereActiveDialogs());
}

}  // namespace
