/*
 * Keeps the player's consent in the preferences, together with a list of backend users and whether
 * the backend has confirmed each one. Accepting the popup stores the time, gives it to the listed
 * users without one, adds the current user and sends what is unconfirmed. A confirmation marks the
 * user as sent through ConsumeConsentUser, while TrySendCommandsAgain waits and sends again after
 * a failure. `told` lives only in memory and prevents repeated sending in between, whereas the
 * Sent flag is stored and lasts.
 */
#include "game/core/account/ConsentHelper.h"

#include <algorithm>

#include "engine/core/Clock.h"
#include "engine/files/Preferences.h"
#include "engine/files/Texts.h"
#include "game/core/Numbers.h"
#include "game/core/TextParts.h"
#include "game/core/account/CloudService.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Constants.h"
#include "game/core/identity/Settings.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/logging/LogManager.h"
#include "game/core/outward/Analytics.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/stores/PlayerPrefsKeys.h"

namespace game {

namespace {

constexpr int Accepted = 1;

constexpr DebugLog<LogTags::ConsentHelper> Tell;

void SendPopupEvent(int accepted)
{
    Analytics::Send({.name = "ConsentPopup", .value = accepted});
}

}  // namespace

std::string ConsentData::ToString() const
{
    return std::to_string(UserId) + ":" + Timestamp + ":" + (Sent ? "1" : "0");
}

ConsentData ConsentData::Parse(const std::string& text)
{
    auto parts = Split(text, ':');
    // Text without exactly three parts becomes a record for user 0 with no time, which
    // SendConsentData passes over.
    if (parts.size() != 3) return {};
    return {ParseLong(parts[0]), parts[1], parts[2] == "1"};
}

bool ConsentHelper::ShouldShowConsentPopup() const
{
    return Preferences::GetInt(PlayerPrefsKeys::CONSENT_STATUS) == 0;
}

void ConsentHelper::MarkShowConsent()
{
    // Only the status is reset; the time of the last consent and the list of users stay.
    Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 0);
    Tell("MarkShowConsent");
}

bool ConsentHelper::IsInitialConsentAccepted() const
{
    return Preferences::GetInt(PlayerPrefsKeys::CONSENT_INITIAL) == Accepted;
}

void ConsentHelper::AcceptInitialConsent()
{
    Preferences::Set(PlayerPrefsKeys::CONSENT_INITIAL, Accepted);
    Tell("AcceptInitialConsent");
}

void ConsentHelper::ShowConsentPopup()
{
    Tell("ShowConsentPopup");
    const std::string site = Settings::Get("WebSite", "https://localhost");
    MorvexNativeTools::Instance().ShowConsentPopup(Texts::Get("ConsentTitle"), Texts::Get("ConsentContent"),
                                                   Texts::Get("ConsentOkButton"), Texts::Get("ConsentTerms"),
                                                   Texts::Get("ConsentPrivacy"), site + "/privacy-policy",
                                                   site + "/terms-of-services");
}

void ConsentHelper::AddConsentUser(std::int64_t userId)
{
    if (userId == 0) return;
    Tell("Add Consent User. UserId:{0}", userId);
    // Without this, SendConsentData would skip the user as already told in this run.
    told.erase(userId);
    auto users = Load();
    // The backend no longer has what it once confirmed: the next consent counts for it.
    for (ConsentData& user : users)
        if (user.UserId == userId && user.Sent) user = {userId, "", false};
    Save(users);
    AddConsentData({userId, "", false});
}

void ConsentHelper::AddConsentData(const ConsentData& data)
{
    auto users = Load();
    // One entry for each user: a known id keeps its time and its Sent flag, and the new data is
    // dropped.
    for (const ConsentData& user : users)
        if (user.UserId == data.UserId) return;
    users.push_back(data);
    Save(users);
}

void ConsentHelper::UpdateConsentUserTimestamps()
{
    const std::string timestamp = Preferences::GetString(PlayerPrefsKeys::CONSENT_TIMESTAMP);
    auto users = Load();
    for (ConsentData& user : users)
        if (user.Timestamp.empty()) user.Timestamp = timestamp;
    Save(users);
}

