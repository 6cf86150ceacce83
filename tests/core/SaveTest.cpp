/*
 * Damages, locks or withholds the file of the player's save and checks that the game still starts,
 * keeps what it can and stores the rest later. The usual path is to play through the helpers,
 * close the connection with Leave(), change the file or its spare copy from outside, call
 * Restart() and compare what is read. Leave() has to come before such a change, since an open
 * connection still works with the file. TakeErrors() shows what was reported, and it is emptied in
 * each round of a loop so that the next one starts without old messages.
 */
#include <sqlite3.h>
#include <sys/stat.h>
#include <unistd.h>

#include "game/core/database/Transaction.h"
#include "game/core/database/file/SqliteConnection.h"
#include "game/core/lifecycle/FocusListener.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/FullDisk.h"
#include "tests/Player.h"

using namespace game;
using Item = InventoryItemType;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

/// What becomes of the player's save when something happens to its file.
struct SaveTest : tests::Player {
    // So many levels spread the save over more than ten pages. PageSize has to match the
    // database's own, or a damaged block would not be exactly one page.
    static constexpr int Levels = 1500, PageSize = 4096;
    const std::string path = DatabaseManager::FullDbPath();

    static int Coins() { return InventoryHelper::Instance().GetItemAmount(Item::Coins); }
    static int Hammers() { return InventoryHelper::Instance().GetItemAmount(Item::Hammer); }
    // Coins and hammers change in one transaction. Out of 100 coins this leaves 40, the number
    // that most checks below look for.
    static void Buy()
    {
        Transaction purchase;
        InventoryHelper::Instance().SpendItemIfPossible(Item::Coins, 60, Sync::WithNext);
        InventoryHelper::Instance().AddItemAmount(Item::Hammer, 3, Sync::WithNext);
        purchase.Commit();
    }
    /// In the background nothing holds the file.
    static void Leave() { DatabaseManager::Instance().Close(); }

    // One transaction holds all 1500 levels, instead of one commit for each. Leave() comes last,
    // so that the file can be read as a whole afterwards.
    void PlayForLong()
    {
        Transaction all;
        InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
        SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey("key", "value");
        for (int level = 1; level <= Levels; ++level)
            LevelHelper::Instance().SaveOrUpdateLevel(level, 10, 1);
        all.Commit();
        Leave();
    }
};

// Each page is overwritten in turn, also the first one with the header of the database. Whatever
// page is hit, the levels, the property and the coins must be found again, from the file or from
// its spare copy.
TEST_F(SaveTest, OneDamagedPageDoesNotCostTheRest)
{
    PlayForLong();
    ASSERT_EQ(Coins(), 100);
    LevelHelper::Instance().SaveOrUpdateLevel(Levels + 1, 10, 1);
    DatabaseManager::Instance().ExecuteUpdate("update Inventory set amount=101");
    // The spare copy is read while it has 100 coins and the file has 101. The amount found later
    // thus tells which of the two it came from.
    const std::string spare = engine::Files::Read(path + ".spare").value();
    Leave();
    const std::string sound = engine::Files::Read(path).value();
    int pages = int(sound.size()) / PageSize, olderCoins = 0;
    for (int page = 0; page < pages; ++page) {
        SCOPED_TRACE("page " + std::to_string(page));
        std::string damaged = sound;
        // Page 2, for example, covers the bytes from 8192 up to 12287.
        damaged.replace(std::size_t(page) * PageSize, PageSize, PageSize, 'x');
        engine::Files::Write(path, damaged);
        // The round before has played on and may have changed the spare copy, so it is put back as
        // well.
        engine::Files::Write(path + ".spare", spare);
        Restart();
        // The level after the 1500th may be missing, as it was stored last and the spare copy can
        // be older.
        EXPECT_GE(LevelHelper::Instance().GetUnSyncedLevels().size(), std::size_t(Levels));
        EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey("key"), "value");
        EXPECT_THAT(Coins(), testing::AnyOf(100, 101));
        olderCoins += Coins() == 100;
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("damaged")));
        EXPECT_TRUE(engine::Files::Read(path + ".damaged") == damaged);

        // A rescued save must also take new changes and keep them over another restart. Level 1502
        // is above all that were stored before, so finding it as the highest proves that it was
        // written.
        int before = Hammers();
        Buy();
        LevelHelper::Instance().SaveOrUpdateLevel(Levels + 2, 10, 1);
        Leave();
        Restart();
        EXPECT_EQ(Hammers(), before + 3);
        EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), Levels + 2);
        Leave();
    }
    EXPECT_GT(pages, 10);
    EXPECT_EQ(olderCoins, 1);  // only the page that they are on
}

