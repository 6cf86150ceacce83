#pragma once
#include <optional>

namespace game {

/// Base of everything that exists once and lives as long as the program: `class LevelHelper : public
/// Service<LevelHelper>`. Made on first use and never destroyed under those who hold it.
template <class T>
class Service;

/// Lets every service begin anew, as a start of the program does: what is not stored is forgotten. For tests, between
/// frames.
class Services {
public:
    static void Restart() { ++restarts; }

private:
    template <class T>
    friend class Service;
    static inline int restarts = 1;
};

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
