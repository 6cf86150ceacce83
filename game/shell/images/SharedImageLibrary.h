#pragma once
#include <span>
#include <string>
#include <string_view>

#include "engine/drawing/Sprite.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/player/InventoryItemType.h"
#include "game/levelfile/tiles/ItemType.h"

namespace game {

/// A picture by its name in the art, looked up when it is used.
struct SharedImage {
    const char* name;
    operator SpriteRef() const { return Sprites::Get(name); }
    SpriteRef operator*() const { return *this; }
};

/// A family of pictures; `*` in the pattern stands for the member.
class SharedImages {
public:
    constexpr SharedImages(std::string_view pattern, std::span<const std::string_view> members)
        : pattern(pattern), members(members)
    {
    }
    /// Numbered from 1.
    constexpr SharedImages(std::string_view pattern, std::size_t count) : SharedImages(pattern, {Numbers, count}) {}
    constexpr int size() const { return int(members.size()); }
    /// Throws `std::out_of_range` for an index that it doesn't have.
    SpriteRef operator[](int index) const { return Sprites::Get(NameOf(index)); }
    std::string NameOf(int index) const;

private:
    static constexpr std::string_view Numbers[] = {"1", "2", "3", "4", "5"};
    std::string_view pattern;
    std::span<const std::string_view> members;
};

/// The pictures that many screens share.
class SharedImageLibrary : public Service<SharedImageLibrary> {
    static constexpr std::string_view Colours[] = {"yellow", "red", "blue", "green", "purple", "orange"};

public:
    /// In place of a picture that is missing or cannot be read.
    static constexpr SharedImage DefaultImage{"NewMapAssets/NewMapGame001"};

    // What the player can own, and the glow behind it.
    static constexpr SharedImage Anvil{"boosters/anvil_icon"}, Bomb{"boosters/bomb_icon"},
        BoxingGlove{"boosters/boxing_glove_icon"}, DiscoBallUi{"boosters/disco_icon"}, Hammer{"boosters/hammer_icon"},
        Rocket{"boosters/rocket_icon"}, Shuffle{"boosters/dice_icon"}, Coin{"ui/icon_coin"}, Life{"ui/icon_heart"};
    static constexpr SharedImage AnvilGlow{"dialogs/glow_anvil"}, BombGlow{"dialogs/glow_bomb"},
        BoxingGloveGlow{"dialogs/glow_boxing_glove"}, DiscoBallUiGlow{"dialogs/glow_disco"},
        HammerGlow{"dialogs/glow_hammer"}, RocketGlow{"dialogs/glow_rocket"}, ShuffleGlow{"dialogs/glow_dice"},
        CoinGlow{"effects/glow"}, LifeGlow{"effects/glow"};
    /// Heaps.
    static constexpr SharedImage Coins{"ui/icon_coins"}, NewCoins{"ui/icon_coins"};
    static constexpr SharedImages MedalImages{"ui/medal_*", 3};

    static constexpr SharedImages CubeGoals{"goals/cube_*", Colours}, DiscoBallSprites{"items/disco_*", Colours};

    /// From 0; places after the last medal get that one.
    static SpriteRef GetMedalSprite(int index);
    static SpriteRef GetNewCoins() { return NewCoins; }
    /// Null for what has no icon.
    static SpriteRef GetSpriteByInventoryType(InventoryItemType type);
    static SpriteRef GetGlowSpriteByItemType(InventoryItemType type);
    /// Each kind of piece says what it looks like as a goal.
    static void SetGoalImage(ItemType type, std::string_view picture, float scale = 1);
    /// Null, with an error line, for what is never a goal.
    static SpriteRef GetGoalSpriteByItemType(ItemType type);
    /// The goal's picture is shown that much larger than others.
    static float GoalImageScale(ItemType type);
};

}  // namespace game
