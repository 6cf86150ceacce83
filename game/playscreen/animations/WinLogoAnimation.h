#pragma once
#include <functional>

#include "engine/scene/Component.h"
#include "game/Prelude.h"

namespace game {

/// The flourish between the last goal and the finale.
class WinLogoAnimation : public Component {
public:
    void StartWinLogo(std::function<void()> onComplete, std::function<void()> onLoaded);
    void SkipAnimation();

private:
    Routine Play();
    std::function<void()> onComplete;
    Run run;
};

}  // namespace game
