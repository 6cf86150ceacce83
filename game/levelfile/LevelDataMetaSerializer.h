#pragma once

#include <optional>
#include <stdexcept>
#include <string>
#include <string_view>

#include "game/levelfile/LevelMetaData.h"

namespace game {

/// Says in one line what is wrong with a level.
struct LevelError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

/// Reads and writes the messages of a level file. It checks the encoding only: a file for the game goes through
/// ReadLevelFile.
struct LevelDataMetaSerializer {
    /// One message of any of the seven kinds. Throws LevelError when it is malformed.
    template <class Record>
    static Record Read(std::string_view message);
    template <class Record>
    static std::string Write(const Record& record);

    /// A level behind its length in four bytes, the highest first; what follows is ignored. Nothing when there is no
    /// length to read.
    static std::optional<LevelMetaData> ReadWithPrefix(std::string_view bytes);
    static std::string WriteWithPrefix(const LevelMetaData& level);
};

}  // namespace game
