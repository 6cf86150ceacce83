#include "engine/files/Texts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/outward/EventTimes.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/live/EventDisplay.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teams/TeamMembership.h"
#include "game/events/teamtournament/TeamTournamentDialogs.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"

namespace game {

namespace {

/// Null when there is nothing to show of it.
TeamTournamentEventManager* Shown()
{
    TeamTournamentEventManager* event = GeneralEventManager::Instance().TeamTournament();
    bool isShown = event && event->ShouldShowDisplay() && TeamMembership::CanTakePart() && !LifeHackHelper::IsHacked();
    return isShown ? event : nullptr;
}

Ref<Dialog> Show(const Template& dialog)
{
    return DialogManager::Instance().ShowDialog(dialog);
}

const Template& DialogFor(TeamTournamentEventManager& event)
{
    switch (event.Status()) {
        case ITeamTournamentEvent::StatusJoined:
            return TeamTournamentInfoDialog::Prefab;
        case ITeamTournamentEvent::StatusFinished:
            return TeamTournamentRewardsDialog::Prefab;
        default:
            return TeamTournamentAnnouncementDialog::Prefab;
    }
}

/// The tournament on the map.
struct TeamTournamentDisplay : EventDisplay {
    static const Template Prefab;

    void Prepare() override
    {
        TeamTournamentEventManager* event = Shown();
        GetObject().SetActive(event != nullptr);
        if (event) TimeLeft->Start(event->SecondsLeft());
    }
    void PlayStarCollectAnimation(int) override { Hop(); }
    bool CanBeSwapped() const override { return TimeLeft->SecondsLeft() <= 0; }
    void Open() override
    {
        TeamTournamentEventManager* event = Shown();
        bool isOnline = NetworkHelper::IsThereConnection();
        if (!isOnline || (event && event->IsThrottled))
            MapManager::Instance().ShowErrorMessage(Texts::Get(isOnline ? "Error_Connection" : "NoInternetConnection"));
        else if (event)
            Show(DialogFor(*event));
    }
};

const Template TeamTournamentDisplay::Prefab("TeamTournamentIcon", [](Object& object) {
    auto& icon = object.Add<TeamTournamentDisplay>();
    icon.Build("events/icon_team_tournament");
    icon.AskWhenOver();
});

/// Introduces it, and tells of its beginning and its end.
struct TeamTournamentAnimation : MapAnimation {
    static bool IsTutorialDue()
    {
        return !TeamChestEventManager::DidShowTeamChestTutorial && MapTutorials::ShouldDisplayTeamTournamentTutorial();
    }
    static bool HasNews(TeamTournamentEventManager& event)
    {
        return event.IsPrizeDue() || event.ShouldShowInfoPopup || event.ShouldAnnounce;
    }
    bool WillProcess() override
    {
        TeamTournamentEventManager* event = Shown();
        return event && (HasNews(*event) || IsTutorialDue());
    }
    RoutineFor<bool> Process(bool, bool) override
    {
        if (!WillProcess()) co_return false;
        TeamTournamentEventManager* event = Shown();
        event->ShouldShowInfoPopup = event->ShouldAnnounce = false;
        if (IsTutorialDue()) {
            MapTutorials::Complete(MapTutorials::KeyTeamTournamentTutorial);
            if (event->IsUserDisabled()) co_return false;
            Ref<TeamTournamentDisplay> icon =
                MapManager::Instance().NewMapContent->Icons->Find<TeamTournamentDisplay>();
            co_return co_await PointAtIcon({.Icon = icon, .CanBeDismissed = true});
        }
        co_return co_await UntilClosed(Show(DialogFor(*event)));
    }
};

}  // namespace

void RegisterTeamTournament()
{
    static TeamTournamentAnimation step;
    EventTimes::asked.Listen([](EventTimes& times) {
        if (TeamTournamentEventManager* event = Shown())
            times.teamTournament = {int(event->SecondsLeft()), event->Status() == ITeamTournamentEvent::StatusJoined};
    });
    MapIcons::Add({.Icon = &TeamTournamentDisplay::Prefab, .Side = MapSide::Left, .Order = 30});
    MapSteps::Set(MapStep::TeamTournament, step);
}

}  // namespace game
