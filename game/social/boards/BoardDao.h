#pragma once
#include <algorithm>
#include <string>
#include <utility>
#include <vector>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"
#include "game/core/logging/LogManager.h"

namespace game {

enum class BoardType : int {
    Global = 1,
    /// The player's country.
    Local = 2
};

/// Base of the leaderboards, which are stored so that there is something to see at once and without a connection.
template <class Row>
class BoardDao : public GenericDao<Row> {
protected:
    /// `later`: columns, and their types, that tables of older versions may lack. `migrated` is said of such a table.
    BoardDao(std::string name, std::vector<Column<Row>> columns,
             const std::vector<std::pair<std::string, std::string>>& later, const char* migrated)
        : GenericDao<Row>(std::move(name), std::move(columns))
    {
        const std::string& table = this->GetTableName();
        const auto found = this->Database().ExecuteQuery("select * from " + table + " limit 0").Columns;
        for (const auto& [column, type] : later) {
            if (std::ranges::find(found, column) != found.end()) continue;
            LogManager::Warning(LogTags::LeaderBoardDao, migrated);
            this->Database().ExecuteUpdate("alter table " + table + " add column " + column + " " + type);
        }
    }

    void Replace(BoardType type, std::vector<Row>& rows)
    {
        Transaction all;
        this->Database().ExecuteUpdate("delete from " + this->GetTableName() + " where leaderboardType = ?",
                                       {std::int64_t(type)});
        this->CreateManyEntities(rows);
        all.Commit();
    }
    /// What it shows, in the order of these columns.
    std::vector<Row> Ranked(const std::string& where, const std::string& order, const Values& values = {}) const
    {
        return this->CreateEntitiesFromManyRows(
            "select * from " + this->GetTableName() + " " + where + " order by " + order, values);
    }
};

}  // namespace game
