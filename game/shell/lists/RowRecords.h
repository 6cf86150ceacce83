#pragma once
#include <cstdint>
#include <memory>
#include <optional>
#include <string>

#include "engine/scene/Ref.h"
#include "game/Prelude.h"
#include "game/shell/lists/MultipleHeightPooledVSC.h"

// What the rows of the game's lists show. Screens fill the records, rows read them.

namespace game {

// Of the folders above, which own the rows.
struct LeaderboardItemEntity;
struct PlayersLeaderboardEntity;
struct TeamLeaderboardItemEntity;
struct SuggestedTeam;
class FacebookLeaderboardTabPage;
class PlayersLeaderboardTabPage;
class TeamLeaderboardTabPage;
class LivesInbox;
class MyTeamTab;
class SocialHelper;

/// A row of one of the three leaderboards. `OrderNo` counts from 0.
template <class EntityType, class Page>
struct LeaderboardRow {
    std::shared_ptr<const EntityType> Entity;
    int OrderNo = 0;
    Ref<Page> TabPage;
    Ref<SocialHelper> CurrentSocialHelper;
};
using FacebookLeaderboardScrollItemData = LeaderboardRow<LeaderboardItemEntity, FacebookLeaderboardTabPage>;
using PlayersLeaderboardScrollItemData = LeaderboardRow<PlayersLeaderboardEntity, PlayersLeaderboardTabPage>;
using TeamLeaderboardScrollItemData = LeaderboardRow<TeamLeaderboardItemEntity, TeamLeaderboardTabPage>;

/// A member of a team.
struct FriendEntryData {
    std::string Nick;
    std::int32_t UserId = 0;
    /// From 1.
    int OrderNo = 0;
    int HelpCount = 0, HelpWeek = 0, MaxLevelReached = 0;
    bool IsManagerOfTeam = false, IsCurrentUser = false, CanBeKicked = false;
    Ref<SocialHelper> CurrentSocialHelper;
    /// Null for another team than the player's own.
    Ref<MyTeamTab> CurrentTab;
    /// In the champions league.
    int CLScore = 0;
};

/// A gift of the inbox.
struct LivesScrollItemData {
    /// The sender's.
    std::string Name;
    std::optional<std::int32_t> Id;
    Ref<LivesInbox> Inbox;
    /// As in `InboxEntity`.
    int Type = 0;
};

struct TeamEntryData {
    std::shared_ptr<const SuggestedTeam> CurrentSuggestedTeam;
    Ref<SocialHelper> CurrentSocialHelper;
    /// Where the player found the team.
    int Referral = 0;
};

struct StarTournamentEntryData {
    std::string NickName, TeamName, TeamBadge;
    bool IsCurrentUser = false;
    std::int64_t UserId = 0;
    std::int32_t TeamId = 0;
    int Rank = 0, StarScore = 0;
    /// 0: no reward.
    int RewardItemId = 0, RewardAmount = 0;
};

/// What a member has given to the team's chest.
struct TeamChestEntryData {
    std::string Nick;
    std::int64_t UserId = 0;
    int OrderNo = 0, StarCount = 0;
    bool IsManagerOfTeam = false, IsCurrentUser = false;
};

/// A member of the player's team in a tournament, or the line between two groups of them.
struct TeamTournamentPlayerEntryData : VariableHeightEntry {
    static constexpr int Separator = 0, Member = 1;
    int Type = Separator;
    std::string Nickname;
    bool IsCurrentUser = false, IsTeamLeader = false;
    int Rank = 0, StarScore = 0;
    std::int64_t UserId = 0;
};

struct TeamTournamentTeamEntryData {
    std::string TeamName, TeamBadge;
    std::int64_t TeamId = 0;
    bool IsCurrentTeam = false;
    int Rank = 0, StarScore = 0, RewardAmount = 0;
};

}  // namespace game
