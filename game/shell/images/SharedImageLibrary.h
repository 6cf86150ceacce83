#pragma once
#include <span>
#include <string>
#include <string_view>

#include "engine/drawing/Sprite.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/player/InventoryItemType.h"
#include "game/levelfile/ItemType.h"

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

/// The pictures that many screens and pieces share.
class SharedImageLibrary : public Service<SharedImageLibrary> {
    static constexpr std::string_view Colours[] = {"yellow", "red", "blue", "green", "purple", "orange"};
    /// The first one is what pieces without a colour show.
    static constexpr std::string_view EggColours[] = {"yellow", "yellow", "red", "blue", "green", "purple", "orange"};
    static constexpr std::span<const std::string_view> FiveColours{Colours, 5};

public:
    /// In place of a picture that is missing or cannot be read.
    static constexpr SharedImage DefaultImage{"NewMapAssets/NewMapGame001"};

    // What the player can own, and the glow behind it.
    static constexpr SharedImage Anvil{"boosters/anvil_icon"}, Bomb{"boosters/bomb_icon"},
        BoxingGlove{"boosters/boxing_glove_icon"}, DiscoBallUi{"boosters/disco_icon"}, Hammer{"boosters/hammer_icon"},
        Rocket{"boosters/rocket_icon"}, Shuffle{"boosters/dice_icon"}, Coin{"ui/icon_coin"}, Life{"ui/icon_heart"};
    static constexpr SharedImage AnvilGlow{"boosters/anvil_glow"}, BombGlow{"boosters/bomb_glow"},
        BoxingGloveGlow{"boosters/boxing_glove_glow"}, DiscoBallUiGlow{"boosters/disco_glow"},
        HammerGlow{"boosters/hammer_glow"}, RocketGlow{"boosters/rocket_glow"}, ShuffleGlow{"boosters/dice_glow"},
        CoinGlow{"effects/glow"}, LifeGlow{"effects/glow"};
    /// Heaps.
    static constexpr SharedImage Coins{"ui/icon_coins"}, NewCoins{"ui/icon_coins"};
    static constexpr SharedImages MedalImages{"ui/medal_*", 3};

    // Pieces. Those of a colour are in the order of `MatchType`, layers from the last one up.
    static constexpr SharedImages SolidColorSprites{"items/cube_*", Colours},
        SolidColorHintRocketSprites{"items/cube_*_rocket", Colours},
        SolidColorHintBombSprites{"items/cube_*_bomb", Colours},
        SolidColorHintDiscoSprites{"items/cube_*_disco", Colours}, DiscoBallSprites{"items/disco_*", Colours},
        ColoredBalloonSprites{"items/balloon_*", Colours}, EasterEggSprites{"items/easter_egg_*", EggColours},
        DuckSprites{"items/duck_*", 5}, CrateLayerSprites{"items/crate_*", 4},
        YellowCrateLayerSprites{"items/crate_yellow_*", 3}, RedCrateLayerSprites{"items/crate_red_*", 3},
        BlueCrateLayerSprites{"items/crate_blue_*", 3}, GreenCrateLayerSprites{"items/crate_green_*", 3},
        PurpleCrateLayerSprites{"items/crate_purple_*", 3}, OrangeCrateLayerSprites{"items/crate_orange_*", 3},
        SodaItemBottles{"items/soda_bottle_*", FiveColours}, SodaItemCaps{"items/soda_cap_*", FiveColours},
        SodaItemTops{"items/soda_top_*", FiveColours}, PenguinSprites{"items/penguin_*", 4};
    /// The three coloured parts of a blaster.
    static constexpr SharedImages BlasterSpritesYellow{"items/blaster_yellow_*", 3},
        BlasterSpritesRed{"items/blaster_red_*", 3}, BlasterSpritesBlue{"items/blaster_blue_*", 3},
        BlasterSpritesGreen{"items/blaster_green_*", 3}, BlasterSpritesPurple{"items/blaster_purple_*", 3};
    static constexpr SharedImage Bubble{"items/bubble"}, HoneyCube{"items/honey"};
    /// Outline of a billboard: outer corner, edge, inner corner, middle, side.
    static constexpr SharedImage Billboard_A_Up{"items/billboard_a_up"}, Billboard_A_Down{"items/billboard_a_down"},
        Billboard_B_Up{"items/billboard_b_up"}, Billboard_B_Down{"items/billboard_b_down"},
        Billboard_C_Up{"items/billboard_c_up"}, Billboard_C_Down{"items/billboard_c_down"},
        Billboard_D_Up{"items/billboard_d_up"}, Billboard_D_Down{"items/billboard_d_down"},
        Billboard_E_Up{"items/billboard_e_up"}, Billboard_E_Down{"items/billboard_e_down"};

    // Goals of a level, as the panel shows them.
    static constexpr SharedImages CubeGoals{"goals/cube_*", Colours};
    static constexpr SharedImage BubbleGoal{"goals/bubble"}, HoneyGoal{"goals/honey"}, DuckGoal{"goals/duck"};
    static constexpr SharedImage Balloon{"goals/balloon"}, BillboardGoal{"goals/billboard"}, BirdSprite{"goals/bird"},
        Can{"goals/can"}, Carrot{"goals/carrot"}, CarrotCollectingImage{"goals/carrot"}, CoconutGoal{"goals/coconut"},
        ColoredBalloonGoal{"goals/colored_balloon"}, ColoredCrateGoal{"goals/colored_crate"}, Crate{"goals/crate"},
        Diamond{"goals/diamond"}, EasterEggGoal{"goals/easter_egg"}, Frame{"goals/cage"}, GiantDuck{"goals/giant_duck"},
        GiantPinata{"goals/giant_pinata"}, GiftGoal{"goals/gift"}, HanoiGoal{"goals/hanoi"}, IvyGoal{"goals/ivy"},
        Jelly{"goals/jelly"}, LightBulb{"goals/light_bulb"}, MetalCrate{"goals/metal_crate"}, MoleGoal{"goals/mole"},
        OysterGoal{"goals/oyster"}, Pearl{"goals/pearl"}, PenguinGoal{"goals/penguin"}, Pinata{"goals/pinata"},
        PotionGoal{"goals/potion"}, SoapItem{"goals/soap"}, Soda{"goals/soda"}, StoneGoal{"goals/stone"},
        UfoGoal{"goals/ufo"}, VaseGoal{"goals/vase"}, WaterMelon{"goals/watermelon"};

    /// From 0; places after the last medal get that one.
    static SpriteRef GetMedalSprite(int index);
    static SpriteRef GetNewCoins() { return NewCoins; }
    /// Null for what has no icon.
    static SpriteRef GetSpriteByInventoryType(InventoryItemType type);
    static SpriteRef GetGlowSpriteByItemType(InventoryItemType type);
    /// Null, with an error line, for what is never a goal.
    static SpriteRef GetGoalSpriteByItemType(ItemType type);
    /// The goal's picture is shown that much larger than others.
    static float GoalImageScale(ItemType type);
};

}  // namespace game
