/*
 * Plays signing in and out against a simulated server and social network, and checks whose
 * account, progress, coins and dialogs the player ends up with. The fixture starts the game with a
 * level won only on the device. Tests then set up answers or refusals, act, let simulated time
 * pass and compare. An answer stands for later requests of its kind until another one replaces it,
 * and refusals hold until they are erased. Progress, inventory and the current user live in
 * singletons, so what one step changes is what the next step starts from.
 */
#include "engine/files/Texts.h"
#include "engine/scene/SceneManager.h"
#include "game/backend/account/FbConnectAndLinkServices.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/map/dialogs/MessageDialogs.h"
#include "game/shell/StartGame.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "game/social/boards/FacebookLeaderboardDAO.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/invites/InviteFriendsDialog.h"
#include "game/social/network/LoginUtils.h"
#include "game/social/network/RegisterNetwork.h"
#include "game/social/network/SignInDialogs.h"
#include "game/social/strip/HighScoresPanel.h"
#include "tests/FullDisk.h"
#include "tests/backend/PlayedServer.h"
#include "tests/social/PlayedFriends.h"

using namespace game;
using testing::ElementsAre;

namespace {

/// A player who has won something that the server doesn't know yet, in a game whose scenes are empty.
struct SignInTest : tests::PlayedServer {
    tests::PlayedFriends network;
    // A reference to the singleton and no copy, so it tells who is playing after every change of
    // account.
    UserIdHelper& user = UserIdHelper::Instance();

    SignInTest()
    {
        engine::Device::SetScreenSize({720, 1280});
        // The network has to be in place before StartGame, since the game reaches it through the
        // static pointer.
        StartWith([this] {
            RegisterNetwork();
            RegisterMessageDialogs();
            SocialNetwork::Current = &network;
        });
        // Set before StartGame, so that a sync during the start finds an answer. It names level 12
        // while the device gets level 50 in the next line, and by this gap the tests can tell the
        // account's progress from what was won here.
        AnswerFullSync(12);
        LevelHelper::Instance().SaveOrUpdateLevel(50, 100, 1);
        InventoryHelper::Instance().SetInitialValues();
        StartGame();
        // A missing loading screen counts as not ready yet, so this can't end before the screen
        // has existed and gone again.
        RunUntil([] {
            auto* loading = LoadingScreenDisplayer::InstanceOrNull();
            return MorvexSceneManager::CurrentScene() != Scenes::Start && loading && !loading->IsLoadingBeingDiplayed();
        });
        DialogLibrary::AddToScene();
        // What the start has sent and logged is dropped, so that the tests count only what they
        // cause themselves.
        requests.clear();
        TakeErrors();
    }
    // Decides what a full sync brings: 500 coins and one won level. Calling it again replaces the
    // level for later syncs, which is how a test lets the server know something else after a
    // change of account.
    void AnswerFullSync(int level)
    {
        wire::SyncFullResponseMessage progress;
        // The cast comes before the multiplication, so that the milliseconds are computed in 64
        // bits.
        progress.set_servertime(std::int64_t(Start) * 1000);
        progress.mutable_inventory()->set_coins(500);
        progress.add_levelprogress()->set_levelno(level);
        Answer(SYNC_FULL_MSG, progress);
    }
    // Decides which account the next sign in leads to. The token is made from the id, so 2002 gets
    // "token of 2002" and can't be mistaken for the guest, whose token is plain "token". Of the
    // values for newUser, the tests below expect a gift of 100 coins with 1.
    void AnswerConnect(std::int64_t id, int newUser)
    {
        wire::FacebookConnectResponseMessage answer;
        answer.set_newfbuser(newUser);
        answer.mutable_user()->set_userid(id);
        answer.mutable_user()->set_token("token of " + std::to_string(id));
        answer.mutable_user()->set_fbid("me");
        answer.mutable_user()->set_fbtoken("key");
        Answer(FB_CONNECT_MSG, answer);
    }
    // Leaves nothing that has to be sent before a change of account. Without it a refused full
    // sync would already stop the sign in, as the case "progress can't be saved" below shows.
    static void MarkAllSynced()
    {
        LevelHelper::Instance().MarkLevelsSynced(LevelHelper::Instance().GetUnSyncedLevels());
        InventoryHelper::Instance().MarkInventoriesAsSynced();
    }
    // Waits for the end of the sign in, not for its success, and returns the outcome. Tests of
    // failure can therefore use it too, while the others have to assert the result.
    static bool SignIn()
    {
        auto answer = LoginUtils::StartLogin(LoginUtils::FbConnectFromSettings, FacebookDialogRequest::LoginInOk);
        EXPECT_TRUE(RunUntil([&] { return answer.Ended()->IsDone(); }));
        Frames(2);
        return answer.Answer();
    }
    /// Until the player can go on.
    static void Settle()
    {
        EXPECT_TRUE(RunUntil([] { return !LoginUtils::IsBusy() && !MorvexSceneManager::IsInLoading(); }));
    }
    // Gives an empty name when no dialog is open, so one comparison covers both cases.
    static std::string OpenDialog()
    {
        Dialog* open = DialogManager::Instance().GetActiveDialog();
        return open ? open->GetObject().Name() : "";
    }
};

TEST_F(SignInTest, AFirstSignInKeepsTheAccountAndPays)
{
    // The server answers with the guest's own id, so the sign in links his account and doesn't
    // switch to another.
    AnswerConnect(UserId, 1);
    const int coins = InventoryHelper::Instance().CachedCoin();
    EXPECT_TRUE(SignIn());
    // Only the presence of both messages is checked. Others may go out as well, and their order is
    // left open.
    EXPECT_THAT(Kinds(), testing::IsSupersetOf({ElementsAre(SYNC_FULL_MSG), ElementsAre(FB_CONNECT_MSG)}));
    EXPECT_EQ(user.UserId(), UserId);
    EXPECT_EQ(user.FacebookId(), "me");
    // The 500 coins are the server's and the 100 are the gift for the first sign in. The number
    // held before is only printed, to help when this fails.
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), 500 + 100) << "before: " << coins;
    EXPECT_EQ(LoginUtils::LatestEvent, FacebookDialogRequest::LoginInOk);
}

