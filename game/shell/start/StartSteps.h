#pragma once
#include <functional>

namespace game {

/// What the folders above the shell do while the game starts, in this order.
enum class StartStep {
    Analytics,
    /// Once consent has been dealt with, before the first loading screen.
    UserIdChanged,
    Sortings,
    Sales,
    BadWords,
    LevelHashes,
    LiveEvents,
    FriendPictures,
};

struct StartSteps {
    /// Several may share a step; they run in the order of registration.
    static void Add(StartStep step, std::function<void()> work);
    static void Run(StartStep step);
};

}  // namespace game
