#pragma once
#include "engine/scene/Component.h"
#include "game/Prelude.h"
#include "game/shell/GameLinks.h"

namespace game {

class Cell;

/// Leads a new player's first moves. There is no tutorial yet: every question is answered so.
class TutorialManager : public Component {
public:
    static inline bool TutorialActive = false;
    /// Boosters came with the last win: how to use them is shown next.
    static inline bool ShouldDisplayPrelevelTutorial = false, ShouldDisplayBoosterTutorial = false;
    /// Off while a tutorial explains a booster by itself.
    static inline bool ShowBoosterPanel = true;
    static inline bool& ForceShowTutorials = GameLinks::ForceShowTutorials;

    /// Whether the running tutorial lets this cell be tapped.
    bool CanClick(const Cell*) const { return true; }
    /// The allowed tap was made: on to the next step.
    void Next(const Cell*) {}
};

}  // namespace game
