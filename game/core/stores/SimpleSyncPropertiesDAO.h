#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/stores/KeyValueDao.h"

namespace game {

struct SimpleSyncEntity : Entity {
    std::string Key;
    std::optional<std::string> Val;
    /// 1: the backend has it.
    int Synced = 0;
};

/// Texts by key, each with a mark whether the backend has it.
class SimpleSyncPropertiesDAO : public Service<SimpleSyncPropertiesDAO>,
                                public KeyValueDao<SimpleSyncEntity, std::optional<std::string>> {
public:
    SimpleSyncPropertiesDAO()
        : KeyValueDao("simple_sync_properties", &SimpleSyncEntity::Val, "TEXT",
                      {{"synced", "INTEGER NOT NULL DEFAULT 0", &SimpleSyncEntity::Synced}})
    {
    }

    using KeyValueDao::FindValueByKey;
    /// An absent key is stored with `otherwise` and `synced`.
    Value FindValueByKey(const std::string& key, const Value& otherwise, int synced)
    {
        if (!KeyExists(key)) UpdateOrCreateValueByKey(key, otherwise, synced);
        return FindValueByKey(key);
    }
    void UpdateOrCreateValueByKey(const std::string& key, const Value& value, int synced)
    {
        Store({{}, key, value, synced});
    }
    /// True for an absent key as well.
    bool IsKeySynced(const std::string& key) const
    {
        auto row = FindRow(key);
        return !row || row->Synced != 0;
    }
};

}  // namespace game
