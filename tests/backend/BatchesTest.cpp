/*
 * Plays the running game against a server whose answers the tests choose, and checks which
 * commands go out together and what the answers do to the player. The fixture prepares answers to
 * the ping, the two syncs and the info. A test usually begins with `StartOnMap`, changes answers
 * or progress, sends commands and lets virtual time pass. Then it compares `Kinds()`, the commands
 * of each request, or looks at the scene, the won levels and the inventory.
 */
#include <random>

#include "engine/scene/SceneManager.h"
#include "game/backend/account/AccountCommands.h"
#include "game/backend/batches/CommandManager.h"
#include "game/backend/status/GetInfoCommand.h"
#include "game/board/level/LevelBuilder.h"
#include "game/core/clock/MorvexDateTime.h"
#include "game/core/player/InventoryHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/player/LifeStatusHelper.h"
#include "game/core/stores/FastPropertiesHelper.h"
#include "game/shell/GameLinks.h"
#include "game/shell/StartGame.h"
#include "game/shell/loading/LoadingScreenDisplayer.h"
#include "game/shell/scenes/MorvexSceneManager.h"
#include "tests/backend/PlayedServer.h"

using namespace game;
using enum InventoryItemType;
using testing::ElementsAre;
using testing::IsSupersetOf;

namespace {

/// Two features that always have something to tell.
struct Features {
    // A command that has nothing but its kind.
    struct Tell : CommandFor<> {
        explicit Tell(wire::MessageTypes kind) : CommandFor(kind) {}
    };
    // Making the object registers the parts. The third one throws, which must not keep the other
    // two out of the batch.
    Features()
    {
        BatchParts::Set(BatchPlace::LeagueStage,
                        [](Batch& batch, Occasion) { batch.Add(Tell(wire::CL_SYNC_LEVEL_MSG)); });
        BatchParts::Set(BatchPlace::LevelChest, [](Batch& batch, Occasion) { batch.Add(Tell(wire::SYNC_CHEST_MSG)); });
        BatchParts::Set(BatchPlace::DailyBonus, [](Batch&, Occasion) { throw std::runtime_error("this one only"); });
    }
};

/// The running game, whose scenes are empty.
struct BatchesTest : tests::PlayedServer {
    BatchesTest()
    {
        engine::Device::SetScreenSize({720, 1280});
        // Reads `lastDevice` and `syncId` when the ping arrives, so a test can change them in
        // between. An empty `lastDevice` means that this device was the last.
        bodies[PING_MSG] = [this](auto&) {
            wire::PingResponseMessage pong;
            pong.set_servertime(ServerTime());
            pong.set_syncid(syncId);
            pong.set_lastdeviceid(lastDevice.empty() ? UserIdHelper::Instance().DeviceId() : lastDevice);
            return pong.SerializeAsString();
        };
        bodies[SYNC_INVENTORY_MSG] = [](auto&) {
            wire::SyncInventoryResponseMessage answer;
            answer.set_servertime(ServerTime());
            return answer.SerializeAsString();
        };
        // The tests recognise a full sync by these numbers: 70 coins, 3 lives and level 40.
        bodies[SYNC_FULL_MSG] = [](auto&) {
            wire::SyncFullResponseMessage answer;
            answer.set_servertime(ServerTime());
            answer.mutable_inventory()->set_coins(70);
            answer.mutable_inventory()->set_life(3);
            answer.add_levelprogress()->set_levelno(40);
            return answer.SerializeAsString();
        };
        wire::GetInfoResponseMessage info;
        info.mutable_clientinfo()->set_maxlevel(1700);
        Answer(GET_INFO_MSG, info);
    }

    // In milliseconds of the game's clock, so the server's time and the virtual one agree:
    // 1704110400 s become 1704110400000.
    static std::int64_t ServerTime() { return std::int64_t(engine::Clock::Utc() * 1000); }
    // False as well while there is no loading screen yet or the game is still in its first scene.
    static bool IsIdle()
    {
        auto* loading = LoadingScreenDisplayer::InstanceOrNull();
        return loading && !loading->IsLoadingBeingDiplayed() && !MorvexSceneManager::IsInLoading() &&
               MorvexSceneManager::CurrentScene() != Scenes::Start;
    }
    void StartOnMap()
    {
        // With a level won the game opens on the map. It also gives the first sync a level to
        // tell.
        LevelHelper::Instance().SaveOrUpdateLevel(1, 100, 1);
        StartGame();
        ASSERT_TRUE(RunUntil([] { return engine::SceneManager::Current() == "NewMapScene" && IsIdle(); }));
        // Drops what the start itself has sent, so that tests see only their own requests.
        requests.clear();
    }

