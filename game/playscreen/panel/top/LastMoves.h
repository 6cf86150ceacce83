#pragma once
#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"

namespace game {

/// The panel's heart beats when few moves are left, until the level is won: the fewer, the faster.
class LastMoves : public Component {
public:
    /// From here on.
    static constexpr int Few = 5;
    /// Few are left, and it isn't decided yet.
    static bool AreLeft();

    Ref<TextRenderer> Number;
    Ref<SpriteRenderer> Glow;

    void Update() override;

private:
    void Show(bool on);
    void Beat();

    bool isShown = false;
    float heart = 0;  // how much of the present beat is over
};

}  // namespace game
