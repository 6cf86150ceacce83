/*
 * Plays the effects, the stingers and one song at a time. Effects pass through Request, which
 * merges or drops repeats, and wait in the queue until LateUpdate sounds them; stingers skip the
 * queue. A song changes in steps: its name is kept in nextSong, FadeSong silences what plays, and
 * SongIsSilent runs the waiting actions and starts the next one. Make has to run first; until then
 * requests for sounds are dropped.
 */
#include "game/shell/audio/AudioManager.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/files/Files.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/shell/audio/AudioLibrary.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

namespace {

constexpr std::array<const char*, 3> GameplaySongs{"gameplay2_wolf", "gameplay1", "gameplay3_mus"};
constexpr const char* MapSong = "map1";
constexpr float FadeSeconds = 0.4f, FastFadeSeconds = 0.24f;
constexpr float LoweredVolume = 0.35f;

bool IsCombination(AudioTag tag)
{
    // Relies on the combinations standing next to each other in the list of tags.
    return tag >= AudioTag::ComboBombBomb && tag <= AudioTag::ComboRocketRocket;
}

float Semitones(float count)
{
    return std::exp2(count / 12);
}

}  // namespace

void AudioManager::Make()
{
    // The older manager is destroyed at once, before the new one is created, so that two never
    // stand side by side.
    if (auto* older = InstanceOrNull()) older->GetObject().DestroyNow();
    Object& object = Object::Create("AudioManager");
    auto& manager = object.Add<AudioManager>();
    manager.CurrentMusicSource = Object::Create("Music", &object).Add<AudioSource>();
    manager.CurrentFxSource = Object::Create("Effects", &object).Add<AudioSource>();
}

void AudioManager::Created()
{
    GetObject().KeepAcrossScenes();
    // So far back that the first request of a tag in Single mode isn't held off; -1 likewise
    // stands for no frame yet.
    lastTimes.fill(-1e9);
    lastFrames.fill(-1);
    fxEnabled = UserSettings::Instance().IsFxEnabled();
    musicEnabled = UserSettings::Instance().IsMusicEnabled();
    PlayerLink::fxSwitched.Listen(*this, SetFxEnabled);
    PlayerLink::musicSwitched.Listen(*this, SetMusicEnabled);
}

AudioManager* AudioManager::Ready()
{
    AudioManager* manager = InstanceOrNull();
    if (!manager) LogManager::Warning(LogTags::AudioManager, "Audio Manager is not ready yet!");
    return manager;
}

void AudioManager::Play(AudioTag tag, PlayMode mode, AudioSource* source, float volume, float pitch)
{
    AudioManager* manager = Ready();
    // The clip is only looked up when effects are on, so the cubes' turn doesn't advance while
    // they are off.
    if (manager && fxEnabled && manager->IsEnabled())
        manager->Request(tag, AudioLibrary::ClipOf(tag, manager->cubeSoundNo), mode, source, volume, pitch);
}

void AudioManager::PlayAudioProps(const AudioProps& sound, PlayMode mode, AudioSource* source, float volume,
                                  float pitch)
{
    AudioManager* manager = Ready();
    if (manager && fxEnabled && manager->IsEnabled())
        manager->Request(sound.Tag, sound.Clip, mode, source, volume, pitch);
}

void AudioManager::PlayAudioPropsLater(float latencyInSeconds, const AudioProps& sound, PlayMode mode,
                                       AudioSource* source, float volume)
{
    // Whether effects are on is asked when the time is up, not now. The source is held as a Ref
    // meanwhile.
    Tween::After(latencyInSeconds, [=, source = Ref(source)] { PlayAudioProps(sound, mode, source.Get(), volume); });
}

void AudioManager::Request(AudioTag tag, const AudioClipRef& clip, PlayMode mode, AudioSource* source, float volume,
                           float pitch)
{
    if (!clip) return;
    double now = Clock::Time();
    std::size_t index = std::size_t(tag);
    // Several requests of one tag in a frame become one entry with a higher count. A tag whose
    // entry has left the queue since is dropped; None goes on to a new entry, because it stands
    // for many different clips.
    if (mode == PlayMode::Frame && lastFrames[index] == Clock::Frame()) {
        auto first = std::ranges::find_if(queue, [&](const AudioRequest& request) {
            // Those without a tag of their own are told apart by their clip.
            return request.tag == tag && (tag != AudioTag::None || request.clip == clip);
        });
        if (first != queue.end()) ++first->times;
        if (first != queue.end() || tag != AudioTag::None) return;
    }
    // With a clip of 0.5 seconds last accepted at 10.0, a request at 10.3 is dropped and one at
    // 10.5 is taken. Dropped ones don't move the time.
    if (mode == PlayMode::Single && now - lastTimes[index] < clip->Length()) return;
    lastTimes[index] = now;
    lastFrames[index] = Clock::Frame();
    if (AudioLibrary::IsBlocking(tag)) muteUntil = now + clip->Length();
    if (IsCombination(tag)) LowerSong(clip->Length());
    queue.push_back({clip, source ? source : CurrentFxSource.Get(), tag, volume, pitch});
}

