/*
 * Keeps the gifts in a table and moves them to and from a file per account. `SaveToFile` first
 * notes the inbox in the stored text `unwritten` and then tries to write the files; what fails
 * stays noted and is tried again at the next save or when the DAO is next constructed.
 * `LoadFromFile` prefers a noted inbox to the file and merges it into the table.
 */
#include "game/core/inbox/InboxDAO.h"

#include <nlohmann/json.hpp>

#include "engine/files/Files.h"
#include "game/Prelude.h"
#include "game/core/database/Transaction.h"
#include "game/core/logging/LogManager.h"
#include "game/core/stores/Stored.h"

namespace game {

namespace {

using Json = nlohmann::json;

std::optional<std::string> PathOf(const std::string& name)
{
    return Files::Inside(Files::HomeFolder(), name + ".dat");
}

/// Nothing unless every entry is whole.
std::optional<std::vector<InboxEntity>> ReadEntries(const Json& list)
{
    if (!list.is_array()) return {};
    std::vector<InboxEntity> entries;
    // `at` throws for a missing key and the conversion for a wrong type, so one bad entry turns
    // down the whole list.
    try {
        for (const auto& each : list)
            entries.push_back({{}, each.at("from"), each.at("messageId"), each.at("fromId"), each.at("type")});
    } catch (const Json::exception&) {
        return {};
    }
    return entries;
}

std::string TextOf(const Json& json)
{
    // By default `dump` throws on bytes that are not valid UTF-8; here they are replaced, so that
    // a sender's name can't stop the saving.
    return json.dump(-1, ' ', false, Json::error_handler_t::replace);
}

bool WriteFile(const std::string& name, const Json& list)
{
    auto path = PathOf(name);
    // An empty inbox is kept as no file at all. An older file has to go, or its gifts would come
    // back at the next load.
    if (path && list.empty()) return !Files::Exists(*path) || Files::Delete(*path);
    return path && Files::Write(*path, TextOf(list));
}

/// The inboxes that still have to be written into their files, by name.
Stored<std::string> unwritten("InboxUnwritten", "{}");

Json Unwritten()
{
    // A text that can't be parsed counts as no inboxes waiting.
    Json inboxes = Json::parse(unwritten.Get(), nullptr, false);
    return inboxes.is_object() ? inboxes : Json::object();
}

void SetUnwritten(const Json& inboxes)
{
    if (inboxes.empty())
        unwritten.Clear();
    else
        unwritten = TextOf(inboxes);
}

/// Those whose turn fails have another one later.
void WriteFiles()
{
    Json inboxes = Unwritten(), left = Json::object();
    for (const auto& [name, list] : inboxes.items()) {
        if (WriteFile(name, list)) continue;
        left[name] = list;
        LogManager::Error(LogTags::InboxDao, "Inbox Dao Save to local file Error:{0}", name);
    }
    // If each write failed, the stored text is already right and isn't written again.
    if (left != inboxes) SetUnwritten(left);
}

}  // namespace

InboxDAO::InboxDAO()
    : GenericDao("InboxEntries", {{"from", "TEXT NOT NULL", &InboxEntity::From},
                                  {"messageId", "TEXT", &InboxEntity::MessageId},
                                  {"fromId", "INTEGER", &InboxEntity::FromId},
                                  {"type", "INTEGER", &InboxEntity::Type}})
{
    Migrate();
    WriteFiles();
}

void InboxDAO::Migrate()
{
    const std::pair<const char*, const char*> later[] = {{"messageId", "messageId TEXT"},
                                                         {"fromId", "fromId INTEGER NOT NULL DEFAULT(0)"},
                                                         {"type", "type INTEGER DEFAULT(0)"}};
    // One row per column; none means that there is no such table.
    std::size_t columns = Database().ExecuteQuery("PRAGMA table_info(InboxEntries)").Rows.size();
    if (columns < 2) return;
    // Relies on the columns having been added in the order of `later`, after the first two. A
    // table of 4 starts at index 2 and gets just `type`; one of 5 gets nothing.
    for (std::size_t i = columns - 2; i < std::size(later); ++i) {
        LogManager::Warning(LogTags::InboxDao, "Migrated from old Inbox Database. This table has {0} column!",
                            later[i].first);
        Database().ExecuteUpdate(std::string("ALTER TABLE InboxEntries ADD COLUMN ") + later[i].second);
    }
}

std::vector<InboxEntity> InboxDAO::GetAllEntries() const
{
    return CreateEntitiesFromManyRows("select * from InboxEntries order by id");
}

int InboxDAO::GetCountByType(int type) const
{
    return Count("select count(*) as cnt from InboxEntries where type=?", {std::int64_t(type)});
}

int InboxDAO::GetCountFor(const std::string& messageId, std::int64_t fromId) const
{
    return Count("select count(*) as cnt from InboxEntries where messageId=? and fromId=?", {messageId, fromId});
}

bool InboxDAO::AddEntry(const std::string& from, const std::string& messageId, std::int64_t fromId, int type)
{
    // The same message is one with both the same `messageId` and the same sender.
    if (GetCountFor(messageId, fromId) > 0) return false;
    InboxEntity entry{{}, from, messageId, fromId, type};
    CreateEntity(entry);
    return true;
}

void InboxDAO::SaveToFile(const std::string& name)
{
    Json list = Json::array();
    for (const InboxEntity& entry : GetAllEntries())
        list.push_back(
            {{"from", entry.From}, {"messageId", entry.MessageId}, {"fromId", entry.FromId}, {"type", entry.Type}});
    // The database comes before the file, so the inbox outlasts a failed write. An inbox still
    // waiting under this name is replaced.
    Json inboxes = Unwritten();
    inboxes[name] = list;
    SetUnwritten(inboxes);
    WriteFiles();
}

void InboxDAO::LoadFromFile(const std::string& name)
{
    Json inboxes = Unwritten();
    auto path = PathOf(name);
    // A waiting inbox is newer than the file, which could not be written since.
    bool unwritten = inboxes.contains(name);
    if (!unwritten && (!path || !Files::Exists(*path))) return;
    // A file that can't be read becomes an empty text, which fails to parse and ends as an error
    // below instead of as an empty inbox.
    auto entries =
        ReadEntries(unwritten ? inboxes[name] : Json::parse(Files::Read(*path).value_or(""), nullptr, false));
    if (!entries) {
        LogManager::Error(LogTags::InboxDao, "The saved inbox of {0} can not be read.", name);
        return;
    }
    // Either the whole inbox arrives or nothing. The file stays after loading, so the check keeps
    // a second load from doubling gifts; those without a `messageId` can't be told apart and are
    // added each time.
    Transaction transaction;
    for (InboxEntity& entry : *entries)
        if (entry.MessageId.empty() || GetCountFor(entry.MessageId, entry.FromId) == 0) CreateEntity(entry);
    transaction.Commit();
}

}  // namespace game
