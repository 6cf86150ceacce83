/*
 * Builds an event's map icon with its countdown, and asks the server for news once the time is up.
 * The icons share the times of the last question and the last answer, so that events which end
 * together cause one question.
 */
#include "game/events/live/EventDisplay.h"

#include "engine/core/Clock.h"
#include "engine/tween/Tween.h"
#include "game/backend/batches/CommandManager.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/live/GetEventsCommand.h"
#include "game/shell/effects/BrelmShine.h"

namespace game {

Screen EventDisplay::Build(const std::string& picture, Vec2 size)
{
    constexpr Vec2 Label{1.95f, 0.56f};
    constexpr float LabelHeight = -0.85f;
    Object& object = GetObject();
    auto& button =
        Screen(object, Layer::Map).At(0, 0.15f).PictureButton(picture, Call(*this, &MapDisplay::Click), size);
    button.GetObject().Add<BrelmShine>().AnimationSpeedReduction = 5;
    Screen face = Screen(object, Layer::Map, 10).On(button.GetObject());
    Screen label = face.At(0, LabelHeight - 0.15f).Group(Label, "Label");
    label.At(0, 0).Picture("map/capsule", Label);
    TimeLeft = label.GetObject().Add<Countdown>();
    TimeLeft->TimeLeft = label.At(0, 0.01f).Value("", "panel", {Label.x - 0.3f, 0.45f});
    GeneralEventManager::Instance().Changed.Listen(*this, &MapDisplay::Prepare);
    object.SetActive(false);
    return face;
}

void EventDisplay::AskWhenOver()
{
    TimeLeft->Finished.Listen(*this, [self = Ref(this)] { self->StartRoutine(self->AskForEnd()); });
    // What counts is when the question was sent: an event that ended later still needs another.
    GetEventsCommand::Taken.Listen(*this, [] { lastAnswered = lastAsked; });
}

Routine EventDisplay::AskForEnd()
{
    // Several events may end together: one question is for all that have ended before it.
    constexpr double Pause = 5, AtOnce = 0.5, Again = 30;
    co_await Seconds{1};
    // A question sent up to half a second earlier will do too. Two icons that get here at 101 both
    // have 100.5: the first asks, and the second finds that question and waits for its answer.
    const double due = Clock::RealTime() - AtOnce;
    for (; lastAnswered < due; co_await Seconds{0.2}) {
        const bool isAsked = lastAsked >= due;
        // A question recent enough for this event gets 30 seconds before it is repeated; after an
        // older one, 5 seconds must pass.
        if (Clock::RealTime() < lastAsked + (isAsked ? Again : Pause)) continue;
        lastAsked = Clock::RealTime();
        CommandManager::SendGameStartCommands();
    }
}

void EventDisplay::Hop()
{
    if (TimeLeft->SecondsLeft() <= 0) return;
    Tween::PunchScale(GetObject(), {0.25f, 0.25f}, 0.5f, 3).SetDelay(0.5f);
}

}  // namespace game
