#pragma once
#include <string>

#include "game/publisher/records/PlayerData.h"

namespace game {

/// The file that keeps the publisher's counters.
class StorageTool {
public:
    static std::string cfg_BasePath();
    /// Leaves the model as it is when there is no file, or none that can be read.
    static void LoadClassFromLocal(PlayerData& model);
    /// Beside the main thread. Whatever is killed when, the file holds one of the records, and never an older one than
    /// before.
    static void SaveClassToLocal(const PlayerData& model);
};

}  // namespace game
