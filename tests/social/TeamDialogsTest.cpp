/*
 * Drives the dialogs for names and teams on the map, with a played server whose answers are
 * functions stored by command. Tests open a dialog, click it by calling its methods, let simulated
 * time pass and then check the open dialog, the message on the map and the team that the game
 * believes in. Replacing an entry in the answers changes how the server reacts, erasing it leaves
 * the request without an answer, and cutting the line makes the game connect anew. What the server
 * knows of the player is held apart from that, so tests can make the two disagree.
 */
#include "engine/files/Texts.h"
#include "engine/scene/SceneManager.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/core/stores/Stored.h"
#include "game/map/MapManager.h"
#include "game/map/MapScene.h"
#include "game/map/hud/FadingAndFloatingText.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/dialogs/ChangeTeamDialog.h"
#include "game/social/dialogs/KickUserDialog.h"
#include "game/social/dialogs/LeaveTeamDialog.h"
#include "game/social/dialogs/TeamEditDialog.h"
#include "game/social/dialogs/TeamInfoJoinDialog.h"
#include "game/social/names/ChangeNameDialog.h"
#include "game/social/names/NicknameDialog.h"
#include "tests/social/PlayedChat.h"

using namespace game;

namespace {

/// On the map.
struct TeamDialogsTest : tests::PlayedChat {
    TeamDialogsTest()
    {
        Device::SetScreenSize({720, 1280});
        // Set before the start, so that a question about consent doesn't take the place of the
        // dialogs under test.
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(RegisterMap);
        SceneManager::Load("NewMapScene");
        Frames(8);
    }

