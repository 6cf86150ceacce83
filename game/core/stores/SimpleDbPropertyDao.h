#pragma once
#include <optional>
#include <string>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

struct SimpleDbProperty : Entity {
    std::string Key;
    std::optional<std::string> Value;
};

/// The main store of the player's settings and state: texts by key, kept in the database.
class SimpleDbPropertyDao : public Service<SimpleDbPropertyDao>, public GenericDao<SimpleDbProperty> {
public:
    SimpleDbPropertyDao();

    /// Nothing when the key is absent or holds null.
    std::optional<std::string> FindValueByKey(const std::string& key) const;
    /// An absent key is stored with `otherwise`.
    std::optional<std::string> FindValueByKey(const std::string& key, const std::optional<std::string>& otherwise);
    void UpdateOrCreateValueByKey(const std::string& key, const std::optional<std::string>& value);
    void DeleteByKey(const std::string& key);
    void RemoveKey(const std::string& key) { DeleteByKey(key); }
};

}  // namespace game
