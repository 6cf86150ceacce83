/*
 * Finishes a rendered sound in place: adds echo and room, folds or cuts its end, removes slow
 * drift and brings it to a wanted loudness. The effects lengthen the sound, so closing the loop,
 * trimming or cutting belongs after them, and SetLoudness comes last because it measures what is
 * there. Loudness weighs a copy of the samples, while Limit turns down the sound itself.
 */
#include "tools/sounds/synth/Mastering.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace sounds {
namespace {

// The highest amplitude that Limit leaves, about 3 dB below full scale.
constexpr float Ceiling = 0.7f;

std::size_t Samples(float seconds)
{
    return static_cast<std::size_t>(seconds * SampleRate);
}

/// A delay line that feeds itself; `damping` takes the highs away with every round.
class Comb {
public:
    Comb(std::size_t length, float feedback, float damping) : line(length), feedback(feedback), damping(damping) {}
    float Step(float input)
    {
        // The old value is read before the new one takes its place, so the delay is exactly the
        // length of the line, which must not be 0.
        float output = line[position];
        // A low pass inside the loop: 0 for `damping` keeps the highs, values near 1 let `dull`
        // follow slowly.
        dull = output + (dull - output) * damping;
        line[position] = input + dull * feedback;
        position = (position + 1) % line.size();
        return output;
    }

private:
    std::vector<float> line;
    float feedback, damping, dull = 0;
    std::size_t position = 0;
};

/// Smears without colouring.
class AllPass {
public:
    explicit AllPass(std::size_t length) : line(length) {}
    float Step(float input)
    {
        float delayed = line[position];
        // The same 0.5 is fed back here and taken off again below. That balance lets all
        // frequencies through equally strongly; changing one of the two alone would colour the
        // sound.
        float stored = input + delayed * 0.5f;
        line[position] = stored;
        position = (position + 1) % line.size();
        return delayed - stored * 0.5f;
    }

private:
    std::vector<float> line;
    std::size_t position = 0;
};

/// What a phone's speaker plays: little below 400 Hz.
std::vector<float> Weighted(const std::vector<float>& samples)
{
    // The share of its old value that a low pass at 400 Hz keeps from one sample to the next.
    const float keep = std::exp(-2 * std::numbers::pi_v<float> * 400 / SampleRate);
    std::vector<float> weighted = samples;
    // Taking the low part away leaves a high pass. Going over it twice makes the slope below 400
    // Hz twice as steep.
    for (int pass = 0; pass < 2; ++pass) {
        float low = 0;
        for (float& sample : weighted) {
            low = sample + (low - sample) * keep;
            sample -= low;
        }
    }
    return weighted;
}

void Limit(Sound& sound)
{
    // The gain goes down ahead of a peak and comes back slowly.
    const std::size_t ahead = Samples(0.002f);
    const float recover = std::exp(-1 / (0.06f * SampleRate)), attack = std::exp(-1 / (0.0005f * SampleRate));
    std::size_t length = sound.Length();
    std::vector<float> needed(length);
    float gain = 1;
    // Runs backwards, so that the gain recovers towards the past: in time it falls ahead of the
    // peak. A peak of 1.4 needs a gain of 0.5, and the samples before it approach that value step
    // by step.
    for (std::size_t i = length; i-- > 0;) {
        float peak = std::max(std::abs(sound.Sides[0][i]), std::abs(sound.Sides[1][i]));
        float allowed = peak > Ceiling ? Ceiling / peak : 1;
        gain = std::min(allowed, 1 - (1 - gain) * attack);
        needed[i] = gain;
    }
    gain = 1;
    for (std::size_t i = 0; i < length; ++i) {
        // Now forwards: the gain drops at once to what is needed a quarter of a millisecond later,
        // but climbs back towards 1 over some 60 ms. Near the end the look ahead stops at the last
        // sample.
        gain = std::min(needed[std::min(i + ahead / 8, length - 1)], 1 - (1 - gain) * recover);
        // Looking ahead can already see past a peak. Without the sample's own need the peak would
        // break through the ceiling.
        gain = std::min(gain, needed[i]);
        for (auto& side : sound.Sides)
            side[i] *= gain;
    }
}

}  // namespace

void AddEcho(const Echo& echo, Sound& sound)
{
    if (echo.Mix <= 0) return;
    std::size_t delay = std::max<std::size_t>(Samples(echo.Seconds), 1), dry = sound.Length();
    // As many repeats as it takes to fall to a hundredth: with a feedback of 0.4 these are 6. The
    // clamp keeps the logarithm away from 0, and 0.9 gives 44 repeats at most.
    int repeats = static_cast<int>(std::ceil(std::log(0.01f) / std::log(std::clamp(echo.Feedback, 0.01f, 0.9f))));
    // Repeats are taken from this copy; reading from `sound` would echo the echoes already added.
    Sound source = sound;
    sound.Resize(dry + delay * repeats);
    float gain = echo.Mix;
    for (int repeat = 1; repeat <= repeats; ++repeat, gain *= echo.Feedback)
        for (int side = 0; side < 2; ++side)
            for (std::size_t i = 0; i < dry; ++i)
                sound.Sides[side][i + delay * repeat] += gain * source.Sides[(side + repeat) % 2][i];
}

