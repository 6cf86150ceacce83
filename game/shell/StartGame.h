#pragma once

namespace game {

/// Registers the shell's scenes and loads the first one. The folders above register theirs, and set `GameLinks` and
/// their `StartSteps`, before it.
void StartGame();

}  // namespace game
