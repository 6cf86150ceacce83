/*
 * Keeps the folders of the engine in layers: it reads the include lines of the files below
 * ENGINE_SOURCES and fails where a folder uses one that comes later in a fixed list.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

namespace {

TEST(FoldersTest, OfTheEngineUseOnlyThoseBeforeThem)
{
    // Only scenes and routines know each other.
    const std::vector<std::vector<std::string>> order = {
        {"core"},      {"files"}, {"device"}, {"network"}, {"scene", "routines"}, {"drawing"},
        {"resources"}, {"audio"}, {"input"},  {"tween"},   {"animation"},         {"host"}};
    const auto placeOf = [&](const std::string& folder) {
        return std::ranges::find_if(order, [&](auto& row) { return std::ranges::find(row, folder) != row.end(); });
    };
    const std::filesystem::path engine = ENGINE_SOURCES;
    for (const auto& file : std::filesystem::recursive_directory_iterator(engine)) {
        if (!file.is_regular_file() || file.path().parent_path() == engine) continue;
        const std::string own = *std::filesystem::relative(file.path(), engine).begin();
        ASSERT_NE(placeOf(own), order.end()) << own << " has no place yet";
        const std::string start = "#include \"engine/";
        std::ifstream lines(file.path());
        for (std::string line; std::getline(lines, line);)
            if (line.starts_with(start)) {
                // For an include of "engine/core/Jobs.h" this cuts out "core".
                const std::string used = line.substr(start.size(), line.find('/', start.size()) - start.size());
                // Places are iterators into one vector and compare by position. Folders of one row
                // may use each other, and an unlisted folder gives end(), which is greater than
                // any place.
                EXPECT_LE(placeOf(used), placeOf(own)) << file.path() << ": " << line;
            }
    }
}

}  // namespace
