/*
 * Finds the item type and the number that belong to a goal's name by searching a fixed table. The
 * level parser uses the same lookup to refuse names it does not know.
 */
#include "game/levelfile/rules/GoalKind.h"

#include <algorithm>

#include "game/core/TextParts.h"

namespace game {

GoalKind GoalKind::OfName(std::string_view name)
{
    struct Row {
        std::string_view Name;
        GoalKind Kind;
    };
    // Names must be in lower case here, because the name asked for is lowered before it is
    // compared. Several names may lead to one type: "pumpkingoal" and "watermelongoal" both give
    // WaterMelon. The cube goals leave out the second value and get the default of GoalKind. The
    // order of rows is free as long as no name occurs twice; otherwise the first would win.
    static constexpr Row Goals[] = {
        {"yellowcubegoal", {ItemType::SolidColor1}},
        {"redcubegoal", {ItemType::SolidColor2}},
        {"bluecubegoal", {ItemType::SolidColor3}},
        {"greencubegoal", {ItemType::SolidColor4}},
        {"purplecubegoal", {ItemType::SolidColor5}},
        {"orangecubegoal", {ItemType::SolidColor6}},
        {"giantduckgoal", {ItemType::GiantDuck, 1}},
        {"giantpinatagoal", {ItemType::GiantPinata, 1}},
        {"duckgoal", {ItemType::Duck, 5}},
        {"bubblegoal", {ItemType::Bubble, 10}},
        {"colorcrategoal", {ItemType::ColoredCrate, 55}},
        {"coloredcrategoal", {ItemType::ColoredCrate, 55}},
        {"crategoal", {ItemType::Crate, 56}},
        {"framegoal", {ItemType::Cage, 56}},
        {"coloredballoongoal", {ItemType::ColoredBalloon, 50}},
        {"colorballoongoal", {ItemType::ColoredBalloon, 50}},
        {"balloongoal", {ItemType::Balloon, 50}},
        {"pinatagoal", {ItemType::Pinata, 50}},
        {"lightbulbgoal", {ItemType::LightBulb, 50}},
        {"easteregggoal", {ItemType::EasterEgg, 50}},
        {"carrotgoal", {ItemType::Carrot, 50}},
        {"jellygoal", {ItemType::Jelly, 50}},
        {"cangoal", {ItemType::CanToss, 50}},
        {"oystergoal", {ItemType::Oyster, 50}},
        {"sodagoal", {ItemType::Soda, 50}},
        {"watermelongoal", {ItemType::WaterMelon, 50}},
        {"pumpkingoal", {ItemType::WaterMelon, 50}},
        {"metalcrategoal", {ItemType::MetalCrate, 50}},
        {"honeygoal", {ItemType::Honey, 50}},
        {"diamondgoal", {ItemType::Diamond, 50}},
        {"billboardgoal", {ItemType::Billboard, 50}},
        {"shelfgoal", {ItemType::Billboard, 50}},
        {"soapgoal", {ItemType::Soap, 50}},
        {"molegoal", {ItemType::Mole, 50}},
        {"penguingoal", {ItemType::Penguin, 50}},
        {"birdgoal", {ItemType::Bird, 50}},
        {"toastergoal", {ItemType::Bird, 50}},
        {"potiongoal", {ItemType::Potion, 50}},
        {"stonegoal", {ItemType::Stone, 50}},
        {"ufogoal", {ItemType::Ufo, 50}},
        {"hanoigoal", {ItemType::Hanoi, 50}},
        {"giftgoal", {ItemType::Gift, 50}},
        {"coconutgoal", {ItemType::Coconut, 50}},
        {"ivygoal", {ItemType::Ivy, 50}},
        {"vasegoal", {ItemType::Vase, 50}},
    };
    // The lowered copy lives only for this statement, but row points into the static table and
    // stays valid.
    auto row = std::ranges::find(Goals, LowerCase(name), &Row::Name);
    // An unknown name is no error here: it gives a default GoalKind, and ParseGoal recognises it
    // by the type None and throws.
    return row == std::end(Goals) ? GoalKind{} : row->Kind;
}

}  // namespace game
