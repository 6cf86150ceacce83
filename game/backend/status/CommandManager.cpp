/*
 * Decides which requests go out together at the start, on return to the game and after a won
 * level, and sends each group as one batch. Without a server time, the start sends only info and
 * ping, and the ping's callback leads back to `SendGameStartCommands` for the rest. Two flags
 * carry over from one call to the next what has been asked or told already. Both are cleared as
 * they are read, so each spares only one repetition.
 */
#include "game/backend/status/CommandManager.h"

#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "game/backend/account/AccountCommands.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/events/GetEventsCommand.h"
#include "game/backend/events/LeagueCommands.h"
#include "game/backend/events/TeamChestCommands.h"
#include "game/backend/events/TournamentCommands.h"
#include "game/backend/features/IChampionsLeague.h"
#include "game/backend/features/IChests.h"
#include "game/backend/features/IDailyBonus.h"
#include "game/backend/features/ILiveEvents.h"
#include "game/backend/progress/SyncCommands.h"
#include "game/backend/social/TeamChangeCommand.h"
#include "game/backend/status/DailyClaimCommand.h"
#include "game/backend/status/GetInfoCommand.h"
#include "game/backend/status/PingCommand.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LifeHackHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/shell/scenes/MorvexSceneManager.h"

namespace game {

void CommandManager::SendGameStartCommands()
{
    if (LifeHackHelper::IsHacked()) return;
    CommandManager& now = Instance();
    // True when the map is already shown. If it isn't, the commands go out only while the map is
    // about to be loaded.
    bool focusIn = MorvexSceneManager::CurrentScene() == Scenes::Map;
    if (!focusIn && MorvexSceneManager::SceneToBeLoaded() != Scenes::Map) return;
    // With the map already open, progress is looked at again, even if a won level has sent it
    // before.
    if (focusIn) now.isLevelWinCommandsCalled = false;

    Batch batch;
    // The other commands have to wait until the clock is set and no hack check is pending.
    if (!MorvexDateTime::IsSet() || LifeHackHelper::WaitHackCheck()) {
        // The ping's answer leads back here.
        now.isServerInfoCalledWithPing = true;
        batch.Add(GetInfoCommand());
        batch.Add(PingCommand());
        BackendCaller::Instance().Send(std::move(batch));
        return;
    }
    if (!std::exchange(now.isServerInfoCalledWithPing, false)) batch.Add(GetInfoCommand());
    // After a won level, `SendLevelWinCommands` has dealt with levels, inventory and league level,
    // so all three are left out here.
    bool told = std::exchange(now.isLevelWinCommandsCalled, false);
    if (!told) AddProgress(batch);
    if (!IChests::Get().IsZiboChestSynced()) batch.Add(SyncChestCommand());
    if (IDailyBonus::Get().IsDailyBonusWaitingForClaim()) batch.Add(DailyClaimCommand());
    if (!told && CLSyncLevelCommand::ShouldPerformed()) batch.Add(CLSyncLevelCommand());
    AddLeague(batch, focusIn);
    batch.Add(GetEventsCommand(focusIn));
    AddTeamChest(batch);
    AddTeamTournament(batch);
    AddStarTournament(batch);
    bool otherDevice = Device::UniqueId() != Preferences::GetString(PlayerPrefsKeys::LAST_DEVICE_ID);
    if (!focusIn && otherDevice && UserIdHelper::Instance().UserId() > 0) batch.Add(AutoLoginIdCommand());
    if (!TeamChangeCommand::TeamChangedActionList().empty()) batch.Add(TeamChangeCommand());
    BackendCaller::Instance().Send(std::move(batch));
}

void CommandManager::AddProgress(Batch& batch)
{
    SyncLevelCommand levels;
    // The object that was asked is the one that goes into the batch, so it is made before the
    // question.
    if (levels.ShouldPerformed()) batch.Add(std::move(levels));
    if (SyncInventoryCommand::ShouldPerformed()) batch.Add(SyncInventoryCommand());
}

void CommandManager::AddLeague(Batch& batch, bool focusIn)
{
    IChampionsLeague& league = IChampionsLeague::Get();
    if (focusIn || league.ShouldCheckChampionsLeague() || league.Status() == wire::CONNECTED)
        CLGetStatusCommand::AddTo(batch, focusIn);
}

void CommandManager::AddTeamChest(Batch& batch)
{
    ITeamChestEvent* chest = ILiveEvents::Get().TeamChest();
    if (!chest) return;
    std::int64_t team = UserIdHelper::Instance().TeamId(), claimed = ILiveEvents::Get().ClaimedTeamId();
    // With claimed team 7 and current team 7, only the claim is sent. With claimed 7 and current
    // 9, both the claim and the status request go out; with claimed 0, only the status request for
    // a player in a team.
    if (claimed != 0) batch.Add(TcClaimCommand(claimed, chest->EventId()));
    if (FastPropertiesHelper::Instance().IsInSocialTeam() && team != claimed)
        batch.Add(TcGetStatusCommand(team, chest->EventId(), false));
}

void CommandManager::AddTeamTournament(Batch& batch)
{
    ILiveEvents& events = ILiveEvents::Get();
    events.InsertTempEvents(EventType::TeamTournament);
    if (!FastPropertiesHelper::Instance().IsInSocialTeam()) return;
    std::int64_t team = UserIdHelper::Instance().TeamId();
    ITeamTournamentEvent* event = events.TeamTournament();
    if (event && event->Status() == ITeamTournamentEvent::StatusFinished) {
        events.ProcessEligibleEvents(EventType::TeamTournament);
        // Fetched again, because processing may have replaced or removed the event that the old
        // pointer stood for.
        event = events.TeamTournament();
    }
    if (!event)
        batch.Add(TtGetStatusCommand(0, 0, team));
    else if (event->Status() < ITeamTournamentEvent::StatusJoined || event->Duration() <= 0)
        batch.Add(TtGetStatusCommand(event->EventId(), event->GroupId(), team));
}

void CommandManager::AddStarTournament(Batch& batch)
{
    ILiveEvents& events = ILiveEvents::Get();
    events.InsertTempEvents(EventType::StarTournament);
    IStarTournamentEvent* event = events.StarTournament();
    std::int64_t group = 0;
    // A claimed event is removed and `group` stays 0, so the request asks with (0, true), just as
    // without an event. An event still going on in group 5 asks with (5, false).
    if (event && event->Status() == IStarTournamentEvent::StatusClaimed) {
        events.ResetAndRemoveEvent(EventType::StarTournament, event->EventId());
        events.ProcessEligibleEvents(EventType::StarTournament);
    } else if (event) {
        group = event->GroupId();
    }
    batch.Add(StGetStatusCommand(group, group == 0));
}

void CommandManager::SendFocusInCommands()
{
    // The info request is in this batch, so the start commands that follow the ping needn't send
    // it again.
    Instance().isServerInfoCalledWithPing = true;
    Batch batch;
    batch.Add(GetInfoCommand());
    // The ping is left out only when the device is both hacked and restored.
    if (!LifeHackHelper::IsHacked() || !LifeHackHelper::IsRestored()) batch.Add(PingCommand());
    BackendCaller::Instance().Send(std::move(batch));
}

void CommandManager::SendLevelWinCommands()
{
    Instance().isLevelWinCommandsCalled = true;
    Batch batch;
    AddProgress(batch);
    if (CLSyncLevelCommand::ShouldPerformed()) batch.Add(CLSyncLevelCommand());
    BackendCaller::Instance().Send(std::move(batch));
}

}  // namespace game
