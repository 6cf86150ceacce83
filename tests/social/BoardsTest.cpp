/*
 * Plays the leaderboard page of the map against a server whose answers the tests prepare or
 * refuse. The fixture saves a level, fills the boards and hands them to the server before the
 * scene is loaded, so Enter has to come before a test looks at tabs or rows. What a test then
 * checks is read from the rows standing in the scene, from top to bottom, and from the number of
 * requests the server got. The frames and seconds between the steps give the game time to ask, to
 * receive and to lay out its rows.
 */
#include "engine/files/Texts.h"
#include "engine/scene/SceneManager.h"
#include "game/core/player/LevelHelper.h"
#include "game/core/stores/PlayerPrefsKeys.h"
#include "game/map/MapManager.h"
#include "game/map/MapScene.h"
#include "game/map/pages/ContainerManager.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/boards/LeaderboardTabs.h"
#include "game/social/boards/RegisterBoards.h"
#include "tests/backend/PlayedServer.h"
#include "tests/social/PlayedFriends.h"

using namespace game;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// On the map, among others of whom the server tells.
struct BoardsTest : tests::PlayedServer {
    // Serves as index for both TabPages and SelectTab, so the order here has to be that of the
    // tabs on the page.
    enum Tab { Players, Teams, Friends };
    static constexpr std::int64_t Bees = 7;
    tests::PlayedFriends network;

    BoardsTest()
    {
        Device::SetScreenSize({720, 1280});
        Preferences::Set(PlayerPrefsKeys::CONSENT_STATUS, 1);
        StartWith(RegisterMap);
        StartWith([this] {
            RegisterBoards();
            // Points to a member of the fixture, so it holds just as long as the test itself
            // lives.
            SocialNetwork::Current = &network;
        });
        // The boards show one more than the saved level: 40 here becomes the 41 behind "Blaster"
        // in the tests, in place of the 12 the server tells.
        LevelHelper::Instance().SaveOrUpdateLevel(40, 1000, 3);
        wire::GetAllLeaderboardsResponseMessage boards;
        boards.set_nativename("Utopia");
        for (auto* board : {boards.mutable_globalplayerleaderboard(), boards.mutable_localplayerleaderboard()}) {
            auto& own = *board->add_leaderboard();
            own.set_userid(UserId);
            own.set_score(12);  // not the latest news
            auto& best = *board->add_leaderboard();
            // Gives the two boards different winners, so that a test sees from the name which one
            // is shown: Ada worldwide, Bo in the country.
            best.set_nickname(board == &boards.globalplayerleaderboard() ? "Ada" : "Bo");
            best.set_score(99);
            best.set_teamid(Bees);
        }
        // The first tuple settles the type, and the plain braces after it are converted to it.
        for (auto [id, name, score] : {std::tuple(Bees, "Bees", 500), {8, "Ants", 400}}) {
            auto& team = *boards.mutable_localteamleaderboard()->add_teamlist();
            team.set_id(id);
            team.set_name(name);
            team.set_score(score);
        }
        Answer(GET_ALL_LEADERBOARDS_MSG, boards);
    }
    static void Enter(MapPage page = MapPage::Leaderboard)
    {
        SceneManager::Load("NewMapScene");
        Frames(8);
        Show(page);
    }
    static void Show(MapPage page)
    {
        MapManager::Instance().CurrentContainerManager->SlideTo(page);
        Seconds(1);
    }
    static LeaderboardPageController& Page() { return LeaderboardPageController::Instance(); }
    // The cast to a reference throws if the page of that tab is of another type.
    static WorldBoardTab& Board(Tab tab) { return dynamic_cast<WorldBoardTab&>(*Page().Tabs->TabPages[tab]); }
    static void Choose(Tab tab, BoardType type)
    {
        Page().Tabs->SelectTab(tab);
        Frames(2);
        Board(tab).Choose(type);
        Frames(2);
    }
    static bool IsSeen(const Ref<Object>& object) { return object->IsActive(); }
    /// From the top.
    static std::vector<std::string> Rows()
    {
        // A map sorts upwards, so the negated height puts the highest row first: y 3 becomes -3
        // and comes before y 1 as -1. Two rows at the same height would become one.
        std::map<float, std::string> rows;
        for (auto& each : ObjectPool::GetSpawned(BoardRow::Prefab)) {
            const auto& row = *each->Get<BoardRow>();
            if (each->IsActive()) rows[-each->Position().y] = row.Name->text + " " + row.Score->text;
        }
        std::vector<std::string> sorted;
        for (auto& [y, row] : rows)
            sorted.push_back(row);
        return sorted;
    }
    /// Whoever stands there with that name.
    static BoardRow& Row(const std::string& name)
    {
        for (auto& each : ObjectPool::GetSpawned(BoardRow::Prefab))
            if (each->IsActive() && each->Get<BoardRow>()->Name->text == name) return *each->Get<BoardRow>();
        throw std::invalid_argument(name);
    }
    /// The player was in another program.
    static void ComeBack()
    {
        FrameLoop::SetPaused(true);
        FrameLoop::SetPaused(false);
    }
    // Compares with a list of exactly one kind, so a message that carries several kinds at once
    // isn't counted.
    int CountOf(int kind) const { return int(std::ranges::count(Kinds(), std::vector<int>{kind})); }
};

