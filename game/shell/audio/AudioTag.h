/*
 * Gives the sounds of the game fixed numbers through one macro list, GAME_AUDIO_TAGS, which the
 * enum expands into its enumerators. The numbers run from 1 to 142 with two gaps, 105 to 111 and
 * 118, and AudioManager sizes its per-tag arrays by AudioTagCount. A new sound therefore needs a
 * number not yet taken, and one above 142 needs a larger count too. The list takes the macro to
 * apply as its argument, so another table can be built from the same pairs.
 */
#pragma once

// clang-format off
#define GAME_AUDIO_TAGS(X) \
    X(BoosterAnvil, 1) X(BoosterBoxing, 2) X(BoosterDice, 3) X(BoosterHammerEnter, 4) X(BoosterHammerExit, 5) \
    X(BoosterHammerUse, 6) X(ChestCardFly, 7) X(ChestCardLand, 8) X(ChestCardTurn, 9) X(ChestFly, 10) \
    X(ClassicExplode, 11) X(ComboBombBomb, 12) X(ComboDiscoDisco, 13) X(ComboMerge, 14) \
    X(ComboRocketBombExplode, 15) X(ComboRocketBombSpin, 16) X(ComboRocketRocket, 17) X(Duck, 18) \
    X(EasterEggExplode, 19) X(EasterEggTransform, 20) X(FireworkExplode1, 21) X(FireworkExplode2, 22) \
    X(FireworkUp1, 23) X(FireworkUp2, 24) X(GoalBannerIn, 25) X(GoalBannerOut, 26) X(InvalidTap, 27) \
    X(ItemBalloon, 28) X(ItemBalloonGenerator2, 29) X(ItemBalloonGenerator1, 30) X(ItemBillboard1, 31) \
    X(ItemBillboard2, 32) X(ItemBubble, 33) X(ItemBubblePlace, 34) X(ItemCan1, 35) X(ItemCan2, 36) X(ItemCan3, 37) \
    X(ItemCanClear, 38) X(ItemCrate1, 39) X(ItemCrate23, 40) X(ItemDiamond1, 41) X(ItemDiamond2, 42) X(ItemFish, 43) \
    X(ItemFrame, 44) X(ItemGiantDuck, 45) X(ItemGiantPinata_1_2, 46) X(ItemGiantPinata_3, 47) X(ItemHoney1, 48) \
    X(ItemHoney2, 49) X(ItemJelly1, 50) X(ItemJelly2, 51) X(ItemLightbulb1, 52) X(ItemLightbulb2, 53) \
    X(ItemMagichat, 54) X(ItemMetalCrate, 55) X(ItemOyster1, 56) X(ItemOyster2, 57) X(ItemPinata, 58) \
    X(ItemSoap1, 59) X(ItemSoda1, 60) X(ItemSpecialBomb, 61) X(ItemSpecialCreate, 62) X(ItemSpecialDiscoExplode, 63) \
    X(ItemSpecialDiscoRay, 64) X(ItemSpecialRocket, 65) X(ItemWaterMelon1, 66) X(ItemWaterMelon2, 67) X(None, 68) \
    X(RemainingPlace, 69) X(RemainingThrow, 70) X(StarChestOpen1, 71) X(StarChestOpen2, 72) X(StarChestOpen3, 73) \
    X(UiBuyBooster, 74) X(UiClick, 75) X(UiClose, 76) X(UiCoinCollect, 77) X(UiEpisodeUnlockCelebration, 78) \
    X(UiEpisodeUnlockLand, 79) X(UiGameplayStar1, 80) X(UiGameplayStar2, 81) X(UiGameplayStar3, 82) \
    X(UiGoalComplete, 83) X(UiLevelUnlock, 84) X(UiLifeFill, 85) X(UiPopupStar1, 86) X(UiPopupStar2, 87) \
    X(UiPopupStar3, 88) X(ItemBlaster1, 89) X(ItemBlaster2, 90) X(ItemMole1, 91) X(ItemMole2, 92) \
    X(SpecialItemPlace, 93) X(CrownInfoDialogFill, 94) X(CrownInfoDialogParticle, 95) X(CrownEgoDialog, 96) \
    X(ItemPenguinTransform1, 97) X(ItemPenguinTransform23, 98) X(ItemPenguinExplode, 99) X(ItemPenguinCollect, 100) \
    X(ItemBirdHouseThrow, 101) X(ItemBirdHouseExplode, 102) X(ItemPotionTranform, 103) X(ItemPotionExplode, 104) \
    X(ItemBarrelTransform, 112) X(ItemBarrelExplode, 113) X(DailyBonusCardFly, 114) X(DailyBonusCardTurn, 115) \
    X(DailyBonusCardLand, 116) X(UiLifeCollect, 117) X(ItemWallCollect, 119) X(ItemWallFinalCountdown, 120) \
    X(ItemWallExplode, 121) X(ItemStoneTransform1, 122) X(ItemStoneTransform2, 123) X(ItemStoneExplode, 124) \
    X(LevelWinCoinReward, 125) X(ChestCardCountIncrease, 126) X(ItemUfoSwap, 127) X(ItemUfoFly, 128) \
    X(ItemUfoLand, 129) X(ItemUfoHit, 130) X(ItemHanoiTransform, 131) X(ItemHanoiExplode, 132) \
    X(ItemGiftTransform, 133) X(ItemGiftExplode, 134) X(CoconutTransform, 135) X(CoconutExplode, 136) \
    X(IvyExplode, 137) X(FireworksTransform, 138) X(FireworksFly, 139) X(FireworksHit, 140) X(VaseTransform, 141) \
    X(VaseExpllode, 142)
// clang-format on

namespace game {

/// A sound of the game.
enum class AudioTag : int {
// Turns the pair BoosterAnvil, 1 into the enumerator BoosterAnvil = 1. Since the number is written
// out, the place in the list doesn't matter, and inserting a pair shifts no other value. Two pairs
// with the same number would still compile, as two names for one tag.
#define TAG(name, number) name = number,
    // None is 68 and no name has the value 0, so a zeroed AudioTag is not None; a default has to
    // name None, as AudioProps does.
    GAME_AUDIO_TAGS(TAG)
#undef TAG
};
// One more than the highest number, 142, and not how many names there are: an array of this length
// has a slot for every tag's number, while 0 and the gaps leave theirs unused.
constexpr int AudioTagCount = 143;

}  // namespace game
