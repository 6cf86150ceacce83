/*
 * Reads and writes optional texts in the `simple_properties` table, one row for each key. Each
 * call goes straight to the database, and nothing is cached here. The lookup with a default also
 * writes, so a first read can create the row.
 */
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

SimpleDbPropertyDao::SimpleDbPropertyDao()
    : GenericDao(
          "simple_properties",
          {{"pkey", "TEXT NOT NULL UNIQUE", &SimpleDbProperty::Key}, {"pvalue", "TEXT", &SimpleDbProperty::Value}},
          UniqueId)
{
}

std::optional<std::string> SimpleDbPropertyDao::FindValueByKey(const std::string& key) const
{
    DataTable found = Database().ExecuteQuery("select pvalue from simple_properties where pkey=?", {key});
    if (found.IsEmpty()) return {};
    return found[0].Text("pvalue");
}

std::optional<std::string> SimpleDbPropertyDao::FindValueByKey(const std::string& key,
                                                               const std::optional<std::string>& otherwise)
{
    DataTable found = Database().ExecuteQuery("select pvalue from simple_properties where pkey=?", {key});
    // A row that exists wins, and `otherwise` is then ignored.
    if (!found.IsEmpty()) return found[0].Text("pvalue");
    UpdateOrCreateValueByKey(key, otherwise);
    return otherwise;
}

void SimpleDbPropertyDao::UpdateOrCreateValueByKey(const std::string& key, const std::optional<std::string>& value)
{
    // The UNIQUE on `pkey` is what lets the conflict clause turn a second insert into an update.
    // `?2` is bound once and serves both branches.
    Database().ExecuteUpdate(
        "insert into simple_properties (pkey, pvalue) values (?1, ?2) "
        "on conflict (pkey) do update set pvalue=?2",
        {key, value ? game::Value(*value) : game::Value()});
}

void SimpleDbPropertyDao::DeleteByKey(const std::string& key)
{
    Database().ExecuteUpdate("delete from simple_properties where pkey=?", {key});
}

}  // namespace game
