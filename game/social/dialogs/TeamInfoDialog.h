#pragma once
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/members/TeamCard.h"

namespace game {

/// What the player's own team is like. From here he leaves it.
class TeamInfoDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<TeamCard> Card;

    void OnLeaveClick();

    void DialogCreated() override;
    void OnDialogClosed() override;

private:
    void Fill();

    const Template* next = nullptr;
};

}  // namespace game
