#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/core/database/GenericDao.h"

namespace game {

/// Base of the tables of values by key. `Row` has the text `Key`, and the value in a field of its own.
template <class Row, class T>
class KeyValueDao : public GenericDao<Row> {
public:
    using Value = T;

    KeyValueDao(const std::string& table, T Row::* field, const char* type, std::vector<Column<Row>> more = {})
        : GenericDao<Row>(table, Columns(field, type, std::move(more)), GenericDao<Row>::UniqueId),
          findSql("select * from " + table + " where pkey=?"),
          deleteSql("delete from " + table + " where pkey=?"),
          value(field)
    {
    }

    bool KeyExists(const std::string& key) const { return FindRow(key).has_value(); }
    /// Nothing when the key is absent; 0 where the table keeps numbers.
    T FindValueByKey(const std::string& key) const
    {
        auto row = FindRow(key);
        return row ? (*row).*value : T{};
    }
    void DeleteByKey(const std::string& key) { this->Database().ExecuteUpdate(deleteSql, {key}); }
    void RemoveKey(const std::string& key) { DeleteByKey(key); }

protected:
    std::optional<Row> FindRow(const std::string& key) const { return this->CreateEntityFromSql(findSql, {key}); }
    /// Replaces the row with this key.
    void Store(Row row)
    {
        auto old = FindRow(row.Key);
        if (old) row.Id = old->Id;
        old ? this->UpdateEntity(row) : this->CreateEntity(row);
    }

private:
    static std::vector<Column<Row>> Columns(T Row::* field, const char* type, std::vector<Column<Row>> more)
    {
        std::vector<Column<Row>> columns{{"pkey", "TEXT NOT NULL UNIQUE", &Row::Key}, {"pvalue", type, field}};
        columns.insert(columns.end(), more.begin(), more.end());
        return columns;
    }

    std::string findSql, deleteSql;
    T Row::* value;
};

}  // namespace game
