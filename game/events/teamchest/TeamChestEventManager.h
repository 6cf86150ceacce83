#pragma once
#include <optional>

#include "game/backend/calls/Reply.h"
#include "game/core/stores/Stored.h"
#include "game/events/chests/ChestHelper.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/events/live/PlayerRecord.h"
#include "game/events/teamchest/TeamChestDao.h"

namespace game {

/// The team chest: a team collects stars together, and when there are enough each member may open it once. A full chest
/// waits for three days after the event.
class TeamChestEventManager : public AbstractEventManager {
public:
    static constexpr EventType Type = EventType::TeamChest;
    /// As the server says.
    enum States { ChestStatusError, ChestStatusOpen, ChestStatusSucceed, ChestStatusFailed, ChestStatusClaimed };
    /// That has to be won.
    static constexpr int MinLevel = 22;
    static constexpr const char* KeyDisplayStatus = "TeamChestDisplayStatus";
    static constexpr const char* KeyChestInfo = "TeamChestInfo";
    static constexpr const char* KeyOpened = "TeamChestOpened";
    /// Seconds that a finished chest may stay on the map after its end.
    static constexpr int ExtraTime = 86400;
    enum DisplayStatus { NotKnown, Open, Succeed, Finished };

    /// Stars that the team needs; 0 while it isn't known.
    int ChestTarget = 0;
    std::int64_t TeamLeader = 0;
    std::string TeamBadge;
    DisplayStatus TeamChestDisplayState = NotKnown;
    /// The event is new to the player.
    bool ShouldShowInfoPopupAutomatically = false;
    /// What the map tells now has pointed at the chest: another newcomer waits for the next time.
    static inline PerStart<bool> DidShowTeamChestTutorial = false;

    /// Until the chest leaves the map.
    std::int64_t ExtendedDuration() const { return SecondsUntil(extendedTime); }
    std::optional<TeamChestEntity> ChestEntity() const;
    std::vector<TeamChestEntity> ChestMembers() const;
    enum MemberStatus { UserNotClaimed, UserClaimed, UserDismissed };
    /// Whether the player has opened a chest of this event. `UserDismissed`: none is meant for him.
    MemberStatus OwnStatus() const;
    /// The team has filled it, and the player hasn't opened his. The server may call it claimed for others' sake.
    bool CanOpen() const;
    /// Brings what the server knows of it by now.
    Question<bool> AskForStatus() const;

    void LevelWin(int stars);
    void StarCountsDisplayed() const { TeamChestDao::Instance().UpdateLastStarCountsWithCurrentOnes(); }
    /// Or joined another one.
    void LeaveTeam();
    /// What is in it is the player's at once; the server learns of it as soon as it can. Nothing when it isn't his to
    /// open.
    std::optional<OpenedChest> OpenChest();

    static bool IsInTeam();
    /// The team of an opened chest that the server doesn't know of yet; 0: none.
    static std::int64_t ClaimedTeamId();
    static void ClaimRewardsSynced();

    /// What the team has reached is known.
    bool HasTeamTotal() const { return ChestEntity().has_value(); }
    void PersistTeamChestInfo(const wire::TcStatusResponseMessage& status);

    bool IsForPlayer() const override;
    void ProcessData(const EventEntity& newEvent) override;
    void Reset() override;
    void ResetAfterLogout() override;
    bool TryReset() override;

private:
    void ParseTeamChestInfo();
    void ParseTeamChestState();
    void PersistTeamChestState(DisplayStatus state);
    /// The same, but nobody hears of it. True when it is another one.
    bool ChangeTo(DisplayStatus state);
    void SaveTeamChestState() const;
    bool HasOpened() const;
    /// Tells analytics how the event ended, once: with what the player found in the chest, or without anything when the
    /// team didn't fill it.
    void TellResult(const Rewards& content) const;

    /// The last event whose result was told.
    static inline Stored<std::string> info{KeyChestInfo};
    /// Until the server knows of it.
    static inline StoredForServer<std::int64_t> claimedTeam{KeyChestInfo};
    static inline StoredOnce<> toldEvent{KeyChestInfo};
    PlayerRecord record;
    /// The last event whose chest the player has opened here, whatever the server knows.
    PlayerRecord opened;
    /// Until when it stays on the map.
    std::int64_t extendedTime = 0;
};

}  // namespace game
