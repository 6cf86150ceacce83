#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <array>
#include <vector>

#include "engine/core/Jobs.h"
#include "engine/core/Log.h"
#include "engine/core/Vector.h"

namespace engine {

namespace {

constexpr int VoiceCount = 32;

struct Voice {
    const AudioSource* source = nullptr;
    std::shared_ptr<Mix_Chunk> samples;
    float volume = 1;
    bool main = false;
};
std::array<Voice, VoiceCount> voices;
bool isOpen = false;
int rate = 0;  // frames a second

/// Whoever holds it keeps its samples.
std::shared_ptr<Mix_Chunk> Chunk(std::vector<SoundFrame> frames)
{
    struct Samples {
        std::vector<SoundFrame> frames;
        Mix_Chunk chunk{};
    };
    auto samples = std::make_shared<Samples>(std::move(frames));
    samples->chunk = {0, reinterpret_cast<Uint8*>(samples->frames.data()),
                      Uint32(samples->frames.size() * sizeof(SoundFrame)), MIX_MAX_VOLUME};
    return {samples, &samples->chunk};
}

/// The same sound on another pitch.
std::shared_ptr<Mix_Chunk> Tuned(const Mix_Chunk& original, float pitch)
{
    const auto* from = reinterpret_cast<const SoundFrame*>(original.abuf);
    const std::size_t length = original.alen / sizeof(SoundFrame);
    std::vector<SoundFrame> frames;
    for (double place = 0; place + 1 < double(length); place += pitch) {
        const std::size_t index = std::size_t(place);
        const float part = float(place - double(index));
        SoundFrame& frame = frames.emplace_back();
        for (std::size_t side = 0; side < frame.size(); ++side)
            frame[side] = Sint16(Lerp(float(from[index][side]), float(from[index + 1][side]), part));
    }
    return Chunk(std::move(frames));
}

void SetVolume(int channel)
{
    const Voice& voice = voices[channel];
    Mix_Volume(channel, int(std::clamp(voice.volume * voice.source->Volume(), 0.f, 1.f) * MIX_MAX_VOLUME));
}

/// Songs are large: who has fallen silent keeps none.
void ForgetSilent()
{
    for (int channel = 0; channel < VoiceCount; ++channel)
        if (!Mix_Playing(channel)) voices[channel].samples = nullptr;
}

void Start(const AudioSource& source, std::shared_ptr<Mix_Chunk> samples, float volume, bool main, float pitch)
{
    if (!samples) return;
    if (pitch != 1) samples = Tuned(*samples, pitch);
    ForgetSilent();
    int channel = Mix_PlayChannel(-1, samples.get(), main && source.loops ? -1 : 0);
    if (channel < 0) return;  // more sounds at once than anybody can tell apart
    voices[channel] = {&source, std::move(samples), volume, main};
    SetVolume(channel);
}

void SayNothing(const char*, int, const char*, int, const char*, ...) {}

/// Without a sound card the driver below SDL writes a page of its own faults; one line of ours is enough.
void SilenceDriver()
{
    void* driver = dlopen("libasound.so.2", RTLD_LAZY);
    if (!driver) return;
    if (auto set = reinterpret_cast<int (*)(decltype(&SayNothing))>(dlsym(driver, "snd_lib_error_set_handler")))
        set(SayNothing);
}

/// Calls `act` for the channels on which the source is heard.
template <class Act>
void ForEach(const AudioSource& source, Act act)
{
    if (!isOpen) return;
    for (int channel = 0; channel < VoiceCount; ++channel)
        if (voices[channel].source == &source && Mix_Playing(channel)) act(channel);
}

}  // namespace

void Speaker::Open()
{
    if (isOpen) return;
    SilenceDriver();
    // Both sides, whatever the device has: all samples are such.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 ||
        Mix_OpenAudioDevice(44100, AUDIO_S16SYS, 2, 1024, nullptr, SDL_AUDIO_ALLOW_FREQUENCY_CHANGE) != 0) {
        Log::Info(std::string("no sound: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
    Mix_QuerySpec(&rate, nullptr, nullptr);
    Mix_AllocateChannels(VoiceCount);
    isOpen = true;
}

void Speaker::Close()
{
    if (!isOpen) return;
    Mix_HaltChannel(-1);
    voices = {};
    isOpen = false;
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
}

void Speaker::Play(AudioSource& source, const std::shared_ptr<SoundFile>& sound, float volume, bool main, float pitch)
{
    if (!isOpen) return;
    if (sound->samples) return Start(source, sound->samples, volume, main, pitch);

    // The first time it is heard a frame or two later, and no frame waits for it. Not read by the mixer, which stands
    // still until it has a whole song, and with it whoever plays something.
    auto frames = std::make_shared<std::vector<SoundFrame>>();
    Jobs::Run([sound, frames, rate = rate] { *frames = sound->Decode(rate); },
              [source = Ref<AudioSource>(source), sound, frames, volume, main, pitch] {
                  if (frames->empty()) return Log::WarnOnce("sound " + sound->Name() + " cannot be played");
                  if (!sound->samples) sound->samples = Chunk(std::move(*frames));
                  if (!isOpen || !source || !source->IsRunning()) return;
                  if (main && (source->clip != sound || !source->IsPlaying())) return;
                  if (main) StopMain(*source);
                  Start(*source, sound->samples, volume, main, pitch);
              });
}

void Speaker::StopMain(const AudioSource& source)
{
    ForEach(source, [](int channel) {
        if (voices[channel].main) Mix_HaltChannel(channel);
    });
    if (isOpen) ForgetSilent();
}

void Speaker::Stop(const AudioSource& source)
{
    ForEach(source, [](int channel) { Mix_HaltChannel(channel); });
}

void Speaker::RefreshVolume(const AudioSource& source)
{
    ForEach(source, SetVolume);
}

void Speaker::SetPaused(bool paused)
{
    if (!isOpen) return;
    if (paused)
        Mix_Pause(-1);
    else
        Mix_Resume(-1);
}

}  // namespace engine
