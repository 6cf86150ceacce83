/*
 * Follows the player's team chest from the arrival of the event until it leaves the map.
 * ProcessData adopts an event and restores its stored state, server answers come in through
 * PersistTeamChestInfo, won levels add stars locally, and OpenChest hands out the content. Star
 * counts and member rows live in TeamChestDao, while the display state and its end time live here
 * and in `record`. ChangeTo sets and saves both; PersistTeamChestState also notifies
 * GeneralEventManager, whose listeners may end the event, so it belongs at the end of a change. A
 * claim that the server doesn't know of yet blocks TryReset.
 */
#include "game/events/teamchest/TeamChestEventManager.h"

#include <algorithm>

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/core/Numbers.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/events/live/EventDataHelper.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamchest/TeamChestCommands.h"
#include "game/publisher/analytics/EventSender.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::Events> Tell;

}  // namespace

std::optional<TeamChestEntity> TeamChestEventManager::ChestEntity() const
{
    return TeamChestDao::Instance().GetTeamChestEntity(EventId());
}

std::vector<TeamChestEntity> TeamChestEventManager::ChestMembers() const
{
    return TeamChestDao::Instance().GetTeamChestMembers(EventId());
}

bool TeamChestEventManager::HasOpened() const
{
    auto stored = opened.Read(1);
    return stored && !stored->empty() && stored->front() == EventId();
}

// The display state alone isn't enough: once another member has claimed, the server's status is no
// longer Succeed, and a full chest is shown as Finished. The stored team row then tells that the
// stars were reached and that this player may still open his.
bool TeamChestEventManager::CanOpen() const
{
    if (OwnStatus() != UserNotClaimed) return false;
    auto team = ChestEntity();
    return TeamChestDisplayState == Succeed ||
           (team && team->Status == ChestStatusClaimed && team->CurrentStarCount >= ChestTarget);
}

Question<bool> TeamChestEventManager::AskForStatus() const
{
    return AskServer(TcGetStatusCommand(UserIdHelper::Instance().TeamId(), EventId(), false));
}

TeamChestEventManager::MemberStatus TeamChestEventManager::OwnStatus() const
{
    // The local record goes before the member rows, which a server answer from before the claim
    // may set back. Without it the chest could be opened a second time.
    if (HasOpened()) return UserClaimed;
    std::vector<TeamChestEntity> members = ChestMembers();
    auto own = std::ranges::find(members, UserIdHelper::Instance().UserId(), &TeamChestEntity::UserId);
    return own != members.end() ? MemberStatus(std::clamp<int>(own->Status, UserNotClaimed, UserDismissed))
                                : UserDismissed;
}

bool TeamChestEventManager::IsForPlayer() const
{
    return LevelHelper::Instance().GetHighestLevelUserWon() >= MinLevel;
}

void TeamChestEventManager::ProcessData(const EventEntity& newEvent)
{
    if (EventId() != 0 && newEvent.Id != event.Id) {
        Tell("TeamChestEventManager will remove old ({0}) event.", EventId());
        EventDataHelper::Instance().RemoveEvent(EventId());
    }
    event = newEvent;
    Tell("TeamChestEventManager processed event for id={0}", EventId());
    record = PlayerRecord(KeyDisplayStatus);
    opened = PlayerRecord(KeyOpened);
    // Target, leader and badge are read before the state, because restoring the state may notify
    // listeners.
    ParseTeamChestInfo();
    ParseTeamChestState();
}

void TeamChestEventManager::ParseTeamChestInfo()
{
    const std::vector<std::string> parts = Split(info, ':');
    // A text with more or fewer than three parts counts as unknown and gives target 0, leader 0
    // and no badge.
    bool isWhole = parts.size() == 3;
    ChestTarget = isWhole ? ParseInt(parts[0]) : 0;
    TeamLeader = isWhole ? ParseLong(parts[1]) : 0;
    TeamBadge = isWhole ? parts[2] : "";
}

void TeamChestEventManager::ParseTeamChestState()
{
    constexpr std::size_t Fields = 3;  // event, state, until when it is shown
    auto stored = record.Read(Fields);
    bool isKnown = stored && !stored->empty() && stored->front() == EventId();
    // Also raised for a known event while the player is below MinLevel: with level 21 won it is
    // true, with 22 it is false.
    ShouldShowInfoPopupAutomatically = !isKnown || LevelHelper::Instance().GetHighestLevelUserWon() < MinLevel;
    if (!isKnown) {
        ClaimRewardsSynced();  // of an event that is over: the server would take it for this one
        return PersistTeamChestState(Open);
    }
    // Set directly, so that the call below finds no change: it saves and renews the end time
    // without notifying anyone. The clamp turns a stored NotKnown into Open.
    TeamChestDisplayState = DisplayStatus(std::clamp<std::int64_t>((*stored)[1], Open, Finished));
    extendedTime = (*stored)[2];
    PersistTeamChestState(TeamChestDisplayState);
}

void TeamChestEventManager::PersistTeamChestState(DisplayStatus state)
{
    if (ChangeTo(state)) GeneralEventManager::Instance().Changed();
}

// Derives the end time from the state. An unfinished chest stays for three days after the event:
// an end at 1000000 gives 1259200. One finished at 960000 stays for a day from then, until
// 1046400; one finished after the end stays until 1086400. When Finished is set again, a time
// strictly between 1000000 and 1086400 is kept, so that loading the event doesn't prolong it.
bool TeamChestEventManager::ChangeTo(DisplayStatus state)
{
    constexpr int WaitsFor = 3 * ExtraTime;
    std::int64_t end = event.EndTime;
    DisplayStatus former = std::exchange(TeamChestDisplayState, state);
    if (state != Finished) {
        extendedTime = end + WaitsFor;
    } else if (!IsInTeam() || Duration() > ExtraTime) {
        extendedTime = end;
    } else if (former != Finished || extendedTime <= end || extendedTime >= end + ExtraTime) {
        extendedTime = std::min(end, DeviceTime()) + ExtraTime;
    }
    SaveTeamChestState();
    return former != state;
}

