/*
 * Plays through what the map does after a win and what becomes of rewards. The tests prepare the
 * state first, with wins, hooks or inventory, and then load the map, whose animation flow shows
 * dialogs, stars and lessons one after another. Loading again without a new win shows that nothing
 * is told twice. Rewards are booked at once but shown later, so the last tests compare what is
 * owned with what is on the screen.
 */
#include <sqlite3.h>

#include "game/core/database/DatabaseManager.h"
#include "game/core/database/file/SqliteConnection.h"
#include "game/core/device/MorvexNativeTools.h"
#include "game/core/identity/Settings.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "game/map/MapLinks.h"
#include "game/map/dialogs/RateUsDialog.h"
#include "game/map/hud/MapUIAnimationController.h"
#include "game/map/hud/displays/CoinsOnTheWay.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"
#include "game/map/icons/StarChestIcon.h"
#include "game/map/wheel/WheelPanel.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "tests/map/MapScreen.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct StepsTest : tests::MapScreen {
    /// The dialogs that the map shows by itself, each closed after a second.
    static std::vector<std::string> Told()
    {
        std::vector<std::string> names;
        MapManager& map = Load();
        // Asked again until no dialog is open and the flow has ended. An open dialog is noted and
        // closed, and the answer is still false, because the flow may go on to another one.
        RunUntil([&] {
            if (OpenDialog().empty()) return !map.CurrentNewMapAnimationController->AnimationFlowInProgress();
            names.push_back(OpenDialog());
            Seconds(1);
            CloseDialog();
            return false;
        });
        return names;
    }
};

TEST_F(StepsTest, EachBoosterIsPresentedOnceAfterTheWinThatBroughtIt)
{
    std::vector<int> presented;
    for (auto booster :
         {InventoryItemType::Hammer, InventoryItemType::BoxingGlove, InventoryItemType::Anvil, InventoryItemType::Dice})
        InventoryHelper::Instance().SetItemAmount(booster, 4, Sync::WithNext);
    for (int level = 1; level <= 21; ++level) {
        Win(level);
        auto told = Told();
        if (std::ranges::count(told, "BoosterUnlockedDialog")) presented.push_back(level);
        EXPECT_EQ(std::ranges::count(told, "EpisodeUnlockedDialog"), level == 20) << level;
        EXPECT_THAT(Told(), testing::IsEmpty()) << "again after " << level;
    }
    EXPECT_THAT(presented, ElementsAre(9, 12, 16, 19));
}

TEST_F(StepsTest, WhoseGameCantBeStoredForLongIsToldOnce)
{
    sqlite3* other = nullptr;
    sqlite3_open(DatabaseManager::FullDbPath().c_str(), &other);
    SqliteConnection holder{SqliteHandle(other)};
    // Takes the write lock at once, from a second connection, so that the game can still read its
    // database but can't write to it until the rollback.
    holder.Run("begin immediate");
    Win(5);
    EXPECT_THAT(Told(), testing::Not(testing::Contains("NotSavedDialog"))) << "it may be over in a moment";
    Seconds(60);
    EXPECT_THAT(Told(), ElementsAre("NotSavedDialog"));
    EXPECT_THAT(Told(), testing::IsEmpty());
    holder.Run("rollback");
    // Exactly one error is expected, though the map was loaded three times while the lock was
    // held.
    EXPECT_THAT(TakeErrors(), ElementsAre(testing::HasSubstr("can't be written now")));
}

TEST_F(StepsTest, WhoHasWonAllIsToldOnce)
{
    LevelHelper::Instance().SaveOrUpdateLevel(1800, 1, 1);
    EXPECT_THAT(Told(), ElementsAre("MoreLevelsDialog"));
    EXPECT_THAT(Told(), testing::IsEmpty());
}

TEST_F(StepsTest, NewsOfASignInComeBeforeTheEndOfTheLevels)
{
    Win(1800);
    // While there is news, the dialog about the levels is held back without counting as told, so
    // it still comes on the next load without news.
    MapLinks::HasSignInNews = [] { return true; };
    EXPECT_THAT(Told(), testing::IsEmpty());
    MapLinks::HasSignInNews = [] { return false; };
    EXPECT_THAT(Told(), ElementsAre("MoreLevelsDialog"));
}