// The first start finds nothing to rescue and begins anew. Later the 100 coins have to come back
// although the file is useless. SQLite takes an empty file for a new database without complaint,
// so the game has to notice by itself that a save is gone.
TEST_F(SaveTest, AFileThatIsNoDatabaseDoesNotStopTheStart)
{
    const std::string nonsense(8192, 'x');
    engine::Files::Write(path, nonsense);
    Restart();
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("damaged")));
    for (const std::string& content : {nonsense, std::string()}) {
        Leave();
        engine::Files::Write(path, content);
        Restart();
        EXPECT_EQ(Coins(), 100);
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("damaged")));
    }
}

TEST_F(SaveTest, AColumnWhoseNameIsDamagedIsFound)
{
    PlayForLong();
    std::string content = engine::Files::Read(path).value();
    for (const char* name : {"`levelNo`", "`amount`", "`pvalue`"}) {
        std::size_t at = content.find(name);
        ASSERT_NE(at, content.npos);
        // Flips one bit in a letter, so that `levelNo` becomes `lerelNo`, `amount` becomes
        // `amkunt` and `pvalue` becomes `pvelue`. The length stays the same and the rest of the
        // page remains readable. Each of the three names is reported once.
        content[at + 3] ^= 4;
    }
    engine::Files::Write(path, content);
    Restart();
    EXPECT_EQ(Coins(), 100);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), Levels);
    EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey("key"), "value");
    EXPECT_EQ(TakeErrors().size(), 3u);
}

// While the disk is full, changes are kept in memory, even over a Leave() that can't store them.
// Afterwards 100 - 60 + 1 = 41 coins must be in the file. The repeated failures are reported only
// once.
TEST_F(SaveTest, AFullDiskOnlyDelaysWhatIsStored)
{
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    {
        tests::FullDisk full;
        Buy();
        EXPECT_EQ(Coins(), 40);
        Leave();
        EXPECT_EQ(Coins(), 40);
        InventoryHelper::Instance().AddItemAmount(Item::Coins, 1, Sync::WithNext);
    }
    Leave();
    Restart();
    EXPECT_EQ(Coins(), 41);
    EXPECT_EQ(Hammers(), 3);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("can't be written now")));
}

TEST_F(SaveTest, AnotherProcessThatHoldsItOnlyDelaysWhatIsStored)
{
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    // The lock is taken once while the game runs and once before it starts. For the second case
    // the game has to let go of the file first.
    for (bool atTheStart : {false, true}) {
        sqlite3* other = nullptr;
        sqlite3_open(path.c_str(), &other);
        SqliteConnection holder{SqliteHandle(other)};
        if (atTheStart) Leave();
        // This takes SQLite's write lock at once, without changing anything. The rollback below
        // sets it free again.
        holder.Run("begin immediate");
        if (atTheStart) Restart();
        Buy();
        EXPECT_EQ(Coins(), 40);
        holder.Run("rollback");
        Leave();
        Restart();
        EXPECT_EQ(Coins(), 40);
        EXPECT_EQ(Hammers(), 3);
        // Puts the amounts back, so that the second round can expect the same numbers.
        InventoryHelper::Instance().SetItemAmount(Item::Coins, 100, Sync::WithNext);
        InventoryHelper::Instance().SetItemAmount(Item::Hammer, 0, Sync::WithNext);
        EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("can't be written now")));
    }
}

