#pragma once
#include "game/shell/screens/Screen.h"
#include "game/social/friends/FBImagesManager.h"

namespace game {

/// Somebody's face in a frame. Until it is there, and for who has none, a plain head is seen.
class FriendPicture : public Component {
public:
    FriendPicture() { goesOnUnseen = true; }
    /// The next part of the screen, a round one.
    static FriendPicture& Add(Screen& screen, float size);

    void Show(const std::string& personId, FBImagesManager::Keep keep = FBImagesManager::Keep::Long);

    Ref<SpriteRenderer> Face, Frame;

private:
    Routine Fetch(std::string personId, FBImagesManager::Keep keep);

    Run fetching;
};

}  // namespace game
