/*
 * Plays through the level chest and the star chest, first as plain rules in ChestHelper, then
 * through the map icons and the dialog. Tests of the rules win levels or set stars and ask
 * ChestHelper directly. Tests of the screen bring up the map with Load or Open before they fetch
 * an icon with OnMap, click it, and let Unpack take the dialog to the point where rewards can be
 * claimed. Coins are booked at once, while DelayedCoins counts those still on their way to the
 * display.
 */
#include <set>

#include "game/board/level/LevelResult.h"
#include "game/core/outward/AdvertLink.h"
#include "game/core/outward/Reminders.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/events/chests/ChestIcons.h"
#include "game/events/chests/ChestInfoDialog.h"
#include "game/events/chests/RegisterChests.h"
#include "game/events/chests/opening/ZiboChestDialog.h"
#include "game/map/icons/MapDisplayController.h"
#include "game/playscreen/tutorials/MapTutorial.h"
#include "tests/map/MapScreen.h"

using namespace game;
using testing::ElementsAre;
using testing::UnorderedElementsAre;
using enum InventoryItemType;

namespace {

struct ChestTest : tests::MapScreen {
    ChestHelper& chests = ChestHelper::Instance();
    InventoryHelper& inventory = InventoryHelper::Instance();

    ChestTest() { StartWith(RegisterChests); }

