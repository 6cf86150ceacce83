#pragma once
#include "game/items/base/SpriteBasedItem.h"

namespace game {

// What templates of items are put together from.

/// The part that falls, wobbles and is hidden as a whole, with the main picture in it.
Object& AddShape(SpriteBasedItem& item, std::string_view picture = {});
/// In place of the usual way to land.
template <class Listener>
void LandAs(Item& item)
{
    item.FallListener = item.RelativeContainer->Add<Listener>();
}
/// On the item below. The item must have its picture.
void AddShadow(SpriteBasedItem& item);
/// The same for one cell of a large piece: `caster` stands in it, `place` counts from the item's own cell.
void AddShadow(SpriteBasedItem& item, Item& caster, Vec3 place, float scale = 1);
constexpr float FlightShadow = 55 / 255.f;  // how dark it is
/// On the board below something that flies over it; it needs the picture of what flies.
SpriteRenderer& AddFlightShadow(Object& flying, Vec3 place, int order = 0);
/// Tips over that far and swings back.
Tween Rock(Object& shape, float degrees, float secondsForEachWay);
/// By its name in the art; `*` in it becomes the colour.
SpriteRef PictureOf(std::string_view name, MatchType color = MatchType::None);

}  // namespace game
