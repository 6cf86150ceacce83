#pragma once
#include "game/backend/calls/Reply.h"

namespace game {

/// What the player owned when the server was told, so that later changes are told apart from what the server answers.
class InventorySnapshot {
public:
    /// Brings the lives up to date first.
    static InventorySnapshot Now();
    /// What a new player begins with. The lives are those of now: none that was lost or gained counts as a change.
    static InventorySnapshot OfNewPlayer();

    /// In the server's terms.
    const wire::InventoryMetaData& Data() const { return data; }
    /// Nothing has been earned or spent since.
    bool IsSame() const;
    /// Whether unlimited lives were bought, or have been taken away, since.
    bool HasUnlimitedLifeChanged() const;
    /// Adds to the server's inventory what has changed since. False when there is nothing.
    bool AddChangesSince(wire::InventoryMetaData& inventory) const;

    /// Count by count, none of them below 0; lives up to the maximum.
    static void Add(wire::InventoryMetaData& inventory, const wire::InventoryMetaData& changes);

private:
    wire::InventoryMetaData data;
    /// Seconds that were granted, and those that were left of them.
    int unlimitedGranted = 0, unlimitedLeft = 0;
};

}  // namespace game
