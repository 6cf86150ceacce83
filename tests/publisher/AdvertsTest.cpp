/*
 * Drives the adverts manager through game time, first with a fake network that records what it is
 * asked, then with the house's own adverts on a simulated screen. The fake answers a load at once
 * but merely notes a show, so the test itself reports that a video was displayed or has paid. The
 * manager is a singleton and owns the network once started. Whether it shows an advert depends on
 * the levels won, the time since the last one, a payment under way and stored preferences.
 */
#include "engine/device/Device.h"
#include "engine/input/Input.h"
#include "game/core/outward/PurchaseLink.h"
#include "game/core/player/LevelHelper.h"
#include "game/publisher/adverts/AdsManager.h"
#include "game/publisher/adverts/AdvertCard.h"
#include "game/publisher/adverts/AdvertCounters.h"
#include "game/publisher/adverts/HouseAdverts.h"
#include "game/publisher/records/DataSaveManager.h"
#include "tests/Player.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct Network : IAdvertNetwork {
    Account account;
    bool fills = true;
    std::set<AdvertFormat> loaded;
    std::vector<AdvertFormat> shown;
    /// Game time of each time that a video was asked for.
    std::vector<int> loads;

    void Start(const Account& given, std::function<void()> started) override
    {
        account = given;
        started();
    }
    void Load(AdvertFormat format, const std::string&) override
    {
        if (format == AdvertFormat::Rewarded) loads.push_back(int(std::lround(Clock::Time())));
        // Entered before the event goes out, so that whoever hears it finds the advert loaded.
        if (fills) loaded.insert(format);
        Happened({format, fills ? AdvertEvent::Loaded : AdvertEvent::LoadFailed});
    }
    // A format stays loaded even after it was shown, so once the fake has filled, a refusal comes
    // from the manager's own rules.
    bool IsLoaded(AdvertFormat format) const override { return loaded.contains(format); }
    void Show(AdvertFormat format) override { shown.push_back(format); }
    void Hide(AdvertFormat) override {}
};

struct AdvertsTest : tests::Player {
    // Eleven wins are enough for an interstitial; the end of the first test shows that ten aren't.
    AdvertsTest() { WinUpTo(11); }
    static void WinUpTo(int level)
    {
        for (int won = 1; won <= level; ++won)
            LevelHelper::Instance().SaveOrUpdateLevel(won, 1000, 3);
    }
    Network& Start(bool fills = true)
    {
        auto made = std::make_unique<Network>();
        // The reference stays good after the move below, which hands over the pointer and leaves
        // the object where it is.
        Network& network = *made;
        network.fills = fills;
        ads.Start(std::move(made));
        // The first load is asked for after one second.
        Seconds(1.1);
        return network;
    }
    /// Whether one comes.
    static bool Interstitial(Network& network)
    {
        std::size_t before = network.shown.size();
        AdsManager::Instance().ShowInterstitialAd();
        Seconds(0.5);
        return network.shown.size() > before;
    }

    AdsManager& ads = AdsManager::Instance();
};

TEST_F(AdvertsTest, InterstitialsComeAfterTheFirstLevelsAndLeaveThePlayerTimeToPlay)
{
    Network& network = Start();
    EXPECT_TRUE(Interstitial(network));
    Seconds(30);
    EXPECT_FALSE(Interstitial(network));
    Seconds(60);
    EXPECT_TRUE(Interstitial(network));
    Seconds(91);
    ads.ShowRewardedAds([] {});
    // 91 seconds after an interstitial were enough before, so it is the video that holds this one
    // back.
    EXPECT_FALSE(Interstitial(network)) << "right after a video";
    Seconds(61);
    Preferences::Set("RemoveAds", 1);
    EXPECT_FALSE(Interstitial(network));
    ads.ShowRewardedAds([] {});
    EXPECT_EQ(network.shown.back(), AdvertFormat::Rewarded) << "videos stay for who has paid";
    Preferences::Delete("RemoveAds");
    Seconds(61);
    LevelHelper::Instance().Reset();
    WinUpTo(10);
    EXPECT_FALSE(Interstitial(network));
}

TEST_F(AdvertsTest, NoneComesBetweenThePlayerAndTheStore)
{
    Network& network = Start();
    PurchaseLink::isPaying = [] { return true; };
    EXPECT_FALSE(Interstitial(network));
}

