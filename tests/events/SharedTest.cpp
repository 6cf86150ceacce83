/*
 * Checks what several events share: timers told once a second, the countdown, the booking of
 * rewards and the ranked list. A test builds its objects, lets time pass with Seconds and compares
 * what was recorded or shown. Clock::ShiftRealTime moves the clock without the ticks between,
 * which catches the countdown between two seconds or on an inactive page. Rewards are booked first
 * and shown later, so the inventory and the coin bar are checked apart.
 */
#include "engine/drawing/Mask.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/events/ranking/RankedList.h"
#include "game/events/rewards/RewardBox.h"
#include "game/events/timers/Countdown.h"
#include "game/map/hud/displays/MapCoinsDisplay.h"
#include "game/shell/texts/StringFormatUtils.h"
#include "tests/map/MapScreen.h"
#include "tests/social/PlayedChat.h"

using namespace game;
using testing::ElementsAre;

namespace {

// The displays write their names into one static list, which shows their order among each other.
// It outlives a test, so the constructor empties it.
struct TimerTest : tests::Player {
    struct Display : Component, ITimer {
        static inline std::vector<char> told;
        char name = 0;
        bool once = false;
        void DecreaseTimeLeft() override
        {
            // The name is noted first; the timer then leaves while the helper is still telling the
            // others, so a round has to bear a removal in its middle.
            told.push_back(name);
            if (once) TimerHelper::Instance().DeregisterTimer(*this);
        }
    };
    static Display& Add(char name, bool once = false)
    {
        auto& display = Make<Display>();
        display.name = name;
        display.once = once;
        TimerHelper::Instance().RegisterTimer(display);
        return display;
    }
    TimerTest() { Display::told.clear(); }
};

TEST_F(TimerTest, TellsEachOnceASecondTheNewestFirst)
{
    Add('A');
    // Add has registered B already; this second time must not make it be told twice.
    TimerHelper::Instance().RegisterTimer(Add('B', true));
    Display& gone = Add('C');
    Seconds(0.9);
    EXPECT_THAT(Display::told, testing::IsEmpty());
    Seconds(0.2);
    EXPECT_THAT(Display::told, ElementsAre('C', 'B', 'A'));
    // C goes without deregistering and B has deregistered itself, so the second round reaches A
    // alone.
    gone.GetObject().Destroy();
    Seconds(1);
    EXPECT_THAT(Display::told, ElementsAre('C', 'B', 'A', 'A'));
}

TEST_F(TimerTest, BeginsAnewAfterTheLastOneHasLeft)
{
    Add('A', true);
    Seconds(3);
    Add('B');
    // B came at 3 seconds, when no timer was left. Its first second counts from there: 0.9 is too
    // early, 1.1 is enough.
    Seconds(0.9);
    EXPECT_THAT(Display::told, ElementsAre('A'));
    Seconds(0.2);
    EXPECT_THAT(Display::told, ElementsAre('A', 'B'));
}

TEST_F(TimerTest, CountdownGoesOnWhileThePlayerIsAwayAndEndsOnce)
{
    Object& page = Object::Create("page");
    Screen screen(page);
    auto& countdown = Countdown::AddTo(screen);
    int finished = 0;
    countdown.Finished.Listen([&] { ++finished; });
    // A start with nothing left shows the final text but raises no Finished; the count is still 0
    // further down.
    countdown.Start(0);
    EXPECT_EQ(countdown.TimeLeft->text, Texts::Get("CL_Finished"));
    countdown.Start(3700);
    EXPECT_EQ(countdown.TimeLeft->text, "01:01:40");
    Seconds(100.1);
    EXPECT_EQ(countdown.TimeLeft->text, "01:00:00");
    page.SetActive(false);
    // An inactive page gets no ticks, so the time left has to come from the clock: 3600 - 3590 =
    // 10.
    Clock::ShiftRealTime(3590);
    page.SetActive(true);
    EXPECT_EQ(countdown.TimeLeft->text, "00:00:10");
    EXPECT_EQ(finished, 0);
    Seconds(12);
    EXPECT_EQ(finished, 1);
    EXPECT_EQ(countdown.TimeLeft->text, Texts::Get("CL_Finished"));
}

TEST_F(TimerTest, CountdownTellsOfAnEndThatComesBetweenTwoSecondsAndANewStart)
{
    Object& page = Object::Create("page");
    Screen screen(page);
    auto& countdown = Countdown::AddTo(screen);
    int finished = 0;
    countdown.Finished.Listen([&] {
        ++finished;
        countdown.Start(0);
    });
    countdown.Start(2);
    Seconds(1.2);
    // 1.2 + 0.8 = 2 seconds: the end is reached without a tick to notice it, so the next Start has
    // to report it before it begins anew.
    Clock::ShiftRealTime(0.8);
    countdown.Start(0);
    Seconds(5);
    EXPECT_EQ(finished, 1);
}

TEST_F(TimerTest, LongTimesAreToldInWords)
{
    // At most two neighbouring units are told, and a zero is dropped: 2 days and 59 seconds become
    // "2d left".
    const std::pair<int, const char*> cases[] = {{2 * 86400 + 5 * 3600, "2d 5h left"},
                                                 {2 * 86400 + 59, "2d left"},
                                                 {86400 + 12 * 3600, "1d 12h"},
                                                 {3660, "1h 1m left"},
                                                 {7200, "2h left"},
                                                 {65, "1m 5s"},
                                                 {9, "9s"}};
    for (auto [seconds, text] : cases)
        EXPECT_EQ(StringFormatUtils::FormatTimeLeftString(seconds, true), text);
}

struct RewardTest : tests::MapScreen {};

TEST_F(RewardTest, ClaimCountsAllOrNothing)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    Rewards rewards{{InventoryItemType::Coins, 30}, {InventoryItemType::Hammer, 2}, {InventoryItemType::Life, 1}};
    // A single life as a reward fills them up, here from 2 to 5, so some have to be used first.
    while (LifeStatusHelper::Instance().GetNumberOfLives() > 2)
        LifeStatusHelper::Instance().UseLife();
    int before = inventory.CachedCoin();
    // The callback runs within the claim, and its exception takes back its own bomb as well as the
    // rewards.
    EXPECT_ANY_THROW(Claim(rewards, [&] {
        inventory.AddItemAmount(InventoryItemType::Bomb, 1, Sync::WithNext);
        throw std::runtime_error("can't be stored");
    }));
    EXPECT_EQ(inventory.CachedCoin(), before);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Bomb), 0);
    EXPECT_EQ(inventory.DelayedCoins, 0);

    CoinsOnTheWay coins = Claim(rewards, [] {});
    EXPECT_EQ(inventory.CachedCoin(), before + 30);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Hammer), 2);
    EXPECT_EQ(LifeStatusHelper::Instance().GetNumberOfLives(), 5);
    EXPECT_EQ(coins.Amount(), 30);
}

