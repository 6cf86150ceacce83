/*
 * Finds the parts of an SVG that get light of their own and draws the picture lit. `DrawLit`
 * expands the uses, marks the parts with ids and writes the SVG anew, since `Drawing` finds a part
 * by the id in its text. Each part is then drawn alone to gather its light in document order,
 * which is from back to front, and the whole picture is changed at the end.
 */
#include "Parts.h"

#include <algorithm>
#include <cstdio>

namespace art {
namespace {

bool IsShape(const Element& element)
{
    static const char* const Names[] = {"path", "rect", "circle", "ellipse", "polygon"};
    return std::ranges::find(Names, element.name) != std::end(Names);
}

/// Whether a line of this colour is an outline, not a white edge.
bool IsDark(const std::string& colour)
{
    unsigned r = 0, g = 0, b = 0;
    // The weights add up to 100, so the limit is a brightness of 170: #808080 gives 12800 and is
    // dark, #c0c0c0 gives 19200 and isn't.
    if (std::sscanf(colour.c_str(), "#%2x%2x%2x", &r, &g, &b) == 3 && colour.size() == 7)
        return 30 * r + 59 * g + 11 * b < 170 * 100;
    return colour != "none" && colour != "#fff" && colour != "";
}

class Finder {
public:
    explicit Finder(const std::string& prefix) : prefix(prefix) {}

    std::vector<Part> parts;

    // `fill` and `stroke` are passed by value, so what an element sets reaches its children but
    // not its siblings.
    void Find(Element& element, std::string fill, std::string stroke)
    {
        if (IsDefinition(element)) return;
        if (const std::string& own = element.Get("fill"); !own.empty()) fill = own;
        if (const std::string& own = element.Get("stroke"); !own.empty()) stroke = own;
        // Such an element is one part with all it contains, so the search doesn't go deeper. On
        // the root it would make the whole picture one part.
        if (const std::string& light = element.Get("data-light"); !light.empty() && element.name != "svg")
            return Add(element, std::stod(light));
        if (IsShape(element) && fill != "none" && IsDark(stroke)) return Add(element, 1);
        for (Element& child : element.children)
            Find(child, fill, stroke);
    }

private:
    void Add(Element& element, double strength)
    {
        // The number keeps ids apart under one prefix. It replaces an id the element had, so uses
        // must be expanded before.
        parts.push_back({prefix + std::to_string(parts.size()), strength});
        element.Set("id", parts.back().id);
    }

    std::string prefix;
};

Cover CoverOf(const Drawing::Piece& piece)
{
    Cover cover{piece.x, piece.y, piece.w, piece.h, std::vector<uint8_t>(piece.pixels.size() / 4)};
    for (size_t i = 0; i < cover.alpha.size(); ++i)
        cover.alpha[i] = piece.pixels[i * 4 + 3];
    return cover;
}

/// Mouths, pupils: dark all over.
bool IsHollow(const Drawing::Piece& piece)
{
    constexpr double Dark = 0.25;
    double light = 0, alpha = 0;
    for (size_t i = 0; i < piece.pixels.size(); i += 4) {
        // Colours are premultiplied, so clear pixels count for nothing on either side. An opaque
        // grey of 40 is hollow, as 40 < 0.25 * 255.
        light += 0.3 * piece.pixels[i] + 0.59 * piece.pixels[i + 1] + 0.11 * piece.pixels[i + 2];
        alpha += piece.pixels[i + 3];
    }
    return light < Dark * alpha;
}

}  // namespace

std::vector<Part> MarkParts(Element& element, const std::string& prefix)
{
    Finder finder(prefix);
    finder.Find(element, "", "");
    return finder.parts;
}

void LightPart(const Drawing& drawing, const Part& part, int w, int h, double strength, int smallest, Light& light)
{
    const Drawing::Piece piece = drawing.DrawAlone(part.id, w, h, smallest);
    if (piece.pixels.empty()) return;
    // A part marked with 0 wipes out the light behind it and gets none itself.
    if (part.strength > 0)
        light.AddPart(CoverOf(piece), part.strength * strength, IsHollow(piece));
    else
        light.AddFlat(CoverOf(piece));
}

Pixels DrawLit(const std::string& svg, int w, int h, double strength)
{
    constexpr int Smallest = 4;
    Element root = ReadElements(svg);
    ExpandUses(root);
    const std::vector<Part> parts = MarkParts(root, "part");
    const Drawing drawing(WriteElements(root));
    // Parts whose shorter side is 4 pixels or less add no light, but `Draw` below still shows
    // them.
    Light light(w, h, w / drawing.Width());
    for (const Part& part : parts)
        LightPart(drawing, part, w, h, strength, Smallest, light);
    Pixels pixels = drawing.Draw(w, h);
    light.Shine(pixels);
    return pixels;
}

}  // namespace art
