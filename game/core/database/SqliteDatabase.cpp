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

/// Looks at every page: one that is damaged deep inside opens well, and fails whenever the game needs that part.
bool IsSound(sqlite3* connection)
{
    bool sound = false;
    auto read = [](void* sound, int, char** values, char**) {
        *static_cast<bool*>(sound) = values[0] && values[0] == std::string_view("ok");
        return 0;
    };
    int result = sqlite3_exec(connection, "PRAGMA quick_check(1)", read, &sound, nullptr);
    return result == SQLITE_OK ? sound : result != SQLITE_CORRUPT && result != SQLITE_NOTADB;
}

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

int Connect(const std::string& path, sqlite3*& connection)
{
    int result = sqlite3_open_v2(path.c_str(), &connection,
                                 SQLITE_OPEN_READWRITE | SQLITE_OPEN_CREATE | SQLITE_OPEN_NOMUTEX, nullptr);
    if (result == SQLITE_OK) {
        sqlite3_busy_timeout(connection, 2000);
        result =
            sqlite3_exec(connection, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL", nullptr, nullptr, nullptr);
    }
    if (result == SQLITE_OK && !IsSound(connection)) result = SQLITE_CORRUPT;
    if (result != SQLITE_OK) {
        sqlite3_close(connection);
        connection = nullptr;
    }
    return result;
}

bool IsDamage(int result)
{
    return result == SQLITE_NOTADB || result == SQLITE_CORRUPT;
}

bool IsTroubleWithTheDisk(int result)
{
    int kind = result & 0xff;
    return kind == SQLITE_FULL || kind == SQLITE_IOERR || kind == SQLITE_READONLY || kind == SQLITE_CANTOPEN;
}

/// Replaces what the second holds by what the first does, or leaves it alone.
bool CopyAll(sqlite3* from, sqlite3* to)
{
    sqlite3_backup* copy = sqlite3_backup_init(to, "main", from, "main");
    if (!copy) return false;
    sqlite3_backup_step(copy, -1);
    return sqlite3_backup_finish(copy) == SQLITE_OK;
}

/// Without writing anything beside the file.
bool CopyFile(const std::string& path, sqlite3* to)
{
    sqlite3* file = nullptr;
    bool copied = sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE, nullptr) == SQLITE_OK &&
                  sqlite3_exec(file, "PRAGMA locking_mode=EXCLUSIVE", nullptr, nullptr, nullptr) == SQLITE_OK &&
                  IsSound(file) && CopyAll(file, to);
    sqlite3_close(file);
    return copied;
}

}  // namespace

SqliteDatabase::SqliteDatabase(const std::string& name, std::string databasePath)
    : path(std::move(databasePath)), templatePath(Files::DataFolder() + "/" + name)
{
    if (Files::Exists(path)) return;
    std::string content;
    if (Files::Exists(templatePath))
        content = Files::Read(templatePath).value_or("");
    else
        LogManager::Error(
            LogTags::DownloadManager,
            "ERROR: the file DB named {0} doesn't exist in the StreamingAssets Folder, please copy it there.", name);
    Files::Write(path, content);
}

SqliteDatabase::~SqliteDatabase()
{
    Close();
    Disconnect();
}

void SqliteDatabase::Open()
{
    if (connection) return;
    int result = Connect(path, connection);
    if (IsDamage(result)) {
        // The player goes on with a new one, and support has the old.
        LogManager::Error(LogTags::DatabaseManager, "The database is damaged and starts anew.");
        Files::Move(path, path + ".damaged");
        Files::Delete(path + "-wal");
        Files::Delete(path + "-shm");
        result = Connect(path, connection);
    }
    if (IsDamage(result) || IsTroubleWithTheDisk(result))
        GoOnInMemory();
    else if (result != SQLITE_OK)
        throw SqliteException(result, "Could not open database file: " + path);
}

void SqliteDatabase::GoOnInMemory()
{
    LogManager::Error(LogTags::DatabaseManager, "The database can't be written and goes on in memory.");
    sqlite3* memory = nullptr;
    int result = sqlite3_open(":memory:", &memory);
    if (result != SQLITE_OK) throw SqliteException(result, "Could not open a database in memory");
    if (connection) {
        sqlite3_exec(connection, "rollback", nullptr, nullptr, nullptr);  // an error when none has begun
        CopyAll(connection, memory);
    } else if (!CopyFile(path, memory)) {
        CopyFile(templatePath, memory);
    }
    Disconnect();
    connection = memory;
    inMemory = true;
}

bool SqliteDatabase::StoreMemory() const
{
    sqlite3* file = nullptr;
    bool stored = Connect(path, file) == SQLITE_OK && CopyAll(connection, file);
    sqlite3_close(file);
    return stored;
}

void SqliteDatabase::Close() noexcept
{
    if (!inMemory || StoreMemory()) Disconnect();
}

void SqliteDatabase::Disconnect()
{
    for (auto& [sql, statement] : prepared)
        sqlite3_finalize(statement);
    prepared.clear();
    sqlite3_close(connection);
    connection = nullptr;
    inMemory = false;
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

int SqliteDatabase::Update(const std::string& sql, const Values& values)
{
    Statement statement(Prepare(sql, values));
    return sqlite3_step(statement.get()) == SQLITE_DONE ? SQLITE_OK : sqlite3_extended_errcode(connection);
}

void SqliteDatabase::ExecuteUpdate(const std::string& sql, const Values& values)
{
    Open();
    if (sqlite3_get_autocommit(connection)) transaction.clear();
    if (!inMemory) transaction.emplace_back(sql, values);
    int result = Update(sql, values);
    if (!inMemory && IsTroubleWithTheDisk(result)) {
        GoOnInMemory();
        for (auto& [earlier, itsValues] : std::exchange(transaction, {}))
            result = Update(earlier, itsValues);
    }
    if (result != SQLITE_OK)
        throw SqliteException(result, "Could not execute SQL statement.(" + std::to_string(result & 0xff) +
                                          ") ErrorCode:" + std::to_string(result));
}

DataTable SqliteDatabase::ExecuteQuery(const std::string& sql, const Values& values)
{
    DataTable table;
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
