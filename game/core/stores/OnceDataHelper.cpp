/*
 * Gives access to two separate stores: integer values in OnceDAO, and permanent completion marks
 * among the simple properties. Calls pass straight through, apart from the increase, which reads
 * and then writes.
 */
#include "game/core/stores/OnceDataHelper.h"

#include "game/core/Numbers.h"
#include "game/core/stores/OnceDAO.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

int OnceDataHelper::FindValue(const std::string& key) const
{
    return OnceDAO::Instance().FindValueByKey(key);
}

void OnceDataHelper::SetValue(const std::string& key, int value)
{
    OnceDAO::Instance().UpdateOrCreateValueByKey(key, value);
}

void OnceDataHelper::IncreaseKeyBy(const std::string& key, int count)
{
    // An absent key counts from 0, so increasing it by 2 stores 2.
    SetValue(key, SaturatedAdd(FindValue(key), count));
}

bool OnceDataHelper::KeyExists(const std::string& key) const
{
    return OnceDAO::Instance().KeyExists(key);
}

void OnceDataHelper::Remove(const std::string& key)
{
    OnceDAO::Instance().DeleteByKey(key);
}

void OnceDataHelper::RemoveAllStartingWith(const std::string& prefix)
{
    OnceDAO::Instance().RemoveAllStartingWith(prefix);
}

void OnceDataHelper::Reset()
{
    // Leaves the permanent marks alone, as they are not kept in this DAO.
    OnceDAO::Instance().RemoveAll();
}

bool OnceDataHelper::IsPermanentCompleted(const std::string& key) const
{
    // Only the exact text "1" counts as completed.
    return SimpleDbPropertyDao::Instance().FindValueByKey(key) == "1";
}

void OnceDataHelper::PermanentCompleteKey(const std::string& key)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, "1");
}

}  // namespace game
