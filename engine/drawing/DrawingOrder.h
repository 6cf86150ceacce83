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

    /// Whether `a` is drawn later than `b`.
    static bool IsInFront(const Renderer& a, const Renderer& b);

    /// A place among those of the same group: layer, order and depth, then creation.
    struct Key {
        uint64_t place;
        unsigned creation;
        auto operator<=>(const Key&) const = default;
    };

private:
    template <class T>
    static Key KeyOf(const T& thing);
    static std::vector<Key> Path(const Renderer& renderer);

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
