#pragma once
#include <functional>
#include <string>

namespace engine {

/// The game on a real screen: opens the window, runs frames and passes on what the player does.
class Window {
public:
    /// Returns when the player or the game has quit. `start` loads the first scene. Throws `std::runtime_error` with
    /// one line for the player when there is no display to open a window on.
    static void Run(const std::string& title, const std::function<void()>& start);
};

}  // namespace engine
