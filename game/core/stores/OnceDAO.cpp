/*
 * Stores integers by text key in the once_operations table, for flags and counters. Reads treat an
 * absent key as 0, or store a given default for it, and writes insert or overwrite in one
 * statement.
 */
#include "game/core/stores/OnceDAO.h"

namespace game {

OnceDAO::OnceDAO()
    : GenericDao("once_operations",
                 {{"pkey", "TEXT NOT NULL UNIQUE", &OnceEntity::Key},
                  {"pvalue", "INTEGER NOT NULL DEFAULT 0", &OnceEntity::Value}},
                 UniqueId)
{
}

int OnceDAO::FindValueByKey(const std::string& key) const
{
    DataTable found = Database().ExecuteQuery("select pvalue from once_operations where pkey=?", {key});
    return found.IsEmpty() ? 0 : found[0].Int("pvalue");
}

int OnceDAO::FindValueByKey(const std::string& key, int otherwise)
{
    // Existence is checked separately because a stored 0 looks the same as an absent key, and must
    // not be replaced by the default.
    if (KeyExists(key)) return FindValueByKey(key);
    UpdateOrCreateValueByKey(key, otherwise);
    return otherwise;
}

bool OnceDAO::KeyExists(const std::string& key) const
{
    return !Database().ExecuteQuery("select pvalue from once_operations where pkey=?", {key}).IsEmpty();
}

void OnceDAO::UpdateOrCreateValueByKey(const std::string& key, int value)
{
    // The conflict clause relies on pkey being unique.
    Database().ExecuteUpdate(
        "insert into once_operations (pkey, pvalue) values (?1, ?2) on conflict (pkey) do update set pvalue=?2",
        {key, std::int64_t(value)});
}

void OnceDAO::DeleteByKey(const std::string& key)
{
    Database().ExecuteUpdate("delete from once_operations where pkey=?", {key});
}

void OnceDAO::RemoveAllStartingWith(const std::string& prefix)
{
    // An empty prefix matches every key and so clears the table.
    Database().ExecuteUpdate("delete from once_operations where pkey like ?", {prefix + "%"});
}

}  // namespace game
