/*
 * Reports what happens around teams: founding, joining, leaving, editing, and asking for or giving
 * lives. The calls build on `Report`, with the team's id as text in `St2` and further details in
 * `St3` or a record. `TeamFigures` supplies member counts and weekly helps, which leaving and
 * helping adjust by one. Join responses, full suggested teams and inbox errors attach no record
 * and rely on the default that `AddToQueue` picks by name.
 */
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/logging/LogManager.h"
#include "game/publisher/analytics/AdjustHelper.h"
#include "game/publisher/analytics/EventBuilding.h"
#include "game/publisher/analytics/records/JsonPlayerData.h"
#include "game/publisher/analytics/records/JsonTeamData.h"

// The events of teams.
namespace game {

namespace {

constexpr DebugLog<LogTags::BrelmAnalytics> TellOfTeams;

// Turns 0, which stands for an unknown id, into an empty text, so that it doesn't go out looking
// like a real id.
std::string IdText(std::int64_t id)
{
    return id ? std::to_string(id) : "";
}

}  // namespace

// The count holds only for the week stored beside it: 3 helps stored for week 120 give 3 during
// week 120 and 0 in week 121.
int TeamFigures::WeeklyHelps() const
{
    return HelpWeek == MorvexDateTime::GetServerWeek() ? HelpsCount : 0;
}

void EventSender::SendCreateTeamEvent(const NewTeam& team)
{
    Report(AnalyticsTags::TEAM_CREATE, [&](EventData& event) {
        event.V = team.IsClosed;
        event.St2 = std::to_string(team.Id);
        event.St3 = team.Name;
        auto& data = Attach<JsonTeamCreate>(event);
        data.required_level = team.RequiredLevel;
        data.country = team.Country;
        data.badge_id = team.Badge;
        data.team_description = team.Description;
        data.inventory.HC = Coins();
    });
}

void EventSender::SendTeamNickEvent(const std::string& nickName, std::int64_t teamId, const std::string& country,
                                    CreateType type, int promisedCoins)
{
    Report(AnalyticsTags::NICKNAME, [&](EventData& event) {
        TellOfTeams("Event Triggered Nickname >UserId:{0} Nick:{1} TeamId:{2} CreateType:{3}", event.St1, nickName,
                    teamId, type == JoinedTeam ? "Join" : "Create");
        event.V = type;
        event.St2 = std::to_string(teamId);
        event.St3 = nickName;
        auto& data = AttachPlain<JsonSocialNickname>(event);
        data.country = country;
        // The promised coins are taken not to be in the cached balance yet: 200 cached and 100
        // promised go out as 300.
        data.inventory.HC = Coins() + promisedCoins;
    });
}

void EventSender::SendTeamJoinEvent(const TeamFigures& team, const std::string& joinType, std::optional<int> channel,
                                    std::optional<std::int64_t> userId)
{
    Report(AnalyticsTags::TEAM_JOIN, [&](EventData& event) {
        TellOfTeams("Event Triggered TeamJoin > TeamId:{0} Channel:{1} Referral:{2}", team.Id, joinType,
                    channel.value_or(0));
        // An absent channel stays absent in the event, though the log line above shows it as 0.
        event.V = channel;
        // Replaces only the id; `L` is still the level of the player who runs the game.
        if (userId) event.St1 = std::to_string(*userId);
        event.St2 = std::to_string(team.Id);
        event.St3 = joinType;
        auto& data = Attach<JsonTeamJoin>(event);
        data.team_member_count_after = team.Members;
        data.team_score = team.Score;
        data.weekly_helps = team.WeeklyHelps();
    });
    // Comes after `Report` and not inside it, so a fault in the event doesn't stop it.
    AdjustHelper::SendTeamJoinEvent();
}

void EventSender::SendTeamLeaveEvent(const TeamFigures& team, std::int64_t userId, bool isKicked)
{
    const char* reason = isKicked ? "Kick" : "Leave";
    Report(AnalyticsTags::TEAM_LEAVE, [&](EventData& event) {
        TellOfTeams("Event Triggered TeamLeave > TeamId:{0} UserId:{1} Referral:{2}", team.Id, userId, reason);
        event.St1 = std::to_string(userId);
        event.St2 = std::to_string(team.Id);
        event.St3 = reason;
        auto& data = Attach<JsonTeamLeave>(event);
        // The figures are taken to still count the member who goes: 20 members are sent as 19.
        data.team_member_count_after = team.Members - 1;
        data.team_score = team.Score;
        data.weekly_helps = team.WeeklyHelps();
        data.team_leader_id = team.Leader;
    });
}

// Takes over a record that the caller has made, which must not be null. The caller must not change
// that record afterwards, as the queue's thread may be reading it.
void EventSender::SendTeamEditEvent(std::shared_ptr<JsonTeamEdit> changes, bool isClosed, std::int64_t teamId)
{
    Report(AnalyticsTags::TEAM_EDIT, [&](EventData& event) {
        event.V = isClosed;
        event.St2 = std::to_string(teamId);
        event.St3 = event.St1;
        // Has to come before the move, which empties `changes`. `JsonData` points to const, so the
        // record couldn't be completed through it.
        changes->FillChampionsLeagueData();
        event.JsonData = std::move(changes);
    });
}

void EventSender::SendJoinRequestResponseEvent(bool accepted, std::int64_t teamId, std::int64_t teamLeaderId)
{
    Report(AnalyticsTags::CLOSED_TEAM_RESPOND, [&](EventData& event) {
        TellOfTeams("Event Triggered {0} > Accepted:{1} TeamId:{2} Leader:{3}", event.N, accepted, IdText(teamId),
                    IdText(teamLeaderId));
        event.V = accepted;
        event.St2 = IdText(teamId);
        event.St3 = IdText(teamLeaderId);
    });
}

void EventSender::SendSuggestedTeamFullEvent(std::int64_t teamId, int secondsSinceSuggestion)
{
    Report(AnalyticsTags::SUGGESTED_TEAM_FULL, [&](EventData& event) {
        event.V = secondsSinceSuggestion;
        event.St2 = std::to_string(teamId);
    });
}

void EventSender::SendLifeAskEvent(const TeamFigures& team, const std::string& messageId)
{
    Report(AnalyticsTags::LIFE_ASK, [&](EventData& event) {
        event.St2 = std::to_string(team.Id);
        event.St3 = messageId;
        auto& data = Attach<JsonLifeAsk>(event);
        data.team_member_count = team.Members;
        data.weekly_helps = team.WeeklyHelps();
    });
    AdjustHelper::SendLifeAskEvent();
}

void EventSender::SendLifeHelpEvent(const TeamFigures& team, const std::string& messageId)
{
    Report(AnalyticsTags::LIFE_HELP, [&](EventData& event) {
        event.St2 = std::to_string(team.Id);
        event.St3 = messageId;
        auto& data = Attach<JsonLifeHelp>(event);
        data.team_member_count = team.Members;
        // When the last help was in an earlier week, `WeeklyHelps` gives 0 and the first help of
        // the new week is sent as 1.
        data.weekly_helps = team.WeeklyHelps() + 1;  // with this one
        data.inventory.HC = Coins();
    });
}

void EventSender::SendLifeInboxErrorEvent(std::int64_t teamId, const std::string& host)
{
    Report(AnalyticsTags::LIFE_INBOX_ERROR, [&](EventData& event) {
        event.St2 = IdText(teamId);
        event.St3 = host;
    });
}

}  // namespace game