TEST_F(SignInTest, WhoSignsOutGoesOnAsBefore)
{
    AnswerConnect(2002, 2);
    ASSERT_TRUE(SignIn());
    EXPECT_EQ(user.UserId(), 2002);
    // Level 12 is what the server knows of account 2002. The guest's level 50 must not come along.
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 12);
    Settle();
    // From here the server speaks for the guest, so 50 after the sign out shows that his progress
    // was fetched again.
    AnswerFullSync(50);
    LoginUtils::StartLogout();
    ASSERT_TRUE(RunUntil([] { return !LoginUtils::IsBusy(); }));
    EXPECT_EQ(user.UserId(), UserId);
    // The last request must already carry the guest's token, not "token of 2002".
    EXPECT_EQ(requests.back().user().token(), "token");
    EXPECT_FALSE(user.IsConnectedToFb());
    EXPECT_FALSE(BodyOf<wire::SyncFullMessage>(SYNC_FULL_MSG).has_inventory()) << "nothing is no news";
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 50);
    EXPECT_THAT(network.signedOut, ElementsAre("key"));
    EXPECT_EQ(LoginUtils::LatestEvent, FacebookDialogRequest::LogOutOk);
}

TEST_F(SignInTest, TheGuestWaitsForAsLongAsOthersPlay)
{
    AnswerConnect(2002, 2);
    ASSERT_TRUE(SignIn());
    Settle();
    // The session ends without a sign out: the friend list is asked for, the network finds the
    // session expired, and the player is disconnected but still plays as 2002.
    network.isExpired = true;
    FBFriendsManager::Instance().GetOrRequestInvitableFriendList();
    Seconds(1);
    ASSERT_FALSE(user.IsConnectedToFb());
    AnswerConnect(3003, 1);
    ASSERT_TRUE(SignIn());
    Settle();
    LoginUtils::StartLogout();
    Settle();
    // The way back leads past 2002 to the guest. The second sign in must not put 2002 in the place
    // of the guest who is set aside.
    EXPECT_EQ(user.UserId(), UserId);
    EXPECT_EQ(user.Token(), "token");
    // Zero means that nobody is set aside any more.
    EXPECT_EQ(user.OldUserId(), 0);

    // Somebody else is set aside when the guest himself is back without signing out.
    AnswerConnect(2002, 2);
    ASSERT_TRUE(SignIn());
    Settle();
    AnswerConnect(UserId, 0);
    ASSERT_TRUE(SignIn());
    EXPECT_EQ(user.OldUserId(), 0);
}

