#pragma once
#include <memory>
#include <string>
#include <string_view>

#include "engine/scene/Component.h"

namespace engine {

/// A sound that can be played. Its length is known at once; the samples are loaded when first needed.
class AudioClip {
public:
    virtual ~AudioClip() = default;
    virtual const std::string& Name() const = 0;
    /// Seconds.
    virtual float Length() const = 0;
};
using AudioClipRef = std::shared_ptr<AudioClip>;

class Audio {
public:
    /// By its name below sounds/ ("UiClick", "music/map1"). Null, with one warning, when it is missing or unreadable.
    static AudioClipRef Get(std::string_view name);
    static AudioClipRef FromFile(const std::string& path);
};

/// Plays sounds. Whether one still plays is computed from game time, so that runs without a speaker are the same.
class AudioSource : public Component {
public:
    AudioClipRef clip;
    bool loops = false;

    /// The source's own clip, from its beginning.
    void Play();
    void Stop();
    bool IsPlaying() const;
    float Volume() const { return volume; }
    void SetVolume(float volume);
    /// A sound beside whatever plays; several may overlap. Twice the pitch is an octave higher, and half as long.
    void PlayOnce(const AudioClipRef& sound, float volume = 1, float pitch = 1);

    void Disabled() override;
    void Destroyed() override;
    void Paused(bool paused) override;

private:
    float volume = 1;
    /// Game time; -1 when the own clip does not play.
    double startedAt = -1;
};

}  // namespace engine
