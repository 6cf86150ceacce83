/*
 * Keeps the player's state in the champions league and the table of his group. A status reply goes
 * through `StatusReceived` to `Update`, which stores league, end, stages and prizes and hands a
 * table on to `TakeGroup`. Won stages advance `progress` at once and leave it unsynced until
 * `LevelSynced` confirms the stage and no stars are left over. A prize is first asked for with
 * `AskForPrize` and then handed out by `TakePrize`, which also ends the league. `Changed` is
 * raised after the new state is stored, so listeners can read it straight away.
 */
#include "game/events/league/ChampionsLeagueHelper.h"

#include <algorithm>
#include <tuple>

#include "game/backend/calls/BackendCaller.h"
#include "game/board/level/LevelResult.h"
#include "game/core/Numbers.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/database/Transaction.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/events/league/LeagueCommands.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/events/live/PlayerRecord.h"
#include "game/events/ranking/Prizes.h"
#include "game/map/MapManager.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/shell/GameLinks.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

namespace {

int HighestLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon();
}

// A missing record and an empty one both give 0, which `Place` and `ShouldShowRank` treat as no
// group or rank.
std::int64_t KeptForPlayer(const char* key)
{
    auto stored = PlayerRecord(key).Read(1);
    return stored && !stored->empty() ? stored->front() : 0;
}

EventClaim TheClaim()
{
    return EventClaim("ChampionsLeague",
                      [](const Rewards& prizes) { EventSender::SendCLRewardClaimEvent(AmountsOf(prizes)); });
}

bool IsPlayer(const wire::ClMember& member)
{
    return member.id() == std::to_string(UserIdHelper::Instance().UserId());
}

void ShowOnMap()
{
    if (auto* map = MapManager::InstanceOrNull()) map->ShouldShowChampionsLeague();
}

}  // namespace

wire::ClStatusType ChampionsLeagueHelper::StoredStatus()
{
    // Stays `CLOSED` when the stored name is not one the enum knows, as the parser then leaves the
    // value alone.
    wire::ClStatusType status = wire::CLOSED;
    wire::ClStatusType_Parse(statusName.Get(), &status);
    return status;
}

std::string ChampionsLeagueHelper::Way::AsString() const
{
    return std::to_string(Index) + ":" + std::to_string(Stars);
}

std::optional<ChampionsLeagueHelper::Way> ChampionsLeagueHelper::Way::Parse(const std::string& text)
{
    const std::vector<std::string> parts = Split(text, ':');
    // "3:7" gives index 3 and 7 stars, and "3" alone gives index 3 and no stars. A negative index
    // becomes 0, because `CurrentStage` uses it to pick from a list.
    return Way{std::max(0, ParseInt(parts[0])), parts.size() > 1 ? ParseInt(parts[1]) : 0};
}

ChampionsLeagueHelper::OwnPlace ChampionsLeagueHelper::Place()
{
    // Older saves have all three where the player's rank is now, until the place is set again.
    if (auto all = PlayerRecord(KeyRank).Read(3); all && !all->empty()) return {(*all)[0], (*all)[1], (*all)[2]};
    // Group and rank fall back to the player's records when the stored values are not positive.
    return {leagueId, groupId > 0 ? groupId : KeptForPlayer(KeyGroup), rank > 0 ? rank : KeptForPlayer(KeyRank)};
}

void ChampionsLeagueHelper::SetPlace(const OwnPlace& place)
{
    // One transaction for all five writes, so that the stored values and the player's records
    // can't end up describing different places.
    Transaction whole;
    leagueId = place.League;
    groupId = place.Group;
    rank = int(place.Rank);
    PlayerRecord(KeyGroup).Write({place.Group});
    PlayerRecord(KeyRank).Write({place.Rank});
    whole.Commit();
}

bool ChampionsLeagueHelper::CanJoinChampionsLeague()
{
    return StoredStatus() == wire::OPEN && HighestLevel() >= LastLevel;
}

bool ChampionsLeagueHelper::IsInChampionsLeague()
{
    int serversLast = ServerInfoDataHelper::Instance().MaxLevel();
    wire::ClStatusType status = StoredStatus();
    // `FINISHED` still counts as being in, so the prize can be fetched. A server maximum of 0 or
    // of 1701 keeps everybody out, whatever the stored status.
    return (status == wire::CONNECTED || status == wire::FINISHED) && HighestLevel() >= LastLevel && serversLast >= 1 &&
           serversLast <= MostLevels && !LevelLoaderController::IsOnlineLevel;
}

bool ChampionsLeagueHelper::ShouldCheckChampionsLeague()
{
    constexpr int Near = 1694;
    return HighestLevel() > Near;
}

std::vector<ChampionsLeagueHelper::Stage> ChampionsLeagueHelper::ReadStages(const std::string& text)
{
    std::vector<Stage> stages;
    for (const std::string& line : Split(std::string(Trim(text)), '\n')) {
        const std::vector<std::string> parts = Split(line, ',');
        auto level = ReadInt(parts.front()), moves = ReadInt(parts.back());
        // One bad line discards the whole list, and callers take an empty list as unusable. The
        // size check is needed because on a line without a comma `front` and `back` are the same
        // part and would both be read as numbers.
        if (parts.size() != 2 || !level || !moves || *level < 1) return {};
        stages.push_back({*level, *moves});
    }
    return stages;
}

