/*
 * Plays the parts of the backend and the cloud for the code that handles consent and account
 * backup. The fixture hooks itself into BackendLink and puts its own Tools in place of the native
 * ones, so pings, consent records and cloud writes land in its fields. A cloud read stays open
 * until a test calls the stored callback, which lets a test choose between an answer, nonsense and
 * silence. Cloud() therefore has to run before answer() in each test that uses both.
 */
#include "engine/files/Preferences.h"
#include "game/core/account/CloudService.h"
#include "game/core/account/ConsentHelper.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/device/NativeToolsSupport.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/outward/NativeDialogs.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "tests/Player.h"

using namespace game;
using engine::Preferences;

namespace {

/// A player at a backend and a cloud that the test plays.
struct AccountTest : tests::Player {
    std::map<std::string, std::string> cloud;
    // The callback of the latest cloud read. It is empty until Cloud() has started the service,
    // and as long as nobody calls it the cloud counts as silent.
    std::function<void(const std::string&)> answer;
    std::vector<std::int64_t> told;
    int pings = 0;

    struct Tools : NativeToolsSupport {
        explicit Tools(AccountTest& test) : test(test) {}
        void ReadDataFromCloud(const std::string&, std::function<void(const std::string&)> callback) override
        {
            test.answer = std::move(callback);
        }
        void WriteDataToCloud(const std::string& key, const std::string& value) override { test.cloud[key] = value; }
        AccountTest& test;
    };

    AccountTest()
    {
        MorvexNativeTools::Set(std::make_unique<Tools>(*this));
        BackendLink::sendPing = [this] { ++pings; };
        BackendLink::sendConsents = [this](auto& records) {
            for (auto& record : records)
                told.push_back(record.userId);
        };
    }
    // The hooks are static and their lambdas capture this fixture or locals of a test, so they
    // would dangle in the next test if they stayed set.
    ~AccountTest() override
    {
        BackendLink::sendPing = nullptr;
        BackendLink::sendConsents = nullptr;
        NativeDialogs::showConsent = nullptr;
    }

