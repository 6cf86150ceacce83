#pragma once
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/members/TeamCard.h"

namespace game {

/// What the player's own team is like. From here he leaves it, and its leader changes it.
class TeamInfoDialog : public DefaultDialog {
public:
    static const Template Prefab;

    Ref<TeamCard> Card;
    Ref<Object> EditButtonContainer;

    void OnLeaveClick();
    void OnEditClick();

    void DialogCreated() override;

private:
    void Fill();
    /// In place of this one.
    void GoOnTo(const Template& next);
};

}  // namespace game
