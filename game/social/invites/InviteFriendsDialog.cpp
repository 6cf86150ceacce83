/*
 * Lets the player choose friends and invite them through the social network. When the dialog
 * opens, it either loads the friends or, without a connection to the network, starts the login and
 * closes. Loading fills the rows, two friends to each, and selects everybody; taps then change the
 * set of selected ids, from which the check mark is drawn. Send works on a copy of that set, in
 * groups, and closes the dialog at the end.
 */
#include "game/social/invites/InviteFriendsDialog.h"

#include "engine/files/Texts.h"
#include "game/core/identity/UserIdHelper.h"
#include "game/shell/dialogs/DialogPage.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/friends/FBFriendsManager.h"
#include "game/social/network/LoginUtils.h"

namespace game {

const Template InviteFriendsDialog::Prefab = DialogTemplate<InviteFriendsDialog>(
    "FacebookInviteFriendsDialog",
    [](InviteFriendsDialog& dialog, DialogPage& page) {
        constexpr int RowsInSight = 5;
        constexpr Vec2 AllSize{SelectFriendRow::Size.x - 0.3f, 0.9f};
        dialog.ReferenceWidth = 8.4f;
        page.Title("InviteFriends");
        page.CloseButton();
        dialog.ScrollController = AddListWindow(
            page, {SelectFriendRow::Size.x, float(RowsInSight) * SelectFriendRow::Size.y}, Layer::Dialogs);
        dialog.StateText =
            page.On(dialog.ScrollController->GetObject()).At(0, 0).Text("Loading", "headline", {5, 1.4f}, 2);
        Screen all = page.Group(AllSize, "SelectAll");
        all.At(-AllSize.x / 2 + 0.4f, 0).Picture("ui/check_box", {0.75f, 0.75f});
        dialog.SelectAllCheckImage = all.At(-AllSize.x / 2 + 0.4f, 0.03f).Picture("ui/check", {0.7f, 0.7f});
        auto& words = all.At(0.5f, 0).Text("SelectAll", "body", {AllSize.x - 1, 0.6f});
        words.align = Align::Left;
        all.At(0, 0).Area(AllSize, Call(dialog, &InviteFriendsDialog::SelectAllClick));
        dialog.SendButton = page.Button("Invite", "wideGreen", Call(dialog, &InviteFriendsDialog::SendRequest));
    },
    "dialog", 7.4f);

void InviteFriendsDialog::DialogCreated()
{
    SimpleDialog::DialogCreated();
    SelectAllCheckImage->SetEnabled(false);
    SendButton->DisableButton();
    StartRoutine(UserIdHelper::Instance().IsConnectedToFb() ? LoadUserFriends() : SignIn());
}

Routine InviteFriendsDialog::SignIn()
{
    co_await LoginUtils::StartLogin(LoginUtils::FbConnectFromPopup, FacebookDialogRequest::LoginInOk);
    co_await CloseInTurn();
}

Routine InviteFriendsDialog::LoadUserFriends()
{
    // The answer may take a while, so the connection is checked once more below before the list is
    // used.
    const auto found = co_await FBFriendsManager::Instance().GetOrRequestInvitableFriendList();
    // The network may not know him any more.
    if (!UserIdHelper::Instance().IsConnectedToFb()) co_return co_await SignIn();
    friends = found.value_or(std::vector<FacebookFriend>());
    // No list means that the network gave none; an empty list means there is nobody to invite.
    // Each has its own words, and otherwise the text vanishes from above the rows.
    StateText->text = !found ? Texts::Get("Error_Connection") : friends.empty() ? Texts::Get("NobodyToInvite") : "";
    std::vector<FriendPair> pairs;
    // Five friends make three rows; the last one's second half is an empty friend.
    for (std::size_t i = 0; i < friends.size(); i += 2)
        pairs.push_back({friends[i], i + 1 < friends.size() ? friends[i + 1] : FacebookFriend()});
    constexpr int VisibleRows = 7;
    ShowRows(rows, *ScrollController, SelectFriendRow::Prefab, VisibleRows, SelectFriendRow::Size.y, std::move(pairs));
    // Nothing is selected yet, so this selects everybody. It has to follow ShowRows, because
    // without rows it returns at once.
    SelectAllClick();
    SendButton->EnableButton();
}

void InviteFriendsDialog::UpdateSelectedList(const std::string& id, bool isSelected)
{
    if (isSelected)
        selected.insert(id);
    else
        selected.erase(id);
    ShowSelection();
}

void InviteFriendsDialog::SelectAllClick()
{
    if (!rows) return;
    // Comparing counts is enough, as the friends' ids are unique. If only some are selected, a tap
    // selects all; if all are, it clears them. With no friends, 0 equals 0 and the set stays
    // empty.
    const bool wereAll = selected.size() == friends.size();
    selected.clear();
    if (!wereAll)
        for (const FacebookFriend& one : friends)
            selected.insert(one.Id);
    rows->UpdateAllEntries();
    ShowSelection();
}

void InviteFriendsDialog::ShowSelection()
{
    // Without the first test, an empty list would show a check mark, as 0 equals 0.
    SelectAllCheckImage->SetEnabled(!friends.empty() && selected.size() == friends.size());
}

void InviteFriendsDialog::SendRequest()
{
    SendButton->DisableButton();
    // The exchange tells whether a sending had already begun, so a second tap that still gets
    // through starts no other.
    if (!std::exchange(isSending, true)) StartRoutine(Send());
}

Routine InviteFriendsDialog::Send()
{
    const std::string token = UserIdHelper::Instance().FacebookToken();
    NetworkResult result = NetworkResult::Done;
    // Who is selected meanwhile isn't asked.
    std::set<std::string> asked = selected;
    // The first result other than Done ends the loop, and the people left over aren't asked.
    while (!asked.empty() && result == NetworkResult::Done) {
        std::vector<std::string> people;
        // The network takes a limited number at once. Were it 50, then 120 people would go as 50,
        // 50 and 20.
        while (!asked.empty() && people.size() < SocialNetwork::MostInvited)
            people.push_back(asked.extract(asked.begin()).value());
        result = co_await SocialNetwork::Current->Invite(token, people);
        LoginUtils::Accept(result, token);
    }
    // SignIn closes the dialog itself, so this way must not go on to the line below.
    if (result == NetworkResult::SignedOut) co_return co_await SignIn();
    co_await CloseInTurn();
}

void InviteFriendsDialog::OnDialogClosed()
{
    SimpleDialog::OnDialogClosed();
    // This drops everyone who waits for a picture with this keep, also askers outside this dialog;
    // those asked for with Long go on.
    FBImagesManager::Instance().AbortDownloads(FBImagesManager::Keep::Shortly);
}

}  // namespace game
