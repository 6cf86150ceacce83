/*
 * Two small syncs, one for levels and one for items, that remember what they told. The level
 * command takes its list when it is made, the inventory command its snapshot when it is written.
 */
#pragma once
#include <vector>

#include "game/backend/calls/Command.h"
#include "game/backend/progress/InventorySnapshot.h"
#include "game/core/player/LevelHelper.h"

namespace game {

/// Tells the server which levels were won since it last confirmed any.
class SyncLevelCommand : public CommandFor<wire::SyncLevelMessage> {
public:
    SyncLevelCommand();
    // Needs a command, as it looks at the list from the constructor; IsValid asks the store again.
    bool ShouldPerformed() const { return !levels.empty(); }
    bool IsValid() const override;

    // The full sync uses it too, so both describe a level alike.
    static wire::UserLevelProgressMetaData MetaDataOf(const LevelEntity& level);

private:
    void Write(wire::SyncLevelMessage& message) override;
    bool Succeeded(const NoBody&) override;

    std::vector<LevelEntity> levels;
};

/// Tells the server what the player owns.
class SyncInventoryCommand : public CommandFor<wire::SyncInventoryMessage, wire::SyncInventoryResponseMessage> {
public:
    SyncInventoryCommand() : CommandFor(wire::SYNC_INVENTORY_MSG) {}
    static bool ShouldPerformed();
    bool IsValid() const override { return ShouldPerformed(); }

private:
    void Write(wire::SyncInventoryMessage& message) override;
    bool Succeeded(const wire::SyncInventoryResponseMessage& answer) override;

    // Means nothing before Write; Succeeded holds it against what is owned by then.
    InventorySnapshot sent;
};

}  // namespace game