void AddRoom(const Room& room, Sound& sound)
{
    if (room.Mix <= 0) return;
    sound.Resize(sound.Length() + Samples(room.Seconds));
    // Both sides hear the same mix. It is taken before the loop, which would otherwise feed the
    // left side's room into the right.
    std::vector<float> input(sound.Length());
    for (std::size_t i = 0; i < input.size(); ++i)
        input[i] = (sound.Sides[0][i] + sound.Sides[1][i]) / 2;
    for (int side = 0; side < 2; ++side) {
        std::vector<Comb> combs;
        for (std::size_t length : {1116, 1188, 1277, 1356, 1422, 1491}) {
            length += side * 23;
            // exp(-6.9) is about 1/1000, or -60 dB. A longer line makes fewer rounds and so loses
            // more in each; thus the combs fade over the same time.
            combs.emplace_back(length, std::exp(-6.9f * static_cast<float>(length) / (room.Seconds * SampleRate)),
                               0.3f);
        }
        AllPass smear[] = {AllPass(556 + side * 23), AllPass(441 + side * 23), AllPass(341 + side * 23)};
        for (std::size_t i = 0; i < input.size(); ++i) {
            float wet = 0;
            for (Comb& comb : combs)
                wet += comb.Step(input[i]);
            for (AllPass& pass : smear)
                wet = pass.Step(wet);
            sound.Sides[side][i] += wet * room.Mix * 0.3f;
        }
    }
}

void CloseLoop(std::size_t length, Sound& sound)
{
    // A sound that ends before the loop does is lengthened, so that the loop keeps its time.
    if (sound.Length() < length) sound.Resize(length);
    // Reads at or behind `length` and writes before it, so nothing is added twice. The remainder
    // lets a tail longer than the loop go round several times: with a length of 10, sample 23
    // lands on 3. `length` must not be 0.
    for (auto& side : sound.Sides)
        for (std::size_t i = length; i < side.size(); ++i)
            side[i % length] += side[i];
    sound.Resize(length);
}

void RemoveDirectCurrent(Sound& sound)
{
    // A high pass at 25 Hz, low enough to leave audible tones nearly alone.
    const float keep = std::exp(-2 * std::numbers::pi_v<float> * 25 / SampleRate);
    for (auto& side : sound.Sides) {
        float low = 0;
        for (float& sample : side) {
            low = sample + (low - sample) * keep;
            sample -= low;
        }
    }
}

void TrimEnd(Sound& sound)
{
    auto level = [&](std::size_t i) { return std::max(std::abs(sound.Sides[0][i]), std::abs(sound.Sides[1][i])); };
    float peak = 0;
    for (std::size_t i = 0; i < sound.Length(); ++i)
        peak = std::max(peak, level(i));
    std::size_t end = sound.Length();
    // Silence is what lies 60 dB below the peak. One sample stays at least, and a sound that is
    // zero throughout keeps its length, as nothing is below 0.
    while (end > 1 && level(end - 1) < peak / 1000)
        --end;
    Cut(end, sound);
}

void Cut(std::size_t length, Sound& sound)
{
    sound.Resize(length);
    // Counted from the end: the last sample becomes 0, so the sound stops without a click. A sound
    // shorter than 10 ms fades over its whole length.
    std::size_t fade = std::min(Samples(0.01f), length);
    for (auto& side : sound.Sides)
        for (std::size_t i = 0; i < fade; ++i)
            side[length - 1 - i] *= static_cast<float>(i) / static_cast<float>(fade);
}

float Loudness(const Sound& sound, bool whole)
{
    std::size_t window = whole ? std::max<std::size_t>(sound.Length(), 1) : Samples(0.1f);
    std::vector<float> sides[2] = {Weighted(sound.Sides[0]), Weighted(sound.Sides[1])};
    double sum = 0, loudest = 0;
    for (std::size_t i = 0; i < sound.Length(); ++i) {
        auto power = [&](std::size_t at) { return sides[0][at] * sides[0][at] + sides[1][at] * sides[1][at]; };
        // `sum` holds the power of the last `window` samples: each new one comes in and the one
        // that falls out behind is taken off.
        sum += power(i);
        if (i >= window) sum -= power(i - window);
        loudest = std::max(loudest, sum);
    }
    // Divides by the full window even when the sound is shorter: a steady tone of 10 ms measures
    // 10 dB below one of 100 ms. The tiny addend keeps the logarithm finite, so silence gives
    // -120.
    return static_cast<float>(10 * std::log10(loudest / (2.0 * static_cast<double>(window)) + 1e-12));
}

void SetLoudness(float decibels, bool whole, Sound& sound)
{
    // Turning peaks down makes it quieter again: a second round settles that.
    for (int round = 0; round < 2; ++round) {
        // Divided by 20 because it is applied to amplitudes: 6 dB too quiet means about twice as
        // large.
        float gain = std::pow(10.0f, (decibels - Loudness(sound, whole)) / 20);
        for (auto& side : sound.Sides)
            for (float& sample : side)
                sample *= gain;
        Limit(sound);
    }
}

}  // namespace sounds
