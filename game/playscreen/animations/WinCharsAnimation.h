#pragma once
#include <functional>
#include <vector>

#include "engine/scene/Component.h"
#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// The celebration before the win dialog.
class WinCharsAnimation : public Component {
public:
    void StartWinChars(std::function<void()> onComplete);
    void SkipAnimation();

    Ref<Object> Characters, Particles, LevelCompletedTitle;
    /// The characters one by one.
    std::vector<Ref<Object>> Dancers;

private:
    Routine PlaySounds();
    Routine PlayPictures();
    void HideCharacters();
    std::function<void()> onComplete;
};

}  // namespace game