TEST_F(SignInTest, AnAccountThatCameByLinkingIsSetAsideAndTheGuestWaitsBehindIt)
{
    // Signs in to the accounts one after the other, signs out once and tells who plays then, as id
    // and token. Both are compared, since an id with somebody else's token would be of no use to
    // the server.
    const auto signInAndOut = [&](std::initializer_list<std::int64_t> accounts) {
        for (std::int64_t account : accounts) {
            AnswerConnect(account, 2);
            EXPECT_TRUE(SignIn());
            Settle();
        }
        LoginUtils::StartLogout();
        Settle();
        return std::to_string(user.UserId()) + " " + user.Token();
    };
    AnswerConnect(2002, 2);
    ASSERT_TRUE(SignIn());
    Settle();
    wire::UserMetaData oldPhone;
    oldPhone.set_userid(77);
    oldPhone.set_token("linked");
    // Account 77 comes from another device and not through the social network, so no sign in could
    // bring it back yet. That is why it has to be set aside like a guest.
    FbConnectAndLinkServices::SwitchUser(oldPhone, ComesBy::LinkingDevice);
    EXPECT_EQ(signInAndOut({2002}), "77 linked");
    EXPECT_EQ(signInAndOut({2002, 3003}), "77 linked");
    // Signing in to 77 itself changes its standing: it can be reached by a sign in from now on, so
    // it needn't be set aside, and the sign out leads to the guest who waited behind it.
    EXPECT_EQ(signInAndOut({77, 2002}), "1001 token") << "somebody can sign in to it now";
    EXPECT_EQ(user.OldUserId(), 0);
}

TEST_F(SignInTest, AccountsChangeOnlyWhileAllCanBeStored)
{
    // Each entry starts a trouble that lasts as long as the returned pointer is held. The pointer
    // to void lets one loop handle both types and still run the right destructor.
    const std::function<std::shared_ptr<void>()> troubles[] = {std::make_shared<tests::FullDisk>,
                                                               std::make_shared<tests::NoRoomForSecrets>};
    AnswerConnect(2002, 2);
    for (auto& begin : troubles)
        for (int frames : {0, 2})  // before he asks, or right after
            for (bool signsIn : {true, false}) {
                SCOPED_TRACE(testing::Message() << &begin - troubles << " " << frames << " " << signsIn);
                const auto ask = [&] {
                    if (signsIn) return void(LoginUtils::StartLogin("", FacebookDialogRequest::LoginInOk));
                    LoginUtils::StartLogout();
                };
                const std::int64_t before = user.UserId();
                DialogLibrary::AddToScene();
                requests.clear();
                // With 0 frames the trouble is there before the question. With 2 it starts below,
                // when the change is already under way.
                std::shared_ptr<void> trouble = frames == 0 ? begin() : nullptr;
                ask();
                Frames(frames);
                if (!trouble) trouble = begin();
                Settle();
                Seconds(1);
                trouble.reset();
                EXPECT_EQ(OpenDialog(), signsIn ? "FacebookConnectFailedDialog" : "FacebookLogoutFailedDialog");
                // The lack of room has to be noticed before the server is asked to connect, or the
                // server would know of a change that the device can't keep.
                EXPECT_THAT(Kinds(), testing::Not(testing::Contains(ElementsAre(FB_CONNECT_MSG))));
                ASSERT_EQ(user.UserId(), before);

                // The same request again, now with room. It shows that the failed attempt has left
                // nothing behind that blocks the next.
                ask();
                Settle();
                Seconds(1);
                ASSERT_EQ(user.UserId(), signsIn ? 2002 : UserId) << "as soon as there is room";
            }
    TakeErrors();
}

