#pragma once
#include <cmath>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "game/core/database/DatabaseManager.h"
#include "game/core/database/Transaction.h"

namespace game {

/// Base of every row. Without an id it is not stored yet.
struct Entity {
    std::optional<int> Id;
};

/// One column of a table and the field that holds it. Null reads as 0 or an empty text, except into an optional one.
template <class T>
struct Column {
    using Field =
        std::variant<int T::*, std::int64_t T::*, double T::*, std::string T::*, std::optional<std::string> T::*>;

    const char* name;
    const char* type;
    Field field;

    Value Read(const T& entity) const
    {
        return std::visit([&](auto member) { return ValueOf(entity.*member); }, field);
    }
    void Write(T& entity, const DataRow& row) const
    {
        std::visit([&](auto member) { Assign(entity.*member, row); }, field);
    }

private:
    static Value ValueOf(std::int64_t number) { return number; }
    static Value ValueOf(int number) { return std::int64_t(number); }
    static Value ValueOf(double number) { return std::round(number * 1e4) / 1e4; }  // four decimals are kept
    static Value ValueOf(const std::string& text) { return text; }
    static Value ValueOf(const std::optional<std::string>& text) { return text ? Value(*text) : Value(); }
    void Assign(int& to, const DataRow& row) const { to = row.Int(name); }
    void Assign(std::int64_t& to, const DataRow& row) const { to = row.Long(name); }
    void Assign(double& to, const DataRow& row) const { to = row.Number(name); }
    void Assign(std::string& to, const DataRow& row) const { to = row.Text(name).value_or(""); }
    void Assign(std::optional<std::string>& to, const DataRow& row) const { to = row.Text(name); }
};

/// Base of every table: what its rows hold is told by a list of columns, the id coming first by itself. Creates the
/// table when it is missing. Texts of statements are constants; whatever varies goes in as a value for a `?`.
template <class T>
class GenericDao {
public:
    static constexpr const char* PlainId = "INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT";
    static constexpr const char* UniqueId = "INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT UNIQUE";

    GenericDao(std::string tableName, std::vector<Column<T>> tableColumns, const char* idType = PlainId)
        : table(std::move(tableName)), columns(std::move(tableColumns))
    {
        std::string create = "CREATE TABLE IF NOT EXISTS `" + table + "` (`id` " + idType, names = "`id`", marks = "?",
                    assignments;
        std::vector<std::string> columnNames{"id"};
        for (const auto& column : columns) {
            columnNames.emplace_back(column.name);
            create += std::string(", `") + column.name + "` " + column.type;
            names += std::string(",`") + column.name + "`";
            marks += ",?";
            assignments += std::string(assignments.empty() ? "`" : ",`") + column.name + "`=?";
        }
        Database().ExecuteUpdate(create + ")");
        Database().MendColumns(table, columnNames);
        insertSql = "insert into " + table + " (" + names + ") values (" + marks + ")";
        updateSql = "update " + table + " set " + assignments + " where id=?";
        findSql = "select * from " + table + " where id=?";
        deleteSql = "delete from " + table + " where id=?";
    }

    const std::string& GetTableName() const { return table; }

    /// Inserts the row and gives it its id.
    void CreateEntity(T& entity)
    {
        Values values{entity.Id ? Value(std::int64_t(*entity.Id)) : Value()};
        Fill(values, entity);
        Database().ExecuteUpdate(insertSql, values);
        if (int id = Database().LastId()) entity.Id = id;
    }
    /// Updates the row when it is still there; otherwise it is inserted with a new id.
    void CreateOrUpdate(T& entity)
    {
        if (entity.Id && FindByPrimaryKey(*entity.Id)) return UpdateEntity(entity);
        entity.Id.reset();
        CreateEntity(entity);
    }
    void CreateManyEntities(std::vector<T>& entities)
    {
        Transaction transaction;
        for (T& entity : entities)
            CreateEntity(entity);
        transaction.Commit();
    }
    void UpdateEntity(const T& entity)
    {
        Values values;
        Fill(values, entity);
        values.emplace_back(std::int64_t(entity.Id.value()));
        Database().ExecuteUpdate(updateSql, values);
    }
    void DeleteEntity(const T& entity) { DeleteEntity(entity.Id.value()); }
    void DeleteEntity(int id) { Database().ExecuteUpdate(deleteSql, {std::int64_t(id)}); }
    void RemoveAll() { Database().ExecuteUpdate("delete from " + table); }

    std::optional<T> FindByPrimaryKey(int id) const { return CreateEntityFromSql(findSql, {std::int64_t(id)}); }
    std::vector<T> FindAll() const { return CreateEntitiesFromManyRows("select * from " + table); }
    int CountAll() const { return Count("select count(*) as cnt from " + table); }

    /// The first row that a query gives.
    std::optional<T> CreateEntityFromSql(const std::string& sql, const Values& values = {}) const
    {
        DataTable result = Database().ExecuteQuery(sql, values);
        if (result.IsEmpty()) return {};
        return CreateEntityFromRow(result[0]);
    }
    std::vector<T> CreateEntitiesFromManyRows(const std::string& sql, const Values& values = {}) const
    {
        std::vector<T> entities;
        for (const DataRow& row : Database().ExecuteQuery(sql, values).Rows)
            entities.push_back(CreateEntityFromRow(row));
        return entities;
    }
    T CreateEntityFromRow(const DataRow& row) const
    {
        T entity;
        entity.Id = row.Int("id");
        for (const auto& column : columns)
            column.Write(entity, row);
        return entity;
    }

protected:
    static DatabaseManager& Database() { return DatabaseManager::Instance(); }
    /// The column `cnt` of the first row.
    static int Count(const std::string& sql, const Values& values = {})
    {
        DataTable result = Database().ExecuteQuery(sql, values);
        return result.IsEmpty() ? 0 : result[0].Int("cnt");
    }

private:
    void Fill(Values& values, const T& entity) const
    {
        for (const auto& column : columns)
            values.push_back(column.Read(entity));
    }

    std::string table;
    std::vector<Column<T>> columns;
    std::string insertSql, updateSql, findSql, deleteSql;
};

}  // namespace game
