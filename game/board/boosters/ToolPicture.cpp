/*
 * Gives a booster's tool two child sprites of the same picture, a translucent black one set to the
 * lower right and one sorting order beneath the tinted-white one, so that the tool seems to hover
 * over the board.
 */
#include "game/board/boosters/ToolPicture.h"

#include "engine/drawing/SpriteRenderer.h"

namespace game {

void AddToolPicture(Object& tool, std::string_view picture, bool mirrored)
{
    constexpr float Size = 1.6f;
    constexpr int Order = 310;
    struct Part {
        const char* Name;
        Vec3 Place;
        Color Tint;
        int Order;
    };
    constexpr Part Parts[] = {{"Shadow", {0.2f, -0.3f}, {0, 0, 0, 0.3f}, Order - 1}, {"Picture", {}, White, Order}};
    for (const Part& part : Parts) {
        Object& object = Object::Create(part.Name, &tool);
        object.SetLocalPosition(part.Place);
        object.SetLocalScale(Size);
        auto& renderer = object.Add<SpriteRenderer>(Sprites::Get(picture), Layer::UI, part.Order);
        renderer.color = part.Tint;
        renderer.flipX = mirrored;
    }
}

}  // namespace game
