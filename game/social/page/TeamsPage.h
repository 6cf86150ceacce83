#pragma once
#include "engine/scene/Template.h"
#include "game/core/SceneSingleton.h"
#include "game/map/pages/MapPages.h"
#include "game/map/pages/SubTabs.h"
#include "game/social/SocialHelper.h"

namespace game {

/// The map's page of teams. Who is in none finds or makes one, who is in one meets it there; until the player has come
/// far enough, or without a connection, it says so.
class TeamsPage : public SceneSingleton<TeamsPage> {
public:
    static const Template Prefab;

    // One of them is shown.
    Ref<SubTabs> NotJoinedContainer, JoinedContainer;
    Ref<Object> ReachLevelContainer, NoConnectionContainer, MaintenanceContainer;

    void FirstFrame() override;

private:
    void Show(SocialState state);
    void OnPage(MapPage page);
};

}  // namespace game
