/*
 * Slides a strip of friends' scores in and out at the bottom of the screen, following a level's
 * dialog. Update watches that dialog and, when the strip comes in, calls Refresh, which starts
 * ShowFriends if the player is signed in and no list has been built. That routine fetches friends
 * and scores, then PlaceFriendScores fills the list. The strip's height depends on the sign-in, so
 * sizes and positions must be worked out again when the sign-in changes.
 */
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

constexpr float ViewWidth = 8;

// The tighter side decides: a 9 by 16 view gives min(1.125, 1.127) = 1.125, while 12 by 16 gives
// 1.127 instead of 1.5.
float Scale()
{
    return std::min(CameraHelper::Width / ViewWidth, CameraHelper::Height / 14.2f);
}

/// As long as the screen is wide: the list lies on its side.
Vec2 ListSize()
{
    // The list is turned by 90 degrees, so x is the strip's height and y runs along the screen's
    // width, undone by the scale that Place sets on the whole panel.
    return {HighScoresPanel::Height() - 0.2f, CameraHelper::Width / Scale()};
}

constexpr float Margin = 0.15f;

// Five entries take 5 * 1.46 + 0.3 = 7.6, which still fits a strip 8 wide; six take 9.06 and have
// to scroll.
float LengthOf(int friends)
{
    return HighscoreFriendDisplay::Width * float(friends) + 2 * Margin;
}

}  // namespace

const Template HighScoresPanel::Prefab("HighScoresPanel", [](Object& object) {
    auto& panel = object.Add<HighScoresPanel>();
    object.Add<SortingGroup>().layer = Layer::Dialogs;
    Screen parts(object, Layer::Dialogs);
    panel.Background = parts.At(0, 0).Picture("social/strip");
    Screen turned = parts.At(0, 0).Group({}, "Friends");
    // Makes the vertical list run sideways; each entry turns its own content back by -90.
    turned.GetObject().SetLocalRotation(90);
    panel.ScrollController = AddListWindow(turned.At(0, 0), ListSize(), Layer::Dialogs);
    panel.StateText = parts.At(0, 0).Value("", "number", {6.5f, 1.2f}, 2);
    auto& connect =
        parts.At(0, 0).Button("SeeFriends", "wideBlue", Call(panel, &HighScoresPanel::ConnectButtonClicked));
    panel.ConnectFacebookButton = connect.GetObject();
});

float HighScoresPanel::Height()
{
    return UserIdHelper::Instance().IsConnectedToFb() ? 2.7f : 1.5f;
}

float HighScoresPanel::Room()
{
    // A level test has no strip either. ShowBelow relies on this 0 to create nothing.
    return LevelLinks::IsInChampionsLeague() || LevelLoaderController::IsLevelTest() ? 0 : Height() * Scale();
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
    // isIn is still false here, so the strip starts below the screen and Update can slide it in.
    Place();
}

float HighScoresPanel::PlaceY() const
{
    // The position is that of the strip's middle. Shown, it stands half its height above the edge;
    // hidden, 0.6 below, which leaves a gap of a tenth of its height.
    return CameraHelper::BottomY() + (isIn ? 0.5f : -0.6f) * Height() * Scale();
}

void HighScoresPanel::Place()
{
    Tween::KillAll(GetObject());                  // a slide would end at the former edge
    constexpr float JustBehindTheDialog = -1.9f;  // what darkens that darkens the strip
    GetObject().SetLocalScale(Scale());
    GetObject().SetPosition({CameraHelper::Center.x, PlaceY(), JustBehindTheDialog});
    Resize();
    // How many entries fit and where the first one stands depend on the width, so a built list is
    // laid out anew.
    if (entries) PlaceFriendScores();
}

void HighScoresPanel::Resize()
{
    constexpr float PastTheEdges = 0.6f;
    Background->size = {CameraHelper::Width / Scale() + PastTheEdges, Height()};
    ResizeListWindow(*ScrollController, ListSize());
}

void HighScoresPanel::Update()
{
    constexpr float Duration = 0.3f;
    if (!dialog) return GetObject().Destroy();
    // Pictures have to be ready only for coming in; once in, the strip stays for as long as the
    // dialog is active. An inactive dialog merely hides it, a destroyed one ends it.
    const bool wanted = dialog->GetObject().IsActive() && (isIn || Sprites::AreReady(GetObject()));
    if (std::exchange(isIn, wanted) == wanted) return;
    // Must come before PlaceY, and after isIn has changed: the slide then ends at the place for
    // the new state.
    if (wanted) Refresh();
    Tween::KillAll(GetObject());
    Tween::MoveY(GetObject(), PlaceY(), Duration);
}

