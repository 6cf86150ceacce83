/*
 * Turns the names of notes and chords into counts of semitones, and chords into notes that can be
 * played. ReadNote and Chord::Read both let TakePitch eat the letter and its sharp or flat, then
 * judge what is left of the text. Tone and Close place the tones of a chord that was read, with
 * the C of octave n at 12 * (n + 1).
 */
#include "tools/sounds/synth/Chord.h"

#include <algorithm>
#include <iterator>

namespace sounds {
namespace {

/// Takes "C", "C#" or "Db" off the front.
std::optional<int> TakePitch(std::string_view& text)
{
    constexpr int Semitones[] = {9, 11, 0, 2, 4, 5, 7};  // A to G
    if (text.empty() || text[0] < 'A' || text[0] > 'G') return std::nullopt;
    int pitch = Semitones[text[0] - 'A'];
    text.remove_prefix(1);
    if (text.starts_with('#') || text.starts_with('b')) {
        pitch += text[0] == '#' ? 1 : -1;
        text.remove_prefix(1);
    }
    // May lie just outside 0 to 11: "Cb" gives -1 and "B#" gives 12.
    return pitch;
}

}  // namespace

std::optional<int> ReadNote(std::string_view text)
{
    auto pitch = TakePitch(text);
    if (!pitch || text.size() != 1 || text[0] < '0' || text[0] > '9') return std::nullopt;
    // "A4" gives 9 + 12 * 5 = 69. "Cb4" gives 59, rightly the B below C4, so nothing is wrapped
    // here.
    return *pitch + 12 * (text[0] - '0' + 1);
}

std::optional<Chord> Chord::Read(std::string_view text)
{
    struct Quality {
        std::string_view Name;
        std::vector<int> Tones;
    };
    static const Quality Qualities[] = {
        {"", {0, 4, 7}},       {"m", {0, 3, 7}},        {"7", {0, 4, 7, 10}},     {"maj7", {0, 4, 7, 11}},
        {"m7", {0, 3, 7, 10}}, {"6", {0, 4, 7, 9}},     {"m6", {0, 3, 7, 9}},     {"sus4", {0, 5, 7}},
        {"sus2", {0, 2, 7}},   {"add9", {0, 4, 7, 14}}, {"9", {0, 4, 7, 10, 14}}, {"dim", {0, 3, 6}},
    };
    auto root = TakePitch(text);
    // TakePitch has to run first: of "Am7" it leaves "m7" to look up.
    auto quality = std::ranges::find(Qualities, text, &Quality::Name);
    if (!root || quality == std::end(Qualities)) return std::nullopt;
    // Wraps "Cb" from -1 to 11 and "B#" from 12 to 0.
    return Chord{(*root + 12) % 12, quality->Tones};
}

int Chord::Tone(int number, int octave) const
{
    int index = number - 1, size = static_cast<int>(Tones.size());
    // `number` must be 1 or more. Tone 4 of C major in octave 4 has index 3 of 3 tones: 60 + 0 + 0
    // + 12 = 72, the root again.
    return 12 * (octave + 1) + Root + Tones[index % size] + 12 * (index / size);
}

std::vector<int> Chord::Close(int octave) const
{
    // The 5 makes the wrap fall at G instead of C. F major in octave 4 begins at 55: its tones
    // land on 65, 57 and 60, which the sorting puts in rising order.
    const int lowest = 12 * (octave + 1) - 5;
    std::vector<int> notes;
    for (int tone : Tones)
        notes.push_back(lowest + (Root + tone + 5) % 12);
    std::ranges::sort(notes);
    return notes;
}

}  // namespace sounds
