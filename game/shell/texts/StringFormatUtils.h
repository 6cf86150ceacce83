#pragma once
#include <cstdio>
#include <string>

namespace game {

/// Numbers as players read them.
struct StringFormatUtils {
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
};

}  // namespace game
