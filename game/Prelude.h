#pragma once

/// The game's code speaks of the engine's types by their plain names.
namespace engine {}
namespace game {
using namespace engine;
}
