#pragma once

#include <string>
#include <vector>

#include "Drawing.h"
#include "Elements.h"
#include "Light.h"

namespace art {

/// A shape of a drawing that takes light for itself.
struct Part {
    std::string id;
    double strength;  ///< 0: it is seen as it was drawn.
};

/// Finds the parts of an element, from back to front, and gives each an id of its own. Each shape with an outline is a
/// part, whatever has none is paint on the part beneath. The attribute data-light on an element changes that: 0 leaves
/// it as it is drawn, and more than that makes it one part as a whole.
std::vector<Part> MarkParts(Element& element, const std::string& prefix);

/// Lets light fall on a part of a drawing of that size. Nothing happens to parts smaller than `smallest` pixels.
void LightPart(const Drawing& drawing, const Part& part, int w, int h, double strength, int smallest, Light& light);

/// Draws an SVG and lays light on its parts.
Pixels DrawLit(const std::string& svg, int w, int h, double strength);

}  // namespace art