TEST_F(SignInTest, ProgressIsAskedForUntilItComesAndWhatWasBoughtMeanwhileIsKept)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    AnswerConnect(2002, 2);
    ASSERT_TRUE(SignIn());
    Settle();
    MarkAllSynced();
    AnswerFullSync(50);
    // Both ways of syncing are refused, so the guest is back on his account without its progress
    // having come.
    refusals[SYNC_FULL_MSG] = refusals[SYNC_INVENTORY_MSG] = wire::RESULT_FAIL_GENERIC;
    LoginUtils::StartLogout();
    Settle();
    // Coins, unlimited life and a level are gained while the account's real progress is still
    // unknown. None of it may be lost when the progress arrives.
    inventory.AddItemAmount(InventoryItemType::Coins, 1000, Sync::Soon);
    LifeStatusHelper::Instance().AddUnlimitedLife(1);
    LevelHelper::Instance().SaveOrUpdateLevel(1, 100, 1);
    // Counts the full syncs sent within the next simulated minute. Clearing the list first keeps
    // earlier minutes out of the number.
    const auto questionsInAMinute = [&] {
        requests.clear();
        Seconds(60);
        return std::ranges::count(Kinds(), std::vector<int>{SYNC_FULL_MSG});
    };
    const auto first = questionsInAMinute();
    // Asking goes on, but less often than in the minute before, so the pauses have to grow without
    // ending the attempts.
    EXPECT_THAT(questionsInAMinute(), testing::AllOf(testing::Gt(0), testing::Lt(first)));
    EXPECT_FALSE(BodyOf<wire::SyncFullMessage>(SYNC_FULL_MSG).has_inventory()) << "it is not the account's";

    refusals.erase(SYNC_FULL_MSG);
    // One question is enough once it is answered, and the minute after that has none.
    EXPECT_EQ(questionsInAMinute(), 1);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 50);
    // The server's 500 coins are the base and the 1000 bought meanwhile are added to them. Taking
    // either side alone would give 500 or lose the account's own coins.
    EXPECT_EQ(inventory.CachedCoin(), 500 + 1000);
    // Three simulated minutes have passed since the unlimited life was given, so the limit lies
    // below the full amount.
    EXPECT_GT(LifeStatusHelper::Instance().GetUnlimitedLifeTime(), 3000);
    EXPECT_EQ(questionsInAMinute(), 0);
    TakeErrors();
}

TEST_F(SignInTest, WhatWasBoughtBeforeTheProgressCameIsToldBeforeTheAccountIsLeft)
{
    AnswerConnect(2002, 2);
    refusals[SYNC_FULL_MSG] = wire::RESULT_FAIL_GENERIC;
    // Needed because the full sync is refused already: the sign in may only go on if nothing of
    // the guest's is unsaved.
    MarkAllSynced();
    ASSERT_TRUE(SignIn());
    Settle();
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, 1000, Sync::Soon);
    refusals.clear();
    LoginUtils::StartLogout();
    Settle();
    EXPECT_EQ(user.UserId(), UserId);
    // The guest's own requests after the sign out are removed, so that the body below is one that
    // was sent as 2002.
    std::erase_if(requests, [](auto& request) { return request.user().userid() != 2002; });
    // The sum shows two steps before the account is left: its 500 coins were fetched first, and
    // then the total with the 1000 bought was sent. Sending without fetching would have told the
    // server a wrong number.
    EXPECT_EQ(BodyOf<wire::SyncFullMessage>(SYNC_FULL_MSG).inventory().coins(), 500 + 1000);
    TakeErrors();
}

TEST_F(SignInTest, ANewPersonsAccountBeginsLikeAnyOther)
{
    AnswerConnect(2002, 1);
    refusals[SYNC_FULL_MSG] = wire::RESULT_FAIL_GENERIC;
    MarkAllSynced();
    ASSERT_TRUE(SignIn());
    EXPECT_EQ(user.OldUserId(), UserId);
    // The full sync is refused, so the 500 coins of the server can't be here. A new account has
    // 200 to begin with and gets 100 for the sign in, and nothing comes over from the guest.
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), 200 + 100);
    EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(InventoryItemType::Life), 5);
    TakeErrors();
}

