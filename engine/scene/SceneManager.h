#pragma once
#include <functional>
#include <string>

#include "engine/routines/Completion.h"

namespace engine {

/// Loads scenes by name. Loads happen between frames: the old scene's routines end and its destroyed hooks run, the new
/// scene is built, its created hooks run, then whoever awaited the load goes on; first-frame hooks follow in the next
/// frame.
class SceneManager {
public:
    /// `build` makes the scene's objects; created hooks run once all of them stand.
    static void Register(std::string name, std::function<void()> build);
    static bool IsRegistered(const std::string& name);
    /// An unknown name logs an error and loads an empty scene.
    static CompletionRef Load(std::string name);
    static const std::string& Current();
};

}  // namespace engine
