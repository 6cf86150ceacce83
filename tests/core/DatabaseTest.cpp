/*
 * Tests the storage layer from single rows up to nested transactions, with a small Pet table made
 * for the purpose. PetDao ties each column to a member of Pet, and GenericDao builds its
 * statements from that list. The later tests go through the game's own helpers instead, because
 * values cached in memory have to follow the database when a transaction is undone or the game
 * restarts.
 */
#include "game/core/database/GenericDao.h"
#include "game/core/database/SqliteException.h"
#include "game/core/database/Transaction.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/Player.h"

using namespace game;
using testing::HasSubstr;

namespace {

struct Pet : Entity {
    std::string name;
    std::optional<std::string> owner;
    double weight = 0;
    int age = 0;
    std::int64_t chip = 0;
};

struct PetDao : GenericDao<Pet> {
    PetDao()
        : GenericDao("Pets", {{"name", "TEXT NOT NULL UNIQUE", &Pet::name},
                              {"owner", "TEXT", &Pet::owner},
                              {"weight", "REAL", &Pet::weight},
                              {"age", "INTEGER", &Pet::age},
                              {"chip", "INTEGER", &Pet::chip}})
    {
    }
};

struct DatabaseTest : tests::Player {
    static DatabaseManager& Database() { return DatabaseManager::Instance(); }
};

TEST_F(DatabaseTest, RowsComeBackAsTheyWereStored)
{
    PetDao pets;
    // The quote would end the SQL string if the name were pasted in unescaped. The chip is 2^32 +
    // 1, which a 32-bit value cannot hold.
    Pet cat{{}, "it's; drop table Pets", {}, 0.33333, 3, 4294967297};
    pets.CreateEntity(cat);
    auto found = pets.FindByPrimaryKey(*cat.Id);
    ASSERT_TRUE(found);
    EXPECT_EQ(found->name, cat.name);
    EXPECT_EQ(found->owner, std::nullopt);
    // Real numbers are stored with four decimals, so 0.33333 comes back as 0.3333.
    EXPECT_EQ(found->weight, 0.3333);
    EXPECT_EQ(found->chip, 4294967297);
    // Int() keeps the lower 32 bits, and for 2^32 + 1 those are 1.
    EXPECT_EQ(Database().ExecuteQuery("select chip from Pets")[0].Int("chip"), 1);

    found->owner = "Ann";
    pets.CreateOrUpdate(*found);
    EXPECT_EQ(pets.CountAll(), 1);
    pets.DeleteEntity(cat);
    pets.CreateOrUpdate(*found);  // gone meanwhile: a new row with a new id
    // The table is empty here, yet the old number is not given out again, so an id that is still
    // held somewhere cannot point to a different row.
    EXPECT_EQ(*found->Id, *cat.Id + 1);
    EXPECT_EQ(pets.FindAll()[0].owner, "Ann");
}

TEST_F(DatabaseTest, ErrorsTellWhatWentWrongAndTheNextStatementWorks)
{
    PetDao pets;
    Pet cat{{}, "Tom"}, twin{{}, "Tom"};
    pets.CreateEntity(cat);
    try {
        pets.CreateEntity(twin);
        ADD_FAILURE() << "a second row with the same unique name";
    } catch (const SqliteException& e) {
        // 19 is SQLite's general code for a broken constraint and 2067 the extended one for a
        // unique column: 19 + 8 * 256.
        EXPECT_THAT(e.what(), HasSubstr("Could not execute SQL statement.(19) ErrorCode:2067(ErrorCode:2067)"));
    }
    EXPECT_THROW(Database().ExecuteQuery("select nonsense from Pets"), SqliteException);
    Database().Close();
    Database().Close();
    // Closing twice does no harm, and the next statement opens the database again.
    EXPECT_EQ(pets.CountAll(), 1);
}

TEST_F(DatabaseTest, ChangesMadeTogetherCountTogether)
{
    InventoryHelper& inventory = InventoryHelper::Instance();
    inventory.AddItemAmount(InventoryItemType::Coins, 100, Sync::WithNext);
    auto buy = [&](bool fails) {
        Transaction transaction;
        inventory.SpendItemIfPossible(InventoryItemType::Coins, 60, Sync::WithNext);
        // The exception leaves before Commit(), so the destructor of the transaction undoes the 60
        // coins. The cached amount has to return to 100 as well.
        if (fails) throw std::runtime_error("no such package");
        for (bool kept : {true, false}) {
            Transaction part;
            inventory.AddItemAmount(InventoryItemType::Hammer, 3, Sync::WithNext);
            // Both inner parts add 3 hammers, but the second ends without Commit() and takes back
            // its own 3 only; the coins and the first part stay.
            if (kept) part.Commit();
        }
        EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Hammer), 3);
        transaction.Commit();
    };
    EXPECT_THROW(buy(true), std::runtime_error);
    EXPECT_EQ(inventory.CachedCoin(), 100);
    buy(false);
    Restart();
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Coins), 40);
    EXPECT_EQ(inventory.GetItemAmount(InventoryItemType::Hammer), 3);
}

TEST_F(DatabaseTest, TheFirstStartTakesTheDatabaseOfTheData)
{
    UseEmptyData();
    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey("greeting", "hello");
    Database().Close();
    std::string path = DatabaseManager::FullDbPath();
    engine::Files::Move(path, engine::Files::DataFolder() + "/" + DatabaseManager::DbName);
    // With the database and its spare both gone, the start has to take the one from the data
    // folder. The second half shows that it does not do so again over a database that exists.
    engine::Files::Delete(path + ".spare");
    Restart();
    EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey("greeting"), "hello");

    SimpleDbPropertyDao::Instance().UpdateOrCreateValueByKey("greeting", "bye");
    Restart();
    EXPECT_EQ(SimpleDbPropertyDao::Instance().FindValueByKey("greeting"), "bye");
}

}  // namespace
