/*
 * Keeps the state of one team tournament and works out the ranking and the player's share of the
 * prize. Five numbers survive in `record`, while the leaderboard and the members are held in
 * memory and come with each status answer. ProcessData restores the state, UpdateFromBackend
 * merges the server's view with a claim made here, and AskForPrize and TakePrize settle the prize.
 * Past StatusOpen, an `extraTime` of 0 means that the end of the display isn't fixed yet. Changes
 * are saved before listeners are notified, because those may end the event.
 */
#include "game/events/teamtournament/TeamTournamentEventManager.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <tuple>

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/live/EventDataHelper.h"
#include "game/events/live/EventStash.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamtournament/TeamTournamentCommands.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/social/SocialHelper.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::Events> Tell;
constexpr const char* Temp = "TempTeamTournament";

/// Of the player's team; 0 when it isn't known.
std::int64_t LeaderId()
{
    const SocialHelper* social = SocialHelper::InstanceOrNull();
    return social && social->JoinedTeam() ? social->JoinedTeam()->Manager : 0;
}

}  // namespace

// Has to give the same key as ResetAfterLogout uses, or an event set aside there isn't found
// again.
std::string TeamTournamentEventManager::TempKey()
{
    return Temp + PlayerRecord(KeyTeamTournament).Key();
}

void TeamTournamentEventManager::ProcessData(const EventEntity& newEvent)
{
    if (EventId() != 0 && newEvent.Id != event.Id) {
        // One whose prizes can't be read would never end.
        if (status > StatusOpen && extraTime == 0 && (SecondsLeft() > 0 || ReadConfig())) return;
        Tell("TeamTournament will remove old ({0}) event.", EventId());
        EventDataHelper::Instance().RemoveEvent(EventId());
        // Runs while `event`, `record` and `claim` still belong to the old tournament; the lines
        // below replace them.
        Reset();
    }
    event = newEvent;
    Tell("TeamTournament processed event for id={0}", EventId());
    record = PlayerRecord(KeyTeamTournament);
    claim = EventClaim(KeyTeamTournament, [this](const Rewards& prizes) {
        EventSender::SendTtClaimEvent(EventId(), OwnRank(), RewardedMemberCount, AmountsOf(prizes));
    });
    ParseState();
}

void TeamTournamentEventManager::ParseState()
{
    constexpr std::size_t Fields = 5;  // event, status, group, extra time, disabled
    IsThrottled = false;
    auto stored = record.Read(Fields);
    if (stored && !stored->empty()) {
        status = int((*stored)[1]);
        groupId = (*stored)[2];
        extraTime = (*stored)[3];
        disabled = int((*stored)[4]);
        if ((*stored)[0] == EventId() || (status > StatusOpen && extraTime <= 0)) return;
    }
    ShouldAnnounce = !stored || !stored->empty();
    disabled = 0;
    Forget();
}

// Leaves `disabled` as it is: LeaveTeam sets it just before, and it has to be saved with the rest.
void TeamTournamentEventManager::Forget()
{
    status = StatusError;
    groupId = extraTime = 0;
    PersistState();
}

void TeamTournamentEventManager::Save() const
{
    // The order is the one in which ParseState reads the fields back.
    record.Write({EventId(), status, groupId, extraTime, disabled});
}

void TeamTournamentEventManager::PersistState() const
{
    Save();
    GeneralEventManager::Instance().Changed();
}

// Broken JSON and a missing key both end in the handler, so callers get either both values or
// nothing.
std::optional<TeamTournamentEventManager::Config> TeamTournamentEventManager::ReadConfig() const
{
    try {
        auto json = nlohmann::json::parse(event.Data);
        return Config{json.at("rewards"), json.at("userRewardLimit")};
    } catch (const std::exception& error) {
        LogManager::Warning(LogTags::Events, "Error parsing TeamTournament Rewards Error:{0}", error);
        return {};
    }
}

int TeamTournamentEventManager::UserRewardLimit() const
{
    return ReadConfig().value_or(Config()).UserRewardLimit;
}

