#pragma once
#include <cstdint>
#include <vector>

#include "game/backend/calls/Reply.h"
#include "game/backend/features/Feature.h"

namespace game {

/// As stored and as told by the server.
enum class EventType { CrownRush = 1, TeamChest = 3, StarTournament = 4, TeamTournament = 6 };

struct ITeamChestEvent {
    enum States { ChestStatusError, ChestStatusOpen, ChestStatusSucceed, ChestStatusFailed, ChestStatusClaimed };
    virtual int EventId() = 0;
    /// What the team has reached is known.
    virtual bool HasTeamTotal() = 0;
    virtual void PersistTeamChestInfo(const wire::TcStatusResponseMessage& status) = 0;

protected:
    ~ITeamChestEvent() = default;
};

struct IStarTournamentEvent {
    enum States { StatusError, StatusOpen, StatusJoined, StatusClaimed, StatusThrottled };
    virtual int EventId() = 0;
    virtual int Status() = 0;
    /// 0: in none.
    virtual std::int64_t GroupId() = 0;
    virtual void ThrottledByBackend() = 0;
    virtual void UpdateFromBackend(const wire::StStatusResponseMessage& status) = 0;

protected:
    ~IStarTournamentEvent() = default;
};

struct ITeamTournamentEvent {
    enum States { StatusError, StatusOpen, StatusJoined, StatusFinished, StatusThrottled };
    virtual int EventId() = 0;
    virtual int Status() = 0;
    virtual std::int64_t GroupId() = 0;
    /// Seconds that are left.
    virtual std::int64_t Duration() = 0;
    virtual void ThrottledByBackend() = 0;
    virtual void UpdateFromBackend(const wire::TtStatusResponseMessage& status) = 0;

protected:
    ~ITeamTournamentEvent() = default;
};

struct ILiveEvents : Feature<ILiveEvents> {
    // Null while there is none for the player.
    virtual ITeamChestEvent* TeamChest() { return nullptr; }
    virtual IStarTournamentEvent* StarTournament() { return nullptr; }
    virtual ITeamTournamentEvent* TeamTournament() { return nullptr; }

    /// The team of a team chest that was claimed, and whose claim the server doesn't know yet; 0: none.
    virtual std::int64_t ClaimedTeamId() { return 0; }
    virtual void ClaimRewardsSynced(std::int64_t /*teamId*/) {}

    /// All that there are now.
    virtual void UpdateEventsFromBackend(const std::vector<wire::EventData>&) {}
    /// Brings back an event that was set aside while the player logged in again.
    virtual void InsertTempEvents(EventType) {}
    virtual void ProcessEligibleEvents(EventType) {}
    /// With its icon.
    virtual void ResetAndRemoveEvent(EventType, int /*eventId*/) {}
};

}  // namespace game
