/*
 * Writes noise to Ogg files and checks how the engine plays and decodes them: playing follows game
 * time, decoding matches SDL_mixer byte for byte, and damaged files give what can still be read.
 * The helpers of the fixture write to one path in the home folder, so each new file replaces the
 * last.
 */
#include <SDL.h>
#include <SDL_mixer.h>

#include <algorithm>
#include <cstring>
#include <random>

#include "engine/audio/SoundFile.h"
#include "tests/Engine.h"
#include "tools/sounds/synth/OggFile.h"

using namespace engine;

namespace {

struct AudioTest : tests::Engine {
    /// Noise; another one on each side when it `isWide`.
    static std::string File(float seconds, bool isWide = false)
    {
        sounds::Sound sound;
        sound.Resize(std::size_t(seconds * sounds::SampleRate));
        // The default seed gives the same noise in every run. The second side goes on in the
        // sequence and therefore differs from the first, until it is overwritten for a narrow
        // sound.
        std::minstd_rand random;
        for (auto& side : sound.Sides)
            std::ranges::generate(side, [&] { return float(random() % 1000) / 2000; });
        if (!isWide) sound.Sides[1] = sound.Sides[0];
        std::string path = Files::HomeFolder() + "/sound.ogg";
        sounds::WriteOgg(sound, path);
        return path;
    }
    static AudioClipRef Sound(float seconds) { return Audio::FromFile(File(seconds)); }
    static std::vector<SoundFrame> Decoded(const std::string& path, int rate = sounds::SampleRate)
    {
        return SoundFile::Open("sound", path)->Decode(rate);
    }
};

TEST_F(AudioTest, PlaysInGameTimeWithoutASpeaker)
{
    auto& source = Make<AudioSource>();
    source.clip = Sound(0.5f);
    ASSERT_TRUE(source.clip);
    EXPECT_NEAR(source.clip->Length(), 0.5, 0.01);
    EXPECT_FALSE(source.IsPlaying());

    source.Play();
    Seconds(0.4);
    EXPECT_TRUE(source.IsPlaying());
    // While the time scale is 0 the half second does not run on. After 0.4 and then 0.2 seconds of
    // game time it is over.
    Clock::SetTimeScale(0);
    Frames(30);
    EXPECT_TRUE(source.IsPlaying());
    Clock::SetTimeScale(1);
    Seconds(0.2);
    EXPECT_FALSE(source.IsPlaying());

    source.loops = true;
    source.Play();
    Seconds(2);
    EXPECT_TRUE(source.IsPlaying());
    // Switching the object off ends even a looping sound, and switching it on again does not
    // resume it.
    source.GetObject().SetActive(false);
    source.GetObject().SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
}

/// Whose own loader would hold up the game for a whole song.
TEST_F(AudioTest, DecodesWhatTheMixerWould)
{
    // The dummy driver needs no sound device. The mixer has to be open before it loads, because it
    // converts a file to the format it was opened with.
    SDL_setenv("SDL_AUDIODRIVER", "dummy", 1);
    for (int rate : {44100, 48000, 22050}) {
        ASSERT_EQ(Mix_OpenAudio(rate, AUDIO_S16SYS, 2, 1024), 0);
        for (bool isWide : {false, true}) {
            const std::string path = File(1, isWide);
            Mix_Chunk* expected = Mix_LoadWAV(path.c_str());
            const auto frames = Decoded(path, rate);
            // `alen` counts bytes. The sizes have to agree before the comparison, which would
            // otherwise read past the shorter one.
            ASSERT_EQ(frames.size() * sizeof(SoundFrame), expected->alen);
            EXPECT_EQ(std::memcmp(frames.data(), expected->abuf, expected->alen), 0) << rate << isWide;
            Mix_FreeChunk(expected);
        }
        Mix_CloseAudio();
    }
}

TEST_F(AudioTest, ADamagedSoundIsHeardAsFarAsItGoes)
{
    const std::string path = File(4), whole = Files::Read(path).value();
    const std::size_t length = Decoded(path).size();
    std::string hurt = whole;
    // A hundred bad bytes in the middle must cost some sound, but not the half before them.
    hurt.replace(whole.size() / 2, 100, 100, '?');
    Files::Write(path, hurt);
    EXPECT_GT(Decoded(path).size(), length / 2);
    EXPECT_LT(Decoded(path).size(), length);
    // Opened while the file was still readable, then decoded after it changed twice: decoding
    // reads the file as it is at that time, and has to cope with one that was cut off or is no
    // sound any more.
    auto sound = SoundFile::Open("sound", path);
    Files::Write(path, whole.substr(0, whole.size() / 2));
    EXPECT_GT(sound->Decode(sounds::SampleRate).size(), length / 4);
    Files::Write(path, "OggS, or not");
    EXPECT_TRUE(sound->Decode(sounds::SampleRate).empty());
}

TEST_F(AudioTest, UnreadableSoundIsOneWarning)
{
    std::string path = Files::HomeFolder() + "/noise.ogg";
    Files::Write(path, "OggS, or not");
    // The second failure adds no warning. A source without a clip may still be told to play, and
    // stays silent.
    EXPECT_FALSE(Audio::FromFile(path));
    EXPECT_FALSE(Audio::FromFile(path));
    EXPECT_EQ(TakeLog().size(), 1u);

    auto& source = Make<AudioSource>();
    source.Play();
    source.PlayOnce(nullptr);
    EXPECT_FALSE(source.IsPlaying());
}

}  // namespace
