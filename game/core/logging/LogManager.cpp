#include "game/core/logging/LogManager.h"

#include "engine/core/Guarded.h"

namespace game {

namespace {
constexpr size_t LongestMessage = 7500;
}

void LogManager::Write(Level level, LogTags tag, std::string_view message,
                       std::initializer_list<std::string> arguments) noexcept
{
    engine::Guarded("log", [&] {
        std::string text = std::string(NameOf(tag)) + ":" + std::string(message.substr(0, LongestMessage));
        if (arguments.size() > 0) text = FillPlaceholders(text, arguments);
        static constexpr engine::LogLevel Levels[] = {engine::LogLevel::Info, engine::LogLevel::Warning,
                                                      engine::LogLevel::Error};
        engine::Log::Write(Levels[int(level)], text);
    });
}

}  // namespace game
