/*
 * Keeps the player's identity in a cache that `Read` fills at first use, and moves it between the
 * database and the secret store. The setters change just the cache; `WriteToDb` makes their
 * changes last, tokens first and then the ids in one transaction. Accounts set aside form a queue:
 * `oldUserId` is its head and `olderUserIds` the rest. `SaveCurrentUserIdAndToken` puts the
 * playing account at the head, and `LoadOldUser` plays the head again, which moves the queue up.
 */
#include "game/core/identity/UserIdHelper.h"

#include "engine/files/SecretStore.h"
#include "game/Prelude.h"
#include "game/core/TextParts.h"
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

namespace game {

namespace {

void StoreSecret(const char* key, const std::string& token)
{
    if (token.empty())
        SecretStore::Delete(key);
    else
        SecretStore::Set(key, token);
}

/// A secret of the account whose id is in the database. That can't change in one step with it, and the game may be
/// killed between: so those of former accounts stay until the next start, a line each that begins with the account's
/// id.
class AccountSecret {
public:
    explicit AccountSecret(const char* key) : key(key) {}

    // With "7 abc" and "5 xyz" as lines, account 5 gets "xyz". The blank belongs to what is
    // compared, so that 5 doesn't match a line of 57. The first match counts, which is the newest,
    // as `Store` puts its line in front.
    std::string Of(std::int64_t account) const
    {
        const std::string start = std::to_string(account) + " ";
        for (const std::string& line : Split(SecretStore::Get(key), '\n')) {
            if (line.starts_with(start)) return line.substr(start.size());
            if (line.find(' ') == line.npos) return line;  // of a game that kept only this one
        }
        return "";
    }
    void Store(std::int64_t account, const std::string& secret) const
    {
        // An empty secret erases nothing here: the account's former line stays until
        // `ForgetOthers` runs. An unchanged one isn't written again, so lines don't pile up.
        if (account == 0 || secret.empty() || Of(account) == secret) return;
        const std::string others = SecretStore::Get(key);
        // No id is stored without it.
        if (!SecretStore::Set(key, std::to_string(account) + " " + secret + (others.empty() ? "" : "\n" + others)))
            DatabaseManager::Instance().HoldBackUntil(SecretStore::Save);
    }
    // Writes the lines anew for these accounts alone. A line without an id gets one by this, as
    // `Of` returns it for whichever account is asked: "abc" becomes "7 abc". If nothing is kept,
    // the key is deleted.
    void ForgetOthers(const std::vector<std::int64_t>& accounts) const
    {
        std::string kept;
        for (std::int64_t account : accounts)
            if (const std::string own = Of(account); account != 0 && !own.empty())
                kept += (kept.empty() ? "" : "\n") + std::to_string(account) + " " + own;
        StoreSecret(key, kept);
    }

private:
    const char* key;
};

const AccountSecret backendToken{UserIdHelper::KeyUserToken}, networkToken{UserIdHelper::KeyFacebookToken},
    oldToken{UserIdHelper::KeyOldUserToken};

}  // namespace

UserIdHelper::UserIdHelper() : IsPaidUser(InventoryHelper::Instance().IsUserTypeExists(USER_TYPE_PAID))
{
    if (DatabaseManager::Instance().KnowsFile()) {
        // Each account in the queue needs its token again when its turn comes, so the whole queue
        // is kept, not just its head.
        std::vector<std::int64_t> waiting{oldUserId};
        for (const std::string& id : Split(olderUserIds, ' '))
            waiting.push_back(ParseLong(id));
        oldToken.ForgetOthers(waiting);
        backendToken.ForgetOthers({userId});
        // 0 is skipped by `ForgetOthers`, so without a stored `facebookId` the network's token is
        // deleted.
        networkToken.ForgetOthers({facebookId.Get().empty() ? 0 : userId.Get()});
    }
    InitDeviceId(false);
}

bool UserIdHelper::CanStoreAccount()
{
    return SecretStore::CanBeWritten() && DatabaseManager::Instance().CanBeWritten();
}

UserIdHelper::Identity& UserIdHelper::Read()
{
    if (!identity) ReadFromDb();
    return *identity;
}

// Replaces the whole cache: what the setters changed since the last `WriteToDb` is lost. The
// tokens are looked up by the stored `userId`.
void UserIdHelper::ReadFromDb()
{
    identity = {.userId = userId,
                .teamId = teamId,
                .token = backendToken.Of(userId),
                .facebookId = facebookId,
                .facebookToken = networkToken.Of(userId),
                .facebookName = facebookName,
                .nickName = nickName,
                .teamName = teamName,
                .teamMemberCount = teamMemberCount};
}

void UserIdHelper::WriteToDb()
{
    const Identity& now = Read();
    // Before the transaction: if the game is killed in between, the database still names the
    // former account, whose line is still there. The other way round an id could be stored without
    // its token.
    backendToken.Store(now.userId, now.token);
    networkToken.Store(now.userId, now.facebookToken);
    Transaction transaction;
    userId = now.userId;
    facebookId = now.facebookId;
    facebookName = now.facebookName;
    teamId = now.teamId;
    teamName = now.teamName;
    nickName = now.nickName;
    teamMemberCount = now.teamMemberCount;
    // The player is back in the account that was set aside, so it waits no longer and the next one
    // moves up, in the same transaction as the id.
    if (now.userId == OldUserId()) ForgetOldUser();
    transaction.Commit();
    LogManager::Debug(LogTags::UserIdHelper, "User Id {0} (FB:{1}) and Tokens Updated to DB.", now.userId,
                      now.facebookId);
}

void UserIdHelper::UpdateUserTeam(std::int64_t newTeamId, const std::string& newTeamName, int memberCount)
{
    Identity& now = Read();
    // Taken before the cache is overwritten, as is the comparison below; afterwards nothing would
    // tell the former team from the new one.
    const std::int64_t former = now.teamId;
    bool isNews = former != newTeamId || now.teamName != newTeamName || now.teamMemberCount != memberCount;
    Transaction transaction;
    teamId = now.teamId = newTeamId;
    teamName = now.teamName = newTeamName;
    teamMemberCount = now.teamMemberCount = memberCount;
    FastPropertiesHelper::Instance().SetIsInSocialTeam(newTeamId != 0);
    transaction.Commit();
    PlayerLink::setPushTag(Constants::PushTeamIdTag, std::to_string(newTeamId));
    LogManager::Debug(LogTags::UserIdHelper, "Team is {0}-{1}-{2} stored.", newTeamId, newTeamName, memberCount);
    // After the commit, so that the new team is in the cache and the database when this is told.
    // The same values again are stored but not told.
    if (isNews) PlayerLink::teamChanged(former);
}

void UserIdHelper::UpdateNickName(const std::string& name)
{
    Identity& now = Read();
    // An empty name is ignored, so this can't clear the nickname. A new one is stored at once,
    // without `WriteToDb`.
    if (name.empty() || name == now.nickName) return;
    nickName = now.nickName = name;
    LogManager::Debug(LogTags::UserIdHelper, "Nick Name:{0} stored.", name);
    PlayerLink::nickNameChanged();
}

std::string UserIdHelper::OldUserToken() const
{
    return OldUserId() > 0 ? oldToken.Of(OldUserId()) : "";
}

void UserIdHelper::SetOldUserToken(const std::string& token)
{
    oldToken.Store(OldUserId(), token);
}

void UserIdHelper::SaveCurrentUserIdAndToken()
{
    Transaction transaction;
    // The former head goes in front of the rest. With 5 set aside, "3 " behind it and 7 playing,
    // `olderUserIds` becomes "5 3 " and `oldUserId` 7.
    if (OldUserId() != 0) olderUserIds = std::to_string(OldUserId()) + " " + olderUserIds.Get();
    SetOldUserId(UserId());
    // `SetOldUserToken` files the token under `OldUserId()`, so the id has to be set before it.
    SetOldUserToken(Token());
    transaction.Commit();
    LogManager::Debug(LogTags::UserIdHelper, "User Id {0} and Token {0} stored as old userId.", UserId());
}

void UserIdHelper::LoadOldUser()
{
    Identity& now = Read();
    // Team and nickname stay as they are in the cache. If nobody is set aside this is 0, and the
    // player has no account afterwards.
    now.userId = OldUserId();
    now.token.clear();
    now.facebookId.clear();
    now.facebookToken.clear();
    now.facebookName.clear();
    if (now.userId > 0) {
        // Read before `WriteToDb` below, which moves the queue up, so that `OldUserId()` then
        // means another account.
        now.token = OldUserToken();
        InboxDAO::Instance().LoadFromFile(std::to_string(now.userId));
        PlayerLink::setPushTag(Constants::PushUserIdTag, std::to_string(now.userId));
    }
    if (CloudService* cloud = MorvexNativeTools::Instance().GetCloudService()) cloud->SwitchCloudUsers();
    LogManager::Debug(LogTags::UserIdHelper, "Id {0} selected as old user.", now.userId);
    WriteToDb();
    // `WriteToDb` has taken this account out of the queue, so the id asked for here is that of the
    // next one waiting, or 0.
    waitsToo = OldUserId() != 0;  // it did before
}

/// His token stays until the next start: the game may be killed before this is stored for good.
void UserIdHelper::ForgetOldUser()
{
    // From "5 3 " the 5 becomes the old user and "3 " remains. A text without a blank holds no
    // one, so the old user is cleared as well.
    const std::string older = olderUserIds;
    const std::size_t blank = older.find(' ');
    if (blank == older.npos) return oldUserId.Clear();
    oldUserId = ParseLong(older.substr(0, blank));
    olderUserIds = older.substr(blank + 1);
}

void UserIdHelper::InitDeviceId(bool deleteOld)
{
    if (deleteOld || !deviceId.IsStored()) deviceId = ShortGuid::Encode(ShortGuid::NewGuid());
}

std::string UserIdHelper::DeviceId()
{
    InitDeviceId(false);
    return deviceId;
}

std::int64_t UserIdHelper::DeviceIdInt()
{
    // Unsigned, because a signed overflow would be undefined. Each byte counts one more than its
    // value, so that a single zero byte doesn't make the product 0: bytes 0, 1 and 2 give 1 * 2 *
    // 3 = 6. The result can be negative.
    std::uint64_t product = 1;  // wraps around
    for (std::uint64_t byte : ShortGuid::Decode(DeviceId()))
        product *= byte + 1;
    return std::int64_t(product);
}

void UserIdHelper::Reset()
{
    InitDeviceId(true);
    // The right side is built before the assignment, so the count still comes from the former
    // identity; the rest becomes empty or 0.
    identity = Identity{.teamMemberCount = Read().teamMemberCount};
    IsPaidUser = false;
    // With `userId` 0 no token is stored or erased. Accounts that are set aside keep waiting.
    WriteToDb();
}

}  // namespace game
