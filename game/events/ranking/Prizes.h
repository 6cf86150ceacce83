#pragma once
#include <map>
#include <optional>
#include <string>

#include "game/events/rewards/Reward.h"

namespace game {

/// What each place wins, the first being 1.
using Prizes = std::map<int, Reward>;

/// From {"rewards":[{"id":1,"amount":500,"rank":1}]}; of several for one place the first counts. Nothing, with a line
/// in the log, unless all of it makes sense.
std::optional<Prizes> ReadPrizes(const std::string& json);

}  // namespace game
