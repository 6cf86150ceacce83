#pragma once
#include <optional>

#include "game/shell/lists/PooledRows.h"

namespace game {

/// A list of any length with rows of one height and template. `ShowRows` fills most; a screen with wishes of its own
/// tells the scroll list the height of all rows together:
///
///     friends.emplace(*ScrollController, FriendEntry::Prefab, 15, 1);
///     friends->SetScrollParameters(15, 1.65f, 1, 3);
///     friends->UpdateDataProvider(std::move(records));
///     ScrollController->SetContentSize(1.65f * friends->Count(), true);
template <class T, class U = VerticalScrollEntry<T>>
class PooledVerticalScrollController : public PooledRows<T, U> {
public:
    /// Told the height of the content after every frame in which the list ran.
    std::function<void(float)> OnScrollChanged;

    PooledVerticalScrollController(VerticalScrollController& list, const Template& entry, int poolSize, float scale)
        : PooledRows<T, U>(list, scale), reference(entry)
    {
        ObjectPool::CreatePool(entry, poolSize);
    }

    /// `positionOffsetY`: from the list's upper end to the middle of the first row. `scrollOffsetY`: rows are ready
    /// that far above the window.
    void SetScrollParameters(int visibleCount, float height, float positionOffsetY, float offsetY)
    {
        this->visibleCount = visibleCount;
        itemHeight = height;
        positionOffset = positionOffsetY;
        scrollOffset = offsetY;
    }
    /// Told the first row of the window when scrolling has changed it.
    void ListenIndexChange(std::function<void(int)> listener) { this->onIndexChange = std::move(listener); }

    void UpdateDataProvider(std::vector<T> data)
    {
        this->ClearAll();
        this->dataProvider = std::move(data);
        this->currentIndex = FirstInSight();
        this->UpdateIndex();
    }
    void UpdateDataAt(int index, T record)
    {
        if (index < 0 || index >= this->Count()) return;
        this->dataProvider[std::size_t(index)] = std::move(record);
        this->ClearAll();
        this->UpdateIndex();
    }
    /// Destroys the rows, the shown ones as well.
    void DestroyPool()
    {
        this->ClearAll();
        ObjectPool::DestroyAll(reference);
    }

    /// How far the list is scrolled when that row is at the window's upper edge.
    float EntryLocalPosition(int index) const { return DepthOf(index) + GetParent().LocalPosition().y; }
    /// What stands still while the rows move.
    Object& GetParent() const { return this->scrollController->GetObject(); }

private:
    int FirstInSight() const
    {
        return std::max(0, this->scrollController->GetScrollTopIndex(itemHeight, scrollOffset));
    }
    void OnScroll() override
    {
        if (OnScrollChanged) OnScrollChanged(this->scrollController->Content->LocalPosition().y);
        int first = FirstInSight();
        if (first == this->currentIndex) return;
        this->currentIndex = first;
        this->UpdateIndex();
        if (this->onIndexChange) this->onIndexChange(first);
    }
    const Template& TemplateOf(int) const override { return reference; }
    float DepthOf(int index) const override { return itemHeight * float(index) + positionOffset; }

    const Template& reference;
    float itemHeight = 2, positionOffset = 0, scrollOffset = 3;
};

/// Shows these records, from the top, in place of those before. `inSight`: how many rows the window needs at once.
///
///     ShowRows(teams, *ScrollController, TeamEntry::Prefab, 12, TeamEntry::Height, std::move(records));
template <class T, class U>
void ShowRows(std::optional<PooledVerticalScrollController<T, U>>& rows, VerticalScrollController& list,
              const Template& row, int inSight, float height, std::vector<T> records)
{
    if (!rows) {
        rows.emplace(list, row, inSight, 1);
        rows->SetScrollParameters(inSight, height, height / 2, height);
    }
    rows->UpdateDataProvider(std::move(records));
    list.SetContentSize(height * float(rows->Count()), true);
}

}  // namespace game
