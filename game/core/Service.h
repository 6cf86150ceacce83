#pragma once
#include <optional>

#include "game/core/PerStart.h"

namespace game {

/// Base of everything that exists once and lives as long as the program: `class LevelHelper : public
/// Service<LevelHelper>`. Made on first use and never destroyed under those who hold it.
template <class T>
class Service {
public:
    static T& Instance()
    {
        static auto& instance = *new std::optional<T>;
        static int madeAt = 0;
        if (madeAt != Services::restarts) {
            instance.emplace();
            madeAt = Services::restarts;
        }
        return *instance;
    }

    Service(const Service&) = delete;
    Service& operator=(const Service&) = delete;

    /// Its methods may be routines.
    static constexpr bool OutlivesRoutines = true;

protected:
    Service() = default;
    ~Service() = default;
};

}  // namespace game
