#pragma once
#include <optional>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/events/live/PlayerRecord.h"
#include "game/events/ranking/EventClaim.h"
#include "game/events/ranking/IRankedEvent.h"
#include "game/events/ranking/Prizes.h"

namespace game {

/// The star tournament: the server puts players who win levels into groups, and ranks them by their stars. A tournament
/// that the player is in stays until he has taken what he has won.
class StarTournamentEventManager : public AbstractEventManager, public IRankedEvent {
public:
    static constexpr EventType Type = EventType::StarTournament;
    enum States { StatusError, StatusOpen, StatusJoined, StatusClaimed, StatusThrottled };
    static constexpr const char* KeyStarTournament = "StarTournament";
    /// Seconds: it isn't offered any more when only so many are left.
    static constexpr int AnnouncementTime = 10800;
    /// Where the current player's event waits while another account plays.
    static std::string TempKey();

    /// The server doesn't answer for now.
    bool IsThrottled = false;
    /// The player has just come into a group.
    bool ShouldShowInfoPopup = false;
    /// Its icon: for who takes part, or still can.
    bool ShouldShowDisplay() const;
    bool ShouldShowAnnouncementPopup() const;
    void InfoPopupAnimationPlayed() { ShouldShowInfoPopup = false; }
    void AnnouncementPopupAnimationPlayed() { shouldAnnounce = false; }

    int Status() const { return status; }
    /// 0: in none.
    std::int64_t GroupId() const { return groupId; }
    void ThrottledByBackend() { IsThrottled = true; }
    void UpdateFromBackend(const wire::StStatusResponseMessage& reply);

    std::int64_t SecondsLeft() const override { return Duration(); }
    Question<bool> AskForRanking() override;
    std::vector<RankedEntry> Ranking() const override;
    int OwnRank() const override { return rank; }
    Reward OwnPrize() const override;
    bool IsPrizeDue() const override { return status == StatusJoined && Duration() == 0; }
    Question<bool> AskForPrize() override;
    CoinsOnTheWay TakePrize() override;

    void ProcessData(const EventEntity& newEvent) override;
    void Reset() override;
    void ResetAfterLogout() override;
    bool TryReset() override;

private:
    bool HasReachedLevel() const;
    void ParseState();
    void PersistState() const;

    PlayerRecord record;
    EventClaim claim;
    int status = StatusError;
    std::int64_t groupId = 0;
    int rank = 0;
    std::vector<wire::StMemberInfo> leaderboard;
    bool shouldAnnounce = false;
};

}  // namespace game
