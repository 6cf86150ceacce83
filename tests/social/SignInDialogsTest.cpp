/*
 * Starts the game as a guest and follows the dialog that offers to connect to the social network.
 * The fixture brings the game past its loading screen and opens a first dialog, over which the
 * tests show the one in question. Closing it, connecting and failing to connect are told apart by
 * the login state and by the dialogs that are left.
 */
#include "game/map/dialogs/MessageDialogs.h"
#include "game/shell/StartGame.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/social/network/LoginUtils.h"
#include "game/social/network/RegisterNetwork.h"
#include "game/social/network/SignInDialogs.h"
#include "tests/backend/PlayedServer.h"
#include "tests/social/PlayedFriends.h"

using namespace game;
using testing::ElementsAre;

namespace {

/// A guest in a game whose scenes are empty, with a dialog open.
struct NotConnectedDialogTest : tests::PlayedServer {
    tests::PlayedFriends network;
    DialogManager& dialogs = DialogManager::Instance();

    NotConnectedDialogTest()
    {
        engine::Device::SetScreenSize({720, 1280});
        StartWith([this] {
            RegisterNetwork();
            RegisterMessageDialogs();
            // Current is set last, so that the played network is in use whatever the registering
            // has set up.
            SocialNetwork::Current = &network;
        });
        StartGame();
        RunUntil([] {
            auto* loading = LoadingScreenDisplayer::InstanceOrNull();
            // A loading screen that doesn't exist yet counts as not ready; otherwise the wait
            // could end before loading has begun.
            return MorvexSceneManager::CurrentScene() != Scenes::Start && loading && !loading->IsLoadingBeingDiplayed();
        });
        DialogLibrary::AddToScene();
        TakeErrors();
        dialogs.ShowDialog(DialogLibrary::MoreLevelsDialog);
    }
    FacebookNotConnectedDialog& Show()
    {
        auto& dialog = *dialogs.ShowDialog<FacebookNotConnectedDialog>(FacebookNotConnectedDialog::Prefab);
        Seconds(1);
        return dialog;
    }
    static void Settle()
    {
        // A login can be followed by the loading of a scene, so both have to be over. The second
        // after that gives dialogs time to open or close.
        EXPECT_TRUE(RunUntil([] { return !LoginUtils::IsBusy() && !MorvexSceneManager::IsInLoading(); }));
        Seconds(1);
    }
};

TEST_F(NotConnectedDialogTest, SignsInOnlyByItsButton)
{
    wire::FacebookConnectResponseMessage answer;
    answer.mutable_user()->set_userid(UserId);
    answer.mutable_user()->set_token("token");
    // The id and token are those that PlayedFriends gives on signing in.
    answer.mutable_user()->set_fbid("me");
    answer.mutable_user()->set_fbtoken("key");
    Answer(FB_CONNECT_MSG, answer);
    wire::SyncFullResponseMessage progress;
    // The time goes out in milliseconds. It is widened to 64 bits before the multiplication,
    // because the product wouldn't fit into 32.
    progress.set_servertime(std::int64_t(Start) * 1000);
    progress.mutable_inventory()->set_coins(500);
    Answer(SYNC_FULL_MSG, progress);

    // Both server answers are ready by now, so a login that closing started by mistake would
    // succeed and be noticed.
    Show().Close();
    Settle();
    EXPECT_FALSE(UserIdHelper::Instance().IsConnectedToFb());
    EXPECT_THAT(dialogs.Names(), ElementsAre("MoreLevelsDialog"));
    EXPECT_TRUE(dialogs.GetActiveDialog()->GetObject().IsActive());

    Show().ConnectToFacebook();
    Settle();
    EXPECT_TRUE(UserIdHelper::Instance().IsConnectedToFb());
    EXPECT_EQ(LoginUtils::LatestEvent, FacebookDialogRequest::LoginInOk);
}

TEST_F(NotConnectedDialogTest, AFailureIsToldInPlaceOfTheDialogBefore)
{
    // The network itself refuses, so no answer of the game's server is prepared. The failure takes
    // the place of the dialog that asked, and the first dialog stays beneath it.
    network.result = NetworkResult::Failed;
    Show().ConnectToFacebook();
    Settle();
    EXPECT_THAT(dialogs.Names(), ElementsAre("FacebookConnectFailedDialog", "MoreLevelsDialog"));
    EXPECT_TRUE(dialogs.GetActiveDialog()->GetObject().IsActive());
}

}  // namespace
