#pragma once
#include <optional>
#include <set>
#include <string>
#include <vector>

#include "engine/scene/Template.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/dialogs/SimpleDialog.h"
#include "game/social/invites/SelectFriendRow.h"

namespace game {

/// The player chooses among friends who don't play yet, and asks them to. Who isn't signed in to the social network is
/// asked to do that instead.
class InviteFriendsDialog : public SimpleDialog {
public:
    static const Template Prefab;

    Ref<VerticalScrollController> ScrollController;
    Ref<SpriteRenderer> SelectAllCheckImage;
    Ref<TextRenderer> StateText;
    Ref<SpriteButton> SendButton;

    bool IsSelected(const std::string& id) const { return selected.contains(id); }
    void UpdateSelectedList(const std::string& id, bool isSelected);
    /// All of them; nobody when all are selected already.
    void SelectAllClick();
    /// And closes.
    void SendRequest();

    void DialogCreated() override;
    void OnDialogClosed() override;

private:
    Routine SignIn();
    Routine LoadUserFriends();
    Routine Send();
    void ShowSelection();

    std::vector<FacebookFriend> friends;
    std::set<std::string> selected;
    bool isSending = false;
    std::optional<PooledVerticalScrollController<FriendPair, SelectFriendRow>> rows;
};

}  // namespace game
