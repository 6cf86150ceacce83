#pragma once

#include <cstddef>

#include "tools/sounds/synth/Sound.h"

namespace sounds {

struct Room {
    float Mix = 0;      ///< how much of it is added
    float Seconds = 1;  ///< until it cannot be heard
};

struct Echo {
    float Mix = 0;
    float Seconds = 0.25f;  ///< between two repeats, which change sides
    float Feedback = 0.4f;
};

/// Both lengthen the sound by what still rings.
void AddEcho(const Echo& echo, Sound& sound);
void AddRoom(const Room& room, Sound& sound);

/// Lays what lies behind the loop's end over its beginning, so that it goes round without a seam.
void CloseLoop(std::size_t length, Sound& sound);

void RemoveDirectCurrent(Sound& sound);

/// Cuts the silence at the end off.
void TrimEnd(Sound& sound);

/// Gives the sound this length and fades its end out.
void Cut(std::size_t length, Sound& sound);

/// Loudness in decibels as people hear it from a phone: the loudest tenth of a second, or for music the whole.
float Loudness(const Sound& sound, bool whole);

/// Brings the sound to that loudness. Peaks above the ceiling are turned down smoothly, not cut.
void SetLoudness(float decibels, bool whole, Sound& sound);

}  // namespace sounds
