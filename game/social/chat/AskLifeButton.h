#pragma once
#include "game/shell/screens/Screen.h"

namespace game {

/// Asks the team for lives. Afterwards it tells how long the player has to wait until he can ask again.
class AskLifeButton : public Component {
public:
    static AskLifeButton& AddTo(Screen& screen);

    void FirstFrame() override;
    void Update() override;

private:
    void AskForLife();
    void ShowAskLifeWaitWarning();

    Ref<Object> askLifeActiveButton, askLifePassiveButton, clockHand;
    Ref<TextRenderer> askLifeTimeLeftText;
    int shownSeconds = -1;
};

}  // namespace game