void TeamTournamentEventManager::UpdateFromBackend(const wire::TtStatusResponseMessage& reply)
{
    IsThrottled = ShouldShowInfoPopup = false;
    lastUpdated = DeviceTime();
    // Another group is a new start: the reset status lets the test for news below succeed again.
    if (groupId != 0 && groupId != reply.groupid()) status = StatusError;
    groupId = reply.groupid();
    if (reply.status() > StatusOpen) {
        leaderboard.assign(reply.teams().begin(), reply.teams().end());
        myTeam.assign(reply.members().begin(), reply.members().end());
        // The prize is divided by at least the limit: with a limit of 5, a team of 3 still divides
        // by 5, a team of 8 by 8.
        RewardedMemberCount = std::max(reply.count(), UserRewardLimit());
    }
    bool isClaimed = reply.claimed() == 1;
    if (!isClaimed && claim.IsGiven(EventId())) {  // it hasn't heard of the claim
        isClaimed = true;
        AskServer(TtClaimCommand(EventId(), OwnRank()));
    } else if (isClaimed && claim.IsAsked(EventId())) {  // its answer was lost
        claim.Give(EventId(), [] {});
    }
    bool hasNews = reply.status() == StatusJoined || (reply.status() == StatusFinished && !isClaimed);
    // Compares with the former status, so it has to come before the new one is stored. Later
    // answers with the same status raise no popup.
    if (status <= StatusOpen && hasNews) {
        ShouldShowInfoPopup = true;
        ShouldAnnounce = false;
    }
    status = reply.status();
    disabled = reply.disabled();
    if (IsUserDisabled()) ShouldShowInfoPopup = ShouldAnnounce = false;
    if (status > StatusOpen) {
        if (reply.teamid() == 0 || leaderboard.empty() || myTeam.empty()) ShouldShowInfoPopup = false;
        // An open prize keeps the display without an end. Once it is claimed, or the tournament
        // finishes for a disabled player, the time starts to run; the test for 0 keeps later
        // answers from extending it.
        if (!isClaimed && !IsUserDisabled())
            extraTime = 0;
        else if (extraTime == 0 && (isClaimed || status == StatusFinished))
            extraTime = DeviceTime() + AdditionalExtraTime;
        if (reply.teamid() == 0) {
            status = StatusError;
            groupId = extraTime = 0;
        }
    }
    // Saved before the team is updated and listeners hear of it. If one of them ends the event, a
    // later save would bring its deleted record back.
    Save();
    if (reply.status() > StatusOpen) TakeTeam(reply);
    GeneralEventManager::Instance().Changed();
}

void TeamTournamentEventManager::TakeTeam(const wire::TtStatusResponseMessage& reply) const
{
    // Whoever hears of it may end the event: nothing of it is used after that.
    UserIdHelper& user = UserIdHelper::Instance();
    auto own = std::ranges::find(leaderboard, reply.teamid(), &wire::TtTeamInfo::teamid);
    if (reply.teamid() == 0)
        user.UpdateUserTeam(0, "", 0);
    else if (own != leaderboard.end() && !myTeam.empty())
        user.UpdateUserTeam(reply.teamid(), std::string(own->teamname()), int(myTeam.size()));
}

bool TeamTournamentEventManager::ShouldShowDisplay() const
{
    if (LevelHelper::Instance().GetHighestLevelUserWon() < MinLevel) return false;
    if (IsUserDisabled() && (status <= StatusOpen || !FastPropertiesHelper::Instance().IsInSocialTeam())) return false;
    if (status <= StatusOpen) return SecondsLeft() > AnnouncementTime;
    std::int64_t extraSeconds = extraTime - DeviceTime();
    // `extraTime` is set at most AdditionalExtraTime ahead. A longer rest means that the device's
    // clock has gone back, and the display is hidden instead of staying longer.
    return extraTime == 0 || (extraSeconds > 0 && extraSeconds <= AdditionalExtraTime);
}

void TeamTournamentEventManager::LeaveTeam(bool isDisabled)
{
    if (isDisabled) disabled = 1;
    Forget();
}

Question<bool> TeamTournamentEventManager::AskForRanking()
{
    constexpr int GoodFor = 10;  // seconds
    // Time is up but the final result isn't here yet, so a recent answer doesn't count. Otherwise
    // one from second 100 is good until 110, and at 111 the server is asked again.
    const bool hasNoResult = status == StatusJoined && SecondsLeft() == 0;
    if (!hasNoResult && lastUpdated != 0 && DeviceTime() - lastUpdated <= GoodFor) return Answered(true);
    return AskServer(TtGetStatusCommand(EventId(), groupId, UserIdHelper::Instance().TeamId()));
}

