/*
 * Asks the audio manager for sounds and songs and checks what comes out. Sounds that are asked for
 * start with the next frame, so Heard listens during one frame and returns the names of the clips
 * it played. Songs are followed through the music source, whose clip and volume change as one
 * fades and the next begins. One test opens the mixer itself and counts its busy channels.
 */
#include <SDL.h>
#include <SDL_mixer.h>

#include "engine/audio/Speaker.h"
#include "engine/scene/Object.h"
#include "game/core/identity/UserSettings.h"
#include "game/shell/audio/AudioManager.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct AudioManagerTest : tests::Player {
    AudioProps cube{AudioTag::ClassicExplode, Audio::Get("ClassicExplode_1")};
    AudioProps crate{AudioTag::ItemCrate1, Audio::Get("ItemCrate1")};
    AudioProps duck{AudioTag::Duck, Audio::Get("UiClick")};

    AudioManagerTest()
    {
        AudioManager::Make();
        AudioManager::SetFxEnabled(true);
        Frames();
    }
    /// What this frame lets be heard.
    static std::vector<std::string> Heard()
    {
        std::vector<std::string> names;
        // Refers to the local list, so it has to be taken out again before this method returns.
        AudioManager::Instance().OnPlayed = [&](const AudioClip& clip) { names.push_back(clip.Name()); };
        Frames();
        AudioManager::Instance().OnPlayed = nullptr;
        return names;
    }
};

using testing::ElementsAre;
using testing::IsEmpty;

TEST_F(AudioManagerTest, ModesLimitRepeats)
{
    for (int i = 0; i < 2; ++i)
        AudioManager::PlayAudioProps(duck, PlayMode::Frame);
    EXPECT_THAT(Heard(), ElementsAre("UiClick"));
    // The clip is still sounding from the frame before, so Single refuses it.
    AudioManager::PlayAudioProps(duck, PlayMode::Single);
    EXPECT_THAT(Heard(), IsEmpty());
    // Frame looks only at repeats within one frame, and the default mode sets no such limit, so
    // both are heard.
    AudioManager::PlayAudioProps(duck, PlayMode::Frame);
    AudioManager::PlayAudioProps(duck);
    EXPECT_THAT(Heard(), ElementsAre("UiClick", "UiClick"));
    Seconds(duck.Clip->Length());
    AudioManager::PlayAudioProps(duck, PlayMode::Single);
    EXPECT_THAT(Heard(), ElementsAre("UiClick"));
}

TEST_F(AudioManagerTest, LoudSoundsDrownTheCubes)
{
    AudioManager::PlayAudioProps(cube);
    AudioManager::PlayAudioProps(crate);
    AudioManager::PlayAudioProps(duck);
    // The cube was asked for first and loses all the same, because the choice is made when the
    // frame comes.
    EXPECT_THAT(Heard(), ElementsAre("ItemCrate1", "UiClick"));
    // Cubes stay silent for the length of the crate's clip: still at its half, no longer at its
    // end.
    Seconds(crate.Clip->Length() / 2);
    AudioManager::PlayAudioProps(cube);
    EXPECT_THAT(Heard(), IsEmpty());
    Seconds(crate.Clip->Length() / 2);
    AudioManager::PlayAudioProps(cube);
    EXPECT_THAT(Heard(), ElementsAre("ClassicExplode_1"));
    AudioManager::SetFxEnabled(false);
    AudioManager::PlayAudioProps(duck);
    EXPECT_THAT(Heard(), IsEmpty());
}