void AudioManager::PlayRequest(const AudioRequest& request)
{
    constexpr int Fullest = 8;
    // From 0 for a single request to 1 for eight or more; three give 2/7.
    const float fullness = float(std::min(request.times, Fullest) - 1) / (Fullest - 1);
    // At the fullest the pitch is three semitones lower, a factor of about 0.84.
    const float pitch = request.pitch * Semitones(-3 * fullness);
    request.source->PlayOnce(request.clip, request.volume, pitch);
    // Two requests give a fullness of 1/7 and this voice about 0.34 of the volume; eight give 0.9.
    // It sounds seven semitones below the first.
    if (fullness > 0)  // a lower voice below it
        request.source->PlayOnce(request.clip, request.volume * Lerp(0.25f, 0.9f, fullness), pitch * Semitones(-7));
}

void AudioManager::LateUpdate()
{
    // The queue is emptied before anything sounds, so a request made by OnPlayed waits for the
    // next round.
    for (auto& request : std::exchange(queue, {})) {
        // Decided here and not in Request: a blocking sound also drowns cubes that were requested
        // before it in the same frame.
        bool drowned = request.tag == AudioTag::ClassicExplode && muteUntil >= Clock::Time();
        if (drowned || !request.source) continue;
        PlayRequest(request);
        if (OnPlayed) OnPlayed(*request.clip);
    }
}

void AudioManager::FilterQueue(AudioTag tag)
{
    // Only reaches what hasn't sounded yet. The tag's last frame stays noted, so a further Frame
    // request in this frame is dropped too.
    if (AudioManager* manager = InstanceOrNull())
        std::erase_if(manager->queue, [tag](const AudioRequest& request) { return request.tag == tag; });
}

void AudioManager::ForceStopAll()
{
    AudioManager* manager = InstanceOrNull();
    if (!manager) return;
    manager->CurrentFxSource->SetEnabled(false);  // what was played once goes on after a mere `Stop`
    manager->CurrentFxSource->SetEnabled(true);
}

void AudioManager::PlaySong()
{
    AudioManager* manager = Ready();
    if (!manager) return;
    // A song still waiting for the end of a stinger would otherwise start this one over.
    manager->afterStinger.Stop();
    if (!musicEnabled) return StopSong();
    if (MorvexSceneManager::CurrentScene() == Scenes::Map) return PlaySongWithName(MapSong);
    // In other scenes the song that plays is left alone.
    if (MorvexSceneManager::CurrentScene() != Scenes::GamePlay) return;
    // A counter below 0 can't be used as an index.
    if (songCounter < 0) songCounter = 0;
    PlaySongWithName(GameplaySongs[std::size_t(songCounter)]);
}

void AudioManager::IncreaseSongCounter()
{
    songCounter = (songCounter + 1) % int(GameplaySongs.size());
}

void AudioManager::PlaySongWithName(const std::string& name)
{
    AudioManager* manager = Ready();
    if (!manager || !musicEnabled || !manager->IsEnabled()) return;
    LogManager::Debug(LogTags::AudioManager, "Will play music: {0}", name);
    // Only a wish until the old song is silent; if another name comes during the fade, the later
    // one is played.
    manager->nextSong = name;
    manager->FadeSong(FadeSeconds);
}

void AudioManager::StopSong(std::function<void()> afterStop, bool fastStop)
{
    AudioManager* manager = InstanceOrNull();
    if (!manager) {  // at the end of the game a level may stand longer
        if (afterStop) afterStop();
        return;
    }
    // Also cancels a song that waits for the running fade.
    manager->nextSong.clear();
    // Actions of several calls gather here and all run at the same silence; with no song playing
    // that is at once.
    if (afterStop) manager->whenSilent.push_back(std::move(afterStop));
    manager->FadeSong(fastStop ? FastFadeSeconds : FadeSeconds);
}

void AudioManager::FadeSong(float seconds)
{
    if (!CurrentMusicSource->IsPlaying()) return SongIsSilent();
    // The running fade keeps its own length, even for a fast stop. Its end picks up the names and
    // actions added meanwhile.
    if (songFade.IsActive()) return;
    // Otherwise the lowering could raise the volume again while the fade brings it down.
    songLowered.Kill();
    songFade = Tween::To<AudioSource, float>(
        *CurrentMusicSource, [](AudioSource& source) { return source.Volume(); },
        [](AudioSource& source, float volume) { source.SetVolume(volume); }, 0, seconds);
    songFade.OnComplete([self = Ref(this)] { self->SongIsSilent(); });
}

