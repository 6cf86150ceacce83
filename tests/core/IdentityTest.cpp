/*
 * Follows a player's identity through restarts, account changes, full disks and kills. The user's
 * id lives in the database but the token in the secret store, and the two cannot be written in one
 * step, so much of this is about a pair that must not come apart. A transaction left without
 * Commit(), followed by Restart(), plays a game killed halfway. Inboxes move along with their
 * accounts: a reset puts them into a file named after the user, and the way back to the account
 * reads it again.
 */
#include <sqlite3.h>

#include "game/core/identity/ShortGuid.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/identity/UserSettings.h"
#include "game/core/inbox/InboxDAO.h"
#include "game/core/inbox/ResetManager.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/core/stores/SimpleDbPropertyDao.h"
#include "tests/FullDisk.h"
#include "tests/Player.h"

using namespace game;
using testing::HasSubstr;
using testing::Not;

namespace {

struct IdentityTest : tests::Player {
    // After Restart() the tests call Instance() again before they go on with this reference.
    UserIdHelper& user = UserIdHelper::Instance();
    InboxDAO& inbox = InboxDAO::Instance();

    void LogIn(std::int64_t id, const std::string& token)
    {
        user.SetUserId(id);
        user.SetToken(token);
        user.WriteToDb();
    }
};

TEST_F(IdentityTest, ADeviceKeepsItsId)
{
    Guid full;
    full.fill(0xFF);
    // 128 set bits fill 21 characters of six bits each, all '_', the last sign of the URL-safe
    // alphabet. Two bits remain and are padded with four zeros: 110000 is 48, which is 'w'.
    EXPECT_EQ(ShortGuid::Encode(full), std::string(21, '_') + "w");
    Guid guid = ShortGuid::NewGuid();
    EXPECT_EQ(ShortGuid::Decode(ShortGuid::Encode(guid)), guid);

    std::string id = user.DeviceId();
    EXPECT_THAT(id, testing::MatchesRegex("[A-Za-z0-9_-]+"));
    EXPECT_EQ(id.size(), 22u);
    std::uint64_t product = 1;
    for (auto byte : ShortGuid::Decode(id))
        product *= byte + 1ull;
    EXPECT_EQ(std::uint64_t(user.DeviceIdInt()), product);
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().DeviceId(), id);
    user.Reset();
    EXPECT_NE(user.DeviceId(), id);
}

TEST_F(IdentityTest, TheGameSpeaksTheDevicesLanguage)
{
    engine::Clock::Reset();  // scripts on the virtual clock always speak English
    const char* before = std::getenv("LANG");
    // Copied, because setenv may invalidate the pointer that getenv returned.
    const std::string own = before ? before : "";
    for (auto [device, game] : {std::pair{"zh_TW.UTF-8", "zh-TW"},
                                {"zh_CN.UTF-8", "zh"},
                                {"pt_PT.UTF-8", "pt-BR"},
                                {"de_AT.UTF-8", "de"},
                                {"nl_NL.UTF-8", "en"},
                                {"C", "en"}}) {
        setenv("LANG", device, 1);
        EXPECT_EQ(UserSettings::Instance().GetLanguage(), game) << device;
    }
    setenv("LANG", own.c_str(), 1);
}

TEST_F(IdentityTest, TokensAreNotInTheDatabase)
{
    LogIn(42, "very-secret");
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().UserId(), 42);
    EXPECT_EQ(user.Token(), "very-secret");
    // Closed first, so that whatever the database still holds back is in the files that are
    // searched.
    DatabaseManager::Instance().Close();
    for (const std::string& file : engine::Files::List(engine::Files::HomeFolder()))
        EXPECT_THAT(*engine::Files::Read(engine::Files::HomeFolder() + "/" + file), Not(HasSubstr("very-secret")));
}