    void SetStars(int stars) { inventory.SetItemAmount(Stars, stars, Sync::WithNext); }
    /// The kinds of things that may come at each place of a chest.
    template <class Draw>
    static std::vector<std::set<InventoryItemType>> Possible(Draw draw)
    {
        std::vector<std::set<InventoryItemType>> places;
        // With equal odds, one of four kinds would be missing from 300 draws with a chance of 0.75
        // to the power of 300, which is practically nil. The sets gather by place, so a shorter
        // draw among longer ones wouldn't be noticed.
        for (int i = 0; i < 300; ++i) {
            Rewards rewards = draw();
            places.resize(std::max(places.size(), rewards.size()));
            std::set<InventoryItemType> kinds;
            for (std::size_t place = 0; place < rewards.size(); ++place) {
                places[place].insert(rewards[place].Type);
                kinds.insert(rewards[place].Type);
            }
            EXPECT_EQ(kinds.size(), rewards.size()) << "twice the same";
        }
        return places;
    }
    template <class Icon>
    static Icon& OnMap()
    {
        // The map has to be on screen and hold such an icon, as the result is dereferenced without
        // a check.
        return *MapManager::Instance().NewMapContent->Icons->Find<Icon>();
    }
    /// Opens the dialog that is shown, and waits for its last card.
    static ZiboChestDialog& Unpack()
    {
        // The cast throws if another dialog is in front, which ends the test right here.
        auto& dialog = dynamic_cast<ZiboChestDialog&>(*DialogManager::Instance().GetActiveDialog());
        EXPECT_TRUE(RunUntil([&] { return dialog.OpenButton->IsActive(); }, 5));
        // Called twice in a row, so each test that unpacks also covers the repeated call.
        dialog.OpenChest();
        dialog.OpenChest();
        EXPECT_TRUE(RunUntil([&] { return dialog.ClaimButton->IsActive(); }, 10));
        return dialog;
    }
};

TEST_F(ChestTest, LevelChestWaitsAtEachTenthLevelHoweverLateItIsOpened)
{
    WinUpTo(8);
    EXPECT_FALSE(chests.UserHasZiboChest());
    EXPECT_FALSE(chests.OpenZiboChest());
    EXPECT_FALSE(Reminders::Now().levelChestReady);
    // Winning level 9 brings the player to level 10, where the chest waits.
    WinUpTo(9);
    EXPECT_TRUE(Reminders::Now().levelChestReady) << "to be reminded of it";
    EXPECT_TRUE(chests.OpenZiboChest());
    EXPECT_FALSE(chests.OpenZiboChest());
    EXPECT_FALSE(chests.IsZiboChestSynced());
    EXPECT_EQ(chests.GetNextZiboChestLevel(), 20);
    // Level 27 is reached by now. The chest of level 20 can still be opened, and the next one
    // stays at 30, not ten levels after the late opening.
    WinUpTo(26);
    EXPECT_TRUE(chests.OpenZiboChest());
    EXPECT_EQ(chests.GetNextZiboChestLevel(), 30);
    // An answer counts only if it belongs to the latest opening. That happened at level 27, so the
    // 10 from the first one is ignored.
    chests.ZiboChestSynced(10);  // an answer to an older message
    EXPECT_FALSE(chests.IsZiboChestSynced());
    chests.ZiboChestSynced(27);
    EXPECT_TRUE(chests.IsZiboChestSynced());
}

TEST_F(ChestTest, WhatIsInsideGrowsWithThePlayer)
{
    auto level = [&] { return chests.GetZiboChestRewards(); };
    auto star = [&] { return chests.GetStarChestRewards(); };
    inventory.SetInitialValues();
    WinUpTo(8);
    // ElementsAre also fixes the number of places: two at first, three from level 20 on, when dice
    // join the second.
    EXPECT_THAT(Possible(level),
                ElementsAre(UnorderedElementsAre(Coins), UnorderedElementsAre(Rocket, Bomb, DiscoBall)));
    EXPECT_THAT(Possible(star), ElementsAre(UnorderedElementsAre(Coins), UnorderedElementsAre(Rocket, Bomb, DiscoBall),
                                            UnorderedElementsAre(Rocket, Bomb, DiscoBall)));
    WinUpTo(19);
    EXPECT_THAT(Possible(level),
                ElementsAre(UnorderedElementsAre(Coins), UnorderedElementsAre(Rocket, Bomb, DiscoBall, Dice),
                            UnorderedElementsAre(Hammer, BoxingGlove, Anvil)));
    // Star chests gave no lives above; with only two left, a life takes the third place.
    while (LifeStatusHelper::Instance().GetNumberOfLives() > 2)
        LifeStatusHelper::Instance().UseLife();
    EXPECT_THAT(Possible(star),
                ElementsAre(UnorderedElementsAre(Coins), UnorderedElementsAre(Hammer, BoxingGlove, Anvil),
                            UnorderedElementsAre(Life)));
    Rewards team = chests.GetTeamChestRewards();
    // Only the sum is checked, as the split between the two places is left open.
    EXPECT_EQ(team.at(1).Amount + team.at(2).Amount, 8);
}

TEST_F(ChestTest, OpenedStarChestKeepsWhatIsTooMuchAndIsPaidEvenIfTheGameEndsThere)
{
    WinUpTo(5);
    // A chest costs 20 stars, so one must remain.
    SetStars(21);
    int before = inventory.CachedCoin();
    auto opened = chests.OpenStarChest();
    ASSERT_TRUE(opened);
    int coins = opened->Coins.Amount();
    EXPECT_GE(coins, 10);
    // Dropping the opened chest and restarting leaves no chance to collect. The coins can only be
    // there afterwards if they were stored on opening.
    opened.reset();
    Restart();
    EXPECT_EQ(inventory.CachedCoin(), before + coins);
    EXPECT_EQ(chests.StarCount(), 1);
    EXPECT_FALSE(chests.UserHasStarChest());
}

TEST_F(ChestTest, StarsOfTheLastLevelFillTheIconAsTheyLand)
{
    WinUpTo(20);
    // The 18 already include the two stars of the level. The icon holds them back, 18 - 2 = 16,
    // and counts up as they land.
    SetStars(18);
    chests.LevelCompleted({.StarsForChest = 2});
    Load();
    auto& icon = OnMap<StarChestDisplay>();
    EXPECT_EQ(icon.CollectedStarCount->text, "16/20");
    EXPECT_EQ(icon.TakeStarsToCome(), 2);
    icon.IncreaseStarCount(false);
    EXPECT_EQ(icon.CollectedStarCount->text, "17/20");
    SetStars(20);  // as if two more had been won
    // The argument marks the last star, which brings the icon level with the inventory. Counting
    // on from 17 would give 18 and leave the chest closed.
    icon.IncreaseStarCount(true);
    EXPECT_EQ(icon.Looks->State(), MapChestState::Open);
}

TEST_F(ChestTest, AReachedLevelChestShowsItselfAndTheFirstOneIsPointedAt)
{
    WinUpTo(8);
    Win(9);
    Load();
    auto& icon = OnMap<ZiboChestDisplay>();
    // The icon first shows its old state, so that the player sees the chest open.
    EXPECT_EQ(icon.Looks->State(), MapChestState::Initial);
    ASSERT_TRUE(RunUntil([] { return MapTutorial::IsShown(); }, 10));
    EXPECT_EQ(icon.Looks->State(), MapChestState::Open);
    Seconds(1);
    icon.Click();
    Unpack().ClaimRewards();
    MapManager& map = MapManager::Instance();
    EXPECT_TRUE(RunUntil([&] { return !map.CurrentNewMapAnimationController->AnimationFlowInProgress(); }, 10));
    EXPECT_EQ(icon.Looks->State(), MapChestState::Collect);
    EXPECT_EQ(icon.Level->text, "Level 20");
    // The next chest isn't reached yet, so the same click now only explains it.
    icon.Click();
    EXPECT_EQ(OpenDialog(), "ChestInfoDialog");
}

TEST_F(ChestTest, ComesBackAfterADialogThatCameBetween)
{
    WinUpTo(30);
    Open();
    OnMap<ZiboChestDisplay>().Click();
    Ref<ZiboChestDialog> dialog;
    // The chest's dialog is interrupted twice, once closed and once unpacked, and has to return in
    // both states.
    for (bool isOpen : {false, true}) {
        DialogManager::Instance().ShowDialog(ChestInfoDialog::StarChestPrefab);
        Seconds(2);
        CloseDialog();
        Seconds(1);
        EXPECT_EQ(OpenDialog(), "ZiboChestDialog") << isOpen;
        if (!isOpen) dialog = Unpack();
    }
    // The reference taken in the first round still works, so the same dialog came back with its
    // three cards.
    EXPECT_EQ(dialog->ItemsContainer->Children().size(), 3u);
    EXPECT_TRUE(dialog->ClaimButton->IsActive());
    dialog->ClaimRewards();
    // The reference becomes empty when the dialog is gone.
    EXPECT_TRUE(RunUntil([&] { return !dialog && inventory.DelayedCoins == 0; }, 10));
}

TEST_F(ChestTest, OpensWithoutItsClipsAndAVideoDoublesTheCoins)
{
    std::function<void()> seen;
    int adverts = 0;
    // Keeps the callback instead of playing a video; calling seen later stands for having watched
    // it to the end.
    AdvertLink::ShowVideo = [&](auto rewarded) { seen = std::move(rewarded); };
    AdvertLink::ShowInterstitial = [&] { ++adverts; };
    WinUpTo(30);
    Open();
    int before = inventory.CachedCoin();
    OnMap<ZiboChestDisplay>().Click();
    // Without clips no animation can carry the opening forward, so the dialog must get through it
    // by itself.
    DialogManager::Instance().GetActiveDialog()->GetObject().GetAll<Animator>().front()->clips.clear();
    ZiboChestDialog& dialog = Unpack();
    int coins = inventory.CachedCoin() - before;
    dialog.WatchAds();
    // Asking for the video pays nothing yet. Afterwards the same amount is added once more, so 10
    // coins would become 20.
    EXPECT_EQ(inventory.CachedCoin(), before + coins);
    seen();
    EXPECT_EQ(inventory.CachedCoin(), before + 2 * coins);
    EXPECT_EQ(inventory.DelayedCoins, 2 * coins);
    EXPECT_TRUE(RunUntil([&] { return inventory.DelayedCoins == 0; }, 10));
    EXPECT_TRUE(OpenDialog().empty());
    // Whoever watched the video isn't shown another advert on leaving.
    EXPECT_EQ(adverts, 0);
}

TEST_F(ChestTest, AnAdvertHidesNothingThatHasOpenedSince)
{
    int adverts = 0;
    AdvertLink::ShowInterstitial = [&] { ++adverts; };
    for (bool looksOn : {false, true}) {
        adverts = 0;
        // The first round uses up the chest that was waiting, so the second has to go on to 40 for
        // a new one.
        WinUpTo(looksOn ? 40 : 30);
        Open();
        OnMap<ZiboChestDisplay>().Click();
        Ref<ZiboChestDialog> chest = Unpack();
        chest->ClaimRewards();
        ASSERT_TRUE(RunUntil([&] { return !chest; }, 10));
        // Opened after the chest has gone but before its coins are awaited, this dialog is what
        // the advert would cover.
        if (looksOn) DialogManager::Instance().ShowDialog(ChestInfoDialog::StarChestPrefab);
        ASSERT_TRUE(RunUntil([&] { return inventory.DelayedCoins == 0; }, 10));
        // Leaves time for an advert that comes late, so that a count of 0 means something.
        Seconds(3);
        EXPECT_EQ(adverts, looksOn ? 0 : 1);
    }
}

}  // namespace
