#pragma once
#include <functional>
#include <nlohmann/json_fwd.hpp>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Vector.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// What scripts and tests can ask of the running game. Whoever owns a subject says how it is told; the last one to do
/// so counts.
class Inspection {
public:
    using Json = nlohmann::ordered_json;

    /// `tell` gives null when there is nothing to tell now (no level is open).
    static void Register(const std::string& subject, std::function<Json()> tell);
    /// Throws `std::runtime_error` for an unknown subject and where there is nothing to tell.
    static Json Tell(const std::string& subject);

    /// Whether the game still starts, or goes from one scene to the next.
    static inline Slot<bool()> isLoading;
    /// Whether something on the board moves or is due.
    static inline Slot<bool()> boardIsBusy;
    /// World place of a cell's middle, column from the left, row from the bottom; nothing outside the board.
    static inline Slot<std::optional<Vec3>(int column, int row)> placeOfCell;
    /// Names of the dialogs, the open one first.
    static inline Slot<std::vector<std::string>()> openDialogs;
    /// Plays a level source file now, or the level of that number; throws with the reason when it cannot.
    static inline Slot<void(const std::string& fileOrNumber)> playLevel;
};

}  // namespace game
