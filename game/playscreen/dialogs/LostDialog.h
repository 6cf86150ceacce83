#pragma once
#include "game/board/level/Attempt.h"
#include "game/playscreen/dialogs/BoosterSelectDialog.h"
#include "game/playscreen/dialogs/LevelDialogs.h"

namespace game {

/// Ends a failed level: the player tries again, with boosters, or leaves for the map.
class LostDialog : public BoosterSelectDialog, public ILostDialog {
public:
    static const Template Prefab;

    void SetContent(Level& level, bool playStinger) override;
    void OnRetryClicked();

    void Close() override;
    void OnDialogClosed() override;
    bool CanCloseOnBlackPanelTouch() const override { return false; }

    Ref<TextRenderer> TitleLabel;

private:
    void Retry();

    Level* level = nullptr;
    Ref<Attempt> attempt;  // the level exists as long as it does
    bool retry = false, leaving = false;
};

}  // namespace game
