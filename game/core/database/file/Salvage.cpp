/*
 * Copies a database into another, as a whole when it is sound and row by row when it is not.
 * `Copy` tries the pages first; when that fails, or when there is a spare, `CopyTables` goes
 * through the first source and then the spare, and `isWhole` tells it what needs no second source.
 * `RowCopier` reads a table in the order of its ids and searches for the next readable one when it
 * meets damage. A true result of `Copy` means that something was found, not that nothing is
 * missing.
 */
#include "game/core/database/file/Salvage.h"

#include <sqlite3.h>

#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "game/core/database/file/SqliteConnection.h"

namespace game {

namespace {

SqliteStatement Prepare(sqlite3* database, const std::string& sql)
{
    sqlite3_stmt* statement = nullptr;
    sqlite3_prepare_v2(database, sql.c_str(), -1, &statement, nullptr);
    return SqliteStatement(statement);
}

bool Execute(sqlite3* database, const std::string& sql)
{
    return sqlite3_exec(database, sql.c_str(), nullptr, nullptr, nullptr) == SQLITE_OK;
}

/// A database of a newer format may say that it must not be written. That is true for its file, not for a copy.
void AllowWriting(sqlite3* memory)
{
    constexpr sqlite3_int64 WriteVersion = 18, ReadVersion = 19;
    if (Execute(memory, "begin immediate; rollback")) return;
    sqlite3_int64 size = 0;
    unsigned char* bytes = sqlite3_serialize(memory, "main", &size, 0);
    if (!bytes) return;
    bytes[WriteVersion] = bytes[ReadVersion] = 1;
    // SQLite takes over `bytes` and frees them, and may enlarge them as the database grows.
    sqlite3_deserialize(memory, "main", bytes, size, size,
                        SQLITE_DESERIALIZE_FREEONCLOSE | SQLITE_DESERIALIZE_RESIZEABLE);
}

bool CopyPages(sqlite3* from, sqlite3* to)
{
    sqlite3_backup* copy = sqlite3_backup_init(to, "main", from, "main");
    if (!copy) return false;
    sqlite3_backup_step(copy, -1);
    if (sqlite3_backup_finish(copy) != SQLITE_OK) return false;
    AllowWriting(to);
    return true;
}

/// Copies the rows of one table by their ids, and goes on behind each damaged page.
class RowCopier {
public:
    // `not indexed` keeps damaged indexes out of the reading; the search by id still works, since
    // it goes through the table itself.
    RowCopier(sqlite3* from, sqlite3* to, const std::string& table)
        : read(Prepare(from, "select rowid, * from `" + table + "` not indexed where rowid>=? order by rowid"))
    {
        // Column 0 is the id that was put in front, so a table of three columns reads as four and
        // gets `?,?,?`.
        std::string marks;
        for (int i = 1; i < sqlite3_column_count(read.get()); ++i)
            marks += i == 1 ? "?" : ",?";
        write = Prepare(to, "insert or ignore into `" + table + "` values (" + marks + ")");
    }

    /// False when something is missing.
    bool CopyAll()
    {
        if (!read || !write) return false;
        bool whole = true;
        for (std::int64_t next = 0;;) {
            int result = Seek(next);
            for (; result == SQLITE_ROW; result = sqlite3_step(read.get())) {
                // Moves on before the next step can fail, so that `next` is then the id right
                // behind the last row that was read.
                next = sqlite3_column_int64(read.get(), 0) + 1;
                whole &= CopyRow();
            }
            if (result == SQLITE_DONE) return whole;
            whole = false;
            if (!SkipDamage(next)) return false;
        }
    }

private:
    int Seek(std::int64_t id)
    {
        sqlite3_reset(read.get());
        sqlite3_bind_int64(read.get(), 1, id);
        return sqlite3_step(read.get());
    }
    bool CanSeek(std::int64_t id)
    {
        int result = Seek(id);
        // Behind the last id nothing is found and nothing is damaged, which counts as readable.
        return result == SQLITE_ROW || result == SQLITE_DONE;
    }

    /// False when the table doesn't take it.
    bool CopyRow()
    {
        for (int i = 1; i < sqlite3_column_count(read.get()); ++i)
            sqlite3_bind_value(write.get(), i, sqlite3_column_value(read.get(), i));
        sqlite3_step(write.get());
        sqlite3_reset(write.get());
        return sqlite3_changes(sqlite3_db_handle(write.get())) > 0;
    }

    /// Moves `next`, which can't be read, to the first id behind it that can. False when there is none.
    bool SkipDamage(std::int64_t& next)
    {
        std::int64_t step = 1;
        while (!CanSeek(next + step))
            if ((step *= 2) > std::int64_t(1) << 40) return false;
        // Doubling has found a bad and a good id, and halving closes in. With 10 to 14 unreadable
        // and `next` at 10, it tries 11, 12, 14 and 18, then 16 and 15, and ends at 15.
        std::int64_t bad = next + step / 2, good = next + step;
        while (good - bad > 1) {
            std::int64_t middle = bad + (good - bad) / 2;
            (CanSeek(middle) ? good : bad) = middle;
        }
        next = good;
        return true;
    }

    SqliteStatement read, write;
};

/// Copies the tables and indexes that aren't there yet as a whole. Rows that are there stay.
void CopyTables(sqlite3* from, sqlite3* to, std::map<std::string, bool>& isWhole)
{
    Execute(from, "PRAGMA writable_schema=ON");  // one bad table doesn't hide the others
    // Tables come first because the rest builds on them, and triggers made after a source's rows
    // don't fire for those.
    for (bool isTable : {true, false}) {
        SqliteStatement schema = Prepare(from, std::string("select name, sql from sqlite_master where sql is not null "
                                                           "and name not like 'sqlite_%' and type") +
                                                   (isTable ? "='table'" : "<>'table'"));
        auto text = [&](int column) {
            auto* value = reinterpret_cast<const char*>(sqlite3_column_text(schema.get(), column));
            return std::string(value ? value : "");
        };
        while (schema && sqlite3_step(schema.get()) == SQLITE_ROW) {
            std::string name = text(0);
            // A name not seen yet starts as false here. A table with gaps is tried again with the
            // spare: creating it once more fails, and `insert or ignore` leaves out rows that
            // clash.
            if (isWhole[name]) continue;
            Execute(to, text(1));
            isWhole[name] = !isTable || RowCopier(from, to, name).CopyAll();
        }
    }
}

}  // namespace

bool IsDamage(int sqliteResult)
{
    int kind = sqliteResult & 0xff;
    return kind == SQLITE_NOTADB || kind == SQLITE_CORRUPT;
}

int Check(sqlite3* database)
{
    std::string answer;
    auto read = [](void* answer, int, char** values, char**) {
        *static_cast<std::string*>(answer) = values[0] ? values[0] : "";
        return 0;
    };
    int result = sqlite3_exec(database, "PRAGMA integrity_check(1)", read, &answer, nullptr);
    return result == SQLITE_OK && answer != "ok" ? SQLITE_CORRUPT : result;
}

bool Copy(sqlite3* from, sqlite3* to, sqlite3* spare)
{
    if (!spare && Check(from) == SQLITE_OK && CopyPages(from, to)) return true;
    std::map<std::string, bool> isWhole;
    Execute(to, "begin");
    for (sqlite3* source : {from, spare})
        if (source) CopyTables(source, to, isWhole);
    return Execute(to, "commit") && !isWhole.empty();
}

}  // namespace game
