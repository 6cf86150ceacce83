/*
 * Reads an SVG into a tree of elements, replaces `use` elements by copies of what they name, and
 * writes the tree as text again. `Reader` walks forward through the text with a single position,
 * and its methods rely on where the one before left it. Attribute values are carried over raw,
 * entities included, so they need no escaping when written. `ExpandUses` copies the named elements
 * before it changes the tree, so each expansion starts from an element as it stood before.
 */
#include "Elements.h"

#include <algorithm>
#include <map>
#include <stdexcept>

namespace art {
namespace {

constexpr const char* Space = " \t\r\n";

class Reader {
public:
    explicit Reader(const std::string& text) : text(text) {}

    Element Root()
    {
        SkipToElement();
        return Next();
    }

private:
    [[noreturn]] static void Fail() { throw std::runtime_error("an element isn't closed"); }

    size_t Find(const char* what) const
    {
        const size_t found = text.find(what, at);
        if (found == std::string::npos) Fail();
        return found;
    }

    /// To the next "<" of an element or of an element's end, over text and comments.
    void SkipToElement()
    {
        // A comment may hold a ">", so only "-->" ends it; the other marks end at the first ">".
        for (at = Find("<"); text.compare(at, 2, "<!") == 0 || text.compare(at, 2, "<?") == 0; at = Find("<"))
            at = text.compare(at, 4, "<!--") == 0 ? Find("-->") + 3 : Find(">") + 1;
    }

    std::string Word(const char* ends)
    {
        const size_t end = text.find_first_of(ends, at);
        if (end == std::string::npos) Fail();
        const std::string word = text.substr(at, end - at);
        at = end;
        return word;
    }

    // Expects `at` on the "<" of a start tag and leaves it just past the element's end, where the
    // next sibling can be looked for.
    Element Next()
    {
        ++at;
        Element element;
        element.name = Word(" \t\r\n/>");
        while (true) {
            at = text.find_first_not_of(Space, at);
            if (at == std::string::npos) Fail();
            if (text[at] == '/') {
                at = Find(">") + 1;
                return element;
            }
            if (text[at] == '>') break;
            const std::string name = Word("= \t\r\n");
            at = text.find_first_of("'\"", at);
            if (at == std::string::npos) Fail();
            // Only the kind of quote that began the value ends it, so the other kind, "<" and ">"
            // may stand inside.
            const char quote[] = {text[at++], 0};
            element.attributes.emplace_back(name, Word(quote));
            ++at;
        }
        // The first end tag that no child has used up closes this element; its name isn't
        // compared.
        for (SkipToElement(); text.compare(at, 2, "</") != 0; SkipToElement())
            element.children.push_back(Next());
        at = Find(">") + 1;
        return element;
    }

    const std::string& text;
    size_t at = 0;
};

void Write(const Element& element, std::string& out)
{
    out += "<" + element.name;
    for (const auto& [name, value] : element.attributes) {
        // A value that was read can't hold both kinds of quotes, since one of them enclosed it.
        const char quote = value.find('\'') == std::string::npos ? '\'' : '"';
        out += " " + name + "=" + quote + value + quote;
    }
    out += ">";
    for (const Element& child : element.children)
        Write(child, out);
    out += "</" + element.name + ">";
}

using Named = std::map<std::string, Element>;

void CollectNamed(const Element& element, Named& named)
{
    // If an id is repeated, the first element stays: insert doesn't overwrite.
    if (const std::string& id = element.Get("id"); !id.empty()) named.insert({id, element});
    for (const Element& child : element.children)
        CollectNamed(child, named);
}

void RemoveIds(Element& element)
{
    element.Remove("id");
    for (Element& child : element.children)
        RemoveIds(child);
}

void Expand(Element& element, const Named& named, int depth)
{
    constexpr int Deepest = 12;
    if (element.name == "use") {
        const std::string& href = element.Get("href").empty() ? element.Get("xlink:href") : element.Get("href");
        // Drops the "#". An empty reference finds nothing, as empty ids aren't collected.
        const auto found = named.find(href.substr(std::min<size_t>(1, href.size())));
        // Stops a `use` that leads back to itself. The depth counts each level of nesting, not
        // only uses; more than 12 levels down a `use` stays as it is.
        if (found == named.end() || depth > Deepest) return;
        const auto number = [&](const char* name) { return element.Get(name).empty() ? "0" : element.Get(name); };
        // The shift comes last, so it acts inside the element's own transform: an x of 5 after
        // scale(2) moves by 10.
        element.Set("transform", element.Get("transform") + " translate(" + number("x") + " " + number("y") + ")");
        for (const char* own : {"href", "xlink:href", "x", "y"})
            element.Remove(own);
        element.name = "g";
        element.children = {found->second};
        // The same element may be put in several times, and its ids would then no longer be
        // unique.
        RemoveIds(element.children[0]);
    }
    // Reaches into the copy just put in, so that uses inside it are resolved as well.
    for (Element& child : element.children)
        if (!IsDefinition(child)) Expand(child, named, depth + 1);
}

}  // namespace

const std::string& Element::Get(const std::string& attribute) const
{
    // Static, because a reference to it is returned. A reference to a found value holds only until
    // the attributes change.
    static const std::string None;
    const auto found = std::ranges::find(attributes, attribute, &std::pair<std::string, std::string>::first);
    return found == attributes.end() ? None : found->second;
}

void Element::Set(const std::string& attribute, const std::string& value)
{
    // `value` must not refer to an attribute of this element, since Remove may destroy or move it.
    Remove(attribute);
    attributes.emplace_back(attribute, value);
}

void Element::Remove(const std::string& attribute)
{
    std::erase_if(attributes, [&](const auto& own) { return own.first == attribute; });
}

Element ReadElements(const std::string& svg)
{
    return Reader(svg).Root();
}

std::string WriteElements(const Element& root)
{
    std::string out;
    Write(root, out);
    return out;
}

void ExpandUses(Element& root)
{
    Named named;
    CollectNamed(root, named);
    Expand(root, named, 0);
}

bool IsDefinition(const Element& element)
{
    static const char* const Names[] = {"defs",           "clipPath", "mask",   "pattern",
                                        "linearGradient", "filter",   "symbol", "radialGradient"};
    return std::ranges::find(Names, element.name) != std::end(Names);
}

}  // namespace art
