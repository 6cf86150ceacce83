/*
 * Reads a recipe, a text with one statement a line, and renders the sound or the music it
 * describes. Recipe::Render first reads all lines into voices, parts and sections, and only then
 * plays them, so settings such as echo or loudness may stand anywhere. A tempo makes it music:
 * sections are played in the order of the song and the result is closed into a loop. Otherwise the
 * play lines form one single sound. Notes go through PlayPart either way, and the effects and the
 * loudness follow.
 */
#include "tools/sounds/synth/Recipe.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <map>
#include <optional>
#include <stdexcept>
#include <string>
#include <variant>
#include <vector>

#include "tools/sounds/synth/Chord.h"
#include "tools/sounds/synth/Mastering.h"
#include "tools/sounds/synth/Voice.h"

namespace sounds {
namespace {

// In decibels as Loudness measures them; the recipe's own `loudness` is added on top.
constexpr float SoundLoudness = -18.5f, MusicLoudness = -33;
constexpr float Accent = 4;  ///< decibels of '!' and '?'
constexpr int BeatsPerBar = 4;

// A type of its own, so that Render catches just these and puts file and line in front.
struct RecipeError : std::runtime_error {
    using std::runtime_error::runtime_error;
};

std::string Quoted(std::string_view text)
{
    return "'" + std::string(text) + "'";
}

// Separators in a row count as one, so no part is ever empty. The parts are views into `text` and
// live no longer than it does.
std::vector<std::string_view> Split(std::string_view text, std::string_view separators)
{
    std::vector<std::string_view> parts;
    while (true) {
        text.remove_prefix(std::min(text.find_first_not_of(separators), text.size()));
        if (text.empty()) return parts;
        parts.push_back(text.substr(0, text.find_first_of(separators)));
        text.remove_prefix(parts.back().size());
    }
}

float Number(std::string_view text)
{
    float value = 0;
    auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    // The whole text has to be a number: "1.5x" stops at the x and is refused. from_chars also
    // accepts "inf" and "nan", which isfinite turns away.
    if (error != std::errc{} || end != text.data() + text.size() || !std::isfinite(value))
        throw RecipeError("a number expected: " + Quoted(text));
    return value;
}

/// "0.25" or "1/8".
float Fraction(std::string_view text)
{
    auto slash = text.find('/');
    float value = slash == text.npos ? Number(text) : Number(text.substr(0, slash)) / Number(text.substr(slash + 1));
    // Written as a negation so that 0/0, which compares false with everything, is refused too.
    // Steps are divided by later, so they must not be 0.
    if (!(value > 0.001f)) throw RecipeError("a step above 0 expected: " + Quoted(text));
    return value;
}

Curve ReadCurve(std::string_view text)
{
    Curve curve;
    for (std::string_view point : Split(text, ",")) {
        auto at = point.find('@');
        float time = at == point.npos ? 0 : Number(point.substr(at + 1));
        if (curve.IsSet() && time <= curve.Points.back().first) throw RecipeError("times must rise: " + Quoted(text));
        curve.Points.emplace_back(time, Number(point.substr(0, at)));
    }
    return curve;
}

Wave ReadWave(std::string_view name)
{
    static const std::map<std::string_view, Wave> Waves = {
        {"sine", Wave::Sine},     {"triangle", Wave::Triangle}, {"saw", Wave::Saw},
        {"square", Wave::Square}, {"noise", Wave::Noise},       {"fm", Wave::Fm},
        {"bell", Wave::Bell},
    };
    auto wave = Waves.find(name);
    if (wave == Waves.end()) throw RecipeError("unknown wave " + Quoted(name));
    return wave->second;
}

using LayerField = std::variant<float Layer::*, Curve Layer::*>;
// Ties a key to the member it sets; the kind of member decides whether ReadVoice reads a number or
// a curve. A new field of either kind needs only a line here.
const std::map<std::string_view, LayerField> LayerFields = {
    {"gain", &Layer::Gain},
    {"delay", &Layer::Delay},
    {"attack", &Layer::Attack},
    {"hold", &Layer::Hold},
    {"decay", &Layer::Decay},
    {"sustain", &Layer::Sustain},
    {"release", &Layer::Release},
    {"ratio", &Layer::Ratio},
    {"detune", &Layer::Detune},
    {"width", &Layer::Width},
    {"bend", &Layer::Bend},
    {"index", &Layer::Index},
    {"fmratio", &Layer::FmRatio},
    {"vibrato", &Layer::Vibrato},
    {"rate", &Layer::VibratoRate},
    {"lowpass", &Layer::LowPass},
    {"highpass", &Layer::HighPass},
    {"bandpass", &Layer::BandPass},
    {"q", &Layer::Q},
    {"drive", &Layer::Drive},
    {"pan", &Layer::Pan},
};

// 20 dB make it ten times as large, -6 dB about half.
float DecibelsToGain(float decibels)
{
    return std::pow(10.0f, decibels / 20);
}

/// One play line: what it needs to be played again whenever its section comes round.
struct Part {
    int Line;
    // Points into Recipe::voices, so a layer added to the voice further down is heard in this part
    // too.
    const Voice* Instrument;
    float Step;  ///< seconds, or bars in music
    // At is in seconds, even in music; Gain is in decibels and Up in semitones.
    float At = 0, Gain = 0, Up = 0;
    std::vector<std::string_view> Notes;
};

struct Section {
    // One entry a bar, with the chords that share the bar equally.
    std::vector<std::vector<Chord>> Bars;
    std::vector<Part> Parts;
};

// Holds one recipe while it is read and played. Names and notes are views into the text given to
// Render, which has to stay alive until Render returns.
class Recipe {
public:
    explicit Recipe(std::string_view fileName) : fileName(fileName) {}