// Here the game neither leaves nor restarts: six seconds of play after the lock is gone must be
// enough to store the purchase. The amount is read through the other connection, because the game
// itself would show 40 in any case.
TEST_F(SaveTest, WhatWasDelayedIsStoredWhileThePlayerRests)
{
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    FocusListener::Init();
    sqlite3* other = nullptr;
    sqlite3_open(path.c_str(), &other);
    SqliteConnection holder{SqliteHandle(other)};
    holder.Run("begin immediate");
    Buy();
    holder.Run("rollback");
    Seconds(6);
    EXPECT_EQ(holder.Run("select amount from Inventory where itemId=1")[0].Int("amount"), 40);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("can't be written now")));
}

// SQLite only reads a file whose write version is higher than it knows. The purchase then counts
// for this session, but the file must stay the same to the last byte.
TEST_F(SaveTest, ANewerFormatThatMustNotBeWrittenIsPlayedInMemory)
{
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    Leave();
    std::string newer = engine::Files::Read(path).value();
    newer[18] = 3;  // the version that is needed for writing
    engine::Files::Write(path, newer);
    Restart();
    Buy();
    EXPECT_EQ(Coins(), 40);
    EXPECT_EQ(Hammers(), 3);
    Leave();
    EXPECT_EQ(engine::Files::Read(path), newer);
    EXPECT_THAT(TakeErrors(), ElementsAre(HasSubstr("can't be written now")));
}

/// Rights count for everybody but the administrator, who becomes somebody else here.
struct WithoutRights {
    uid_t user = geteuid();
    // Only the effective user changes. The real one stays the administrator, which allows the
    // destructor to change back. For other users nothing is switched.
    WithoutRights() { EXPECT_EQ(user == 0 ? seteuid(65534) : 0, 0); }
    ~WithoutRights() { EXPECT_EQ(seteuid(user), 0); }
};

TEST_F(SaveTest, WhatCannotBeWrittenIsReadAsItIs)
{
    InventoryHelper::Instance().AddItemAmount(Item::Coins, 100, Sync::WithNext);
    Leave();
    const std::string folder = engine::Files::HomeFolder(), stored = engine::Files::Read(path).value();
    // The other user has to get through the parent folder, so that only the rights set below
    // decide.
    chmod((folder + "/..").c_str(), 0755);
    // A file that can be read but not written keeps its 100 coins, and the purchase is stored
    // later: 40. If only the spare copy can be read, the game shows its 100 but must not store
    // what follows from it. With the folder closed nothing is known and play starts from 0, yet
    // the stored 100 come back later.
    const struct {
        mode_t folder, file;
        int coins, later;
        const char* told;
    } cases[] = {{0555, 0444, 100, 40, "can't be written now"},
                 {0555, 0, 100, 100, "can't be read"},  // the spare copy can
                 {0, 0444, 0, 100, "can't be"}};
    for (const auto& each : cases) {
        // The file comes before the folder, and afterwards the folder before the file, because
        // nothing inside a closed folder can be reached by its owner.
        chmod(path.c_str(), each.file);
        chmod(folder.c_str(), each.folder);
        {
            WithoutRights nobody;
            Restart();
            EXPECT_EQ(Coins(), each.coins);
            // Gives a player without a save something to start with. Amounts that were read stay,
            // or the first case could not end at 40.
            InventoryHelper::Instance().SetInitialValues();
            Buy();
            EXPECT_EQ(Hammers(), 3);
        }
        // What was started without knowing it never replaces it, also when it can be written again.
        chmod(folder.c_str(), 0755);
        chmod(path.c_str(), 0644);
        Leave();
        Restart();
        EXPECT_EQ(Coins(), each.later);
        Leave();
        EXPECT_THAT(TakeErrors(), testing::Contains(HasSubstr(each.told)));
        // Both copies are put back, so that each case starts from the same 100 coins.
        engine::Files::Write(path, stored);
        engine::Files::Write(path + ".spare", stored);
    }
}

}  // namespace
