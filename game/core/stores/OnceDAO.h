#pragma once
#include <string>

#include "game/core/Service.h"
#include "game/core/database/GenericDao.h"

namespace game {

struct OnceEntity : Entity {
    std::string Key;
    int Value = 0;
};

/// Flags and counters of things that happen once or a few times. Used through `OnceDataHelper`.
class OnceDAO : public Service<OnceDAO>, public GenericDao<OnceEntity> {
public:
    OnceDAO();

    /// 0 when the key is absent.
    int FindValueByKey(const std::string& key) const;
    /// An absent key is stored with `otherwise`.
    int FindValueByKey(const std::string& key, int otherwise);
    bool KeyExists(const std::string& key) const;
    void UpdateOrCreateValueByKey(const std::string& key, int value);
    void DeleteByKey(const std::string& key);
    /// Matches as SQL's LIKE does: `_` stands for any character, and upper and lower case are the same.
    void RemoveAllStartingWith(const std::string& prefix);
};

}  // namespace game
