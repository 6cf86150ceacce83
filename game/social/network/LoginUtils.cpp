/*
 * Runs signing in and signing out as one background task at a time, behind a loading screen. Both
 * save the progress first, change the user, and then either load the map anew or, after some
 * sign-ins, show a dialog in the present scene. What the map has to tell is left in LatestEvent,
 * and the coins of a first connection in Reward. Answers from the network pass through Accept,
 * which can also end the connection without touching account or progress.
 */
#include "game/social/network/LoginUtils.h"

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/backend/progress/AccountProgress.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/tasks/Task.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/friends/FBImagesManager.h"
#include "game/social/network/ConnectToFacebookCommand.h"
#include "game/social/network/SignInDialogs.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::FacebookHelper> Tell;

// Holds the task of either kind. Both starters refuse while it runs, so a sign-in and a sign-out
// can't overlap.
PerStart<Task> running;

/// The account before it changes, for statistics.
struct Before {
    // The fields are read when the struct is constructed, so it has to be made before the user is
    // switched. With a league stage above 0, league level 7 is kept as -7; otherwise a highest won
    // level of 41 is kept as 42.
    std::int64_t UserId = UserIdHelper::Instance().UserId();
    /// The next level, or the league's as a negative number.
    int Level = PlayerLink::championsLeague().Stage > 0 ? -PlayerLink::championsLeague().Level
                                                        : LevelHelper::Instance().GetHighestLevelUserWon() + 1;
};

/// Says why accounts can't change now.
bool CanChangeAccounts(const Template& failed)
{
    DialogManager& dialogs = DialogManager::Instance();
    if (!NetworkHelper::IsThereConnection()) {
        dialogs.ShowDialog(DialogLibrary::NoConnectionDialog);
        return false;
    }
    // Checked after the connection, since the ping sent here needs one.
    if (LifeHackHelper::WaitHackCheck()) {
        dialogs.ShowDialog(failed);
        BackendLink::sendPing();
        return false;
    }
    if (!UserIdHelper::CanStoreAccount()) {
        dialogs.ShowDialog(failed);
        return false;
    }
    return true;
}

/// Nobody sees how the player's things change.
Routine CoverScreen()
{
    co_await LoadingScreenDisplayer::Instance().GetShowLoadingEnumerator(LoadingType::FacebookLoading, {}, "");
}

void EndLoading(const Template& dialog)
{
    LoadingScreenDisplayer::Instance().StartFadeOut({}, true);
    DialogManager::Instance().ShowDialog(dialog);
}

}  // namespace

bool LoginUtils::IsBusy()
{
    return running.Running();
}

// Being busy is asked first, so a running task brings up no further dialog. A refused start is
// answered with false at once; otherwise the answer comes when LogIn ends.
Question<bool> LoginUtils::StartLogin(const std::string& referrer, FacebookDialogRequest then)
{
    Question<bool> question;
    if (!IsBusy() && CanChangeAccounts(FacebookConnectFailedDialog))
        running = Task(LogIn(referrer, then, question.Answerer()), true, LifeTime::App);
    else
        question.Answerer()(false);
    return question;
}

// The referrer is taken by value, because the routine goes on after the caller's reference may
// have gone.
Routine LoginUtils::LogIn(std::string referrer, FacebookDialogRequest then, std::function<void(bool)> answer)
{
    co_await CoverScreen();
    const bool connected = co_await Connect(std::move(referrer), then);
    // After a failure nothing else takes the loading screen away. After a success Connect has
    // already ended it or begun to load the map.
    if (!connected) EndLoading(FacebookConnectFailedDialog);
    answer(connected);
}

