#include "engine/audio/Audio.h"
#include "tests/Engine.h"
#include "tools/sounds/synth/OggFile.h"

using namespace engine;

namespace {

struct AudioTest : tests::Engine {
    static AudioClipRef Sound(float seconds)
    {
        sounds::Sound sound;
        sound.Resize(std::size_t(seconds * sounds::SampleRate));
        std::string path = Files::HomeFolder() + "/sound.ogg";
        sounds::WriteOgg(sound, path);
        return Audio::FromFile(path);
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
    source.GetObject().SetActive(false);
    source.GetObject().SetActive(true);
    EXPECT_FALSE(source.IsPlaying());
}

TEST_F(AudioTest, UnreadableSoundIsOneWarning)
{
    std::string path = Files::HomeFolder() + "/noise.ogg";
    Files::Write(path, "OggS, or not");
    EXPECT_FALSE(Audio::FromFile(path));
    EXPECT_FALSE(Audio::FromFile(path));
    EXPECT_EQ(TakeLog().size(), 1u);

    auto& source = Make<AudioSource>();
    source.Play();
    source.PlayOnce(nullptr);
    EXPECT_FALSE(source.IsPlaying());
}

}  // namespace
