#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <tuple>
#include <utility>
#include <vector>

#include "tools/sounds/synth/Sound.h"

namespace sounds {

/// A value that changes in the course of a note.
struct Curve {
    std::vector<std::pair<float, float>> Points;  ///< seconds and value, ascending; empty when not set

    bool IsSet() const { return !Points.empty(); }
    /// Straight lines between the points, the last value from there on.
    float At(float seconds) const;
};

enum class Wave { Sine, Triangle, Saw, Square, Noise, Fm, Bell };

/// One oscillator of a voice with its envelope and filter. Times are seconds.
struct Layer {
    Wave Shape = Wave::Sine;
    float Gain = 1;
    float Delay = 0;  ///< starts that much after the note
    float Attack = 0.002f;
    float Hold = 0;      ///< at full level before it decays
    float Decay = 0.3f;  ///< until it cannot be heard, or has come down to Sustain
    float Sustain = 0;   ///< level while the note is held; with 0 the note rings out by itself
    float Release = 0.08f;
    float Ratio = 1;     ///< of the note's frequency
    float Detune = 0;    ///< cents between two copies, one to each side
    float Width = 0.5f;  ///< duty of the square wave
    Curve Bend;          ///< semitones added to the note
    Curve Index;         ///< how far the modulator of an fm wave pushes it
    float FmRatio = 2;   ///< the modulator's frequency, of the note's
    float Vibrato = 0;   ///< semitones
    float VibratoRate = 5.5f;
    Curve LowPass, HighPass, BandPass;  ///< hertz
    float Q = 0.7f;                     ///< resonance of the filters
    float Drive = 0;                    ///< saturation
    float Pan = 0;                      ///< -1 left to 1 right
};

/// What plays a note: all layers at once.
struct Voice {
    std::vector<Layer> Layers;
    float Note = 60;  ///< played where the score names no pitch; 60 is the middle C
    int Octave = 4;   ///< where the tones of a chord start
};

/// Plays the notes of one recipe.
class Player {
public:
    /// Adds a note to the sound, which grows as needed. Noise differs from seed to seed.
    void Play(const Voice& voice, float note, float seconds, float gain, std::size_t start, std::uint32_t seed,
              Sound& sound);

private:
    const std::vector<float>& Render(const Layer& layer, float note, float held, std::uint32_t seed);

    /// But for noise the same note sounds the same each time: songs are made of few.
    std::map<std::tuple<const Layer*, float, float>, std::vector<float>> played;
    std::vector<float> noise;
};

}  // namespace sounds