    Sound Render(std::string_view text)
    {
        try {
            for (std::string_view rest = text; !rest.empty();) {
                ++line;
                auto end = std::min(rest.find('\n'), rest.size());
                // The comment goes before the statement is read, so a colon or a word inside it
                // has no effect.
                Read(rest.substr(0, FindComment(rest.substr(0, end))));
                // Skips the line break as well; the last line may lack one, hence the limit.
                rest.remove_prefix(std::min(end + 1, rest.size()));
            }
            return tempo > 0 ? RenderMusic() : RenderSound();
        } catch (const RecipeError& fault) {
            // While playing, `line` is set to the part's own line, so a wrong note is reported
            // where it was written.
            throw std::runtime_error(fileName + ":" + std::to_string(line) + ": " + fault.what());
        }
    }

private:
    /// '#' is also a sharp: a comment begins a word.
    static std::size_t FindComment(std::string_view statement)
    {
        // "F#3" keeps its sharp, as no space precedes it, while in "play # soft" the rest is
        // dropped.
        for (std::size_t i = 0; i < statement.size(); ++i)
            if (statement[i] == '#' && (i == 0 || statement[i - 1] == ' ')) return i;
        return statement.size();
    }

    void Read(std::string_view statement)
    {
        // The space belongs to the separator. Without one, the whole statement is words and there
        // are no notes.
        auto colon = statement.find(" :");
        auto words = Split(statement.substr(0, colon), " \t\r");
        std::vector<std::string_view> notes;
        // Bar lines are treated like spaces: among notes they only help the eye.
        if (colon != statement.npos) notes = Split(statement.substr(colon + 2), " \t\r|");
        if (words.empty()) return;
        std::string_view keyword = words[0];
        words.erase(words.begin());
        // Counts the values behind the keyword, which has been taken off: number(0) is the first.
        auto number = [&](std::size_t index) {
            if (index >= words.size()) throw RecipeError("too few values for " + Quoted(keyword));
            return Number(words[index]);
        };
        if (keyword == "voice") {
            ReadVoice(words);
        } else if (keyword == "play") {
            ReadPart(words, std::move(notes));
        } else if (keyword == "section") {
            ReadSection(words, notes);
        } else if (keyword == "song") {
            // The names are looked up only in RenderMusic, so the song may stand above its
            // sections.
            song = words;
        } else if (keyword == "tempo") {
            // Never below 20, so a given tempo is above 0: that marks the recipe as music, and
            // BarTime divides by it.
            tempo = std::max(number(0), 20.0f);
            if (words.size() > 1) swing = std::clamp(number(1), 0.0f, 0.33f);
        } else if (keyword == "room") {
            room = {number(0), number(1)};
        } else if (keyword == "echo") {
            echo = {number(0), number(1), number(2)};
        } else if (keyword == "loudness") {
            loudness = number(0);
        } else if (keyword == "length") {
            length = number(0);
        } else {
            throw RecipeError("unknown statement " + Quoted(keyword));
        }
    }

