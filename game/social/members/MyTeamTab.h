#pragma once
#include "engine/scene/Template.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/members/MemberList.h"

namespace game {

/// The player's team: its name and badge, and who is in it.
class MyTeamTab : public TabPage {
public:
    static const Template Prefab;

    Ref<SpriteRenderer> TeamBadge;
    Ref<TextRenderer> TeamName, OnlineCount, MemberCount;
    Ref<MemberList> Members;

    void ShowTeamInfo();

    void Activate() override;
    void Tidy() override { Members->ScrollToTop(); }
    void FirstFrame() override;

private:
    void UpdateTeamMembers();
    void UpdateOnlineUserCounts();
    void LayOut();
};

}  // namespace game
