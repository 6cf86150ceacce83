/*
 * Runs SQL texts on one SQLite connection and gives the whole result back as a table. `Run` gets a
 * statement from `Prepare`, which keeps it by its text, then binds the values, steps through the
 * rows and turns failures into exceptions. The statements belong to `prepared`; a run only borrows
 * them and leaves them reset.
 */
#include "game/core/database/file/SqliteConnection.h"

#include <sqlite3.h>

#include "game/core/database/SqliteException.h"

namespace game {

namespace {

/// Makes a statement ready for its next use, whatever happens.
struct Resetter {
    // Serves as the deleter of a `unique_ptr` but frees nothing, so a cached statement is also
    // reset when a run throws.
    void operator()(sqlite3_stmt* statement) const
    {
        sqlite3_reset(statement);
        // A reset keeps the bindings, which would go on pointing to the caller's values after the
        // call.
        sqlite3_clear_bindings(statement);
    }
};

/// The values must outlive the use of the statement.
void Bind(sqlite3_stmt* statement, int index, const Value& value)
{
    // A value of no kind listed here binds nothing, and the parameter stays NULL.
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
            // The length is asked for after the text, since fetching the text may convert it.
            // Passing it keeps zero bytes inside the text.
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

}  // namespace

void SqliteDeleter::operator()(sqlite3* connection) const
{
    // SQLite refuses to close while statements are left. `prepared` is declared after `handle` and
    // so is destroyed first.
    sqlite3_close(connection);
}

void SqliteDeleter::operator()(sqlite3_stmt* statement) const
{
    sqlite3_finalize(statement);
}

SqliteConnection::SqliteConnection()
{
    sqlite3* memory = nullptr;
    int result = sqlite3_open(":memory:", &memory);
    // Owned before the check, so a handle from a failed opening is closed when this throws.
    handle.reset(memory);
    if (result != SQLITE_OK) throw SqliteException(result, "Could not open a database in memory");
}

sqlite3_stmt* SqliteConnection::Prepare(const std::string& sql)
{
    auto found = prepared.find(sql);
    if (found != prepared.end()) return found->second.get();
    sqlite3_stmt* statement = nullptr;
    int result =
        sqlite3_prepare_v3(Handle(), sql.data(), int(sql.size()), SQLITE_PREPARE_PERSISTENT, &statement, nullptr);
    // A text that fails isn't kept, so its next use prepares it again.
    if (result != SQLITE_OK) throw SqliteException(result, sqlite3_errmsg(Handle()) + (" FullQuery=|" + sql + "|"));
    prepared.emplace(sql, statement);
    return statement;
}

DataTable SqliteConnection::Run(const std::string& sql, const Values& values)
{
    std::unique_ptr<sqlite3_stmt, Resetter> statement(Prepare(sql));
    // SQLite counts parameters from 1.
    for (std::size_t i = 0; i < values.size(); ++i)
        Bind(statement.get(), int(i) + 1, values[i]);

    DataTable table;
    int result = sqlite3_step(statement.get());
    // Read after the first step, which may prepare the statement anew if the tables have changed.
    // A result without rows still gets its column names.
    for (int i = 0; i < sqlite3_column_count(statement.get()); ++i)
        table.Columns.emplace_back(sqlite3_column_name(statement.get(), i));
    for (; result == SQLITE_ROW; result = sqlite3_step(statement.get())) {
        DataRow& row = table.Rows.emplace_back();
        for (int i = 0; i < int(table.Columns.size()); ++i)
            row.Set(table.Columns[i], ReadCell(statement.get(), i));
    }
    if (result != SQLITE_DONE) {
        // Fetched before the reset on the way out. The low byte is the general error: 1555 gives
        // 19, a broken constraint.
        int code = sqlite3_extended_errcode(Handle());
        throw SqliteException(code, "Could not execute SQL statement.(" + std::to_string(code & 0xff) +
                                        ") ErrorCode:" + std::to_string(code));
    }
    return table;
}

int SqliteConnection::LastId() const
{
    return int(sqlite3_last_insert_rowid(Handle()));
}

bool SqliteConnection::IsInTransaction() const
{
    // SQLite turns autocommit off from BEGIN until the commit or rollback.
    return !sqlite3_get_autocommit(Handle());
}

}  // namespace game
