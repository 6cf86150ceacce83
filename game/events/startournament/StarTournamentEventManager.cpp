/*
 * Keeps the player's place in the current tournament: status, group and rank are held in memory
 * and mirrored in a stored record. ProcessData has to run first: it takes the event in, binds the
 * record and the claim, and restores the state through ParseState. Server answers enter through
 * UpdateFromBackend, which settles differences about the claim before it saves. Ranking and prizes
 * aren't stored but worked out on request from the last leaderboard and the event's data.
 */
#include "game/events/startournament/StarTournamentEventManager.h"

#include <algorithm>
#include <tuple>

#include "game/backend/calls/BackendCaller.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/events/live/EventDataHelper.h"
#include "game/events/live/EventStash.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/startournament/StarTournamentCommands.h"
#include "game/publisher/analytics/EventSender.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::Events> Tell;
constexpr const char* Temp = "Temp";

}  // namespace

std::string StarTournamentEventManager::TempKey()
{
    return Temp + PlayerRecord(KeyStarTournament).Key();
}

void StarTournamentEventManager::ProcessData(const EventEntity& newEvent)
{
    // A tournament the player has joined holds back the next one while it runs, and after that
    // until its prize is taken. With 7 joined and over, an event 8 is dropped here; once 7 is
    // claimed, 8 replaces it.
    if (EventId() != 0 && newEvent.Id != event.Id) {
        // One whose prizes can't be read would never end.
        if (status == StatusJoined && (SecondsLeft() > 0 || ReadPrizes(event.Data))) return;
        Tell("StarTournament will remove old ({0}) event.", EventId());
        EventDataHelper::Instance().RemoveEvent(EventId());
        Reset();
    }
    // Set before ParseState, which compares the stored event id with this one.
    event = newEvent;
    Tell("StarTournament processed event for id={0}", EventId());
    record = PlayerRecord(KeyStarTournament);
    claim = EventClaim(KeyStarTournament, [this](const Rewards& prizes) {
        EventSender::SendStClaimEvent(EventId(), rank, AmountsOf(prizes));
    });
    ParseState();
}

void StarTournamentEventManager::ParseState()
{
    constexpr std::size_t Fields = 4;  // event, status, group, rank
    status = StatusError;
    IsThrottled = false;
    groupId = rank = 0;
    auto stored = record.Read(Fields);
    if (stored && !stored->empty() && ((*stored)[0] == EventId() || (*stored)[1] == StatusJoined)) {
        status = int((*stored)[1]);
        groupId = (*stored)[2];
        rank = int((*stored)[3]);
        return;
    }
    // A record of another event calls for an announcement, as does no result at all; an empty one
    // doesn't. An announcement that is still due isn't lost.
    shouldAnnounce |= !stored || !stored->empty();
    PersistState();
}

void StarTournamentEventManager::PersistState() const
{
    // The order is the one ParseState reads by index.
    record.Write({EventId(), status, groupId, rank});
    GeneralEventManager::Instance().Changed();
}

void StarTournamentEventManager::UpdateFromBackend(const wire::StStatusResponseMessage& reply)
{
    IsThrottled = false;
    // Another group counts as a fresh start: with the old status at 0, a joined answer can bring
    // up the info popup again.
    if (groupId != 0 && groupId != reply.groupid()) status = rank = 0;
    groupId = reply.groupid();
    int newStatus = reply.status();
    if (newStatus == StatusJoined && claim.IsGiven(groupId)) {  // it hasn't heard of the claim
        newStatus = StatusClaimed;
        AskServer(StClaimCommand(groupId));
    } else if (newStatus == StatusClaimed && claim.IsAsked(groupId)) {  // its answer was lost
        // The status is set and saved below, so nothing is left for the callback to do.
        claim.Give(groupId, [] {});
    }
    // Has to compare before the old status is overwritten.
    if (status <= StatusOpen && newStatus == StatusJoined) ShouldShowInfoPopup = true;
    status = newStatus;
    rank = reply.rank();
    if (reply.members_size() > 0) leaderboard.assign(reply.members().begin(), reply.members().end());
    if (leaderboard.empty()) ShouldShowInfoPopup = false;
    PersistState();
}

bool StarTournamentEventManager::HasReachedLevel() const
{
    // The level after the highest one won counts: for a minimum of 20, 19 won is enough.
    return LevelHelper::Instance().GetHighestLevelUserWon() + 1 >= event.MinLevel;
}

bool StarTournamentEventManager::ShouldShowDisplay() const
{
    return HasReachedLevel() && (status > StatusOpen || Duration() >= AnnouncementTime);
}

bool StarTournamentEventManager::ShouldShowAnnouncementPopup() const
{
    return shouldAnnounce && HasReachedLevel() && Duration() > AnnouncementTime;
}

Question<bool> StarTournamentEventManager::AskForRanking()
{
    return status == StatusClaimed ? Answered(true) : AskServer(StGetStatusCommand(groupId, true));
}

std::vector<RankedEntry> StarTournamentEventManager::Ranking() const
{
    std::vector<wire::StMemberInfo> members = leaderboard;
    // The negated stars put the highest first, and the user id settles ties: 12 stars for id 9, 15
    // for id 4 and 12 for id 2 give 4, 2, 9.
    std::ranges::sort(members, {}, [](const auto& member) { return std::tuple(-member.starcount(), member.userid()); });
    Prizes prizes = ReadPrizes(event.Data).value_or(Prizes());
    std::int64_t user = UserIdHelper::Instance().UserId();
    std::vector<RankedEntry> entries;
    for (const wire::StMemberInfo& member : members) {
        int place = int(entries.size()) + 1;
        auto prize = prizes.find(place);
        std::string badge = member.teamname().empty() ? "" : member.teambadge();
        entries.push_back({place, member.nickname(), member.teamname(), std::move(badge), member.starcount(),
                           prize == prizes.end() ? Reward{} : prize->second, member.userid() == user,
                           member.teamid()});
    }
    return entries;
}

Reward StarTournamentEventManager::OwnPrize() const
{
    Prizes prizes = ReadPrizes(event.Data).value_or(Prizes());
    auto prize = prizes.find(rank);
    return prize == prizes.end() ? Reward{} : prize->second;
}

Question<bool> StarTournamentEventManager::AskForPrize()
{
    // Without this, prizes that can't be read would be claimed as an empty reward.
    if (!ReadPrizes(event.Data)) return Answered(false);
    return claim.Ask(groupId, OwnPrize(), StClaimCommand(groupId));
}

CoinsOnTheWay StarTournamentEventManager::TakePrize()
{
    // Writes the record itself instead of calling PersistState, so that Changed is called once,
    // after the claim is through.
    CoinsOnTheWay coins = claim.Give(groupId, [this] {
        status = StatusClaimed;
        record.Write({EventId(), status, groupId, rank});
    });
    GeneralEventManager::Instance().Changed();
    return coins;
}

void StarTournamentEventManager::Reset()
{
    Tell("StarTournament is reset.");
    record.Delete();
}

void StarTournamentEventManager::ResetAfterLogout()
{
    Tell("StarTournament is reset after logout.");
    // A claimed tournament has nothing left to come back for. Otherwise the event is put aside,
    // under a key made up as in TempKey.
    if (status == StatusClaimed)
        Reset();
    else
        EventStash::SetAside(event, Temp + record.Key());
}

bool StarTournamentEventManager::TryReset()
{
    Tell("StarTournament try reset.");
    if (status > StatusOpen) return false;
    Reset();
    return true;
}

}  // namespace game
