/*
 * Checks which messages go into a request on each occasion, and in what order, and how a full sync
 * exchanges the chest level. The fixture brings one player into a state where levels, a chest, the
 * daily bonus, the league, a team change and events all have something to tell. The tests then
 * collect the parts through BatchParts and compare their names or contents.
 */
#include "game/backend/RegisterBackend.h"
#include "game/backend/batches/BatchParts.h"
#include "game/core/abtest/ServerInfoDataHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/stores/SimpleSyncPropertiesDAO.h"
#include "game/events/chests/RegisterChests.h"
#include "game/events/dailybonus/DailyBonusHelper.h"
#include "game/events/league/ChampionsLeagueHelper.h"
#include "game/events/teamchest/TeamChestEventManager.h"
#include "game/social/RegisterSocial.h"
#include "game/social/teams/TeamChangeCommand.h"
#include "tests/events/Events.h"

using namespace game;

namespace {

/// A player in everything that the server has to hear of.
struct OrderTest : tests::Events {
    static constexpr int Team = 5;
    OrderTest()
    {
        // The backend, social and chest parts are registered before the state is made. The user id
        // comes before the team and the kept change, which names user 7.
        StartWith(RegisterBackend);
        StartWith(RegisterSocial);
        StartWith(RegisterChests);
        UserIdHelper& user = UserIdHelper::Instance();
        user.SetUserId(7);
        user.WriteToDb();
        user.UpdateUserTeam(Team, "Foxes", 20);
        TeamChangeCommand::Keep(TeamChangeCommand::JOIN, 7, Team);
        Tell({Event(EventType::TeamChest, 812)});
        auto& told = SimpleSyncPropertiesDAO::Instance();
        told.UpdateOrCreateValueByKey(TeamChestEventManager::KeyChestInfo, std::to_string(Team + 1), 0);
        DailyBonusHelper::Instance().InformDailyBonusAvailability(true);
        // Taking a card leaves a claim that waits for the server, which puts DAILY_CLAIM_MSG into
        // the list.
        DailyBonusHelper::Instance().Take({InventoryItemType::Coins, 50});

        ChestHelper::Instance().OpenZiboChest();
        WinUpTo(ChampionsLeagueHelper::LastLevel);
        ServerInfoDataHelper::Instance().UpdateServerInfo(1700, "", 0);
        wire::ClStatusResponseMessage league;
        league.set_status(wire::CONNECTED);
        league.set_clid(3);
        ChampionsLeagueHelper::Instance().StatusReceived(league, false);
        LevelResult won;
        won.IsClLevel = true;
        // A stage that is won but not yet confirmed makes CL_SYNC_LEVEL_MSG due.
        ChampionsLeagueHelper::Instance().LevelWon(won);
    }
};

TEST_F(OrderTest, EachRequestHoldsWhatIsDueInItsOrder)
{
    // The names are compared as one string, so a missing, added or moved message fails the test.
    // The shorter occasions below show that the same state yields fewer messages there.
    EXPECT_EQ(BatchParts::Of(Occasion::MapLoading).Names(),
              "GET_INFO_MSG, SYNC_LEVEL_MSG, SYNC_INVENTORY_MSG, SYNC_CHEST_MSG, DAILY_CLAIM_MSG, CL_SYNC_LEVEL_MSG, "
              "CL_STATUS_MSG, GET_EVENTS_MSG, TC_CLAIM_MSG, TC_STATUS_MSG, TT_STATUS_MSG, ST_STATUS_MSG, "
              "AUTO_LOGIN_ID_MSG, TEAM_CHANGE_MSG");
    EXPECT_EQ(BatchParts::Of(Occasion::LevelWon).Names(), "SYNC_LEVEL_MSG, SYNC_INVENTORY_MSG, CL_SYNC_LEVEL_MSG");
    EXPECT_EQ(BatchParts::Of(Occasion::FullSync).Names(), "CL_SYNC_LEVEL_MSG, CL_STATUS_MSG");
    EXPECT_EQ(BatchParts::Of(Occasion::TeamJoined).Names(), "TEAM_CHANGE_MSG, TC_STATUS_MSG");
}

TEST_F(OrderTest, AFullSyncTellsAndTakesTheChestUnlessOneWasOpenedMeanwhile)
{
    ChestHelper& chests = ChestHelper::Instance();
    wire::SyncFullMessage told;
    // What was told is kept, as TakeAll needs it beside the answer to see whether the chest has
    // changed since.
    BatchParts::WriteAll(told);
    EXPECT_EQ(told.clid(), 3);
    EXPECT_EQ(told.chests().zibochest(), chests.GetCurrentZiboChestLevel());
    wire::SyncFullResponseMessage answer;
    answer.mutable_chests()->set_zibochest(40);
    BatchParts::TakeAll(told, answer);
    EXPECT_EQ(chests.GetCurrentZiboChestLevel(), 40);
    answer.mutable_chests()->set_zibochest(50);
    // The message still tells of the level from before, but the chest is at 40 now. The answer is
    // out of date, so its 50 is ignored.
    BatchParts::TakeAll(told, answer);
    EXPECT_EQ(chests.GetCurrentZiboChestLevel(), 40);
    // An empty message told of no chest that could have changed meanwhile, so the 50 is taken.
    BatchParts::TakeAll({}, answer);
    EXPECT_EQ(chests.GetCurrentZiboChestLevel(), 50);
}

}  // namespace
