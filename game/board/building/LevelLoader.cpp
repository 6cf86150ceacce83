/*
 * Finds the file for a level number, reads it, and falls back to another file when a downloaded
 * replacement turns out to be bad. The set of replaced numbers steers this: filling it redirects
 * the path of those levels, and a failed read takes the number out again. Loading for play can be
 * overridden once by a level given in advance, which the goal list and the existence check do not
 * look at.
 */
#include "game/board/building/LevelLoader.h"

#include <algorithm>
#include <utility>

#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/board/level/LevelBuilder.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/logging/LogManager.h"
#include "game/levelfile/LevelFile.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

namespace {

constexpr const char* ABFolder = "ablevels/";
constexpr int FirstReducedLevel = 11, LastReducedLevel = 190;

void TakeMovesOff(LevelMetaData& level, int levelNumber)
{
    if (levelNumber < FirstReducedLevel || levelNumber > LastReducedLevel) return;
    // The result is at least 1, and a negative reduction counts as none: 25 moves less 3 gives 22,
    // 2 less 5 gives 1.
    level.MoveCount = std::max(1, level.MoveCount - std::max(0, LevelLinks::MovesTakenOff()));
}

std::string FourDigits(int levelNumber)
{
    std::string number = std::to_string(levelNumber);
    // Level 7 becomes "0007". The minimum keeps the unsigned subtraction from wrapping round for
    // numbers of more than four digits, which stay as they are.
    return std::string(4 - std::min<std::size_t>(4, number.size()), '0') + number;
}

}  // namespace

std::string LevelLoader::PathOf(int levelNumber)
{
    // An online level has one path whatever its number. An offline level skips the replacements
    // and uses the packaged file.
    if (LevelLoaderController::IsOnlineLevel) return LevelBuilder::CurrentLevelPath;
    std::string number = FourDigits(levelNumber);
    if (!LevelLoaderController::IsOfflineLevel && replaced.contains(number))
        return Files::HomeFolder() + "/" + ABFolder + number + ".txt";
    return Files::DataFolder() + "/level/" + LevelFileName(levelNumber);
}

bool LevelLoader::Exists(int levelNumber)
{
    return Files::Exists(PathOf(levelNumber));
}

std::optional<LevelMetaData> LevelLoader::Load(int levelNumber)
{
    // The exchange empties Given, so the next call reads a file again. A given level keeps its
    // full move count, as the reduction is made in ReadFile.
    return Given ? std::exchange<std::optional<LevelMetaData>>(Given, std::nullopt) : ReadFile(levelNumber);
}

std::vector<Goal> LevelLoader::GoalsOf(int levelNumber)
{
    std::vector<Goal> goals;
    // Asking first keeps a level that does not exist from being logged as a loading error.
    if (!Exists(levelNumber)) return goals;
    if (auto level = ReadFile(levelNumber))
        for (const GoalMetaData& data : level->GoalList) {
            Goal goal(data.Name, data.Count);
            goals.insert(std::ranges::upper_bound(goals, goal.Order, {}, &Goal::Order), goal);
        }
    return goals;
}

std::optional<LevelMetaData> LevelLoader::ReadFile(int levelNumber)
{
    std::string path = PathOf(levelNumber);
    try {
        auto bytes = Files::Read(path);
        // Thrown so that a missing file takes the same way out as a malformed one: one log entry,
        // then the fallback.
        if (!bytes) throw LevelError("the file is missing");
        LevelMetaData level = ReadLevelFile(*bytes);
        TakeMovesOff(level, levelNumber);
        LogManager::Debug(LogTags::LevelBuilder, "Loaded Level name is:{0}", level.Name);
        return level;
    } catch (const std::exception& error) {
        LogManager::Fault(LogTags::LevelBuilder, "Error Loading {0}Level File. Path:{1} Error:{2}",
                          LevelLoaderController::IsOfflineLevel ? "Offline " : "", path, error.what());
        // A damaged download does not keep the player from the level that came with the game.
        bool hasAnother = replaced.erase(FourDigits(levelNumber)) > 0 && PathOf(levelNumber) != path;
        // The second try cannot repeat without end, because the number has just left the set and a
        // further erase gives 0. Where the path did not come from the set, it is unchanged and
        // nothing is read again.
        return hasAnother ? ReadFile(levelNumber) : std::nullopt;
    }
}

void LevelLoader::HashABLevels(const std::string& folder)
{
    replaced.clear();
    // The name up to its first dot is kept, so "0042.txt" is stored as "0042", the form that
    // FourDigits looks up.
    for (const std::string& file : Files::List(folder + "/" + ABFolder))
        replaced.insert(file.substr(0, file.find('.')));
}

void LevelLoader::RemoveABLevels(const std::string& folder)
{
    replaced.clear();
    Files::DeleteFolder(folder + "/" + ABFolder);
}

}  // namespace game
