#pragma once
#include <optional>
#include <vector>

#include "game/backend/calls/Command.h"
#include "game/backend/progress/InventorySnapshot.h"
#include "game/core/player/LevelHelper.h"

namespace game {

struct FullSync {
    bool Succeeded = false;
    /// The server has kept what this device had.
    bool ClientChosen = false;
};

/// Brings device and server together: tells all that the server may not know, and takes over what it makes of that.
/// What the player earns, spends or wins meanwhile is added to it.
class SyncFullCommand : public CommandFor<wire::SyncFullMessage, wire::SyncFullResponseMessage, FullSync> {
public:
    SyncFullCommand() : CommandFor(wire::SYNC_FULL_MSG) {}
    /// There is something that the server doesn't know.
    static bool IsItReallyNeeded();

    wire::GenericMessage CreateBackendGenericMessage() override;
    void CallBack() override;

private:
    void Write(wire::SyncFullMessage& message) override;
    FullSync Succeeded(const wire::SyncFullResponseMessage& answer) override;
    void TakeLevels(const wire::SyncFullResponseMessage& answer) const;

    std::vector<LevelEntity> levels;
    /// Nothing when the device's own state isn't to be trusted.
    std::optional<InventorySnapshot> sent;
    wire::SyncFullMessage told;
};

}  // namespace game
