/*
 * Runs the friends' names, their pictures and the leaderboards against a played social network, a
 * small local web server and the player's database. Friends and pictures are asked for through
 * managers that answer later, so the tests let frames or seconds pass before they look. The boards
 * are filled in steps, from friends, from a server message and from the player's own progress, and
 * then read back in order. The picture tests also look at the files that are left behind, since a
 * picture that was forgotten must not come back.
 */
#include "engine/drawing/Image.h"
#include "game/core/player/LevelHelper.h"
#include "game/social/boards/FacebookLeaderboardDAO.h"
#include "game/social/boards/PlayersLeaderboardDAO.h"
#include "game/social/boards/TeamLeaderboardDAO.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/friends/FBImagesManager.h"
#include "game/social/friends/FacebookFriendsHelper.h"
#include "tests/Server.h"
#include "tests/backend/PlayedServer.h"
#include "tests/social/PlayedFriends.h"

using namespace game;
using testing::ElementsAre;

namespace {

struct FriendsTest : tests::PlayedServer {
    tests::PlayedFriends network;
    FriendsTest()
    {
        StartWith([this] { SocialNetwork::Current = &network; });
        auto& user = UserIdHelper::Instance();
        user.SetFacebookId("me");
        user.SetFacebookToken("key");
        user.WriteToDb();
    }
};

TEST_F(FriendsTest, NamesOfAnyScriptAreShortened)
{
    // Names are cut by characters and not by bytes. The short form takes the first word and, if
    // that is too long, its first nine characters and a dot: eleven-letter "Alexandrina" becomes
    // "Alexandri.". The formal form adds the initial of the last word, so "Ильич" is passed over
    // for "В.".
    network.friends = {{.Name = "Alexandrina Smith", .Id = "1"},
                       {.Name = " Дмитрий  Ильич Волков ", .Id = "2"},
                       {.Name = "Cher", .Id = "3"},
                       {.Id = "4"},
                       {.Name = "あいうえおかきくけこさ", .Id = "5"},
                       {.Name = std::string(20000, 'x'), .Id = "6"}};
    FBFriendsManager& friends = FBFriendsManager::Instance();
    friends.GetOrRequestGameFriendList();
    Seconds(1);
    std::vector<std::string> brief, formal;
    for (const FacebookFriend& one : network.friends) {
        brief.push_back(friends.GetShortNameWithFacebookId(one.Id));
        formal.push_back(FBFriendsManager::FormatFacebookName(one.Name));
    }
    EXPECT_THAT(brief, ElementsAre("Alexandri.", "Дмитрий", "Cher", "", "あいうえおかきくけ.", "xxxxxxxxx."));
    // The stored name is cut as well, while FormatFacebookName returns a single word at its full
    // length.
    EXPECT_LT(friends.Find("6")->Name.size(), 100u);
    EXPECT_THAT(formal, ElementsAre("Alexandrina S.", "Дмитрий В.", "Cher", "", "あいうえおかきくけこさ",
                                    std::string(20000, 'x')));
}

TEST_F(FriendsTest, EveryRequestForAPictureEndsAndOneBadPictureStopsNoOther)
{
    const auto png = [](int width, int height) {
        engine::Image image(width, height);
        std::ranges::fill(image.pixels, 200);
        return image.ToPng();
    };
    std::string huge = png(10, 10);
    // In a PNG the width follows 8 bytes of signature, 4 of length and 4 of chunk type, with its
    // highest byte first. Byte 16 thus adds 16,777,216 to the width of 10, though the pixels are
    // still those of a tiny picture.
    huge[16] = 1;  // 16 million wide, it says
    tests::Server server([&](const std::string& request) {
        if (request.find("/wide") != request.npos) return tests::Server::Ok(png(200, 100));
        if (request.find("/line") != request.npos) return tests::Server::Ok(png(1, 4096));
        if (request.find("/huge") != request.npos) return tests::Server::Ok(huge);
        if (request.find("/text") != request.npos) return tests::Server::Ok("a text");
        // Nine bytes are promised and four are sent before the connection closes.
        if (request.find("/half") != request.npos)
            return std::string("HTTP/1.1 200 OK\r\nConnection: close\r\nContent-Length: 9\r\n\r\nhalf");
        return tests::Server::Ok("", "", "404 Not Found");
    });
    network.pictures = server.Url();
    FBImagesManager& images = FBImagesManager::Instance();
    std::vector<std::pair<std::string, Question<SpriteRef>>> asked;
    // All are asked for before the first is awaited, so good pictures wait together with bad ones.
    // The ids include an empty one, one that climbs out of its folder and one that is asked for
    // twice; both requests for "wide" must get their picture.
    for (const char* id : {"huge", "text", "half", "none", "../save", "", "wide", "wide", "line"})
        asked.emplace_back(id, images.DownloadUserImage(id));
    for (auto& [id, picture] : asked) {
        EXPECT_TRUE(RunUntil([&] { return picture.Ended()->IsDone(); })) << id;
        EXPECT_EQ(bool(picture.Answer()), id == "wide" || id == "line") << id;
    }
    // Neither a finished nor a failed download may leave its file in this folder.
    EXPECT_THAT(Files::List(Files::HomeFolder() + "/CSDownloads"), testing::IsEmpty());
    const std::string path = FacebookImageUtils::GetCircularImagePath("FB_wide").value_or("");
    Image face = Image::Decode(Files::Read(path).value_or(""), true);
    // The picture of 200 by 100 ends as a square of 100. Its corner lies outside the circle and
    // has alpha 0; the centre keeps the 200 that png() wrote into every channel.
    ASSERT_EQ(face.width, 100);
    ASSERT_EQ(face.height, 100);
    EXPECT_EQ(face.At(0, 0)[3], 0);
    EXPECT_EQ(face.At(50, 50)[3], 200);

    // The stored face has to go first, or the next request could be answered from it. Forgetting
    // again in the middle of that request must end it and leave no file.
    images.ForgetPictures();
    auto cut = images.DownloadUserImage("wide");
    images.ForgetPictures();
    EXPECT_TRUE(cut.Ended()->IsDone());
    EXPECT_FALSE(FacebookImageUtils::GetCircularImagePath("FB_wide"));

    const std::string download = Files::HomeFolder() + "/download";
    // The picture is large so that making its circle takes a while. Forgetting right after the
    // call must also keep that late result from being stored.
    Files::Write(download, png(4000, 4000));
    FacebookImageUtils::SaveCircularImage(download, "FB_late", FacebookImageUtils::Keep::Long);
    images.ForgetPictures();
    Frames(2);
    EXPECT_FALSE(FacebookImageUtils::GetCircularImagePath("FB_late"));
    TakeErrors();
}

TEST_F(FriendsTest, WhoNeedsAFaceNoMoreTakesItFromNobodyElse)
{
    using Keep = FBImagesManager::Keep;
    tests::Server server([&](const std::string&) { return tests::Server::Ok(engine::Image(200, 100).ToPng()); });
    network.pictures = server.Url();
    FBImagesManager& images = FBImagesManager::Instance();
    // The ids "1", "12" and "13" begin alike, so a match by the start of an id would end the wrong
    // download. "12" is wanted for both lengths of time, and "13" only shortly.
    auto onBoard = images.DownloadUserImage("1"), onBoardToo = images.DownloadUserImage("12");
    images.DownloadUserImage("12", Keep::Shortly);
    auto inDialog = images.DownloadUserImage("13", Keep::Shortly);
    Frames(2);
    // This ends "13" without a picture. "12" goes on, because the board still waits for it.
    images.AbortDownloads(Keep::Shortly);
    EXPECT_TRUE(inDialog.Ended()->IsDone());
    EXPECT_FALSE(inDialog.Answer());
    // An id whose download was aborted can be asked for again and starts anew.
    auto inNextDialog = images.DownloadUserImage("13", Keep::Shortly);
    for (auto& picture : {onBoard, onBoardToo, inNextDialog}) {
        EXPECT_TRUE(RunUntil([&] { return picture.Ended()->IsDone(); }));
        EXPECT_TRUE(picture.Answer());
    }
}

TEST_F(FriendsTest, TheBoardOfFriendsKnowsWhoIsOneAndRanksThem)
{
    FacebookLeaderboardDAO& board = FacebookLeaderboardDAO::Instance();
    board.UpdateCurrentUser({});
    // The player alone is on the board, and he doesn't count as his own friend; -1 stands for no
    // friend at all.
    EXPECT_EQ(board.GetHighestFriendLevel(), -1);
    // The second list replaces the first, so "Gone" disappears. The apostrophe in "O'Neil" would
    // end a text in SQL if the name were pasted into a statement.
    board.UpdateFriends({{.Name = "Gone", .Id = "0"}, {.Name = "O'Neil", .Id = "1"}});
    board.UpdateFriends({{.Name = "O'Neil", .Id = "1"}, {.Name = "Cher", .Id = "2"}, {.Id = "3"}});
    wire::GetFacebookLeaderboardResponseMessage told;
    const auto tell = [&](const char* id, int level, int league) {
        auto& row = *told.add_leaderboard();
        row.set_facebookid(id);
        row.set_level(level);
        row.set_clscore(league);
    };
    tell("1", 12, 0);
    tell("2", 10, 5);
    tell("stranger", 99, 0);
    board.UpdateFromBackend(told);
    std::vector<std::string> names;
    for (const auto& row : board.GetLeaderBoardEntries())
        names.push_back(row.FacebookId + row.Name);
    // The league score ranks before the level: "2" with league 5 and level 10 stands above "1"
    // with league 0 and level 12. The stranger gets no row, although the server tells of him, and
    // friend "3" has one although the server doesn't.
    EXPECT_THAT(names, ElementsAre("2Cher", "1O'Neil", "me", "3"));
    EXPECT_EQ(board.GetFacebookFriendsCount(), 3);
    EXPECT_EQ(board.GetHighestFriendLevel(), 12);
}

TEST_F(FriendsTest, ABoardIsReplacedAndThePlayerStandsOnItAsHeIsNow)
{
    // The table is made by hand before the board is first used, so the board has to work with a
    // table and a row that are already there.
    DatabaseManager::Instance().ExecuteUpdate(
        "create table PlayersLeaderboard (id integer not null primary key autoincrement, nickName text, teamId "
        "integer, "
        "teamName text, badge text, score integer, clScore integer, updateTime integer, userId integer)");
    DatabaseManager::Instance().ExecuteUpdate(
        "insert into PlayersLeaderboard (nickName, score, clScore, userId) values ('of an old version', 7, 0, 5)");
    PlayersLeaderboardDAO& board = PlayersLeaderboardDAO::Instance();
    EXPECT_EQ(board.GetLeaderBoardEntries(BoardType::Global).size(), 1u);

    wire::GetPlayersLeaderboardResponseMessage told;
    const auto tell = [&](std::int64_t id, int score, std::int64_t reached) {
        auto& row = *told.add_leaderboard();
        row.set_userid(id);
        row.set_score(score);
        row.set_updatetime(reached);
    };
    // Larger than 32 bits can hold, so an id or a time that is narrowed on its way through the
    // database would show up as a wrong row.
    constexpr std::int64_t Large = 9'000'000'001;
    tell(UserId, 3, Large);
    tell(Large, 31, Large + 1);
    // Equal scores are ranked by who reached them first: 7 did so one unit before the other player
    // and stands above him, though he is told of later.
    tell(7, 31, Large);
    board.UpdateFromBackend(told, BoardType::Global);
    board.UpdateFromBackend(told, BoardType::Local);
    // An empty answer empties its own board and leaves the other one as it was.
    board.UpdateFromBackend({}, BoardType::Local);
    // 39 won levels make a score of 40, which takes the place of the 3 that the server still has
    // for the player.
    LevelHelper::Instance().SaveOrUpdateLevel(39, 1, 1);
    board.UpdateCurrentUser({});
    std::vector<std::pair<std::int64_t, int>> rows;
    for (const auto& row : board.GetLeaderBoardEntries(BoardType::Global))
        rows.emplace_back(row.UserId, row.Score);
    EXPECT_THAT(rows, ElementsAre(std::pair(UserId, 40), std::pair(7, 31), std::pair(Large, 31)));
    EXPECT_TRUE(board.GetLeaderBoardEntries(BoardType::Local).empty());
}

}  // namespace
