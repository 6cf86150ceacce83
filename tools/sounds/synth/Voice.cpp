/*
 * Turns notes into samples and mixes them into a stereo Sound. Player::Play goes through the
 * layers of a voice, gets mono samples for one or two copies of each from Render, and adds them to
 * both sides with pan and gain. Render calls PlayLayer, except where it already holds the same
 * note of a layer that is not noise. In PlayLayer an Oscillator feeds the drive and then the
 * filters, and the envelope scales the result. Pitch, filter settings and envelope are worked out
 * every ControlStep samples, while oscillator and filters keep state from one sample to the next
 * and must run in order.
 */
#include "tools/sounds/synth/Voice.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <random>

namespace sounds {
namespace {

constexpr float Tau = 2 * std::numbers::pi_v<float>;
/// Curves are read once for so many samples.
constexpr int ControlStep = 16;
// Seconds. PlayLayer takes the last 176 samples or so down to 0 in a straight line, because an
// exponential never gets there and cutting it off would click.
constexpr float FadeOut = 0.004f;

// Falls from 1 to about 0.001, which is -60 dB, when seconds reaches duration. The lower bound
// keeps a duration of 0 from giving 0 / 0.
float Falloff(float seconds, float duration)
{
    return std::exp(-6.9f * seconds / std::max(duration, 1e-4f));
}

// Rises in a straight line, holds, then falls exponentially towards Sustain. The release
// multiplies that level instead of replacing it, so letting go in the middle of the decay makes no
// jump. An Attack of 0 never reaches the division, as time is not below 0.
float Envelope(const Layer& layer, float time, float held)
{
    if (time < layer.Attack) return time / layer.Attack;
    float decaying = std::max(0.0f, time - layer.Attack - layer.Hold);
    float level = layer.Sustain + (1 - layer.Sustain) * Falloff(decaying, layer.Decay);
    return layer.Sustain > 0 && time > held ? level * Falloff(time - held, layer.Release) : level;
}

// Without Sustain the held time plays no part: a default layer lasts 0.002 + 0 + 0.3 seconds
// however long the note is.
float Duration(const Layer& layer, float held)
{
    return layer.Sustain > 0 ? std::max(held, layer.Attack) + layer.Release : layer.Attack + layer.Hold + layer.Decay;
}

/// Rounds the step of a saw or square wave, which would otherwise whistle.
float StepCorrection(float phase, float increment)
{
    // Just after the jump t goes from 0 to 1 and the correction from -1 to 0. With an increment of
    // 0.1, phase 0.05 gives t = 0.5 and -0.25; phase 0.95, just before the jump, gives 0.25.
    if (phase < increment) {
        float t = phase / increment;
        return t + t - t * t - 1;
    }
    if (phase > 1 - increment) {
        float t = (phase - 1) / increment;
        return t * t + t + t + 1;
    }
    return 0;
}

/// Partials of a struck metal bar: frequency, level, and how much faster than the lowest it dies away.
struct Partial {
    float Ratio, Gain, Decay;
};
// Ratios must ascend, since NextBell stops at the first partial that is too high.
constexpr Partial BellPartials[] = {{1, 1, 1}, {2.76f, 0.45f, 1.8f}, {5.4f, 0.22f, 3.2f}, {8.93f, 0.1f, 5}};

class Oscillator {
public:
    Oscillator(const Layer& layer, std::uint32_t seed) : layer(layer), random(seed)
    {
        // Begins at a level of 0, not with a click.
        if (layer.Shape == Wave::Triangle) phase = 0.25f;
        if (layer.Shape == Wave::Saw) phase = 0.5f;
    }