    /// The server knows this device, and asks the game to take over the account.
    void Restore()
    {
        LogIn(0);
        wire::LoginResponseMessage login;
        login.set_servertime(ServerTime());
        login.mutable_user()->set_userid(2002);
        login.mutable_user()->set_token("new");
        login.mutable_user()->set_restore(1);
        // The answer has to be in place before the batch goes out, since the game logs in by
        // itself on the way.
        Answer(LOGIN_MSG, login);
        BackendCaller::Instance().Send(Batch(GetInfoCommand()));
    }

    std::string lastDevice;
};

TEST_F(BatchesTest, AHealthyPingLeadsToAllThatTheServerHasToHear)
{
    StartOnMap();
    Features features;
    CommandManager::SendGameStartCommands();
    Seconds(2);
    // Two requests: the info and the ping go first, the rest follows once the ping was answered
    // well.
    EXPECT_THAT(Kinds(),
                ElementsAre(ElementsAre(GET_INFO_MSG, PING_MSG),
                            ElementsAre(SYNC_LEVEL_MSG, SYNC_INVENTORY_MSG, SYNC_CHEST_MSG, CL_SYNC_LEVEL_MSG)));
    EXPECT_FALSE(LevelHelper::Instance().AreThereUnSyncedLevelsCount());
    // The part that throws has logged an error, and errors left over fail the test at its end.
    TakeErrors();

    // A won level is told at once, and not again on the way to the map.
    requests.clear();
    LevelHelper::Instance().SaveOrUpdateLevel(2, 100, 1);
    CommandManager::SendLevelWinCommands();
    MorvexSceneManager::Load(Scenes::GamePlay);
    ASSERT_TRUE(RunUntil(IsIdle));
    // The win and the change of scene together make one request.
    EXPECT_THAT(Kinds(), ElementsAre(ElementsAre(SYNC_LEVEL_MSG, CL_SYNC_LEVEL_MSG)));
    CommandManager::SendGameStartCommands();
    Seconds(2);
    EXPECT_EQ(requests.size(), 1u) << "not from a level";
    // With the win named as already told, the map's batch leaves out both level commands and keeps
    // the others.
    EXPECT_EQ(BatchParts::Of(Occasion::MapLoading, unsigned(Occasion::LevelWon)).Names(),
              "GET_INFO_MSG, SYNC_CHEST_MSG, AUTO_LOGIN_ID_MSG");
    TakeErrors();
}

TEST_F(BatchesTest, AnotherDevicesProgressLeavesThePlayerInHisLevel)
{
    StartOnMap();
    MorvexSceneManager::Load(Scenes::GamePlay);
    ASSERT_TRUE(RunUntil(IsIdle));
    // The ping now names a device other than this one, so the game fetches the full state. Level
    // 40 and 70 coins below show that it was applied without leaving the level.
    lastDevice = "another";
    CommandManager::SendFocusInCommands();
    Seconds(10);
    EXPECT_EQ(engine::SceneManager::Current(), "GamePlayScene");
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 40);
    EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(Coins), 70);
}

TEST_F(BatchesTest, ARestoredAccountFetchesThePlayerOutOfALevelWhoseLifeHeGetsBackIfItWasHis)
{
    StartOnMap();
    FastPropertiesHelper::Instance().SetSyncId(9);  // the server knows what he had
    // The server says 3 lives. If the level was played by the restored user 2002, the life spent
    // on it comes back and makes 4; for another player it stays at 3.
    for (auto [player, lives] : {std::pair(2002, 4), std::pair(0, 3)}) {
        MorvexSceneManager::Load(Scenes::GamePlay);
        ASSERT_TRUE(RunUntil(IsIdle));
        ASSERT_TRUE(LifeStatusHelper::Instance().UseLife());
        LevelBuilder::GameplayUserId = player;
        Restore();
        ASSERT_TRUE(RunUntil([] { return engine::SceneManager::Current() == "NewMapScene" && IsIdle(); }));
        EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 40);
        EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(Life), lives);
    }
}

