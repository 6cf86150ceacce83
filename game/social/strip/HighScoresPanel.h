#pragma once
#include <optional>

#include "game/playscreen/dialogs/FriendsStrip.h"
#include "game/shell/dialogs/Dialog.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/social/strip/HighscoreFriendDisplay.h"

namespace game {

/// The strip of friends below a level's dialog: their scores and the player's, the best first. Who isn't signed in to
/// the social network can do so here.
class HighScoresPanel : public Component, public BesideDialog {
public:
    static const Template Prefab;
    /// World units, on a screen that is 8 wide. Who isn't signed in sees only a button.
    static float Height();

    /// Of the screen. 0 in the champions league, whose levels nobody shares.
    static float Room();
    /// It comes and goes with the dialog.
    static void ShowBelow(Dialog& dialog, int levelNo, FriendsStrip::Occasion occasion);

    Ref<SpriteRenderer> Background;
    Ref<Object> ConnectFacebookButton;
    Ref<VerticalScrollController> ScrollController;
    Ref<TextRenderer> StateText;

    void ConnectButtonClicked();

    void Update() override;

private:
    void Init(Dialog& dialog, int levelNo, FriendsStrip::Occasion occasion);
    void Place();
    void Resize();
    float PlaceY() const;
    void Refresh();
    Routine ShowFriends();
    Routine TellOfWaiting();
    void PlaceFriendScores();
    void Say(const std::string& term);

    int levelNo = 0;
    FriendsStrip::Occasion occasion{};
    std::optional<PooledVerticalScrollController<FacebookFriendItem, HighscoreFriendDisplay>> entries;
    Run asking;
    bool isIn = false;
};

}  // namespace game
