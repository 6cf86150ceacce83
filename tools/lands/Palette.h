#pragma once
#include <map>
#include <set>
#include <string>

#include "tools/lands/Colours.h"

namespace lands {

/// The colours of a land, seen in its light. What is far away fades into the haze.
class Palette {
public:
    Colour light{1, 1, 1}, haze{1, 1, 1};

    /// A colour that is `lit` shines by itself: neither light nor haze changes it.
    void Name(const std::string& name, const Colour& colour, bool lit);

    /// As "#RRGGBB". `colour` is a name or #RRGGBB, with a tone if need be: "red", "red.deep", "#FF8800.light".
    /// `distance`: 0 near, 1 lost in the haze.
    std::string Hex(const std::string& colour, double distance) const;

    /// SVG attributes for "COLOUR [STYLE]", such as "red ball". data/lands/README.md lists the styles.
    std::map<std::string, std::string> Paint(const std::string& words, double distance);
    /// What the attributes given out so far refer to.
    const std::string& Gradients() const { return gradients; }

private:
    struct Named {
        Colour colour;
        bool lit;
    };
    std::string Gradient(const std::string& colour, const std::string& style, double distance);

    std::map<std::string, Named> named;
    std::set<std::string> known;  // gradients, by their ids
    std::string gradients;
};

}  // namespace lands
