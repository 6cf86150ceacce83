/*
 * Checks how the player reaches support, how the log is sent there, and how frame rates are
 * measured. A fake SDK writes its calls into a list, and the static hooks showOnMap and
 * sendLogFile are replaced by lambdas, so the tests see what would leave the game. These lambdas
 * refer to local variables, so each hook has to be cleared before its test ends.
 */
#include "game/core/developer/FPSMeter.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/outward/BackendLink.h"
#include "game/core/support/HelpshiftCallbacks.h"
#include "game/core/support/SupportHelper.h"
#include "game/core/support/SupportSdk.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct SupportTest : tests::Player {
    // The list belongs to the test and not to the Sdk, which is handed over to SupportHelper and
    // may be gone before the calls are compared.
    std::vector<std::string> calls;

    struct Sdk : SupportSdk {
        explicit Sdk(std::vector<std::string>& calls) : calls(calls) {}
        void Login(const std::string& identifier, const std::string& name) override
        {
            calls.push_back("login " + identifier + " " + name);
        }
        void SetName(const std::string&) override {}
        void RegisterDeviceToken(const std::string& token) override { calls.push_back("token " + token); }
        void RequestUnreadMessageCount() override {}
        // Fails on purpose: SupportHelper has to catch this, or the test would end with the
        // exception.
        void CheckIfConversationActive() override { throw std::runtime_error("no network"); }
        void ShowHelpCentre(const nlohmann::ordered_json&) override { calls.push_back("help"); }
        void ShowConversation(const nlohmann::ordered_json& options) override
        {
            calls.push_back("talk " + options.at("hs-custom-metadata").at("Team").get<std::string>());
        }
        void Quit() override { calls.push_back("quit"); }
        std::vector<std::string>& calls;
    };
};

TEST_F(SupportTest, OpensWhatThePlayerNeeds)
{
    // Without an SDK the first ShowHelpshift() does nothing, while the push token is kept and
    // handed over on Install(). With unread messages the conversation opens instead of the help
    // pages, and each opening logs in first.
    auto& support = SupportHelper::Instance();
    support.ShowHelpshift();
    support.RegisterPushTokenToHelpshift("abc");
    support.Install(std::make_unique<Sdk>(calls));
    support.ShowHelpshift();
    HelpshiftCallbacks::UpdateMapSettingsDisplay(2);
    support.ShowHelpshift();
    support.CheckIfConversationActive();
    EXPECT_THAT(calls, testing::ElementsAre("token abc", "login 0 Player", "help", "login 0 Player", "talk N/A"));

    bool unread = true;
    SupportHelper::showOnMap = [&](bool on) { unread = on; };
    // Turning the feature off also takes the sign off the map and removes the SDK.
    SupportHelper::ProcessFeatureFlag(false);
    SupportHelper::showOnMap = nullptr;
    EXPECT_FALSE(unread);
    EXPECT_FALSE(support.IsHelpshiftInstalled());
}

TEST_F(SupportTest, SendsTheLogOnlyWhenThereIsOne)
{
    std::vector<std::string> sent;
    // A log is sent only if it has a name and the packing worked. The first call lacks the name
    // and the second reports a failure. The name outlives that failure, so the third call can use
    // it.
    BackendLink::sendLogFile = [&](const std::string& name, const std::string& path) { sent = {name, path}; };
    HelpshiftCallbacks::OnLogsCompressed(true, "a.zip");
    SupportHelper::SetLogFileName("mine");
    HelpshiftCallbacks::OnLogsCompressed(false, "a.zip");
    EXPECT_THAT(sent, testing::IsEmpty());
    HelpshiftCallbacks::OnLogsCompressed(true, "a.zip");
    BackendLink::sendLogFile = nullptr;
    EXPECT_THAT(sent, testing::ElementsAre("mine", "a.zip"));
}

TEST_F(SupportTest, FrameRatesAreMeasuredBySecond)
{
    FPSMeter& meter = Make<FPSMeter>();
    // One frame more than the rate is fed in, 61 for 60, so that rounding can't leave a second
    // unfinished. The fall from 60 to 30 has to lower the minimum and count as a spike.
    for (float rate : {60.f, 60.f, 30.f})
        for (int i = 0; i <= int(rate); ++i)
            meter.CalculateFps(1 / rate, 1);
    EXPECT_NEAR(meter.MaximumFps(), 60, 0.1);
    EXPECT_LT(meter.MinimumFps(), 50);
    EXPECT_GE(meter.SpikeCount(), 1);
    meter.Reset();
    EXPECT_EQ(meter.MinimumFps(), 0);
    EXPECT_EQ(meter.AverageFps(), 0);
}

}  // namespace