ChampionsLeagueHelper::Stage ChampionsLeagueHelper::CurrentStage()
{
    const std::vector<Stage> stages = ReadStages(levels);
    // The stages repeat when the list is used up: with 10 stages, index 23 picks entry 3, the
    // fourth. Without a usable list the default stage stands in, level 1 with 1 move.
    return stages.empty() ? Stage() : stages[std::size_t(progress.Get().Index) % stages.size()];
}

int ChampionsLeagueHelper::MoveCount()
{
    return CurrentStage().Moves;
}

bool ChampionsLeagueHelper::IsLevelsSynced()
{
    return progress.IsSynced();
}

void ChampionsLeagueHelper::LevelSynced(int stage, int stars)
{
    Way way = progress.Get();
    // Only what was sent is taken off, since the player may have won more meanwhile. If stage 5
    // was sent with 10 stars and a stage with 3 stars was won before the answer, 3 stars remain,
    // `LevelNo` is 6, and the progress stays unsynced. The lower limit of 0 covers stars that were
    // reset in between.
    way.Stars = std::max(0, way.Stars - stars);
    progress.Set(way, LevelNo() == stage && way.Stars == 0);
}

void ChampionsLeagueHelper::ResetTotalStarCount()
{
    // Only the stars go: stage and sync state are kept, so a stage the server doesn't have yet is
    // still sent.
    if (const Way way = progress.Get(); way.Stars > 0) progress.Set({way.Index, 0}, progress.IsSynced());
}

void ChampionsLeagueHelper::LevelWon(const LevelResult& result)
{
    if (!result.IsClLevel || result.IsLevelTest) return;
    Way way = progress.Get();
    // Remembered because these stars are counted now, and `LevelCompleted` must add only the
    // difference.
    starsOfStage = result.Stars;
    progress.Set({way.Index + 1, way.Stars + starsOfStage}, false);
}

void ChampionsLeagueHelper::LevelCompleted(const LevelResult& result)
{
    if (!result.IsClLevel || result.IsLevelTest) return;
    Way way = progress.Get();
    // Corrects the count of `LevelWon` to the final stars without advancing the stage again. Won
    // with 2 stars and completed with 3: first 2 are added, then 3 - 2 = 1, together 3.
    progress.Set({way.Index, way.Stars + result.Stars - starsOfStage}, false);
}

void ChampionsLeagueHelper::StatusReceived(const std::optional<wire::ClStatusResponseMessage>& reply, bool onTime)
{
    if (!reply) return;
    // Taken before the reply is applied, so that the map also hears of a league which this very
    // reply ends.
    bool wasIn = IsInChampionsLeague(), isClosed = reply->status() == wire::CLOSED;
    // A claim that was asked for is settled when the server reports the league closed or already
    // names another one. This has to come before `Update` replaces the stored league. The callback
    // is empty because the branch below sets the new state.
    if (auto asked = TheClaim().AskedEvent(); asked && (isClosed || reply->clid() != *asked))
        TheClaim().Give(*asked, [] {});  // the answer was lost
    if (isClosed)
        Close();
    else
        Update(*reply);
    Changed();
    if (wasIn || IsInChampionsLeague()) ShowOnMap();
    if (onTime && !isClosed && MapManager::InstanceOrNull()) GameLinks::StartMapAnimations();
}

void ChampionsLeagueHelper::Update(const wire::ClStatusResponseMessage& reply)
{
    OwnPlace place = Place();
    bool isNew = place.League != reply.clid();
    place.League = reply.clid();
    // Stored before the table is taken: `TakeGroup` and `Rank` read the place anew and write it
    // back whole, so they would otherwise keep the old league.
    SetPlace(place);
    // The reply holds a remaining time, which is kept as an end time on the device's clock.
    endTime = DeviceTime() + SaturatedAdd(reply.duration(), 0);
    statusName = wire::ClStatusType_Name(reply.status());
    // A new league replaces the prizes in any case, so that those of the last one can't be shown
    // for it. Within the same league an unreadable list leaves the earlier one in place.
    if (isNew || ReadPrizes(reply.rewards())) rewards = reply.rewards();
    if (!ReadStages(reply.levels()).empty()) levels = reply.levels();
    if (reply.has_leaderboard()) TakeGroup(reply.leaderboard(), isNew);
    // The prize was already handed out here, so the claim is sent again and the league closed, or
    // the prize would be due a second time.
    if (reply.status() == wire::FINISHED && TheClaim().IsGiven(place.League)) {  // the server hasn't heard of the claim
        AskServer(CLClaimCommand());
        Close();
    }
}

