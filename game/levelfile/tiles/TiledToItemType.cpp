#include "game/levelfile/tiles/TiledToItemType.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace game {
namespace {

/// Marks a tile that has a meaning in the level file but never makes an item.
constexpr ItemType NoItem{-1};

struct TileRow {
    TiledEditorId Tile;
    std::string_view Name;
    ItemType Makes;
    // What tells the tiles of one kind apart.
    MatchType Color = MatchType::None;
    int Layers = 0;
};

/// Ascending by tile.
constexpr TileRow Tiles[] = {
    {TiledEditorId::None, "None", ItemType::None},
    {TiledEditorId::SolidColor1, "SolidColor1", ItemType::SolidColor1},
    {TiledEditorId::SolidColor2, "SolidColor2", ItemType::SolidColor2},
    {TiledEditorId::SolidColor3, "SolidColor3", ItemType::SolidColor3},
    {TiledEditorId::SolidColor4, "SolidColor4", ItemType::SolidColor4},
    {TiledEditorId::SolidColor5, "SolidColor5", ItemType::SolidColor5},
    {TiledEditorId::SolidColor6, "SolidColor6", ItemType::SolidColor6},
    {TiledEditorId::Empty, "Empty", ItemType::None},
    {TiledEditorId::Seperator, "Seperator", NoItem},
    {TiledEditorId::Group1, "Group1", NoItem},
    {TiledEditorId::Group2, "Group2", NoItem},
    {TiledEditorId::Group3, "Group3", NoItem},
    {TiledEditorId::Group4, "Group4", NoItem},
    {TiledEditorId::Group5, "Group5", NoItem},
    {TiledEditorId::Group6, "Group6", NoItem},
    {TiledEditorId::Group7, "Group7", NoItem},
    {TiledEditorId::Group8, "Group8", NoItem},
    {TiledEditorId::Group9, "Group9", NoItem},
    {TiledEditorId::Group10, "Group10", NoItem},
    {TiledEditorId::Group11, "Group11", NoItem},
    {TiledEditorId::VaseYellow, "VaseYellow", ItemType::Vase, MatchType::Yellow},
    {TiledEditorId::VaseRed, "VaseRed", ItemType::Vase, MatchType::Red},
    {TiledEditorId::VaseBlue, "VaseBlue", ItemType::Vase, MatchType::Blue},
    {TiledEditorId::VaseGreen, "VaseGreen", ItemType::Vase, MatchType::Green},
    {TiledEditorId::VasePurple, "VasePurple", ItemType::Vase, MatchType::Purple},
    {TiledEditorId::VaseOrange, "VaseOrange", ItemType::Vase, MatchType::Orange},
    {TiledEditorId::Duck1, "Duck1", ItemType::Duck},
    {TiledEditorId::Duck2, "Duck2", ItemType::Duck},
    {TiledEditorId::Duck3, "Duck3", ItemType::Duck},
    {TiledEditorId::Duck4, "Duck4", ItemType::Duck},
    {TiledEditorId::Duck5, "Duck5", ItemType::Duck},
    {TiledEditorId::Frame, "Frame", ItemType::Cage},
    {TiledEditorId::GiftItem, "GiftItem", ItemType::Gift},
    {TiledEditorId::HanoiItem, "HanoiItem", ItemType::Hanoi},
    {TiledEditorId::UfoItem, "UfoItem", ItemType::Ufo},
    {TiledEditorId::BirdHouse, "BirdHouse", ItemType::BirdHouse},
    {TiledEditorId::PotionYellow, "PotionYellow", ItemType::Potion, MatchType::Yellow},
    {TiledEditorId::PotionRed, "PotionRed", ItemType::Potion, MatchType::Red},
    {TiledEditorId::PotionBlue, "PotionBlue", ItemType::Potion, MatchType::Blue},
    {TiledEditorId::PotionGreen, "PotionGreen", ItemType::Potion, MatchType::Green},
    {TiledEditorId::PotionPurple, "PotionPurple", ItemType::Potion, MatchType::Purple},
    {TiledEditorId::PotionOrange, "PotionOrange", ItemType::Potion, MatchType::Orange},
    {TiledEditorId::Bubble, "Bubble", NoItem},
    {TiledEditorId::Pinata, "Pinata", ItemType::Pinata},
    {TiledEditorId::Balloon, "Balloon", ItemType::Balloon},
    {TiledEditorId::LightBulb, "LightBulb", ItemType::LightBulb},
    {TiledEditorId::Crate, "Crate", ItemType::Crate, MatchType::None, 1},
    {TiledEditorId::CrateLayer1, "CrateLayer1", ItemType::Crate, MatchType::None, 2},
    {TiledEditorId::CrateLayer2, "CrateLayer2", ItemType::Crate, MatchType::None, 3},
    {TiledEditorId::IvyItem, "IvyItem", ItemType::Ivy},
    {TiledEditorId::CanToss, "CanToss", ItemType::CanToss},
    {TiledEditorId::EasterEgg, "EasterEgg", ItemType::EasterEgg},
    {TiledEditorId::GiantPinata, "GiantPinata", ItemType::GiantPinata},
    {TiledEditorId::BalloonGenerator1, "BalloonGenerator1", ItemType::BalloonGenerator},
    {TiledEditorId::BalloonGenerator2, "BalloonGenerator2", ItemType::BalloonGenerator},
    {TiledEditorId::Soap, "Soap", ItemType::Soap},
    {TiledEditorId::MoleItem, "MoleItem", ItemType::Mole},
    {TiledEditorId::PenguinItem, "PenguinItem", ItemType::Penguin},
    {TiledEditorId::BarrelItem, "BarrelItem", ItemType::Barrel},
    {TiledEditorId::CoconutItem, "CoconutItem", ItemType::Coconut},
    {TiledEditorId::RocketHorizantal, "RocketHorizantal", ItemType::Rocket},
    {TiledEditorId::RocketVertical, "RocketVertical", ItemType::Rocket},
    {TiledEditorId::Bomb, "Bomb", ItemType::Bomb},
    {TiledEditorId::DiscoBallColor1, "DiscoBallColor1", ItemType::DiscoBall, MatchType::Yellow},
    {TiledEditorId::DiscoBallColor2, "DiscoBallColor2", ItemType::DiscoBall, MatchType::Red},
    {TiledEditorId::DiscoBallColor3, "DiscoBallColor3", ItemType::DiscoBall, MatchType::Blue},
    {TiledEditorId::DiscoBallColor4, "DiscoBallColor4", ItemType::DiscoBall, MatchType::Green},
    {TiledEditorId::DiscoBallColor5, "DiscoBallColor5", ItemType::DiscoBall, MatchType::Purple},
    {TiledEditorId::DiscoBallColor6, "DiscoBallColor6", ItemType::DiscoBall, MatchType::Orange},
    {TiledEditorId::Oyster, "Oyster", ItemType::Oyster},
    {TiledEditorId::WaterMelon, "WaterMelon", ItemType::WaterMelon},
    {TiledEditorId::MetalCrate, "MetalCrate", ItemType::MetalCrate},
    {TiledEditorId::Fish1, "Fish1", ItemType::Fish},
    {TiledEditorId::Fish2, "Fish2", ItemType::Fish},
    {TiledEditorId::Honey, "Honey", ItemType::Honey},
    {TiledEditorId::DiamondOpen, "DiamondOpen", ItemType::Diamond},
    {TiledEditorId::DiamondClose, "DiamondClose", ItemType::Diamond},
    {TiledEditorId::Billboard, "Billboard", ItemType::Billboard},
    {TiledEditorId::Stone, "Stone", ItemType::Stone},
    {TiledEditorId::FireworksItem, "FireworksItem", ItemType::Fireworks},
    {TiledEditorId::MagicHat, "MagicHat", ItemType::MagicHat},
    {TiledEditorId::ColoredBalloon1, "ColoredBalloon1", ItemType::ColoredBalloon, MatchType::Yellow},
    {TiledEditorId::ColoredBalloon2, "ColoredBalloon2", ItemType::ColoredBalloon, MatchType::Red},
    {TiledEditorId::ColoredBalloon3, "ColoredBalloon3", ItemType::ColoredBalloon, MatchType::Blue},
    {TiledEditorId::ColoredBalloon4, "ColoredBalloon4", ItemType::ColoredBalloon, MatchType::Green},
    {TiledEditorId::ColoredBalloon5, "ColoredBalloon5", ItemType::ColoredBalloon, MatchType::Purple},
    {TiledEditorId::ColoredBalloon6, "ColoredBalloon6", ItemType::ColoredBalloon, MatchType::Orange},
    {TiledEditorId::ColorCrateYellow0, "ColorCrateYellow0", ItemType::ColoredCrate, MatchType::Yellow, 1},
    {TiledEditorId::ColorCrateYellow1, "ColorCrateYellow1", ItemType::ColoredCrate, MatchType::Yellow, 2},
    {TiledEditorId::ColorCrateYellow2, "ColorCrateYellow2", ItemType::ColoredCrate, MatchType::Yellow, 3},
    {TiledEditorId::ColorCrateRed0, "ColorCrateRed0", ItemType::ColoredCrate, MatchType::Red, 1},
    {TiledEditorId::ColorCrateRed1, "ColorCrateRed1", ItemType::ColoredCrate, MatchType::Red, 2},
    {TiledEditorId::ColorCrateRed2, "ColorCrateRed2", ItemType::ColoredCrate, MatchType::Red, 3},
    {TiledEditorId::GiantDuck, "GiantDuck", ItemType::GiantDuck},
    {TiledEditorId::Jelly, "Jelly", ItemType::Jelly},
    {TiledEditorId::ColorCrateBlue0, "ColorCrateBlue0", ItemType::ColoredCrate, MatchType::Blue, 1},
    {TiledEditorId::ColorCrateBlue1, "ColorCrateBlue1", ItemType::ColoredCrate, MatchType::Blue, 2},
    {TiledEditorId::ColorCrateBlue2, "ColorCrateBlue2", ItemType::ColoredCrate, MatchType::Blue, 3},
    {TiledEditorId::ColorCrateGreen0, "ColorCrateGreen0", ItemType::ColoredCrate, MatchType::Green, 1},
    {TiledEditorId::ColorCrateGreen1, "ColorCrateGreen1", ItemType::ColoredCrate, MatchType::Green, 2},
    {TiledEditorId::ColorCrateGreen2, "ColorCrateGreen2", ItemType::ColoredCrate, MatchType::Green, 3},
    {TiledEditorId::ColorCratePurple0, "ColorCratePurple0", ItemType::ColoredCrate, MatchType::Purple, 1},
    {TiledEditorId::ColorCratePurple1, "ColorCratePurple1", ItemType::ColoredCrate, MatchType::Purple, 2},
    {TiledEditorId::ColorCratePurple2, "ColorCratePurple2", ItemType::ColoredCrate, MatchType::Purple, 3},
    {TiledEditorId::ColorCrateOrange0, "ColorCrateOrange0", ItemType::ColoredCrate, MatchType::Orange, 1},
    {TiledEditorId::ColorCrateOrange1, "ColorCrateOrange1", ItemType::ColoredCrate, MatchType::Orange, 2},
    {TiledEditorId::ColorCrateOrange2, "ColorCrateOrange2", ItemType::ColoredCrate, MatchType::Orange, 3},
    {TiledEditorId::Soda4, "Soda4", ItemType::Soda},
    {TiledEditorId::Soda5, "Soda5", ItemType::Soda},
    {TiledEditorId::BlasterYellowRight, "BlasterYellowRight", ItemType::Blaster, MatchType::Yellow},
    {TiledEditorId::BlasterRedRight, "BlasterRedRight", ItemType::Blaster, MatchType::Red},
    {TiledEditorId::ColoredSodaYellow, "ColoredSodaYellow", ItemType::ColoredSoda, MatchType::Yellow},
    {TiledEditorId::ColoredSodaRed, "ColoredSodaRed", ItemType::ColoredSoda, MatchType::Red},
    {TiledEditorId::ColoredSodaBlue, "ColoredSodaBlue", ItemType::ColoredSoda, MatchType::Blue},
    {TiledEditorId::ColoredSodaGreen, "ColoredSodaGreen", ItemType::ColoredSoda, MatchType::Green},
    {TiledEditorId::ColoredSodaPurple, "ColoredSodaPurple", ItemType::ColoredSoda, MatchType::Purple},
    {TiledEditorId::BlasterYellowUp, "BlasterYellowUp", ItemType::Blaster, MatchType::Yellow},
    {TiledEditorId::BlasterYellowDown, "BlasterYellowDown", ItemType::Blaster, MatchType::Yellow},
    {TiledEditorId::BlasterYellowLeft, "BlasterYellowLeft", ItemType::Blaster, MatchType::Yellow},
    {TiledEditorId::BlasterRedUp, "BlasterRedUp", ItemType::Blaster, MatchType::Red},
    {TiledEditorId::BlasterRedDown, "BlasterRedDown", ItemType::Blaster, MatchType::Red},
    {TiledEditorId::BlasterRedLeft, "BlasterRedLeft", ItemType::Blaster, MatchType::Red},
    {TiledEditorId::BlasterBlueRight, "BlasterBlueRight", ItemType::Blaster, MatchType::Blue},
    {TiledEditorId::BlasterGreenRight, "BlasterGreenRight", ItemType::Blaster, MatchType::Green},
    {TiledEditorId::BlasterPurpleRight, "BlasterPurpleRight", ItemType::Blaster, MatchType::Purple},
    {TiledEditorId::BlasterOrangeRight, "BlasterOrangeRight", ItemType::Blaster, MatchType::Orange},
    {TiledEditorId::BlasterBlueUp, "BlasterBlueUp", ItemType::Blaster, MatchType::Blue},
    {TiledEditorId::BlasterBlueDown, "BlasterBlueDown", ItemType::Blaster, MatchType::Blue},
    {TiledEditorId::BlasterBlueLeft, "BlasterBlueLeft", ItemType::Blaster, MatchType::Blue},
    {TiledEditorId::BlasterGreenUp, "BlasterGreenUp", ItemType::Blaster, MatchType::Green},
    {TiledEditorId::BlasterGreenDown, "BlasterGreenDown", ItemType::Blaster, MatchType::Green},
    {TiledEditorId::BlasterGreenLeft, "BlasterGreenLeft", ItemType::Blaster, MatchType::Green},
    {TiledEditorId::BlasterPurpleUp, "BlasterPurpleUp", ItemType::Blaster, MatchType::Purple},
    {TiledEditorId::BlasterPurpleDown, "BlasterPurpleDown", ItemType::Blaster, MatchType::Purple},
    {TiledEditorId::BlasterPurpleLeft, "BlasterPurpleLeft", ItemType::Blaster, MatchType::Purple},
    {TiledEditorId::BlasterOrangeUp, "BlasterOrangeUp", ItemType::Blaster, MatchType::Orange},
    {TiledEditorId::BlasterOrangeDown, "BlasterOrangeDown", ItemType::Blaster, MatchType::Orange},
    {TiledEditorId::BlasterOrangeLeft, "BlasterOrangeLeft", ItemType::Blaster, MatchType::Orange},
    {TiledEditorId::WallYellow, "WallYellow", NoItem},
    {TiledEditorId::WallRed, "WallRed", NoItem},
    {TiledEditorId::WallBlue, "WallBlue", NoItem},
    {TiledEditorId::WallGreen, "WallGreen", NoItem},
    {TiledEditorId::WallPurple, "WallPurple", NoItem},
    {TiledEditorId::WallOrange, "WallOrange", NoItem},
};

const TileRow* Find(TiledEditorId tile)
{
    auto row = std::ranges::lower_bound(Tiles, tile, {}, &TileRow::Tile);
    return row != std::end(Tiles) && row->Tile == tile ? row : nullptr;
}

}  // namespace

std::string NameOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? std::string(row->Name) : std::to_string(static_cast<int>(tile));
}

ItemType TiledToItemType::AsItemType(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    if (row && row->Makes != NoItem) return row->Makes;
    if (Report) Report("Don't know how to convert: " + NameOf(tile));
    return ItemType::None;
}

ItemType TiledToItemType::MadeBy(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row && row->Makes != NoItem ? row->Makes : ItemType::None;
}

MatchType TiledToItemType::AsMatchType(ItemType type)
{
    return IsCube(type) ? MatchType{static_cast<int>(type) - static_cast<int>(ItemType::SolidColor1)} : MatchType::None;
}

MatchType TiledToItemType::ColorOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? row->Color : MatchType::None;
}

int TiledToItemType::LayersOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? row->Layers : 0;
}

bool TiledToItemType::IsKnown(TiledEditorId tile)
{
    return Find(tile) != nullptr;
}

}  // namespace game