TEST_F(AdvertsTest, AVideoPaysOnceAndTheNextOneWaits)
{
    std::string paid;
    ads.ShowRewardedAds([&] { paid += "before the start "; });
    Network& network = Start();
    ads.ShowRewardedAds([&] { paid += "first "; });
    ads.ShowRewardedAds([&] { paid += "double tap "; });
    // The second request came while the first video was up and is dropped, and the repeated reward
    // pays nothing.
    network.Happened({AdvertFormat::Rewarded, AdvertEvent::Displayed});
    network.Happened({AdvertFormat::Rewarded, AdvertEvent::Rewarded, "coins", 1});
    network.Happened({AdvertFormat::Rewarded, AdvertEvent::Rewarded, "coins", 1});
    Seconds(50);
    EXPECT_FALSE(ads.CanShowRewardedAds());
    ads.ShowRewardedAds([&] { paid += "too early "; });
    // 50 seconds after the video were too few; with these it is 61.
    Seconds(11);
    ads.ShowRewardedAds([&] { paid += "second"; });
    network.Happened({AdvertFormat::Rewarded, AdvertEvent::Rewarded, "coins", 1});
    EXPECT_EQ(paid, "first second");
    // Only the first video was reported as displayed, so one is counted though two have paid.
    EXPECT_EQ(AdvertCounters::RewardedAdsPlayCount, 1);
    EXPECT_EQ(DataSaveManager::Instance().Data().RewardedCount, 1);
}

TEST_F(AdvertsTest, ANetworkWithoutAdvertsIsAskedLessAndLess)
{
    Network& network = Start(false);
    EXPECT_FALSE(ads.CanShowRewardedAds());
    Seconds(2 + 4 + 8 + 16 + 32 + 64 + 64 + 1);
    // The wait doubles from 2 to 64 seconds and then stays there: 1 + 2 = 3, 3 + 4 = 7, up to 63 +
    // 64 = 127 and 127 + 64 = 191. The next load, at 255, is the first to be filled.
    EXPECT_THAT(network.loads, ElementsAre(1, 3, 7, 15, 31, 63, 127, 191));
    network.fills = true;
    Seconds(64);
    EXPECT_TRUE(ads.CanShowRewardedAds());
}

TEST_F(AdvertsTest, TheNetworkNeverSeesTheIdThatLogsThePlayerIn)
{
    const std::string user = Start().account.UserId;
    EXPECT_EQ(user.size(), 64u);
    // Searches the whole text, so the device's id would also be found with something put before or
    // after it.
    EXPECT_EQ(user.find(Device::UniqueId()), user.npos);
}

/// The adverts of the house, touched by a player.
struct HouseAdvertsTest : AdvertsTest {
    HouseAdvertsTest()
    {
        Device::SetScreenSize({720, 1280});
        ads.Start(std::make_unique<HouseAdverts>());
        Seconds(1.1);
    }
    // Counts frames, 60 to a second, because game time stands still during a video, as the first
    // test asserts.
    static void Wait(double seconds) { Frames(int(seconds * 60)); }
    static void Tap(Vec2 place)
    {
        Input::Press(place);
        Input::Release(place);
        Frames(3);
    }
    static constexpr Vec2 Cross{630, 90}, Middle{360, 640};
};

TEST_F(HouseAdvertsTest, AVideoStandsStillInTheBackgroundAndPaysAtItsEnd)
{
    int paid = 0;
    double before = Clock::Time();
    ads.ShowRewardedAds([&] { ++paid; });
    Wait(AdvertCard::VideoSeconds - 0.5);
    // Three taps and the back key take ten frames, about 0.17 seconds, so the half second that is
    // left isn't over when the checks come.
    Tap(Middle);
    Tap(Middle);
    Tap(Cross);
    Input::PressBack();
    Frames();
    FrameLoop::SetPaused(true);
    FrameLoop::SetPaused(false);
    EXPECT_TRUE(Interlude::IsOn());
    EXPECT_EQ(paid, 0);
    EXPECT_EQ(Clock::Time(), before);
    Wait(1);
    EXPECT_EQ(paid, 1) << "before it is closed: a game that is killed now has stored it";
    Tap(Cross);
    EXPECT_FALSE(Interlude::IsOn());
    EXPECT_EQ(Find("Advert"), nullptr);
    EXPECT_EQ(paid, 1);
    // The two taps in the middle count, those on the cross don't.
    EXPECT_EQ(AdvertCounters::RewardedAdsClickCount, 2);
    Seconds(61);
    EXPECT_TRUE(ads.CanShowRewardedAds());
}

TEST_F(HouseAdvertsTest, ASmallOneStandsBesideTheGame)
{
    ads.ShowMREC();
    ads.ShowMREC();
    EXPECT_NE(Find("SmallAdvert"), nullptr);
    EXPECT_FALSE(Interlude::IsOn());
    // One hide is enough after two shows, so the second show must not add another advert.
    ads.HideMREC();
    Frames();
    EXPECT_EQ(Find("SmallAdvert"), nullptr);
}

TEST_F(HouseAdvertsTest, TheBackKeyClosesAnInterstitialOnceItMay)
{
    ads.ShowInterstitialAd();
    Seconds(0.3);
    Frames(2);
    ASSERT_TRUE(Interlude::IsOn());
    Input::PressBack();
    Frames(2);
    EXPECT_TRUE(Interlude::IsOn());
    Wait(AdvertCard::InterstitialSeconds);
    Input::PressBack();
    Frames(2);
    EXPECT_FALSE(Interlude::IsOn());
    EXPECT_EQ(AdvertCounters::InterstitialAdsPlayCount, 1);
}

}  // namespace
