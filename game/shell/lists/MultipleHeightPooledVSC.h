#pragma once
#include <algorithm>

#include "game/shell/lists/PooledRows.h"

namespace game {

/// Base of records that say how their row looks.
class VariableHeightEntry {
public:
    /// Which of the list's templates.
    int GetType() const { return type; }
    float GetHeight() const { return height; }
    void SetContent(int newType, float newHeight)
    {
        type = newType;
        height = newHeight;
    }

private:
    int type = 0;
    float height = 0;
};

/// A list of any length whose rows differ in height and template.
template <class T, class U = VerticalScrollEntry<T>>
class MultipleHeightPooledVSC : public PooledRows<T, U> {
public:
    /// A template may be null when no record uses it; one without a pool size gets no pool. `onIndexChange` is told the
    /// first row of the window whenever the window is laid out.
    MultipleHeightPooledVSC(VerticalScrollController& list, std::vector<const Template*> entries,
                            const std::vector<int>& poolSizes, float scale, std::function<void(int)> onIndexChange = {})
        : PooledRows<T, U>(list, scale), references(std::move(entries))
    {
        this->onIndexChange = std::move(onIndexChange);
        for (std::size_t i = 0; i < references.size() && i < poolSizes.size(); ++i)
            if (references[i]) ObjectPool::CreatePool(*references[i], poolSizes[i]);
    }

    /// `indexChangeOffset`: a row leaves the window when it is that far above the upper edge.
    void SetScrollParameters(int visibleCount, float /*scrollOffsetY*/, float offset)
    {
        this->visibleCount = visibleCount;
        indexChangeOffset = offset;
    }
    void UpdateDataProvider(std::vector<T> data)
    {
        this->ClearAll();
        this->dataProvider = std::move(data);
        positions.clear();
        float end = 0;
        for (const VariableHeightEntry& record : this->dataProvider) {
            float start = end;
            end += record.GetHeight();
            positions.push_back({(start + end) / 2, end});
        }
        LayOut(FirstInSight());
    }
    /// The row at a distance from the upper end; the first or last one beyond the ends.
    int GetScrollIndex(float position) const
    {
        auto found = std::partition_point(positions.begin(), positions.end(),
                                          [&](const PositionIndex& row) { return row.BoundsMax <= position; });
        return found == positions.end() ? std::max(0, int(positions.size()) - 1) : int(found - positions.begin());
    }
    void DestroyPool()
    {
        this->ClearAll();
        for (const Template* entry : references)
            if (entry) ObjectPool::DestroyAll(*entry);
    }

private:
    struct PositionIndex {
        /// From the list's upper end to the middle and to the lower edge of the row.
        float YPos, BoundsMax;
    };

    int FirstInSight() const { return GetScrollIndex(this->scrollController->GetScrollPosition(indexChangeOffset)); }
    void LayOut(int first)
    {
        this->currentIndex = first;
        this->UpdateIndex();
        if (this->onIndexChange) this->onIndexChange(first);
    }
    void OnScroll() override
    {
        int first = FirstInSight();
        if (first != this->currentIndex) LayOut(first);
    }
    const Template& TemplateOf(int index) const override
    {
        return *references.at(std::size_t(this->dataProvider[std::size_t(index)].GetType()));
    }
    float DepthOf(int index) const override { return positions[std::size_t(index)].YPos; }

    std::vector<const Template*> references;
    std::vector<PositionIndex> positions;
    float indexChangeOffset = 0;
};

}  // namespace game
