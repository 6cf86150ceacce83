#pragma once
#include <functional>
#include <optional>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/tween/Tween.h"
#include "game/Prelude.h"
#include "game/shell/screens/Screen.h"

namespace game {

/// What a character says to the player. It is as high as its words need; they are equally large everywhere.
class SpeechBubble : public Component {
public:
    /// Hidden until somebody speaks.
    static SpeechBubble& Add(Screen& screen, std::function<void()> onContinue);

    /// Pops in, its middle near that world height: all of it can be seen, and it stands beside what is kept free, if
    /// there is room.
    Tween Say(const std::string& text, float y, bool withButton, const std::vector<engine::Rect>& keepFree = {});
    /// Finds its place anew when the screen or what is kept free has changed.
    void StandAnew(const std::vector<engine::Rect>& keepFree);
    /// Shrinks away.
    void Leave();

private:
    /// Gives the scale at which it fits.
    float FindPlace(const std::vector<engine::Rect>& keepFree);

    Ref<SpriteRenderer> body;
    Ref<TextRenderer> words;
    Ref<Object> speaker, button;
    std::optional<float> wantedY;  ///< while it speaks
    Tween motion;
};

}  // namespace game
