#pragma once
#include <atomic>
#include <functional>
#include <string>
#include <string_view>

#include "game/core/logging/LogFormat.h"
#include "game/core/logging/LogTags.h"

namespace game {

/// What every part of the game logs through: `LogManager::Warning(LogTags::Level, "no goal {0} in {1}", id, file)`.
/// Any thread may log. While it is off a call costs one comparison and formats nothing.
class LogManager {
public:
    /// Gets whether it worked, and the path of the zip.
    using CompressComplete = std::function<void(bool ok, const std::string& zipPath)>;

    /// Off when the program starts.
    static inline std::atomic<bool> Enabled = false;
    /// Whether warnings go to the console, which passes them on to the file, or only to the file.
    static inline std::atomic<bool> LogToConsole = false;

    template <class... Args>
    static void Debug(LogTags tag, std::string_view message, const Args&... arguments)
    {
        if (Enabled) Write(Level::Debug, tag, message, {TextOf(arguments)...});
    }
    template <class... Args>
    static void Warning(LogTags tag, std::string_view message, const Args&... arguments)
    {
        if (Enabled) Write(Level::Warning, tag, message, {TextOf(arguments)...});
    }
    template <class... Args>
    static void Error(LogTags tag, std::string_view message, const Args&... arguments)
    {
        if (Enabled) Write(Level::Error, tag, message, {TextOf(arguments)...});
    }

private:
    enum class Level { Debug, Warning, Error };
    static void Write(Level level, LogTags tag, std::string_view message,
                      std::initializer_list<std::string> arguments) noexcept;
};

}  // namespace game
