#include "game/core/database/SqliteDatabase.h"

#include <sqlite3.h>

#include <memory>

#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/database/SqliteException.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

/// Makes a statement ready for its next use, whatever happens.
struct Resetter {
    void operator()(sqlite3_stmt* statement) const
    {
        sqlite3_reset(statement);
        sqlite3_clear_bindings(statement);
    }
};
using Statement = std::unique_ptr<sqlite3_stmt, Resetter>;

/// The values must outlive the use of the statement.
void Bind(sqlite3_stmt* statement, int index, const Value& value)
{
    if (auto* number = std::get_if<std::int64_t>(&value))
        sqlite3_bind_int64(statement, index, *number);
    else if (auto* fraction = std::get_if<double>(&value))
        sqlite3_bind_double(statement, index, *fraction);
    else if (auto* text = std::get_if<std::string>(&value))
        sqlite3_bind_text(statement, index, text->data(), int(text->size()), SQLITE_STATIC);
    else if (auto* blob = std::get_if<Blob>(&value))
        sqlite3_bind_blob(statement, index, blob->data(), int(blob->size()), SQLITE_STATIC);
}

Value ReadCell(sqlite3_stmt* statement, int column)
{
    switch (sqlite3_column_type(statement, column)) {
        case SQLITE_INTEGER:
            return std::int64_t(sqlite3_column_int64(statement, column));
        case SQLITE_FLOAT:
            return sqlite3_column_double(statement, column);
        case SQLITE_TEXT: {
            auto* text = reinterpret_cast<const char*>(sqlite3_column_text(statement, column));
            return std::string(text, sqlite3_column_bytes(statement, column));
        }
        case SQLITE_BLOB: {
            auto* bytes = static_cast<const std::uint8_t*>(sqlite3_column_blob(statement, column));
            return Blob(bytes, bytes + sqlite3_column_bytes(statement, column));
        }
        default:
            return {};
    }
}

/// The first start's database, or an empty one.
bool Provide(const std::string& name, const std::string& path)
{
    if (Files::Exists(path)) return true;
    std::string source = Files::DataFolder() + "/" + name;
    if (Files::Exists(source)) {
        auto content = Files::Read(source);
        return content && Files::Write(path, *content);
    }
    LogManager::Error(LogTags::DownloadManager,
                      "ERROR: the file DB named {0} doesn't exist in the StreamingAssets Folder, please copy it there.",
                      name);
    return Files::Write(path, "");
}

}  // namespace

SqliteDatabase::SqliteDatabase(const std::string& name, std::string databasePath)
    : path(std::move(databasePath)), usable(Provide(name, path))
{
}

void SqliteDatabase::Open()
{
    if (connection) return;
    int result = Connect();
    if (result == SQLITE_NOTADB || result == SQLITE_CORRUPT) {
        // Nothing in it can be read, now or ever: the player goes on with a new one, and support has the old.
        LogManager::Error(LogTags::DatabaseManager, "The database is damaged and starts anew.");
        Files::Move(path, path + ".damaged");
        Files::Delete(path + "-wal");
        Files::Delete(path + "-shm");
        result = Connect();
    }
    if (result != SQLITE_OK) throw SqliteException(result, "Could not open database file: " + path);
}

int SqliteDatabase::Connect()
{
    int result = sqlite3_open_v2(path.c_str(), &connection,
                                 SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
    if (result == SQLITE_OK) {
        sqlite3_busy_timeout(connection, 2000);
        result =
            sqlite3_exec(connection, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL", nullptr, nullptr, nullptr);
    }
    if (result != SQLITE_OK) Close();
    return result;
}

void SqliteDatabase::Close() noexcept
{
    for (auto& [sql, statement] : prepared)
        sqlite3_finalize(statement);
    prepared.clear();
    sqlite3_close(connection);
    connection = nullptr;
}

sqlite3_stmt* SqliteDatabase::Prepare(const std::string& sql, const Values& values)
{
    Open();
    auto& statement = prepared[sql];
    if (!statement) {
        int result =
            sqlite3_prepare_v3(connection, sql.data(), int(sql.size()), SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
        if (result != SQLITE_OK) {
            prepared.erase(sql);
            throw SqliteException(result, sqlite3_errmsg(connection) + (" FullQuery=|" + sql + "|"));
        }
    }
    for (std::size_t i = 0; i < values.size(); ++i)
        Bind(statement, int(i) + 1, values[i]);
    return statement;
}

void SqliteDatabase::ExecuteUpdate(const std::string& sql, const Values& values)
{
    if (!usable) {
        LogManager::Error(LogTags::DownloadManager, "ERROR: Can't execute the query, verify DB origin file");
        return;
    }
    Statement statement(Prepare(sql, values));
    int result = sqlite3_step(statement.get());
    if (result == SQLITE_DONE) return;
    int code = sqlite3_extended_errcode(connection);
    throw SqliteException(
        code, "Could not execute SQL statement.(" + std::to_string(result) + ") ErrorCode:" + std::to_string(code));
}

DataTable SqliteDatabase::ExecuteQuery(const std::string& sql, const Values& values)
{
    DataTable table;
    if (!usable) return table;
    Statement statement(Prepare(sql, values));
    int result = sqlite3_step(statement.get());
    for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
        table.Columns.emplace_back(sqlite3_column_name(statement.get(), i));
    for (; result == SQLITE_ROW; result = sqlite3_step(statement.get())) {
        DataRow& row = table.Rows.emplace_back();
        for (int i = 0; i < int(table.Columns.size()); ++i)
            row.Set(table.Columns[i], ReadCell(statement.get(), i));
    }
    if (result != SQLITE_DONE) throw SqliteException(result, "Could not finalize SQL statement.");
    return table;
}

int SqliteDatabase::LastId() const
{
    return connection ? int(sqlite3_last_insert_rowid(connection)) : 0;
}

}  // namespace game
