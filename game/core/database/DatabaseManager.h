#pragma once
#include <optional>
#include <string>
#include <vector>

#include "game/core/Service.h"
#include "game/core/database/SqliteDatabase.h"

namespace game {

/// The player's database: one file, used from the main thread only.
class DatabaseManager : public Service<DatabaseManager> {
public:
    static constexpr const char* DbName = "zodividode.db";
    static std::string FullDbPath();

    DatabaseManager();

    void Init() const;
    void ExecuteUpdate(const std::string& sql, const Values& values = {})
    {
        ++changes;
        database.ExecuteUpdate(sql, values);
    }
    DataTable ExecuteQuery(const std::string& sql, const Values& values = {})
    {
        return database.ExecuteQuery(sql, values);
    }
    int LastId() const { return database.LastId(); }
    /// Gives the columns of a table their names back, which damage may have changed: no check notices that. Older
    /// tables may have fewer.
    void MendColumns(const std::string& table, const std::vector<std::string>& names);
    /// On pause and at quit. The next statement opens the file again. False when something is not in the file yet: it
    /// is lost if the game dies now.
    bool Close() { return database.Close(); }

    void CatchUp() { database.CatchUp(); }
    /// For how long nothing could be stored; 0 while all is well.
    double SecondsBehind() const { return database.SecondsBehind(); }
    bool KnowsFile() { return database.KnowsFile(); }
    bool CanBeWritten() { return database.CanBeWritten(); }
    void HoldBackUntil(std::function<bool()> isReady) { database.HoldBackUntil(std::move(isReady)); }

    /// Grows with every update.
    static int Changes() { return changes; }

private:
    static inline int changes = 0;
    SqliteDatabase database;
};

/// What was read of the database, for as long as nothing is written to it.
template <class T>
class Remembered {
public:
    bool Has() const { return value && at == DatabaseManager::Changes(); }
    const T& Get() const { return *value; }
    T& Get() { return *value; }
    void Set(T newValue)
    {
        value = std::move(newValue);
        at = DatabaseManager::Changes();
    }

private:
    std::optional<T> value;
    int at = 0;
};

}  // namespace game
