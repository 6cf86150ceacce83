/*
 * Builds the map's page of teams from five containers and switches between them as the social
 * state changes. The prefab creates each one hidden; FirstFrame then subscribes to state and page
 * changes and shows the state of the moment. Show turns on the container that belongs to a state.
 * OnPage hears which page is about to be active, tidies the tabs when it is another one and
 * switches the state when the connection is gone.
 */
#include "game/social/page/TeamsPage.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/social/chat/ChatTab.h"
#include "game/social/finding/CreateTeamTab.h"
#include "game/social/finding/SearchTeamTab.h"
#include "game/social/finding/TeamsTab.h"
#include "game/social/members/MyTeamTab.h"
#include "game/social/page/SocialBadge.h"
#include "game/social/page/SocialLoading.h"

namespace game {

namespace {

/// Hidden until it is its turn.
Object& AddPart(Object& page, const char* name)
{
    Object& part = Object::Create(name, &page);
    part.SetActive(false);
    return part;
}

/// Says why there is nothing.
Object& AddNotice(Object& page, const char* name, const char* picture, const char* title, const char* text)
{
    Object& notice = AddPart(page, name);
    Screen card = AddPageCard(notice, title, {7.4f, 7.4f});
    card.Picture(picture, {3, 3.3f});
    card.Text(text, "body", {}, 3);
    return notice;
}

/// Who they could play with.
Object& AddInvitation(Object& page)
{
    Object& part = AddPart(page, "ReachLevel");
    Screen card = AddPageCard(part, "Teams", {7.4f, 7.4f});
    Screen team = card.Group({6, 3.3f});
    team.At(-1.75f, -1.45f).Picture("characters/rudno", {2.7f, 2.97f});
    team.At(1.75f, -1.45f).Picture("characters/tazlo", {2.7f, 2.97f});
    team.At(0, -1.65f).Picture("characters/pemko", {2.7f, 2.97f});
    card.Text("TeamsReachLevel", "body", {}, 3);
    return part;
}

}  // namespace

const Template TeamsPage::Prefab("TeamsPage", [](Object& page) {
    auto& teams = page.Add<TeamsPage>();
    AddPageBackground(page);
    teams.NotJoinedContainer = AddSubTabs(
        AddPart(page, "NotJoined"),
        {{"Teams", &TeamsTab::Prefab}, {"Search", &SearchTeamTab::Prefab}, {"Create", &CreateTeamTab::Prefab}});
    teams.JoinedContainer =
        AddSubTabs(AddPart(page, "Joined"), {{"Chat", &ChatTab::Prefab}, {"MyTeam", &MyTeamTab::Prefab}});
    teams.ReachLevelContainer = AddInvitation(page);
    teams.NoConnectionContainer =
        AddNotice(page, "NoConnection", "dialogs/tazlo_sad", "NoInternetConnection", "YouNeedInternetWithReason");
    teams.MaintenanceContainer =
        AddNotice(page, "Maintenance", "characters/rudno", "MaintenanceBreak", "MaintenanceBreakDesc");
    Screen front = Screen(page, Layer::UI, 3000).At(0, -MapPageSizer::Instance().RoomOfPage() / 2);
    // Hangs on the page itself, not in a container, so the wheel can show whichever container is
    // on.
    SocialLoading::AddTo(front, [] { return SocialHelper::Instance().IsWaiting(); });
});

void TeamsPage::FirstFrame()
{
    SocialHelper& social = SocialHelper::Instance();
    ContainerManager& pages = *MapManager::Instance().CurrentContainerManager;
    social.StateChanged.Listen(*this, &TeamsPage::Show);
    pages.PageWillBeActive.Listen(*this, &TeamsPage::OnPage);
    SocialBadge::AddTo(*pages.TabBar);
    // A state that was reached before the subscription isn't announced again, so the first one is
    // shown by hand.
    Show(social.State());
}

void TeamsPage::Show(SocialState state)
{
    // Keeps what is on view during the change: no container matches this state, so going on would
    // empty the page.
    if (state == SocialState::ChangingHost) return;
    // Each container is compared with a different state, so at most one is on.
    NotJoinedContainer->GetObject().SetActive(state == SocialState::NotJoinedToAnyTeam);
    JoinedContainer->GetObject().SetActive(state == SocialState::JoinedToTeam);
    ReachLevelContainer->SetActive(state == SocialState::TooEarly);
    NoConnectionContainer->SetActive(state == SocialState::NoConnection);
    MaintenanceContainer->SetActive(state == SocialState::Maintenance);
    // Who leaves his team, or finds one, begins at the first tab when he comes back.
    if (state == SocialState::NotJoinedToAnyTeam) JoinedContainer->InitTabs(0);
    // Both resets go to the container that was just hidden, so the tabs in view don't jump.
    if (state == SocialState::JoinedToTeam) NotJoinedContainer->InitTabs(0);
}

void TeamsPage::OnPage(MapPage page)
{
    // Also runs when the player goes between two other pages, so Tidy has to bear being called
    // repeatedly.
    if (page != MapPage::Social)
        for (const Ref<SubTabs>& container : {NotJoinedContainer, JoinedContainer})
            container->Tidy();
    SocialHelper& social = SocialHelper::Instance();
    const SocialSession* session = social.CurrentSession();
    // All three must hold: a session exists, it isn't connected, and the device has no connection.
    // A session that is merely still connecting while the network is there keeps its state.
    if (session && !session->IsConnected && !NetworkHelper::IsThereConnection())
        social.SwitchState(SocialState::NoConnection);
}

}  // namespace game
