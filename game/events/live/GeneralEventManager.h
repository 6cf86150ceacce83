#pragma once
#include <map>
#include <memory>

#include "engine/core/Signal.h"
#include "game/backend/features/ILiveEvents.h"
#include "game/core/Service.h"
#include "game/core/outward/PlayerListener.h"
#include "game/core/stores/Stored.h"
#include "game/events/live/AbstractEventManager.h"
#include "game/events/startournament/StarTournamentEventManager.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"

namespace game {

class CrownRushEventManager;

/// The live events that run for this player. Whoever needs one asks for it each time: it may be over the next moment.
class GeneralEventManager : public Service<GeneralEventManager>, public ILiveEvents, public IPlayerListener {
public:
    /// Null while there is none. One that is over stays as long as the player has something to get from it.
    CrownRushEventManager* CrownRush();
    StarTournamentEventManager* StarTournament() override;
    TeamTournamentEventManager* TeamTournament() override;
    TeamChestEventManager* TeamChest() override;

    std::int64_t ClaimedTeamId() override { return TeamChestEventManager::ClaimedTeamId(); }
    void ClaimRewardsSynced(std::int64_t) override { TeamChestEventManager::ClaimRewardsSynced(); }

    /// What the map shows of the events is no longer true.
    Signal<> Changed;

    /// At the start of the program: takes up the events that are stored.
    void Init();
    void ProcessData(const EventEntity& event);
    void ProcessEligibleEvents(EventType type) override;
    void InsertTempEvents(EventType type) override;
    void UpdateEventsFromBackend(const std::vector<wire::EventData>& all) override;

    // They do nothing when another event of that type runs; 0 stands for any.
    void ResetEvent(EventType type, int eventId);
    void ResetAndRemoveEvent(EventType type, int eventId) override;
    /// False when the player has something to get from it.
    bool TryResetEvent(EventType type, int eventId);

    /// Ends the events when the clock stands two minutes or more before the time at which the first of them began.
    void CheckDuration();
    void PlayerReset() override;

private:
    template <class Manager>
    Manager* Running(EventType type);
    AbstractEventManager* Find(EventType type, int eventId);

    /// Seconds from the moment at which the first event was taken up to the last one that 32 bits can tell.
    static inline StoredOnce<> clockMark{"KeyEventDuration"};
    std::map<EventType, std::unique_ptr<AbstractEventManager>> managers;
};

}  // namespace game
