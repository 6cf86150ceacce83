/*
 * Checks what the game remembers about a player's progress and adverts, and what it tells outside
 * services about them. Listener takes the place of both services and notes their calls in one
 * list, so their order can be checked too. Pass goes through the steps of a level's end and
 * returns what was told since the last look. Saved files, settings and answers from the
 * publisher's server are also fed in damaged or odd, to see that the game keeps to usable values.
 */
#include <nlohmann/json.hpp>

#include "engine/core/Jobs.h"
#include "engine/network/Http.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/Settings.h"
#include "game/publisher/engagement/AnalyticsManager.h"
#include "game/publisher/engagement/CheckInternet.h"
#include "game/publisher/engagement/Engagement.h"
#include "game/publisher/partners/Partners.h"
#include "game/publisher/records/DataSaveManager.h"
#include "game/publisher/records/LeanCloudMgr.h"
#include "tests/map/MapScreen.h"

using namespace game;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

/// Everybody whom the game tells something.
struct Listener : IAttribution, ICloudStorage {
    std::vector<std::string> heard;
    nlohmann::json record;

    Listener()
    {
        // The services are reached through global pointers, so the destructor has to clear them
        // before this object is gone.
        Partners::Attribution = this;
        Partners::CloudStorage = this;
    }
    ~Listener() override
    {
        Partners::Attribution = nullptr;
        Partners::CloudStorage = nullptr;
    }
    void Start(const std::string&, const std::string&) override { heard.push_back("start"); }
    void Send(const std::string& event, const std::string&) override { heard.push_back(event); }
    // Notes nothing, so a `start` in the list comes from the call with two arguments.
    void Start(const std::string&, const std::string&, const std::string&) override {}
    void Save(const std::string& recordClass, const nlohmann::json& fields) override
    {
        heard.push_back(recordClass);
        record = fields;
    }
    // Empties the list as well, so the next check sees only what came after.
    std::vector<std::string> Take() { return std::exchange(heard, {}); }
};

struct RecordsTest : tests::MapScreen {
    std::string file = Files::HomeFolder() + "/PlayerData.data";
    Listener partners;

    static const PlayerData& Data() { return DataSaveManager::Instance().Data(); }
    static void SeeAdverts(int interstitials, int videos)
    {
        for (int i = 0; i < interstitials; ++i)
            DataSaveManager::Instance().PlayInterstitalAds();
        for (int i = 0; i < videos; ++i)
            DataSaveManager::Instance().PlayRewardedAds();
    }
    /// As the end of a level tells it.
    std::vector<std::string> Pass(int level)
    {
        WinUpTo(level);
        Engagement::Instance().PassMilestone(level);
        Engagement::Instance().OnLevelPass();
        return partners.Take();
    }
};

TEST_F(RecordsTest, TheCountersOutliveTheGameAndABrokenFile)
{
    WinUpTo(40);
    EXPECT_EQ(Data().CurLevel, 40);
    SeeAdverts(200, 0);  // as many jobs
    DataSaveManager::Instance().PassLevel(70);
    // Saving goes through jobs. Without waiting for them the restart could read an older file.
    Jobs::Finish();
    Restart();
    EXPECT_EQ(Data().InterCount, 200);
    EXPECT_TRUE(DataSaveManager::Instance().Evented(70));
    EXPECT_FALSE(DataSaveManager::Instance().Evented(75));

    // Among these are text cut short, a list in place of an object and a word in place of a
    // number. Each costs the whole record and one error, and the game goes on from fresh values.
    for (const char* broken : {"", "{", "[1]", R"({"InterCount": "many"})"}) {
        Files::Write(file, broken);
        Restart();
        EXPECT_EQ(Data().InterCount, 0);
        EXPECT_EQ(Data().dictPassedLevel.size(), 13u);
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("begin anew"))) << broken;
    }
}

TEST_F(RecordsTest, MilestonesAreToldOnceAndAfterTheirServiceHasStarted)
{
    EXPECT_THAT(Pass(10), ElementsAre("start", "Level_10", "pass_level_10"));
    EXPECT_THAT(Pass(10), IsEmpty());
    // `PassLevel` is the class of a cloud record, not an event. In these tests it comes at
    // multiples of 30 and doesn't depend on the milestone beside it.
    EXPECT_THAT(Pass(30), ElementsAre("Level_30", "pass_level_30", "PassLevel"));
    EXPECT_THAT(Pass(35), IsEmpty());
    EXPECT_EQ(partners.record["level"], 30);
}

