#pragma once
#include <optional>
#include <vector>

#include "engine/core/Signal.h"
#include "game/backend/calls/Reply.h"
#include "game/board/level/LevelListener.h"
#include "game/core/Service.h"
#include "game/core/identity/Constants.h"
#include "game/core/outward/PlayerListener.h"
#include "game/core/stores/Stored.h"
#include "game/events/ranking/EventClaim.h"
#include "game/events/ranking/IRankedEvent.h"

namespace game {

/// The champions league, for who has won all levels: stages one after another, ranked within a group. The server's
/// stage counts when it is ahead, else the own one.
class ChampionsLeagueHelper : public Service<ChampionsLeagueHelper>,
                              public IRankedEvent,
                              public ILevelListener,
                              public IPlayerListener {
public:
    /// That has to be won.
    static constexpr int LastLevel = Constants::TotalLevel;
    /// The server's last level; above it nobody is in the league.
    static constexpr int MostLevels = 1700;

    Signal<> Changed;
    bool CanJoinChampionsLeague();
    bool CanClaimRewards() { return Status() == wire::FINISHED; }
    int MoveCount();
    /// While the player is in a league, and with his last place until the next one.
    bool ShouldShowRank();
    /// Asks for a place in it; an empty name when the server knows one.
    Question<int> Join(const std::string& nickname);

    bool IsInChampionsLeague();
    /// The player has come far enough to ask for it.
    bool ShouldCheckChampionsLeague();
    wire::ClStatusType Status() { return StoredStatus(); }
    int LeagueId() { return int(Place().League); }
    int GroupId() { return int(Place().Group); }
    /// The stage, from 1, and the level that is played there.
    int LevelNo() { return progress.Get().Index + 1; }
    int Level() { return CurrentStage().Level; }
    int TotalStarCountSinceLevelSync() { return progress.Get().Stars; }
    /// A team chest is over: what the server hasn't heard of doesn't count for the next one.
    void ResetTotalStarCount();
    bool IsLevelsSynced();
    /// The server has this stage and counts these stars. Both may have moved on since.
    void LevelSynced(int stage, int stars);
    /// The league's state for the player, asked for when the map was entered, or `onTime`, while it is shown. Nothing
    /// when no answer came.
    void StatusReceived(const std::optional<wire::ClStatusResponseMessage>& reply, bool onTime);

    std::int64_t SecondsLeft() const override;
    Question<bool> AskForRanking() override;
    std::vector<RankedEntry> Ranking() const override;
    int OwnRank() const override { return int(Place().Rank); }
    Reward OwnPrize() const override;
    bool IsPrizeDue() const override { return StoredStatus() == wire::FINISHED; }
    Question<bool> AskForPrize() override;
    CoinsOnTheWay TakePrize() override;

    void LevelWon(const LevelResult& result) override;
    void LevelCompleted(const LevelResult& result) override;
    void PlayerReset() override;

private:
    /// Stages won, and stars that the server doesn't know of.
    struct Way {
        int Index = 0, Stars = 0;

        std::string AsString() const;
        static std::optional<Way> Parse(const std::string& text);
    };
    struct Stage {
        int Level = 1, Moves = 1;
    };
    /// The player finds group and rank again when he comes back to his account.
    struct OwnPlace {
        std::int64_t League = 0, Group = 0, Rank = 0;
    };
    static OwnPlace Place();
    static void SetPlace(const OwnPlace& place);
    static wire::ClStatusType StoredStatus();
    /// Of a text with a level and the moves it has more on each line. None unless all of it makes sense.
    static std::vector<Stage> ReadStages(const std::string& text);
    static Stage CurrentStage();
    void Update(const wire::ClStatusResponseMessage& reply);
    /// Sorts the table and finds the player's place in it.
    void Rank(const wire::ClLeaderboard& group);
    /// The stage too; `force`: even when the player is further than the server knows.
    void TakeGroup(const wire::ClLeaderboard& group, bool force);
    void Joined(const wire::ClLeaderboard& group);
    /// The league is over. The player's place stays.
    static void Close();

    /// Each names a `PlayerRecord` as well.
    static constexpr const char *KeyGroup = "ChampionsLeagueGroup", *KeyRank = "ChampionsLeagueRank";
    static inline Stored<std::int64_t> leagueId{"ChampionsLeagueId", 0, ClearedBy::AccountChange},
        groupId{KeyGroup, 0, ClearedBy::AccountChange}, endTime{"ChampionsLeagueEndTime", 0, ClearedBy::AccountChange};
    static inline StoredOnce<> rank{KeyRank};
    static inline Stored<std::string> statusName{"ChampionsLeagueStatus", "CLOSED", ClearedBy::AccountChange},
        levels{"ChampionsLeagueLevels", "", ClearedBy::AccountChange},
        rewards{"ChampionsLeagueRewards", "", ClearedBy::AccountChange};
    static inline StoredForServer<Way> progress{"ChampionsLeagueLevelIndex", ClearedBy::AccountChange};
    std::vector<wire::ClMember> leaderboard;
    int starsOfStage = 0;  ///< of the one last won, counted before its finale
};

}  // namespace game