    void LogIn(std::int64_t id, const std::string& token, const std::string& facebookId = "")
    {
        auto& user = UserIdHelper::Instance();
        user.SetUserId(id);
        user.SetToken(token);
        user.SetFacebookId(facebookId);
        user.WriteToDb();
    }
    CloudService& Cloud()
    {
        MorvexNativeTools::Instance().StartCloudService();
        return *MorvexNativeTools::Instance().GetCloudService();
    }
    static std::string Users() { return Preferences::GetString(PlayerPrefsKeys::CONSENT_USERS); }
};

TEST_F(AccountTest, ConsentIsGivenByTheButtonOnly)
{
    auto& consent = ConsentHelper::Instance();
    int shown = 0, accepted = 0;
    // Counts a popup only if its texts contain a privacy link, so shown == 1 checks both at once.
    NativeDialogs::showConsent = [&](const ConsentTexts& texts) { shown += !texts.privacyUrl.empty(); };
    consent.Init([&] { ++accepted; });
    LogIn(42, "t");
    consent.ShowConsentPopup();
    ConsentHelper::OnTapConsentPopup();
    EXPECT_EQ(shown, 1);
    EXPECT_TRUE(consent.ShouldShowConsentPopup());

    ConsentHelper::OnAcceptConsentPopup();
    // A second tap on the button must change nothing: the callback still counts one and the list
    // still has one entry.
    ConsentHelper::OnAcceptConsentPopup();
    EXPECT_EQ(accepted, 1);
    EXPECT_FALSE(consent.ShouldShowConsentPopup());
    // An entry is user id, time of consent in milliseconds and a flag for the backend's
    // confirmation: 1704110400 seconds become 1704110400000, and 0 means not confirmed yet.
    EXPECT_EQ(Users(), "42:1704110400000:0");
    EXPECT_EQ(told.front(), 42);
}

TEST_F(AccountTest, ConsentIsSentUntilTheBackendConfirms)
{
    auto& consent = ConsentHelper::Instance();
    // User 1 is confirmed and user 2 has no time, so has not agreed. That leaves 3 as the one to
    // send, and the second call does not send it again while the first is unanswered.
    Preferences::Set(PlayerPrefsKeys::CONSENT_USERS, "1:5000:1,2::0,3:5000:0");
    consent.SendConsentData();
    consent.SendConsentData();
    EXPECT_THAT(told, testing::ElementsAre(3));
    consent.ConsumeConsentUser(3);
    EXPECT_EQ(Users(), "1:5000:1,2::0,3:5000:1");

    consent.AddConsentUser(0);
    consent.AddConsentUser(2);
    // User 0 is not added and 2 keeps its entry, but 3 loses both time and confirmation and has to
    // be asked again.
    consent.AddConsentUser(3);
    EXPECT_EQ(Users(), "1:5000:1,2::0,3::0") << "the backend forgot the third";

    Preferences::Set(PlayerPrefsKeys::CONSENT_USERS, "9:5000:0");
    told.clear();
    consent.TrySendCommandsAgain();
    consent.TrySendCommandsAgain();
    Seconds(6.1);
    EXPECT_THAT(told, testing::ElementsAre(9));
    // The first pause ended within 6.1 seconds. This one outlasts 6.1 but ends within 12.2, and a
    // direct SendConsentData() in between sends nothing either.
    consent.TrySendCommandsAgain();
    Seconds(6.1);
    consent.SendConsentData();
    EXPECT_EQ(told.size(), 1u) << "each pause is longer than the last one";
    Seconds(6.1);
    EXPECT_EQ(told.size(), 2u);
}

TEST_F(AccountTest, ASilentCloudHoldsTheLoginForFiveSeconds)
{
    CloudService& service = Cloud();
    Seconds(4.9);
    EXPECT_FALSE(service.IsCloudServiceReady());
    Seconds(0.2);
    EXPECT_TRUE(service.IsCloudServiceReady());
    EXPECT_EQ(pings, 1);
}

TEST_F(AccountTest, TheCloudBringsAccountsBack)
{
    // The text holds a mark for the social account, the guest's id and token, then the social
    // account's id, token and network id. With "fb" in front 42 becomes active and the guest 17 is
    // set aside; without it 17 is active. Unreadable or empty text gives no user, but still ends
    // the waiting.
    const struct {
        const char* data;
        std::int64_t active, old;
    } cases[] = {{"fb:17:guest:42:token:me", 42, 17}, {":17:guest:0::", 17, 0}, {"nonsense", 0, 0}, {"", 0, 0}};
    for (const auto& it : cases) {
        UserIdHelper::Instance().Reset();
        UserIdHelper::Instance().SetOldUserId(0);
        MorvexNativeTools::Set(std::make_unique<Tools>(*this));
        CloudService& service = Cloud();
        pings = 0;
        answer(it.data);
        EXPECT_TRUE(service.IsCloudServiceReady());
        EXPECT_EQ(service.ActiveCloudUser().UserId, it.active) << it.data;
        EXPECT_EQ(UserIdHelper::Instance().OldUserId(), it.old) << it.data;
        EXPECT_EQ(pings, 1);
    }
}

TEST_F(AccountTest, TheCloudKeepsBothAccounts)
{
    CloudService& service = Cloud();
    answer(":17:guest:42:token:me");
    LogIn(42, "token");
    service.UpdateCloudData();
    EXPECT_THAT(cloud, testing::IsEmpty()) << "the backup knows that account as the social network's";
    LogIn(18, "other");
    service.UpdateCloudData();
    EXPECT_EQ(cloud["CloudUser"], ":18:other:42:token:me");
    LogIn(43, "new", "you");
    service.UpdateCloudData();
    // Each write joins the current account with the other half of the cloud's answer, not of the
    // last write, so the guest is 17 again and not 18.
    EXPECT_EQ(cloud["CloudUser"], "fb:17:guest:43:new:you");
    CloudService::ClearCloudData();
    EXPECT_EQ(cloud["CloudUser"], "");
}

}  // namespace
