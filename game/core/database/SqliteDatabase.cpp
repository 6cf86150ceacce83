/*
 * Runs statements on the file, and on a copy in memory while the file gives trouble. `Run` opens
 * what is needed, and when the file fails it moves to memory and repeats the statement there.
 * `ExecuteUpdate` collects the updates of the current transaction; in memory a finished
 * transaction joins the queue `missed`. `ReturnToFile` plays that queue into the file in order and
 * then drops the memory. While `inMemory` is true, `connection` is never null.
 */
#include "game/core/database/SqliteDatabase.h"

#include <sqlite3.h>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/database/SqliteException.h"
#include "game/core/database/file/Salvage.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

/// Milliseconds that the game stands still for another process: while somebody plays, and at the start and the end.
constexpr int PatienceInPlay = 30, Patience = 5000;
constexpr double BetweenTries = 5;  // seconds

bool IsTroubleWithTheFile(const SqliteException& e)
{
    // The low byte is the basic code: 778, a failed write, gives 10, which is `SQLITE_IOERR`.
    switch (e.ErrorCode() & 0xff) {
        case SQLITE_FULL:
        case SQLITE_IOERR:
        case SQLITE_READONLY:
        case SQLITE_CANTOPEN:
        case SQLITE_BUSY:
        case SQLITE_PROTOCOL:
        case SQLITE_PERM:
            return true;
        default:
            return IsDamage(e.ErrorCode());
    }
}

}  // namespace

SqliteDatabase::SqliteDatabase(const std::string& name, const std::string& path)
    : file(path), original(Files::DataFolder() + "/" + name)
{
    if (!file.Exists() && !original.Exists())
        LogManager::Error(
            LogTags::DownloadManager,
            "ERROR: the file DB named {0} doesn't exist in the StreamingAssets Folder, please copy it there.", name);
    BeginFile();
}

bool SqliteDatabase::BeginFile()
{
    return file.Begin(Files::Read(original.Path()).value_or(""));
}

void SqliteDatabase::Open()
{
    // Not inside a transaction: its updates so far exist only in memory and are not in `missed`
    // yet.
    if (inMemory && !connection->IsInTransaction() && Clock::RealTime() > nextTry) ReturnToFile(0);
    if (connection) return;
    // The first call waits up to five seconds for a lock, later ones 30 milliseconds, even after a
    // `Close`.
    connection = file.Open(std::exchange(wasOpen, true) ? PatienceInPlay : Patience);
    if (connection)
        sqlite3_busy_timeout(connection->Handle(), PatienceInPlay);
    else
        GoOnInMemory();
}

void SqliteDatabase::CatchUp()
{
    if (inMemory) Open();
}

void SqliteDatabase::GoOnInMemory()
{
    auto memory = std::make_unique<SqliteConnection>();
    if (connection) {
        // The copy has to hold committed rows alone, since the loop at the end runs the open
        // transaction again from its `begin`.
        sqlite3_exec(connection->Handle(), "rollback", nullptr, nullptr, nullptr);  // an error when none has begun
        knowsFile = Copy(connection->Handle(), memory->Handle());
    } else {
        knowsFile = file.Read(*memory);
        if (!file.Exists()) original.Read(*memory);
    }
    LogManager::Fault(LogTags::DatabaseManager,
                      knowsFile || !file.Exists()
                          ? "The saved game can't be written now. What happens is kept in memory until it can."
                          : "The saved game can't be read. It stays as it is, and this one is not stored.");
    connection = std::move(memory);
    inMemory = true;
    behindSince = Clock::RealTime();
    nextTry = behindSince + BetweenTries;
    for (const auto& [sql, values] : transaction)
        connection->Run(sql, values);
}

void SqliteDatabase::ReturnToFile(int patience)
{
    // Set before anything can fail, so that `Open` waits five seconds after an early return too.
    nextTry = Clock::RealTime() + BetweenTries;
    if (mayReturn && !mayReturn()) return;
    mayReturn = nullptr;
    if (!knowsFile && !BeginFile()) return;
    knowsFile = true;
    auto reopened = file.Open(patience);
    if (!reopened) return;
    // A transaction leaves the queue only after its statements have been gone through. With three
    // waiting and trouble with the file in the second, the first is stored and the other two stay
    // for the next try.
    for (; !missed.empty(); missed.pop_front())
        for (const auto& [sql, values] : missed.front()) {
            try {
                reopened->Run(sql, values);
            } catch (const SqliteException& e) {
                // Leaving closes `reopened`, which undoes the half-run transaction. A statement
                // that fails for another reason is passed over, or it would block the queue for
                // good.
                if (IsTroubleWithTheFile(e)) return;
            }
        }
    sqlite3_busy_timeout(reopened->Handle(), PatienceInPlay);
    connection = std::move(reopened);
    inMemory = false;
}

double SqliteDatabase::SecondsBehind() const
{
    return inMemory ? Clock::RealTime() - behindSince : 0;
}

bool SqliteDatabase::KnowsFile()
{
    Open();
    return knowsFile;
}

bool SqliteDatabase::CanBeWritten()
{
    if (inMemory) ReturnToFile(PatienceInPlay);
    Run("pragma user_version=0", {});  // writes a page and changes nothing
    return !inMemory;
}

void SqliteDatabase::HoldBackUntil(std::function<bool()> isReady)
{
    Open();
    if (!inMemory) GoOnInMemory();
    mayReturn = std::move(isReady);
}

bool SqliteDatabase::Close() noexcept
{
    if (inMemory) engine::Guarded("storing the game", [this] { ReturnToFile(Patience); });
    if (inMemory) return false;
    if (!connection) return true;
    engine::Guarded("keeping a spare", [this] { file.KeepSpare(*connection); });
    connection.reset();
    return true;
}

DataTable SqliteDatabase::Run(const std::string& sql, const Values& values)
{
    Open();
    try {
        return connection->Run(sql, values);
    } catch (const SqliteException& e) {
        // From memory there is nowhere left to go, and a wrong statement would fail there as well.
        if (inMemory || !IsTroubleWithTheFile(e)) throw;
    }
    GoOnInMemory();
    return connection->Run(sql, values);
}

void SqliteDatabase::ExecuteUpdate(const std::string& sql, const Values& values)
{
    Run(sql, values);
    // Noted only after it has run: otherwise `GoOnInMemory` would run it once and `Run` again.
    transaction.emplace_back(sql, values);
    if (connection->IsInTransaction()) return;
    if (inMemory) missed.push_back(std::move(transaction));
    transaction.clear();
}

DataTable SqliteDatabase::ExecuteQuery(const std::string& sql, const Values& values)
{
    return Run(sql, values);
}

}  // namespace game
