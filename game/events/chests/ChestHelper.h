#pragma once
#include <optional>

#include "engine/core/Signal.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/win/WinSettlement.h"
#include "game/core/Service.h"
#include "game/core/outward/PlayerListener.h"
#include "game/core/stores/Stored.h"
#include "game/events/rewards/Reward.h"

namespace game {

enum class ChestKind { Level, Star, Team };

/// What was in a chest. It belongs to the player already.
struct OpenedChest {
    Rewards Content;
    CoinsOnTheWay Coins;
};

/// The chests that reward progress: when they are ready, and what is in them. A level chest waits at every tenth level;
/// the star chest fills with the stars won on levels.
class ChestHelper : public Service<ChestHelper>, public ILevelListener, public IPlayerListener {
public:
    static constexpr int StarChestCollectCount = WinSettlement::StarChestSize;
    /// The level on which the player stood when the last level chest was opened.
    static constexpr const char* KeyZiboChest = "ZiboChest";

    /// Won with the last level, and not flown into the chest's icon yet.
    int StarCollectCount = 0;

    bool StarChestAvailable() const;
    int StarCount() const;
    bool UserHasStarChest() const;
    /// The level to reach for the next one.
    int GetNextZiboChestLevel();
    bool UserHasZiboChest();

    /// Draws what is in the chest, gives it and closes the chest again, all at once: a game that is killed finds it
    /// either paid or still to be opened. Nothing when it isn't ready.
    std::optional<OpenedChest> OpenZiboChest();
    std::optional<OpenedChest> OpenStarChest();
    /// After each of them.
    Signal<ChestKind, Rewards> Opened;

    // Drawn anew by each call.
    Rewards GetZiboChestRewards() const;
    Rewards GetStarChestRewards() const;
    Rewards GetTeamChestRewards() const;

    int GetCurrentZiboChestLevel();
    bool IsZiboChestSynced();
    /// The server has this level. It may have moved on since.
    void ZiboChestSynced(int level);
    /// The server's level replaces the own one. None can lie above the player's next level.
    void SyncChestsFromBackend(int level);

    void LevelStarting() override { StarCollectCount = 0; }
    void LevelCompleted(const LevelResult& result) override;
    void PlayerReset() override { StarCollectCount = 0; }

private:
    static inline StoredForServer<int> openedAt{KeyZiboChest, ClearedBy::AccountChange};
    std::optional<OpenedChest> Open(ChestKind kind, Rewards content, const std::function<void()>& close);
};

}  // namespace game
