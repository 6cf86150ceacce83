#pragma once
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
    /// Ends when the dialog is due.
    Routine StartWinChars();
    void SkipAnimation();

    Ref<Object> Characters, Particles, LevelCompletedTitle;
    std::vector<Ref<Dancer>> Dancers;

private:
    Routine PlaySounds();
    void HideCharacters();
};

}  // namespace game