    static Dialog* Open() { return DialogManager::Instance().GetActiveDialog(); }
    template <class T>
    static T& Opened()
    {
        // Gives the dialog time to open. The cast to a reference throws when another type of
        // dialog is on top, so the test fails here and not at some later check.
        Seconds(1);
        return dynamic_cast<T&>(*Open());
    }
    static std::string Said()
    {
        auto& message = *MapManager::Instance().ErrorMessage;
        // An inactive message may still hold its old text, so only an active one counts as said.
        return message.GetObject().IsActive() ? message.TextItSelf->text : "";
    }
    void Lead()
    {
        // The answer has to be there before StartInTeam, which joins with it. The player is the
        // manager, as the dialogs for kicking and editing need, and the id comes from the request,
        // so the same answer serves for any team.
        answers[Commands::RequestJoinTeam] = [](const Json& arguments) {
            Json team = TeamOf(arguments[0], {Member(UserId, "Mira", 31), Member(2, "Oma")});
            team["manager"] = UserId;
            return Joined(team);
        };
        StartInTeam();
    }
};

TEST_F(TeamDialogsTest, ANameIsChangedOnceThePlayerHasSaidYes)
{
    Start();
    DialogManager::Instance().ShowDialog(ChangeNameDialog::Prefab);
    const Ref<ChangeNameDialog> dialog = Opened<ChangeNameDialog>();
    auto timesSent = [this] {
        return std::ranges::count_if(Kinds(),
                                     [](auto& kinds) { return kinds == std::vector<int>{CHANGE_NICKNAME_MSG}; });
    };
    // Entered twice, with another dialog on top before each time. The name must end as "Nova" and
    // not as "NovaNova", and coming back must not count as a yes.
    for (int entered = 0; entered < 2; ++entered) {
        DialogManager::Instance().ShowDialog(DialogLibrary::SettingsDialog);
        Seconds(1);
        DialogManager::Instance().CloseCurrentDialog();  // and the other one comes back
        Seconds(1);
        dialog->NickInputField->Type("Nova\n");
        Seconds(1);
    }
    EXPECT_EQ(dialog->DescriptionText->text, Texts::Get("ChangeNameOnce"));
    // The name has been entered, but so far the dialog only asks whether he is sure.
    EXPECT_EQ(timesSent(), 0);
    dialog->PostNick();
    Seconds(1);
    EXPECT_EQ(timesSent(), 1);
    EXPECT_EQ(UserIdHelper::Instance().NickName(), "Nova");
}

TEST_F(TeamDialogsTest, TellsWhyATeamCannotBeJoined)
{
    struct Case {
        const char* Said;
        int OwnTeam, Members, Level;
        bool IsClosed;
    };
    // The first rows break several conditions at once and so fix which reason is told first. A
    // full team is told before its level, the player's own team before its level, and the level
    // before the team being closed. Level 32 is too high for the player and 31 is not. The last
    // row differs from the one above only in being open, and leads to the dialog for changing
    // teams.
    const Case cases[] = {
        {"Error_TeamFull", 7, 50, 99, true}, {"Error_SameTeam", 9, 49, 99, true},
        {"Error_LowLevel", 0, 49, 32, true}, {"Error_AlreadyInTeam", 7, 49, 31, true},
        {nullptr, 7, 49, 31, false},
    };
    Start();
    for (const Case& each : cases) {
        SCOPED_TRACE(each.Said ? each.Said : "can change");
        // The team asked about has the id 9, so an own team of 9 is the same one and 0 means that
        // he has none.
        UserIdHelper::Instance().UpdateUserTeam(each.OwnTeam, "Own", 3);
        TeamInfoJoinDialog::Reply team;
        team.mutable_teaminfo()->set_id(9);
        team.mutable_teaminfo()->set_count(each.Members);
        team.mutable_teaminfo()->set_level(each.Level);
        team.mutable_teaminfo()->set_isclosed(each.IsClosed);
        TeamInfoJoinDialog::ShowTeamInfoFromParent(9, {}, team);
        Opened<TeamInfoJoinDialog>().OnJoinClick();
        Frames(2);
        if (each.Said) {
            EXPECT_EQ(Said(), Texts::Get(each.Said));
            EXPECT_TRUE(dynamic_cast<TeamInfoJoinDialog*>(Open()));
        } else {
            Opened<ChangeTeamDialog>();
        }
        // A dialog left open would be taken for the result of the next row.
        DialogManager::Instance().ClearAll(true);
    }
}

TEST_F(TeamDialogsTest, WhatFailsCanBeTriedAgain)
{
    Lead();
    answers[Commands::RequestKickUser] = [](const Json&) { return Refusal(1); };
    KickUserDialog::Ask(2, "Oma");
    auto& kick = Opened<KickUserDialog>();
    kick.OnYesClick();
    // While the answer is awaited, neither the back button nor the cross may close the dialog, or
    // the refusal would have nowhere to bring the buttons back.
    EXPECT_FALSE(kick.CanHandleBackButton());
    EXPECT_FALSE(kick.GetObject().FindChild("Close")->Get<SpriteButton>()->CanBeClicked);
    Seconds(0.5);
    EXPECT_TRUE(kick.Buttons->IsActive());
    answers[Commands::RequestKickUser] = [](const Json&) { return Json::array({nullptr, Member(2, "Oma")}); };
    kick.OnYesClick();
    // The second click comes before the answer and must not send anything. Together with the
    // refused attempt that makes two requests, not three.
    kick.OnYesClick();
    Seconds(1);
    EXPECT_FALSE(Open());
    EXPECT_EQ(CountOf(Commands::RequestKickUser), 2);
    EXPECT_EQ(Social().JoinedTeam()->Members.size(), 1u);

    answers[Commands::RequestTeamEdit] = [](const Json&) { return Refusal(1); };
    DialogManager::Instance().ShowDialog(TeamEditDialog::Prefab);
    auto& edit = Opened<TeamEditDialog>();
    edit.DescriptionInput->text = "Bees only ";
    edit.OnSaveClick();
    Seconds(0.5);
    // The description changes only when the server has agreed, so a refusal leaves the old one.
    EXPECT_EQ(Social().JoinedTeam()->Desc, "");
    answers[Commands::RequestTeamEdit] = [](const Json&) { return Json::array({nullptr, 7}); };
    edit.OnSaveClick();
    Seconds(1);
    EXPECT_FALSE(Open());
    // The space at the end of what was typed is gone.
    EXPECT_EQ(Social().JoinedTeam()->Desc, "Bees only");

    DialogManager::Instance().ShowDialog(TeamEditDialog::Prefab);
    auto& offline = Opened<TeamEditDialog>();
    Seconds(5);  // what was said before is gone
    // The text checked below could otherwise come from an earlier failure.
    ASSERT_EQ(Said(), "");
    Cut();
    Frames(3);
    offline.OnSaveClick();
    Frames(2);
    EXPECT_EQ(Said(), Texts::Get("Error_TryAgain"));
    EXPECT_TRUE(Open());
    TakeErrors();
}

TEST_F(TeamDialogsTest, TheNicknamesFieldTakesTheKeyboardBack)
{
    // Stays open until the test answers it, so the time in which the name is on its way can be
    // looked at.
    Question<NicknameDialog::Verdict> verdict;
    NicknameDialog::Ask(EventSender::StarTournament, [&](const std::string&) { return verdict; }, [] {});
    auto& dialog = Opened<NicknameDialog>();
    TextInput& field = *dialog.NickInputField;
    EXPECT_TRUE(field.HasFocus());
    field.Type("Mi\n");  // too short
    EXPECT_FALSE(field.HasFocus());
    Frames(2);
    EXPECT_TRUE(field.HasFocus());
    // Typing goes on after what is already there: "Mi" and "ra" make "Mira", which is long enough
    // to be sent.
    field.Type("ra\n");
    Frames(2);
    EXPECT_FALSE(field.HasFocus()) << "it is on its way";
    // A refused name has to be changed, so the field must be ready for typing without a tap.
    verdict.Answerer()(NicknameDialog::Verdict::Refused);
    Frames(3);
    EXPECT_TRUE(field.HasFocus());
}

/// Others act while the player still thinks about it.
TEST_F(TeamDialogsTest, GoesWhenThereIsNothingToAskAnyMore)
{
    Lead();
    KickUserDialog::Ask(2, "Oma");
    Opened<KickUserDialog>();
    // The player has lost the right to kick, so the question has to go by itself.
    Social().CurrentSession()->SetManager(2);
    Seconds(1);
    EXPECT_FALSE(Open());

    DialogManager::Instance().ShowDialog(LeaveTeamDialog::Prefab);
    Opened<LeaveTeamDialog>();
    // The server tells that he is out of the team. There is nothing left to leave, and the message
    // says why the dialog has gone.
    Say(Commands::DoBeKicked, {{{"id", UserId}, {"nick", "Mira"}, {"teamId", 0}}});
    Seconds(1);
    EXPECT_FALSE(Open());
    EXPECT_EQ(Said(), Texts::Get("RemovedFromTeam"));
}

/// He has joined the new team, and only the answer was lost.
TEST_F(TeamDialogsTest, AChangeThatWasDoneIsNotOfferedAgain)
{
    Lead();
    Seconds(5);  // long after the start
    wire::TeamInfo team;
    team.set_id(9);
    ChangeTeamDialog::Ask(team, {});
    auto& change = Opened<ChangeTeamDialog>();
    // Kept aside to be put back later. Without an answer for joining, the click below waits for
    // one that never comes.
    const auto usual = answers[Commands::RequestJoinTeam];
    answers.erase(Commands::RequestJoinTeam);
    change.OnYesClick();
    Seconds(0.5);
    // The server counts him in team 9 already, so after the line is cut the new login is the only
    // way for the game to learn it.
    user["teamId"] = 9;
    answers[Commands::RequestJoinTeam] = usual;
    Cut();
    Seconds(10);
    EXPECT_EQ(Social().JoinedTeam()->Id, 9);
    EXPECT_FALSE(Open());
}

TEST_F(TeamDialogsTest, WhoIsTakenByNeitherTeamReadsWhatTheNewOneSaid)
{
    Lead();
    const auto usual = answers;
    for (int old : {1, int(SocialError::TeamClosed), int(SocialError::TeamFull)}) {
        SCOPED_TRACE(old);
        answers = usual;
        StartInTeam();
        Seconds(6);  // what was said before is gone
        // The new team always rejects him and the old one gives the reason of this round when he
        // tries to return. Capturing by value keeps that reason in the stored function.
        answers[Commands::RequestJoinTeam] = [=](const Json& arguments) {
            return Refusal(arguments[0] == 9 ? int(SocialError::Rejected) : old);
        };
        Social().ChangeTeam(9, {});
        Seconds(1);
        // He asked for the new team, so its reason is shown and the old team's must not replace
        // it.
        EXPECT_EQ(Said(), Texts::Get("Error_Rejected"));
    }
    TakeErrors();
}

/// The line breaks on the way to another one.
TEST_F(TeamDialogsTest, WhoDoesntTryAgainIsTakenBackByHisTeam)
{
    Lead();
    const auto usual = answers;
    struct Case {
        const char* what;
        /// What is never answered.
        const char* lost;
        bool isSentElsewhere = false;
        int tries = 1;
    };
    const Case cases[] = {
        {"he was let go, but hasn't heard of it", Commands::RequestLeaveTeam},
        {"there a login has found him in his team", Commands::RequestLeaveTeam, true},
        {"he has tried twice", Commands::RequestJoinTeam, false, 2},
    };
    for (const Case& each : cases) {
        SCOPED_TRACE(each.what);
        StartInTeam();
        Seconds(5);  // what was said before is gone
        wire::TeamInfo team;
        team.set_id(9);
        ChangeTeamDialog::Ask(team, {});
        auto& change = Opened<ChangeTeamDialog>();
        if (each.isSentElsewhere)
            answers[each.lost] = [](auto&) { return Refusal(SocialError::OtherHost, {{"host", "127.0.0.1:2"}}); };
        else
            answers.erase(each.lost);
        change.OnYesClick();
        // The number of addresses is taken when the lambda is made, so the wait ends with the
        // first new connection. Only then is the answer removed, and the other host stays silent
        // about the same request.
        if (each.isSentElsewhere)
            ASSERT_TRUE(RunUntil([&, before = addresses.size()] { return addresses.size() > before; }));
        answers.erase(each.lost);
        Seconds(2);
        // By now the server has him in no team and can't be reached either. The dialog has to give
        // its buttons back, so that he can try again or give up.
        user["teamId"] = 0;
        isThere = false;
        Cut();
        Seconds(12);
        EXPECT_TRUE(change.Buttons->IsActive());
        for (int more = 1; more < each.tries; ++more) {
            change.OnYesClick();
            Seconds(1);
        }
        // Closing means that he gives up on the new team. Once the server is back, the game has to
        // join his old team, 7, without being asked.
        change.Close();
        answers = usual;
        isThere = true;
        Seconds(30);
        EXPECT_EQ(UserIdHelper::Instance().TeamId(), 7);
    }
    TakeErrors();
}

TEST_F(TeamDialogsTest, WhoDoesntChangeAndLeavesLaterStaysOut)
{
    // Written before the start, so the game finds it as it would on a real device. Team 5 is none
    // of the teams used here, so returning there could come only from this entry.
    Stored<std::int64_t>("TeamChangesFrom") = 5;  // an older build has left it there when he had arrived
    StartInTeam();
    wire::TeamInfo team;
    team.set_id(9);
    ChangeTeamDialog::Ask(team, {});
    Opened<ChangeTeamDialog>().Close();
    // He leaves of his own will after closing the dialog, so neither the stored team nor team 7
    // may take him back at the next start.
    Social().RequestLeaveTeam();
    Seconds(1);
    user["teamId"] = 0;
    Start();
    EXPECT_EQ(UserIdHelper::Instance().TeamId(), 0);
}

}  // namespace