void AudioManager::LowerSong(float seconds)
{
    // During a fade the return to full volume would work against it.
    if (songFade.IsActive() || !CurrentMusicSource->IsPlaying()) return;
    auto fadeTo = [this](float volume, float duration) {
        return Tween::To<AudioSource, float>(
            *CurrentMusicSource, [](AudioSource& source) { return source.Volume(); },
            [](AudioSource& source, float now) { source.SetVolume(now); }, volume, duration);
    };
    songLowered.Kill();
    // For a clip of 1 second the song drops within 0.08 seconds, stays low for 1 and returns in
    // 0.8. A second combination replaces the sequence and starts from the volume reached.
    Sequence lowered(*this);
    lowered.Append(fadeTo(LoweredVolume, 0.08f));
    lowered.AppendInterval(seconds);
    lowered.Append(fadeTo(1, 0.8f));
    songLowered = lowered;
}

void AudioManager::SongIsSilent()
{
    CurrentMusicSource->Stop();
    CurrentMusicSource->clip = nullptr;
    // The list is emptied first, as an action may call StopSong or PlaySong and so come back here;
    // no action runs twice. They run before nextSong is looked at, so they can still change it.
    for (auto& action : std::exchange(whenSilent, {}))
        action();
    if (!nextSong.empty()) StartSong();
}

void AudioManager::StartSong()
{
    std::string name = std::exchange(nextSong, {});
    CurrentMusicSource->clip = Audio::Get("music/" + name);
    if (!CurrentMusicSource->clip) return;
    CurrentMusicSource->loops = true;
    // The fade has left the volume at 0.
    CurrentMusicSource->SetVolume(1);
    CurrentMusicSource->Play();
    LogManager::Debug(LogTags::AudioManager, "Play music: {0}", name);
}

void AudioManager::SetMusicEnabled(bool on)
{
    musicEnabled = on;
    // Serves both directions: with music off, PlaySong fades out the song.
    PlaySong();
}

Routine AudioManager::SongAfter(double seconds)
{
    co_await Seconds{seconds};
    PlaySong();
}

void AudioManager::PlayStinger(Stingers stinger, bool shouldPlaySong)
{
    AudioManager* manager = Ready();
    if (!manager) return;
    // Happens even with effects off: the song planned after an earlier stinger is cancelled, while
    // one that plays goes on.
    manager->afterStinger.Stop();
    if (!fxEnabled || !manager->IsEnabled()) return;
    StopSong({}, true);
    AudioClipRef clip = AudioLibrary::ClipOf(stinger);
    if (clip) manager->PlayNow(clip);
    // A stinger without a clip still brings the song back, after 0 seconds. PlaySong chooses by
    // the scene of that later moment.
    if (shouldPlaySong) manager->afterStinger = Task(SongAfter(clip ? clip->Length() : 0));
}

void AudioManager::PlayStingerWithoutStopingSong(Stingers stinger)
{
    AudioManager* manager = InstanceOrNull();
    if (!manager || !fxEnabled || !manager->IsEnabled()) return;
    if (AudioClipRef clip = AudioLibrary::ClipOf(stinger)) manager->PlayNow(clip);
}

void AudioManager::PlayNow(const AudioClipRef& clip)
{
    CurrentFxSource->PlayOnce(clip);
    if (OnPlayed) OnPlayed(*clip);
}

void AudioManager::ProcessDownloadedAudioFiles()
{
    std::string folder = Files::HomeFolder() + "/temp_audio";
    if (!Files::IsFolder(folder)) return;
    // An unfinished reading must end first, since the new one clears the clips they share.
    loadAudioTask.Stop();
    loadAudioTask = Task(LoadDownloadedAudioFiles(folder));
}

// Takes the folder by value, because the routine goes on after its caller's string is gone.
Routine AudioManager::LoadDownloadedAudioFiles(std::string folder)
{
    DownloadedAudioFiles.clear();
    for (const std::string& name : Files::List(folder)) {
        // The subfolder's name is the tag: ClassicExplode/a.ogg becomes a clip of that tag. Other
        // folders are skipped.
        std::optional<AudioTag> tag = AudioLibrary::TagOf(name);
        if (!tag) continue;
        for (const std::string& file : Files::List(folder + "/" + name)) {
            if (!file.ends_with(".ogg")) continue;
            // Reads at most one file per frame, which spreads the work.
            co_await NextFrame{};
            if (AudioClipRef clip = Audio::FromFile(folder + "/" + name + "/" + file))
                DownloadedAudioFiles[*tag].push_back(clip);
            else
                LogManager::Warning(LogTags::AudioManager, "Error loading downloaded sounds");
        }
    }
}

}  // namespace game
