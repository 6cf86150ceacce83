#pragma once
#include <map>
#include <string>

namespace game {

/// The publisher's counters of this device. Fields that only other builds use are kept.
struct PlayerData {
    /// The highest level won when the record was made.
    int CurLevel = 0;
    float CurCoin = 0, CurDiamond = 0;
    /// Moves that levels 11 to 190 have fewer.
    int Move = 0;
    int FailCount = 0;
    /// Interstitials and videos that were shown.
    int InterCount = 0, RewardedCount = 0;
    float GameTime = 0;
    /// Sum of the bought products' units.
    float PurchaseAmount = 0;
    bool newInstall = true;
    int Ver = 0;
    /// The player came by an advert, and sees more of them.
    bool IsCPE = false;
    int ConvertLevel = 0;
    std::string installDate;
    /// 1 when it was passed.
    std::map<std::string, int> dictPassedLevel;
    bool engaged = false;
};

}  // namespace game
