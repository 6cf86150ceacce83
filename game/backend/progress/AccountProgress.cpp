/*
 * Keeps progress from getting lost around a change of the account. Save settles with the server
 * before the old account is left; Await puts a new player's things in place and repeats the full
 * sync until the flag falls, which a successful SyncFullCommand sees to.
 */
#include "game/backend/progress/AccountProgress.h"

#include <algorithm>

#include "game/backend/calls/BackendCaller.h"
#include "game/backend/progress/Recovery.h"
#include "game/backend/progress/SyncFullCommand.h"
#include "game/core/logging/LogManager.h"
#include "game/core/player/InventoryHelper.h"

namespace game {

namespace {

// The waits double up to the limit: 2, 4, 8, 16, 32, then 60 again and again.
constexpr double FirstWait = 2, LongestWait = 60;  // seconds

/// Not sent when another full sync has been quicker.
struct FetchProgressCommand : SyncFullCommand {
    bool IsValid() const override { return AccountProgress::IsAwaited(); }
};

}  // namespace

RoutineFor<bool> AccountProgress::Save()
{
    // Only then can the server be told what has come meanwhile.
    if (IsAwaited()) co_await AskServer(FetchProgressCommand());
    // Still awaited: the fetch has failed, and what was gained here can't be told yet.
    if (IsAwaited()) co_return false;
    if (!SyncFullCommand::IsItReallyNeeded()) co_return true;
    LogManager::Debug(LogTags::FacebookHelper, "Full sync is needed!");
    const FullSync sync = co_await AskServer(SyncFullCommand());
    co_return sync.Succeeded;
}

void AccountProgress::Await()
{
    // Comes before KeepAsking, which starts nothing without it.
    isAwaited = true;
    InventoryHelper::Instance().SetInitialValues();
    KeepAsking();
}

void AccountProgress::KeepAsking()
{
    // The old run ends first, so that two never ask side by side.
    asking.Stop();
    if (IsAwaited()) asking = RoutineRunner::Instance().Start(AskAgain(), nullptr);
}

Routine AccountProgress::AskAgain()
{
    for (double wait = FirstWait; IsAwaited(); wait = std::min(2 * wait, LongestWait)) {
        co_await RealSeconds{wait};
        const FullSync sync = co_await AskServer(FetchProgressCommand());
        if (sync.Succeeded) Recovery::ReloadMapIfNeeded(sync);
    }
}

}  // namespace game
