#pragma once
#include <functional>

#include "game/playscreen/dialogs/BoosterSelectDialog.h"

namespace game {

/// Before a level from the map: its number, the boosters to take along, and the button that plays it.
class PrelevelDialog : public BoosterSelectDialog {
public:
    static const Template Prefab;
    /// The level of the open dialog, -1 when none is.
    static inline int ChosenLevel = -1;

    virtual void SetContent(int levelNo, std::function<void()> onComplete = {});
    void OnPlayClick();

    void DialogCreated() override;
    void OnDialogClosed() override;

    Ref<TextRenderer> TitleLabel;

private:
    int levelNo = 0;
    std::function<void()> onComplete;
};

}  // namespace game
