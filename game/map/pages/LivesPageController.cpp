/*
 * Shows one of three things on the page of lives: the inbox, or one of two cards that tell of
 * teams. The template builds them from what OfferTeams and SetLivesInbox have stored by then, so a
 * call that comes after the page was made adds neither button nor inbox to it. Show then chooses
 * the state anew, at the first frame and each time the strip sets off for this page or arrives
 * there.
 */
#include "game/map/pages/LivesPageController.h"

#include "game/core/inbox/InboxDAO.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/Stored.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/PageParts.h"
#include "game/playscreen/dialogs/payment/OutOfLivesDialog.h"
#include "game/shop/catalogue/SalesData.h"

namespace game {

namespace {

StoredOnce<bool> hasJoinedTeam{LivesPageController::JoinTeamOnceKey};

/// Tells of the lives that team mates send, and leads to the teams.
Object& AddPanel(LivesPageController& controller, const char* name, const char* textTerm, bool withPrize, bool hasTeams)
{
    Object& panel = Object::Create(name, &controller.GetObject());
    // Without teams the card has neither prize nor button, so it is 7.4 high instead of 9.
    Screen card = AddPageCard(panel, "LivesTab", {7.6f, hasTeams ? 9 : 7.4f});
    Screen picture = card.Group({5, 3.2f});
    picture.At(-1.1f, -1.45f).Picture("characters/rudno", {2.7f, 2.97f});
    picture.At(1.3f, 0.1f).Picture("dialogs/heart", {2.2f, 2});
    card.Text(textTerm, "body", {}, 3);
    if (!hasTeams) return panel;
    if (withPrize) {
        Screen prize = card.Row(0.1f);
        prize.Picture("ui/icon_coin", {0.9f, 0.9f});
        prize.Value("+" + std::to_string(SalesData::Instance().TeamPrize.CostInCoins), "headline");
    }
    card.Button("Join", "wideGreen", Call(controller, &LivesPageController::OnJoinClick));
    return panel;
}

}  // namespace

const Template LivesPageController::Prefab("LivesPage", [](Object& page) {
    auto& controller = page.Add<LivesPageController>();
    AddPageBackground(page);
    controller.ConnectedLivesContainer =
        AddPanel(controller, "Connected", "LivesFromFormerTeam", false, bool(showTeams));
    controller.NotConnectedLivesContainer =
        AddPanel(controller, "NotConnected", "LivesFromTeam", true, bool(showTeams));
    // Stays null when no inbox was given, which UpdatePageState checks for.
    if (livesInbox) controller.LivesInboxContainer = livesInbox->Instantiate(&page);
});

void LivesPageController::OfferTeams(std::function<void()> show)
{
    showTeams = std::move(show);
    // The manager is looked up when the action runs, so the map needn't exist yet when teams are
    // offered.
    OutOfLivesDialog::AskFriendsAction = [] {
        MapManager::Instance().CurrentContainerManager->SlideTo(MapPage::Lives);
    };
}

void LivesPageController::FirstFrame()
{
    ContainerManager& pages = *MapManager::Instance().CurrentContainerManager;
    // Both signals are needed: the first sets the right card before the page slides in, the second
    // catches what has changed on the way.
    pages.PageWillBeActive.Listen(*this, &LivesPageController::OnPage);
    pages.PageOpened.Listen(*this, &LivesPageController::OnPage);
    UpdateInboxCount();
    Show();
}

void LivesPageController::OnPage(MapPage page)
{
    if (page == MapPage::Lives) Show();
}

void LivesPageController::Show()
{
    UpdatePageState(ChooseState());
}

LivesPageController::PageState LivesPageController::ChooseState()
{
    // A member of a team gets the inbox even when it is empty, others only while something waits
    // in it.
    if (livesInbox && (InboxDAO::Instance().GetCount() > 0 || FastPropertiesHelper::Instance().IsInSocialTeam()))
        return PageState::Inbox;
    // Having joined once is enough: whoever has left a team since sees the Connected card, which
    // shows no prize.
    return hasJoinedTeam ? PageState::Connected : PageState::NotConnected;
}

void LivesPageController::UpdatePageState(PageState state)
{
    ConnectedLivesContainer->SetActive(state == PageState::Connected);
    NotConnectedLivesContainer->SetActive(state == PageState::NotConnected);
    if (LivesInboxContainer) LivesInboxContainer->SetActive(state == PageState::Inbox);
}

void LivesPageController::UpdateInboxCount()
{
    // The tab may not exist at this moment; then there is no count to update.
    if (auto* tab = InboxTab::InstanceOrNull()) tab->UpdateToCurrentCount();
}

Object* LivesPageController::Invitation() const
{
    // UpdatePageState leaves at most one of these two active, and neither while the inbox is
    // shown.
    for (const Ref<Object>& card : {ConnectedLivesContainer, NotConnectedLivesContainer})
        if (card->IsActiveSelf()) return card.Get();
    return nullptr;
}

SpriteButton* LivesPageController::JoinButton() const
{
    // Ends in null in two cases: no card is shown, or the card was built without teams and so has
    // no button.
    const Object* card = Invitation();
    const Object* button = card ? card->FindChild("Join") : nullptr;
    return button ? button->Get<SpriteButton>() : nullptr;
}

void LivesPageController::OnJoinClick()
{
    if (showTeams) showTeams();
}

}  // namespace game
