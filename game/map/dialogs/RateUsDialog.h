#pragma once
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// Asks the player to rate the game in the store: at most once at each of some levels, and never again once the player
/// has gone there.
class RateUsDialog : public SimpleDialog {
public:
    static const Template Prefab;
    static constexpr const char *KeyRateUs = "Key_Rate_Us", *KeyRateLevel = "Key_Rate_Level";

    static bool ShouldDisplayRateUsForLevel(int level);
    static bool IsInRateLevels(int level);
    static void RateUsDisplayedForLevel(int level);

    void OnRateClick();
};

}  // namespace game