RoutineFor<bool> LoginUtils::Connect(std::string referrer, FacebookDialogRequest then)
{
    Tell("Facebook Login Started");
    const NetworkAnswer<NetworkAccess> signedIn = co_await SocialNetwork::Current->SignIn();
    if (signedIn.Result != NetworkResult::Done) co_return false;
    // Has to come before the server is asked, as the command's answer switches the user.
    const Before before;
    SocialConnection connection;
    // When the progress can't be saved, the server isn't asked. The connection then keeps its
    // defaults, and the attempt counts as failed below.
    if (co_await AccountProgress::Save())
        connection = co_await AskServer(ConnectToFacebookCommand(signedIn.Value.Token));
    Tell("Facebook attempt resulted: {0} (Sync: {1})", connection.Succeeded, connection.UserChanged);
    if (!connection.Succeeded) {
        // The network has let the player in but the game has not, so the fresh token is given up
        // again.
        SocialNetwork::Current->SignOut(signedIn.Value.Token);
        co_return false;
    }
    if (connection.UserChanged) co_await AskServer(SyncFullCommand());
    // Set before a dialog is shown, because FacebookConnectedDialog reads the amount when it is
    // created.
    if (connection.IsNewFBLogin) Reward = CoinsOnTheWay(ConnectToFacebookCommand::FacebookConnectReward);
    EventSender::SendFacebookConnectEvent(before.Level, before.UserId, referrer);
    // Staying in the scene is possible only for the same user. After a switch the map is loaded
    // even if NoSceneLoad was asked for, as the scene was built from the former user's progress.
    if (then == FacebookDialogRequest::NoSceneLoad && !connection.UserChanged) {
        EndLoading(FacebookConnectedDialog::Prefab);
    } else {
        LatestEvent = FacebookDialogRequest::LoginInOk;
        MorvexSceneManager::Load(Scenes::Map);
    }
    co_return true;
}

void LoginUtils::StartLogout()
{
    if (!IsBusy() && CanChangeAccounts(FacebookLogoutFailedDialog)) running = Task(LogOut(), true, LifeTime::App);
}

Routine LoginUtils::LogOut()
{
    co_await CoverScreen();
    const Before before;
    UserIdHelper& user = UserIdHelper::Instance();
    // Copied now, because LoadOldUser puts another user in place and the event at the end is about
    // the one who leaves.
    const std::string person = user.FacebookId();
    // Whether an account can be stored is asked again, since covering the screen and saving take
    // time in which that may have changed.
    if (!co_await AccountProgress::Save() || !UserIdHelper::CanStoreAccount())
        co_return EndLoading(FacebookLogoutFailedDialog);

    // The token is read here, before the old user is loaded.
    SocialNetwork::Current->SignOut(user.FacebookToken());
    // The reset, the return of the old user and the call to Await share one transaction, so that
    // the stored data doesn't end up with half of the change.
    Transaction change;
    ResetManager::ResetAll();
    user.LoadOldUser();
    AccountProgress::Await();
    change.Commit();
    PlayerLink::setPushTag(Constants::PushFBTag, "");
    PlayerLink::userChanged(true);
    co_await AskServer(SyncFullCommand());

    FBImagesManager::Instance().ForgetPictures();
    EventSender::SendFacebookDisconnectEvent(before.Level, person, before.UserId);
    LatestEvent = FacebookDialogRequest::LogOutOk;
    MorvexSceneManager::Load(Scenes::Map);
}

bool LoginUtils::Accept(NetworkResult result, const std::string& token)
{
    // Compared first: a late answer to a former token is dropped, and even a SignedOut in it can't
    // disconnect the one who plays now.
    if (token != UserIdHelper::Instance().FacebookToken()) return false;
    if (result == NetworkResult::SignedOut) SoftLogout();
    return result == NetworkResult::Done;
}

void LoginUtils::SoftLogout()
{
    LogManager::Warning(LogTags::FacebookHelper, "Facebook id invalidated. Do soft logout");
    UserIdHelper& user = UserIdHelper::Instance();
    // Only the three fields of the network are emptied and written. The user's id stays, so he
    // plays on with the same account.
    user.SetFacebookId("");
    user.SetFacebookToken("");
    user.SetFacebookName("");
    user.WriteToDb();
    FBFriendsManager::Instance().Reset();
}

}  // namespace game
