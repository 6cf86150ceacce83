#pragma once
#include <map>
#include <optional>
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/database/DatabaseManager.h"
#include "game/core/player/InventoryItemType.h"

namespace game {

/// The inventory as the backend tells it.
struct BackendInventory {
    int coins = 0, hammer = 0, anvil = 0, boxingGlove = 0, rocket = 0, bomb = 0, discoBall = 0, extra5Moves = 0,
        shuffle = 0, userType = 0, stars = 0, life = 0;
    /// The start of the refill period, as `DoubleDate` writes it.
    std::optional<std::string> lifeTime;
    /// Seconds.
    int unlimitedLife = 0;
};

/// What the player owns. Purchases and other exchanges run inside a `Transaction`, so that a killed game
/// never loses half of one.
class InventoryHelper : public Service<InventoryHelper> {
public:
    static constexpr float MaxDeltaInventorySyncTime = 5;
    static constexpr int DefaultUserCoins = 200;
    static constexpr int DefaultUserLife = 5;

    /// Real time since start at which the backend last sent its inventory; the requests that follow a return to the
    /// game are held back for `MaxDeltaInventorySyncTime` after it.
    static inline PerStart<float> DeltaInventorySyncTimeStamp = -5;
    static bool IsDeltaInventoryRecent();
    /// Coins whose flight to the display has not ended yet: displays show `CachedCoin() - DelayedCoins`.
    int DelayedCoins = 0;

    ~InventoryHelper();

    int CachedCoin() { return GetItemAmount(InventoryItemType::Coins); }
    int GetItemAmount(InventoryItemType type);
    void SetItemAmount(InventoryItemType type, int amount, Sync sync);
    /// Gives the new amount. Less than nothing is refused.
    int AddItemAmount(InventoryItemType type, int amount, Sync sync);
    /// False, and nothing spent, when there is not enough.
    bool SpendItemIfPossible(InventoryItemType type, int amount, Sync sync);

    bool IsSynced(InventoryItemType type) const;
    bool AreThereUnsyncedItems() const;
    void MarkInventoriesAsSynced();

    /// Whether all of these `UserType` flags are set.
    bool IsUserTypeExists(int bits);
    void SetUserType(int bits, Sync sync);
    /// Coins and lives of a new player.
    void SetInitialValues();
    void RemovePiggyBankCoins();

    /// Tells the backend in 4 seconds, with everything else that changes until then.
    void InventoryChanged();
    void ForceSyncServerNow();
    void SyncInventoryFromBackend(BackendInventory& inventory, bool markInventoriesSynced);
    void Reset();

private:
    Routine SyncLater();
    void Send(bool forced);
    void Store(struct InventoryItemEntity& item, int amount, Sync sync);

    Remembered<std::map<InventoryItemType, int>> amounts;
    Run waiting;
    bool syncPending = false;
    /// Tells the reply to the current request from late ones.
    int syncNumber = 0;
};

}  // namespace game