/// Who has just tapped "Play" is on his way into a level of his old progress. A new map shows the restored one already.
TEST_F(BatchesTest, ARestoredAccountFetchesThePlayerAlsoFromHisWay)
{
    StartOnMap();
    int maps = 0;
    // Counts how often the map is opened, to find a second load.
    engine::SceneManager::Register("NewMapScene", [&] { ++maps; });
    // Stands for a level that has begun: a life is spent and the level belongs to the current
    // user.
    engine::SceneManager::Register("GamePlayScene", [] {
        LifeStatusHelper::Instance().UseLife();
        LevelBuilder::GameplayUserId = UserIdHelper::Instance().UserId();
        GameLinks::BackgroundAssetsLoaded = true;
    });
    // The player taps either while the full sync is the latest request or just when its progress
    // has been applied.
    const std::function<bool()> moments[] = {[&] {
                                                 return !Kinds().empty() &&
                                                        Kinds().back() == std::vector<int>{SYNC_FULL_MSG};
                                             },  // the answer is on its way
                                             [] { return LevelHelper::Instance().GetHighestLevelUserWon() == 40; }};
    for (auto& moment : moments)
        for (Scenes next : {Scenes::GamePlay, Scenes::Map}) {
            SCOPED_TRACE(std::to_string(&moment - moments) + " " + std::to_string(int(next)));
            // Without this the 40 of the round before would make the second moment true at once.
            LevelHelper::Instance().Reset();
            maps = 0;
            Restore();
            ASSERT_TRUE(RunUntil(moment));
            MorvexSceneManager::Load(next);
            Seconds(10);
            EXPECT_EQ(engine::SceneManager::Current(), "NewMapScene");
            // Whichever way he was going, the map opens exactly once, and he has the server's 3
            // lives: none lost to the level and none given back twice.
            EXPECT_EQ(maps, 1);
            EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(Life), 3);
        }
}

TEST_F(BatchesTest, ARestoredAccountGetsWhatWasBoughtBeforeUnlessItKnowsOfIt)
{
    StartOnMap();
    InventoryHelper& inventory = InventoryHelper::Instance();
    wire::LoginResponseMessage login;
    login.mutable_user()->set_userid(UserId);
    login.mutable_user()->set_token("new");
    login.mutable_user()->set_restore(1);
    Answer(LOGIN_MSG, login);
    // A new installation; a token that the server has refused; a save that has lost its properties.
    for (auto [known, isTold, coins] : {std::tuple(0, false, 70 + 1000), {9, false, 70}, {0, true, 70}}) {
        LogIn(0);
        FastPropertiesHelper::Instance().SetSyncId(known);
        inventory.SetItemAmount(Coins, InventoryHelper::DefaultUserCoins + 1000, Sync::WithNext);
        if (isTold) inventory.MarkInventoriesAsSynced();
        BackendCaller::Instance().Send(Batch(GetInfoCommand()));
        Seconds(10);
        EXPECT_EQ(inventory.CachedCoin(), coins) << known << " " << isTold;
    }
}

TEST_F(BatchesTest, AnOldSaveIsToldByTheSyncIdThatItStillNames)
{
    StartOnMap();
    // A server that is equal or one ahead needs no full sync. One far ahead, 90 against 40, or
    // behind, 39 against 40, does.
    for (auto [known, server, old] : {std::tuple(40, 40, false), {40, 41, false}, {40, 90, true}, {40, 39, true}}) {
        FastPropertiesHelper::Instance().SetSyncId(known);
        syncId = server;
        requests.clear();
        CommandManager::SendFocusInCommands();
        Seconds(2);
        // A full sync travels in a request of its own, so the whole list of kinds is compared.
        const bool synced = std::ranges::count(Kinds(), std::vector<int>{SYNC_FULL_MSG});
        EXPECT_EQ(synced, old) << known << " " << server;
        TakeErrors();
    }
}

TEST_F(BatchesTest, ADeletedPlayerStartsAnewOnceNobodyWaits)
{
    StartOnMap();
    // The screen stays until the callback below fades it out, so somebody is waiting when the
    // refusal comes.
    LoadingScreenDisplayer::Instance().ShowLoading(LoadingType::Default);
    instead = {Refused(wire::RESULT_DELETED_USER)};
    int ended = 0;
    BackendCaller::Instance().Send(Batch(AutoLoginIdCommand(), [&](bool taken) {
        ++ended;
        EXPECT_FALSE(taken);
        LoadingScreenDisplayer::Instance().StartFadeOut();
    }));
    // No restore is asked for this time: user 2002 is simply new.
    wire::LoginResponseMessage login;
    login.set_servertime(ServerTime());
    login.mutable_user()->set_userid(2002);
    login.mutable_user()->set_token("new");
    Answer(LOGIN_MSG, login);
    // Without a won level the new player lands in the first level and not on the map.
    ASSERT_TRUE(RunUntil([] { return engine::SceneManager::Current() == "GamePlayScene" && IsIdle(); }));
    Seconds(10);
    // The callback ran once, although the game started anew in between.
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), 0);
    EXPECT_EQ(InventoryHelper::Instance().GetItemAmount(Coins), InventoryHelper::DefaultUserCoins);
    EXPECT_EQ(UserIdHelper::Instance().UserId(), 2002);
}

