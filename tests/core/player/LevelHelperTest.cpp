/*
 * Checks how LevelHelper keeps a player's won levels through saves and syncs. The fixture reads a
 * level back and compares its score, stars and sync flag together. The tests take the list from
 * GetUnSyncedLevels, hand it to MarkLevelsSynced and look at what is left.
 */
#include "game/core/player/LevelHelper.h"
#include "tests/Player.h"

using namespace game;

namespace {

struct LevelHelperTest : tests::Player {
    LevelHelper& levels = LevelHelper::Instance();

    void Expect(int levelNo, int score, int stars, int synced)
    {
        LevelEntity level = levels.GetLevelEntity(levelNo);
        EXPECT_EQ(std::tuple(level.Score, level.Stars, level.Synced), std::tuple(score, stars, synced)) << levelNo;
    }
};

TEST_F(LevelHelperTest, KeepsTheBestOfEach)
{
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 0);
    levels.SaveOrUpdateLevel(7, 1000, 2);
    levels.SaveOrUpdateLevel(7, 900, 3);
    Expect(7, 1000, 3, 0);
    levels.MarkLevelsSynced(levels.GetUnSyncedLevels());
    // A worse result changes nothing, so the level also stays marked as synced.
    levels.SaveOrUpdateLevel(7, 800, 1);
    Expect(7, 1000, 3, 1);
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 7);
    levels.Reset();
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 0);
}

TEST_F(LevelHelperTest, ASyncKeepsWhatTheBackendDoesNotHave)
{
    for (int level : {5, 9, 7})
        levels.SaveOrUpdateLevel(level, 100, 1);
    auto sent = levels.GetUnSyncedLevels();
    EXPECT_EQ(sent.size(), 3u);
    levels.SaveOrUpdateLevel(7, 200, 1);  // while the request is under way
    levels.SaveOrUpdateLevel(10, 100, 1);
    levels.MarkLevelsSynced(sent);
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 10);
    // Of the levels sent, 5 now reads as zeros, 9 stays and is marked, and 7 stays unsynced
    // because its score rose from 100 to 200 after the list was taken.
    Expect(5, 0, 0, 0);
    Expect(7, 200, 1, 0);
    Expect(9, 100, 1, 1);
    levels.MarkLevelsSynced(levels.GetUnSyncedLevels());
    EXPECT_FALSE(levels.AreThereUnSyncedLevelsCount());
    EXPECT_EQ(levels.GetHighestLevelUserWon(), 10);
}

}  // namespace
