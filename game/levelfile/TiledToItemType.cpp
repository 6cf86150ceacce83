/*
 * Answers what a tile of the level file is called and what item it makes, all from one sorted
 * table. Find searches the table; NameOf, AsItemType and IsKnown build on it and differ in what
 * they do when there is no row: fall back to the number, report and give None, or say false. The
 * table is constant, so the only state that can change is the Report hook, which AsItemType calls
 * for tiles that make no item, except None and Empty. AsMatchType works on item kinds and does not
 * look at the table.
 */
#include "game/levelfile/TiledToItemType.h"

#include <algorithm>
#include <iterator>
#include <string_view>

namespace game {
namespace {

/// Marks a tile that has a meaning in the level file but never makes an item.
constexpr ItemType NoItem{-1};

// Ties a tile to its name and to the kind of item it makes. Several tiles may share a kind:
// VaseYellow and VaseRed both make Vase. The kind therefore does not lead back to one tile, and a
// colour or layer that the kind lacks has to be taken from the tile itself.
struct TileRow {
    // The key of the search. Rows must ascend by its numeric value, not by name, so a new tile has
    // to go in at its place. Find can miss a row that is out of order, and its tile then counts as
    // unknown.
    TiledEditorId Tile;
    // Reaches messages through NameOf. It views a string literal and so stays valid for the whole
    // run. It repeats the spelling of the enumerator, "Seperator" included, so a name from a
    // message can be searched for in the code.
    std::string_view Name;
    // Holds one of three things: a real kind; None for the tiles None and Empty, which AsItemType
    // passes on silently; or NoItem for groups, walls, Seperator and Bubble, which AsItemType
    // reports and turns into None. Callers therefore never get to see NoItem.
    ItemType Makes;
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
    {TiledEditorId::VaseYellow, "VaseYellow", ItemType::Vase},
    {TiledEditorId::VaseRed, "VaseRed", ItemType::Vase},
    {TiledEditorId::VaseBlue, "VaseBlue", ItemType::Vase},
    {TiledEditorId::VaseGreen, "VaseGreen", ItemType::Vase},
    {TiledEditorId::VasePurple, "VasePurple", ItemType::Vase},
    {TiledEditorId::VaseOrange, "VaseOrange", ItemType::Vase},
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
    {TiledEditorId::PotionYellow, "PotionYellow", ItemType::Potion},
    {TiledEditorId::PotionRed, "PotionRed", ItemType::Potion},
    {TiledEditorId::PotionBlue, "PotionBlue", ItemType::Potion},
    {TiledEditorId::PotionGreen, "PotionGreen", ItemType::Potion},
    {TiledEditorId::PotionPurple, "PotionPurple", ItemType::Potion},
    {TiledEditorId::PotionOrange, "PotionOrange", ItemType::Potion},
    {TiledEditorId::Bubble, "Bubble", NoItem},
    {TiledEditorId::Pinata, "Pinata", ItemType::Pinata},
    {TiledEditorId::Balloon, "Balloon", ItemType::Balloon},
    {TiledEditorId::LightBulb, "LightBulb", ItemType::LightBulb},
    {TiledEditorId::Crate, "Crate", ItemType::Crate},
    {TiledEditorId::CrateLayer1, "CrateLayer1", ItemType::Crate},
    {TiledEditorId::CrateLayer2, "CrateLayer2", ItemType::Crate},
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
    {TiledEditorId::DiscoBallColor1, "DiscoBallColor1", ItemType::DiscoBall},
    {TiledEditorId::DiscoBallColor2, "DiscoBallColor2", ItemType::DiscoBall},
    {TiledEditorId::DiscoBallColor3, "DiscoBallColor3", ItemType::DiscoBall},
    {TiledEditorId::DiscoBallColor4, "DiscoBallColor4", ItemType::DiscoBall},
    {TiledEditorId::DiscoBallColor5, "DiscoBallColor5", ItemType::DiscoBall},
    {TiledEditorId::DiscoBallColor6, "DiscoBallColor6", ItemType::DiscoBall},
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
    {TiledEditorId::ColoredBalloon1, "ColoredBalloon1", ItemType::ColoredBalloon},
    {TiledEditorId::ColoredBalloon2, "ColoredBalloon2", ItemType::ColoredBalloon},
    {TiledEditorId::ColoredBalloon3, "ColoredBalloon3", ItemType::ColoredBalloon},
    {TiledEditorId::ColoredBalloon4, "ColoredBalloon4", ItemType::ColoredBalloon},
    {TiledEditorId::ColoredBalloon5, "ColoredBalloon5", ItemType::ColoredBalloon},
    {TiledEditorId::ColoredBalloon6, "ColoredBalloon6", ItemType::ColoredBalloon},
    {TiledEditorId::ColorCrateYellow0, "ColorCrateYellow0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateYellow1, "ColorCrateYellow1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateYellow2, "ColorCrateYellow2", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateRed0, "ColorCrateRed0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateRed1, "ColorCrateRed1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateRed2, "ColorCrateRed2", ItemType::ColoredCrate},
    {TiledEditorId::GiantDuck, "GiantDuck", ItemType::GiantDuck},
    {TiledEditorId::Jelly, "Jelly", ItemType::Jelly},
    {TiledEditorId::ColorCrateBlue0, "ColorCrateBlue0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateBlue1, "ColorCrateBlue1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateBlue2, "ColorCrateBlue2", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateGreen0, "ColorCrateGreen0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateGreen1, "ColorCrateGreen1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateGreen2, "ColorCrateGreen2", ItemType::ColoredCrate},
    {TiledEditorId::ColorCratePurple0, "ColorCratePurple0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCratePurple1, "ColorCratePurple1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCratePurple2, "ColorCratePurple2", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateOrange0, "ColorCrateOrange0", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateOrange1, "ColorCrateOrange1", ItemType::ColoredCrate},
    {TiledEditorId::ColorCrateOrange2, "ColorCrateOrange2", ItemType::ColoredCrate},
    {TiledEditorId::Soda4, "Soda4", ItemType::Soda},
    {TiledEditorId::Soda5, "Soda5", ItemType::Soda},
    {TiledEditorId::BlasterYellowRight, "BlasterYellowRight", ItemType::Blaster},
    {TiledEditorId::BlasterRedRight, "BlasterRedRight", ItemType::Blaster},
    {TiledEditorId::ColoredSodaYellow, "ColoredSodaYellow", ItemType::ColoredSoda},
    {TiledEditorId::ColoredSodaRed, "ColoredSodaRed", ItemType::ColoredSoda},
    {TiledEditorId::ColoredSodaBlue, "ColoredSodaBlue", ItemType::ColoredSoda},
    {TiledEditorId::ColoredSodaGreen, "ColoredSodaGreen", ItemType::ColoredSoda},
    {TiledEditorId::ColoredSodaPurple, "ColoredSodaPurple", ItemType::ColoredSoda},
    {TiledEditorId::BlasterYellowUp, "BlasterYellowUp", ItemType::Blaster},
    {TiledEditorId::BlasterYellowDown, "BlasterYellowDown", ItemType::Blaster},
    {TiledEditorId::BlasterYellowLeft, "BlasterYellowLeft", ItemType::Blaster},
    {TiledEditorId::BlasterRedUp, "BlasterRedUp", ItemType::Blaster},
    {TiledEditorId::BlasterRedDown, "BlasterRedDown", ItemType::Blaster},
    {TiledEditorId::BlasterRedLeft, "BlasterRedLeft", ItemType::Blaster},
    {TiledEditorId::BlasterBlueRight, "BlasterBlueRight", ItemType::Blaster},
    {TiledEditorId::BlasterGreenRight, "BlasterGreenRight", ItemType::Blaster},
    {TiledEditorId::BlasterPurpleRight, "BlasterPurpleRight", ItemType::Blaster},
    {TiledEditorId::BlasterOrangeRight, "BlasterOrangeRight", ItemType::Blaster},
    {TiledEditorId::BlasterBlueUp, "BlasterBlueUp", ItemType::Blaster},
    {TiledEditorId::BlasterBlueDown, "BlasterBlueDown", ItemType::Blaster},
    {TiledEditorId::BlasterBlueLeft, "BlasterBlueLeft", ItemType::Blaster},
    {TiledEditorId::BlasterGreenUp, "BlasterGreenUp", ItemType::Blaster},
    {TiledEditorId::BlasterGreenDown, "BlasterGreenDown", ItemType::Blaster},
    {TiledEditorId::BlasterGreenLeft, "BlasterGreenLeft", ItemType::Blaster},
    {TiledEditorId::BlasterPurpleUp, "BlasterPurpleUp", ItemType::Blaster},
    {TiledEditorId::BlasterPurpleDown, "BlasterPurpleDown", ItemType::Blaster},
    {TiledEditorId::BlasterPurpleLeft, "BlasterPurpleLeft", ItemType::Blaster},
    {TiledEditorId::BlasterOrangeUp, "BlasterOrangeUp", ItemType::Blaster},
    {TiledEditorId::BlasterOrangeDown, "BlasterOrangeDown", ItemType::Blaster},
    {TiledEditorId::BlasterOrangeLeft, "BlasterOrangeLeft", ItemType::Blaster},
    {TiledEditorId::WallYellow, "WallYellow", NoItem},
    {TiledEditorId::WallRed, "WallRed", NoItem},
    {TiledEditorId::WallBlue, "WallBlue", NoItem},
    {TiledEditorId::WallGreen, "WallGreen", NoItem},
    {TiledEditorId::WallPurple, "WallPurple", NoItem},
    {TiledEditorId::WallOrange, "WallOrange", NoItem},
};

// Gives the row of a tile, or nullptr when the table has none, so callers must test the result.
// The pointer leads into the constant table and stays valid.
const TileRow* Find(TiledEditorId tile)
{
    // Finds the first row whose tile is not below the one asked for, comparing the Tile field
    // alone. It halves the range at each step, which is right only while the rows are sorted.
    auto row = std::ranges::lower_bound(Tiles, tile, {}, &TileRow::Tile);
    // For a tile without a row the search stops at the next higher tile, or at the end when the
    // number is above them all, so equality has to be checked. The end is tested first because
    // there is no row to read there.
    return row != std::end(Tiles) && row->Tile == tile ? row : nullptr;
}

}  // namespace

// Made for messages: a tile without a row still gets a text, its number in decimal. A level with a
// red wall as a cell thus fails with "tile WallRed makes no item", and an unknown tile shows up as
// bare digits.
std::string NameOf(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    return row ? std::string(row->Name) : std::to_string(static_cast<int>(tile));
}

// The result None does not say why there is no item: an empty cell, a group or wall, and a number
// without a row all give it. A caller that has to tell the last case apart can ask IsKnown.
ItemType TiledToItemType::AsItemType(TiledEditorId tile)
{
    const TileRow* row = Find(tile);
    // A None from the table passes this test, so an empty cell is answered here without a report.
    // NoItem and a missing row go on to the next line. The pointer is tested first, as Find may
    // give nullptr.
    if (row && row->Makes != NoItem) return row->Makes;
    // Report is nullptr until it is set, and the conversion has to work without it. For Group1 the
    // line reads "Don't know how to convert: Group1".
    if (Report) Report("Don't know how to convert: " + NameOf(tile));
    return ItemType::None;
}

// Takes the colour from the distance between item kinds, so the cubes must be numbered in the same
// order and without gaps as the colours of MatchType. Reordering either enum would change colours
// without any error.
MatchType TiledToItemType::AsMatchType(ItemType type)
{
    // SolidColor1 is 0 away from itself and gives MatchType 0; a cube numbered two above it gives
    // 2. IsCube comes first because for another kind the distance would be cast to a number that
    // has nothing to do with colour.
    return IsCube(type) ? MatchType{static_cast<int>(type) - static_cast<int>(ItemType::SolidColor1)} : MatchType::None;
}

// Being known is not the same as making an item: groups, walls and None have rows and give true.
// Unlike AsItemType this does not report, so MakesItem asks it first and a number without a row
// causes no error line.
bool TiledToItemType::IsKnown(TiledEditorId tile)
{
    return Find(tile) != nullptr;
}

}  // namespace game
