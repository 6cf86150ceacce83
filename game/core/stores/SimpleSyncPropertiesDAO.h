#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

struct SimpleSyncEntity : Entity {
    std::string Key;
    std::optional<std::string> Val;
    /// 1: the backend has it.
    int Synced = 0;
};

/// Texts by key, each with a mark whether the backend has it.
class SimpleSyncPropertiesDAO : public Service<SimpleSyncPropertiesDAO>, public GenericDao<SimpleSyncEntity> {
public:
    SimpleSyncPropertiesDAO();

    /// True for an absent key as well.
    bool IsKeySynced(const std::string& key) const;
    std::optional<std::string> FindValueByKey(const std::string& key) const;
    /// An absent key is stored with `otherwise` and `synced`.
    std::optional<std::string> FindValueByKey(const std::string& key, const std::optional<std::string>& otherwise,
                                              int synced);
    void UpdateOrCreateValueByKey(const std::string& key, const std::optional<std::string>& value, int synced);
    void DeleteByKey(const std::string& key);
    void RemoveKey(const std::string& key) { DeleteByKey(key); }
};

}  // namespace game
