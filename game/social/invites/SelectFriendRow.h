#pragma once
#include <array>

#include "engine/scene/Template.h"
#include "game/shell/lists/PooledVerticalScrollController.h"
#include "game/social/friends/FriendPicture.h"

namespace game {

/// One without an id is nobody.
using FriendPair = std::array<FacebookFriend, 2>;

/// Two friends side by side who can be selected.
class SelectFriendRow : public VerticalScrollEntry<FriendPair> {
public:
    static const Template Prefab;
    static constexpr Vec2 Size{6.3f, 1.25f};

    struct Side {
        Ref<Object> Place;
        Ref<SpriteRenderer> Background, CheckMark;
        Ref<FriendPicture> Face;
        Ref<TextRenderer> NameText;
    };
    std::array<Side, 2> Sides;

    void SetContent(const FriendPair& pair) override;

private:
    void Touched(int side);
    void ShowSelection(int side);

    FriendPair people;
};

}  // namespace game
