#pragma once
#include "game/playscreen/dialogs/LevelDialogs.h"
#include "game/shell/dialogs/SimpleDialog.h"

namespace game {

/// The colours of the paint brush. Closed without a choice, it leaves the piece as it is.
class PaintBrushDialog : public SimpleDialog, public IPaintBrushDialog {
public:
    static const Template Prefab;

    void ChooseColor(std::function<void(MatchType)> closed) override { onClosed = std::move(closed); }
    void SelectColor(MatchType color);
    void OnDialogClosed() override;

private:
    MatchType selected = MatchType::None;
    std::function<void(MatchType)> onClosed;
};

}  // namespace game
