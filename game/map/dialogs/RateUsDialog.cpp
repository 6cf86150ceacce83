/*
 * Decides at which levels to ask for a rating, and remembers in stored values the level last asked
 * at and whether the player went to the store. The caller asks ShouldDisplayRateUsForLevel first
 * and reports with RateUsDisplayedForLevel, which is what prevents a second request at the same
 * level.
 */
#include "game/map/dialogs/RateUsDialog.h"

#include <algorithm>

#include "engine/device/Device.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/Numbers.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/stores/Stored.h"
#include "game/map/Episodes.h"
#include "game/shell/dialogs/DialogPage.h"

namespace game {

namespace {

Stored<bool> hasRated{RateUsDialog::KeyRateUs};
Stored<int> askedAt{RateUsDialog::KeyRateLevel};
// Must stay in ascending order for the binary search.
constexpr int RateLevels[] = {10, 26, 45, 68, 95, 113, 137, 154, 178, 205};

}  // namespace

const Template RateUsDialog::Prefab =
    DialogTemplate<RateUsDialog>("RateUsDialog", [](RateUsDialog& dialog, DialogPage& page) {
        page.Title("RateUsTitle");
        page.HeaderPicture("dialogs/header_rate_us");
        page.CloseButton();
        page.Text("RateUsMessage", "body", {}, 3);
        page.Button("RateUs", "wideGreen", Call(dialog, &RateUsDialog::OnRateClick));
    });

bool RateUsDialog::ShouldDisplayRateUsForLevel(int level)
{
    // After asking at 26, level 26 fails the last test and 45 passes. For the rating, it counts
    // that a value is stored, not which.
    return NetworkHelper::IsThereConnection() && !hasRated.IsStored() && IsInRateLevels(level) && askedAt < level;
}

bool RateUsDialog::IsInRateLevels(int level)
{
    if (std::ranges::binary_search(RateLevels, level)) return true;
    // Past 205 the second level of an episode qualifies: if one starts at 221, that is 222.
    return level > std::ranges::max(RateLevels) && level == Episodes::Levels(Episodes::OfLevel(level)).First + 1 &&
           MorvexNativeTools::Instance().CanShowNativeReviewPopup();
}

void RateUsDialog::RateUsDisplayedForLevel(int level)
{
    if (IsInRateLevels(level)) askedAt = level;
}

void RateUsDialog::OnRateClick()
{
    Device::OpenUrl(Constants::StoreUrlString());
    hasRated = true;
    Close();
}

}  // namespace game
