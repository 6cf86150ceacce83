#pragma once
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/lists/VerticalScrollEntry.h"
#include "game/social/actions/JoinTeamAction.h"

namespace game {

struct TeamEntryData {
    SuggestedTeam CurrentSuggestedTeam;
    /// Where the player has found it.
    JoinOrigin::Referral Referral = JoinOrigin::REF_SUGGESTED;
};

/// A team in a list, which leads to what it is like.
class TeamEntry : public VerticalScrollEntry<TeamEntryData> {
public:
    static const Template Prefab;
    static constexpr Vec2 Size{9, 2};

    Ref<TextRenderer> TeamName, MemberCount, ButtonText;
    Ref<SpriteRenderer> BadgeRenderer;
    Ref<SpriteButton> Button;

    void SetContent(const TeamEntryData& data) override;
    void OnSelect();

private:
    /// Who has asked to join waits for the leader.
    void UpdateButtonStyle();

    TeamEntryData shown;
};

}  // namespace game
