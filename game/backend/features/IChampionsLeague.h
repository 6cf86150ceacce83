#pragma once
#include <optional>

#include "game/backend/calls/Reply.h"
#include "game/backend/features/Feature.h"

namespace game {

struct IChampionsLeague : Feature<IChampionsLeague> {
    virtual bool IsInChampionsLeague() { return false; }
    /// The player has come far enough to ask for it.
    virtual bool ShouldCheckChampionsLeague() { return false; }
    virtual wire::ClStatusType Status() { return wire::CLOSED; }
    virtual int LeagueId() { return 0; }
    virtual int GroupId() { return 0; }

    /// The stage, from 1, and the level that is played there.
    virtual int LevelNo() { return 1; }
    virtual int Level() { return 1; }
    virtual int TotalStarCountSinceLevelSync() { return 0; }
    virtual bool IsLevelsSynced() { return true; }
    /// The server has this stage and counts these stars. Both may have moved on since.
    virtual void LevelSynced(int /*stage*/, int /*stars*/) {}

    /// The league's state for the player, asked for when the map was entered, or `onTime`, while it is shown. Nothing
    /// when no answer came.
    virtual void StatusReceived(const std::optional<wire::ClStatusResponseMessage>&, bool /*onTime*/) {}
};

}  // namespace game