TEST_F(BoardsTest, AreAskedForUntilTheyComeAndThenAreThereAtOnce)
{
    refusals[GET_ALL_LEADERBOARDS_MSG] = wire::RESULT_FAIL_GENERIC;
    Enter();
    EXPECT_THAT(Rows(), IsEmpty());
    EXPECT_FALSE(IsSeen(Board(Players).Notice)) << "it may still come";
    Seconds(60);
    // Six requests within a minute: the game repeats what was refused by itself, but not in each
    // frame. Opening the page again below adds a seventh at once.
    EXPECT_EQ(CountOf(GET_ALL_LEADERBOARDS_MSG), 6);
    EXPECT_TRUE(IsSeen(Board(Players).Notice));
    Show(MapPage::Map);
    Show(MapPage::Leaderboard);
    EXPECT_EQ(CountOf(GET_ALL_LEADERBOARDS_MSG), 7);
    ComeBack();
    Seconds(3);
    refusals.clear();
    Seconds(4);
    EXPECT_FALSE(IsSeen(Board(Players).Notice));
    EXPECT_THAT(Rows(), ElementsAre("Ada 99", "Blaster 41"));

    // The answer is now held back, so the rows have to come from the boards received earlier.
    delay = 1000;
    Enter();
    EXPECT_THAT(Rows(), ElementsAre("Ada 99", "Blaster 41"));
    TakeErrors();
}

TEST_F(BoardsTest, PlayersAndTeamsAreThoseOfTheSameCountryUntilThePageIsLeft)
{
    Enter();
    Choose(Players, BoardType::Local);
    EXPECT_THAT(Rows(), ElementsAre("Bo 99", "Blaster 41"));
    EXPECT_EQ(Board(Players).CountryText->text, "Utopia");
    Page().Tabs->SelectTab(Teams);
    Frames(2);
    // Nobody chose the country on this tab. It follows the choice made for the players, and the
    // fixture fills no other list of teams.
    EXPECT_THAT(Rows(), ElementsAre("Bees 500", "Ants 400"));
    Page().Tabs->SelectTab(Players);
    Show(MapPage::Map);
    Show(MapPage::Leaderboard);
    EXPECT_THAT(Rows(), ElementsAre("Ada 99", "Blaster 41"));
}

