#pragma once
#include <functional>
#include <vector>

#include "tools/playtest/AutoPlayer.h"

namespace compose {

/// Does the tasks 0 to count - 1 in processes of their own, since the engine plays one game at a time. `work` answers
/// with a few numbers; nothing else of what it does to memory is kept.
std::vector<std::vector<float>> Distribute(
    int count, int processes, const std::function<std::vector<float>(int task, playtest::AutoPlayer& player)>& work);

}  // namespace compose
