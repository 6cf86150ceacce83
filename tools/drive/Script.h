#pragma once
#include <functional>
#include <istream>
#include <ostream>
#include <stdexcept>
#include <string>

#include "engine/core/Vector.h"

namespace drive {

/// A command that cannot be done.
struct Fault : std::runtime_error {
    using runtime_error::runtime_error;
};

/// Carries out commands on the running game, one a line:
///
///     level FILE | NUMBER              plays this level source now, as the level that the file's name tells, or the
///                                      game's own level
///     wait SECONDS [MORE] | rest | scene NAME | object NAME
///                                      runs on; up to MORE seconds longer, in which something late is still to come.
///                                      `rest`: nothing on the board moves or is due. The last three give up after a
///                                      minute of game time
///     tap X Y | cell X Y | object NAME     pixels from the top left; cells from the lower left, counted from 0
///     drag X Y X Y SECONDS
///     back                             the back key
///     type TEXT                        into the text field that has the keyboard
///     pause SECONDS                    in the background for so long
///     clock SECONDS                    moves the wall clock
///     resize WIDTH HEIGHT              the window, in pixels
///     won NUMBER                       the player has won the levels up to this one. As the first command: the game
///                                      begins on the map
///     team ID [MEMBERS NAME]           joins a team of the server; 0 leaves it
///     chat join ID | leave | say TEXT | ask | help ID
///                                      as the player can on the pages of teams; lives are asked for and given
///     quit | kill                      ends in order, or without any hook
///     print scene | texts | objects [NAME] | board | level | player | sounds | chat
///                                      one line of JSON; sounds: those since this was asked last
///     shot FILE                        the next frame as a PNG
///     strip FILE COUNT EVERY [X Y WIDTH HEIGHT]
///                                      the next COUNT pictures in one PNG, EVERY frames (sixtieths of a second) apart,
///                                      or the same part of each, in pixels from the top left. After a tap,
///                                      `strip tap.png 12 2 0 300 720 720` shows what the board does in 0.4 s
///
/// Empty lines and lines that start with # do nothing.
class Script {
public:
    explicit Script(std::ostream& answers) : answers(answers) {}

    /// Until the script or the game ends; the game has quit then. Throws `Fault`, with the line's number, at the first
    /// command that cannot be done.
    void Run(std::istream& lines);

private:
    struct Command;
    class Words;
    static const Command Commands[];

    void Do(const std::string& line);
    void Level(Words& words);
    void Wait(Words& words);
    void Tap(Words& words);
    void Drag(Words& words);
    void Back(Words& words);
    void Type(Words& words);
    void Pause(Words& words);
    void ShiftClock(Words& words);
    void Resize(Words& words);
    void Won(Words& words);
    void Team(Words& words);
    void Chat(Words& words);
    void Quit(Words& words);
    void Kill(Words& words);
    void Print(Words& words);
    void Shot(Words& words);
    void Strip(Words& words);

    void RunUntil(const std::string& what, const std::function<bool()>& reached);
    void TapAt(engine::Vec2 pixels);

    std::ostream& answers;
    bool ended = false;
};

}  // namespace drive
