/*
 * Keeps optional texts in `simple_sync_properties`, each with a mark that tells whether the
 * backend has it. Text and mark are written together in one statement, so they can't drift apart.
 * Whoever writes a value decides on its mark; nothing here contacts the backend.
 */
#include "game/core/stores/SimpleSyncPropertiesDAO.h"

namespace game {

SimpleSyncPropertiesDAO::SimpleSyncPropertiesDAO()
    : GenericDao("simple_sync_properties",
                 {{"pkey", "TEXT NOT NULL UNIQUE", &SimpleSyncEntity::Key},
                  {"pvalue", "TEXT", &SimpleSyncEntity::Val},
                  {"synced", "INTEGER NOT NULL DEFAULT 0", &SimpleSyncEntity::Synced}},
                 UniqueId)
{
}

bool SimpleSyncPropertiesDAO::IsKeySynced(const std::string& key) const
{
    // Looks for a row that is still unsynced, so finding none means true: a key with `synced` 1
    // and an absent key both give true, and only a row with 0 gives false.
    return Database()
        .ExecuteQuery("select synced from simple_sync_properties where pkey=? and synced=0", {key})
        .IsEmpty();
}

std::optional<std::string> SimpleSyncPropertiesDAO::FindValueByKey(const std::string& key) const
{
    DataTable found = Database().ExecuteQuery("select pvalue from simple_sync_properties where pkey=?", {key});
    if (found.IsEmpty()) return {};
    return found[0].Text("pvalue");
}

std::optional<std::string> SimpleSyncPropertiesDAO::FindValueByKey(const std::string& key,
                                                                   const std::optional<std::string>& otherwise,
                                                                   int synced)
{
    DataTable found = Database().ExecuteQuery("select pvalue from simple_sync_properties where pkey=?", {key});
    if (!found.IsEmpty()) return found[0].Text("pvalue");
    // Only an absent key gets here, so `synced` has no effect on a row that exists.
    UpdateOrCreateValueByKey(key, otherwise, synced);
    return otherwise;
}

void SimpleSyncPropertiesDAO::UpdateOrCreateValueByKey(const std::string& key, const std::optional<std::string>& value,
                                                       int synced)
{
    // An update replaces the mark too: a row at 1 that is written with `synced` 0 counts as
    // unsynced again, even if its text is the same.
    Database().ExecuteUpdate(
        "insert into simple_sync_properties (pkey, pvalue, synced) values (?1, ?2, ?3) "
        "on conflict (pkey) do update set pvalue=?2, synced=?3",
        {key, value ? Value(*value) : Value(), std::int64_t(synced)});
}

void SimpleSyncPropertiesDAO::DeleteByKey(const std::string& key)
{
    Database().ExecuteUpdate("delete from simple_sync_properties where pkey=?", {key});
}

}  // namespace game