TEST_F(RecordsTest, LaterMilestonesAreOnlyThoseOfPlayersWhoSeeAdverts)
{
    // One interstitial short: with 45 and 20 the milestone at level 100 is told.
    SeeAdverts(44, 20);
    EXPECT_THAT(Pass(90), ElementsAre("start", "PassLevel"));
    SeeAdverts(1, 0);
    EXPECT_THAT(Pass(90), ElementsAre("PassLevel")) << "it doesn't come later";
    EXPECT_THAT(Pass(100), ElementsAre("Level_100", "pass_level_100"));
    // A version that isn't a plain number stops the milestone; the number below lets the next one
    // through.
    Settings::Set("ApplicationVersion", "2.0 beta");
    EXPECT_THAT(Pass(110), IsEmpty());
    Settings::Set("ApplicationVersion", "20240301");
    EXPECT_THAT(Pass(120), ElementsAre("Level_120", "pass_level_120", "PassLevel"));
}

TEST_F(RecordsTest, ThePublishersServerMovesTheRulesAndOddAnswersDont)
{
    Engagement& engagement = Engagement::Instance();
    engagement.ReadConfig("20|4|20250101\r\n");
    // Too few parts, too many, no number, or one of eleven digits, which doesn't fit 32 bits.
    // `1|x|3` begins well, yet its first number mustn't be taken over either.
    for (const char* odd : {"", "1|2", "1|2|3|4", "1|x|3", "<html>", "99999999999|1|1"})
        engagement.ReadConfig(odd);
    EXPECT_EQ(TakeErrors().size(), 6u);
    EXPECT_EQ(engagement.initSDKLevel, 20);
    EXPECT_EQ(engagement.engageVersionCode, 20250101);
    // Level 10 started the service in the tests above; the new rules have moved that to 20.
    EXPECT_THAT(Pass(10), IsEmpty()) << "the service hasn't started";
    EXPECT_THAT(Pass(20), ElementsAre("start", "Level_20", "pass_level_20"));
    SeeAdverts(45, 20);
    EXPECT_THAT(Pass(100), IsEmpty()) << "the game is too old";

    Settings::Set("PublisherAddress", "http://publisher.example/");
    engagement.RemoteConfig();
    EXPECT_EQ(Http::Outstanding(), 0) << "only over https";
}

TEST_F(RecordsTest, PlayersOfACampaignAreToldOnceMore)
{
    AnalyticsManager::JsonTest(R"({"media_source": "adaction_int", "campaign_id": "7", "campaign": 3})");
    // No adverts were seen, so the milestone itself is missing from the list.
    EXPECT_THAT(Pass(120), ElementsAre("start", "PassLevel"));
    EXPECT_THAT(Pass(150), ElementsAre("EngageEvent", "EngageEvent", "PassLevel"));
    EXPECT_THAT(Pass(180), ElementsAre("PassLevel"));
}

TEST_F(RecordsTest, APurchaseCountsWithItsUnits)
{
    LeanCloudMgr::Purchase({.productId = "com.maker.dazzrow.bundle13", .title = "Big bundle"});
    LeanCloudMgr::Purchase({.productId = "com.maker.dazzrow.1"});
    LeanCloudMgr::Purchase({.productId = "unknown", .title = "Odd"});
    EXPECT_THAT(partners.Take(), ElementsAre("Purchase", "Purchase", "Purchase"));
    // 13 units from the end of the first id, 1 from the second and none from the third.
    EXPECT_EQ(partners.record["pay"], 14);
    EXPECT_EQ(partners.record["item_name"], "Odd");
}

TEST_F(RecordsTest, WithoutANetworkTheGameSaysSoAndQuits)
{
    struct Case {
        const char* server;
        Device::Reach reach;
        const char* dialog;
    };
    // Being offline matters only for a server reached over https. Neither the local address nor a
    // phone with mobile data brings the dialog.
    for (const Case& that : {Case{"", Device::Reach::None, ""}, Case{"http://127.0.0.1:9/", Device::Reach::None, ""},
                             Case{"https://game.example/", Device::Reach::Mobile, ""},
                             Case{"https://game.example/", Device::Reach::None, "NeedsNetworkDialog"}}) {
        Settings::Set("AdministrationAddress", that.server);
        // Keeps its own copy of the value, since the function stays in place after the loop, when
        // the case is gone.
        Device::reachability = [reach = that.reach] { return reach; };
        CheckInternet check;
        Open();
        check.MapEntered();
        Seconds(2);
        EXPECT_EQ(OpenDialog(), that.dialog) << that.server;
    }
    EXPECT_FALSE(Device::QuitAsked());
    // Works on the dialog that the last case has left open, so that case has to stay last.
    CloseDialog();
    Seconds(1);
    EXPECT_TRUE(Device::QuitAsked());
    Settings::Set("AdministrationAddress", "");
}

}  // namespace
