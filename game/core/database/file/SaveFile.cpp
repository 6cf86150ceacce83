/*
 * Keeps the player's SQLite database usable by falling back step by step: first the file opened
 * through SQLite, then its raw bytes, then the spare copy. `Open` turns on the write-ahead log,
 * checks the pages and, on damage, runs `Repair` once before a second try. `Read` takes the same
 * sources but only copies them into another database. `KeepSpare` makes the image that `Begin`,
 * `Read` and `Repair` later draw on.
 */
#include "game/core/database/file/SaveFile.h"

#include <sqlite3.h>

#include <chrono>
#include <thread>
#include <utility>

#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/database/file/Salvage.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

constexpr const char* Log = "-wal";
constexpr const char* LogIndex = "-shm";
constexpr const char* Spare = ".spare";
constexpr std::size_t HeaderSize = 100;

/// Null when there is no such file.
SqliteHandle OpenAsItIs(const std::string& path)
{
    sqlite3* file = nullptr;
    int result = sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    // SQLite may give a handle even when opening fails, so it is owned before the result is looked
    // at. Without the create flag a missing file is an error, not a new database.
    SqliteHandle handle(file);
    return result == SQLITE_OK ? std::move(handle) : nullptr;
}

int Execute(sqlite3* database, const char* sql)
{
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
}

/// SQLite doesn't wait for others by itself while it changes the kind of journal.
int UseLog(sqlite3* database, int patience)
{
    const auto end = std::chrono::steady_clock::now() + std::chrono::milliseconds(patience);
    while (true) {
        int result = Execute(database, "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL");
        // The low byte is the plain result: 261 and 517 are both kinds of busy, and both give 5.
        // The time is looked at after the try, so one is made even with no patience.
        if ((result & 0xff) != SQLITE_BUSY || std::chrono::steady_clock::now() >= end) return result;
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
    }
}

bool CanBeRead(sqlite3* database)
{
    // Opening alone reads nothing; this query is the first to need the header and the list of
    // tables.
    return Execute(database, "select count(*) from sqlite_master") == SQLITE_OK;
}

std::string ContentOf(sqlite3* database)
{
    sqlite3_int64 size = 0;
    unsigned char* bytes = sqlite3_serialize(database, "main", &size, 0);
    // The bytes are null when SQLite can't make the image; the length 0 then gives an empty
    // string.
    std::string content(reinterpret_cast<char*>(bytes), bytes ? std::size_t(size) : 0);
    sqlite3_free(bytes);
    return content;
}

/// Reads a file's content, which has to outlive the use of it. Gives no tables when it is none of a database.
void Show(std::string& content, SqliteConnection& in)
{
    if (content.size() < HeaderSize) return;
    content[18] = content[19] = 1;  // there is no log beside it
    auto size = sqlite3_int64(content.size());
    // SQLite works in the string's own buffer and doesn't free it, so the string must not be
    // resized or destroyed while `in` is used.
    sqlite3_deserialize(in.Handle(), "main", reinterpret_cast<unsigned char*>(content.data()), size, size,
                        SQLITE_DESERIALIZE_READONLY);
}

}  // namespace

bool SaveFile::Exists() const
{
    return Files::Exists(path);
}

bool SaveFile::Begin(const std::string& content) const
{
    if (Exists()) return false;
    // A log left by the missing file would otherwise be applied to the new one.
    DeleteLog();
    if (Files::Size(path + Spare) <= 0) return Files::Write(path, content);
    LogManager::Fault(LogTags::DatabaseManager, "The saved game is missing. Its spare copy takes its place.");
    Files::Copy(path + Spare, path);
    return false;
}

std::unique_ptr<SqliteConnection> SaveFile::Open(int patience) const
{
    // SQLite takes an empty file for a valid new database, so the check below would find no
    // damage.
    if (Files::Size(path) == 0 && Files::Exists(path + Spare)) Repair();  // cut off: it was never left empty
    for (bool repaired : {false, true}) {
        SqliteHandle file = OpenAsItIs(path);
        if (!file) return nullptr;
        sqlite3_busy_timeout(file.get(), patience);
        int result = UseLog(file.get(), patience);
        if (result == SQLITE_OK) result = Check(file.get());
        if (result == SQLITE_OK) return std::make_unique<SqliteConnection>(std::move(file));
        // Closed before `Repair` copies and rewrites the file.
        file.reset();
        // Other failures, such as a busy file, leave the file untouched.
        if (!IsDamage(result) || repaired) return nullptr;
        Repair();
    }
    return nullptr;
}

bool SaveFile::Read(SqliteConnection& to) const
{
    // Without an index of the log when there can't be one, and without the log in a folder that can't be written.
    for (const char* mode : {"NORMAL", "EXCLUSIVE"}) {
        SqliteHandle file = OpenAsItIs(path);
        if (!file) break;
        Execute(file.get(), (std::string("PRAGMA locking_mode=") + mode).c_str());
        if (CanBeRead(file.get())) return Copy(file.get(), to.Handle());
    }
    for (const std::string& source : {path, path + Spare}) {
        std::string content = Files::Read(source).value_or("");
        if (content.empty()) continue;
        // Declared after `content`, so it is closed before the bytes it reads are freed.
        SqliteConnection shown;
        Show(content, shown);
        // `to` can be filled and the answer still be false: the spare may be older, and a log that
        // isn't empty may hold changes the raw file lacks.
        if (Copy(shown.Handle(), to.Handle())) return source == path && Files::Size(path + Log) <= 0;
    }
    return false;
}

void SaveFile::DeleteLog() const
{
    Files::Delete(path + Log);
    Files::Delete(path + LogIndex);
}

void SaveFile::Repair() const
{
    LogManager::Fault(LogTags::DatabaseManager, "The saved game is damaged. What can be read of it is kept.");
    Files::Copy(path, path + ".damaged");
    std::string spareContent = Files::Read(path + Spare).value_or("");
    // The file's own first page is newer than the spare's, so it is replaced only when the tables
    // can't be listed.
    if (SqliteHandle file = OpenAsItIs(path); !file || !CanBeRead(file.get())) RestoreFirstPage(spareContent);
    SqliteConnection spare, sound;
    // Comes after the first page is restored, because it changes header bytes in `spareContent`.
    Show(spareContent, spare);
    Copy(OpenAsItIs(path).get(), sound.Handle(), spare.Handle());
    // Closing the file has brought its log in.
    DeleteLog();
    Files::Write(path, ContentOf(sound.Handle()));
}

void SaveFile::RestoreFirstPage(const std::string& spare) const
{
    std::string content = Files::Read(path).value_or("");
    if (spare.size() < HeaderSize) return;
    // The page size is stored high byte first: 0x10 and 0x00 give 4096. The casts keep bytes from
    // 0x80 up from turning negative. A size of 65536 is stored as 1, so the next line leaves such
    // a file alone.
    std::size_t size = std::uint8_t(spare[16]) << 8 | std::uint8_t(spare[17]);
    if (size < HeaderSize || size > spare.size() || size > content.size()) return;
    content.replace(0, size, spare, 0, size);
    // SQLite trusts the page count in the header only while two counters there agree. Making them
    // differ has it use the file's real length.
    content[95] = char(content[95] + 1);  // the number of pages beside it is no longer true
    Files::Write(path, content);
}

void SaveFile::KeepSpare(const SqliteConnection& opened) const
{
    // A damaged database must not replace a good spare.
    if (Check(opened.Handle()) != SQLITE_OK) return;
    std::string content = ContentOf(opened.Handle());
    if (Files::Read(path + Spare) != content) Files::Write(path + Spare, content);
}

}  // namespace game
