/*
 * Draws a tile as four corner sprites and picks each one's picture by whether the thing goes on
 * across, along and diagonally from that corner. AddTo creates the sprites and has to come first,
 * since Show and ChangeSorting reach them through the stored references.
 */
#include "game/items/mechanics/joined/Outline.h"

#include "game/items/base/ItemParts.h"

namespace game {

void Outline::AddTo(Object& shape)
{
    static constexpr Vec3 Places[] = {{-0.25f, 0.25f}, {0.25f, 0.25f}, {0.25f, -0.25f}, {-0.25f, -0.25f}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        Object& corner = Object::Create("Corner", &shape);
        corner.SetLocalPosition(Places[i]);
        corners[i] = corner.Add<SpriteRenderer>(nullptr, Layer::Mechanics);
        corners[i]->flipX = i == 1 || i == 2;
    }
}

void Outline::Show(std::string_view name, const std::function<bool(Direction)>& isTogether)
{
    // In the same order as the places in AddTo, so that index i means the same corner in both
    // tables and i < 2 the upper pair.
    static constexpr struct {
        Direction Across, Along, Diagonal;
    } Neighbours[] = {{Direction::Left, Direction::Up, Direction::LeftUp},
                      {Direction::Right, Direction::Up, Direction::RightUp},
                      {Direction::Right, Direction::Down, Direction::RightDown},
                      {Direction::Left, Direction::Down, Direction::LeftDown}};
    for (std::size_t i = 0; i < corners.size(); ++i) {
        bool across = isTogether(Neighbours[i].Across), along = isTogether(Neighbours[i].Along);
        // The diagonal matters only when both sides go on: with left and up joined but not
        // left-up, the first corner is "inner"; with left alone it is "across".
        std::string_view shape = across && along ? isTogether(Neighbours[i].Diagonal) ? "middle" : "inner"
                                 : across        ? "across"
                                 : along         ? "along"
                                                 : "outer";
        std::string picture(name);
        picture.append("_").append(shape).append(i < 2 ? "_up" : "_down");
        corners[i]->sprite = PictureOf(picture);
    }
}

void Outline::ChangeSorting(Sorting sorting)
{
    for (auto& corner : corners)
        sorting.ApplyTo(*corner);
}

}  // namespace game
