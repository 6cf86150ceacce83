/*
 * Turns words such as "red ball" into SVG attributes, with the colours already seen in the land's
 * light and haze. Paint picks a stroke, a flat filling or a gradient; Gradient writes the
 * definition when its id is new, and both get their colours from Hex. Colours are worked out at
 * once, so names, light and haze must be set before painting starts, and Gradients() is complete
 * after the last Paint.
 */
#include "tools/lands/Palette.h"

#include <sstream>
#include <stdexcept>
#include <vector>

namespace lands {

namespace {

const std::map<std::string, Tone> Tones = {{"pale", Tone::Pale}, {"light", Tone::Light}, {"base", Tone::Base},
                                           {"deep", Tone::Deep}, {"shade", Tone::Shade}, {"rim", Tone::Rim}};

// A place along the gradient, 0 to 1, with the tone that Hex is asked for there.
struct Stop {
    double at;
    const char* tone;
    double opacity = 1;
};
/// How a shape is filled, and whether it has a dark rim of its own hue.
struct Style {
    const char* shape;  // the gradient's element with its direction
    std::vector<Stop> stops;
    bool hasRim;
};
const std::map<std::string, Style> Styles = {
    {"", {"linearGradient x1='0.1' y1='0' x2='0.6' y2='1'", {{0, "light"}, {0.45, "base"}, {1, "deep"}}, true}},
    {"ball", {"radialGradient cx='0.35' cy='0.25' r='0.85'", {{0, "light"}, {0.4, "base"}, {1, "shade"}}, true}},
    {"wall", {"linearGradient x1='0' y1='0' x2='1' y2='0'", {{0, "light"}, {0.4, "base"}, {1, "shade"}}, true}},
    {"down", {"linearGradient x1='0' y1='0' x2='0' y2='1'", {{0, "light"}, {0.4, "base"}, {1, "deep"}}, false}},
    {"fade", {"linearGradient x1='0' y1='0' x2='0' y2='1'", {{0, "base"}, {1, "base", 0}}, false}},
    {"glow",
     {"radialGradient cx='0.5' cy='0.5' r='0.5'", {{0, "base", 0.9}, {0.35, "base", 0.4}, {1, "base", 0}}, false}},
};
/// Strokes without a filling.
const std::map<std::string, std::map<std::string, std::string>> Lines = {
    {"line", {{"stroke-width", "5"}}},
    {"shine", {{"stroke-width", "7"}, {"stroke-opacity", "0.65"}}},
    {"stitch", {{"stroke-width", "4"}, {"stroke-opacity", "0.7"}, {"stroke-dasharray", "9 7"}}},
};

}  // namespace

void Palette::Name(const std::string& name, const Colour& colour, bool lit)
{
    named[name] = {colour, lit};
}

std::string Palette::Hex(const std::string& colour, double distance) const
{
    // "red.deep" splits into the name "red" and the tone "deep"; without a dot the tone is "base".
    const size_t dot = colour.find('.');
    const std::string name = colour.substr(0, dot);
    const auto tone = Tones.find(dot == std::string::npos ? "base" : colour.substr(dot + 1));
    if (tone == Tones.end()) throw std::runtime_error("no tone '" + colour.substr(dot + 1) + "'");
    const auto found = named.find(name);
    if (found == named.end() && !name.starts_with('#')) throw std::runtime_error("no colour '" + name + "'");
    // Names come first, then the text is parsed as #RRGGBB. Such a colour is never lit, so light
    // and haze change it.
    const Named seen = found == named.end() ? Named{Colour::Parse(name), false} : found->second;
    const Colour toned = WithTone(seen.colour, tone->second);
    // Light falls on the colour before the haze covers it, so the haze itself isn't tinted by the
    // light here.
    return (seen.lit ? toned : (toned * light).MixedWith(haze, distance)).Hex();
}

// Gives the id of a gradient. `colour` must come without a tone: "red.deep" would become
// "red.deep.light" at a stop, and Hex would throw for the tone "deep.light".
std::string Palette::Gradient(const std::string& colour, const std::string& style, double distance)
{
    const Style& look = Styles.at(style);
    // The id tells what the stops depend on. If Hex gives #C04020, a ball at distance 0.25 is
    // "C04020ball-25". The endings are needed because two gradients can agree in their base colour
    // and still differ in their other tones.
    std::string id = Hex(colour, distance).substr(1) + style;
    if (const auto found = named.find(colour); found != named.end() && found->second.lit) id += "-lit";
    if (distance > 0) id += "-" + std::to_string(int(distance * 100));
    // The same gradient was written before, and an id may stand only once in the picture.
    if (!known.insert(id).second) return id;
    const std::string shape = look.shape;
    gradients += "<" + shape + " id='" + id + "'>";
    for (const Stop& stop : look.stops) {
        gradients += "<stop offset='" + std::to_string(stop.at) + "' stop-color='" +
                     Hex(colour + "." + stop.tone, distance) + "'";
        if (stop.opacity < 1) gradients += " stop-opacity='" + std::to_string(stop.opacity) + "'";
        gradients += "/>";
    }
    // The closing tag takes just the element's name, up to the first space of `shape`.
    gradients += "</" + shape.substr(0, shape.find(' ')) + ">\n";
    return id;
}

std::map<std::string, std::string> Palette::Paint(const std::string& words, double distance)
{
    std::istringstream in(words);
    std::string colour, style;
    in >> colour >> style;
    // Strokes and the two simple styles are tried before the gradients, so a gradient in Styles
    // with one of their names would never be reached.
    if (const auto line = Lines.find(style); line != Lines.end()) {
        std::map<std::string, std::string> attributes = line->second;
        attributes.insert({{"fill", "none"}, {"stroke-linecap", "round"}, {"stroke", Hex(colour, distance)}});
        return attributes;
    }
    if (style == "flat") return {{"fill", Hex(colour, distance)}, {"stroke", Hex(colour + ".rim", distance)}};
    if (style == "plain") return {{"fill", Hex(colour, distance)}, {"stroke", "none"}};
    const auto look = Styles.find(style);
    if (look == Styles.end()) throw std::runtime_error("no style '" + style + "' of painting");
    return {{"fill", "url(#" + Gradient(colour, style, distance) + ")"},
            {"stroke", look->second.hasRim ? Hex(colour + ".rim", distance) : "none"}};
}

}  // namespace lands
