/*
 * Declares a celebration whose sounds and pictures run as separate routines over a set of scene
 * objects, with a callback kept for the end.
 */
#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

class Dancer;

/// The celebration before the win dialog.
class WinCharsAnimation : public Component {
public:
    static WinCharsAnimation& Add(Object& center);
    void StartWinChars(std::function<void()> onComplete);
    void SkipAnimation();

    // Each of these may be null; the code that plays them checks first.
    Ref<Object> Characters, Particles, LevelCompletedTitle;
    std::vector<Ref<Dancer>> Dancers;

private:
    Routine PlaySounds();
    Routine PlayPictures();
    void HideCharacters();
    std::function<void()> onComplete;
};

}  // namespace game
