#pragma once
#include <optional>
#include <string>
#include <string_view>

#include "engine/audio/Audio.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

/// The sounds that belong to no item. Most are files with the name of their tag.
class AudioLibrary {
public:
    /// Null for the tags of items, which bring their own. `turn` counts the cubes' sounds, which take turns.
    static AudioClipRef ClipOf(AudioTag tag, int& turn);
    static AudioClipRef ClipOf(Stingers stinger);
    /// The file of a tag that has one of its own.
    static const std::string& FileOf(AudioTag tag);
    /// By its name.
    static std::optional<AudioTag> TagOf(std::string_view name);
    /// Sounds that drown the cubes' own.
    static bool IsBlocking(AudioTag tag);
};

}  // namespace game
