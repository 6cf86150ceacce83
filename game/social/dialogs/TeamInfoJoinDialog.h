#pragma once
#include <optional>

#include "game/backend/calls/Reply.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/actions/JoinTeamAction.h"
#include "game/social/members/MemberList.h"
#include "game/social/members/TeamCard.h"

namespace game {

/// What any team is like and who is in it, with a button that joins it. Who is in another one is asked whether he wants
/// to change.
class TeamInfoJoinDialog : public DefaultDialog {
public:
    static const Template Prefab;

    using Reply = wire::GetTeamInfoResponseMessage;
    /// The only way to open it. `known`: saves asking the server.
    ///
    ///     TeamInfoJoinDialog::ShowTeamInfoFromParent(team.Id, {.From = JoinOrigin::REF_SEARCH, .Row = team});
    static void ShowTeamInfoFromParent(std::int64_t teamId, JoinOrigin origin, std::optional<Reply> known = {});
    /// Without any dialog in front of it.
    static void ShowTeamsPage();

    Ref<TeamCard> Card;
    Ref<MemberList> Members;
    Ref<SpriteButton> JoinButton;

    void OnJoinClick();

private:
    Routine Load(std::int64_t teamId, std::optional<Reply> known);
    void ShowTeamInfo(const Reply& reply);
    /// Why the player can't join it; null: he can.
    const char* Obstacle() const;

    std::optional<wire::TeamInfo> teamInfo;
    JoinOrigin origin;
};

}  // namespace game
