/*
 * Puts remembered copies in front of two stored properties, the sync id and the team flag. The
 * first read fills a copy from the property table and later reads skip it; writes go to the table
 * and then to the copy. The time for asking for a life has no copy and is read from the table on
 * each call.
 */
#include "game/core/stores/FastPropertiesHelper.h"

#include "game/core/Numbers.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

int FastPropertiesHelper::SyncId()
{
    if (!syncId.Has())
        syncId.Set(ParseInt(SimpleDbPropertyDao::Instance().FindValueByKey(KeySyncId, std::nullopt).value_or("")));
    return syncId.Get();
}

void FastPropertiesHelper::SetSyncId(int value)
{
    // An equal value is skipped only once a copy exists; before that the stored value is unknown
    // here, so it is written.
    if (syncId.Has() && syncId.Get() == value) return;
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(KeySyncId, std::to_string(value));
    syncId.Set(value);
}

bool FastPropertiesHelper::IsInSocialTeam()
{
    if (!isInSocialTeam.Has())
        isInSocialTeam.Set(
            ParseInt(SimpleDbPropertyDao::Instance().FindValueByKey(KeyIsInSocialTeam, "0").value_or("")) > 0);
    return isInSocialTeam.Get();
}

void FastPropertiesHelper::SetIsInSocialTeam(bool value)
{
    if (isInSocialTeam.Has() && isInSocialTeam.Get() == value) return;
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(KeyIsInSocialTeam, value ? "1" : "0");
    isInSocialTeam.Set(value);
}

int FastPropertiesHelper::GetAskLifeAvailableTime() const
{
    return ParseInt(SimpleDbPropertyDao::Instance().FindValueByKey(KeyAskLifeAvailableTime, std::nullopt).value_or(""));
}

void FastPropertiesHelper::UpdateAskLifeAvailableTime(std::int64_t time)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(KeyAskLifeAvailableTime, std::to_string(time));
}

void FastPropertiesHelper::Reset()
{
    // Copies and rows must go together, or the old values would still be returned.
    syncId.Forget();
    isInSocialTeam.Forget();
    SimpleDbPropertyDao::Instance().DeleteByKey(KeySyncId);
    SimpleDbPropertyDao::Instance().DeleteByKey(KeyIsInSocialTeam);
}

}  // namespace game
