#pragma once
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "game/shell/lists/VerticalScrollController.h"
#include "game/shell/lists/VerticalScrollEntry.h"
#include "game/shell/pools/ObjectPool.h"

namespace game {

/// Shows the records that are in sight of a list as pooled rows: what both pooled lists have in common. However many
/// records there are, only the rows that enter or leave the window are touched.
template <class T, class U>
class PooledRows {
public:
    PooledRows(const PooledRows&) = delete;
    PooledRows& operator=(const PooledRows&) = delete;
    virtual ~PooledRows() = default;

    /// May be changed in place; shown rows follow at `UpdateAllEntries`.
    T& GetData(int index) { return dataProvider.at(std::size_t(index)); }
    int Count() const { return int(dataProvider.size()); }
    float Scale() const { return scale; }

    /// Fills the shown rows again.
    void UpdateAllEntries()
    {
        for (auto& [index, row] : content)
            if (row) row->SetContent(dataProvider[std::size_t(index)]);
    }
    /// Gives all rows back.
    void ClearAll()
    {
        for (auto& [index, row] : std::exchange(content, {}))
            if (row) ObjectPool::Recycle(row.Get());
    }

protected:
    PooledRows(VerticalScrollController& list, float scale) : scrollController(list), scale(scale)
    {
        list.OnScroll = [this, alive = std::weak_ptr<int>(alive)] {
            if (!alive.expired()) OnScroll();
        };
    }

    virtual void OnScroll() = 0;
    virtual const Template& TemplateOf(int index) const = 0;
    /// Of the row's middle, below the content's place.
    virtual float DepthOf(int index) const = 0;

    void UpdateIndex()
    {
        int end = std::min(currentIndex + visibleCount, Count());
        for (auto at = content.begin(); at != content.end();) {
            if (at->first >= currentIndex && at->first < end) {
                ++at;
                continue;
            }
            if (at->second) ObjectPool::Recycle(at->second.Get());
            at = content.erase(at);
        }
        for (int index = currentIndex; index < end; ++index) {
            Ref<U>& row = content[index];
            if (row) continue;
            row = ObjectPool::Spawn<U>(TemplateOf(index));
            Object& object = row->GetObject();
            object.SetParent(scrollController->Content.Get(), false);
            object.SetLocalScale(scale);
            object.SetLocalPosition({0, -DepthOf(index)});
            row->SetContent(dataProvider[std::size_t(index)]);
        }
    }

    Ref<VerticalScrollController> scrollController;
    std::vector<T> dataProvider;
    int currentIndex = 0, visibleCount = 10;
    std::function<void(int)> onIndexChange;

private:
    std::map<int, Ref<U>> content;
    float scale;
    std::shared_ptr<int> alive = std::make_shared<int>();
};

}  // namespace game
