/*
 * Sends log messages to the engine's log, or straight to a file logger that is opened on first
 * use. The logger is shared behind a lock; callers copy the pointer and use it outside the lock,
 * so Reset can drop it while others still write. What goes to the engine's log reaches the file
 * through the listener that EnableNativeLogs adds, except for Info.
 */
#include "game/core/logging/LogManager.h"

#include <memory>
#include <mutex>

#include "engine/core/Guarded.h"
#include "engine/core/Jobs.h"
#include "engine/files/Files.h"
#include "game/core/logging/ThreadedLogger.h"

namespace game {

namespace {

// Cuts the message before its placeholders are filled, so long arguments can still make the line
// longer.
constexpr size_t LongestMessage = 7500;

struct Shared {
    std::mutex lock;
    std::shared_ptr<ThreadedLogger> logger;
    bool listening = false;
};
/// Never destroyed: threads may still log while the program ends.
Shared& State()
{
    static auto* state = new Shared;
    return *state;
}

/// Null while there is none. Held only for a call, so that nobody logs into a logger that is gone.
std::shared_ptr<ThreadedLogger> Logger()
{
    std::lock_guard guard(State().lock);
    return State().logger;
}

LogType TypeOf(engine::LogLevel level)
{
    switch (level) {
        case engine::LogLevel::Warning:
            return LogType::Warning;
        case engine::LogLevel::Error:
            return LogType::Error;
        case engine::LogLevel::Exception:
            return LogType::Exception;
        default:
            return LogType::Log;
    }
}

}  // namespace

void LogManager::Write(Level level, LogTags tag, std::string_view message,
                       std::initializer_list<std::string> arguments) noexcept
{
    engine::Guarded("log", [&] {
        Init();
        std::string text(message.substr(0, LongestMessage));
        if (arguments.size() > 0) text = FillPlaceholders(text, arguments);
        if (level == Level::Warning && !LogToConsole) {
            if (auto logger = Logger()) logger->Log(tag, text, LogType::Warning);
            return;
        }
        // Indexed by Level, so the order must match that enum: 0 is Debug and gives Info, 1 is
        // Warning, 2 is Error.
        static constexpr engine::LogLevel Levels[] = {engine::LogLevel::Info, engine::LogLevel::Warning,
                                                      engine::LogLevel::Error};
        engine::Log::Write(Levels[int(level)], std::string(NameOf(tag)) + ":" + text);
    });
}

void LogManager::Init()
{
    if (!Enabled || Logger()) return;
    std::lock_guard guard(State().lock);
    // Looked at again because another thread may have opened it in between; directly, since
    // Logger() would lock the same mutex twice.
    if (State().logger) return;
    try {
        auto logger = std::make_shared<ThreadedLogger>(engine::Files::HomeFolder());
        const std::string stars(50, '*');
        for (const std::string& line :
             {std::string(), stars, std::string("***********   LOG MANAGER IS INITED   ************"), stars,
              std::string()})
            logger->Log(LogTags::LogManager, line, LogType::Log);
        // Set only after the opening lines, so that they come first. After an exception it stays
        // null and the next call tries again.
        State().logger = logger;
    } catch (const std::exception& e) {
        engine::Log::Info(std::string("Error on initing LogManager:") + e.what());
    }
}

void LogManager::EnableNativeLogs()
{
    Init();
    std::lock_guard guard(State().lock);
    if (!State().logger || State().listening) return;
    State().listening = true;
    engine::Log::AddListener([](engine::LogLevel level, const std::string& message) {
        // Must come before Logger(): Init reports a failure as Info while it holds the lock that
        // Logger() takes.
        if (level == engine::LogLevel::Info) return;
        if (auto logger = Logger()) logger->Log(LogTags::LogManager, message, TypeOf(level));
    });
}

void LogManager::SetAutoSaveInterval(int intervalMs)
{
    Init();
    if (auto logger = Logger()) logger->SetAutoSaveInterval(intervalMs);
}

void LogManager::CompressAsync(CompressComplete onComplete)
{
    Init();
    auto logger = Enabled ? Logger() : nullptr;
    if (!logger) {
        if (onComplete) onComplete(false, "");
        return;
    }
    auto writer = logger->Writer();
    // Shared by both functions: the job sets it and the callback reads it afterwards.
    auto ok = std::make_shared<bool>(false);
    engine::Jobs::Run([writer, ok] { *ok = writer->CompressAll(); },
                      [writer, ok, onComplete = std::move(onComplete)] {
                          if (onComplete) onComplete(*ok, writer->CompressedFile());
                      });
}

void LogManager::Reset()
{
    auto logger = Enabled ? Logger() : nullptr;
    if (!logger) return;
    logger->DeleteLogFile();
    {
        // Released before Debug, which through Init takes the lock again to open a new logger.
        std::lock_guard guard(State().lock);
        State().logger = nullptr;
    }
    Debug(LogTags::LogManager, "LogManager is reset.");
}

void LogManager::Quit()
{
    // The logger stays set, so that Init doesn't open another after this.
    if (auto logger = Logger()) logger->Terminate();
}

}  // namespace game
