/*
 * Builds the child objects that item templates share: the shape with its main picture, shadows, a
 * rocking tween and coloured picture names. AddShape must come first, since it sets the container
 * and renderer that AddShadow reads.
 */
#include "game/items/base/ItemParts.h"

#include "game/board/look/CanCastShadowComponent.h"
#include "game/playscreen/animations/FallListener.h"

namespace game {

Object& AddShape(SpriteBasedItem& item, std::string_view picture)
{
    Object& shape = Object::Create("Shape", &item.GetObject());
    item.RelativeContainer = shape;
    item.FallListener = shape.Add<SquashAndStrechOnFall>();
    Object& main = Object::Create("Picture", &shape);
    item.CurrentSpriteRenderer =
        main.Add<SpriteRenderer>(picture.empty() ? nullptr : Sprites::Get(picture), Layer::Mechanics);
    return shape;
}

void AddShadow(SpriteBasedItem& item)
{
    AddShadow(item, item, {0, -0.5f});
}

void AddShadow(SpriteBasedItem& item, Item& caster, Vec3 place, float scale)
{
    auto& shadow = caster.GetObject().Add<CanCastShadowComponent>();
    shadow.ShadowBehindReference = item.CurrentSpriteRenderer;
    // The shadow hangs in the item's container, not the caster's, so it moves with the whole
    // piece.
    Object& object = Object::Create("Shadow", item.RelativeContainer.Get());
    object.SetLocalPosition(place);
    object.SetLocalScale(scale);
    shadow.ShadowSpriteRenderer = object.Add<SpriteRenderer>(Sprites::Get("items/shadow"), Layer::Mechanics);
    shadow.ShadowSpriteRenderer->SetEnabled(false);
}

SpriteRenderer& AddFlightShadow(Object& flying, Vec3 place, int order)
{
    Object& object = Object::Create("Shadow", &flying);
    object.SetLocalPosition(place);
    auto& shadow = object.Add<SpriteRenderer>(nullptr, Layer::Mechanics, order);
    shadow.color = {0, 0, 0, FlightShadow};
    shadow.masking = Renderer::Masking::Inside;  // there is only sky beyond the edges of the columns
    return shadow;
}

Tween Rock(Object& shape, float degrees, float secondsForEachWay)
{
    Sequence rocking(shape);
    // Each swing goes the other way and is weaker: 10 degrees gives 10, -6, 3 and then 0, so the
    // shape ends upright after four times `secondsForEachWay`.
    for (float angle : {degrees, -0.6f * degrees, 0.3f * degrees, 0.f})
        rocking.Append(Tween::Rotate(shape, angle, secondsForEachWay).SetEase(Ease::InOutSine));
    return rocking;
}

SpriteRef PictureOf(std::string_view name, MatchType color)
{
    std::size_t star = name.find('*');
    if (star == name.npos) return Sprites::Get(name);
    // Only the first star is replaced. MatchType::None falls back to Blue, so a starred name still
    // gets a colour.
    return Sprites::Get(std::string(name).replace(star, 1, NameOf(color == MatchType::None ? MatchType::Blue : color)));
}

}  // namespace game