/// Counts the stars that land.
struct Chest : StarChestIcon {
    static const Template Prefab;
    static inline PerStart<int> coming = 0, landed = 0;
    bool IsAvailable() const override { return true; }
    // Gives the stars out once: the exchange leaves 0, so whoever asks again gets none.
    int TakeStarsToCome() override { return std::exchange<int>(coming, 0); }
    int StarCount() const override { return 3; }
    int StarsToOpen() const override { return 20; }
    // The last star counts 100 and the others 1, so one number tells how many landed and whether
    // the end was marked: three stars make 1 + 1 + 100 = 102. A single star is the last one too
    // and adds 100.
    void IncreaseStarCount(bool isLast) override { landed += isLast ? 100 : 1; }
};
const Template Chest::Prefab("Chest", [](Object& object) { object.Add<Chest>(); });

TEST_F(StepsTest, StarsFlyIntoTheirChestAndTheFirstOnesAreExplained)
{
    MapIcons::Add({.Icon = &Chest::Prefab, .IsBesideLevelButton = true});
    Chest::coming = 3;
    WinUpTo(1);
    Win(2);
    MapManager& map = Load();
    auto& flow = *map.CurrentNewMapAnimationController;
    auto isDark = [] { return MapTutorial::IsShown() && MapTutorial::Instance().BlackBackground->Alpha() > 0.5f; };
    ASSERT_TRUE(RunUntil(isDark, 5));
    EXPECT_EQ(Chest::landed, 0);
    Seconds(8);
    EXPECT_EQ(Chest::landed, 102);
    // All stars have landed, yet the flow waits for a click on the lesson.
    EXPECT_TRUE(flow.AnimationFlowInProgress());
    Find("MapTutorial")->Get<MapTutorial>()->OnClick();
    EXPECT_TRUE(RunUntil([&] { return !flow.AnimationFlowInProgress(); }, 3));
    Chest::coming = 1;
    Win(3);
    Open();
    EXPECT_EQ(Chest::landed, 202);
}

TEST_F(StepsTest, ALessonEndsWhenItsIconHasGone)
{
    MapIcons::Add({.Icon = &Chest::Prefab, .IsBesideLevelButton = true});
    Chest::coming = 3;
    WinUpTo(1);
    Win(2);
    auto& flow = *Load().CurrentNewMapAnimationController;
    Seconds(8);
    ASSERT_TRUE(MapTutorial::IsShown());
    Find("Chest")->SetActive(false);
    EXPECT_TRUE(RunUntil([&] { return !flow.AnimationFlowInProgress(); }, 3));
    EXPECT_FALSE(MapTutorial::IsShown());
}

TEST_F(StepsTest, ATapHurriesWhatOnlyHasToBeWatched)
{
    // Each call wins a different level, so that both loads have a new win to show. Real time is
    // measured, because a flow that is merely run at a higher time scale would seem just as long
    // in scaled time.
    auto length = [](bool taps) {
        Win(taps ? 2 : 1);
        MapManager& map = Load();
        double start = Clock::RealTime();
        if (taps) Input::Press({10, 10});
        RunUntil([&] { return !map.CurrentNewMapAnimationController->AnimationFlowInProgress(); });
        Input::Release({10, 10});
        EXPECT_EQ(Clock::TimeScale(), 1);
        return Clock::RealTime() - start;
    };
    double patient = length(false);
    EXPECT_GT(patient, 1);
    EXPECT_LT(length(true), patient / 2);
}

TEST_F(StepsTest, AsksForARatingAtFewLevelsAndNotAfterIt)
{
    Settings::Set("AdministrationAddress", "http://localhost/");
    std::vector<int> asked;
    for (int level = 1; level <= 260; ++level) {
        if (!RateUsDialog::ShouldDisplayRateUsForLevel(level)) continue;
        asked.push_back(level);
        RateUsDialog::RateUsDisplayedForLevel(level);
        EXPECT_FALSE(RateUsDialog::ShouldDisplayRateUsForLevel(level));
    }
    EXPECT_THAT(asked, ElementsAre(10, 26, 45, 68, 95, 113, 137, 154, 178, 205));
    // With the stored level gone, only the other key is left to refuse, and it does so even for
    // 10, the first level that was asked about.
    SimpleDbPropertyDao::Instance().DeleteByKey(RateUsDialog::KeyRateLevel);
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey(RateUsDialog::KeyRateUs, "1");
    EXPECT_FALSE(RateUsDialog::ShouldDisplayRateUsForLevel(10));
}

