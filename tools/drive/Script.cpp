/*
 * Reads a script line by line and turns each command into input, clock shifts, calls into the game
 * or questions to it, then runs frames so that the game reacts. A table maps the first word to a
 * member function, which takes its own arguments from the shared `Words`. Whatever cannot be done
 * is thrown, and `Run` puts the line's number in front. `ended` tells that the game has been asked
 * to quit, so that no further line is read and `Quit` is not called twice.
 */
#include "tools/drive/Script.h"

#include <cmath>
#include <cstdlib>
#include <nlohmann/json.hpp>
#include <optional>
#include <sstream>

#include "engine/core/Clock.h"
#include "engine/core/Lateness.h"
#include "engine/device/Device.h"
#include "engine/drawing/Camera.h"
#include "engine/files/Files.h"
#include "engine/host/FrameLoop.h"
#include "engine/host/Headless.h"
#include "engine/input/Input.h"
#include "engine/input/TextInput.h"
#include "engine/scene/SceneManager.h"
#include "game/core/Inspection.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/social/SocialHelper.h"
#include "game/social/teams/TeamMembership.h"
#include "tools/drive/ChatClock.h"
#include "tools/drive/FilmStrip.h"
#include "tools/drive/Sight.h"

namespace drive {

using namespace engine;
using game::Inspection;

namespace {

// In seconds of `Clock::RealTime`, for each single wait of `RunUntil`.
constexpr double LongestWait = 60;
/// A board that rests for so long does so for good: between two steps of a chain it only pauses for a moment.
constexpr int QuietFrames = 20;

Vec2 OnScreen(Vec3 place)
{
    const Camera* camera = CameraAt(place);
    if (!camera) throw Fault("no camera shows the scene");
    return camera->WorldToScreen(place);
}

// A hook that is not set counts as not loading, so waits on this also end before the game has set
// it.
bool IsLoading()
{
    return Inspection::isLoading && Inspection::isLoading();
}

}  // namespace

/// What follows a command, word by word.
class Script::Words {
public:
    explicit Words(const std::string& line) : rest(line) {}

    std::string Word(const char* what)
    {
        std::string word;
        if (!(rest >> word)) throw Fault(std::string(what) + " is missing");
        return word;
    }
    double Number(const char* what) { return ToNumber(Word(what), what); }
    /// Seconds never run backwards.
    double Seconds()
    {
        double seconds = Number("SECONDS");
        if (seconds < 0) throw Fault("SECONDS is below 0");
        return seconds;
    }
    /// A whole number from 0.
    int Place(const char* what)
    {
        double number = Number(what);
        // Checked while still a double, because converting one that does not fit into an int is
        // undefined. The limit also keeps sums of two places far from overflow.
        if (number < 0 || number > 1000000 || number != std::floor(number))
            throw Fault(std::string(what) + " is no whole number from 0 to 1000000");
        return int(number);
    }
    /// A whole number from 1.
    int Count(const char* what)
    {
        int number = Place(what);
        if (number < 1) throw Fault(std::string(what) + " is below 1");
        return number;
    }
    Vec2 Point()
    {
        float x = float(Number("X"));
        return {x, float(Number("Y"))};
    }
    /// The rest of the line, for names with spaces; nothing at its end.
    std::optional<std::string> Rest()
    {
        std::string name;
        std::getline(rest >> std::ws, name);
        // Also drops the carriage return of a script with Windows line ends. The cast matters:
        // `isspace` is undefined for negative chars, which bytes of UTF-8 can be.
        while (!name.empty() && std::isspace(static_cast<unsigned char>(name.back())))
            name.pop_back();
        return name.empty() ? std::nullopt : std::optional(name);
    }
    // Skipping blanks up to the end sets the eof bit, and nothing but that bit is asked. It takes
    // no word, so commands can test for optional arguments before they read them.
    bool HasMore() { return !(rest >> std::ws).eof(); }
    std::string Name(const char* what)
    {
        if (auto name = Rest()) return *name;
        throw Fault(std::string(what) + " is missing");
    }

