/*
 * Ties the team chest into the game: its icon and step on the map, the stars from won levels, the
 * server calls, reminders and changes of name or team. RegisterTeamChest hooks it all up; from
 * then on listeners drive it. Stars go to the event manager, the server's view is asked for in the
 * batch or when events have been taken, and Changed makes the icon set itself up anew. Handlers
 * that need the chest look it up again through LiveEvent or Shown and cope with null, since the
 * event can end between two calls.
 */
#include "engine/files/Texts.h"
#include "game/backend/batches/BatchParts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/board/level/LevelListener.h"
#include "game/board/level/LevelResult.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/outward/Reminders.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/chests/MapChestDisplay.h"
#include "game/events/live/EventDisplay.h"
#include "game/events/live/GeneralEventManager.h"
#include "game/events/live/GetEventsCommand.h"
#include "game/events/teamchest/TeamChestCommands.h"
#include "game/events/teamchest/TeamChestDialogs.h"
#include "game/events/teamchest/TeamChestEventManager.h"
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
TeamChestEventManager* Shown()
{
    TeamChestEventManager* chest = LiveEvent<TeamChestEventManager>();
    // Goes by the extended time, so that a chest can still be shown when collecting is over.
    return chest && chest->ExtendedDuration() > 0 ? chest : nullptr;
}

Ref<Dialog> ShowInfo()
{
    return DialogManager::Instance().ShowDialog(TeamChestEventManager::IsInTeam() ? TeamChestInfoDialog::Prefab
                                                                                  : TeamChestJoinTeamDialog::Prefab);
}

std::int64_t SecondsToCollect(const TeamChestEventManager& chest)
{
    // In the other states there is nothing left to collect, whatever time the event has.
    return chest.TeamChestDisplayState == TeamChestEventManager::Open ? chest.Duration() : 0;
}

/// The team's chest on the map.
struct TeamChestDisplay : EventDisplay {
    static const Template Prefab;
    Ref<MapChestDisplay> Looks;
    /// Until the chest leaves the map.
    Ref<Countdown> Visible;

    void Prepare() override
    {
        TeamChestEventManager* chest = Shown();
        // Comes before the null check, so that the icon also goes away with the chest.
        GetObject().SetActive(chest != nullptr);
        if (!chest) return;
        bool isReady = chest->TeamChestDisplayState == TeamChestEventManager::Succeed;
        Looks->ChangeState(isReady ? MapChestState::Open : MapChestState::Collect);
        TimeLeft->Start(SecondsToCollect(*chest));
        // Has no text of its own: when it ends it calls Prepare again, which finds nothing to show
        // and hides the icon.
        Visible->Start(chest->ExtendedDuration());
    }
    bool CanBeSwapped() const override
    {
        TeamChestEventManager* chest = Shown();
        // The icon keeps its place while there is time to collect or a full chest waits to be
        // opened; otherwise it may give way to another.
        return chest && SecondsToCollect(*chest) == 0 && chest->TeamChestDisplayState != TeamChestEventManager::Succeed;
    }
    void Open() override
    {
        TeamChestEventManager* chest = Shown();
        if (!chest) return;
        // The info needs the team's total, which comes from the server. A player without a team
        // has none to wait for, and is asked to join one.
        if (TeamChestEventManager::IsInTeam() && !chest->HasTeamTotal())
            MapManager::Instance().ShowErrorMessageAtPosition(Texts::Get("TeamChestNoInternet"), {0, -1.12f});
        else
            ShowInfo();
    }
};

const Template TeamChestDisplay::Prefab("TeamChestIcon", [](Object& object) {
    auto& icon = object.Add<TeamChestDisplay>();
    // Built first, as the countdown below is put into its container.
    icon.Looks = MapChestDisplay::AddTo(object, ChestKind::Team, Call(icon, &MapDisplay::Click));
    object.FindChild("LevelChest")->SetName("TeamChest");
    icon.TimeLeft = icon.Looks->CollectContainer->Add<Countdown>();
    icon.TimeLeft->TimeLeft =
        Screen(*icon.Looks->CollectContainer, Layer::Map, 60).At(0, 0.01f).Value("", "panel", {1.7f, 0.45f});
    icon.Visible = object.Add<Countdown>();
    icon.Visible->Finished.Listen(icon, &MapDisplay::Prepare);
    GeneralEventManager::Instance().Changed.Listen(icon, &MapDisplay::Prepare);
    icon.AskWhenOver();
    object.SetActive(false);
});

