#pragma once

#include <string>

#include "tools/sounds/synth/Sound.h"

namespace sounds {

/// Writes Ogg Vorbis, with one channel when both sides are the same. The same sound always gives the same bytes.
/// Throws std::runtime_error.
void WriteOgg(const Sound& sound, const std::string& path);

}  // namespace sounds
