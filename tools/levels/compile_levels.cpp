// Turns level sources into the files that the game loads.
#include <filesystem>
#include <fstream>
#include <iostream>
#include <iterator>
#include <set>
#include <string>

#include "game/core/Numbers.h"
#include "game/levelfile/LevelFile.h"
#include "game/levelfile/LevelSource.h"

namespace fs = std::filesystem;

namespace {

// Takes the number from the file's name without its extension, and throws when that is no number
// or is below 1.
int LevelNumber(const fs::path& source)
{
    auto number = game::ReadInt(source.stem().string());
    if (!number || *number < 1)
        throw game::LevelError(source.string() + ": a level is named by its number, such as 007.txt");
    return *number;
}

std::string ReadAll(const fs::path& path)
{
    // Binary, so that line ends reach the parser as they are in the file.
    std::ifstream file(path, std::ios::binary);
    if (!file) throw game::LevelError(path.string() + ": cannot be read");
    return {std::istreambuf_iterator<char>(file), {}};
}

}  // namespace

// A level that fails is reported and the others are still compiled; the result is then 1. Given
// the folder alone, it removes every .bin file there, as none was written.
int main(int argc, char** argv)
{
    if (argc < 2) {
        std::cerr << "usage: compile_levels OUTPUT_FOLDER LEVEL.txt...\n";
        return 2;
    }
    fs::path folder = argv[1];
    fs::create_directories(folder);
    std::set<std::string> written;
    bool failed = false;
    for (int i = 2; i < argc; ++i) {
        try {
            fs::path source = argv[i];
            std::string name = game::LevelFileName(LevelNumber(source));
            // The name is noted before parsing, so the clean-up below keeps the earlier file of a
            // level that fails from here on. It also refuses a second source for the same number.
            if (!written.insert(name).second)
                throw game::LevelError(source.string() + ": a second level of this number");
            game::LevelMetaData level = game::ParseLevelSource(ReadAll(source), source.string());
            std::ofstream file(folder / name, std::ios::binary);
            file << game::LevelDataMetaSerializer::WriteWithPrefix(level);
            // Flushing here brings a write error to light; the file's destructor would swallow it.
            if (!file.flush()) throw game::LevelError((folder / name).string() + ": cannot be written");
        } catch (const std::exception& fault) {
            std::cerr << fault.what() << '\n';
            failed = true;
        }
    }
    // Levels whose source is gone go too.
    for (const fs::directory_entry& entry : fs::directory_iterator(folder))
        if (entry.path().extension() == ".bin" && !written.contains(entry.path().filename().string()))
            fs::remove(entry.path());
    return failed;
}