void ChampionsLeagueHelper::Rank(const wire::ClLeaderboard& group)
{
    leaderboard.assign(group.members().begin(), group.members().end());
    // Highest score first, and among equal scores whoever entered earlier.
    std::ranges::sort(leaderboard, {},
                      [](const wire::ClMember& member) { return std::tuple(-member.score(), member.enterdate()); });
    auto own = std::ranges::find_if(leaderboard, IsPlayer);
    OwnPlace place = Place();
    // Ranks count from 1. A player who isn't in the table gets the last place: among 30 members
    // the search ends at 30, and 31 is cut to 30. An empty table gives 0, which means no rank.
    place.Rank = std::min(own - leaderboard.begin() + 1, std::ptrdiff_t(leaderboard.size()));
    SetPlace(place);
}

void ChampionsLeagueHelper::TakeGroup(const wire::ClLeaderboard& group, bool force)
{
    Rank(group);
    // Read again after `Rank`, which has just stored the new rank; an older copy would overwrite
    // it.
    OwnPlace place = Place();
    place.Group = group.groupid();
    SetPlace(place);
    auto own = std::ranges::find_if(leaderboard, IsPlayer);
    // The score is a stage number from 1 and the index counts from 0, so score 8 means index 7.
    // Own progress at index 9 is then kept unless the change is forced. Taking the server's index
    // drops unsent stars and counts as synced.
    int index = own != leaderboard.end() ? std::max(0, own->score() - 1) : 0;
    if (force || progress.Get().Index < index || LifeHackHelper::IsHacked()) progress.Set({index, 0}, true);
}

void ChampionsLeagueHelper::Close()
{
    statusName = "CLOSED";
    endTime = 0;
    progress.Clear();
}

void ChampionsLeagueHelper::PlayerReset()
{
    leaderboard.clear();
}

Question<int> ChampionsLeagueHelper::Join(const std::string& nickname)
{
    Question<int> joined(wire::FAILED);
    BackendCaller::Instance().Send(Batch(CLJoinCommand(nickname), [answer = joined.Answerer()](const auto& reply) {
        // The new state is stored before the answer is given, so whoever waits for it already
        // finds the player in the league.
        if (reply && reply->status() == wire::SUCCESS) Instance().Joined(reply->leaderboard());
        answer(reply ? int(reply->status()) : int(wire::FAILED));
    }));
    return joined;
}

void ChampionsLeagueHelper::Joined(const wire::ClLeaderboard& group)
{
    statusName = "CONNECTED";
    TakeGroup(group, true);
    Changed();
    ShowOnMap();
    // The join reply brings only the group, so end, stages and prizes are asked for separately.
    // Status and group have to be stored first, because the status request includes the group only
    // for a player who is in.
    Batch status;
    CLGetStatusCommand::AddTo(status, false);
    BackendCaller::Instance().Send(std::move(status));
}

bool ChampionsLeagueHelper::ShouldShowRank()
{
    OwnPlace place = Place();
    return IsInChampionsLeague() || (place.Rank > 0 && place.Group > 0 && HighestLevel() >= LastLevel);
}

std::int64_t ChampionsLeagueHelper::SecondsLeft() const
{
    return SecondsUntil(endTime);
}

Question<bool> ChampionsLeagueHelper::AskForRanking()
{
    if (CanClaimRewards() && !leaderboard.empty())
        return Answered(true);  // the final one came with the news of the end
    Question<bool> known;
    BackendCaller::Instance().Send(Batch(CLGetLeaderboardCommand(), [answer = known.Answerer()](const auto& reply) {
        // Without a reply the earlier table stays as it was, and the answer is false.
        if (reply) {
            Instance().Rank(reply->leaderboard());
            Instance().Changed();
        }
        answer(reply.has_value());
    }));
    return known;
}

std::vector<RankedEntry> ChampionsLeagueHelper::Ranking() const
{
    Prizes prizes = ReadPrizes(rewards).value_or(Prizes());
    std::vector<RankedEntry> entries;
    for (const wire::ClMember& member : leaderboard) {
        // The place is the row in the sorted table, so equal scores still get different places and
        // with them different prizes.
        int place = int(entries.size()) + 1;
        auto prize = prizes.find(place);
        entries.push_back({place,
                           member.nickname(),
                           "",
                           {},
                           member.score(),
                           prize == prizes.end() ? Reward{} : prize->second,
                           IsPlayer(member)});
    }
    return entries;
}

Reward ChampionsLeagueHelper::OwnPrize() const
{
    Prizes prizes = ReadPrizes(rewards).value_or(Prizes());
    auto prize = prizes.find(OwnRank());
    return prize == prizes.end() ? Reward{} : prize->second;
}

Question<bool> ChampionsLeagueHelper::AskForPrize()
{
    // Without a readable prize list the server isn't asked, as the claim would go out with an
    // empty prize.
    if (!ReadPrizes(rewards)) return Answered(false);
    return TheClaim().Ask(Place().League, OwnPrize(), CLClaimCommand());
}

CoinsOnTheWay ChampionsLeagueHelper::TakePrize()
{
    // The claim is found by the same league id that `AskForPrize` used; `Close` leaves that id in
    // place.
    CoinsOnTheWay coins = TheClaim().Give(Place().League, Close);
    Changed();
    ShowOnMap();
    return coins;
}

}  // namespace game