std::vector<RankedEntry> TeamTournamentEventManager::Ranking() const
{
    std::vector<wire::TtTeamInfo> teams = leaderboard;
    // Most stars first, with ties going to the lower team id, so the order is stable: teams 4, 9
    // and 2 with 30, 50 and 30 stars are ranked 9, 2, 4.
    std::ranges::sort(teams, {}, [](const auto& team) { return std::tuple(-team.starcount(), team.teamid()); });
    Config config = ReadConfig().value_or(Config());
    std::vector<RankedEntry> entries;
    for (const wire::TtTeamInfo& team : teams) {
        std::size_t place = entries.size();
        Reward prize;
        // Places beyond the configured prizes are listed with an empty one.
        if (place < config.Rewards.size()) prize = {InventoryItemType::Coins, config.Rewards[place]};
        entries.push_back({int(place) + 1, team.teamname(), "", team.teambadge(), team.starcount(), prize,
                           team.teamid() == UserIdHelper::Instance().TeamId(), team.teamid(), true});
    }
    return entries;
}

std::vector<RankedEntry> TeamTournamentEventManager::Members() const
{
    std::vector<wire::TtMemberInfo> members = myTeam;
    std::ranges::sort(
        members, {}, [](const auto& member) { return std::tuple(-member.progress(), member.disabled(), member.id()); });
    std::vector<RankedEntry> entries;
    int rank = 0;
    bool hasLine = false;
    const std::int64_t leader = LeaderId();
    for (const wire::TtMemberInfo& member : members) {
        if (member.disabled() == 1 && !std::exchange(hasLine, true))
            entries.push_back({.Name = Texts::Get("TakeNoPart")});
        entries.push_back({++rank,
                           member.nick(),
                           member.id() == leader ? Texts::Get("TeamLeader") : "",
                           {},
                           member.progress(),
                           {},
                           member.id() == UserIdHelper::Instance().UserId()});
    }
    return entries;
}

// Gives 0 when the player's team isn't on the leaderboard, which OwnPrize takes as no prize.
int TeamTournamentEventManager::OwnRank() const
{
    std::vector<RankedEntry> teams = Ranking();
    auto own = std::ranges::find(teams, true, &RankedEntry::IsOwn);
    return own == teams.end() ? 0 : own->Rank;
}

Reward TeamTournamentEventManager::OwnPrize() const
{
    std::vector<int> rewards = ReadConfig().value_or(Config()).Rewards;
    int rank = OwnRank();
    if (rank < 1 || rank > int(rewards.size()) || RewardedMemberCount <= 0 || IsUserDisabled()) return {};
    // Rounded up to tens after the division: 1000 coins for 7 members give 142 and then 150, while
    // 200 stays 200. A share that comes out as 0 gives no prize.
    int share = rewards[std::size_t(rank - 1)] / RewardedMemberCount;
    return share > 0 ? Reward{InventoryItemType::Coins, (share + 9) / 10 * 10} : Reward{};
}

Question<bool> TeamTournamentEventManager::AskForPrize()
{
    // Without readable prizes the share would be empty, so the claim isn't made at all.
    if (!ReadConfig()) return Answered(false);
    return claim.Ask(EventId(), OwnPrize(), TtClaimCommand(EventId(), OwnRank()));
}

CoinsOnTheWay TeamTournamentEventManager::TakePrize()
{
    // Set before the claim is given, so that the save in the callback already includes the end of
    // the display.
    extraTime = DeviceTime() + AdditionalExtraTime;
    CoinsOnTheWay coins = claim.Give(EventId(), [this] { Save(); });
    GeneralEventManager::Instance().Changed();
    return coins;
}

void TeamTournamentEventManager::Reset()
{
    Tell("TeamTournament is reset.");
    if (claim.IsAsked(EventId())) claim.Give(EventId(), [] {});  // nobody waits for the answer any more
    record.Delete();
}

void TeamTournamentEventManager::ResetAfterLogout()
{
    Tell("TeamTournament is reset after logout.");
    EventStash::SetAside(event, Temp + record.Key());
}

bool TeamTournamentEventManager::TryReset()
{
    Tell("TeamTournament try reset.");
    if (ShouldShowDisplay()) return false;
    Reset();
    return true;
}

}  // namespace game
