#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/KeyValueDao.h"

namespace game {

struct SimpleDbProperty : Entity {
    std::string Key;
    std::optional<std::string> Value;
};

/// The main store of the player's settings and state: texts by key. One with a type and a fixed key is a `Stored`.
class SimpleDbPropertyDao : public Service<SimpleDbPropertyDao>,
                            public KeyValueDao<SimpleDbProperty, std::optional<std::string>> {
public:
    SimpleDbPropertyDao() : KeyValueDao("simple_properties", &SimpleDbProperty::Value, "TEXT") {}

    Value Find(const std::string& key) const { return FindValueByKey(key); }
    using KeyValueDao::FindValueByKey;
    /// An absent key is stored with `otherwise`.
    Value FindValueByKey(const std::string& key, const Value& otherwise)
    {
        if (!KeyExists(key)) UpdateOrCreateValueByKey(key, otherwise);
        return FindValueByKey(key);
    }
    void UpdateOrCreateValueByKey(const std::string& key, const Value& value) { Store({{}, key, value}); }
};

}  // namespace game
