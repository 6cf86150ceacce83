#pragma once
#include <memory>

#include "engine/audio/Audio.h"

struct Mix_Chunk;

namespace engine {

/// An Ogg Vorbis file.
class SoundFile final : public AudioClip {
public:
    /// Reads only its length; null when it is no sound.
    static std::shared_ptr<SoundFile> Open(std::string name, std::string path);

    const std::string& Name() const override { return name; }
    float Length() const override { return length; }
    const std::string& Path() const { return path; }

    /// In the speaker's format; null until loaded.
    std::shared_ptr<Mix_Chunk> samples;

private:
    std::string name, path;
    float length = 0;
};

}  // namespace engine
