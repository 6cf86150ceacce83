#pragma once
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "game/backend/calls/Reply.h"
#include "game/shell/screens/Screen.h"
#include "game/social/members/FriendEntry.h"
#include "game/social/records/Team.h"

namespace game {

/// What players are told about a team.
struct TeamProfile {
    TeamProfile() = default;
    explicit TeamProfile(const Team& team);
    explicit TeamProfile(const wire::GetTeamInfoResponseMessage& team);

    std::string Name, Description, Badge;
    std::int64_t MemberCount = 0;
    /// The members' levels and league scores together.
    std::int64_t Score = 0;
    /// Lives that its members have given each other this week.
    std::int64_t WeeklyHelps = 0;
    std::int64_t RequiredLevel = 0;
    bool IsClosed = false;
    /// In their order.
    std::vector<FriendEntryData> Members;
};

/// A team's badge, name, description and figures.
class TeamCard : public Component {
public:
    /// The next part of a dialog.
    static TeamCard& AddTo(Screen& page);

    Ref<SpriteRenderer> BadgeSpriteRenderer, TeamTypeIcon;
    Ref<TextRenderer> TeamNameText, TeamDescriptionText, MemberCountText, TeamScoreText, WeeklyHelpsText,
        RequiredLevelText, TeamTypeText;

    void Show(const TeamProfile& team);
};

}  // namespace game
