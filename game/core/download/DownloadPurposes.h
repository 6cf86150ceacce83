/*
 * Puts "FB_" before an id: "12" gives "FB_12".
 */
#pragma once
#include <string>

namespace game {

struct DownloadPurposes {
    static std::string GetPurposeFbId(const std::string& fbId) { return "FB_" + fbId; }
};

}  // namespace game