    void ReadVoice(const std::vector<std::string_view>& words)
    {
        if (words.empty()) throw RecipeError("a voice needs a name");
        // A voice is made at its first line. Each further line with the same name adds another
        // layer to it.
        Voice& voice = voices[words[0]];
        Layer& layer = voice.Layers.emplace_back();
        for (std::size_t i = 1; i < words.size(); ++i) {
            auto equals = words[i].find('=');
            if (equals == words[i].npos) throw RecipeError("KEY=VALUE expected: " + Quoted(words[i]));
            std::string_view key = words[i].substr(0, equals), value = words[i].substr(equals + 1);
            if (key == "wave") {
                layer.Shape = ReadWave(value);
            } else if (key == "note") {
                auto note = ReadNote(value);
                if (!note) throw RecipeError("a note expected: " + Quoted(value));
                // Note and octave belong to the voice, not to the layer: the last line that sets
                // them counts for all its layers.
                voice.Note = static_cast<float>(*note);
            } else if (key == "octave") {
                voice.Octave = static_cast<int>(Number(value));
            } else {
                auto field = LayerFields.find(key);
                if (field == LayerFields.end()) throw RecipeError("a voice has no " + Quoted(key));
                if (auto* plain = std::get_if<float Layer::*>(&field->second)) {
                    layer.*(*plain) = Number(value);
                } else {
                    layer.*std::get<Curve Layer::*>(field->second) = ReadCurve(value);
                }
            }
        }
    }

    void ReadPart(const std::vector<std::string_view>& words, std::vector<std::string_view> notes)
    {
        if (words.size() < 2) throw RecipeError("'play VOICE STEP : NOTES' expected");
        // Looked up at once, so a voice must have its first line above the play line.
        auto voice = voices.find(words[0]);
        if (voice == voices.end()) throw RecipeError("no voice " + Quoted(words[0]) + " above this line");
        if (notes.empty()) throw RecipeError("no notes behind ' :'");
        Part part{.Line = line, .Instrument = &voice->second, .Step = Fraction(words[1]), .Notes = std::move(notes)};
        for (std::size_t i = 2; i < words.size(); ++i) {
            if (words[i].starts_with("at=")) {
                part.At = Number(words[i].substr(3));
            } else if (words[i].starts_with("gain=")) {
                part.Gain = Number(words[i].substr(5));
            } else if (words[i].starts_with("up=")) {
                part.Up = Number(words[i].substr(3));
            } else {
                throw RecipeError("unknown option " + Quoted(words[i]));
            }
        }
        // Below a section, play lines belong to the latest one. Without a section they gather in
        // `parts`, which RenderSound plays.
        if (tempo > 0 && !current) throw RecipeError("music is played in sections");
        (current ? current->Parts : parts).push_back(std::move(part));
    }

    void ReadSection(const std::vector<std::string_view>& words, const std::vector<std::string_view>& bars)
    {
        if (words.size() != 1 || bars.empty() || tempo <= 0)
            throw RecipeError("'section NAME : CHORDS' expected, below the tempo");
        // A name that comes again continues the same section and appends its bars. The map never
        // moves its entries, so the pointer holds while others are added.
        current = &sections[words[0]];
        for (std::string_view bar : bars) {
            auto& chords = current->Bars.emplace_back();
            // "C,G Am" makes two bars: the first changes from C to G in its middle, the second
            // stays on Am.
            for (std::string_view name : Split(bar, ",")) {
                auto chord = Chord::Read(name);
                if (!chord) throw RecipeError("unknown chord " + Quoted(name));
                chords.push_back(*chord);
            }
        }
    }

