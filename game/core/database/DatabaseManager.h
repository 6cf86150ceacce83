#pragma once
#include <optional>
#include <string>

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
    void ExecuteUpdate(const std::string& sql, const Values& values = {}) { database.ExecuteUpdate(sql, values); }
    DataTable ExecuteQuery(const std::string& sql, const Values& values = {})
    {
        return database.ExecuteQuery(sql, values);
    }
    int LastId() const { return database.LastId(); }
    /// On pause and at quit. The next statement opens the file again.
    void Close() { database.Close(); }

    /// Makes every `Remembered` value be read again: the tables were changed behind its back.
    void ForgetRemembered() { ++memory; }
    int Memory() const { return memory; }

private:
    SqliteDatabase database;
    int memory = 0;
};

/// A stored value that is kept in memory as well. Empty at first, and after `ForgetRemembered`.
template <class T>
class Remembered {
public:
    bool Has() const { return value && at == DatabaseManager::Instance().Memory(); }
    const T& Get() const { return *value; }
    T& Get() { return *value; }
    void Set(T newValue)
    {
        value = std::move(newValue);
        at = DatabaseManager::Instance().Memory();
    }
    void Forget() { value.reset(); }

private:
    std::optional<T> value;
    int at = 0;
};

}  // namespace game