struct RewardsTest : tests::MapScreen {
    InventoryHelper& inventory = InventoryHelper::Instance();
    RewardsTest() { inventory.SetInitialValues(); }
    /// What the bar shows.
    int Shown() const
    {
        MapCoinsDisplay::Instance().Refresh();
        return std::stoi(MapCoinsDisplay::Instance().CoinText->text);
    }
    // `amount` is the worth and `count` the number of coins that fly. The coins on the way are
    // announced before the inventory grows, so that the bar does not show them too early.
    void GiveCoins(int amount, int count)
    {
        CoinsOnTheWay coins(amount);
        inventory.AddItemAmount(InventoryItemType::Coins, amount, Sync::WithNext);
        MapUIAnimationController::Instance().StartCoinCollectAnimation(coins, count, {});
    }
};

TEST_F(RewardsTest, CoinsCountWhenTheyLandAndAddUpWhateverHappens)
{
    Open();
    GiveCoins(23, 5);
    GiveCoins(7, 0);  // none flies
    // The start is 200. The 23 are still in the air, while the 7 count at once: 207. The first of
    // the five coins then brings 5, giving 212, and 230 is reached when all five have landed but
    // none of the next 100.
    EXPECT_EQ(Shown(), 207);
    Seconds(1.75);
    EXPECT_EQ(Shown(), 212) << "the first has landed";
    GiveCoins(100, 10);
    Seconds(1);
    EXPECT_EQ(Shown(), 230);
    Open();  // another scene, in the middle of the flight
    EXPECT_EQ(Shown(), 330);
    EXPECT_EQ(inventory.DelayedCoins, 0);
}

TEST_F(RewardsTest, TheWheelPaysBeforeItTurnsAndTurnsOnceAtATime)
{
    WinUpTo(11);
    MapManager& map = Open();
    (void)map;
    inventory.SetItemAmount(InventoryItemType::Coins, 99, Sync::WithNext);
    auto& wheel = *DialogManager::Instance().ShowDialog<WheelPanel>(WheelPanel::Prefab);
    Seconds(1);
    // Packs two amounts into one number: an item counts 1000 and a coin 1, so that a prize of
    // either kind raises it. Two items and 99 coins make 2099.
    auto owned = [&] {
        int all = 0;
        for (auto& reward : LuckyWheel::Rewards)
            if (reward.Type != InventoryItemType::Coins) all += inventory.GetItemAmount(reward.Type);
        return all * 1000 + inventory.CachedCoin();
    };
    int before = owned();
    wheel.OnClickSpin();
    int after = owned();
    EXPECT_GT(after, before - LuckyWheel::Price) << "the prize is there";
    wheel.OnClickSpin();
    wheel.Close();
    EXPECT_EQ(owned(), after);
    EXPECT_EQ(OpenDialog(), "WheelPanel");
    // The prize is shown before the wheel counts as being at rest, and between the two both
    // buttons are off.
    ASSERT_TRUE(RunUntil([&] { return wheel.rewardWin->IsActive(); }, 10));
    EXPECT_FALSE(wheel.SpinButton->CanBeClicked) << "a tap that was meant for the turning wheel buys nothing";
    EXPECT_FALSE(wheel.VideoButton->Get<SpriteButton>()->CanBeClicked);
    ASSERT_TRUE(RunUntil([&] { return !wheel.IsRolling(); }, 10));
    EXPECT_TRUE(wheel.SpinButton->CanBeClicked);
    EXPECT_EQ(owned(), after);

    inventory.SetItemAmount(InventoryItemType::Coins, 49, Sync::WithNext);
    before = owned();
    wheel.OnClickSpin();
    EXPECT_EQ(owned(), before);
    EXPECT_FALSE(wheel.IsRolling());

    AdvertLink::IsVideoReady = [] { return true; };
    Frames();
    EXPECT_TRUE(wheel.VideoButton->IsActive()) << "the next video has come";
}

TEST(LuckyWheel, DrawsAHundredCoinsMostOften)
{
    std::array<int, 8> drawn{};
    constexpr int Spins = 40000;
    for (int i = 0; i < Spins; ++i)
        ++drawn[std::size_t(LuckyWheel::Draw().Segment())];
    // The shares add up: 0.195 + 7 * 0.115 = 1. Segment 1 should come about 7800 times and each
    // other one about 4600 times. The leeway of 0.01 is 400 draws, several times the usual
    // scatter.
    for (int segment = 0; segment < 8; ++segment)
        EXPECT_NEAR(double(drawn[std::size_t(segment)]) / Spins, segment == 1 ? 0.195 : 0.115, 0.01) << segment;
}

}  // namespace