TEST_F(SignInTest, AnAccountThatIsCalledNewMayHaveBeenPlayed)
{
    AnswerConnect(2002, 1);  // once more: its first device never got the answer
    refusals[SYNC_FULL_MSG] = refusals[SYNC_INVENTORY_MSG] = wire::RESULT_FAIL_GENERIC;
    MarkAllSynced();
    ASSERT_TRUE(SignIn());
    Settle();
    InventoryHelper::Instance().AddItemAmount(InventoryItemType::Coins, 1000, Sync::Soon);
    Seconds(10);
    refusals.clear();
    Seconds(60);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 12);
    // The server's 500 coins take the place of the 200 that a new account begins with, while the
    // gift of 100 and the 1000 bought are kept on top. Keeping the 200 as well would give 1800
    // instead of 1600.
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), 500 + 100 + 1000);
    TakeErrors();
}

TEST_F(SignInTest, WhoseProgressDoesNotArriveCanPlayAndIsAskedAboutSoon)
{
    AnswerConnect(2002, 2);
    refusals[SYNC_FULL_MSG] = wire::RESULT_FAIL_GENERIC;
    MarkAllSynced();
    ASSERT_TRUE(SignIn());
    Settle();
    // Without an answer from the server the player still gets lives, so he isn't locked out while
    // he waits.
    EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(InventoryItemType::Life), 5);
    Seconds(5);
    EXPECT_THAT(Kinds(), testing::Contains(ElementsAre(SYNC_INVENTORY_MSG))) << "the server says that it knows better";
    TakeErrors();
}

TEST_F(SignInTest, WhatFailsChangesNothingAndIsTold)
{
    // One way to spoil a sign in, and the dialog that has to tell of it. Most cases share the
    // default dialog and only being offline has its own.
    struct Case {
        const char* what;
        std::function<void()> spoil;
        const char* dialog = "FacebookConnectFailedDialog";
    } cases[] = {
        {"the player changes his mind", [&] { network.result = NetworkResult::Cancelled; }},
        {"progress can't be saved", [&] { refusals[SYNC_FULL_MSG] = wire::RESULT_FAIL_GENERIC; }},
        {"no account", [&] { refusals[FB_CONNECT_MSG] = wire::RESULT_INVALID_FB_CONNECT_SCENARIO; }},
        {"the lives' clock is checked",
         [&] {
             LifeHackHelper::SetFeatureFlagLifeHack(true);
             LifeHackHelper::PingSent();
         }},
        {"offline", [&] { Settings::Set("AdministrationAddress", ""); }, "NoConnectionDialog"},
    };
    // The server now agrees with the device about level 50, so the check of the highest level
    // holds whether or not a sync got through.
    AnswerFullSync(50);
    AnswerConnect(2002, 2);
    const std::string address = Settings::Get("AdministrationAddress", "");
    for (auto& [what, spoil, dialog] : cases) {
        SCOPED_TRACE(what);
        // A score one higher than the last makes something unsaved in every round. Without it the
        // refused sync of the second case would not matter and the sign in would go through.
        LevelHelper::Instance().SaveOrUpdateLevel(50, LevelHelper::Instance().GetLevelEntity(50).Score + 1, 1);
        spoil();
        EXPECT_FALSE(SignIn());
        EXPECT_EQ(OpenDialog(), dialog);
        EXPECT_EQ(user.UserId(), UserId);
        EXPECT_FALSE(user.IsConnectedToFb());
        EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 50);
        DialogManager::Instance().CloseCurrentDialog();
        // Everything that a case may have spoilt is put back, whichever case it was, so that the
        // next fails for its own reason only.
        network.result = NetworkResult::Done;
        refusals.clear();
        Settings::Set("AdministrationAddress", address);
        LifeHackHelper::Reset();
        Seconds(2);
        TakeErrors();
    }
    // None of the failures may leave something behind that prevents a later sign in.
    EXPECT_TRUE(SignIn());
}

