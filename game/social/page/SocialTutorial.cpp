/*
 * Leads the player in two stages from the map to the page of teams, and may then hold him there.
 * Process checks whether the tutorial is due, starts the social helper and puts up the overlay;
 * Lead points first at the lives tab, then at the invitation card. A Tour, copied into these
 * routines, carries one shared answer to whether the tutorial has ended, so each of them stops
 * waiting when the event comes. How it ended decides whether the tutorial is marked as complete or
 * may come again.
 */
#include "game/social/page/SocialTutorial.h"

#include "engine/files/Texts.h"
#include "engine/input/Collider.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/abtest/AbDataHelper.h"
#include "game/map/MapManager.h"
#include "game/map/pages/ContainerManager.h"
#include "game/map/pages/LivesPageController.h"
#include "game/map/steps/MapSteps.h"
#include "game/map/steps/Spotlight.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/social/SocialHelper.h"

namespace game {

namespace {

/// Hears when there is nothing more to show.
class Tour {
public:
    // The handler holds the shared state, not this object, so copies of the Tour passed to
    // routines see the same end.
    Tour()
        : listening(SocialHelper::TutorialEnded.ListenFor([end = end](bool isForGood) {
              // ForGood is final: a later event that means just for now can't weaken it.
              if (*end != ForGood) *end = isForGood ? ForGood : ForNow;
          }))
    {
    }
    bool HasEnded() const { return *end != Goes; }
    bool HasEndedForGood() const { return *end == ForGood; }
    /// Until the player has followed, or the tour has ended.
    Until PlayerIsAt(MapPage page) const
    {
        return {[end = end, page, pages = MapManager::Instance().CurrentContainerManager] {
            return *end != Goes || pages->GetActivePage() == page;
        }};
    }

private:
    enum End { Goes, ForNow, ForGood };
    // Declared before the listening, whose handler copies this pointer during construction; in the
    // other order it would copy one that isn't made yet.
    std::shared_ptr<End> end = std::make_shared<End>(Goes);
    Listening listening;
};

void PointAtLivesTab(MapTutorial& overlay, const Object& tab)
{
    constexpr float ArrowAbove = 1.9f, MessageAbove = 5.6f, Swing = -0.46f;
    const Vec3 place = tab.Position();
    overlay.Place({0, place.y + MessageAbove});
    overlay.FadeInBackground();
    overlay.ShowArrow(place + Vec3{0, ArrowAbove}, 180, Swing);
    overlay.ShowDialog(false);
}

void PointAtInvitation(MapTutorial& overlay, const SpriteButton& button)
{
    constexpr float Aside = 3, Swing = -0.2f;
    // This can run again after a view change while the arrow is still sliding in; that movement
    // would pull it away from its new place.
    Tween::KillAll(*overlay.ArrowContainer);
    overlay.ShowArrow(button.GetObject().Position() - Vec3{Aside, 0}, -90, Swing);
}

/// To who doesn't find it by himself.
Routine PointAtInvitationLater(Ref<MapTutorial> overlay, Ref<SpriteButton> button)
{
    co_await Seconds{3};
    PointAtInvitation(*overlay, *button);
    // The arrow has to be placed first: From takes the given x as the start, so it slides from 10
    // left of the button to 3 left of it.
    Tween::MoveX(*overlay->ArrowContainer, button->GetObject().Position().x - 10, 0.6f).From();
}

bool CanFindTeams()
{
    const SocialState state = SocialHelper::Instance().State();
    return NetworkHelper::IsThereConnection() && state != SocialState::NoConnection &&
           state != SocialState::Maintenance;
}

/// Nothing but the teams can be reached until the player has found one or asked to join it, or there are none to find.
Routine StayAtTeams(Tour tour, Ref<ContainerManager> pages)
{
    // Paired with the release after the loop, which is reached whether the tour ends, the teams
    // can't be found or another page is active.
    pages->FocusSocial(true);
    while (!tour.HasEnded() && CanFindTeams() && pages->GetActivePage() == MapPage::Social)
        co_await Seconds{0.3};
    pages->FocusSocial(false);
    // After a lost connection or an end for now nothing is marked, so the tutorial stays due.
    if (tour.HasEndedForGood()) MapTutorials::CompleteSocialTutorial();
}

struct SocialTutorialAnimation : MapAnimation {
    RoutineFor<bool> Process(bool, bool) override
    {
        // False means that nothing was shown; once the overlay has been up the answer is true,
        // however the tour went.
        if (!MapTutorials::ShouldDisplaySocialTutorial()) co_return false;
        Ref<SpriteButton> invitation = LivesPageController::Instance().JoinButton();
        if (!invitation) co_return false;
        const Tour tour;  // from before: his team may be known at once
        SocialHelper::Instance().StartSocialHelper();
        Ref<ContainerManager> pages = MapManager::Instance().CurrentContainerManager;
        pages->ShowMap();
        Ref<MapTutorial> overlay = MapTutorial::Prefab.Instantiate<MapTutorial>();
        overlay->Init(Texts::Get("Tutorial_Social"), {});
        // What is dark is asleep anyway; what is lit is touched through it.
        overlay->BackgroundButton->GetObject().Get<Collider>()->SetEnabled(false);
        co_await MapTutorial::UntilReady(overlay);
        const bool isThere = co_await Lead(tour, pages, overlay, invitation);
        overlay->Remove(true);
        // When the player is held at the teams, StayAtTeams decides about completion later. It
        // runs on the pages, so this step needn't wait for it. Otherwise the tutorial is complete
        // now, unless the tour ended for now: then neither condition holds and it stays open.
        if (isThere && AbDataHelper::Instance().IsSocialTutorialABAvailable())
            pages->StartRoutine(StayAtTeams(tour, pages));
        else if (!tour.HasEnded() || tour.HasEndedForGood())
            MapTutorials::CompleteSocialTutorial();
        co_return true;
    }

private:
    /// Whether the player has followed to the teams.
    static RoutineFor<bool> Lead(Tour tour, Ref<ContainerManager> pages, Ref<MapTutorial> overlay,
                                 Ref<SpriteButton> invitation)
    {
        {
            // The block ends the first spotlight and its listening before the card is lit;
            // otherwise a view change would still point at the tab.
            Object& tab = *pages->TabBar->Tabs[std::size_t(MapPage::Lives)].Button;
            const Spotlight lit(tab);
            auto point = [overlay, tab = Ref(tab)] { PointAtLivesTab(*overlay, *tab); };
            // Once at once, then after every view change, because the positions are taken from the
            // tab at the time of the call.
            point();
            const Listening resized = CameraHelper::ViewChanged.ListenFor(point);
            co_await tour.PlayerIsAt(MapPage::Lives);
        }
        Object* card = LivesPageController::Instance().Invitation();
        if (tour.HasEnded() || !card) co_return false;  // a team mate's life has come meanwhile
        const Spotlight lit(*card);
        overlay->Bubble->GetObject().SetActive(false);
        overlay->UpArrow->SetActive(false);
        // Started, not awaited: the player may follow during the three seconds before the arrow
        // comes.
        overlay->StartRoutine(PointAtInvitationLater(overlay, invitation));
        const Listening resized = CameraHelper::ViewChanged.ListenFor([overlay, invitation] {
            overlay->Place({});
            // Until the arrow has come by itself, a view change must not bring it early.
            if (overlay->UpArrow->IsActive()) PointAtInvitation(*overlay, *invitation);
        });
        co_await tour.PlayerIsAt(MapPage::Social);
        co_return !tour.HasEnded();
    }
};

}  // namespace

void RegisterSocialTutorial()
{
    // Static, because the registered step runs long after this function has returned.
    static SocialTutorialAnimation step;
    MapSteps::Set(MapStep::SocialTutorial, step);
}

}  // namespace game
