#pragma once
#include "engine/audio/SoundFile.h"

namespace engine {

class AudioSource;

/// What can be heard. Closed until the window opens it; while it is closed, or where no sound device exists, every call
/// does nothing.
class Speaker {
public:
    static void Open();
    static void Close();

    /// `main` is the source's own clip, which replaces the one before; others play beside it.
    static void Play(AudioSource& source, const std::shared_ptr<SoundFile>& sound, float volume, bool main,
                     float pitch = 1);
    static void StopMain(const AudioSource& source);
    static void Stop(const AudioSource& source);
    /// After the source's volume has changed.
    static void RefreshVolume(const AudioSource& source);
    static void SetPaused(bool paused);
};

}  // namespace engine
