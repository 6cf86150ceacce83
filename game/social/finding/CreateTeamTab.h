#pragma once
#include <string>

#include "engine/input/TextInput.h"
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/finding/TeamChoosers.h"

namespace game {

/// Makes a team of the player's own.
class CreateTeamTab : public TabPage {
public:
    static const Template Prefab;

    Ref<TextInput> TeamNameInput, DescriptionInput;
    Ref<CreateTeamLevelSlider> LevelSlider;
    Ref<CreateTeamTypeSlider> TypeSlider;
    Ref<SpriteRenderer> BadgeIcon;
    Ref<SpriteButton> CreateButton;

    void BrowseBadge();
    void CreateTeam();
    /// Begins anew.
    void ClearContent();
    void Tidy() override { ClearContent(); }

    void Created() override;
    void Enabled() override;
    void Disabled() override;

private:
    Routine ChooseBadge();
    void ShowBadge(const std::string& name);
    void UpdateCreateButton();
    Routine Create();

    /// While the server is asked nothing changes.
    void SetUsable(bool isUsable);

    std::string badge;
    /// The connection was lost: the player goes on where he was.
    bool isInterrupted = false;
};

}  // namespace game
