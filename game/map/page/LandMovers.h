#pragma once
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Adds what moves on the land of an episode, 0 for that of the champions league: sails turn, flags wave, boats rock.
/// Each has its place in the land's picture, in whose middle `land` is.
void AddLandMovers(Object& land, int episode);

}  // namespace game
