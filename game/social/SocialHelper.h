#pragma once
#include <cstdint>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "engine/core/Signal.h"
#include "game/core/Hold.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/social/actions/CreateTeamAction.h"
#include "game/social/actions/JoinTeamAction.h"
#include "game/social/chat/TeamChat.h"
#include "game/social/connection/SocialSession.h"
#include "game/social/names/NicknameDialog.h"

namespace game {

enum class SocialState {
    NotJoinedToAnyTeam = 0,
    JoinedToTeam = 1,
    /// The player has to win more levels first.
    TooEarly = 2,
    NoConnection = 3,
    Loading = 4,
    /// For a moment: the page stays as it is.
    ChangingHost = 5,
    Maintenance = 6
};
const char* NameOf(SocialState state);

/// Teams and chat, as the map's screens see them: what there is, what has changed, and all that a player can ask of the
/// team's server. It needs no screen. One for each map scene, there before the first frame.
///
/// Whatever is asked ends once: with an answer, a refusal, a lost connection, or a player who gives up. The player has
/// been told then why it failed. A screen awaits that, and goes on as it was before:
///
///     Routine TeamInfoDialog::Leave()
///     {
///         auto locked = DialogManager::Instance().BlockInput();
///         if (co_await SocialHelper::Instance().RequestLeaveTeam()) co_return Close();
///         LeaveButton->EnableButton();
///     }
class SocialHelper : public SceneSingleton<SocialHelper> {
public:
    /// Won levels from which on there are teams.
    static constexpr int FirstLevel = 20;

    /// Opens the connection, once, if the player has come far enough and has an account.
    void StartSocialHelper();

    // What there is.

    SocialState State() const { return state; }
    /// Null until it has been started.
    SocialSession* CurrentSession() const { return session.Get(); }
    /// Null in no team, and without a connection.
    const Team* JoinedTeam() const { return session && session->JoinedTeam ? &*session->JoinedTeam : nullptr; }
    /// Whether the player leads his team.
    bool IsLeader() const;
    /// Messages, requests to join, and when lives can be asked for.
    TeamChat& Chat() const { return *chat; }
    /// The server is being asked for something: a spinner turns.
    bool IsWaiting() const { return waiting || state == SocialState::Loading; }

    // What has changed.

    Signal<SocialState> StateChanged;
    /// The player has another team, or his own has another description.
    Signal<> TeamChanged;
    /// Who the members are, who leads them, their helps and scores.
    Signal<> MembersChanged;
    /// Who of them is there.
    Signal<> OnlineChanged;
    /// The player waits for this team's leader to let him in, or no longer does. 0: for none any more.
    Signal<std::int64_t> PendingChanged;
    /// A team mate's life waits on the lives page.
    Signal<> InboxChanged;
    /// The tour of the social features has nothing more to show. Whether that is for good.
    static inline PerStart<Signal<bool>> TutorialEnded;

    // What the player asks for. Nothing in place of a list: it failed.

    using Teams = std::vector<SuggestedTeam>;
    Question<std::optional<Teams>> FetchSuggestedTeams();
    Question<std::optional<Teams>> RequestSearchTeams(const std::string& text);
    /// Makes it, pays for it and joins it. Who hasn't got a nickname yet chooses one first.
    Question<bool> RequestCreateTeam(NewTeam team);
    /// False as well when the leader has to say yes first.
    Question<bool> JoinToTeam(std::int64_t teamId, JoinOrigin origin);
    Question<bool> RequestLeaveTeam();
    /// Joins the new team once the old one is left; the old one again if the new one doesn't take him.
    Question<bool> ChangeTeam(std::int64_t teamId, JoinOrigin origin);
    Question<bool> EditTeamRequest(const std::string& description, int level, bool isClosed);
    Question<bool> KickUser(std::int64_t userId);
    /// Of a player who wants to join.
    Question<bool> AnswerJoinRequest(std::int64_t userId, bool isWelcome);
    Question<bool> AskForLives();
    /// Gives a team mate a life. The coins for it fly from `MapUIAnimationController::PositionDictionary`'s place
    /// "LifeReq" with his id.
    Question<bool> HelpUser(std::int64_t userId);
    /// Without markup. Nothing is sent when nothing is left.
    void SendChatMessage(const std::string& text);

    // For the connection and the actions.

    /// The player has another name or account: connects anew.
    static void RefreshUser();
    void SwitchState(SocialState next);
    /// He is in no team. Perhaps he was on the way to one.
    void GoOnChangingTeams();
    /// Whose wish it is. Only the player is told when nothing comes of it.
    enum class Wish { OfPlayer, OfGame };
    /// Asks the server as soon as it knows the player, and follows where it sends him. Who hasn't got the nickname that
    /// this needs chooses one first. Has told the player when there is no answer.
    using Request = std::function<Question<SocialReply>(SocialTeamModule&)>;
    RoutineFor<SocialReply> Ask(std::optional<EventSender::CreateType> nameFor, Request request,
                                Wish wish = Wish::OfPlayer);
    /// For statistics, if the player has only just got his nickname.
    void ReportName(std::int64_t teamId, EventSender::CreateType reason);
    /// Of the player's team, for statistics.
    TeamFigures Figures() const;
    /// Floats over the map.
    static void Say(const char* term);
    template <class T>
    Question<T> Begin(std::string name, RoutineFor<T> action);

    /// How a nickname is asked for.
    static inline Slot<void(EventSender::CreateType, NicknameDialog::Sender, std::function<void()> accepted)>
        askForName = NicknameDialog::Ask;

    void Created() override;
    void Paused(bool paused) override;

private:
    template <class T>
    static Routine Answer(RoutineFor<T> action, std::function<void(T)> answer);
    RoutineFor<bool> LoggedIn();
    RoutineFor<bool> Named(EventSender::CreateType reason);
    Routine CreateUser(std::string name, std::function<void(NicknameDialog::Verdict)> answer);
    RoutineFor<bool> Edit(std::string description, int level, bool isClosed);
    RoutineFor<std::optional<Teams>> Find(Request request, Wish wish);
    /// Something that simply works or not.
    RoutineFor<bool> Do(Request request);
    Routine WatchInternet();
    Routine ShowNoConnectionLater();

    SocialState state = SocialState::Loading;
    Ref<SocialSession> session;
    Ref<TeamChat> chat;
    HoldCount waiting;
    std::map<std::string, Run> running;
    Run noConnection;
    bool isWanted = false, justNamed = false;
};

}  // namespace game
