#pragma once
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/KeyValueDao.h"

namespace game {

struct OnceEntity : Entity {
    std::string Key;
    int Value = 0;
};

/// Flags and counters of things that happen once or a few times. Used through `OnceDataHelper`.
class OnceDAO : public Service<OnceDAO>, public KeyValueDao<OnceEntity, int> {
public:
    OnceDAO() : KeyValueDao("once_operations", &OnceEntity::Value, "INTEGER NOT NULL DEFAULT 0") {}

    std::optional<int> Find(const std::string& key) const
    {
        auto row = FindRow(key);
        return row ? std::optional(row->Value) : std::nullopt;
    }
    using KeyValueDao::FindValueByKey;
    /// An absent key is stored with `otherwise`.
    int FindValueByKey(const std::string& key, int otherwise)
    {
        if (!KeyExists(key)) UpdateOrCreateValueByKey(key, otherwise);
        return FindValueByKey(key);
    }
    void UpdateOrCreateValueByKey(const std::string& key, int value) { Store({{}, key, value}); }
    /// Matches as SQL's LIKE does: `_` stands for any character, and upper and lower case are the same.
    void RemoveAllStartingWith(const std::string& prefix)
    {
        Database().ExecuteUpdate("delete from once_operations where pkey like ?", {prefix + "%"});
    }
};

}  // namespace game
