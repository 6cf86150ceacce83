#pragma once

#include <string_view>

#include "tools/sounds/synth/Sound.h"

namespace sounds {

/// Makes the sound that a recipe describes. One statement a line, '#' starts a comment:
///
///     voice  NAME KEY=VALUE ...        a layer of a voice, see Layer. More lines of one name add layers.
///                                      KEY=VALUE@SECONDS,VALUE@SECONDS changes in the course of the note
///     play   NAME STEP [at=S] [gain=DB] [up=SEMITONES] : NOTES     one note every STEP seconds
///     room   MIX SECONDS               reverberation
///     echo   MIX SECONDS FEEDBACK
///     loudness DB                      compared with other sounds
///     length S                         where the game waits for its end; else it is as long as it rings
///
/// A note is C5, F#3 ..., several at once as C4+E4, x for the voice's own pitch, '.' for a rest, '-' to hold the note
/// before. '!' behind it is loud, '?' soft. '|' only helps the eye.
///
/// Music has a tempo, and its play lines belong to the section above them:
///
///     tempo  112 [SWING]               beats a minute, four to the bar; swing from 0 to 0.33
///     section NAME : C Am F,G          a chord for each bar, or several with commas
///     play   NAME 1/8 ... : NOTES      STEP is a part of the bar; the notes repeat until the section ends
///     song   NAME NAME ...             the sections in the order of the song, which then loops
///
/// There notes may also be tones of the chord, 1 being its root, or * for the whole chord.
///
/// Throws std::runtime_error, which begins with "fileName:line: ".
Sound RenderRecipe(std::string_view text, std::string_view fileName);

}  // namespace sounds