    static double ToNumber(const std::string& word, const char* what)
    {
        char* end = nullptr;
        double number = std::strtod(word.c_str(), &end);
        // `strtod` stops at the first character it cannot use, so `12a` leaves `end` on the `a`
        // and is refused. Words such as `nan` and `1e400` are read to their end, but are not
        // finite.
        if (*end || !std::isfinite(number)) throw Fault(std::string(what) + " is no number: " + word);
        return number;
    }

private:
    std::istringstream rest;
};

// Ties a command's word to the member function that carries it out.
struct Script::Command {
    const char* name;
    void (Script::*run)(Words&);
};

// Names are compared whole and with their case. A new command needs a row here and a member
// function that reads all its words, since `Do` refuses what is left over.
const Script::Command Script::Commands[] = {
    {"level", &Script::Level}, {"wait", &Script::Wait},   {"tap", &Script::Tap},          {"drag", &Script::Drag},
    {"back", &Script::Back},   {"pause", &Script::Pause}, {"clock", &Script::ShiftClock}, {"resize", &Script::Resize},
    {"team", &Script::Team},   {"quit", &Script::Quit},   {"kill", &Script::Kill},        {"print", &Script::Print},
    {"shot", &Script::Shot},   {"strip", &Script::Strip}, {"type", &Script::Type},        {"won", &Script::Won},
    {"chat", &Script::Chat},
};

void Script::Run(std::istream& lines)
{
    int number = 0;
    // `ended` is tested before the read: otherwise a script typed into the standard input would
    // have to give one more line after `quit`.
    for (std::string line; !ended && std::getline(lines, line);) {
        ++number;
        try {
            Do(line);
        } catch (const std::exception& fault) {
            // Takes in every standard exception, also one from the game's own code during a frame,
            // so that it too is reported with the line that set it off.
            throw Fault("line " + std::to_string(number) + ": " + fault.what());
        }
    }
    if (!ended) Headless::Quit();
}

void Script::Do(const std::string& line)
{
    Words words(line);
    if (!words.HasMore()) return;
    const std::string name = words.Word("command");
    if (name[0] == '#') return;
    // Before the command, so that what it does or prints already takes account of the team's
    // messages.
    ChatClock::CatchUp();
    for (const Command& command : Commands) {
        if (name != command.name) continue;
        (this->*command.run)(words);
        // Only the command knows how many words it needs, so this can be asked only afterwards.
        // What it did to the game stands even when this throws.
        if (auto more = words.Rest()) throw Fault("too much: " + *more);
        // The game can ask to quit by itself during a command. That ends the script in order, as
        // `quit` does, and is no fault.
        if (Device::QuitAsked() && !ended) {
            Headless::Quit();
            ended = true;
        }
        return;
    }
    throw Fault("unknown command: " + name);
}

// Asks before the first frame, so something already reached costs no frame. `reached` is called
// once between frames, which the counter of `wait rest` relies on. A game that asks to quit
// meanwhile is a fault here, as the awaited thing can no longer come.
void Script::RunUntil(const std::string& what, const std::function<bool()>& reached)
{
    double end = Clock::RealTime() + LongestWait;  // an advert stops the game's time
    while (!reached()) {
        if (Clock::RealTime() >= end || Device::QuitAsked()) throw Fault("waited in vain for " + what);
        Headless::RunFrame();
    }
}

void Script::Level(Words& words)
{
    std::string file = words.Name("FILE");
    if (!Inspection::playLevel) throw Fault("levels cannot be played yet");
    RunUntil("the game to start", [] { return !IsLoading(); });
    Inspection::playLevel(file);
    // Gives the loading a frame to begin. Without it the next wait could find nothing loading yet
    // and return at once, with the old scene still there.
    Headless::RunFrame();
    RunUntil("the level", [] { return !IsLoading(); });
}

void Script::Wait(Words& words)
{
    std::string what = words.Word("SECONDS");
    if (what == "rest") {
        int quiet = 0;
        RunUntil("rest", [&quiet] {
            bool busy = IsLoading() || (Inspection::boardIsBusy && Inspection::boardIsBusy());
            // A single busy frame starts the count again. A board that is quiet from the start is
            // asked 21 times, with 20 frames between, before the wait ends.
            quiet = busy ? 0 : quiet + 1;
            return quiet > QuietFrames;
        });
    } else if (what == "scene") {
        std::string name = words.Name("NAME");
        RunUntil("scene " + name, [&] { return SceneManager::Current() == name; });
    } else if (what == "object") {
        std::string name = words.Name("NAME");
        RunUntil("object " + name, [&] { return FindActive(name); });
    } else {
        double seconds = Words::ToNumber(what, "SECONDS");
        if (seconds < 0) throw Fault("SECONDS is below 0");
        long frames = std::lround(seconds / Headless::Step);
        long more = words.HasMore() ? std::lround(words.Seconds() / Headless::Step) : 0;
        while (!Device::QuitAsked()) {
            // Two budgets of frames: MORE is spent while something late is awaited, the ordinary
            // one otherwise or once MORE is used up. With sixty frames a second, `wait 1 2` has 60
            // and 120. If something is awaited for the first 30 frames, those come from MORE and
            // the wait lasts 90 frames; it can never exceed 180.
            long& left = more > 0 && Lateness::IsAwaited() ? more : frames;
            if (left-- <= 0) break;
            Headless::RunFrame();
        }
    }
}

void Script::Tap(Words& words)
{
    // Either a keyword or already the X of a point in pixels, which is why it is read as a word
    // and turned into a number later.
    std::string first = words.Word("X");
    if (first == "cell") {
        int column = int(words.Number("X")), row = int(words.Number("Y"));
        std::optional<Vec3> place;
        // The place stays empty both when no board has set the hook and when the hook knows no
        // such cell, so one fault covers both.
        if (Inspection::placeOfCell) place = Inspection::placeOfCell(column, row);
        if (!place) throw Fault("there is no such cell");
        TapAt(OnScreen(*place));
    } else if (first == "object") {
        std::string name = words.Name("NAME");
        Object* object = FindActive(name);
        if (!object) throw Fault("there is no object " + name);
        TapAt(OnScreen(MiddleOf(*object)));
    } else {
        float x = float(Words::ToNumber(first, "X"));
        TapAt({x, float(words.Number("Y"))});
    }
}

// The frame between press and release lets the game see the finger down; the last one lets it act
// on the tap.
void Script::TapAt(Vec2 pixels)
{
    Input::Press(pixels);
    Headless::RunFrame();
    Input::Release(pixels);
    Headless::RunFrame();
}

void Script::Drag(Words& words)
{
    Vec2 from = words.Point(), to = words.Point();
    // At least one step, so that a drag of 0 seconds still moves and nothing is divided by 0. At
    // sixty frames a second, 0.5 seconds make 30 steps: the 15th is halfway, the 30th at the
    // target, where the finger is then released.
    int steps = std::max(1, int(std::lround(words.Seconds() / Headless::Step)));
    Input::Press(from);
    Headless::RunFrame();
    for (int step = 1; step <= steps; ++step) {
        Input::MoveTo(Lerp(from, to, float(step) / float(steps)));
        Headless::RunFrame();
    }
    Input::Release(to);
    Headless::RunFrame();
}

void Script::Back(Words&)
{
    Input::PressBack();
    Headless::RunFrame();
}

void Script::Type(Words& words)
{
    // Spaces within the text are kept, those around it are dropped.
    std::string typed = words.Name("TEXT");
    TextInput* field = TextInput::Focused();
    if (!field) throw Fault("no text field has the keyboard");
    field->Type(typed);
    Headless::RunFrame();
}

// Both clocks jump while the loop is paused, and no frame runs in between. The first frame after
// the return therefore finds the whole absence behind it. Shifting after the return would make it
// look like time spent in the game.
void Script::Pause(Words& words)
{
    double seconds = words.Seconds();
    FrameLoop::SetPaused(true);
    Clock::ShiftRealTime(seconds);
    Clock::ShiftUtc(seconds);
    FrameLoop::SetPaused(false);
    Headless::RunFrame();
}

void Script::ShiftClock(Words& words)
{
    // Takes negative seconds too. Real time stays as it is, and no frame runs until a later
    // command asks for one.
    Clock::ShiftUtc(words.Number("SECONDS"));
}

void Script::Resize(Words& words)
{
    float width = float(words.Count("WIDTH"));
    Headless::Resize({width, float(words.Count("HEIGHT"))});
    Headless::RunFrame();
}

void Script::Won(Words& words)
{
    game::LevelHelper::Instance().SaveOrUpdateLevel(words.Count("NUMBER"), 10'000, 3);
}

void Script::Team(Words& words)
{
    int id = words.Place("ID");
    // Returns without reading further, so words after `team 0` are refused as too much.
    if (id == 0) return game::TeamMembership::Leave();
    // `team 7 12 Blue Foxes` joins team 7 with 12 members as "Blue Foxes"; `team 7` alone joins
    // one of a single member named "Team".
    int members = words.HasMore() ? words.Count("MEMBERS") : 1;
    game::TeamMembership::Join(id, words.Rest().value_or("Team"), members);
}

void Script::Chat(Words& words)
{
    auto* social = game::SocialHelper::InstanceOrNull();
    if (!social) throw Fault("there is no map");
    const std::string wish = words.Word("what");
    // A player who has a team already changes it; the branch below is for one without.
    if (wish == "join" && game::UserIdHelper::Instance().TeamId() != 0)
        social->ChangeTeam(words.Place("ID"), {});
    else if (wish == "join")
        social->JoinToTeam(words.Place("ID"), {});
    else if (wish == "leave")
        social->RequestLeaveTeam();
    else if (wish == "say")
        social->SendChatMessage(words.Name("TEXT"));
    else if (wish == "ask")
        social->AskForLives();
    else if (wish == "help")
        social->HelpUser(words.Place("ID"));
    else
        throw Fault("nobody can " + wish);
}

void Script::Quit(Words&)
{
    Headless::Quit();
    ended = true;
}

// `quick_exit` runs no destructors and no `atexit` functions, so the game gets no chance to save
// or close anything. Functions given to `at_quick_exit` still run. The answers are flushed first,
// as they could otherwise be lost in the buffer.
void Script::Kill(Words&)
{
    answers.flush();
    std::quick_exit(0);
}

void Script::Print(Words& words)
{
    std::string subject = words.Word("subject");
    Inspection::Json answer;
    if (subject == "scene")
        answer = {{"utc", Clock::Utc()},
                  {"scene", SceneManager::Current()},
                  {"dialogs", Inspection::openDialogs ? Inspection::openDialogs() : std::vector<std::string>{}},
                  {"hasKeyboard", TextInput::Focused() != nullptr}};
    else if (subject == "texts")
        answer = VisibleTexts();
    else if (subject == "objects")
        answer = Objects(words.Rest());
    else
        answer = Inspection::Tell(subject);
    // Without an indent the JSON stays on one line. Broken UTF-8 in a name or text is replaced,
    // where the default would throw. `endl` flushes, so a program that waits for the answer gets
    // it before it sends the next command.
    answers << answer.dump(-1, ' ', false, Inspection::Json::error_handler_t::replace) << std::endl;
}

void Script::Shot(Words& words)
{
    std::string file = words.Name("FILE");
    if (!Files::Write(file, Headless::Capture().ToPng())) throw Fault("cannot write " + file);
}

void Script::Strip(Words& words)
{
    std::string file = words.Word("FILE");
    int count = words.Count("COUNT"), every = words.Count("EVERY");
    std::optional<FilmStrip::Crop> crop;
    // A braced list is evaluated from left to right, so the four words are read in the order in
    // which they stand.
    if (words.HasMore()) crop = {words.Place("X"), words.Place("Y"), words.Count("WIDTH"), words.Count("HEIGHT")};

    FilmStrip strip;
    for (int frame = 0; frame < count; ++frame) {
        // The capture itself takes the next frame, so one fewer is run here: with EVERY at 2, one
        // frame before each picture but the first.
        for (int skipped = 1; skipped < every && frame > 0; ++skipped)
            Headless::RunFrame();
        Image picture = Headless::Capture();
        // Set by the first picture and kept for the rest, which gives all frames the one size that
        // `FilmStrip` needs.
        if (!crop) crop = {0, 0, picture.width, picture.height};
        // Asked for each picture, before anything is copied, because `FilmStrip` does not check
        // the crop.
        if (crop->x + crop->width > picture.width || crop->y + crop->height > picture.height)
            throw Fault("the part is larger than the screen");
        strip.Add(picture, *crop);
    }
    if (!Files::Write(file, strip.Picture().ToPng())) throw Fault("cannot write " + file);
}

}  // namespace drive