TEST_F(IdentityTest, AnAccountIsSetAsideAndComesBackWithItsInbox)
{
    LogIn(42, "first");
    inbox.AddEntry("Ann", "m'1", 5000000000, InboxDAO::ASK_LIVES_TYPE);
    inbox.AddEntry("Ben", "m2", 8, InboxDAO::DAILY_BONUS_LIVES_TYPE);
    // The same message from the same sender is refused. The sender's id needs more than 32 bits
    // and the message id contains a quote, so both also test how values reach the SQL.
    EXPECT_FALSE(inbox.AddEntry("Ann", "m'1", 5000000000, InboxDAO::ASK_LIVES_TYPE));
    user.SaveCurrentUserIdAndToken();
    ResetManager::ResetAll();
    EXPECT_EQ(inbox.GetCount(), 0);
    EXPECT_EQ(user.UserId(), 0);

    LogIn(43, "second");
    inbox.AddEntry("Cleo", "m3", 9, InboxDAO::ASK_LIVES_TYPE);
    user.LoadOldUser();
    EXPECT_EQ(user.UserId(), 42);
    EXPECT_EQ(user.Token(), "first");
    EXPECT_EQ(user.OldUserId(), 0);
    // Ann's and Ben's entries come back from the file and join Cleo's, which is kept: 2 + 1.
    EXPECT_EQ(inbox.GetCount(), 3);
    EXPECT_EQ(inbox.GetCountFor("m'1", 5000000000), 1);
    EXPECT_EQ(inbox.GetCountByType(InboxDAO::DAILY_BONUS_LIVES_TYPE), 1);

    inbox.Reset();
    inbox.SaveToFile("42");
    // An empty inbox leaves no file behind.
    EXPECT_FALSE(engine::Files::Exists(engine::Files::HomeFolder() + "/42.dat"));
    // Valid JSON, but with a number where an entry should be; loading it must neither throw nor
    // leave anything in the inbox.
    engine::Files::Write(engine::Files::HomeFolder() + "/42.dat", R"([{"from":"Ann"}, 7])");
    inbox.LoadFromFile("42");
    EXPECT_EQ(inbox.GetCount(), 0);
}

TEST_F(IdentityTest, WhoIsKilledOnTheWayBackToHisAccountCanGoThereAgain)
{
    LogIn(42, "first");
    user.SaveCurrentUserIdAndToken();
    LogIn(43, "second");
    {
        // Rolling back restores the ids in the database but cannot restore secrets. The token of
        // 42 must therefore survive LoadOldUser() until the change is committed, or the second try
        // would find the account without it.
        Transaction neverCommitted;
        user.LoadOldUser();
    }
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().UserId(), 43);
    user.LoadOldUser();
    EXPECT_EQ(user.UserId(), 42);
    EXPECT_EQ(user.Token(), "first");
}

TEST_F(IdentityTest, WhoIsKilledOnTheWayToAnotherAccountKeepsHis)
{
    LogIn(42, "first");
    {
        Transaction neverCommitted;
        user.SaveCurrentUserIdAndToken();
        // By now the old token has been set aside and a new one written, all within a transaction
        // that is undone. After the restart the id is 42 again, so the token has to be "first" and
        // not "second".
        ResetManager::ResetAll();
        LogIn(43, "second");
    }
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().UserId(), 42);
    EXPECT_EQ(user.Token(), "first");

    // A stored value that is nothing but the token must still be accepted.
    engine::SecretStore::Set(UserIdHelper::KeyUserToken, "alone");  // as older games did
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().Token(), "alone");
}

TEST_F(IdentityTest, WhoIsKilledWhileAnotherAccountIsSetAsideKeepsTheOneThatWaits)
{
    LogIn(42, "first");
    user.SaveCurrentUserIdAndToken();
    LogIn(43, "second");
    {
        Transaction neverCommitted;
        // This would put 43 in the place where 42 waits. As it is undone, the waiting id has to
        // find its own token again and not the one of 43.
        user.SaveCurrentUserIdAndToken();
    }
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().OldUserId(), 42);
    EXPECT_EQ(user.OldUserToken(), "first");

    engine::SecretStore::Set(UserIdHelper::KeyOldUserToken, "alone");  // as older games did
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().OldUserToken(), "alone");
}