TEST_F(AudioManagerTest, SongsFollowOneAnotherAndTheLastOneAskedForWins)
{
    // The same source plays one song after the other, so this reference holds through the changes.
    AudioSource& music = *AudioManager::Instance().CurrentMusicSource;
    auto song = [&] { return music.IsPlaying() ? music.clip->Name() : ""; };
    AudioManager::SetMusicEnabled(true);
    AudioManager::PlaySongWithName("map1");
    Frames();
    EXPECT_EQ(song(), "music/map1");
    bool silent = false;
    // The two requests that follow come during the fade. They wait for its end, and the later one
    // replaces the earlier.
    AudioManager::StopSong([&] { silent = true; });
    AudioManager::PlaySongWithName("gameplay1");
    AudioManager::PlaySongWithName("gameplay3_mus");
    EXPECT_EQ(song(), "music/map1") << "it fades first";
    Seconds(0.5);
    EXPECT_TRUE(silent);
    EXPECT_EQ(song(), "music/gameplay3_mus");
    EXPECT_EQ(music.Volume(), 1);
    AudioManager::SetMusicEnabled(false);
    Seconds(0.5);
    EXPECT_EQ(song(), "");
}

TEST_F(AudioManagerTest, TheSongMakesRoomForACombination)
{
    AudioSource& music = *AudioManager::Instance().CurrentMusicSource;
    AudioManager::SetMusicEnabled(true);
    AudioManager::PlaySongWithName("map1");
    AudioManager::Play(AudioTag::ComboBombBomb);
    Seconds(0.3);
    EXPECT_LT(music.Volume(), 0.5f);
    Seconds(5);
    EXPECT_EQ(music.Volume(), 1);
    AudioManager::Play(AudioTag::ComboBombBomb);
    Seconds(0.3);
    // Begins while the volume is lowered for the combination, and that volume mustn't stick to the
    // new song.
    AudioManager::PlaySongWithName("gameplay1");
    Seconds(5);
    EXPECT_EQ(music.Volume(), 1) << "the next song is as loud as ever";
}

TEST_F(AudioManagerTest, SoundsAreReallyPlayedAndCutShort)
{
    // Has to be set before the speaker opens. SDL's dummy driver needs no sound device.
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    Speaker::Open();
    auto heard = [] {
        Frames(2);
        // With -1 the mixer returns the number of channels that are playing.
        return Mix_Playing(-1);
    };
    for (int i = 0; i < 2; ++i)
        AudioManager::PlayStinger(Stingers::StingerLevelComplete, false);
    EXPECT_EQ(heard(), 2);
    AudioManager::ForceStopAll();
    EXPECT_EQ(heard(), 0);
    AudioManager::PlayStingerWithoutStopingSong(Stingers::StingerLogo);
    EXPECT_EQ(heard(), 1);
    AudioManager::ForceStopAll();
    // Four in one frame give two, whereas the duck in the first test gets one from the same mode.
    for (int cube = 0; cube < 4; ++cube)
        AudioManager::Play(AudioTag::ClassicExplode, PlayMode::Frame);
    EXPECT_EQ(heard(), 2) << "several cubes sound fuller than one";
    Speaker::Close();
}

TEST_F(AudioManagerTest, ReadsDownloadedSounds)
{
    std::string sounds = Files::HomeFolder() + "/temp_audio/";
    // The folder's name is read as a tag: Duck is one, Goose isn't and is left out. Of the three
    // files in Duck the note is passed over and the false ogg is logged, which leaves one sound.
    Files::Copy(Files::DataFolder() + "/sounds/UiClick.ogg", sounds + "Duck/one.ogg");
    Files::Write(sounds + "Duck/notes.txt", "no sound");
    Files::Write(sounds + "Duck/two.ogg", "no sound either");
    Files::Copy(Files::DataFolder() + "/sounds/UiClick.ogg", sounds + "Goose/one.ogg");
    TakeLog();
    AudioManager::ProcessDownloadedAudioFiles();
    Frames(5);
    // Checked before the brackets below are used, as those would add a missing entry themselves.
    ASSERT_EQ(AudioManager::DownloadedAudioFiles.size(), 1u);
    ASSERT_EQ(AudioManager::DownloadedAudioFiles[AudioTag::Duck].size(), 1u);
    EXPECT_GT(AudioManager::DownloadedAudioFiles[AudioTag::Duck][0]->Length(), 0);
    EXPECT_THAT(TakeLog(), testing::Contains(testing::HasSubstr("two.ogg")));
    // The list is static and would otherwise still hold these sounds in later tests.
    AudioManager::DownloadedAudioFiles.clear();
}

}  // namespace