TEST_F(SignInTest, AnInvalidTokenEndsTheLinkAndNothingElse)
{
    AnswerConnect(UserId, 0);
    ASSERT_TRUE(SignIn());
    network.friends = {{.Name = "Cher", .Id = "7"}};
    Seconds(1);
    auto known = FBFriendsManager::Instance().GetOrRequestGameFriendList();
    Seconds(1);
    ASSERT_EQ(FacebookLeaderboardDAO::Instance().CountAll(), 1);
    // Forgets the friends already loaded, so that the next question has to go to the network and
    // meets the ended session.
    FBFriendsManager::Instance().Reset();
    network.result = NetworkResult::SignedOut;
    auto unknown = FBFriendsManager::Instance().GetOrRequestGameFriendList();
    Seconds(1);
    // The answer given before the session ended stays valid. Only the later question fails.
    EXPECT_TRUE(known.Answer());
    EXPECT_FALSE(unknown.Answer());
    EXPECT_FALSE(user.IsConnectedToFb());
    EXPECT_EQ(user.UserId(), UserId);
}

TEST_F(SignInTest, InvitationsGoOutFiftyAtATime)
{
    AnswerConnect(UserId, 0);
    ASSERT_TRUE(SignIn());
    Settle();
    for (int i = 0; i < 53; ++i)
        network.strangers.push_back({.Name = "Friend " + std::to_string(i), .Id = std::to_string(i)});
    // The list has 54 entries now but 53 different friends, and the doubled one has the id "0".
    network.strangers.push_back(network.strangers.front());  // told twice
    DialogLibrary::AddToScene();
    auto& dialog = *DialogManager::Instance().ShowDialog<InviteFriendsDialog>(InviteFriendsDialog::Prefab);
    Seconds(1);
    EXPECT_TRUE(dialog.SelectAllCheckImage->IsEnabled());
    // Taking out "0" has to cover both of its entries, which leaves 52 friends: one request with
    // 50 and one with 2.
    dialog.UpdateSelectedList("0", false);
    EXPECT_FALSE(dialog.SelectAllCheckImage->IsEnabled());
    dialog.SendRequest();
    // A second click and a change of the selection while the first request is on its way must not
    // send more invitations.
    dialog.SendRequest();
    dialog.SelectAllClick();
    Seconds(1);
    ASSERT_EQ(network.invited.size(), 2u);
    EXPECT_EQ(network.invited[0].size() + network.invited[1].size(), 52u);
    EXPECT_EQ(network.invited[0].size(), 50u);
    EXPECT_EQ(OpenDialog(), "");
    TakeErrors();  // of pictures that nobody has
}

TEST_F(SignInTest, WhoWantsToInviteFriendsSignsInFirst)
{
    AnswerConnect(UserId, 0);
    AnswerFullSync(50);
    // He has to refuse first, since after a successful sign in the dialog wouldn't ask for one any
    // more.
    for (NetworkResult result : {NetworkResult::Cancelled, NetworkResult::Done}) {
        network.result = result;
        DialogManager::Instance().ShowDialog(InviteFriendsDialog::Prefab);
        Seconds(3);
        EXPECT_EQ(OpenDialog(), result == NetworkResult::Done ? "" : "FacebookConnectFailedDialog");
        EXPECT_EQ(user.IsConnectedToFb(), result == NetworkResult::Done);
        DialogManager::Instance().CloseCurrentDialog();
        Seconds(2);
        EXPECT_EQ(OpenDialog(), "");
    }
    network.strangers = {{.Name = "Ada", .Id = "1"}};
    for (bool knowsFriends : {false, true}) {
        SCOPED_TRACE(knowsFriends);
        Settle();
        DialogLibrary::AddToScene();
        // In the first round the session has expired before the friends are loaded. In the second
        // it expires after that, just before the invitation is sent.
        network.isExpired = !knowsFriends;
        auto& dialog = *DialogManager::Instance().ShowDialog<InviteFriendsDialog>(InviteFriendsDialog::Prefab);
        Seconds(1);
        network.isExpired |= knowsFriends;
        if (knowsFriends) dialog.SendRequest();
        Seconds(3);
        // In both rounds he ends up connected again, but nothing is sent on his behalf without a
        // new click.
        EXPECT_TRUE(user.IsConnectedToFb());
        EXPECT_EQ(OpenDialog(), "");
        EXPECT_TRUE(network.invited.empty());
    }
    TakeErrors();  // of pictures that nobody has
}