/// He may have signed in since the last time. What couldn't be shown then is asked for again.
void HighScoresPanel::Refresh()
{
    Resize();
    const bool isSignedIn = UserIdHelper::Instance().IsConnectedToFb();
    ConnectFacebookButton->SetActive(!isSignedIn);
    // entries is filled only by a successful request, so a failed one is repeated at the next
    // showing, but never while one is still running.
    if (isSignedIn && !entries && !asking.IsRunning()) asking = StartRoutine(ShowFriends());
}

Routine HighScoresPanel::ShowFriends()
{
    Say(NetworkHelper::IsThereConnection() ? "" : "NoConnection");
    if (!NetworkHelper::IsThereConnection()) co_return;
    Run waiting = StartRoutine(TellOfWaiting());
    const auto friends = co_await FBFriendsManager::Instance().GetOrRequestGameFriendList();
    bool isKnown = friends.has_value();
    // The server is asked only when there are friends and no scores for this level are at hand.
    // Its answer then decides isKnown; an empty friend list counts as known.
    if (friends && !friends->empty() && !FacebookFriendsHelper::Instance().GetScores(levelNo)) {
        std::vector<std::string> ids;
        for (const FacebookFriend& one : *friends)
            ids.push_back(one.Id);
        isKnown = co_await AskServer(GetFriendsScoresCommand(levelNo, std::move(ids)));
    }
    // Stopped before any further text is set, or the waiting message could overwrite the result.
    waiting.Stop();
    if (!UserIdHelper::Instance().IsConnectedToFb()) {  // the network doesn't know him any more
        Say("");
        // Signed out, the strip shrinks from 2.7 to 1.5, so it is placed again before Refresh
        // brings the button back.
        Place();
        co_return Refresh();
    }
    if (!isKnown) co_return Say("Error_Connection");
    PlaceFriendScores();
    // The player's own score counts as an entry too, so this text appears only when he has none
    // either.
    Say(entries->Count() > 0 ? "" : "NoFriendsHere");
}

Routine HighScoresPanel::TellOfWaiting()
{
    co_await Seconds{2};
    Say("LoadingFriends");
}

void HighScoresPanel::Say(const std::string& term)
{
    StateText->text = term.empty() ? "" : Texts::Get(term);
}

void HighScoresPanel::PlaceFriendScores()
{
    constexpr float Width = HighscoreFriendDisplay::Width;
    const float room = ListSize().y;
    // Two more than fit whole, for entries cut off at the edges: a width of 8 gives 5 + 2 = 7.
    const int inSight = int(room / Width) + 2;
    const std::string& own = UserIdHelper::Instance().FacebookId();
    std::vector<FacebookFriendItem> items;
    if (const auto* scores = FacebookFriendsHelper::Instance().GetScores(levelNo))
        for (const wire::FriendScore& one : *scores)
            items.push_back({.FacebookId = one.facebookid(), .Score = one.score()});
    if (const int score = LevelHelper::Instance().GetLevelEntity(levelNo).Score; score > 0)
        items.push_back({.FacebookId = own, .Score = score, .IsOwn = true});
    // Highest score first, and the player before friends with the same score. Equal scores still
    // get successive numbers: 900, his 500 and a friend's 500 become 1, 2 and 3.
    std::ranges::sort(items, {}, [](const FacebookFriendItem& one) { return std::pair(-one.Score, !one.IsOwn); });
    for (std::size_t i = 0; i < items.size(); ++i)
        items[i].Order = int(i) + 1;

    // A short list is centred: with five entries in a width of 8, spare is 0.2 and the first
    // entry's middle lies at 0.2 + 0.15 + 0.73 = 1.08.
    const float length = LengthOf(int(items.size())), spare = std::max(0.f, room - length) / 2;
    const auto ownItem = std::ranges::find(items, true, &FacebookFriendItem::IsOwn);
    // Read before items is moved into the list below. Without an own score the list starts at the
    // first entry.
    const int place = ownItem == items.end() ? 0 : ownItem->Order - 1;
    if (!entries) entries.emplace(*ScrollController, HighscoreFriendDisplay::Prefab, inSight, 1);
    entries->SetScrollParameters(inSight, Width, spare + Margin + Width / 2, Width);
    entries->UpdateDataProvider(std::move(items));
    ScrollController->SetContentSize(length, true);
    // Goes to the middle of the player's own entry: in third place that is 1.46 * 2.5 = 3.65. A
    // list that fits isn't moved.
    if (length > room) ScrollController->SetLocalPos(Width * (float(place) + 0.5f));
}

void HighScoresPanel::ConnectButtonClicked()
{
    // The occasion picks both the origin reported for the login and what the login is asked to do
    // afterwards.
    if (occasion == FriendsStrip::Occasion::Prelevel)
        LoginUtils::StartLogin(LoginUtils::FbConnectFromPrelevel, FacebookDialogRequest::LoginInOk);
    else
        LoginUtils::StartLogin(LoginUtils::FbConnectFromLevel, FacebookDialogRequest::NoSceneLoad);
}

}  // namespace game