    Sound RenderSound()
    {
        Sound sound;
        for (const Part& part : parts) {
            line = part.Line;
            // Steps are evenly spaced: with at=0.1 and a step of 0.25 the third note starts at 0.6
            // seconds. No section is given, so notes that need a chord are refused.
            PlayPart(
                part, nullptr, 0, part.Notes.size(), [&](float step) { return part.At + step * part.Step; }, sound);
        }
        // Has to come before the effects, since a room lengthens even an empty sound.
        if (sound.Length() == 0) throw RecipeError("nothing is played");
        // The echo goes first, so that its repeats ring in the room too.
        AddEcho(echo, sound);
        AddRoom(room, sound);
        RemoveDirectCurrent(sound);
        // A given length in seconds wins, even over a tail that still rings; otherwise the end is
        // found by ear level.
        if (length > 0)
            Cut(static_cast<std::size_t>(length * SampleRate), sound);
        else
            TrimEnd(sound);
        SetLoudness(SoundLoudness + loudness, false, sound);
        return sound;
    }

    Sound RenderMusic()
    {
        Sound sound;
        int bar = 0;
        // A section may be named several times; its parts are played anew each time from the bar
        // reached so far.
        for (std::string_view name : song) {
            auto section = sections.find(name);
            if (section == sections.end()) throw RecipeError("no section " + Quoted(name));
            for (const Part& part : section->second.Parts) {
                line = part.Line;
                // 4 bars at 1/8 make 32 steps. Rounded, because a step such as 1/12 is not exact
                // as a float and the quotient may fall just short.
                auto steps = static_cast<std::size_t>(std::lround(section->second.Bars.size() / part.Step));
                // 8 notes go into 32 steps four times, while 12 would break off in the middle and
                // are refused.
                if (steps % part.Notes.size() != 0)
                    throw RecipeError(std::to_string(part.Notes.size()) + " notes do not fill the " +
                                      std::to_string(steps) + " steps of the section evenly");
                // At is added behind BarTime, so it shifts the part by plain seconds that neither
                // tempo nor swing changes.
                auto time = [&](float step) { return BarTime(bar + step * part.Step) + part.At; };
                PlayPart(part, &section->second, bar, steps, time, sound);
            }
            // Only after the last part, as the parts of a section sound together.
            bar += static_cast<int>(section->second.Bars.size());
        }
        // Every section has at least one bar, so 0 means that no section was named. It also keeps
        // the loop's length above 0 for CloseLoop.
        if (bar == 0) throw RecipeError("no 'song'");
        AddEcho(echo, sound);
        AddRoom(room, sound);
        RemoveDirectCurrent(sound);
        // The loop ends exactly on the bar line. What rings beyond it, room and echo included, is
        // laid over the beginning, which is why the effects come first.
        CloseLoop(static_cast<std::size_t>(BarTime(bar) * SampleRate), sound);
        SetLoudness(MusicLoudness + loudness, true, sound);
        return sound;
    }

    /// Seconds until a place in the song, counted in bars. Swing holds the second half of each beat back.
    float BarTime(float bars) const
    {
        // The small addend lets 2.99999 beats count as 3; the part left over would then be
        // slightly negative and is held at 0.
        float beats = bars * BeatsPerBar, whole = std::floor(beats + 1e-4f), part = std::max(0.0f, beats - whole);
        float middle = 0.5f + swing / 2;
        // Stretches the first half of the beat and squeezes the second. With a swing of 0.33 the
        // middle is 0.665: at tempo 120 the place half a beat in comes after 0.3325 instead of
        // 0.25 seconds. Without swing nothing moves.
        part = part < 0.5f ? part * 2 * middle : middle + (part - 0.5f) * 2 * (1 - middle);
        return (whole + part) * 60 / tempo;
    }

