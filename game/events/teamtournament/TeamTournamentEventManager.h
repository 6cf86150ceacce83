#pragma once
#include <optional>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/events/live/PlayerRecord.h"
#include "game/events/ranking/EventClaim.h"
#include "game/events/ranking/IRankedEvent.h"

namespace game {

/// The team tournament: teams are ranked by the stars of their members, who share what their team wins. The icon stays
/// for a day after the player has seen the result.
class TeamTournamentEventManager : public AbstractEventManager, public IRankedEvent {
public:
    static constexpr EventType Type = EventType::TeamTournament;
    enum States { StatusError, StatusOpen, StatusJoined, StatusFinished, StatusThrottled };
    /// That has to be won.
    static constexpr int MinLevel = 21;
    static constexpr const char* KeyTeamTournament = "TeamTournament";
    /// Seconds: it isn't offered any more when only so many are left.
    static constexpr int AnnouncementTime = 90000;
    static constexpr int AdditionalExtraTime = 86400;
    /// Where the current player's event waits while another account plays.
    static std::string TempKey();

    /// The server doesn't answer for now.
    bool IsThrottled = false;
    /// The team has just come in, or the result is there.
    bool ShouldShowInfoPopup = false;
    bool ShouldAnnounce = false;
    /// Members who share the team's prize.
    int RewardedMemberCount = 0;

    bool ShouldShowDisplay() const;
    bool IsUserDisabled() const { return disabled == 1; }
    /// Members that a team needs to win something; 0 when it isn't known.
    int UserRewardLimit() const;
    /// `isDisabled`: who leaves a team in the middle of a tournament takes no further part in it.
    void LeaveTeam(bool isDisabled);

    int Status() const { return status; }
    std::int64_t GroupId() const { return groupId; }
    void ThrottledByBackend() { IsThrottled = true; }
    void UpdateFromBackend(const wire::TtStatusResponseMessage& reply);

    std::int64_t SecondsLeft() const override { return Duration(); }
    Question<bool> AskForRanking() override;
    std::vector<RankedEntry> Ranking() const override;
    std::vector<RankedEntry> Members() const override;
    int OwnRank() const override;
    Reward OwnPrize() const override;
    bool IsPrizeDue() const override { return ShouldShowDisplay() && status == StatusFinished && extraTime == 0; }
    Question<bool> AskForPrize() override;
    CoinsOnTheWay TakePrize() override;

    void ProcessData(const EventEntity& newEvent) override;
    void Reset() override;
    void ResetAfterLogout() override;
    bool TryReset() override;

private:
    struct Config {
        std::vector<int> Rewards;
        int UserRewardLimit = 0;
    };
    /// Nothing when it can't be read.
    std::optional<Config> ReadConfig() const;
    void ParseState();
    void Save() const;
    /// And tells that it has changed.
    void PersistState() const;
    /// The server knows better in which team the player is.
    void TakeTeam(const wire::TtStatusResponseMessage& reply) const;
    void Forget();

    PlayerRecord record;
    EventClaim claim;
    int status = StatusError, disabled = 0;
    /// Until when the icon stays; 0 before the player has seen the result.
    std::int64_t groupId = 0, extraTime = 0;
    std::int64_t lastUpdated = 0;
    std::vector<wire::TtTeamInfo> leaderboard;
    std::vector<wire::TtMemberInfo> myTeam;
};

}  // namespace game
