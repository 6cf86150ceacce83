#pragma once
#include <string>

#include "game/social/dialogs/TeamQuestionDialog.h"

namespace game {

/// The leader removes a member from the team.
class KickUserDialog : public TeamQuestionDialog {
public:
    static const Template Prefab;
    static void Ask(std::int64_t userId, const std::string& nick);

    Ref<TextRenderer> KickMessage;

protected:
    Question<bool> Execute() override;
    bool IsPointless() const override;

private:
    std::int64_t userId = 0;
};

}  // namespace game
