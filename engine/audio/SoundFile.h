#pragma once
#include <array>
#include <cstdint>
#include <memory>
#include <vector>

#include "engine/audio/Audio.h"

struct Mix_Chunk;

namespace engine {

/// A sample of each side.
using SoundFrame = std::array<std::int16_t, 2>;

/// An Ogg Vorbis file.
class SoundFile final : public AudioClip {
public:
    /// Reads only its length; null when it is no sound.
    static std::shared_ptr<SoundFile> Open(std::string name, std::string path);

    const std::string& Name() const override { return name; }
    float Length() const override { return length; }

    /// All that it holds, at so many frames a second, whatever form it has. Takes its time, in any thread. Empty when
    /// it can't be read any more.
    std::vector<SoundFrame> Decode(int rate) const;

    /// For the speaker; null until loaded.
    std::shared_ptr<Mix_Chunk> samples;

private:
    std::string name, path;
    float length = 0;
};

}  // namespace engine