void TeamChestEventManager::SaveTeamChestState() const
{
    record.Write({EventId(), TeamChestDisplayState, extendedTime});
}

void TeamChestEventManager::PersistTeamChestInfo(const wire::TcStatusResponseMessage& status)
{
    if (status.eventid() != EventId()) return;
    const bool isFull = status.progress() >= status.target(), isReady = status.status() == ChestStatusSucceed;
    // A ready chest that was opened here counts as claimed, even if the server hasn't heard of it.
    // Claimed with 50 of 50 stars gives Finished, claimed with 40 of 50 gives Open.
    const bool isClaimed = status.status() == ChestStatusClaimed || (isReady && HasOpened());
    DisplayStatus state = status.status() == ChestStatusFailed || (isClaimed && isFull) ? Finished
                          : isReady                                                     ? Succeed
                                                                                        : Open;
    ChestTarget = status.target();
    TeamLeader = status.teaminfo().manager();
    TeamBadge = status.teaminfo().badge();
    info = std::to_string(ChestTarget) + ":" + std::to_string(TeamLeader) + ":" + TeamBadge;
    // The rows have to be updated before TellResult, which reads the progress from them, and the
    // result has to be told before the state change, which may end the event.
    TeamChestDao::Instance().UpdateAllFromBackend(status);
    if (state == Finished) TellResult({});
    if (state != TeamChestDisplayState) PersistTeamChestState(state);  // whoever hears of it may end the event
}

void TeamChestEventManager::LevelWin(int stars)
{
    if (TeamChestDisplayState == Open && IsInTeam())
        TeamChestDao::Instance().IncrementUserStarCount(UserIdHelper::Instance().UserId(), EventId(), stars);
}

void TeamChestEventManager::LeaveTeam()
{
    if (event.EndTime < DeviceTime())
        return GeneralEventManager::Instance().ResetAndRemoveEvent(EventType::TeamChest, EventId());
    // The new team starts without the former one's rows. `opened` is kept, so a player who has
    // opened a chest of this event can't open another one with his next team.
    TeamChestDao::Instance().RemoveAll();
    PersistTeamChestState(Open);
}

std::optional<OpenedChest> TeamChestEventManager::OpenChest()
{
    if (!CanOpen()) return {};
    UserIdHelper& user = UserIdHelper::Instance();
    Rewards content = ChestHelper::Instance().GetTeamChestRewards();
    CoinsOnTheWay coins = Claim(content, [&] {
        TeamChestDao::Instance().UpdateUserStatus(user.UserId(), UserClaimed);
        opened.Write({EventId()});
        claimedTeam.Set(user.TeamId(), false);
        PersistTeamChestState(Finished);  // whoever hears of it would end the event, if the server knew of the claim
    });
    // The content isn't empty here, so TellResult gets past its test for a full chest.
    TellResult(content);
    PlayerLink::setPushTag(Constants::PushTcClaimedTag, std::to_string(EventId()));
    Batch batch{SyncInventoryCommand()};
    batch.Add(TcClaimCommand(user.TeamId(), EventId()));
    BackendCaller::Instance().Send(std::move(batch));
    return OpenedChest{std::move(content), std::move(coins)};
}

void TeamChestEventManager::TellResult(const Rewards& content) const
{
    const int id = EventId();
    if (toldEvent == id) return;
    auto team = ChestEntity();
    // Without content, 40 of 50 stars are told as a failure, while 50 of 50 or an unknown team are
    // left for later and `toldEvent` stays unset.
    int progress = team ? team->CurrentStarCount : 0;
    // A full chest is told when the player opens it.
    if (content.empty() && (!team || progress >= ChestTarget)) return;
    EventSender::SendTeamChestEvent(UserIdHelper::Instance().TeamId(), id, progress, team ? ChestTarget : 0,
                                    AmountsOf(content));
    toldEvent = id;
}

bool TeamChestEventManager::IsInTeam()
{
    return FastPropertiesHelper::Instance().IsInSocialTeam();
}

std::int64_t TeamChestEventManager::ClaimedTeamId()
{
    return claimedTeam;
}

void TeamChestEventManager::ClaimRewardsSynced()
{
    claimedTeam.Clear();
}

void TeamChestEventManager::Reset()
{
    Tell("TeamChestEventManager is reset.");
    record.Delete();
    ResetAfterLogout();
    if (auto& league = ChampionsLeagueHelper::Instance(); league.IsInChampionsLeague()) league.ResetTotalStarCount();
}

// The display record stays, unlike in Reset. Neither of them touches `opened`.
void TeamChestEventManager::ResetAfterLogout()
{
    info.Clear();
    ClaimRewardsSynced();
    TeamChestDao::Instance().RemoveAll();
}

bool TeamChestEventManager::TryReset()
{
    Tell("TeamChestEventManager try reset.");
    // A chest that is still Open when its event is to end has failed. ChangeTo shortens its stay
    // before the time is tested below, so it doesn't get the three days of a full one.
    if (TeamChestDisplayState == Open) {
        ChangeTo(Finished);  // who asks has to see it anyway
        TellResult({});
    }
    bool isTold = ClaimedTeamId() == 0;  // the server would let the chest be opened again
    if (!isTold || (IsInTeam() && ExtendedDuration() > 0)) return false;
    Reset();
    return true;
}

}  // namespace game
