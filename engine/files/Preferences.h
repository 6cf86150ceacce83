#pragma once
#include <string>

namespace engine {

/// Small settings of this device, by key. Written at most once a frame, when something has changed.
class Preferences {
public:
    static int GetInt(const std::string& key, int otherwise = 0);
    static float GetFloat(const std::string& key, float otherwise = 0);
    static std::string GetString(const std::string& key, const std::string& otherwise = "");
    static void Set(const std::string& key, int value);
    static void Set(const std::string& key, float value);
    static void Set(const std::string& key, const std::string& value);
    static void Set(const std::string& key, const char* value) { Set(key, std::string(value)); }
    static bool Has(const std::string& key);
    static void Delete(const std::string& key);
    /// Writes now what has changed.
    static void Save();
    /// The same without a wait: a disk may take longer than a frame. The frame loop calls it.
    static void SaveSoon();
    /// Forgets what is in memory; the next call reads the file.
    static void Reload();
};

}  // namespace engine