void ConsentHelper::ConsumeConsentUser(std::int64_t userId)
{
    // Any confirmation shows that the backend answers, so the next failure begins again with the
    // shortest wait, even if this user isn't in the list.
    failures = 0;
    auto users = Load();
    auto user = std::ranges::find(users, userId, &ConsentData::UserId);
    if (user == users.end()) return;
    user->Sent = true;
    Tell("Consume Consent User. UserId:{0} Timestamp:{1} Sent:{2} ", userId, user->Timestamp, user->Sent);
    Save(users);
}

void ConsentHelper::SendConsentData()
{
    std::vector<ConsentRecord> records;
    for (const ConsentData& user : Load()) {
        const std::int64_t timestamp = ParseLong(user.Timestamp);
        // The insert has to stay last: it marks the user as told, which must not happen to one who
        // is left out for lack of a time and has to be sent later.
        if (timestamp <= 0 || user.Sent || !told.insert(user.UserId).second) continue;
        records.push_back({timestamp, user.UserId});
        Tell("Send Consent Data. UserId:{0} Timestamp:{1} ", user.UserId, timestamp);
    }
    if (!records.empty() && BackendLink::sendConsents) BackendLink::sendConsents(records);
}

void ConsentHelper::TrySendCommandsAgain()
{
    // One wait at a time: several failures in a row neither start parallel waits nor raise the
    // count.
    if (!sendAgain.IsRunning()) sendAgain = RoutineRunner::Instance().Start(WaitAndSendConsentData(), nullptr);
}

Routine ConsentHelper::WaitAndSendConsentData()
{
    constexpr int MostDoublings = 6;
    // The count doubles with each failure: 1, 2, 4 pauses and so on, up to 64 from the seventh on.
    // The cap also keeps the shift within the range of int. `failures` is raised once for each
    // wait, not for each pause.
    for (int pauses = 1 << std::min(failures++, MostDoublings); pauses > 0; --pauses) {
        co_await Constants::OneSecond;
        co_await CloudService::GetCloudWaitForSeconds();
    }
    // A failure inside may start the next wait.
    sendAgain = {};
    // Lets the unconfirmed users through again; confirmed ones are still held back by their Sent
    // flag.
    told.clear();
    SendConsentData();
}

void ConsentHelper::OnAcceptConsentPopup()
{
    Tell("OnAcceptConsentPopup");
    SendPopupEvent(1);
    // Cut to whole seconds before it becomes milliseconds: 1700000000.9 gives "1700000000000".
    const std::string timestamp = std::to_string(std::int64_t(Clock::Utc()) * 1000);
    Tell("Consent Accepted. Timestamp:{0}", timestamp);
    Preferences::Set(PlayerPrefsKeys::CONSENT_TIMESTAMP, timestamp);
    Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, Accepted);

    auto& helper = Instance();
    // Reads the time back from the preferences, so it has to come after the time is stored. A
    // current user who is already listed gets the time here, as AddConsentData below changes no
    // existing entry.
    helper.UpdateConsentUserTimestamps();
    if (std::int64_t user = UserIdHelper::Instance().UserId(); user != 0) {
        if (!helper.IsInitialConsentAccepted()) helper.AcceptInitialConsent();
        AddConsentData({user, timestamp, false});
        helper.SendConsentData();
    }
    Preferences::Save();
    // The member is emptied before the call, so the callback runs once and may itself register the
    // next one.
    if (auto callback = std::exchange(helper.onAcceptCallback, nullptr)) callback();
}

void ConsentHelper::OnTapConsentPopup()
{
    Tell("OnTapConsentPopup");
    SendPopupEvent(0);
}

std::vector<ConsentData> ConsentHelper::Load()
{
    std::vector<ConsentData> users;
    const std::string stored = Preferences::GetString(PlayerPrefsKeys::CONSENT_USERS);
    if (stored.empty()) return users;
    for (const std::string& piece : Split(stored, ','))
        users.push_back(ConsentData::Parse(piece));
    return users;
}

void ConsentHelper::Save(const std::vector<ConsentData>& users)
{
    std::string text;
    for (const ConsentData& user : users)
        text += (text.empty() ? "" : ",") + user.ToString();
    // An empty list leaves the stored text untouched, so this can't be used to clear it.
    if (text.empty()) return;
    Tell("Save consent data:{0} ", text);
    Preferences::Set(PlayerPrefsKeys::CONSENT_USERS, text);
}

}  // namespace game
