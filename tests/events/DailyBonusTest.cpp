/*
 * Checks the daily bonus from the server's word that there is one, through the taking of a card,
 * to the claim that reports it. A bonus is offered when the server has announced it, the player
 * has won level 25 and no earlier claim is waiting. Take pays at once and leaves such a claim
 * behind; the server's answer to the claim ends the wait.
 */
#include <algorithm>
#include <set>

#include "game/core/inbox/InboxDAO.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/events/RegisterEvents.h"
#include "game/events/dailybonus/DailyBonusHelper.h"
#include "game/events/dailybonus/DailyClaimCommand.h"
#include "tests/Player.h"
#include "tests/backend/PlayedServer.h"

using namespace game;

namespace {

struct DailyBonusTest : tests::Player {
    DailyBonusTest() { WinUpTo(25); }
    static void WinUpTo(int level) { LevelHelper::Instance().SaveOrUpdateLevel(level, 1000, 3); }
    static DailyBonusHelper& Bonus() { return DailyBonusHelper::Instance(); }
};

TEST_F(DailyBonusTest, IsThereWhenTheServerSaysSoFromLevelTwentyFiveOn)
{
    // Level 25 is won already in the fixture, so what is lacking here is the server's word.
    EXPECT_FALSE(Bonus().IsDailyBonusAvailable());
    Bonus().InformDailyBonusAvailability(true);
    EXPECT_TRUE(Bonus().IsDailyBonusAvailable());
    // Level 25 would still count as won without the reset, and 24 would show nothing.
    LevelHelper::Instance().Reset();
    WinUpTo(24);
    EXPECT_FALSE(Bonus().IsDailyBonusAvailable());
}

TEST_F(DailyBonusTest, NineCardsAreAllDifferent)
{
    // A set drops repeated types, so two cards of one type would leave fewer than nine.
    std::set<InventoryItemType> types;
    for (const Reward& card : DailyBonusHelper::GetDailyBonusRewards())
        types.insert(card.Type);
    EXPECT_EQ(types.size(), 9u);
}

TEST_F(DailyBonusTest, ACardIsThePlayersAtOnceAndTheNextOneWaitsForTheServer)
{
    Bonus().InformDailyBonusAvailability(true);
    int coins = InventoryHelper::Instance().CachedCoin();
    EXPECT_TRUE(Bonus().Take({InventoryItemType::Coins, 50}));
    EXPECT_FALSE(Bonus().Take({InventoryItemType::Coins, 50})) << "whatever has opened its dialog twice";
    // The wait is measured from the taking of the card, and the claim, its start and the coins all
    // outlast a restart.
    Clock::ShiftUtc(100);
    Restart();
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), coins + 50);
    EXPECT_TRUE(Bonus().IsDailyBonusWaitingForClaim());
    EXPECT_EQ(Bonus().GetClaimDuration(), 100);
    // While a claim waits, a new word from the server must not open another bonus.
    // ClaimDailyBonus(false) ends the wait without offering one, and only the announcement after
    // it does.
    Bonus().InformDailyBonusAvailability(true);
    EXPECT_FALSE(Bonus().IsDailyBonusAvailable());
    Bonus().ClaimDailyBonus(false);
    EXPECT_FALSE(Bonus().IsDailyBonusWaitingForClaim());
    EXPECT_FALSE(Bonus().IsDailyBonusAvailable());
    Bonus().InformDailyBonusAvailability(true);
    EXPECT_TRUE(Bonus().IsDailyBonusAvailable());
}

TEST_F(DailyBonusTest, IsToldOfInTheEvening)
{
    StartWith(RegisterDailyBonus);
    constexpr double Midnight = 1704067200;
    auto delayAt = [](int hour) {
        // Taking off the offset makes the hour a local one. The notice is due at 18:55: at 18:00
        // that is 55 minutes or 3300 seconds away, and at 19:00 it is 23 hours and 55 minutes, or
        // 86100 seconds. Without a bonus today a whole day is added.
        Clock::SetUtc(Midnight + hour * 3600 - Clock::UtcOffset());
        auto notices = Reminders::Now().notices;
        return std::ranges::find(notices, 13, &Reminders::Notice::id)->delay;
    };
    EXPECT_EQ(delayAt(18), 3300 + 86400) << "there is none today";
    Bonus().InformDailyBonusAvailability(true);
    EXPECT_EQ(delayAt(18), 3300);
    EXPECT_EQ(delayAt(19), 86100);
}

TEST_F(DailyBonusTest, LivesWaitInTheInbox)
{
    Bonus().InformDailyBonusAvailability(true);
    // Five lives make five inbox entries by count, not one.
    Bonus().Take({InventoryItemType::Life, 5});
    EXPECT_EQ(InboxDAO::Instance().GetCountByType(InboxDAO::DAILY_BONUS_LIVES_TYPE), 5);
}

struct DailyClaimTest : tests::PlayedServer {};

TEST_F(DailyClaimTest, OneThatTheServerKnowsOfIsNotToldAgain)
{
    DailyBonusTest::WinUpTo(25);
    DailyBonusHelper& bonus = DailyBonusHelper::Instance();
    bonus.InformDailyBonusAvailability(true);
    bonus.Take({InventoryItemType::Coins, 50});
    wire::DailyClaimResponseMessage nextDay;
    // This answer already offers the next bonus, which is why one is available at the end although
    // a card has just been taken.
    nextDay.set_dailybonus(1);
    Answer(DAILY_CLAIM_MSG, nextDay);
    for (int i = 0; i < 2; ++i)  // the player comes back, and closes the dialog before the answer is there
        AskServer(DailyClaimCommand());
    Seconds(1);
    // Two asks must end in a single request that holds a single claim.
    EXPECT_THAT(Kinds(), testing::ElementsAre(testing::ElementsAre(int(DAILY_CLAIM_MSG))));
    EXPECT_TRUE(bonus.IsDailyBonusAvailable());
}

}  // namespace
