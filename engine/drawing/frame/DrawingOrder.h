#pragma once
#include <cstdint>
#include <vector>

#include "engine/drawing/Renderer.h"

namespace engine {

/// Who is drawn before whom.
class DrawingOrder {
public:
    struct Entry {
        Renderer* renderer;
        /// Of the outermost group around it, or its own: cameras choose by it.
        Layer layer;
    };
    /// All running renderers, from back to front. Valid until the next call.
    static const std::vector<Entry>& Current();

    /// A place among those of the same group: layer, order and depth, then creation.
    struct Key {
        uint64_t place;
        unsigned creation;
        auto operator<=>(const Key&) const = default;
    };
    /// Where something stands on the screen: its place in the outermost group around it, and so on down to its own.
    /// Compared like words, the later one is in front.
    using Path = std::vector<Key>;
    /// Of the nearest renderer on the object or above it, running or not, or else of the groups around it.
    static Path PathOf(const Object& object);

private:
    template <class T>
    static Key KeyOf(const T& thing);

    struct Item {
        Key key;
        Renderer* renderer;
        SortingGroup* group;
    };
    static int ListOf(SortingGroup* group);
    static void Append(std::vector<Item>& items, const Layer* outerLayer);

    static std::vector<std::vector<Item>> lists;  // the first is outside of all groups
    static int listCount;
    static std::vector<SortingGroup*> filled;
    static std::vector<Entry> order;
};

}  // namespace engine
