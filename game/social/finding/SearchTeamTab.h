#pragma once
#include "engine/input/TextInput.h"
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/finding/TeamList.h"

namespace game {

/// Finds a team by its name.
class SearchTeamTab : public TabPage {
public:
    static const Template Prefab;

    /// What is found may arrive behind another tab.
    SearchTeamTab() { goesOnUnseen = true; }

    Ref<TextInput> SearchTextInputField;
    Ref<SpriteButton> SearchTeamButton;
    Ref<TeamList> Teams;
    /// In place of teams: what one can look for, or that there is none.
    Ref<Object> SearchHint, NoResultsWarning;

    void Search();
    /// The player has found his team.
    void ClearText();
    void Tidy() override { Teams->ScrollToTop(); }

    void Created() override;

private:
    Routine Find(std::string text);
    void ShowResults(const std::vector<SuggestedTeam>& teams);
};

}  // namespace game
