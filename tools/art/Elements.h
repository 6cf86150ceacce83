#pragma once

#include <string>
#include <utility>
#include <vector>

namespace art {

/// An element of an SVG with what it contains. Text between the elements isn't kept: pictures have none.
struct Element {
    std::string name;
    std::vector<std::pair<std::string, std::string>> attributes;
    std::vector<Element> children;

    /// "" without it.
    const std::string& Get(const std::string& attribute) const;
    void Set(const std::string& attribute, const std::string& value);
    void Remove(const std::string& attribute);
};

/// Reads an SVG that librsvg has accepted. Throws std::runtime_error.
Element ReadElements(const std::string& svg);
std::string WriteElements(const Element& root);

/// Puts what each `use` element refers to in its place, so that every shape that is seen has an element of its own.
void ExpandUses(Element& root);

/// Whether it only holds what others refer to, and is never drawn itself.
bool IsDefinition(const Element& element);

}  // namespace art