// Accounts set aside form a stack: 41, 42, 43 go in and 43, 42, 41 come out, each with its own
// token and across a restart. Once it is empty, no old token may remain in the secret store.
TEST_F(IdentityTest, AccountsThatWaitComeBackTheLastOneFirst)
{
    for (int id : {41, 42, 43}) {
        LogIn(id, "token " + std::to_string(id));
        user.SaveCurrentUserIdAndToken();
        ResetManager::ResetAll();
    }
    for (int id : {43, 42, 41}) {
        Restart();
        UserIdHelper::Instance().LoadOldUser();
        EXPECT_EQ(user.UserId(), id);
        EXPECT_EQ(user.Token(), "token " + std::to_string(id));
    }
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().OldUserId(), 0);
    EXPECT_EQ(engine::SecretStore::Get(UserIdHelper::KeyOldUserToken), "");
}

TEST_F(IdentityTest, AnIdIsStoredWithItsTokenOrNotYet)
{
    LogIn(42, "first");
    // The killed round has to come first, since it leaves account 42 in place for the second one.
    for (bool isKilled : {true, false}) {
        {
            tests::NoRoomForSecrets full;
            LogIn(43, "second");
            // The token cannot be stored, so the id is held back too and Close() reports that not
            // everything was written. Within the running game the new login is valid all the same.
            EXPECT_FALSE(DatabaseManager::Instance().Close());
            user.ReadFromDb();
            EXPECT_EQ(user.Token(), "second");
            if (isKilled) {
                Services::Restart();
                // The service before is ended while there is still no room, so the held-back login
                // is lost with it. In the other round the room returns first and the Close() below
                // writes both parts.
                DatabaseManager::Instance();  // the one before ends
            }
        }
        DatabaseManager::Instance().Close();
        Restart();
        EXPECT_EQ(UserIdHelper::Instance().UserId(), isKilled ? 42 : 43);
        EXPECT_EQ(user.Token(), isKilled ? "first" : "second");
    }
    // The failed writes are reported as errors; they are expected here and taken away.
    TakeErrors();
}

TEST_F(IdentityTest, AStartThatCannotReadTheSaveDeletesNoToken)
{
    DatabaseManager::Instance().Close();
    LogIn(42, "first");
    user.SaveCurrentUserIdAndToken();
    LogIn(43, "second");
    {
        // A killed game has left its log, and somebody holds both.
        sqlite3* other = nullptr;
        sqlite3_open(DatabaseManager::FullDbPath().c_str(), &other);
        SqliteConnection holder{SqliteHandle(other)};
        // Reading opens the file and its log on this second connection. SQLite clears the log away
        // when the last connection closes, so with this one open it survives the Close() below.
        holder.Run("select count(*) from sqlite_master");
        DatabaseManager::Instance().Close();
        engine::Files::Delete(DatabaseManager::FullDbPath() + ".spare");
        holder.Run("pragma locking_mode=exclusive");
        holder.Run("begin exclusive");
        Restart();
        // The start cannot read the save and sees no user. If it took that for a first start and
        // tidied up the secrets, both tokens would be lost once the file can be read again.
        ASSERT_EQ(UserIdHelper::Instance().UserId(), 0);
    }
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().Token(), "second");
    EXPECT_EQ(user.OldUserToken(), "first");
    EXPECT_THAT(TakeErrors(), testing::ElementsAre(HasSubstr("can't be read")));
}

TEST_F(IdentityTest, AnInboxWhoseFileCannotBeWrittenWaitsForItsUser)
{
    const std::string file = engine::Files::HomeFolder() + "/42.dat";
    // A folder with the name of the file, and not empty, makes writing the inbox fail.
    engine::Files::MakeFolder(file + "/in the way");
    LogIn(42, "first");
    inbox.AddEntry("Ann", "m1", 7, InboxDAO::ASK_LIVES_TYPE);
    ResetManager::ResetAll();
    EXPECT_EQ(user.UserId(), 0);
    EXPECT_EQ(inbox.GetCount(), 0);
    // The entry is out of sight for the user after the reset, but has stayed in the database for
    // 42 and is found there although there is no file.
    inbox.LoadFromFile("42");
    EXPECT_EQ(inbox.GetCount(), 1);
    TakeErrors();

    engine::Files::DeleteFolder(file);
    Restart();
    // With the way free, the next reset writes the waiting entry to its file. Loading then gives
    // one entry, so it is not kept in both places.
    InboxDAO::Instance().Reset();
    EXPECT_THAT(*engine::Files::Read(file), HasSubstr("Ann"));
    inbox.LoadFromFile("42");
    EXPECT_EQ(inbox.GetCount(), 1);
}