TEST_F(RewardTest, CoinsAreShownAsTheyLand)
{
    MapManager& map = Open();
    std::string before = MapCoinsDisplay::Instance().CoinText->text;
    Run flight = map.StartRoutine(FlyToBar(Claim({{InventoryItemType::Coins, 30}}, [] {}), 10));
    // The 30 coins are booked by now, but the bar must keep the old number until they land.
    Seconds(1);
    EXPECT_EQ(MapCoinsDisplay::Instance().CoinText->text, before);
    EXPECT_TRUE(RunUntil([&] { return !flight.IsRunning(); }, 5));
    Seconds(0.5);
    EXPECT_EQ(MapCoinsDisplay::Instance().CoinText->text, std::to_string(std::stoi(before) + 30));
}

TEST_F(RewardTest, TheOwnPlaceInARankingHidesNoRows)
{
    Object& dialog = Object::Create("dialog");
    Screen page(dialog, Layer::Dialogs);
    RankedList& ranking = RankedList::AddTo(page, 5);
    const Rect whole = ranking.GetObject().Get<Mask>()->area;
    std::vector<RankedEntry> entries;
    for (int rank = 1; rank <= 20; ++rank)
        entries.push_back({.Rank = rank, .Name = "Player", .IsOwn = rank == 12});
    ranking.Show(entries);
    auto cut = [&] { return ranking.GetObject().Get<Mask>()->area.y - whole.y; };
    EXPECT_FLOAT_EQ(cut(), RankedRow::Size.y) << "it stands there";
    // Ten rows down the list begins at rank 11, so rank 12 is in view and needs no place of its
    // own.
    ranking.List->SetLocalPos(RankedRow::Size.y * 10);
    Frames(2);
    EXPECT_FLOAT_EQ(cut(), 0) << "it has come with the others";
    ranking.List->ScrollToTop();
    Frames(2);
    EXPECT_FLOAT_EQ(cut(), RankedRow::Size.y);
    entries[11].IsOwn = false;
    ranking.Show(entries);
    EXPECT_FLOAT_EQ(cut(), 0);
}

struct RankingTest : tests::PlayedChat {};

/// The map may show a result before it has connected.
TEST_F(RankingTest, WhoLooksAtATeamCanJoinIt)
{
    Make<SocialHelper>();
    Object& dialog = Object::Create("dialog");
    Screen page(dialog, Layer::Dialogs);
    RankedList& ranking = RankedList::AddTo(page, 5);
    ranking.Show({{.Rank = 1, .Name = "Oma", .Team = "Bees", .TeamId = 7}});
    ranking.GetObject().GetAll<RankedRow>().front()->OnViewClick();
    Seconds(1);
    EXPECT_EQ(Social().State(), SocialState::NotJoinedToAnyTeam);
}

}  // namespace
