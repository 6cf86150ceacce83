/*
 * Declares the dialog for changing teams, which fills in the steps of TeamQuestionDialog with its
 * own.
 */
#pragma once
#include "game/backend/calls/Reply.h"
#include "game/social/actions/JoinTeamAction.h"
#include "game/social/dialogs/TeamQuestionDialog.h"

namespace game {

/// The player leaves his team for another one.
class ChangeTeamDialog : public TeamQuestionDialog {
public:
    static const Template Prefab;
    static void Ask(const wire::TeamInfo& newTeam, JoinOrigin origin);

    void Close() override;

    // Set while Prefab builds the page, and given their content by Ask.
    Ref<TextRenderer> CurrentTeamName, NewTeamName;
    Ref<SpriteRenderer> OldBadgeSprite, NewBadgeSprite;

protected:
    Question<bool> Execute() override;
    bool IsPointless() const override;
    void Succeeded() override;

private:
    // Stays 0 until Ask sets it, right after the dialog is shown.
    std::int64_t newTeamId = 0;
    JoinOrigin origin;
};

}  // namespace game
