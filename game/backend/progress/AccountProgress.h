#pragma once
#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/core/stores/Stored.h"

namespace game {

/// Sees to it that nothing is lost when the account changes. The one that is left has told the server all. The one that
/// comes plays with a new player's things until a full sync has brought its own, and keeps what it gets meanwhile.
class AccountProgress {
public:
    /// Before the account is left. True when the server has all that it has here.
    static RoutineFor<bool> Save();

    /// In the transaction that changes the account. The caller sends the first full sync.
    static void Await();
    static bool IsAwaited() { return isAwaited; }
    /// It has come, or the account is new and has none.
    static void StopAwaiting() { isAwaited = false; }
    /// With growing waits, for as long as it is awaited. Also when the game starts.
    static void KeepAsking();

private:
    static Routine AskAgain();

    static inline Stored<bool> isAwaited{"IsProgressAwaited", false, ClearedBy::AccountChange};
    static inline PerStart<Run> asking;
};

}  // namespace game
