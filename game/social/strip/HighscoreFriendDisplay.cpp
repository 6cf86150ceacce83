/*
 * Builds and fills one entry of the friends' strip: picture, place, name and score. Entries come
 * from a pool and are given new items, so SetContent sets every changing part, including the
 * highlight that a former item may have left on.
 */
#include "game/social/strip/HighscoreFriendDisplay.h"

#include "engine/files/Texts.h"
#include "game/shell/lists/ListWindow.h"
#include "game/social/friends/FBFriendsManager.h"

namespace game {

const Template HighscoreFriendDisplay::Prefab("HighscoreFriend", [](Object& object) {
    auto& display = object.Add<HighscoreFriendDisplay>();
    // The list runs sideways.
    Object& upright = Object::Create("Upright", &object);
    // Undoes the list's turn by 90 degrees, so that pictures and texts stand upright.
    upright.SetLocalRotation(-90);
    Screen parts(upright, Layer::Dialogs, 60);
    display.Highlight = parts.At(0, 0).Picture("ui/row_own", {Width - 0.06f, 2.35f});
    display.Face = FriendPicture::Add(parts.At(0, 0.32f), 1.05f);
    parts.At(-0.45f, 0.72f).Picture("ui/badge", {0.5f, 0.5f});
    display.NoText = parts.At(-0.45f, 0.74f).Value("", "number", {0.42f, 0.36f});
    display.NameText = parts.At(0, -0.42f).Value("", "panel", {Width - 0.12f, 0.36f});
    display.ScoreText = parts.At(0, -0.78f).Value("", "panel", {Width - 0.12f, 0.36f});
    // Friends choose their names themselves; characters that look like markup are to appear as
    // they are.
    display.NameText->markup = false;
    KeepInWindow(object);
});

void HighscoreFriendDisplay::SetContent(const FacebookFriendItem& item)
{
    Highlight->SetEnabled(item.IsOwn);
    Face->Show(item.FacebookId);
    NoText->text = std::to_string(item.Order);
    NameText->text =
        item.IsOwn ? Texts::Get("You") + "!" : FBFriendsManager::Instance().GetShortNameWithFacebookId(item.FacebookId);
    ScoreText->text = std::to_string(item.Score);
}

}  // namespace game
