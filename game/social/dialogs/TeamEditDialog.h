#pragma once
#include "engine/input/TextInput.h"
#include "game/social/dialogs/AskingDialog.h"
#include "game/social/finding/TeamChoosers.h"
#include "game/social/records/Team.h"

namespace game {

/// The leader changes what his team says of itself, and who may join it. Leads back to `TeamInfoDialog`.
class TeamEditDialog : public AskingDialog {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> BadgeSpriteRenderer;
    Ref<TextRenderer> TeamName;
    Ref<TextInput> DescriptionInput;
    Ref<CreateTeamLevelSlider> LevelSlider;
    Ref<CreateTeamTypeSlider> TypeSlider;

    void OnSaveClick();
    void OnCancelClick();

    void DialogCreated() override;

private:
    void Fill(const Team& team);
    Routine Save();
    /// For statistics.
    static void Report(const Team& before, const Team& after);
};

}  // namespace game
