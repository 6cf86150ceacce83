#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "game/core/database/DataTable.h"

struct sqlite3;
struct sqlite3_stmt;

namespace game {

/// Closes or frees what SQLite has made.
struct SqliteDeleter {
    void operator()(sqlite3* connection) const;
    void operator()(sqlite3_stmt* statement) const;
};
using SqliteHandle = std::unique_ptr<sqlite3, SqliteDeleter>;
using SqliteStatement = std::unique_ptr<sqlite3_stmt, SqliteDeleter>;

/// An open database. Statement texts come from the code and stay prepared; values are bound to their `?`. Only the
/// first statement of a text runs.
class SqliteConnection {
public:
    /// A new one in memory.
    SqliteConnection();
    explicit SqliteConnection(SqliteHandle opened) : handle(std::move(opened)) {}

    /// Throws `SqliteException`.
    DataTable Run(const std::string& sql, const Values& values = {});
    /// The id of the row that was inserted last.
    int LastId() const;
    bool IsInTransaction() const;
    sqlite3* Handle() const { return handle.get(); }

private:
    sqlite3_stmt* Prepare(const std::string& sql);

    SqliteHandle handle;
    std::unordered_map<std::string, SqliteStatement> prepared;
};

}  // namespace game
