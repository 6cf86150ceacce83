/*
 * Plays the soft sounds of the board, with loudness and pitch worked out from the speed of a fall
 * or the count of a goal.
 */
#include "game/playscreen/effects/QuietSounds.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "engine/core/Clock.h"
#include "game/core/PerStart.h"
#include "game/shell/audio/AudioManager.h"

namespace game {

void QuietSounds::Landing(float speed)
{
    constexpr float SlowestHeard = 8, Fastest = 30;
    constexpr double Apart = 0.05;  // closer together they rattle
    static PerStart<double> last = 0;
    const float weight = std::clamp((speed - SlowestHeard) / (Fastest - SlowestHeard), 0.f, 1.f);
    const double since = Clock::Time() - last;
    // A gap of exactly 0 passes, leaving landings of one frame to `PlayMode::Frame`. A negative
    // one passes too, so a clock that starts anew does not mute the sound.
    if (weight <= 0 || (since > 0 && since < Apart)) return;
    last = Clock::Time();
    AudioManager::PlayAudioProps({AudioTag::None, Audio::Get("Landing")}, PlayMode::Frame, nullptr,
                                 0.35f + 0.65f * weight, 1.15f - 0.25f * weight);
}

void QuietSounds::Heartbeat()
{
    AudioManager::PlayAudioProps({AudioTag::None, Audio::Get("Heartbeat")});
}

float QuietSounds::PitchOf(int step)
{
    constexpr std::array<float, 11> Semitones{0, 2, 4, 7, 9, 12, 14, 16, 19, 21, 24};
    // Twelve semitones double the pitch: step 5 gives 2. Steps beyond 10 stay at 4.
    return std::exp2(Semitones[std::min<std::size_t>(std::size_t(step), Semitones.size() - 1)] / 12);
}

void QuietSounds::GoalTick(int before)
{
    AudioManager::PlayAudioProps({AudioTag::None, Audio::Get("GoalTick")}, PlayMode::Frame, nullptr, 1,
                                 PitchOf(before));
}

}  // namespace game
