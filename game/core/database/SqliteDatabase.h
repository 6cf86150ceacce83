#pragma once
#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

#include "game/core/database/DataTable.h"

struct sqlite3;
struct sqlite3_stmt;

namespace game {

/// The connection to one database file. It opens with the first statement and again after `Close`. Statement texts come
/// from the code and stay prepared; values are bound to their `?`. Only the first statement of a text runs. When the
/// disk is full or can't be written, all goes on in memory, and `Close` stores it as soon as it can.
class SqliteDatabase {
public:
    /// When there is no file at the path, the one of this name in the data folder is copied; without that an empty one
    /// serves.
    SqliteDatabase(const std::string& name, std::string databasePath);
    ~SqliteDatabase();
    SqliteDatabase(const SqliteDatabase&) = delete;
    SqliteDatabase& operator=(const SqliteDatabase&) = delete;

    void Open();
    void Close() noexcept;
    bool IsConnectionOpen() const { return connection; }

    /// These throw `SqliteException`.
    void ExecuteUpdate(const std::string& sql, const Values& values = {});
    DataTable ExecuteQuery(const std::string& sql, const Values& values = {});
    /// The id of the row that was inserted last.
    int LastId() const;

private:
    sqlite3_stmt* Prepare(const std::string& sql, const Values& values);
    /// Gives SQLite's extended result.
    int Update(const std::string& sql, const Values& values);
    void GoOnInMemory();
    bool StoreMemory() const;
    void Disconnect();

    std::string path, templatePath;
    sqlite3* connection = nullptr;
    bool inMemory = false;
    std::unordered_map<std::string, sqlite3_stmt*> prepared;
    /// The updates since the current transaction began: memory gets them again.
    std::vector<std::pair<std::string, Values>> transaction;
};

}  // namespace game
