#pragma once
#include <array>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"

namespace game {

/// The face in the panel's window: it blinks, cheers at special items, worries when few moves are
/// left, and pleads when there is none.
class PanelGuest : public Component {
public:
    void Created() override;
    void Update() override;

private:
    enum Mood { Calm, Blinking, Happy, Sad, Pleading, MoodCount };
    Mood CurrentMood() const;
    void Cheer();

    std::array<SpriteRef, MoodCount> faces;
    int specials = 0;  // on the board
    double cheersUntil = 0, blinksAt = 2;
    Tween hop;
};

}  // namespace game
