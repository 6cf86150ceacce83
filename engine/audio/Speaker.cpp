#include "engine/audio/Speaker.h"

#include <SDL.h>
#include <SDL_mixer.h>
#include <dlfcn.h>

#include <algorithm>
#include <array>
#include <mutex>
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

std::shared_ptr<Mix_Chunk> Decode(const std::string& path)
{
    static std::mutex oneAtATime;  // the library keeps a list of its decoders while it loads
    std::lock_guard guard(oneAtATime);
    Mix_Chunk* samples = Mix_LoadWAV(path.c_str());
    if (!samples) Log::WarnOnce("sound " + path + " cannot be played: " + Mix_GetError());
    return {samples, [](Mix_Chunk* chunk) {
                if (chunk) Mix_FreeChunk(chunk);
            }};
}

/// The same sound on another pitch.
std::shared_ptr<Mix_Chunk> Tuned(const Mix_Chunk& original, float pitch)
{
    using Frame = std::array<Sint16, 2>;  // both sides, as the speaker was opened
    struct Tuning {
        std::vector<Frame> frames;
        Mix_Chunk chunk{};
    };
    const auto* from = reinterpret_cast<const Frame*>(original.abuf);
    const std::size_t length = original.alen / sizeof(Frame);
    auto tuning = std::make_shared<Tuning>();
    for (double place = 0; place + 1 < double(length); place += pitch) {
        const std::size_t index = std::size_t(place);
        const float part = float(place - double(index));
        Frame& frame = tuning->frames.emplace_back();
        for (std::size_t side = 0; side < frame.size(); ++side)
            frame[side] = Sint16(Lerp(float(from[index][side]), float(from[index + 1][side]), part));
    }
    tuning->chunk = {0, reinterpret_cast<Uint8*>(tuning->frames.data()), Uint32(tuning->frames.size() * sizeof(Frame)),
                     original.volume};
    return {tuning, &tuning->chunk};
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
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0 || Mix_OpenAudio(44100, MIX_DEFAULT_FORMAT, 2, 1024) != 0) {
        Log::Info(std::string("no sound: ") + SDL_GetError());
        SDL_QuitSubSystem(SDL_INIT_AUDIO);
        return;
    }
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

    // The first time it is heard a frame or two later, and no frame waits for it.
    auto decoded = std::make_shared<std::shared_ptr<Mix_Chunk>>();
    Jobs::Run([path = sound->Path(), decoded] { *decoded = Decode(path); },
              [source = Ref<AudioSource>(source), sound, decoded, volume, main, pitch] {
                  if (!sound->samples) sound->samples = *decoded;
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
