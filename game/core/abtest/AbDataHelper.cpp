/*
 * Keeps the A/B settings as text in the property store and turns them into numbers on reading,
 * with no copy held here.
 */
#include "game/core/abtest/AbDataHelper.h"

#include "game/core/Numbers.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

std::optional<std::string> AbDataHelper::ReadValue(const std::string& key) const
{
    return SimpleDbPropertyDao::Instance().FindValueByKey(key);
}

void AbDataHelper::WriteValue(const std::string& key, const std::string& value)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, value);
}

void AbDataHelper::DeleteValue(const std::string& key)
{
    SimpleDbPropertyDao::Instance().DeleteByKey(key);
}

void AbDataHelper::RemoveUnusedEntries()
{
    for (const char* key :
         {"KeyAB_ZiboChest", "KeyAB_StarChest", "KeyAB_LifeDuration", "KeyAB_EGO", "Key_AB_StarChest_01",
          "KeyAB_Unlimited", "KeyAB_PiggyBank", "KeyAB_PiggyBankNew", "KeyAB_CoinReward"})
        if (ReadValue(key)) DeleteValue(key);
}

int AbDataHelper::ReadNumber(const char* key, int whenAbsent) const
{
    auto text = ReadValue(key);
    // The fallback is for a missing key only: with a fallback of 20, a stored "abc" still gives 0.
    return text ? ParseInt(*text) : whenAbsent;
}

}  // namespace game
