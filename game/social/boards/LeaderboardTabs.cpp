#include "game/social/boards/LeaderboardTabs.h"

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/map/pages/PageParts.h"
#include "game/publisher/analytics/EventSender.h"
#include "game/social/boards/BoardCommands.h"
#include "game/social/boards/FacebookLeaderboardDAO.h"
#include "game/social/boards/LeaderboardPageController.h"
#include "game/social/boards/PlayersLeaderboardDAO.h"
#include "game/social/boards/TeamLeaderboardDAO.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/network/LoginUtils.h"
#include "game/social/page/SocialLoading.h"

namespace game {

namespace {

constexpr float TypeButtonsHeight = 1.1f;
constexpr const char* DefaultNickName = "Blaster";

std::vector<BoardEntry> ReadPlayers(BoardType type)
{
    const OwnStanding own;
    PlayersLeaderboardDAO::Instance().UpdateCurrentUser(own);
    std::vector<BoardEntry> entries;
    for (const auto& row : PlayersLeaderboardDAO::Instance().GetLeaderBoardEntries(type))
        entries.push_back({.Place = int(entries.size()) + 1,
                           .Name = row.NickName.empty() ? DefaultNickName : row.NickName,
                           .Team = row.TeamName,
                           .TeamId = row.TeamId,
                           .Badge = row.Badge,
                           .Score = row.Score,
                           .LeagueScore = row.CLScore,
                           .IsOwn = row.UserId == own.UserId});
    return entries;
}

std::vector<BoardEntry> ReadTeams(BoardType type)
{
    const OwnStanding own;
    std::vector<BoardEntry> entries;
    for (const auto& row : TeamLeaderboardDAO::Instance().GetLeaderBoardEntries(type))
        entries.push_back({.Place = int(entries.size()) + 1,
                           .Name = row.Name,
                           .TeamId = row.TeamId,
                           .Board = JoinOrigin::REF_TEAM_LEADERBOARD,
                           .Badge = row.Badge,
                           .Score = row.Score,
                           .IsOwn = row.TeamId == own.TeamId});
    return entries;
}

/// Friends may show none.
std::string NameOf(const LeaderboardItemEntity& row, bool isOwn)
{
    if (!row.NickName.empty()) return row.NickName;
    const std::string name = FBFriendsManager::FormatFacebookName(row.Name);
    return name.empty() && isOwn ? Texts::Get("You") : name;
}

std::vector<BoardEntry> ReadFriends()
{
    const OwnStanding own;
    FacebookLeaderboardDAO::Instance().UpdateCurrentUser(own);
    std::vector<BoardEntry> entries;
    for (const auto& row : FacebookLeaderboardDAO::Instance().GetLeaderBoardEntries())
        entries.push_back({.Place = int(entries.size()) + 1,
                           .Name = NameOf(row, row.FacebookId == own.FacebookId),
                           .Team = row.TeamName,
                           .TeamId = row.TeamId,
                           .Board = JoinOrigin::REF_FRIEND_LEADERBOARD,
                           .Badge = row.Badge,
                           .Score = row.Level + 1,
                           .LeagueScore = row.CLScore,
                           .IsOwn = row.FacebookId == own.FacebookId,
                           .FacebookId = row.FacebookId});
    return entries;
}

}  // namespace

const Template WorldBoardTab::Players = Make("PlayersBoard", ReadPlayers);
const Template WorldBoardTab::Teams = Make("TeamsBoard", ReadTeams);

Template WorldBoardTab::Make(const char* name, Read read)
{
    return Template(name, [=](Object& view) {
        auto& tab = view.Add<WorldBoardTab>();
        tab.read = read;
        constexpr Vec2 Size{3.4f, 0.9f};
        Screen parts(view, Layer::UI, 20);
        for (BoardType type : {BoardType::Global, BoardType::Local}) {
            const float x = type == BoardType::Global ? -Size.x / 2 - 0.06f : Size.x / 2 + 0.06f;
            Screen place = parts.At(x, -TypeButtonsHeight / 2 + 0.1f).Group(Size, "TypeButton");
            auto& button = place.GetObject().Add<TabButton>();
            button.NotSelectedContainer = place.At(0, 0).Picture("ui/row", Size).GetObject();
            button.SelectedContainer = place.At(0, 0).Picture("ui/row_own", Size).GetObject();
            button.Label = place.At(0, 0.04f).Text("LeaderboardGlobal", "body", {Size.x - 0.5f, 0.6f});
            place.At(0, 0).Area(Size, Call(tab, &WorldBoardTab::Choose, type));
            tab.TypeButtons[std::size_t(type) - 1] = button;
        }
        tab.CountryText = tab.TypeButtons[1]->Label;
        Screen room = parts.At(0, 0).Group({}, "Board");
        tab.List = BoardList::AddTo(room.GetObject(), TypeButtonsHeight);
        Object& notice = Object::Create("Notice", &room.GetObject());
        Screen words = Screen(notice, Layer::UI, 40).At(0, 0).Column(6);
        words.Picture("dialogs/tazlo_sad", {3, 3.3f});
        tab.NoticeText = words.Value("", "title", {}, 3);
        tab.Notice = notice;
        SocialLoading::AddTo(room.At(0, 0), [list = tab.List, notice = tab.Notice] {
            return LeaderboardPageController::Instance().IsLoading() && list->IsEmpty() && !notice->IsActiveSelf();
        });
    });
}

void WorldBoardTab::Activate()
{
    TabPage::Activate();
    Redraw(false);
}

void WorldBoardTab::Choose(BoardType type)
{
    TypeButtons[std::size_t(type) - 1]->Select(true, true);
    if (std::exchange(LeaderboardPageController::Instance().Type, type) != type) Redraw(false);
}

void WorldBoardTab::Redraw(bool keepsPosition)
{
    const BoardType type = LeaderboardPageController::Instance().Type;
    for (BoardType each : {BoardType::Global, BoardType::Local})
        TypeButtons[std::size_t(each) - 1]->Select(each == type, false);
    CountryText->text = LeaderboardPageController::GetLocalizedCountry();
    List->Show(read(type), keepsPosition);
    const bool isOnline = NetworkHelper::IsThereConnection();
    Notice->SetActive(List->IsEmpty() && (!isOnline || LeaderboardPageController::Instance().HasFailed()));
    NoticeText->text = Texts::Get(isOnline ? "Error_Connection" : "NoInternetConnection");
}

const Template FacebookLeaderboardTabPage::Prefab("FriendsBoard", [](Object& view) {
    auto& tab = view.Add<FacebookLeaderboardTabPage>();
    Object& room = Object::Create("Board", &view);
    tab.List = BoardList::AddTo(room, 0);
    tab.Connected = tab.List->GetObject();
    Object& panel = Object::Create("NotConnected", &room);
    tab.NotConnected = panel;
    Screen words = Screen(panel, Layer::UI, 40).At(0, 0).Column(7);
    words.Picture("characters/rudno", {2.7f, 2.97f});
    words.Text("FriendsSignIn", "title", {}, 3);
    Screen own = words.Group(BoardRow::Size, "Own");
    tab.Own = BoardRow::Prefab.Instantiate<BoardRow>(&own.GetObject());
    for (Renderer* part : tab.Own->GetObject().GetAll<Renderer>())
        part->masking = Renderer::Masking::None;
    words.Button("Connect", "wideGreen", Call(tab, &FacebookLeaderboardTabPage::OnConnectFBClick));
});

void FacebookLeaderboardTabPage::Activate()
{
    TabPage::Activate();
    Redraw();
    List->ScrollToTop();
}

void FacebookLeaderboardTabPage::Redraw()
{
    const bool connected = UserIdHelper::Instance().IsConnectedToFb();
    Connected->SetActive(connected);
    NotConnected->SetActive(!connected);
    if (connected) return List->Show(ReadFriends(), true);
    const OwnStanding own;
    Own->SetContent({.Name = own.NickName.empty() ? Texts::Get("You") : own.NickName,
                     .Team = own.TeamName,
                     .TeamId = own.TeamId,
                     .Badge = own.TeamBadge,
                     .Score = own.Level + 1,
                     .LeagueScore = own.LeagueScore,
                     .IsOwn = true});
}

void FacebookLeaderboardTabPage::OnConnectFBClick()
{
    LoginUtils::StartLogin(LoginUtils::FbConnectFromLeaderboard, FacebookDialogRequest::LoginInOk);
}

Routine FacebookLeaderboardTabPage::UpdateLeaderboardData()
{
    const std::string own = UserIdHelper::Instance().FacebookId();
    if (own.empty() || isUpToDate) co_return;
    co_await FBFriendsManager::Instance().FetchOwnName();
    const auto friends = co_await FBFriendsManager::Instance().GetOrRequestGameFriendList();
    if (!friends) co_return Redraw();
    std::vector<std::string> ids;
    for (const FacebookFriend& one : *friends)
        ids.push_back(one.Id);
    ids.push_back(own);
    isUpToDate = friends->empty() || co_await AskServer(GetFacebookLeaderboardCommand(std::move(ids)));
    Redraw();
    const FacebookLeaderboardDAO& board = FacebookLeaderboardDAO::Instance();
    EventSender::SendFriendsAnalyticsEvent(board.GetHighestFriendLevel(), board.GetFacebookFriendsCount());
}

}  // namespace game
