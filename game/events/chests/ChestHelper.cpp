/*
 * Decides when the level chest and the star chest can be opened, draws their contents and pays
 * them out. Both take one path: check that the chest is ready, draw the rewards, hand them to
 * Claim with a function that closes the chest, then raise Opened. The level chest rests on one
 * stored number, the level at which the last one was opened, which is also kept in step with the
 * server; the star chest rests on the stars in the inventory. For the team chest the content is
 * drawn here, but not given.
 */
#include "game/events/chests/ChestHelper.h"

#include <algorithm>
#include <span>

#include "engine/core/Random.h"
#include "game/board/level/LevelResult.h"
#include "game/core/Numbers.h"
#include "game/core/identity/Constants.h"
#include "game/core/player/BoosterUnlocks.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/playscreen/tutorials/MapTutorials.h"

namespace game {

namespace {

int HighestLevel()
{
    return LevelHelper::Instance().GetHighestLevelUserWon();
}

constexpr InventoryItemType PrelevelBoosters[] = {InventoryItemType::Rocket, InventoryItemType::Bomb,
                                                  InventoryItemType::DiscoBall, InventoryItemType::Dice};
constexpr InventoryItemType InGameBoosters[] = {InventoryItemType::Hammer, InventoryItemType::BoxingGlove,
                                                InventoryItemType::Anvil};

/// Those that the player can use in his next level.
std::vector<InventoryItemType> Unlocked(std::span<const InventoryItemType> pool)
{
    std::vector<InventoryItemType> boosters;
    // The next level is the highest one won plus 1: after winning level 9, a booster that starts
    // at level 10 is already in.
    for (InventoryItemType booster : pool)
        if (HighestLevel() + 1 >= FirstLevelWith(booster)) boosters.push_back(booster);
    return boosters;
}

template <class T>
T OneOf(const std::vector<T>& pool)
{
    // An empty pool makes `at` throw, which is why the in-game boosters are tested for empty
    // before they are drawn from.
    return pool.at(std::size_t(Random::Range(0, int(pool.size()))));
}

Reward SomeCoins(const std::vector<int>& amounts)
{
    return {InventoryItemType::Coins, OneOf(amounts)};
}

}  // namespace

bool ChestHelper::StarChestAvailable() const
{
    return HighestLevel() > WinSettlement::StarChestAfterLevel;
}

int ChestHelper::StarCount() const
{
    return InventoryHelper::Instance().GetItemAmount(InventoryItemType::Stars);
}

bool ChestHelper::UserHasStarChest() const
{
    return StarChestAvailable() && StarCount() >= StarChestCollectCount;
}

int ChestHelper::GetNextZiboChestLevel()
{
    constexpr int Interval = Constants::ZiboChestInterval;
    // The integer division rounds down to the last chest level. With an interval of 10, a chest
    // opened at 0 makes the next one 10, and one opened late at 23 makes it 30.
    return GetCurrentZiboChestLevel() / Interval * Interval + Interval;
}

bool ChestHelper::UserHasZiboChest()
{
    // Standing on the chest's level is enough, it needn't be won: level 9 won opens the chest of
    // level 10.
    return HighestLevel() + 1 >= GetNextZiboChestLevel();
}

std::optional<OpenedChest> ChestHelper::OpenZiboChest()
{
    if (!UserHasZiboChest()) return {};
    // Stores where the player stands, not the chest's own level, and marks it as not synced. If
    // the last chest was opened at 10 and the player stands on 34, one chest is given and the next
    // waits at 40.
    return Open(ChestKind::Level, GetZiboChestRewards(), [] { openedAt.Set(HighestLevel() + 1, false); });
}

std::optional<OpenedChest> ChestHelper::OpenStarChest()
{
    if (!UserHasStarChest()) return {};
    return Open(ChestKind::Star, GetStarChestRewards(), [this] {
        // Stars beyond a full chest are kept: if a chest took 20, then 23 stars would leave 3.
        InventoryHelper::Instance().SetItemAmount(InventoryItemType::Stars, StarCount() % StarChestCollectCount,
                                                  Sync::Soon);
        MapTutorials::Complete(MapTutorials::KeyStarChestOpenTutorial);
    });
}

std::optional<OpenedChest> ChestHelper::Open(ChestKind kind, Rewards content, const std::function<void()>& close)
{
    CoinsOnTheWay coins = Claim(content, close);
    // After Claim, so that listeners are told of a chest already paid, and before `content` is
    // moved into the result.
    Opened(kind, content);
    return OpenedChest{std::move(content), std::move(coins)};
}

Rewards ChestHelper::GetZiboChestRewards() const
{
    Rewards rewards{SomeCoins({10, 15, 20, 25, 30}), {OneOf(Unlocked(PrelevelBoosters)), 1}};
    if (auto inGame = Unlocked(InGameBoosters); !inGame.empty()) rewards.push_back({OneOf(inGame), 1});
    return rewards;
}

Rewards ChestHelper::GetStarChestRewards() const
{
    constexpr int FewLives = 3;
    std::vector<InventoryItemType> prelevel = Unlocked(PrelevelBoosters), inGame = Unlocked(InGameBoosters);
    Rewards rewards{SomeCoins({10, 15, 20})};
    int lives = LifeStatusHelper::Instance().CurrentLifeData().LivesCount;
    // With few lives left, the second booster gives way to lives that fill the player up to the
    // maximum.
    if (lives <= FewLives) {
        rewards.push_back({OneOf(inGame.empty() ? prelevel : inGame), 1});
        rewards.push_back({InventoryItemType::Life, LifeStatusHelper::MaximumLifes - lives});
        return rewards;
    }
    InventoryItemType first = OneOf(prelevel);
    // This matters when no in-game booster is unlocked yet, as the second draw then takes from
    // this same pool.
    std::erase(prelevel, first);  // two different ones
    rewards.push_back({first, 1});
    rewards.push_back({OneOf(inGame.empty() ? prelevel : inGame), 1});
    return rewards;
}

Rewards ChestHelper::GetTeamChestRewards() const
{
    constexpr int Boosters = 8;
    // The two kinds share the 8 boosters: 4 in-game ones leave 4 of the pre-level kind.
    int inGameCount = Random::Range(4, 6);
    Rewards rewards{SomeCoins({200, 210, 220, 230, 240, 250}),
                    {OneOf(Unlocked(PrelevelBoosters)), Boosters - inGameCount}};
    if (auto inGame = Unlocked(InGameBoosters); !inGame.empty()) rewards.push_back({OneOf(inGame), inGameCount});
    return rewards;
}

int ChestHelper::GetCurrentZiboChestLevel()
{
    // The first call stores 0, not synced, so reading the level can write to the store.
    if (!openedAt.IsStored()) openedAt.Set(0, false);
    return openedAt;
}

bool ChestHelper::IsZiboChestSynced()
{
    return openedAt.IsSynced();
}

void ChestHelper::ZiboChestSynced(int level)
{
    // An answer for an older level is ignored. If the server confirms 10 after a chest was opened
    // at 21, the 21 stays marked as not synced.
    if (level == GetCurrentZiboChestLevel()) SyncChestsFromBackend(level);
}

void ChestHelper::SyncChestsFromBackend(int level)
{
    // With level 33 as the highest won, a 50 from the server is stored as 34. A higher number
    // would put the next chest out of the player's reach for longer.
    openedAt.Set(std::clamp(level, 0, HighestLevel() + 1), true);
}

void ChestHelper::LevelCompleted(const LevelResult& result)
{
    StarCollectCount = result.StarsForChest;
}

}  // namespace game
