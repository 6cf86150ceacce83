/*
 * Opens the saved game for writing, or reads what it can of it when it can't be written. Opening
 * checks the whole file; damage leads to one repair and a second try. The repair salvages the rows
 * into a new database in memory and writes that over the file. Each sound opening also keeps a
 * copy of the first page, which the repair puts back when the list of tables can't be read.
 */
#include "game/core/database/SaveFile.h"

#include <sqlite3.h>

#include <utility>

#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/database/Salvage.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

constexpr const char* Log = "-wal";
constexpr const char* LogIndex = "-shm";
constexpr const char* FirstPage = "-first";
constexpr std::size_t HeaderSize = 100;

/// Null when there is no such file.
SqliteHandle OpenAsItIs(const std::string& path)
{
    sqlite3* file = nullptr;
    int result = sqlite3_open_v2(path.c_str(), &file, SQLITE_OPEN_READWRITE | SQLITE_OPEN_NOMUTEX, nullptr);
    // SQLite may give a handle even when opening fails, so it gets its owner before the result is
    // looked at.
    SqliteHandle handle(file);
    return result == SQLITE_OK ? std::move(handle) : nullptr;
}

int Execute(sqlite3* database, const char* sql)
{
    return sqlite3_exec(database, sql, nullptr, nullptr, nullptr);
}

bool CanBeRead(sqlite3* database)
{
    return Execute(database, "select count(*) from sqlite_master") == SQLITE_OK;
}

std::string ContentOf(sqlite3* database)
{
    sqlite3_int64 size = 0;
    unsigned char* bytes = sqlite3_serialize(database, "main", &size, 0);
    std::string content(reinterpret_cast<char*>(bytes), bytes ? std::size_t(size) : 0);
    sqlite3_free(bytes);
    return content;
}

std::size_t PageSize(const std::string& content)
{
    if (content.size() < HeaderSize) return 0;
    // Two bytes, the high one first: 16 and 0 give 4096. 65536 doesn't fit into them and is stored
    // as 1.
    std::size_t size = std::uint8_t(content[16]) << 8 | std::uint8_t(content[17]);
    return size == 1 ? 65536 : size;
}

}  // namespace

bool SaveFile::Exists() const
{
    return Files::Exists(path);
}

std::unique_ptr<SqliteConnection> SaveFile::Open(int patience) const
{
    for (bool repaired : {false, true}) {
        SqliteHandle file = OpenAsItIs(path);
        if (!file) return nullptr;
        sqlite3_busy_timeout(file.get(), patience);
        int result = Execute(file.get(), "PRAGMA journal_mode=WAL; PRAGMA synchronous=NORMAL");
        if (result == SQLITE_OK) result = Check(file.get());
        if (result == SQLITE_OK) {
            KeepFirstPage(file.get());
            return std::make_unique<SqliteConnection>(std::move(file));
        }
        // The repair deletes the log and rewrites the file, so this connection has to be gone
        // first.
        file.reset();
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
        if (!file) return false;
        Execute(file.get(), (std::string("PRAGMA locking_mode=") + mode).c_str());
        if (CanBeRead(file.get())) return Copy(file.get(), to.Handle());
    }
    std::string content = Files::Read(path).value_or("");
    if (content.size() < HeaderSize) return false;
    content[18] = content[19] = 1;  // tells SQLite to look for no log
    SqliteConnection bytes;
    // SQLite works on `content` itself here and doesn't free it, so it has to outlive `bytes`.
    sqlite3_deserialize(bytes.Handle(), "main", reinterpret_cast<unsigned char*>(content.data()),
                        sqlite3_int64(content.size()), sqlite3_int64(content.size()), SQLITE_DESERIALIZE_READONLY);
    // The rows are copied in either case, but with a log that isn't empty the latest changes may
    // be lacking, so the answer is false.
    return Copy(bytes.Handle(), to.Handle()) && Files::Size(path + Log) <= 0;
}

void SaveFile::Repair() const
{
    LogManager::Fault(LogTags::DatabaseManager, "The saved game is damaged. What can be read of it is kept.");
    Files::Copy(path, path + ".damaged");
    if (SqliteHandle file = OpenAsItIs(path); !file || !CanBeRead(file.get())) RestoreFirstPage();
    SqliteConnection sound;
    if (SqliteHandle file = OpenAsItIs(path)) Copy(file.get(), sound.Handle());
    // Closing the file has brought its log in.
    Files::Delete(path + Log);
    Files::Delete(path + LogIndex);
    // Comes after the deletions: an old log could otherwise be taken for changes to the new
    // content.
    Files::Write(path, ContentOf(sound.Handle()));
}

void SaveFile::KeepFirstPage(sqlite3* from) const
{
    std::string page = ContentOf(from);
    page.resize(std::min(page.size(), PageSize(page)));
    // The header holds counters that can move while the rest of the page stays the same; comparing
    // without it saves a write.
    auto withoutHeader = [](const std::string& page) {
        return std::string_view(page).substr(std::min(HeaderSize, page.size()));
    };
    std::string kept = Files::Read(path + FirstPage).value_or("");
    if (withoutHeader(kept) != withoutHeader(page)) Files::Write(path + FirstPage, page);
}

void SaveFile::RestoreFirstPage() const
{
    std::string page = Files::Read(path + FirstPage).value_or("");
    std::string content = Files::Read(path).value_or("");
    if (page.size() < HeaderSize || content.size() < page.size()) return;
    // SQLite believes the page count only while the number that ends in this byte equals the
    // change counter; otherwise it goes by the file's size.
    page[95] = char(page[95] + 1);  // its number of pages is no longer true
    Files::Write(path, content.replace(0, page.size(), page));
}

}  // namespace game
