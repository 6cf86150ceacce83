#pragma once
#include "engine/drawing/Renderer.h"
#include "game/shell/lists/PooledVerticalScrollController.h"

namespace game {

/// Keeps a copy of the player's own row at the lower edge of a ranking for as long as the real one is further down.
/// Handed to the list as `OnScrollChanged = [&](float y) { helper.Check(y); }`.
template <class T, class U = VerticalScrollEntry<T>>
class VerticalScrollMyEntryHelper {
public:
    /// `mask` is shown together with the copy. `height`: where it stands, in world units.
    VerticalScrollMyEntryHelper(PooledVerticalScrollController<T, U>& list, Object* mask, const Template& entry,
                                float height, float offset, int index)
        : list(list), myEntryMask(mask), entryTemplate(entry), height(height), offset(offset), index(index)
    {
    }

    void CreateMyEntry()
    {
        U& entry = entryTemplate.template Instantiate<U>(nullptr, {0, height});
        myEntryObject = entry.GetObject();
        myEntryObject->SetParent(&list.GetParent());
        Vec3 place = myEntryObject->LocalPosition();
        myEntryObject->SetLocalPosition(place + Vec3{0, 1.24f});
        myEntryObject->SetLocalScale(list.Scale());
        entry.SetContent(list.GetData(index));
        auto& group = myEntryObject->template GetOrAdd<SortingGroup>();
        group.layer = Layer::Dialogs;
        group.order = 120;
        ActivateMyEntry(false);
        UpdateTargetPosition(list.EntryLocalPosition(index) - offset);
    }
    void ActivateMyEntry(bool show)
    {
        shouldShowMyEntry = show;
        if (myEntryObject) myEntryObject->SetActive(show);
        if (myEntryMask) myEntryMask->SetActive(show);
    }
    void UpdatePosition(Vec3 localPosition) { myEntryObject->SetLocalPosition(localPosition); }
    /// The list's position from which on the real row is in sight.
    void UpdateTargetPosition(float position) { target = position; }
    void Check(float scrollPosition)
    {
        bool show = scrollPosition < target;
        if (show != shouldShowMyEntry) ActivateMyEntry(show);
    }

private:
    PooledVerticalScrollController<T, U>& list;
    Ref<Object> myEntryMask, myEntryObject;
    const Template& entryTemplate;
    float height, offset, target = 0;
    int index;
    bool shouldShowMyEntry = false;
};

}  // namespace game
