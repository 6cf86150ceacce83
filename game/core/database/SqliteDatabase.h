#pragma once
#include <deque>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "game/core/database/file/SaveFile.h"

namespace game {

/// The player's database in one file, which opens with the first statement and again after `Close`. While the file
/// can't be written (a full disk, a folder without rights, another process that holds it) all goes on in memory, from
/// what can be read of it, and the file gets what it has missed as soon as it can. What was started without knowing the
/// file's content never gets into it.
class SqliteDatabase {
public:
    /// When there is no file at the path, the one of this name in the data folder is copied; without that an empty one
    /// serves.
    SqliteDatabase(const std::string& name, const std::string& path);
    ~SqliteDatabase() { Close(); }
    SqliteDatabase(const SqliteDatabase&) = delete;
    SqliteDatabase& operator=(const SqliteDatabase&) = delete;

    /// False when something is not in the file yet.
    bool Close() noexcept;
    /// Gives the file what it has missed, if it can be written by now. For each frame: who rests executes nothing.
    void CatchUp();
    bool IsConnectionOpen() const { return connection != nullptr; }
    /// For how long the file has missed what happens.
    double SecondsBehind() const;
    /// False when the game has begun without the file's latest state.
    bool KnowsFile();
    /// Tries it. Not inside a transaction.
    bool CanBeWritten();
    /// The file gets nothing more, not even the current transaction, until this has said yes.
    void HoldBackUntil(std::function<bool()> isReady);

    /// These throw `SqliteException` when the statement is wrong, not for any trouble with the file.
    void ExecuteUpdate(const std::string& sql, const Values& values = {});
    DataTable ExecuteQuery(const std::string& sql, const Values& values = {});
    /// The id of the row that was inserted last.
    int LastId() const { return connection ? connection->LastId() : 0; }

private:
    using Changes = std::vector<std::pair<std::string, Values>>;

    /// True when there was no file.
    bool BeginFile();
    void Open();
    DataTable Run(const std::string& sql, const Values& values);
    void GoOnInMemory();
    void ReturnToFile(int patience);

    SaveFile file, original;
    std::unique_ptr<SqliteConnection> connection;
    /// The updates since the current transaction began.
    Changes transaction;

    bool inMemory = false, wasOpen = false;
    bool knowsFile = true;
    /// Whole transactions that the file has missed.
    std::deque<Changes> missed;
    std::function<bool()> mayReturn;
    // Real time.
    double behindSince = 0, nextTry = 0;
};

}  // namespace game
