#pragma once
#include <cstdint>
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/clock/DoubleDate.h"
#include "game/core/player/InventoryItemType.h"
#include "game/core/stores/Stored.h"

namespace game {

struct LifeData {
    /// Seconds until the next life; the whole refill period when lives are full.
    int TimeLeft = 0;
    int LivesCount = 0;
};

/// The player's lives: a life comes back every half hour until there are five; unlimited lives cost nothing.
class LifeStatusHelper : public Service<LifeStatusHelper> {
public:
    static constexpr int MaximumLifes = 5;
    static constexpr int DefaultNumberOfSecondsForRefill = 1800;
    static constexpr int LifeHackCheckBufferTime = 300;
    static constexpr const char* KeyLifeTimer = "life_dt";
    static constexpr const char* KeyUnlimited = "life_u";
    static constexpr const char* KeyBeforeFocus = "life_bf";
    static constexpr const char* KeyEarnedLife = "life_in";
    static constexpr const char* KeyPassedTime = "life_in_time";
    static constexpr const char* KeyLifeAtStake = "life_lv";

    int CurrentFillDuration = DefaultNumberOfSecondsForRefill;

    /// The stored state was replaced.
    void ReInit();
    int GetNumberOfLives() const;
    /// Gives the lives that have come back since the last call.
    LifeData CurrentLifeData();
    /// False when there is none. Free during unlimited lives.
    bool UseLife();
    /// One more, up to the maximum. Settles the life at stake.
    void IncreaseLife(Sync sync);
    /// Whether the last `UseLife` has taken a life that may still come back.
    bool IsLifeAtStake() const { return lifeAtStake; }
    void SettleLife() { lifeAtStake = false; }
    void Refill();

    /// Seconds of unlimited lives that are left.
    int GetUnlimitedLifeTime();
    void AddUnlimitedLife(int hours);
    void UpdateUnlimitedLifeFromBackend(int seconds, Sync sync);
    void ResetUnlimitedLife();

    /// `lifeTime` is absent when the backend knows of no refill.
    void UpdateLifeAndTimeFromBackend(int lives, const std::optional<std::string>& lifeTime);
    /// The start of the refill period, for the backend.
    std::string GetSyncTime();
    /// The game is left. Should the clock be set back meanwhile, the next life has still come as far as it has now.
    void SaveBeforeFocus();

    /// Whether the lives that came back since the last server time can have come back until `serverTime`, in
    /// milliseconds since 1970.
    bool CheckEarnedLifeCountIsValid(std::int64_t serverTime) const;
    static int MaxLifeCountInTime(std::int64_t begin, std::int64_t end);
    void ResetEarnedLifeCount();
    void ResetLifeAfterHack();

private:
    void SaveLifeCount(int count, Sync sync);
    void SaveLastLifeSpentDate(const DoubleDate& date, bool check,
                               const std::optional<std::string>& inventoryLifeTime = {});

    /// The start of the refill period.
    static inline Stored<DoubleDate> lastLifeSpent{KeyLifeTimer};
    static inline Stored<DoubleDate> unlimitedUntil{KeyUnlimited};
    /// Seconds of the refill period that had passed when the game was last left, and at the last server time.
    static inline StoredOnce<> passedBeforeFocus{KeyBeforeFocus}, passedAtServerTime{KeyPassedTime};
    /// Since the last server time.
    static inline StoredOnce<> earnedLives{KeyEarnedLife};
    static inline StoredOnce<bool> lifeAtStake{KeyLifeAtStake, true};
    /// Readings in a row in which the clock stood before the start of the refill period.
    int waitForServerTime = 0;
};

}  // namespace game
