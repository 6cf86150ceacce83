#pragma once
#include "tools/art/Parts.h"
#include "tools/lands/Land.h"
#include "tools/lands/Photos.h"

namespace lands {

/// Things are small in a land: they keep more of how they are drawn than other pictures in the light.
constexpr double LightOnThings = 0.8;
/// Parts with fewer pixels across take no light.
constexpr int SmallestPart = 14;

/// A thing, or a part of one, that the game moves: `data-moves` in the kit says how.
struct Mover {
    std::string motion;
    Point foot;        ///< What stays in its place when it moves, in the land's picture.
    int x = 0, y = 0;  ///< Its left upper corner there.
    int w = 0, h = 0;
    art::Pixels pixels;
    size_t layer = 0;  ///< Of the scene.

    /// What stands before it hides it.
    void Hide(const art::Cover& cover);
    void Paste(Photo& photo) const;
};

/// Takes what moves out of a land's drawing, from back to front.
std::vector<Mover> TakeMovers(const Scene& scene, art::Element& drawing);

/// The layer's element in the drawing.
art::Element& ElementOf(const Layer& layer, art::Element& drawing);

}  // namespace lands
