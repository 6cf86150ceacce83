#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/shell/screens/Screen.h"

namespace game {

// How a team lets players in. Each is the next part of a screen, and shows what it is about.

/// The level that a player must have reached to join, in steps; never beyond the player's own.
class CreateTeamLevelSlider : public Component {
public:
    static CreateTeamLevelSlider& AddTo(Screen& screen, float width);

    int Level = 0;
    Ref<TextRenderer> LevelText;

    void IncreaseLevelUp();
    void DecreaseLevelUp();
    void Force(int level);
};

/// Whether everybody may join, or whom the leader lets in.
class CreateTeamTypeSlider : public Component {
public:
    static CreateTeamTypeSlider& AddTo(Screen& screen, float width);

    bool IsClosed = false;
    Ref<TextRenderer> TypeText;

    void Switch() { Force(!IsClosed); }
    void Force(bool isClosed);

    void Created() override { Force(IsClosed); }
};

}  // namespace game
