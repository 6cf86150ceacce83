#pragma once
#include <string>

namespace engine {

/// Tokens and other secrets: the device's key store, or an encrypted file that only this user may read.
class SecretStore {
public:
    /// Empty when there is none.
    static std::string Get(const std::string& key);
    /// False, with one log line without the value, when it could not be written: it stays in memory until it can.
    static bool Set(const std::string& key, const std::string& value);
    static void Delete(const std::string& key);
    /// Tries it.
    static bool CanBeWritten();
    /// Writes what could not be written before. False when it still can't.
    static bool Save();
    /// The same now and then, for each frame.
    static void CatchUp();
    static void Reload();
};

}  // namespace engine
