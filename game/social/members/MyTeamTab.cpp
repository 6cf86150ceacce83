/*
 * Shows the joined team in a header with badge, name and counts, above the list of its members.
 * SocialHelper's events drive the updates: a changed team or changed members refill everything,
 * while a change in who is online only touches the counts. LayOut fits the list into the room
 * below the header and runs again whenever the page is resized. Updates of the list are skipped
 * while the tab is hidden, and Activate makes up for them.
 */
#include "game/social/members/MyTeamTab.h"

#include "engine/files/Texts.h"
#include "game/map/pages/MapPageSizer.h"
#include "game/map/pages/PageParts.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/SocialHelper.h"
#include "game/social/badges/Badges.h"
#include "game/social/dialogs/TeamInfoDialog.h"
#include "game/social/members/TeamCard.h"

namespace game {

namespace {

constexpr float HeaderHeight = 1.75f;

}  // namespace

const Template MyTeamTab::Prefab("MyTeamTab", [](Object& view) {
    constexpr Vec2 Plate{9, 1.65f};
    constexpr float Middle = 0.05f;
    auto& tab = view.Add<MyTeamTab>();
    // The view's origin is its top edge and y falls downwards, so the header's middle is at
    // -0.875.
    Screen header = Screen(view, Layer::UI, 40).At(0, -HeaderHeight / 2).Group({}, "Header");
    header.At(0, 0).Picture("ui/row_blue", Plate);
    header.At(0, 0).Area(Plate, Call(tab, &MyTeamTab::ShowTeamInfo)).GetObject().SetName("ShowTeamInfo");
    tab.TeamBadge = header.At(-3.65f, Middle).Picture("ui/icon_team", {1.25f, 1.3f});
    tab.TeamName = header.At(0.05f, 0.35f).Value("", "headline", {5.8f, 0.7f});
    tab.OnlineCount = header.At(-1.3f, -0.33f).Value("", "body", {3.1f, 0.5f});
    header.At(1.15f, -0.3f).Picture("ui/icon_team", {0.55f, 0.55f});
    tab.MemberCount = header.At(2.2f, -0.33f).Value("", "body", {1.3f, 0.5f});
    for (auto& text : {tab.TeamName, tab.OnlineCount, tab.MemberCount})
        text->align = Align::Left;
    tab.TeamName->markup = false;
    auto& info =
        header.At(3.75f, Middle).PictureButton("ui/round_blue", Call(tab, &MyTeamTab::ShowTeamInfo), {1, 1.05f});
    info.GetObject().SetName("TeamInfo");
    header.On(info.GetObject()).At(0, 0.05f).Picture("ui/icon_info", {0.65f, 0.65f});
    Screen screen(view, Layer::UI, 10);
    // The height of 1 lasts only until LayOut, which knows how much room there is.
    tab.Members = MemberList::AddTo(screen.At(0, 0), {FriendEntry::WidthOn(Layer::UI), 1}, Layer::UI);
});

void MyTeamTab::FirstFrame()
{
    SocialHelper& social = SocialHelper::Instance();
    social.TeamChanged.Listen(*this, &MyTeamTab::UpdateTeamMembers);
    social.MembersChanged.Listen(*this, &MyTeamTab::UpdateTeamMembers);
    social.OnlineChanged.Listen(*this, &MyTeamTab::UpdateOnlineUserCounts);
    MapPageSizer::Instance().OnResize.Listen(*this, [this](float) { LayOut(); });
    // The event reports later changes only, so the first layout is done by hand.
    LayOut();
}

void MyTeamTab::LayOut()
{
    const Vec2 size{FriendEntry::WidthOn(Layer::UI), RoomBelowSubTabs() - HeaderHeight};
    // The list is placed by its middle. With room for 12 units it gets 10.25, and its middle lies
    // at -1.75 - 5.125 = -6.875.
    Members->GetObject().SetLocalPosition({0, -HeaderHeight - size.y / 2});
    Members->SetSize(size);
    UpdateTeamMembers();
}

void MyTeamTab::Activate()
{
    // The base class goes first, since UpdateTeamMembers does nothing while the tab's object is
    // inactive.
    TabPage::Activate();
    UpdateTeamMembers();
    Members->ScrollToTop();
}

void MyTeamTab::UpdateTeamMembers()
{
    const Team* team = SocialHelper::Instance().JoinedTeam();
    // There is no team after the player has left one; the old texts then stay until the next team
    // arrives.
    if (!team || !GetObject().IsActive()) return;
    TeamBadge->sprite = Badges::GetBadge(team->Badge);
    TeamName->text = team->Name;
    UpdateOnlineUserCounts();
    // The profile is a temporary made from the team as it is now, so its member list can be moved
    // straight into the rows.
    Members->Show(TeamProfile(*team).Members);
}

void MyTeamTab::UpdateOnlineUserCounts()
{
    const SocialHelper& social = SocialHelper::Instance();
    const Team* team = social.JoinedTeam();
    // Called directly by the event as well, so it has to check for a team itself.
    if (!team) return;
    // With 3 players online in a team of 20, the text ends in \"3/20\".
    OnlineCount->text = Texts::Get("Online") + ": " + std::to_string(social.CurrentSession()->OnlineUsers.size()) +
                        "/" + std::to_string(team->Count);
    MemberCount->text = std::to_string(team->Count) + "/" + std::to_string(Team::Capacity);
}

void MyTeamTab::ShowTeamInfo()
{
    DialogManager::Instance().ShowDialog(TeamInfoDialog::Prefab);
}

}  // namespace game
