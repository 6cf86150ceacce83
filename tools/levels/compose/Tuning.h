#pragma once
#include <optional>

#include "tools/levels/compose/Cast.h"
#include "tools/levels/compose/Draft.h"
#include "tools/playtest/AutoPlayer.h"

namespace compose {

/// Lays the motif out and plays it, larger or smaller, until it is as hard as the level is meant to be. Nothing when it
/// can't be: too easy is as bad as too hard, and so is a board that begins with a present, where luck decides, or too
/// many taps change nothing but cubes.
/// `mostOff` is how far the share of wins may be from the wanted one: whoever allows more gets the same level, if any.
std::optional<Draft> Tune(const Cast& cast, int number, double mostOff, unsigned seed, playtest::AutoPlayer& player);

}  // namespace compose
