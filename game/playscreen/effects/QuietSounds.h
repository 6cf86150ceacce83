#pragma once

namespace game {

/// The small sounds of the board: they tell how much happens, and stay below all others.
struct QuietSounds {
    /// A piece comes down with that speed, in units a second.
    static void Landing(float speed);
    /// Of the last moves.
    static void Heartbeat();
    /// A piece reaches its goal; `before` others did shortly before.
    static void GoalTick(int before);
    /// The pitch of the n-th step up a scale in which all tones go together, from 0.
    static float PitchOf(int step);
};

}  // namespace game