TEST_F(SignInTest, FriendsStandBelowALevelsDialogByTheirScores)
{
    AnswerConnect(UserId, 0);
    AnswerFullSync(50);
    ASSERT_TRUE(SignIn());
    Settle();
    LevelHelper::Instance().SaveOrUpdateLevel(50, 700, 1);
    network.friends = {{.Name = "Ada", .Id = "1"}, {.Name = "Bo", .Id = "2"}, {.Name = "Cy", .Id = "3"}};
    wire::GetFriendsScoresResponseMessage told;
    // Cy gets no score here, so he must be missing from the strip although he is a friend.
    for (auto [id, score] : {std::pair("1", 500), {"2", 900}}) {
        told.add_scores()->set_facebookid(id);
        told.mutable_scores()->rbegin()->set_score(score);
    }
    Answer(GET_FRIENDS_SCORES_MSG, told);
    const auto shown = [] {
        std::map<float, std::string> names;  // from the left
        // The pool gives the entries in no promised order, so they are sorted by their place on
        // the screen, using the map's order of keys.
        for (auto& entry : ObjectPool::GetSpawned(HighscoreFriendDisplay::Prefab)) {
            const auto& display = *entry->Get<HighscoreFriendDisplay>();
            names[entry->Position().x] = display.NoText->text + display.NameText->text + display.ScoreText->text;
        }
        std::vector<std::string> sorted;
        for (auto& [x, name] : names)
            sorted.push_back(name);
        return sorted;
    };
    DialogLibrary::AddToScene();
    refusals[GET_FRIENDS_SCORES_MSG] = wire::RESULT_FAIL_GENERIC;
    // The numbers are the requests sent in total after each visit. The first is refused and shows
    // an error, the second asks again and succeeds, and the third uses the scores already there,
    // so the count stays at 2.
    for (int visits : {1, 2, 2}) {
        Dialog& dialog = *DialogManager::Instance().ShowDialog(FacebookLogoutSuccededDialog);
        HighScoresPanel::ShowBelow(dialog, 50, FriendsStrip::Occasion::Prelevel);
        Seconds(2);
        if (refusals.empty())
            EXPECT_THAT(shown(), ElementsAre("1Bo900", "2You!700", "3Ada500"));
        else
            EXPECT_EQ(Find("HighScoresPanel")->Get<HighScoresPanel>()->StateText->text, Texts::Get("Error_Connection"));
        // Only the first visit is refused, and this also switches the check above from the error
        // text to the scores.
        refusals.clear();
        dialog.Close();
        Seconds(1);
        EXPECT_EQ(Find("HighScoresPanel"), nullptr);
        EXPECT_EQ(std::ranges::count(Kinds(), std::vector<int>{GET_FRIENDS_SCORES_MSG}), visits);
    }
    TakeErrors();  // of pictures that nobody has
}

TEST_F(SignInTest, TheStripGrowsWithTheFriendsAndLeavesTheDialogItsRoom)
{
    struct LevelDialog : SimpleDialog {
        // Reserves the strip's space under the dialog. As the strip grows the dialog has to
        // shrink, which the scale below shows.
        float RoomBelow() const override { return HighScoresPanel::Room(); }
    };
    static const Template Level = DialogTemplate<LevelDialog>("Level", [](LevelDialog&, DialogPage& page) {
        page.Group({4, 20});
    });
    AnswerConnect(UserId, 0);
    Dialog& dialog = *DialogManager::Instance().ShowDialog(Level);
    HighScoresPanel::ShowBelow(dialog, 50, FriendsStrip::Occasion::Won);
    Seconds(1);
    auto& strip = *Find("HighScoresPanel")->Get<HighScoresPanel>();
    // Measured before the sign in, as the strip and the dialog are the same objects afterwards and
    // would only give their new sizes.
    const float height = strip.Background->size.y, scale = dialog.GetObject().LocalScale().y;
    strip.ConnectButtonClicked();
    Settle();
    Seconds(1);
    DialogManager::Instance().CloseCurrentDialog();  // which says that he has signed in
    Seconds(2);
    ASSERT_EQ(OpenDialog(), "Level");
    EXPECT_GT(strip.Background->size.y, height);
    EXPECT_LT(dialog.GetObject().LocalScale().y, scale);
    TakeErrors();  // of pictures that nobody has
}

}  // namespace
