/*
 * Nests through a shared depth: the outermost level is a real transaction, those inside are
 * savepoints, so they must end in reverse order.
 */
#include "game/core/database/Transaction.h"

#include "engine/core/Guarded.h"
#include "game/core/database/DatabaseManager.h"

namespace game {

Transaction::Transaction()
{
    DatabaseManager::Instance().ExecuteUpdate(depth == 0 ? "begin immediate" : "savepoint part");
    ++depth;
}

Transaction::~Transaction()
{
    if (!open) return;
    --depth;
    DatabaseManager& database = DatabaseManager::Instance();
    engine::Guarded("taking back what was stored", [&] {
        if (depth == 0) {
            database.ExecuteUpdate("rollback");
        } else {
            // `rollback to` keeps the savepoint itself, so it is released as well.
            database.ExecuteUpdate("rollback to part");
            database.ExecuteUpdate("release part");
        }
    });
}

void Transaction::Commit()
{
    DatabaseManager::Instance().ExecuteUpdate(depth == 1 ? "commit" : "release part");
    // Only after the statement: if that throws, the destructor still takes everything back.
    open = false;
    --depth;
}

}  // namespace game
