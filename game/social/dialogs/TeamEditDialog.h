#pragma once
#include "engine/input/TextInput.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/finding/TeamChoosers.h"
#include "game/social/records/Team.h"

namespace game {

/// The leader changes what his team says of itself, and who may join it. Leads back to `TeamInfoDialog`.
class TeamEditDialog : public DefaultDialog {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> BadgeSpriteRenderer;
    Ref<TextRenderer> TeamName;
    Ref<TextInput> DescriptionInput;
    Ref<CreateTeamLevelSlider> LevelSlider;
    Ref<CreateTeamTypeSlider> TypeSlider;
    Ref<Object> Buttons;

    void OnSaveClick();
    void OnCancelClick();

    void DialogCreated() override;
    bool CanHandleBackButton() const override { return !isBusy; }
    bool CanCloseOnBlackPanelTouch() const override { return !isBusy; }

private:
    void Fill(const Team& team);
    Routine Save();
    /// For statistics.
    static void Report(const Team& before, const Team& after);

    bool isBusy = false;
};

}  // namespace game