/// Tells of a new chest; the first one is pointed at.
struct TeamChestAnimation : MapAnimation {
    /// Who may have a team isn't invited to join one.
    bool WillProcess() override
    {
        return Shown() && Shown()->ShouldShowInfoPopupAutomatically &&
               FastPropertiesHelper::Instance().IsSocialTeamKnown();
    }
    RoutineFor<bool> Process(bool, bool) override
    {
        TeamChestEventManager::DidShowTeamChestTutorial = false;
        // Asked again: the chest may have gone since the step was chosen.
        if (!WillProcess()) co_return false;
        TeamChestEventManager* chest = Shown();
        // Cleared before anything is awaited, so that the same chest isn't told of twice.
        chest->ShouldShowInfoPopupAutomatically = false;
        bool isKnown = !TeamChestEventManager::IsInTeam() || chest->HasTeamTotal();
        if (MapTutorials::ShouldDisplayTeamChestTutorial()) {
            MapTutorials::Complete(MapTutorials::KeyTeamChestTutorial);
            TeamChestEventManager::DidShowTeamChestTutorial = true;
            Ref<TeamChestDisplay> icon = MapManager::Instance().NewMapContent->Icons->Find<TeamChestDisplay>();
            // Brings the icon up to date before it is pointed at; it may still be hidden.
            icon->Prepare();
            co_return co_await PointAtIcon({.Icon = icon, .CanBeDismissed = true});
        }
        if (!isKnown) co_return false;
        co_return co_await UntilClosed(ShowInfo());
    }
};

struct TeamChestLevels : ILevelListener {
    void LevelCompleted(const LevelResult& result) override
    {
        TeamChestEventManager* chest = LiveEvent<TeamChestEventManager>();
        if (chest && !result.IsLevelTest) chest->LevelWin(result.NewStars());
    }
};

void AddStatus(Batch& batch, Occasion occasion)
{
    auto* chest = LiveEvent<TeamChestEventManager>();
    if (!chest) return;
    std::int64_t team = UserIdHelper::Instance().TeamId();
    // With a claim open for team 5, a player now in team 8 sends the claim and asks for the status
    // of 8; one still in team 5 sends just the claim. On joining a team no claim is sent, and the
    // status is asked for.
    std::int64_t claimed = occasion == Occasion::TeamJoined ? 0 : TeamChestEventManager::ClaimedTeamId();
    if (claimed != 0) batch.Add(TcClaimCommand(claimed, chest->EventId()));
    if (TeamChestEventManager::IsInTeam() && team != claimed)
        batch.Add(TcGetStatusCommand(team, chest->EventId(), false));
}

/// The map of a player who has come back waits for the team's stars.
void AskForNewChest()
{
    auto* chest = LiveEvent<TeamChestEventManager>();
    // These checks come first because TakeWaitingMap is called while the command is built: the
    // waiting map is taken over when there is a command to set it going again.
    if (!chest || chest->HasTeamTotal() || !TeamChestEventManager::IsInTeam()) return;
    AskServer(
        TcGetStatusCommand(UserIdHelper::Instance().TeamId(), chest->EventId(), GetEventsCommand::TakeWaitingMap()));
}

void ChangeTeam(std::int64_t former)
{
    // With the team unchanged, the chest and its stars still belong to the player.
    if (former == UserIdHelper::Instance().TeamId()) return;
    if (auto* chest = LiveEvent<TeamChestEventManager>()) chest->LeaveTeam();
    GeneralEventManager::Instance().Changed();  // one that was over has gone with the team
}

}  // namespace

void RegisterTeamChest()
{
    // Static, because the step and the listener are used long after this function has returned.
    static TeamChestAnimation step;
    static TeamChestLevels levels;
    GeneralEventManager::Add<TeamChestEventManager>();
    BatchParts::Set(BatchPlace::TeamChest, AddStatus);
    GetEventsCommand::Taken.Listen(AskForNewChest);
    PlayerLink::teamChanged.Listen(ChangeTeam);
    LevelListeners.Add(levels);
    PlayerLink::nickNameChanged.Listen([] {
        UserIdHelper& user = UserIdHelper::Instance();
        // Renames the player's row at once, without waiting for the server's next answer.
        TeamChestDao::Instance().UpdateNickName(user.UserId(), user.NickName());
    });
    Reminders::asked.Listen([](Reminders& reminders) {
        TeamChestEventManager* chest = Shown();
        if (chest && chest->TeamChestDisplayState == TeamChestEventManager::Open)
            reminders.Add(int(chest->Duration()), {{14, 3600, "NotifTeamChest1H", "Team Chest end"}});
    });
    MapIcons::Add({.Icon = &TeamChestDisplay::Prefab, .Side = MapSide::Left, .Order = 20});
    MapSteps::Set(MapStep::TeamChest, step);
}

}  // namespace game
