#pragma once
#include <cstdio>
#include <string>

#include "engine/core/Characters.h"
#include "engine/files/Texts.h"

namespace game {

/// Numbers as players read them.
struct StringFormatUtils {
    /// With a narrow blank between thousands.
    static std::string FormatCoins(int coins)
    {
        std::string text = std::to_string(coins);
        for (int at = int(text.size()) - 3; at > 0; at -= 3)
            text.insert(at, "<size=80%> </size>");
        return text;
    }

    /// "05:30", from one hour on or when asked for "01:05:30".
    static std::string FormatSeconds(int seconds, bool showHours)
    {
        char text[40];
        if (seconds != 0 && (showHours || seconds >= 3600 || seconds <= -3600))
            std::snprintf(text, sizeof text, "%02d:%02d:%02d", seconds / 3600, seconds % 3600 / 60, seconds % 60);
        else
            std::snprintf(text, sizeof text, "%02d:%02d", seconds / 60, seconds % 60);
        return text;
    }

    /// The two largest units: "2d 5h", "5h 30m", "30m 5s". `withLeft` says "2d left", where that isn't too long.
    static std::string FormatTimeLeftString(int seconds, bool withLeft)
    {
        constexpr int Short = 5;
        const std::pair<int, const char*> units[] = {{seconds / 86400, "daysStr"},
                                                     {seconds / 3600 % 24, "hoursStr"},
                                                     {seconds / 60 % 60, "minutesStr"},
                                                     {seconds % 60, "secondsStr"}};
        auto tell = [&](int i) { return std::to_string(units[i].first) + engine::Texts::Get(units[i].second); };
        auto tellTwo = [&](int i) { return engine::Texts::Get("TwoUnits", {tell(i), tell(i + 1)}); };
        for (int i = 0; i < 2; ++i) {
            if (units[i].first == 0) continue;
            std::string text = units[i + 1].first > 0 ? tellTwo(i) : tell(i);
            return withLeft && engine::CountCharacters(text) <= Short ? engine::Texts::Get("timeLeft", {text}) : text;
        }
        return units[2].first > 0 ? tellTwo(2) : tell(3);
    }
};

}  // namespace game
