/*
 * Carries SQLite's result code beside the message, so that a catcher can tell trouble with the
 * file from wrong statements.
 */
#pragma once
#include <stdexcept>
#include <string>

namespace game {

class SqliteException : public std::runtime_error {
public:
    SqliteException(int code, const std::string& text)
        : std::runtime_error(text + "(ErrorCode:" + std::to_string(code) + ")"), errorCode(code)
    {
    }
    /// SQLite's own code.
    int ErrorCode() const { return errorCode; }

private:
    int errorCode;
};

}  // namespace game
