#pragma once
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "game/shell/lists/VerticalScrollEntry.h"
#include "game/social/friends/FriendPicture.h"

namespace game {

/// A friend's best score in a level, or the player's own.
struct FacebookFriendItem {
    std::string FacebookId;
    int Score = 0;
    /// From 1.
    int Order = 0;
    bool IsOwn = false;
};

class HighscoreFriendDisplay : public VerticalScrollEntry<FacebookFriendItem> {
public:
    static const Template Prefab;
    static constexpr float Width = 1.46f;

    Ref<SpriteRenderer> Highlight;
    Ref<FriendPicture> Face;
    Ref<TextRenderer> NoText, NameText, ScoreText;

    void SetContent(const FacebookFriendItem& item) override;
};

}  // namespace game
