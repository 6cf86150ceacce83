/*
 * Sends the level chest's current level and, when the server has accepted it, marks that same
 * level as synced.
 */
#pragma once
#include "game/backend/calls/Command.h"
#include "game/events/chests/ChestHelper.h"

namespace game {

/// Tells the server the level chest's level.
class SyncChestCommand : public CommandFor<wire::SyncChestMessage> {
public:
    SyncChestCommand() : CommandFor(wire::SYNC_CHEST_MSG) {}

private:
    void Write(wire::SyncChestMessage& message) override
    {
        // Remembered, because the level may have changed before the answer comes; Succeeded must
        // confirm what was really sent.
        sent = ChestHelper::Instance().GetCurrentZiboChestLevel();
        message.mutable_chests()->set_zibochest(sent);
    }
    bool Succeeded(const NoBody&) override
    {
        ChestHelper::Instance().ZiboChestSynced(sent);
        return true;
    }

    int sent = 0;
};

}  // namespace game
