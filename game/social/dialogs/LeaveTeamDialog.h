#pragma once
#include "game/social/dialogs/TeamQuestionDialog.h"

namespace game {

/// The player leaves his team.
class LeaveTeamDialog : public TeamQuestionDialog {
public:
    static const Template Prefab;

protected:
    Question<bool> Execute() override;
};

}  // namespace game
