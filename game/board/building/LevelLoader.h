#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "game/board/level/Goal.h"
#include "game/core/PerStart.h"
#include "game/levelfile/LevelMetaData.h"

namespace game {

/// Finds and reads level files. What it gives has been checked whole.
class LevelLoader {
public:
    /// Nothing, after one log line, when the level is missing or refused.
    static std::optional<LevelMetaData> Load(int levelNumber);

    /// In the order of the panel; none when there is no such level.
    static std::vector<Goal> GoalsOf(int levelNumber);

    /// Whether there is a file for this level.
    static bool Exists(int levelNumber);

    /// Played in place of any file, once: for scripts and the developer's loader.
    static inline PerStart<std::optional<LevelMetaData>> Given;

    /// Levels that replace packaged ones, downloaded to "ablevels/" in a folder.
    static void HashABLevels(const std::string& folder);
    /// Deletes them: the packaged levels are played again.
    static void RemoveABLevels(const std::string& folder);

private:
    static std::optional<LevelMetaData> ReadFile(int levelNumber);
    static std::string PathOf(int levelNumber);
    static inline PerStart<std::set<std::string>> replaced;  // four digits each
};

}  // namespace game