    /// `time` gives the seconds of a step's beginning.
    template <class Time>
    void PlayPart(const Part& part, const Section* section, int firstBar, std::size_t steps, Time time, Sound& sound)
    {
        for (std::size_t step = 0; step < steps; ++step) {
            std::string_view note = part.Notes[step % part.Notes.size()];
            // "." is a rest. "-" prolongs the note before it and starts nothing, so at the very
            // beginning it is silent too.
            if (note == "." || note == "-") continue;
            std::size_t end = step + 1;
            // Looks on into the next round of the notes, so a "-" in front prolongs the last note
            // of the round before. The end of the part stops it.
            while (end < steps && part.Notes[end % part.Notes.size()] == "-")
                ++end;
            float gain = part.Gain;
            // The mark ends the word and so counts for all notes joined in it: "C4+E4!" makes both
            // louder.
            if (note.ends_with('!') || note.ends_with('?')) {
                gain += note.ends_with('!') ? Accent : -Accent;
                note.remove_suffix(1);
            }
            // Taken where the note begins; a note held across a change keeps its first chord.
            const Chord* chord = section ? &ChordAt(*section, static_cast<float>(step) * part.Step) : nullptr;
            float start = time(static_cast<float>(step));
            // Depends on bar, line and step alone, not on clock or chance, so the same recipe
            // passes the same seeds again. The pitches of one step share theirs.
            auto seed = static_cast<std::uint32_t>(firstBar * 1009 + part.Line * 131 + step);
            // The length is the difference of two times, not steps times a fixed length, as swung
            // steps differ. A start before 0, from a negative at=, is moved to 0 and the note
            // keeps its length.
            for (float pitch : Pitches(note, *part.Instrument, chord))
                player.Play(*part.Instrument, pitch + part.Up, time(static_cast<float>(end)) - start,
                            DecibelsToGain(gain), static_cast<std::size_t>(std::max(start, 0.0f) * SampleRate), seed,
                            sound);
        }
    }

    static const Chord& ChordAt(const Section& section, float bars)
    {
        // The addend keeps a place that rounding put just before a bar line from getting the chord
        // of the bar before.
        auto bar = static_cast<std::size_t>(bars + 1e-4f);
        auto& chords = section.Bars[std::min(bar, section.Bars.size() - 1)];
        // The part of the bar that has passed picks the chord: at 1.5 in a bar of two chords, 0.5
        // * 2 = 1 gives the second.
        auto index =
            static_cast<std::size_t>((bars + 1e-4f - static_cast<float>(bar)) * static_cast<float>(chords.size()));
        return chords[std::min(index, chords.size() - 1)];
    }

    static std::vector<float> Pitches(std::string_view note, const Voice& voice, const Chord* chord)
    {
        std::vector<float> pitches;
        // "+" joins notes that sound together, and the kinds mix: "C3+*" plays a C below the whole
        // chord.
        for (std::string_view name : Split(note, "+")) {
            if (name == "x") {
                // "x" plays the voice at its own note, for voices whose pitch does not change.
                pitches.push_back(voice.Note);
            } else if (auto pitch = ReadNote(name)) {
                pitches.push_back(static_cast<float>(*pitch));
            } else if (chord && name == "*") {
                for (int tone : chord->Close(voice.Octave))
                    pitches.push_back(static_cast<float>(tone));
            } else if (chord && name.size() == 1 && name[0] >= '1' && name[0] <= '9') {
                // A digit counts the tones of the chord, so the same figure follows each change:
                // "1" is C under "C" and A under "Am".
                pitches.push_back(static_cast<float>(chord->Tone(name[0] - '0', voice.Octave)));
            } else {
                throw RecipeError("unknown note " + Quoted(name));
            }
        }
        return pitches;
    }

    std::string fileName;
    int line = 0;  ///< of the statement being read or played
    // Parts keep pointers to these voices; a map leaves its entries in place as it grows, which a
    // vector would not.
    std::map<std::string_view, Voice> voices;
    Player player;
    std::vector<Part> parts;
    std::map<std::string_view, Section> sections;
    Section* current = nullptr;
    std::vector<std::string_view> song;
    // 0 means not given: no tempo makes it a single sound, and no length lets TrimEnd choose.
    float tempo = 0, swing = 0, loudness = 0, length = 0;
    Room room;
    Echo echo;
};

}  // namespace

Sound RenderRecipe(std::string_view text, std::string_view fileName)
{
    // The Recipe lives for this call alone, so none of its views outlasts `text`.
    return Recipe(fileName).Render(text);
}

}  // namespace sounds
