/*
 * Connects the team tournament with the map, the server batches, team changes and reminders.
 * RegisterTeamTournament does the wiring; the icon and the map step both take their dialog from
 * DialogFor, so a tap and an automatic popup show the same one for the same status. The event is
 * looked up anew on each call instead of being kept, because it can end or be replaced in between.
 * What is visible goes through Shown, while the batch and team handlers use the live event even
 * when it is hidden.
 */
#include "engine/files/Texts.h"
#include "game/backend/batches/BatchParts.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/live/EventDisplay.h"
#include "game/events/live/EventStash.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/events/teamtournament/TeamTournamentCommands.h"
#include "game/events/teamtournament/TeamTournamentDialogs.h"
#include "game/events/teamtournament/TeamTournamentEventManager.h"
#include "game/map/MapManager.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/map/page/NewMapPage.h"
#include "game/map/steps/MapSteps.h"
#include "game/playscreen/tutorials/MapTutorials.h"
#include "game/shell/dialogs/DialogLibrary.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/teams/TeamMembership.h"

namespace game {

namespace {

/// Null when there is nothing to show of it.
TeamTournamentEventManager* Shown()
{
    TeamTournamentEventManager* event = LiveEvent<TeamTournamentEventManager>();
    bool isShown = event && event->ShouldShowDisplay() && !LifeHackHelper::IsHacked();
    return isShown ? event : nullptr;
}

Ref<Dialog> Show(const Template& dialog)
{
    return DialogManager::Instance().ShowDialog(dialog);
}

const Template& DialogFor(TeamTournamentEventManager& event)
{
    switch (event.Status()) {
        case TeamTournamentEventManager::StatusJoined:
            // When it is over, the result is asked for as soon as it is to be seen.
            return event.SecondsLeft() > 0 ? TeamTournamentInfoDialog::Prefab : TeamTournamentRewardsDialog::Prefab;
        case TeamTournamentEventManager::StatusFinished:
            return TeamTournamentRewardsDialog::Prefab;
        // No part taken yet, or the status was forgotten: the dialog then says what is needed.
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
        // Being offline is reported first, even when there is no event to show. With a connection,
        // a throttled event gives the general error, and a missing one makes the tap do nothing.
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
        // Tested again, because the event may have ended since the step was chosen. After this
        // test Shown is not null.
        if (!WillProcess()) co_return false;
        TeamTournamentEventManager* event = Shown();
        // Cleared before anything is awaited, so the same news doesn't come twice. A due prize
        // isn't cleared here and brings the dialog back on the next run.
        event->ShouldShowInfoPopup = event->ShouldAnnounce = false;
        // The tutorial goes before the dialog. As the flags are already cleared, pointing at the
        // icon takes the place of a pending announcement.
        if (IsTutorialDue()) {
            // Marked as done before the pointing starts, and also for a disabled player, who is
            // shown nothing.
            MapTutorials::Complete(MapTutorials::KeyTeamTournamentTutorial);
            if (event->IsUserDisabled()) co_return false;
            Ref<TeamTournamentDisplay> icon =
                MapManager::Instance().NewMapContent->Icons->Find<TeamTournamentDisplay>();
            co_return co_await PointAtIcon({.Icon = icon, .CanBeDismissed = true});
        }
        co_return co_await UntilClosed(Show(DialogFor(*event)));
    }
};

/// Nothing has to be asked while the team takes part.
void AddStatus(Batch& batch, Occasion occasion)
{
    std::int64_t team = UserIdHelper::Instance().TeamId();
    auto* event = LiveEvent<TeamTournamentEventManager>();
    // A new team needs its own status whatever the old one was, so the conditions further down are
    // skipped. Without an event there is nothing to ask about.
    if (occasion == Occasion::TeamJoined) {
        if (event) batch.Add(TtGetStatusCommand(event->EventId(), event->GroupId(), team));
        return;
    }
    // An event that ResetAfterLogout has set aside returns here, before the lookup below.
    // Otherwise the server would be asked as if none were known.
    EventStash::BringBack(TeamTournamentEventManager::TempKey());
    if (!FastPropertiesHelper::Instance().IsInSocialTeam()) return;
    event = LiveEvent<TeamTournamentEventManager>();
    if (event && event->Status() == TeamTournamentEventManager::StatusFinished) {
        // A finished tournament may give way to the next one here, so the old pointer must not be
        // used afterwards.
        GeneralEventManager::Instance().ProcessEligibleEvents(EventType::TeamTournament);
        event = LiveEvent<TeamTournamentEventManager>();
    }
    if (!event)
        batch.Add(TtGetStatusCommand(0, 0, team));
    else if (event->Status() < TeamTournamentEventManager::StatusJoined || event->Duration() <= 0)
        batch.Add(TtGetStatusCommand(event->EventId(), event->GroupId(), team));
}

/// Who leaves a team in the middle takes no further part.
void LeaveTeam()
{
    auto* event = LiveEvent<TeamTournamentEventManager>();
    if (event) event->LeaveTeam(event->Status() > TeamTournamentEventManager::StatusOpen);
}

/// Who was removed from it while he was away may go on with another one.
void LoseTeam(std::int64_t)
{
    auto* event = LiveEvent<TeamTournamentEventManager>();
    // The test for team 0 leaves the event alone when the player has moved straight into another
    // team. Passing false keeps him enabled.
    if (event && UserIdHelper::Instance().TeamId() == 0) event->LeaveTeam(false);
}

}  // namespace

// Has to run before the map, the batches or the reminders can know of the tournament.
void RegisterTeamTournament()
{
    static TeamTournamentAnimation step;
    GeneralEventManager::Add<TeamTournamentEventManager>();
    BatchParts::Set(BatchPlace::TeamTournament, AddStatus);
    TeamMembership::Leaving.Listen(LeaveTeam);
    PlayerLink::teamChanged.Listen(LoseTeam);
    TeamMembership::IsTournamentRunning = [] { return LiveEvent<TeamTournamentEventManager>() != nullptr; };
    // Being in the tournament takes both a joined team and the player's own level: a member below
    // MinLevel doesn't count, though his team takes part.
    TeamMembership::IsInTournament = [] {
        auto* event = LiveEvent<TeamTournamentEventManager>();
        return event && event->Status() == TeamTournamentEventManager::StatusJoined &&
               LevelHelper::Instance().GetHighestLevelUserWon() >= TeamTournamentEventManager::MinLevel;
    };
    Reminders::asked.Listen([](Reminders& reminders) {
        TeamTournamentEventManager* event = Shown();
        if (event && event->Status() == TeamTournamentEventManager::StatusJoined)
            reminders.Add(int(event->SecondsLeft()),
                          {{19, 86400, "NotifTeamTournament24H", "Team Tournament 1 day left"},
                           {20, 3600, "NotifTeamTournament1H", "Team Tournament 1 hour left"},
                           {21, 0, "NotifTeamTournamentEnd", "Team Tournament end"}});
    });
    MapIcons::Add({.Icon = &TeamTournamentDisplay::Prefab, .Side = MapSide::Left, .Order = 30});
    MapSteps::Set(MapStep::TeamTournament, step);
}

}  // namespace game
