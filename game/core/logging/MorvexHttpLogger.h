#pragma once
#include <exception>
#include <string>

namespace game {

/// Brings what the HTTP client has to say into the game's log.
class MorvexHttpLogger {
public:
    /// From now on.
    static void Install();

    static void Verbose(const std::string&, const std::string&) {}
    static void Information(const std::string&, const std::string&) {}
    static void Warning(const std::string& division, const std::string& text);
    static void Error(const std::string& division, const std::string& text);
    static void Exception(const std::string& division, const std::string& text, const std::exception& exception);
};

}  // namespace game
