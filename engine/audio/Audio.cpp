/*
 * Finds sounds and lets a component play them. AudioSource notes only the game time at which its
 * own clip began, and IsPlaying is computed from that; Speaker makes what is heard.
 */
#include "engine/audio/Audio.h"

#include <map>
#include <set>

#include "engine/audio/SoundFile.h"
#include "engine/audio/Speaker.h"
#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

/// Longer sounds are songs, whose memory is free again when nobody uses them. The game's shorter ones stay ready.
constexpr float LongSound = 4;

// Shares one living sound per path, and so its loaded samples. A failure is not remembered: the
// next call tries the file again.
AudioClipRef Open(const std::string& name, const std::string& path)
{
    static std::map<std::string, std::weak_ptr<AudioClip>> opened;
    std::weak_ptr<AudioClip>& known = opened[path];
    AudioClipRef sound = known.lock();
    if (!sound) known = sound = SoundFile::Open(name, path);
    if (!sound) Log::WarnOnce("sound " + name + " is missing or unreadable");
    return sound;
}

}  // namespace

AudioClipRef Audio::Get(std::string_view name)
{
    // Strong references, without which the weak ones in Open would let short sounds go.
    static auto* ready = new std::set<AudioClipRef>;
    AudioClipRef sound = Open(std::string(name), Files::DataFolder() + "/sounds/" + std::string(name) + ".ogg");
    if (sound && sound->Length() < LongSound) ready->insert(sound);
    return sound;
}

AudioClipRef Audio::FromFile(const std::string& path)
{
    // Without a slash rfind gives npos, and npos + 1 is 0: the whole path becomes the name.
    return Open(path.substr(path.rfind('/') + 1), path);
}

void AudioSource::Play()
{
    Stop();
    if (!clip || !IsRunning()) return;
    // Set before the speaker is called: samples that must load first are started later only if
    // IsPlaying still holds.
    startedAt = Clock::Time();
    Speaker::Play(*this, std::static_pointer_cast<SoundFile>(clip), 1, true);
}

void AudioSource::Stop()
{
    startedAt = -1;
    Speaker::StopMain(*this);
}

bool AudioSource::IsPlaying() const
{
    return clip && startedAt >= 0 && (loops || Clock::Time() - startedAt < clip->Length());
}

void AudioSource::SetVolume(float newVolume)
{
    volume = newVolume;
    Speaker::RefreshVolume(*this);
}

void AudioSource::PlayOnce(const AudioClipRef& sound, float soundVolume, float pitch)
{
    if (sound && IsRunning())
        Speaker::Play(*this, std::static_pointer_cast<SoundFile>(sound), soundVolume, false, pitch);
}

void AudioSource::Disabled()
{
    // Unlike Stop, this also ends the sounds of PlayOnce.
    startedAt = -1;
    Speaker::Stop(*this);
}

void AudioSource::Destroyed()
{
    Disabled();
}

void AudioSource::Paused(bool paused)
{
    // Reaches every channel, not just this source's.
    Speaker::SetPaused(paused);
}

}  // namespace engine
