#include "game/core/identity/UserIdHelper.h"

#include "engine/files/SecretStore.h"
#include "game/Prelude.h"
#include "game/core/Numbers.h"
#include "game/core/account/CloudService.h"
#include "game/core/database/Transaction.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/ShortGuid.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/PlayerLink.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"

namespace game {

namespace {

std::string Stored(const char* key)
{
    return SimpleDbPropertyDao::Instance().FindValueByKey(key).value_or("");
}

void Store(const char* key, const std::string& text)
{
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(key, text.empty() ? std::nullopt : std::optional(text));
}

void StoreSecret(const char* key, const std::string& token)
{
    if (token.empty())
        SecretStore::Delete(key);
    else
        SecretStore::Set(key, token);
}

}  // namespace

UserIdHelper::UserIdHelper() : IsPaidUser(InventoryHelper::Instance().IsUserTypeExists(USER_TYPE_PAID))
{
    InitDeviceId(false);
}

UserIdHelper::Identity& UserIdHelper::Read()
{
    if (!loaded.Has()) ReadFromDb();
    return identity;
}

void UserIdHelper::ReadFromDb()
{
    identity.userId = ParseLong(Stored(KeyUserId));
    identity.token = SecretStore::Get(KeyUserToken);
    identity.facebookId = Stored(KeyFacebookId);
    identity.facebookToken = SecretStore::Get(KeyFacebookToken);
    identity.facebookName = Stored(KeyFacebookName);
    identity.teamId = ParseLong(Stored(KeyTeamId));
    identity.teamMemberCount = ParseInt(Stored(KeyTeamMemberCount));
    identity.teamName = Stored(KeyTeamName);
    identity.nickName = Stored(KeyNickName);
    loaded.Set(true);
}

void UserIdHelper::WriteToDb()
{
    const Identity& now = Read();
    Transaction transaction;
    Store(KeyUserId, std::to_string(now.userId));
    Store(KeyFacebookId, now.facebookId);
    Store(KeyFacebookName, now.facebookName);
    Store(KeyTeamId, std::to_string(now.teamId));
    Store(KeyTeamName, now.teamName);
    Store(KeyNickName, now.nickName);
    Store(KeyTeamMemberCount, std::to_string(now.teamMemberCount));
    transaction.Commit();
    StoreSecret(KeyUserToken, now.token);
    StoreSecret(KeyFacebookToken, now.facebookToken);
    LogManager::Debug(LogTags::UserIdHelper, "User Id {0} (FB:{1}) and Tokens Updated to DB.", now.userId,
                      now.facebookId);
}

void UserIdHelper::UpdateUserTeam(std::int64_t teamId, const std::string& teamName, int memberCount)
{
    Identity& now = Read();
    Transaction transaction;
    Store(KeyTeamId, std::to_string(teamId));
    Store(KeyTeamName, teamName);
    Store(KeyTeamMemberCount, std::to_string(memberCount));
    if (teamId == 0) FastPropertiesHelper::Instance().SetIsInSocialTeam(false);
    transaction.Commit();
    now.teamId = teamId;
    now.teamName = teamName;
    now.teamMemberCount = memberCount;
    PlayerLink::setPushTag(Constants::PushTeamIdTag, std::to_string(teamId));
    LogManager::Debug(LogTags::UserIdHelper, "Team is {0}-{1}-{2} stored.", teamId, teamName, memberCount);
}

void UserIdHelper::UpdateNickName(const std::string& name)
{
    Identity& now = Read();
    if (name.empty() || name == now.nickName) return;
    Store(KeyNickName, name);
    now.nickName = name;
    LogManager::Debug(LogTags::UserIdHelper, "Nick Name:{0} stored.", name);
    PlayerLink::nickNameChanged();
}

std::int64_t UserIdHelper::OldUserId() const
{
    return ParseLong(Stored(KeyOldUserId));
}

void UserIdHelper::SetOldUserId(std::int64_t id)
{
    Store(KeyOldUserId, std::to_string(id));
}

std::string UserIdHelper::OldUserToken() const
{
    return SecretStore::Get(KeyOldUserToken);
}

void UserIdHelper::SetOldUserToken(const std::string& token)
{
    StoreSecret(KeyOldUserToken, token);
}

void UserIdHelper::SaveCurrentUserIdAndToken()
{
    SetOldUserToken(Token());
    SetOldUserId(UserId());
    LogManager::Debug(LogTags::UserIdHelper, "User Id {0} and Token {0} stored as old userId.", UserId());
}

void UserIdHelper::LoadOldUser()
{
    Identity& now = Read();
    now.userId = OldUserId();
    now.token.clear();
    now.facebookId.clear();
    now.facebookToken.clear();
    now.facebookName.clear();
    if (now.userId > 0) {
        now.token = OldUserToken();
        InboxDAO::Instance().LoadFromFile(std::to_string(now.userId));
        PlayerLink::setPushTag(Constants::PushUserIdTag, std::to_string(now.userId));
    }
    if (CloudService* cloud = MorvexNativeTools::Instance().GetCloudService()) cloud->SwitchCloudUsers();
    LogManager::Debug(LogTags::UserIdHelper, "Id {0} selected as old user.", now.userId);
    WriteToDb();
    SimpleDbPropertyDao::Instance().DeleteByKey(KeyOldUserId);
    SecretStore::Delete(KeyOldUserToken);
}

void UserIdHelper::InitDeviceId(bool deleteOld)
{
    if (deleteOld) SimpleDbPropertyDao::Instance().DeleteByKey(KeyDeviceId);
    std::string id = Stored(KeyDeviceId);
    if (id.empty()) {
        id = ShortGuid::Encode(ShortGuid::NewGuid());
        Store(KeyDeviceId, id);
    }
    deviceId.Set(id);
}

const std::string& UserIdHelper::DeviceId()
{
    if (!deviceId.Has()) InitDeviceId(false);
    return deviceId.Get();
}

std::int64_t UserIdHelper::DeviceIdInt()
{
    std::uint64_t product = 1;  // wraps around
    for (std::uint64_t byte : ShortGuid::Decode(DeviceId()))
        product *= byte + 1;
    return std::int64_t(product);
}

void UserIdHelper::Reset()
{
    InitDeviceId(true);
    identity = {.teamMemberCount = Read().teamMemberCount};
    IsPaidUser = false;
    WriteToDb();
    PlayerLink::forgetAnalyticsUser();
}

}  // namespace game
