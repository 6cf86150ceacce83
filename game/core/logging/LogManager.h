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
    /// An error that costs the player something: told also while logging is off.
    template <class... Args>
    static void Fault(LogTags tag, std::string_view message, const Args&... arguments)
    {
        Write(Level::Error, tag, message, {TextOf(arguments)...});
    }

    /// Opens the log file if logging is on and it isn't open yet. Every call that needs it does so itself.
    static void Init();
    /// Passes the engine's own warnings, errors and exceptions on to the file, from now on.
    static void EnableNativeLogs();
    /// The longest time that a line waits for the disk, in milliseconds.
    static void SetAutoSaveInterval(int intervalMs);
    /// Zips the log files beside the game. Calls back on the main thread; at once and with false while logging is off.
    static void CompressAsync(CompressComplete onComplete);
    /// Goes on with empty files; nothing while logging is off.
    static void Reset();
    /// Writes what is queued and closes the file for good.
    static void Quit();

    template <class... Args>
    static std::string FormatMessage(std::string_view message, const Args&... arguments)
    {
        return sizeof...(arguments) ? FillPlaceholders(message, {TextOf(arguments)...}) : std::string(message);
    }

private:
    enum class Level { Debug, Warning, Error };
    static void Write(Level level, LogTags tag, std::string_view message,
                      std::initializer_list<std::string> arguments) noexcept;
};

/// `LogManager::Debug` for one part of the game: `constexpr DebugLog<LogTags::Notification> Tell;`
template <LogTags Tag>
struct DebugLog {
    template <class... Args>
    void operator()(std::string_view message, const Args&... arguments) const
    {
        LogManager::Debug(Tag, message, arguments...);
    }
};

}  // namespace game
