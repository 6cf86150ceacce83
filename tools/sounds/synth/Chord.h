#pragma once

#include <optional>
#include <string_view>
#include <vector>

namespace sounds {

/// "C5", "F#3", "Bb4" as a note number, 60 being C4. Nothing when the text names no note.
std::optional<int> ReadNote(std::string_view text);

struct Chord {
    int Root = 0;            ///< 0 for C to 11 for B
    std::vector<int> Tones;  ///< semitones above the root

    /// "C", "Am", "Fmaj7", "Gsus4" ...
    static std::optional<Chord> Read(std::string_view text);

    /// Tone 1 is the root in that octave; behind the last tone it goes on an octave higher.
    int Tone(int number, int octave) const;
    /// All tones, each in the octave that begins at the G below C of `octave`: changes of chord move few fingers.
    std::vector<int> Close(int octave) const;
};

}  // namespace sounds
