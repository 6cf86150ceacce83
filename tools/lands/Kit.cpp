/*
 * Fills the SVG fragments of a kit with the colours of a land. Draw reads a thing's file, puts the
 * things it contains in place by calling itself, then turns paint attributes and colour names in
 * braces into real colours from the palette. Aliases pass from the outer thing to the inner ones,
 * so one fragment can appear in many colours. Read keeps each text, so a file is opened once per
 * Kit.
 */
#include "tools/lands/Kit.h"

#include <fstream>
#include <regex>
#include <sstream>
#include <stdexcept>

namespace lands {

namespace {

constexpr int DeepestNesting = 6;

/// Replaces each match by what `replace` makes of it.
template <typename Replace>
std::string ReplaceEach(const std::string& text, const std::regex& pattern, Replace replace)
{
    std::string result;
    auto last = text.cbegin();
    for (std::sregex_iterator match(text.begin(), text.end(), pattern), end; match != end; ++match) {
        // The text between two matches is taken over as it is.
        result.append(last, (*match)[0].first);
        result += replace(*match);
        last = (*match)[0].second;
    }
    return result.append(last, text.cend());
}

Aliases ReadAttributes(const std::string& tag)
{
    // Finds only attributes in double quotes with white space before the name. Of a name that
    // comes twice, the last value counts.
    static const std::regex Attribute(R"re(\s([\w-]+)="([^"]*)")re");
    Aliases attributes;
    for (std::sregex_iterator match(tag.begin(), tag.end(), Attribute), end; match != end; ++match)
        attributes[(*match)[1]] = (*match)[2];
    return attributes;
}

std::string WithoutAlias(const std::string& colour, const Aliases& aliases)
{
    // Only the part up to the first dot or space is an alias: with a=red, "a.x" becomes "red.x".
    // The result isn't looked up again, so aliases can't run in circles.
    const size_t end = std::min(colour.find_first_of(". "), colour.size());
    const auto alias = aliases.find(colour.substr(0, end));
    return alias == aliases.end() ? colour : alias->second + colour.substr(end);
}

/// The first element of a thing says what it is like.
std::string FirstTag(const std::string& text)
{
    // The tag comes back without its closing bracket. A text without a group gives an empty one,
    // and so no aliases and no shadow.
    const size_t begin = text.find("<g");
    return begin == std::string::npos ? "" : text.substr(begin, text.find('>', begin) - begin);
}

/// Puts the attributes that `paint` gives in place of each paint="..."; those that the element has itself stay.
template <typename Paint>
void PaintElements(std::string& text, Paint paint)
{
    const std::string mark = " paint=\"";
    // The search goes on from the same place. It doesn't find its own work again, because the new
    // attributes have single quotes and the mark a double one.
    for (size_t at = 0; (at = text.find(mark, at)) != std::string::npos;) {
        const size_t begin = at + mark.size(), end = text.find('"', begin), open = text.rfind('<', at);
        // From the opening bracket to the closing one, so that attributes on both sides of the
        // paint are seen as the element's own.
        const std::string element = text.substr(open, text.find('>', end) - open);
        std::string attributes;
        for (const auto& [name, value] : paint(text.substr(begin, end - begin)))
            if (element.find(" " + name + "=") == std::string::npos) attributes += " " + name + "='" + value + "'";
        text.replace(at, end + 1 - at, attributes);
    }
}

}  // namespace

const std::string& Kit::Read(const std::string& thing)
{
    const auto known = read.find(thing);
    if (known != read.end()) return known->second;
    std::ifstream in(folder / (thing + ".xml"));
    if (!in) throw std::runtime_error("there is no " + thing + ".xml in the kit");
    std::ostringstream text;
    text << in.rdbuf();
    // The reference stays valid while other things are read, as a map doesn't move its entries.
    // Draw relies on this: it holds its text while inner things are loaded.
    return read[thing] = text.str();
}

double Kit::Shadow(const std::string& thing)
{
    const Aliases attributes = ReadAttributes(FirstTag(Read(thing)));
    const auto shadow = attributes.find("data-shadow");
    return shadow == attributes.end() ? 0 : std::stod(shadow->second);
}

std::string Kit::Draw(const std::string& thing, const Aliases& chosen, double distance, Palette& palette)
{
    static const std::regex Thing(R"(<thing\s[^>]*/>)"), Colour(R"(\{([\w.#]+)\})");
    const std::string& text = Read(thing);
    // The data- attributes of the thing are its defaults; what the caller has chosen is entered
    // afterwards and replaces them.
    Aliases aliases;
    for (const auto& [name, value] : ReadAttributes(FirstTag(text)))
        if (name.starts_with("data-")) aliases[name.substr(5)] = value;
    for (const auto& [name, value] : chosen)
        aliases[name] = value;

    // Without a limit, a thing that contains itself would recurse until the stack ends. Six levels
    // are allowed.
    if (++depth > DeepestNesting) throw std::runtime_error(thing + " contains itself");
    std::string drawn = ReplaceEach(text, Thing, [&](const std::smatch& match) {
        Aliases inner = ReadAttributes(match.str());
        std::string place = "<g transform='translate(" + inner["x"] + " " + inner["y"] + ")";
        if (inner.contains("turn")) place += " rotate(" + inner["turn"] + ")";
        if (inner.contains("size")) place += " scale(" + inner["size"] + ")";
        const std::string name = inner["name"];
        // What is left after the place and the name are the colours chosen for the inner thing.
        for (const char* own : {"name", "x", "y", "turn", "size"})
            inner.erase(own);
        // Names are resolved while the outer aliases are at hand: if a is red here, an inner thing
        // with b="a" gets b as red.
        for (auto& [key, value] : inner)
            value = WithoutAlias(value, aliases);
        // The inner thing comes back with its colours filled in, so the outer aliases below can't
        // change them.
        return place + "'>" + Draw(name, inner, distance, palette) + "</g>";
    });
    --depth;
    try {
        PaintElements(drawn,
                      [&](const std::string& words) { return palette.Paint(WithoutAlias(words, aliases), distance); });
        return ReplaceEach(drawn, Colour, [&](const std::smatch& match) {
            return palette.Hex(WithoutAlias(match[1], aliases), distance);
        });
    } catch (const std::runtime_error& error) {
        // Inner things are drawn outside this try, so a colour error names just the file it is in.
        throw std::runtime_error(thing + ".xml: " + error.what());
    }
}

}  // namespace lands
