#pragma once
#include <cstdint>
#include <functional>
#include <memory>
#include <optional>
#include <string>

#include "game/core/PerStart.h"
#include "game/publisher/analytics/AnalyticsTags.h"
#include "game/publisher/analytics/EventQueue.h"
#include "game/publisher/analytics/records/RewardAmounts.h"

namespace game {

struct CompletedPurchase;
struct FailedPurchase;
struct JsonTeamEdit;
struct LevelEndRecord;
struct LifeHackData;

/// What events tell about a team.
struct TeamFigures {
    std::int64_t Id = 0, Leader = 0;
    int Members = 0;
    int Score = 0;  ///< the highest levels of the members together
    /// Lives that the player has given in a week, and which one, as `MorvexDateTime::GetServerWeek` counts them.
    int HelpsCount = 0, HelpWeek = 0;
    /// 0 when the last help was in another week.
    int WeeklyHelps() const;
};

/// The analytics of the game: one call for each thing that is worth knowing, which becomes an event in a queue. Folders
/// below this one report through `Analytics::Send`. A report that fails costs nobody anything but itself. All of it is
/// for the main thread.
///
/// Unless it says otherwise an event has the player's level (the next one to win) as `L` and his id as `St1`. For who
/// is in the champions league, `L` is the negative number of the level that his stage plays.
class EventSender {
public:
    /// Where the events end: in the log. Whoever brings them to a server takes its place before the game starts. Runs
    /// on the queue's thread.
    static inline Slot<void(const EventData&)> Consume;

    static void Start();
    /// Once everything is consumed.
    static void Dispose();
    /// An event without a record gets the one that belongs to its name, if there is one.
    static void AddToQueue(EventData event);
    /// One that needs no call of its own.
    static void SendEventThreaded(const std::string& name, std::optional<int> v = {}, const std::string& st2 = "",
                                  const std::string& st3 = "");
    /// The level that is played, or chosen on the map, or else the next one to win.
    static int GetActiveLevelNo();

    // Levels.
    static void SendLevelStartEvent(int levelNo, const std::string& levelStartType, const std::string& levelName);
    static void SendLevelEndEvent(const LevelEndRecord& record);
    static void SendBoosterUse(const std::string& boosterName);

    // Coins and money. `V` is the price, or the coins before a purchase.
    static void SendSpendingData(const std::string& type, int coinsBeforePurchase, int costInCoins, bool success,
                                 const std::string& lifeRefillStatus);
    /// `triggerReason`: why the player came to the shop.
    static void SendBuyCoinsDialogOpenEvent(int coinsBeforePurchase, const std::string& triggerReason);
    /// For real money.
    static void SendPurchaseAnalyticsData(const CompletedPurchase& purchase);
    static void SendPurchaseAnalyticsData(const FailedPurchase& purchase);

    // Rewards, told once the player has them.
    static void SendZiboChestEvent(const RewardAmounts& rewards);
    static void SendStarChestEvent(const RewardAmounts& rewards);
    static void SendDailyBonusEvent(InventoryItemType type, int amount);
    static void SendCLRewardClaimEvent(const RewardAmounts& rewards);
    static void SendStClaimEvent(std::int64_t eventId, int rank, const RewardAmounts& rewards);
    /// `memberCount`: that share the prize.
    static void SendTtClaimEvent(std::int64_t eventId, int rank, int memberCount, const RewardAmounts& rewards);
    /// Without rewards for a chest that the team didn't fill.
    static void SendTeamChestEvent(std::int64_t teamId, std::int64_t eventId, int progress, int target,
                                   const RewardAmounts& rewards);

    // The player.
    static void SendChangeNameEvent(const std::string& oldName, const std::string& newName);
    /// Where a player got his name.
    enum CreateType { JoinedTeam = 0, CreatedTeam = 1, ChampionsLeague = 2, StarTournament = 3 };
    static void SendNickEvent(const std::string& nickName, CreateType type);
    static void SendLifeHackEvent(const LifeHackData& data, bool isRestored);
    /// The friends who play. Once in each run of the game.
    static void SendFriendsAnalyticsEvent(int highestLevel, int count);
    static void SendFacebookConnectEvent(int maxLevelBefore, std::int64_t userIdBefore, const std::string& referrer);
    static void SendFacebookDisconnectEvent(int maxLevelBefore, const std::string& logoutFbId,
                                            std::int64_t userIdBefore);

    // Teams.
    struct NewTeam {
        std::int64_t Id = 0;
        std::string Name, Country, Badge, Description;
        int RequiredLevel = 0;
        bool IsClosed = false;
    };
    static void SendCreateTeamEvent(const NewTeam& team);
    /// A nickname that was made with a team. `promisedCoins`: that the player gets for it.
    static void SendTeamNickEvent(const std::string& nickName, std::int64_t teamId, const std::string& country,
                                  CreateType type, int promisedCoins);
    /// `userId`: of somebody else than the player.
    static void SendTeamJoinEvent(const TeamFigures& team, const std::string& joinType, std::optional<int> channel,
                                  std::optional<std::int64_t> userId = {});
    static void SendTeamLeaveEvent(const TeamFigures& team, std::int64_t userId, bool isKicked);
    static void SendTeamEditEvent(std::shared_ptr<JsonTeamEdit> changes, bool isClosed, std::int64_t teamId);
    /// `teamId`, `teamLeaderId`: 0 when they aren't known.
    static void SendJoinRequestResponseEvent(bool accepted, std::int64_t teamId, std::int64_t teamLeaderId = 0);
    static void SendSuggestedTeamFullEvent(std::int64_t teamId, int secondsSinceSuggestion);
    static void SendLifeAskEvent(const TeamFigures& team, const std::string& messageId);
    static void SendLifeHelpEvent(const TeamFigures& team, const std::string& messageId);
    /// `host`: of the chat.
    static void SendLifeInboxErrorEvent(std::int64_t teamId, const std::string& host);
};

}  // namespace game
