/*
 * Renders small recipes from text and measures the samples that come out: pitch, length, loudness
 * and the values at the ends, and also checks the messages for faulty recipes. Tones are measured
 * in windows of time that keep clear of the change from one note to the next.
 */
#include <gmock/gmock.h>

#include <algorithm>
#include <cmath>
#include <numeric>

#include "tools/sounds/synth/Mastering.h"
#include "tools/sounds/synth/Recipe.h"

namespace sounds {
namespace {

using testing::StartsWith;
using testing::ThrowsMessage;

/// The frequency of a plain tone, from how often it rises through 0.
float Pitch(const Sound& sound, float from, float to)
{
    auto& samples = sound.Sides[0];
    int rises = 0;
    // Reads one sample past the window, so the window must stop before the sound does. One rise
    // more or less shifts the result by 1 / (to - from): 1.4 Hz over 0.7 s, but 3.3 Hz over 0.3 s.
    for (auto i = static_cast<std::size_t>(from * SampleRate); i < static_cast<std::size_t>(to * SampleRate); ++i)
        rises += samples[i] < 0 && samples[i + 1] >= 0;
    return static_cast<float>(rises) / (to - from);
}

TEST(Recipe, PlaysNotesInOrder)
{
    Sound sound = RenderRecipe("voice flute wave=sine sustain=1\nplay flute 0.5 : A4 - E5 # rises\n", "x");
    // The dash holds A4 for a second step, from 0 to 1 s; silence there would lower the count. E5
    // follows from 1 to 1.5 s.
    EXPECT_NEAR(Pitch(sound, 0.2f, 0.9f), 440, 3);
    EXPECT_NEAR(Pitch(sound, 1.1f, 1.4f), 659, 5);
}

TEST(Recipe, PlaysTonesOfTheChord)
{
    Sound sound =
        RenderRecipe("tempo 60\nvoice flute sustain=1 octave=4\nsection a : C Am\nplay flute 1/1 : 2\nsong a\n", "x");
    // At tempo 60 a beat takes 1 s and a chord four beats, so two chords make 8 s.
    EXPECT_EQ(sound.Length(), 8u * SampleRate);
    EXPECT_NEAR(Pitch(sound, 1, 3), 329.6f, 3);  // E, the third of C
    EXPECT_NEAR(Pitch(sound, 5, 7), 523.3f, 3);  // C, the third of A minor
}

TEST(Recipe, LetsTheEndOfALoopRingOverItsBeginning)
{
    Sound sound =
        RenderRecipe("tempo 240\nvoice gong decay=1.5\nsection a : C\nplay gong 1/4 : . . . C4\nsong a\n", "x");
    ASSERT_EQ(sound.Length(), static_cast<std::size_t>(SampleRate));
    auto loudest = [&](int from, int to) {
        return std::abs(*std::max_element(sound.Sides[0].begin() + from, sound.Sides[0].begin() + to));
    };
    // The gong is struck at 0.75 s of 1 s, so what sounds in the first 2000 samples can only be
    // its tail.
    EXPECT_GT(loudest(0, 2000), 0.01f);
    EXPECT_LT(std::abs(sound.Sides[0].front() - sound.Sides[0].back()), 0.1f) << "no click where it starts again";
}

TEST(Recipe, MakesSoundsEquallyLoudWithoutClipping)
{
    for (const char* recipe :
         {"voice a wave=noise gain=20 decay=0.3\nplay a 1 : x", "voice a wave=sine gain=0.01 decay=1\nplay a 1 : A4",
          "voice a wave=saw drive=3 decay=0.5\nplay a 0.01 : C3 C3 C3 C3\nroom 0.3 0.5"}) {
        Sound sound = RenderRecipe(recipe, "x");
        EXPECT_NEAR(Loudness(sound, false), -18.5f, 1) << recipe;
        auto [low, high] = std::ranges::minmax(sound.Sides[0]);
        EXPECT_LT(std::max(-low, high), 0.75f) << recipe;
        EXPECT_NEAR(
            std::accumulate(sound.Sides[0].begin(), sound.Sides[0].end(), 0.0) / static_cast<double>(sound.Length()), 0,
            0.002);
    }
}

TEST(Recipe, GivesASoundTheLengthThatTheGameWaitsFor)
{
    for (const char* seconds : {"0.05", "0.5"}) {
        Sound sound = RenderRecipe("length " + std::string(seconds) + "\nvoice a decay=0.2\nplay a 1 : A4", "x");
        // The note's step of 1 s is longer than both lengths, so the sound is cut short and still
        // has to end near 0.
        EXPECT_NEAR(sound.Length(), std::stod(seconds) * SampleRate, 1);
        EXPECT_NEAR(sound.Sides[0].back(), 0, 0.001f) << "no click at its end";
    }
}

TEST(Recipe, NamesFileLineAndFault)
{
    // The x is the name given to RenderRecipe. Lines count from 1, blank ones too, so a fault
    // after a leading line break is in x:2. Notes that do not fill the bar are blamed on their
    // play line, 4, not on the song line after it.
    struct {
        const char* Text;
        const char* Fault;
    } cases[] = {
        {"\nvioce a", "x:2: unknown statement 'vioce'"},
        {"voice a wave=cube", "x:1: unknown wave 'cube'"},
        {"voice a bend=1@0,2@0", "x:1: times must rise"},
        {"play a 1 : C4", "x:1: no voice 'a'"},
        {"voice a\nplay a 0 : C4", "x:2: a step above 0 expected"},
        {"voice a\nplay a 1 : H4", "x:2: unknown note 'H4'"},
        {"voice a\nplay a 1 : 1", "x:2: unknown note '1'"},  // a tone of no chord
        {"tempo 90\nsection a : Cmin", "x:2: unknown chord 'Cmin'"},
        {"tempo 90\nvoice a\nsection a : C\nplay a 1/4 : C4 C4 C4\nsong a", "x:4: 3 notes do not fill the 4 steps"},
        {"voice a", "x:1: nothing is played"},
    };
    for (auto& [text, fault] : cases)
        EXPECT_THAT([&] { RenderRecipe(text, "x"); }, ThrowsMessage<std::runtime_error>(StartsWith(fault)));
}

}  // namespace
}  // namespace sounds
