#pragma once
#include "game/core/PerStart.h"
#include "game/events/timers/Countdown.h"
#include "game/map/icons/MapDisplay.h"

namespace game {

/// An event's icon at the edge of the map: a picture, and below it the time that is left.
class EventDisplay : public MapDisplay {
public:
    Ref<Countdown> TimeLeft;

protected:
    /// For the icon's template. Gives the screen for what stands in front of the picture.
    Screen Build(const std::string& picture, Vec2 size = {});
    /// When the time is up, asks the server what has come of it, until it answers.
    void AskWhenOver();
    /// The stars of the last level count for it.
    void Hop();

private:
    Routine AskForEnd();

    /// By the real time since the program's start: the last question, and the last one that was answered.
    static inline PerStart<double> lastAsked = -100, lastAnswered = -100;
};

}  // namespace game
