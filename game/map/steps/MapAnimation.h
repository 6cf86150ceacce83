#pragma once
#include <string>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"

namespace game {

class Dialog;
class MapDisplay;

/// Something that the map shows or tells between two levels: an animation, a dialog, a tutorial. Each has its place in
/// the flows of `MapSteps`, and exists as long as the program.
class MapAnimation {
public:
    static constexpr bool OutlivesRoutines = true;  // its routines may be methods

    virtual ~MapAnimation() = default;
    /// Gives back whether a dialog or tutorial was shown; the next step gets that as its `status`, the first one true.
    /// `shouldWaitForNextProcess`: a later step will show something.
    virtual RoutineFor<bool> Process(bool status, bool shouldWaitForNextProcess) = 0;
    /// Known before the flow starts.
    virtual bool WillProcess() { return false; }
};

/// Waits until the dialog has closed, with all that it opened. False when there is none.
RoutineFor<bool> UntilClosed(Ref<Dialog> dialog);

/// An icon that is new to the player.
struct IconTutorial {
    Ref<MapDisplay> Icon;
    /// With a button that ends the tutorial; none when empty.
    std::string Message = {};
    /// A tap beside the icon ends it too.
    bool CanBeDismissed = false;
    /// To be watched first, on the darkened map.
    Run First = {};
};
/// Darkens the map and points at the icon until it is tapped or gone, and then waits for what the tap opened and gave.
/// False when the icon isn't shown.
RoutineFor<bool> PointAtIcon(IconTutorial tutorial);

}  // namespace game