    float Next(float frequency, float index, float time)
    {
        // The limit stays below half the sample rate. It also means that one subtraction is enough
        // to wrap the phase.
        float increment = std::min(frequency / SampleRate, 0.49f);
        phase += increment;
        if (phase >= 1) phase -= 1;
        switch (layer.Shape) {
            case Wave::Sine:
                return std::sin(Tau * phase);
            case Wave::Triangle:
                return 1 - 4 * std::abs(phase - 0.5f);
            case Wave::Saw:
                return 2 * phase - 1 - StepCorrection(phase, increment);
            case Wave::Square: {
                // Shifts the phase so that the falling edge, at Width, lands on 0 where
                // StepCorrection expects a jump. With a Width of 0.5, phase 0.52 becomes 0.02.
                // This edge goes down, hence the minus sign.
                float fall = phase + 1 - layer.Width;
                fall -= std::floor(fall);
                return (phase < layer.Width ? 1.0f : -1.0f) + StepCorrection(phase, increment) -
                       StepCorrection(fall, increment);
            }
            case Wave::Noise:
                return static_cast<std::int32_t>(random()) * (1.0f / 2147483648.0f);
            case Wave::Fm:
                modulator += increment * layer.FmRatio;
                // FmRatio can push the step past 1, so a single subtraction might not do here.
                modulator -= std::floor(modulator);
                return std::sin(Tau * phase + index * std::sin(Tau * modulator));
            case Wave::Bell:
                return NextBell(increment, time);
        }
        return 0;
    }

private:
    float NextBell(float increment, float time)
    {
        float sum = 0;
        for (std::size_t i = 0; i < std::size(BellPartials); ++i) {
            const Partial& partial = BellPartials[i];
            // Higher partials would fold back as false tones. At 4000 Hz the third would lie at
            // 21600 Hz, above the limit of 19845, so two are left.
            if (increment * partial.Ratio > 0.45f) break;
            bell[i] += increment * partial.Ratio;
            if (bell[i] >= 1) bell[i] -= 1;
            // The envelope in PlayLayer already applies the decay of the lowest partial; this adds
            // only what the others lose beyond it.
            if (samples % ControlStep == 0) level[i] = partial.Gain * Falloff(time * (partial.Decay - 1), layer.Decay);
            sum += level[i] * std::sin(Tau * bell[i]);
        }
        ++samples;
        // The gains add up to 1.77, so the peak stays near 1.
        return 0.6f * sum;
    }

