#pragma once
#include <functional>
#include <string>
#include <string_view>

namespace engine {

enum class LogLevel { Info, Warning, Error, Exception };

/// The engine's console. Safe from any thread.
class Log {
public:
    using Listener = std::function<void(LogLevel, const std::string& message)>;

    static void Write(LogLevel level, std::string_view message);
    static void Info(std::string_view message) { Write(LogLevel::Info, message); }
    static void Warning(std::string_view message) { Write(LogLevel::Warning, message); }
    static void Error(std::string_view message) { Write(LogLevel::Error, message); }
    /// The same message only once in the life of the program: for things that would repeat every frame.
    static void WarnOnce(const std::string& message);
    /// From now on they are told once more.
    static void ForgetWarned();

    /// Gets every message, on the thread that wrote it. Returns a number for `RemoveListener`.
    static int AddListener(Listener listener);
    static void RemoveListener(int id);
    /// Whether messages go to standard error as well (on by default).
    static void SetConsole(bool on);
};

}  // namespace engine
