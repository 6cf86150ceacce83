#pragma once
#include <string>

#include "engine/core/Vector.h"
#include "engine/routines/Routine.h"
#include "engine/scene/Object.h"

namespace bench {

/// Touches the running game, frame by frame as a finger does.
class Visitor : public engine::Component {
public:
    /// Lives as long as the program.
    template <class T>
    static T& Enter()
    {
        engine::Object& object = engine::Object::Create("Visitor");
        object.KeepAcrossScenes();
        return object.Add<T>();
    }

protected:
    using Routine = engine::Routine;

    /// Pixels from the top left.
    Routine Tap(engine::Vec2 pixels);
    Routine Drag(engine::Vec2 from, engine::Vec2 to, double seconds);
    /// Waits until it can be touched. Goes on after ten seconds without it, with a line on the console.
    Routine TapObject(std::string name);
    /// Closes whatever dialogs greet the player.
    Routine CloseDialogs();
    /// Until the loading screen has gone, and an advert before it.
    Routine Arrive();
    /// Plays the level that is open until it is over.
    Routine PlayLevel();
    /// Looks at everything there is, by chance, and plays on.
    Routine Wander(double seconds);

private:
    Routine TapSomething();
};

}  // namespace bench
