#pragma once
#include <functional>

#include "game/shell/screens/Screen.h"

namespace game {

/// Turns while the player waits for something. What is quick shows none.
class SocialLoading : public Component {
public:
    /// At the screen's next place.
    static SocialLoading& AddTo(Screen& screen, std::function<bool()> isWanted);

    void Update() override;

private:
    Ref<Object> shown, wheel;
    std::function<bool()> isWanted;
    float waited = 0;
};

}  // namespace game
