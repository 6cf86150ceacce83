/*
 * Sorts renderers from back to front, with each sorting group moving as one. Current puts every
 * renderer into the list of its nearest group and every group into the list around it, then Append
 * sorts these lists and unfolds them into one order. The lists are kept between calls to save
 * allocations; a group's `members` is its list's index during a call and -1 afterwards. PathOf
 * makes the same keys for a single object.
 */
#include "engine/drawing/frame/DrawingOrder.h"

#include <algorithm>
#include <bit>

#include "engine/scene/Object.h"

namespace engine {

std::vector<std::vector<DrawingOrder::Item>> DrawingOrder::lists;
int DrawingOrder::listCount = 0;
std::vector<SortingGroup*> DrawingOrder::filled;
std::vector<DrawingOrder::Entry> DrawingOrder::order;

namespace {

/// Whole numbers that compare as the depths do, the nearest (lowest) last.
uint32_t FromFarToNear(float depth)
{
    uint32_t bits = std::bit_cast<uint32_t>(depth + 0.f);  // -0 becomes 0
    // Bits of positive floats grow with the value, so they are flipped into the lower half; those
    // of negative ones already grow towards the nearest. Depth 2 gives 0x3FFFFFFF, 1 gives
    // 0x407FFFFF and -1 gives 0xBF800000.
    return bits & 0x80000000u ? bits : ~(bits | 0x80000000u);
}

}  // namespace

template <class T>
DrawingOrder::Key DrawingOrder::KeyOf(const T& thing)
{
    constexpr int Half = 1 << 23;
    // Moves the order into 24 bits without a sign, so that 0 becomes 0x800000 and can't spill into
    // the layer above it.
    uint64_t order = uint64_t(std::clamp(thing.order, -Half, Half - 1) + Half);
    return {uint64_t(thing.layer) << 56 | order << 32 | FromFarToNear(thing.GetObject().ToWorld().z), thing.creation};
}

int DrawingOrder::ListOf(SortingGroup* group)
{
    if (!group) return 0;
    if (group->members >= 0) return group->members;
    SortingGroup* outer = group->Outer();
    // Makes the lists of all outer groups first. Lists are named by index, as adding one may move
    // them.
    int around = ListOf(outer);
    group->members = listCount++;
    if (int(lists.size()) < listCount) lists.emplace_back();
    lists[group->members].clear();
    lists[around].push_back({KeyOf(*group), nullptr, group});
    filled.push_back(group);
    return group->members;
}

void DrawingOrder::Append(std::vector<Item>& items, const Layer* outerLayer)
{
    auto before = [](const Item& a, const Item& b) { return a.key < b.key; };
    // Usually sorted already, thanks to the places given at the end of Current.
    if (!std::is_sorted(items.begin(), items.end(), before)) std::sort(items.begin(), items.end(), before);
    for (const Item& item : items) {
        // The first group met on the way down sets the layer for all within it.
        if (item.renderer)
            order.push_back({item.renderer, outerLayer ? *outerLayer : item.renderer->layer});
        else
            Append(lists[item.group->members], outerLayer ? outerLayer : &item.group->layer);
    }
}

const std::vector<DrawingOrder::Entry>& DrawingOrder::Current()
{
    auto& renderers = Roster<Renderer>::All();
    if (lists.empty()) lists.emplace_back();
    lists[0].clear();
    listCount = 1;
    order.clear();
    for (Renderer* renderer : renderers) {
        int list = ListOf(SortingGroup::Of(renderer->GetObject()));
        lists[list].push_back({KeyOf(*renderer), renderer, nullptr});
    }
    Append(lists[0], nullptr);
    // Only after Append, which still finds the lists by these numbers.
    for (SortingGroup* group : filled)
        group->members = -1;
    filled.clear();

    // Little changes from frame to frame: next time nearly everything is met in its order.
    for (size_t i = 0; i < order.size(); ++i)
        if (renderers[i] != order[i].renderer) Roster<Renderer>::SetPlace(*order[i].renderer, int(i));
    return order;
}

DrawingOrder::Path DrawingOrder::PathOf(const Object& object)
{
    Path path;
    const Renderer* renderer = object.GetInParents<Renderer>();
    if (renderer) path.push_back(KeyOf(*renderer));
    // Starts from the renderer's object, so these are the groups it is sorted in. They are met
    // from the inside out, hence the reversal.
    for (SortingGroup* group = SortingGroup::Of(renderer ? renderer->GetObject() : object); group;
         group = group->Outer())
        path.push_back(KeyOf(*group));
    std::reverse(path.begin(), path.end());
    return path;
}

}  // namespace engine
