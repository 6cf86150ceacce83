#pragma once
#include <array>
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "engine/audio/Audio.h"
#include "engine/tween/Tween.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/core/tasks/Task.h"
#include "game/shell/audio/AudioTag.h"

namespace game {

enum class PlayMode {
    /// Always.
    Multiple = 0,
    /// Not while the tag's last sound may still be heard.
    Single = 1,
    /// Once a frame: whoever asks again makes that one sound fuller.
    Frame = 2
};

/// Short music for one occasion.
enum class Stingers {
    StingerBoosterUnlocked = 0,
    StingerEndGameOfferIntro,
    StingerEndGameOfferAccepted,
    StingerLevelComplete,
    StingerLevelFailed,
    StingerCelebration,
    StingerLogo
};

/// The sound that comes with an item.
struct AudioProps {
    AudioTag Tag = AudioTag::None;
    AudioClipRef Clip;
};

/// Music and sounds. One for the whole program; without it every call does nothing.
class AudioManager : public SceneSingleton<AudioManager> {
public:
    static constexpr int LateOrder = 100;
    /// With its two sources, and as loud as the player's settings say. Replaces the one that exists.
    static void Make();

    /// Heard at the end of the frame. `source` null is the manager's own.
    static void Play(AudioTag tag, PlayMode mode = PlayMode::Multiple, AudioSource* source = nullptr, float volume = 1,
                     float pitch = 1);
    static void PlayAudioProps(const AudioProps& sound, PlayMode mode = PlayMode::Multiple,
                               AudioSource* source = nullptr, float volume = 1, float pitch = 1);
    static void PlayAudioPropsLater(float latencyInSeconds, const AudioProps& sound, PlayMode mode = PlayMode::Multiple,
                                    AudioSource* source = nullptr, float volume = 1);
    /// Takes back what was asked for in this frame.
    static void FilterQueue(AudioTag tag);
    static void ForceStopAll();

    /// The song of the current scene.
    static void PlaySong();
    static void PlaySongWithName(const std::string& name);
    /// Fades it out; `afterStop` runs when it is silent.
    static void StopSong(std::function<void()> afterStop = {}, bool fastStop = false);
    /// The next level gets the next song.
    static void IncreaseSongCounter();
    /// In place of the song, which comes back afterwards only if asked for.
    static void PlayStinger(Stingers stinger, bool shouldPlaySong);
    static void PlayStingerWithoutStopingSong(Stingers stinger);

    static bool MusicEnabled() { return musicEnabled; }
    static void SetMusicEnabled(bool on);
    static bool FxEnabled() { return fxEnabled; }
    static void SetFxEnabled(bool on) { fxEnabled = on; }

    /// Reads the sounds below "temp_audio" in the home folder, for the developer's level loader.
    static void ProcessDownloadedAudioFiles();
    static inline PerStart<std::map<AudioTag, std::vector<AudioClipRef>>> DownloadedAudioFiles;

    void Created() override;
    void LateUpdate() override;

    Ref<AudioSource> CurrentMusicSource, CurrentFxSource;
    /// Hears of every sound that is really played.
    std::function<void(const AudioClip&)> OnPlayed;

private:
    struct AudioRequest {
        AudioClipRef clip;
        Ref<AudioSource> source;
        AudioTag tag;
        float volume, pitch;
        int times = 1;  // it was asked for in this frame
    };

    void Request(AudioTag tag, const AudioClipRef& clip, PlayMode mode, AudioSource* source, float volume,
                 float pitch = 1);
    static void PlayRequest(const AudioRequest& request);
    void PlayNow(const AudioClipRef& clip);
    /// Makes room for a sound that lasts so long.
    void LowerSong(float seconds);
    void FadeSong(float seconds);
    void SongIsSilent();
    void StartSong();
    static Routine SongAfter(double seconds);
    static Routine LoadDownloadedAudioFiles(std::string folder);
    /// Null, with a warning, before the game has one.
    static AudioManager* Ready();

    static inline PerStart<bool> fxEnabled = true, musicEnabled = true;
    static inline PerStart<int> songCounter = -1;
    static inline PerStart<Task> loadAudioTask;
    std::array<double, AudioTagCount> lastTimes;
    std::array<int, AudioTagCount> lastFrames;
    std::vector<AudioRequest> queue;
    /// Game time until which the cubes' own sound is not heard.
    double muteUntil = -1;
    int cubeSoundNo = 0;
    Task afterStinger;
    Tween songFade, songLowered;
    /// Starts once the last one is silent; empty when nothing follows.
    std::string nextSong;
    std::vector<std::function<void()>> whenSilent;
};

}  // namespace game
