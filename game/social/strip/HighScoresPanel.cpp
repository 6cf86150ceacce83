#include "game/social/strip/HighScoresPanel.h"

#include <algorithm>

#include "engine/files/Texts.h"
#include "game/backend/calls/BackendCaller.h"
#include "game/backend/calls/NetworkHelper.h"
#include "game/board/level/LevelLinks.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/core/player/LevelHelper.h"
#include "game/shell/cameras/CameraHelper.h"
#include "game/shell/dialogs/DialogManager.h"
#include "game/shell/levelloader/LevelLoaderController.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/boards/BoardCommands.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/friends/FacebookFriendsHelper.h"
#include "game/social/network/LoginUtils.h"

namespace game {

namespace {

constexpr float ViewWidth = 8, ListWidth = 7.7f;

float Scale()
{
    return std::min(CameraHelper::Width / ViewWidth, CameraHelper::Height / 14.2f);
}

}  // namespace

const Template HighScoresPanel::Prefab("HighScoresPanel", [](Object& object) {
    auto& panel = object.Add<HighScoresPanel>();
    object.Add<SortingGroup>().layer = Layer::Dialogs;
    Screen parts(object, Layer::Dialogs);
    panel.Background = parts.At(0, 0).Picture("social/strip");
    Screen turned = parts.At(0, 0).Group({}, "Friends");
    turned.GetObject().SetLocalRotation(90);
    panel.ScrollController = AddListWindow(turned.At(0, 0), {Height - 0.2f, ListWidth}, Layer::Dialogs);
    panel.StateText = parts.At(0, 0).Text("LoadingFriends", "number", {6, 0.6f});
    panel.StateText->SetEnabled(false);
    auto& connect =
        parts.At(0, 0).Button("SeeFriends", "wideBlue", Call(panel, &HighScoresPanel::ConnectButtonClicked));
    panel.ConnectFacebookButton = connect.GetObject();
});

float HighScoresPanel::Room()
{
    return LevelLinks::IsInChampionsLeague() || LevelLoaderController::IsLevelTest() ? 0 : Height * Scale();
}

void HighScoresPanel::ShowBelow(Dialog& dialog, int levelNo, FriendsStrip::Occasion occasion)
{
    if (Room() <= 0) return;
    Prefab.Instantiate<HighScoresPanel>().Init(dialog, levelNo, occasion);
}

void HighScoresPanel::Init(Dialog& owner, int level, FriendsStrip::Occasion when)
{
    dialog = owner;
    levelNo = level;
    occasion = when;
    CameraHelper::ViewChanged.Listen(*this, &HighScoresPanel::Place);
    Place();
    const bool isSignedIn = UserIdHelper::Instance().IsConnectedToFb();
    ConnectFacebookButton->SetActive(!isSignedIn);
    if (isSignedIn) StartRoutine(ShowFriends());
}

void HighScoresPanel::Place()
{
    constexpr float PastTheEdges = 0.6f;
    GetObject().SetLocalScale(Scale());
    Background->size = {CameraHelper::Width / Scale() + PastTheEdges, Height};
    const float y = CameraHelper::BottomY() + (isIn ? 0.5f : -0.6f) * Height * Scale();
    GetObject().SetPosition({CameraHelper::Center.x, y, -2});
}

void HighScoresPanel::Update()
{
    constexpr float Seconds = 0.3f;
    if (!dialog) return GetObject().Destroy();
    const bool wanted = dialog->GetObject().IsActive();
    if (std::exchange(isIn, wanted) == wanted) return;
    // Lists rest while a dialog comes up above them.
    if (wanted && entries) ScrollController->Unlock();
    const float y = CameraHelper::BottomY() + (isIn ? 0.5f : -0.6f) * Height * Scale();
    Tween::KillAll(GetObject());
    Tween::MoveY(GetObject(), y, Seconds);
}

Routine HighScoresPanel::ShowFriends()
{
    if (!NetworkHelper::IsThereConnection()) {
        StateText->text = Texts::Get("NoConnection");
        StateText->SetEnabled(true);
        co_return;
    }
    StateText->SetEnabled(true);
    const auto friends = co_await FBFriendsManager::Instance().GetOrRequestGameFriendList();
    if (friends && !friends->empty() && !FacebookFriendsHelper::Instance().GetScores(levelNo)) {
        std::vector<std::string> ids;
        for (const FacebookFriend& one : *friends)
            ids.push_back(one.Id);
        co_await AskServer(GetFriendsScoresCommand(levelNo, std::move(ids)));
    }
    StateText->SetEnabled(false);
    PlaceFriendScores();
}

void HighScoresPanel::PlaceFriendScores()
{
    constexpr float Width = HighscoreFriendDisplay::Width;
    constexpr int InSight = int(ListWidth / Width) + 2;
    const std::string& own = UserIdHelper::Instance().FacebookId();
    std::vector<FacebookFriendItem> items;
    if (const auto* scores = FacebookFriendsHelper::Instance().GetScores(levelNo))
        for (const wire::FriendScore& one : *scores)
            items.push_back({.FacebookId = one.facebookid(), .Score = one.score()});
    if (const int score = LevelHelper::Instance().GetLevelEntity(levelNo).Score; score > 0)
        items.push_back({.FacebookId = own, .Score = score, .IsOwn = true});
    std::ranges::sort(items, {}, [](const FacebookFriendItem& one) { return std::pair(-one.Score, !one.IsOwn); });
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i].Order = int(i) + 1;

    const float length = Width * float(items.size()), spare = std::max(0.f, ListWidth - length) / 2;
    const auto place = std::ranges::find(items, true, &FacebookFriendItem::IsOwn) - items.begin();
    entries.emplace(*ScrollController, HighscoreFriendDisplay::Prefab, InSight, 1);
    entries->SetScrollParameters(InSight, Width, spare + Width / 2, Width);
    entries->UpdateDataProvider(std::move(items));
    ScrollController->SetContentSize(length, true);
    if (length > ListWidth) ScrollController->SetLocalPos(Width * (float(place) + 0.5f));
}

void HighScoresPanel::ConnectButtonClicked()
{
    StartRoutine(Connect());
}

Routine HighScoresPanel::Connect()
{
    const bool isOnMap = occasion == FriendsStrip::Occasion::Prelevel;
    const bool connected = co_await LoginUtils::StartLogin(
        isOnMap ? LoginUtils::FbConnectFromPrelevel : LoginUtils::FbConnectFromLevel,
        isOnMap ? FacebookDialogRequest::LoginInOk : FacebookDialogRequest::NoSceneLoad);
    if (!connected) co_return;
    ConnectFacebookButton->SetActive(false);
    co_await ShowFriends();
}

}  // namespace game