TEST_F(BoardsTest, ARowLeadsToItsTeamWhoseScoreIsKnownBetterThen)
{
    wire::GetTeamInfoResponseMessage bees;
    bees.mutable_teaminfo()->set_id(Bees);
    bees.add_teammembers()->set_maxlevelreached(350);
    Answer(GET_TEAM_INFO_MSG, bees);
    Enter();
    Choose(Players, BoardType::Local);
    // The player's own row is clicked as well. The single request counted below shows that both
    // clicks and the view together ask just once.
    Row("Blaster").OnEntryClick();
    Row("Bo").OnEntryClick();
    Seconds(1);
    Row("Bo").OnViewClick();
    Seconds(1);
    Dialog* open = DialogManager::Instance().GetActiveDialog();
    // Is null for another dialog and for none, and the assertion then ends the test before Close
    // is called.
    ASSERT_TRUE(dynamic_cast<TeamInfoJoinDialog*>(open));
    EXPECT_EQ(CountOf(GET_TEAM_INFO_MSG), 1) << "it was there when the dialog opened";
    open->Close();
    Page().Tabs->SelectTab(Teams);
    Frames(2);
    // The one member of the Bees has reached 350, which replaces the 500 of the board and puts
    // them below the Ants with 400.
    EXPECT_THAT(Rows(), ElementsAre("Ants 400", "Bees 350"));
}

TEST_F(BoardsTest, WhoChangesHisTeamCountsForTheNewOneAtOnce)
{
    Enter();
    Choose(Teams, BoardType::Local);
    auto& user = UserIdHelper::Instance();
    user.UpdateUserTeam(8, "Ants", 3);
    // No frame passes after the change, so the rows have to be right when the call returns. The
    // player's 41 goes with him: 400 + 41 = 441, and below 500 + 41 = 541 while the Ants fall back
    // to 400.
    EXPECT_THAT(Rows(), ElementsAre("Bees 500", "Ants 441"));
    user.UpdateUserTeam(Bees, "Bees", 4);
    EXPECT_THAT(Rows(), ElementsAre("Bees 541", "Ants 400"));
    Page().Tabs->SelectTab(Players);
    Frames(2);
    EXPECT_EQ(Row("Blaster").Team->text, "Bees");
    user.UpdateUserTeam(0, "", 0);
    EXPECT_EQ(Row("Blaster").Team->text, "");
}

TEST_F(BoardsTest, FriendsAreThereBeforeTheServerTellsHowFarTheyAre)
{
    auto& user = UserIdHelper::Instance();
    user.SetFacebookId("me");
    user.SetFacebookToken("key");
    user.WriteToDb();
    network.friends = {{.Name = "Ada Abel", .Id = "1"}, {.Name = "Bo", .Id = "2"}};
    wire::GetFacebookLeaderboardResponseMessage friends;
    friends.add_leaderboard()->set_facebookid("2");
    friends.mutable_leaderboard(0)->set_level(50);
    Answer(GET_FACEBOOK_LEADERBOARD_MSG, friends);
    // The refusal goes before the answer prepared above, which comes into force once the refusals
    // are cleared.
    refusals[GET_FACEBOOK_LEADERBOARD_MSG] = wire::RESULT_FAIL_GENERIC;
    Enter();
    Page().Tabs->SelectTab(Friends);
    Frames(2);
    // A friend whose level isn't known yet counts as 0 and is shown with 1.
    EXPECT_THAT(Rows(), ElementsAre("Mira M. 41", "Ada A. 1", "Bo 1"));
    refusals.clear();
    // The first return asks a second time because the first request was refused. The next one
    // finds the answer there and asks no more, so the count stays at 2.
    for (int visits : {2, 2}) {
        ComeBack();
        Seconds(1);
        EXPECT_THAT(Rows(), ElementsAre("Bo 51", "Mira M. 41", "Ada A. 1"));
        EXPECT_EQ(CountOf(GET_FACEBOOK_LEADERBOARD_MSG), visits);
    }
    TakeErrors();  // of pictures that nobody has
}

}  // namespace
