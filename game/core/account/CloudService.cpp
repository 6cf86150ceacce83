/*
 * Saves the guest and the Facebook account as one colon-separated record in the device's cloud and
 * reads it back at the start. Without a user id, the constructor asks the cloud and starts a
 * timer; the answer or the timeout, whichever is first, makes the service ready and pings the
 * backend. With a user id it is ready at once, and the answer only leads to an analytics event.
 * Later writes go through PrepareCloudData, which decides which account fills which half of the
 * record.
 */
#include "game/core/account/CloudService.h"

#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/core/database/Transaction.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/BackendLink.h"

namespace game {

namespace {

// The order is the layout of the stored record, and the lists in PrepareCloudData follow it by
// position. Moving an entry would misread records that are already in a cloud.
enum Field { Marker, GuestId, GuestToken, FbUserId, FbToken, FbId, FieldCount };
using Record = std::vector<std::string>;
constexpr const char* FB = "fb";

std::string Join(const Record& record)
{
    std::string text = record[0];
    for (int i = 1; i < FieldCount; ++i)
        text += ":" + record[i];
    return text;
}

/// For the log.
std::string WithoutTokens(const std::string& text)
{
    Record record = Split(text, ':');
    // Join reads all six fields, so a shorter text has to be filled up with empty ones first.
    record.resize(FieldCount);
    record[GuestToken].clear();
    record[FbToken].clear();
    return Join(record);
}

void SendCloudBackupEvent(const std::string& data)
{
    if (data.empty()) return;
    Analytics::Send({.name = "CloudBackup"});
}

// Callbacks and the timer look the service up here instead of holding `this`, because it may have
// been destroyed before they run. Null then means that there is nothing to do.
CloudService* Current()
{
    return MorvexNativeTools::Instance().GetCloudService();
}

}  // namespace

CloudService::CloudService()
{
    LogManager::Debug(LogTags::NativeToolsSupport, "CloudService is initialized.");
    ready = UserIdHelper::Instance().UserId() > 0;
    auto& tools = MorvexNativeTools::Instance();
    if (ready) {
        tools.ReadDataFromCloud(CloudUserKey, SendCloudBackupEvent);
        return;
    }
    tools.ReadDataFromCloud(CloudUserKey, [](const std::string& data) {
        if (Current()) Current()->OnCloudDataReceived(data);
    });
    checker = RoutineRunner::Instance().Start(CheckCloudService(), nullptr);
}

CloudService::~CloudService()
{
    checker.Stop();
}

Seconds CloudService::GetCloudWaitForSeconds()
{
    return Constants::IsIOS ? Constants::OneSecond : Constants::FiveSeconds;
}

Routine CloudService::CheckCloudService()
{
    co_await GetCloudWaitForSeconds();
    CloudService* service = Current();
    if (!service || service->ready) co_return;
    LogManager::Debug(LogTags::NativeToolsSupport, "CloudService read data is timeouted.");
    service->CloudServiceIsReady();
}

void CloudService::OnCloudDataReceived(const std::string& data)
{
    LogManager::Debug(LogTags::NativeToolsSupport, "Cloud data is received: {0}", WithoutTokens(data));
    checker.Stop();
    ParseCloudData(data);
    CloudServiceIsReady();
}

void CloudService::ParseCloudData(const std::string& data)
{
    const Record record = Split(data, ':');
    // Short data leaves both accounts as they were. Empty data is no error, since ClearCloudData
    // writes just that.
    if (record.size() < FieldCount) {
        if (!data.empty())
            LogManager::Warning(LogTags::NativeToolsSupport, "Exception on parsing cloud data: {0}", "too few fields");
        return;
    }
    fbActive = record[Marker] == FB;
    guestUser = {ParseLong(record[GuestId]), record[GuestToken], ""};
    fbUser = {ParseLong(record[FbUserId]), record[FbToken], record[FbId]};
    if (!fbActive || guestUser.UserId < 1 || guestUser.UserToken.empty()) return;
    // So that the guest account can be taken back after the social network is left.
    Transaction transaction;
    UserIdHelper::Instance().SetOldUserId(guestUser.UserId);
    UserIdHelper::Instance().SetOldUserToken(guestUser.UserToken);
    transaction.Commit();
}

// Can run twice, when the answer comes after the timeout. The second run pings again only if there
// is still no user id.
void CloudService::CloudServiceIsReady()
{
    ready = true;
    if (UserIdHelper::Instance().UserId() <= 0 && BackendLink::sendPing) BackendLink::sendPing();
}

void CloudService::UpdateCloudData()
{
    const std::string data = PrepareCloudData();
    if (data.empty()) return;
    LogManager::Debug(LogTags::NativeToolsSupport, "Update cloud data on user change: {0}", WithoutTokens(data));
    MorvexNativeTools::Instance().WriteDataToCloud(CloudUserKey, data);
}

std::string CloudService::PrepareCloudData() const
{
    auto& user = UserIdHelper::Instance();
    if (user.UserId() <= 0) return "";
    const std::string id = std::to_string(user.UserId());
    const std::int64_t oldId = user.OldUserId();
    // The old id is the guest's and the current one Facebook's: old 7 and current 42 give
    // "fb:7:token:42:token:facebookId". What is missing of the old account is taken from the guest
    // read from the cloud.
    if ((oldId > 0 && !user.WaitsToo()) || user.IsConnectedToFb()) {
        const std::string oldToken = user.OldUserToken();
        return Join({FB, std::to_string(oldId > 0 ? oldId : guestUser.UserId),
                     oldToken.empty() ? guestUser.UserToken : oldToken, id, user.Token(), user.FacebookId()});
    }
    // The current id is already the record's Facebook account, so writing it as the guest would
    // put one account in both halves. Otherwise a guest 42 without a known Facebook account gives
    // ":42:token:0::".
    if (fbUser.UserId == user.UserId()) return "";
    return Join({"", id, user.Token(), std::to_string(fbUser.UserId), fbUser.UserToken, fbUser.FacebookId});
}

std::string CloudService::Describe(const std::string& data)
{
    const Record record = Split(data, ':');
    if (record.size() < FieldCount) return "";
    return "G:" + record[GuestId] + " FB:" + record[FbUserId] + " (Active:" + (record[Marker] == FB ? "fb" : "guest") +
           ")";
}

void CloudService::ClearCloudData()
{
    MorvexNativeTools::Instance().WriteDataToCloud(CloudUserKey, "");
}

}  // namespace game
