#pragma once
#include <map>
#include <string>

#include "game/core/PerStart.h"

namespace game {

/// Addresses and other values of a build that are not fixed in the code: settings.json in the data folder, one object
/// of names and texts.
class Settings {
public:
    static std::string Get(const std::string& name, const std::string& otherwise);
    /// Counts from now on, whatever the file says.
    static void Set(const std::string& name, const std::string& value) { given[name] = value; }

private:
    static inline PerStart<std::map<std::string, std::string>> given;
};

}  // namespace game