TEST_F(IdentityTest, AnOldInboxGetsTheNewColumns)
{
    DatabaseManager& database = DatabaseManager::Instance();
    database.ExecuteUpdate("drop table InboxEntries");
    // A table from before the other columns existed. The start adds them, and the old row reads as
    // 0 where it has no value.
    database.ExecuteUpdate("create table InboxEntries (id INTEGER NOT NULL PRIMARY KEY AUTOINCREMENT, `from` TEXT)");
    database.ExecuteUpdate("insert into InboxEntries (`from`) values ('Ann')");
    Restart();
    EXPECT_TRUE(InboxDAO::Instance().AddEntry("Ben", "m", 8, 1));
    auto entries = inbox.GetAllEntries();
    ASSERT_EQ(entries.size(), 2u);
    EXPECT_EQ(entries[0].From, "Ann");
    EXPECT_EQ(entries[0].FromId, 0);
    EXPECT_EQ(entries[1].MessageId, "m");
}

TEST_F(IdentityTest, TeamAndName)
{
    user.UpdateUserTeam(12, "Bees", 7);
    EXPECT_TRUE(FastPropertiesHelper::Instance().IsInSocialTeam());
    user.UpdateNickName("Zoë");
    // An empty name is ignored, so the one before stays.
    user.UpdateNickName("");
    Restart();
    EXPECT_EQ(UserIdHelper::Instance().NickName(), "Zoë");
    EXPECT_EQ(user.TeamName(), "Bees");
    // Team id 0 means no team, and the quick property has to follow the change.
    user.UpdateUserTeam(0, "", 0);
    EXPECT_FALSE(FastPropertiesHelper::Instance().IsInSocialTeam());
}

TEST_F(IdentityTest, SettingsOfTheDevice)
{
    EXPECT_EQ(UserSettings::Instance().PlayCount(), 1);
    UserSettings& settings = UserSettings::Instance();
    EXPECT_TRUE(settings.IsChatEnabled());
    EXPECT_FALSE(settings.IsMusicEnabled());
    settings.SetMusicEnabled(true);
    settings.SetChatEnabled(false);
    ResetManager::ResetAll();
    // ResetAll() is about the account: play count and switches belong to the device and survive
    // it. The count rises with a restart.
    EXPECT_EQ(settings.PlayCount(), 1);
    Restart();
    EXPECT_EQ(UserSettings::Instance().PlayCount(), 2);
    EXPECT_TRUE(settings.IsMusicEnabled());
    EXPECT_FALSE(settings.IsChatEnabled());
}

TEST_F(IdentityTest, AWipeLeavesNothing)
{
    LogIn(42, "secret");
    std::string device = user.DeviceId();
    UserSettings::Instance();
    // The second start brings the play count to 2, so the 1 expected after the wipe proves that
    // counting began anew.
    Restart();
    UserSettings::Instance();
    InventoryHelper::Instance().SetInitialValues();
    engine::Preferences::Set("GamePlayCrash", 1);
    ResetManager::WipeAll();
    EXPECT_EQ(SimpleDbPropertyDao::Instance().CountAll(), 0);
    EXPECT_FALSE(engine::Preferences::Has("GamePlayCrash"));
    // What follows is a first start.
    EXPECT_EQ(UserSettings::Instance().PlayCount(), 1);
    EXPECT_NE(user.DeviceId(), device);
    EXPECT_EQ(user.UserId(), 0);
    EXPECT_EQ(user.Token(), "");
    // The starting coins are given out once more, because the wipe has also removed the trace of
    // the first time.
    InventoryHelper::Instance().SetInitialValues();
    EXPECT_EQ(InventoryHelper::Instance().CachedCoin(), 200);
}

}  // namespace