TEST_F(BatchesTest, AnAnswerFromBeforeTheGameWasLeftIsNotApplied)
{
    StartOnMap();
    int answers = 0;
    wire::GetInfoResponseMessage info;
    info.mutable_clientinfo()->set_maxlevel(99);
    Answer(GET_INFO_MSG, info);
    // Adds 100 for a taken answer and 1 for a refused one, so 1 at the end means a single call
    // that was not taken.
    BackendCaller::Instance().Send(Batch(GetInfoCommand(), [&](bool taken) { answers += taken ? 100 : 1; }));
    // No frame runs between sending and leaving, so the answer can only arrive after the return.
    engine::FrameLoop::SetPaused(true);
    engine::FrameLoop::SetPaused(false);
    Answer(GET_INFO_MSG, wire::GetInfoResponseMessage());
    Seconds(2);
    EXPECT_EQ(answers, 1);
    EXPECT_THAT(Kinds(), IsSupersetOf({ElementsAre(GET_INFO_MSG, PING_MSG)})) << "coming back asks anew";
}

/// An hour in which the player earns, spends and wins, comes and goes, while the server does what it likes.
TEST_F(BatchesTest, AnHourOfPlayWithAServerThatIsSlowDownAndWrong)
{
    StartOnMap();
    // The fixed seed makes each run throw the same dice, so a failing step can be repeated.
    std::mt19937 chance(5);
    auto roll = [&](int sides) { return int(chance() % unsigned(sides)); };
    using Result = Reply::Result;
    // From no connection at all through pages and bytes that are no message to refusals by the
    // server itself.
    const std::vector<Reply> faults = {{.result = Result::Failed},
                                       {.result = Result::ConnectTimeout},
                                       {.result = Result::RequestTimeout},
                                       {.result = Result::Finished, .status = 502, .body = "<html>"},
                                       Ok(""),
                                       Ok("\xff nonsense"),
                                       Refused(wire::RESULT_UNDER_MAINTENANCE),
                                       Refused(wire::RESULT_THROTTLE),
                                       Refused(wire::RESULT_FAIL_GENERIC)};
    InventoryHelper& inventory = InventoryHelper::Instance();
    // `coins` and `level` are the test's own account, kept beside the game's. `level` starts at 1,
    // which `StartOnMap` has won.
    int coins = inventory.GetItemAmount(Coins), asked = 0, answered = 0, level = 1;
    for (int step = 0; step < 720; ++step) {  // of five seconds
        // Five minutes of calm, then ten of trouble: steps 0 to 59 are calm, 60 to 179 are not,
        // and 180 begins the next calm.
        bool calm = step / 60 % 3 == 0;
        // Up to 11 seconds is longer than a step, so answers also come after the player has earned
        // or spent more.
        delay = calm ? 0.2 : roll(12);
        instead.clear();
        // In bad times two of three steps get a fault.
        if (!calm && roll(3)) instead = {faults[std::size_t(roll(int(faults.size())))]};
        int earned = roll(50);
        inventory.AddItemAmount(Coins, earned, Sync::Soon);
        coins += earned;
        if (roll(2) && inventory.SpendItemIfPossible(Coins, 60, Sync::Soon)) coins -= 60;
        if (!roll(6)) {
            LevelHelper::Instance().SaveOrUpdateLevel(++level, 100, 1);
            CommandManager::SendLevelWinCommands();
        }
        if (!roll(10)) CommandManager::SendGameStartCommands();
        if (!roll(20)) {
            engine::FrameLoop::SetPaused(true);
            engine::FrameLoop::SetPaused(false);
        }
        if (!roll(4)) {
            ++asked;
            BackendCaller::Instance().Send(Batch(AutoLoginIdCommand(), [&](bool) { ++answered; }));
        }
        // 50 frames of 0.1 s are the five seconds of a step.
        for (int frame = 0; frame < 50; ++frame)
            Frames(1, 0.1);
        // Checked after every step: neither a fault nor a late answer may change what the player
        // has locally.
        ASSERT_EQ(inventory.GetItemAmount(Coins), coins) << step;
        ASSERT_EQ(LevelHelper::Instance().GetHighestLevelUserWon(), level);
    }
    // From here the server is well. The minute lets everything still on its way end before a last
    // start tells what is left.
    instead.clear();
    delay = 0.2;
    Seconds(60);
    CommandManager::SendGameStartCommands();
    Seconds(10);
    // Each batch calls back, whether it was taken, refused or lost.
    EXPECT_EQ(answered, asked);
    EXPECT_FALSE(LevelHelper::Instance().AreThereUnSyncedLevelsCount());
    EXPECT_FALSE(inventory.AreThereUnsyncedItems());
    // The server has been told the same sum that the test has kept.
    EXPECT_EQ(BodyOf<wire::SyncInventoryMessage>(SYNC_INVENTORY_MSG).inventory().coins(), coins);
    EXPECT_TRUE(MorvexDateTime::IsSet());
}

}  // namespace
