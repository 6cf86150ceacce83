/*
 * Cuts the moving elements out of a land's drawing, as pieces of pixels that can be pasted over a
 * picture of what is left. TakeMovers wraps them in groups with ids, has each group drawn alone
 * from one written copy of the drawing, lights and hazes its pixels, and last takes the groups out
 * of the tree. The pieces hold colours already multiplied by their alpha; CutOut, Hide and Paste
 * all rely on that.
 */
#include "tools/lands/Movers.h"

#include <algorithm>

#include "tools/lands/Air.h"
#include "tools/lands/Plan.h"

namespace lands {

namespace {

/// An element that moves, while it is still part of the drawing.
struct Marked {
    std::string id, hinge, motion;
    size_t layer;
    std::vector<art::Part> parts;
};

// Looks at the element itself before its children, so the first hinge in document order wins. The
// pointer leads into the tree and is good until that element is moved.
art::Element* FindHinge(art::Element& element)
{
    if (!element.Get("data-hinge").empty()) return &element;
    for (art::Element& child : element.children)
        if (art::Element* hinge = FindHinge(child)) return hinge;
    return nullptr;
}

/// Puts each element that moves into a group with an id of its own.
void MarkMovers(art::Element& element, size_t layer, std::vector<Marked>& marked)
{
    for (art::Element& child : element.children) {
        const std::string motion = child.Get("data-moves");
        if (motion.empty()) {
            MarkMovers(child, layer, marked);
            continue;
        }
        // One vector serves all layers, so its size is a number not yet taken: mover0, mover1 and
        // so on.
        const std::string id = "mover" + std::to_string(marked.size());
        art::Element group{"g", {{"id", id}}, {std::move(child)}};
        Marked mover{id, "", motion, layer, art::MarkParts(group.children[0], id + "-")};
        if (art::Element* hinge = FindHinge(group)) {
            if (hinge->Get("id").empty()) hinge->Set("id", id + "hinge");
            mover.hinge = hinge->Get("id");
        }
        marked.push_back(std::move(mover));
        // The group takes the place of the element that was moved into it. The loop then goes on
        // to the next child, so a mover inside a mover stays part of the outer one.
        child = std::move(group);
    }
}

void RemoveMovers(art::Element& element)
{
    // The prefix also fits the hinge ids made in MarkMovers, but those lie inside a group and go
    // with it. No other element of the drawing may have an id that begins like this.
    std::erase_if(element.children, [](const art::Element& child) { return child.Get("id").starts_with("mover"); });
    for (art::Element& child : element.children)
        RemoveMovers(child);
}

Mover CutOut(const art::Drawing& drawing, const Marked& marked, const Scene& scene)
{
    art::Drawing::Piece piece = drawing.DrawAlone(marked.id, Width, Height);
    // Nothing was drawn; TakeMovers drops movers without pixels.
    if (piece.pixels.empty()) return {};
    art::Light light(piece.w, piece.h, 1, piece.x, piece.y);
    for (const art::Part& part : marked.parts)
        art::LightPart(drawing, part, Width, Height, LightOnThings, SmallestPart, light);
    light.Shine(piece.pixels);
    const Layer& layer = scene.layers[marked.layer];
    if (!IsInAir(layer)) {
        const Air air(scene);
        for (size_t i = 0; i < piece.pixels.size(); i += 4) {
            float colour[] = {float(piece.pixels[i]), float(piece.pixels[i + 1]), float(piece.pixels[i + 2])};
            // The whole piece is hazed as if at the foot of its layer, however high it reaches.
            air.Change(colour, float(layer.foot.y), piece.pixels[i + 3]);
            for (size_t channel = 0; channel < 3; ++channel)
                piece.pixels[i + channel] =
                    uint8_t(std::clamp(colour[channel] + 0.5f, 0.f, float(piece.pixels[i + 3])));
        }
    }
    // Without a hinge the middle of the lower edge stays in place: a piece at 100, 200 of 40 by 60
    // pixels has its foot at 120, 260.
    Point foot{piece.x + piece.w / 2., double(piece.y + piece.h)};
    if (!marked.hinge.empty()) {
        const art::Drawing::Piece hinge = drawing.DrawAlone(marked.hinge, Width, Height);
        foot = {hinge.x + hinge.w / 2., hinge.y + hinge.h / 2.};
    }
    return {marked.motion, foot, piece.x, piece.y, piece.w, piece.h, std::move(piece.pixels), marked.layer};
}

}  // namespace

void Mover::Hide(const art::Cover& cover)
{
    for (int row = std::max(y, cover.y); row < std::min(y + h, cover.y + cover.h); ++row)
        for (int column = std::max(x, cover.x); column < std::min(x + w, cover.x + cover.w); ++column) {
            // Alpha shrinks along with the colours, which keeps them multiplied by it. Under a
            // cover of 102, seen is 153 and a value of 200 becomes 120.
            const int seen = 255 - cover.alpha[size_t(row - cover.y) * cover.w + column - cover.x];
            uint8_t* pixel = &pixels[(size_t(row - y) * w + column - x) * 4];
            for (int i = 0; i < 4; ++i)
                pixel[i] = uint8_t(pixel[i] * seen / 255);
        }
}

void Mover::Paste(Photo& photo) const
{
    for (int row = std::max(0, y); row < std::min(Height, y + h); ++row)
        for (int column = std::max(0, x); column < std::min(Width, x + w); ++column) {
            const uint8_t* own = &pixels[(size_t(row - y) * w + column - x) * 4];
            uint8_t* pixel = photo.At(column, row);
            for (int i = 0; i < 3; ++i)
                pixel[i] = uint8_t(std::min(255, own[i] + pixel[i] * (255 - own[3]) / 255));
        }
}

art::Element& ElementOf(const Layer& layer, art::Element& drawing)
{
    // The layers' elements are the children of the drawing's last child. One must have the layer's
    // id, since the result of the search is used unchecked.
    return *std::ranges::find_if(drawing.children.back().children,
                                 [&](const art::Element& element) { return element.Get("id") == layer.id; });
}

std::vector<Mover> TakeMovers(const Scene& scene, art::Element& drawing)
{
    std::vector<Marked> marked;
    for (size_t i = 0; i < scene.layers.size(); ++i)
        if (scene.layers[i].HasParts()) MarkMovers(ElementOf(scene.layers[i], drawing), i, marked);
    if (marked.empty()) return {};
    // Written while the groups are still in the tree, because CutOut finds movers and hinges in it
    // by their ids.
    const art::Drawing moving(art::WriteElements(drawing));
    std::vector<Mover> movers;
    for (const Marked& mover : marked)
        movers.push_back(CutOut(moving, mover, scene));
    std::erase_if(movers, [](const Mover& mover) { return mover.pixels.empty(); });
    RemoveMovers(drawing);
    return movers;
}

}  // namespace lands