    const Layer& layer;
    std::mt19937 random;
    float phase = 0, modulator = 0;
    float bell[std::size(BellPartials)] = {}, level[std::size(BellPartials)] = {};
    int samples = 0;
};

/// A state-variable filter: one step gives the low, band and high parts.
class Filter {
public:
    // Leaves the state alone, so the frequency can sweep during a note. The clamp keeps tan away
    // from its pole at half the sample rate; q must not be 0.
    void Set(float frequency, float q)
    {
        float g = std::tan(std::numbers::pi_v<float> * std::clamp(frequency, 10.0f, 0.45f * SampleRate) / SampleRate);
        k = 1 / q;
        a1 = 1 / (1 + g * (g + k));
        a2 = g * a1;
        a3 = g * a2;
    }
    void Step(float input)
    {
        float v3 = input - state2;
        band = a1 * state1 + a2 * v3;
        low = state2 + a2 * state1 + a3 * v3;
        // Both states change only after band and low have been computed from the old ones.
        state1 = 2 * band - state1;
        state2 = 2 * low - state2;
        high = input - k * band - low;
    }
    float Low() const { return low; }
    // The factor k undoes the resonance gain, so the centre frequency passes at level 1 whatever q
    // is.
    float Band() const { return k * band; }
    float High() const { return high; }

private:
    float k = 1, a1 = 0, a2 = 0, a3 = 0, state1 = 0, state2 = 0, low = 0, band = 0, high = 0;
};

/// A filter lets only a part of the noise through. Its level must not depend on how much: a closing low-pass alone
/// makes it fade.
float FilteredNoiseGain(const Layer& layer, float time)
{
    constexpr float All = SampleRate / 2.0f;
    // The band-pass is followed as it moves, but the low-pass is read only at its start, so that
    // closing it still fades the noise. A low-pass that starts at 1000 Hz gives a width of 1570
    // and a gain of about 3.7.
    float width = layer.BandPass.IsSet()  ? 1.57f * layer.BandPass.At(time) / layer.Q
                  : layer.LowPass.IsSet() ? 1.57f * layer.LowPass.At(0)
                                          : All;
    return std::sqrt(All / std::clamp(width, 200.0f, All));
}

/// `note`: its pitch, detuned if need be.
std::vector<float> PlayLayer(const Layer& layer, float note, float held, std::uint32_t seed)
{
    float duration = Duration(layer, held);
    std::vector<float> samples(static_cast<std::size_t>(duration * SampleRate));
    Oscillator oscillator(layer, seed);
    Filter lowPass, highPass, bandPass;
    float frequency = 0, index = 0, amplitude = 0, slope = 0, noiseGain = 1;
    for (std::size_t i = 0; i < samples.size(); ++i) {
        float time = static_cast<float>(i) / SampleRate;
        if (i % ControlStep == 0) {
            // Vibrato grows to its full depth over the first quarter of a second.
            float bend = layer.Bend.At(time) +
                         layer.Vibrato * std::sin(Tau * layer.VibratoRate * time) * std::min(1.0f, time * 4);
            // Note 69 is 440 Hz, and 12 more double it.
            frequency = 440 * layer.Ratio * std::exp2((note + bend - 69) / 12);
            index = layer.Index.At(time);
            if (layer.LowPass.IsSet()) lowPass.Set(layer.LowPass.At(time), layer.Q);
            if (layer.HighPass.IsSet()) highPass.Set(layer.HighPass.At(time), layer.Q);
            if (layer.BandPass.IsSet()) bandPass.Set(layer.BandPass.At(time), layer.Q);
            if (layer.Shape == Wave::Noise) noiseGain = FilteredNoiseGain(layer, time);
            // Looks one block ahead and moves there in a straight line, as a level that changed
            // only every 16 samples would be heard as steps.
            float next = Envelope(layer, time + static_cast<float>(ControlStep) / SampleRate, held);
            if (i == 0) amplitude = Envelope(layer, 0, held);
            slope = (next - amplitude) / ControlStep;
        }
        float sample = oscillator.Next(frequency, index, time);
        // Dividing by the tanh of the full input keeps a peak of 1 at 1, however strong the drive.
        if (layer.Drive > 0) sample = std::tanh(sample * (1 + layer.Drive)) / std::tanh(1 + layer.Drive);
        if (layer.LowPass.IsSet()) lowPass.Step(sample), sample = lowPass.Low();
        if (layer.HighPass.IsSet()) highPass.Step(sample), sample = highPass.High();
        if (layer.BandPass.IsSet()) bandPass.Step(sample), sample = bandPass.Band();
        samples[i] = sample * noiseGain * amplitude * std::min(1.0f, (duration - time) / FadeOut);
        amplitude += slope;
    }
    return samples;
}

}  // namespace

float Curve::At(float seconds) const
{
    if (Points.empty()) return 0;
    // Finds the first point later than seconds, so the two times below always differ, even if
    // points share a time: those make a sudden step. Points (0, 100) and (1, 200) give 125 at
    // 0.25.
    auto next = std::ranges::upper_bound(Points, seconds, {}, &std::pair<float, float>::first);
    if (next == Points.begin()) return next->second;
    if (next == Points.end()) return Points.back().second;
    auto& [time, value] = *(next - 1);
    return value + (next->second - value) * (seconds - time) / (next->first - time);
}

// Layers are known by their address, so they must neither move nor change while this Player is in
// use. A noise result is overwritten by the next noise layer; the others stay put in the map. The
// seed matters only to noise, so it is not in the key.
const std::vector<float>& Player::Render(const Layer& layer, float note, float held, std::uint32_t seed)
{
    if (layer.Shape == Wave::Noise) return noise = PlayLayer(layer, note, held, seed);
    auto [known, isNew] = played.try_emplace({&layer, note, held});
    if (isNew) known->second = PlayLayer(layer, note, held, seed);
    return known->second;
}

void Player::Play(const Voice& voice, float note, float seconds, float gain, std::size_t start, std::uint32_t seed,
                  Sound& sound)
{
    const float held = std::round(seconds * 1000) / 1000;  // the same for the same notes of different bars
    for (const Layer& layer : voice.Layers) {
        // Gives each layer its own noise; equal noise in two layers would just add up to a louder
        // one.
        seed += 7919;
        std::size_t begin = start + static_cast<std::size_t>(layer.Delay * SampleRate);
        int copies = layer.Detune > 0 ? 2 : 1;
        for (int copy = 0; copy < copies; ++copy) {
            float side = copies == 1 ? 0 : copy * 2.0f - 1;
            float pan = std::clamp(layer.Pan + side * 0.6f, -1.0f, 1.0f);
            // The squares add up to 1, so a sound keeps its power wherever it is panned; in the
            // middle both are 0.71.
            float gains[2] = {std::sqrt((1 - pan) / 2), std::sqrt((1 + pan) / 2)};
            // Half the detuning goes to each copy, in semitones: 10 cents give -0.05 and +0.05.
            auto& samples = Render(layer, note + side * layer.Detune / 200, held, seed + copy);
            // New samples are 0, so notes can be added in any order and overlap.
            if (sound.Length() < begin + samples.size()) sound.Resize(begin + samples.size());
            for (int s = 0; s < 2; ++s) {
                float level = gains[s] * gain * layer.Gain / std::sqrt(static_cast<float>(copies));
                for (std::size_t i = 0; i < samples.size(); ++i)
                    sound.Sides[s][begin + i] += samples[i] * level;
            }
        }
    }
}

}  // namespace sounds
