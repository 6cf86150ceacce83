#pragma once
#include <vector>

#include "game/map/icons/MapDisplay.h"

namespace game {

/// Keeps the icons that are shown in two columns along the edges of the map, from the top.
class MapDisplayController : public Component {
public:
    /// In the order of the columns.
    std::vector<Ref<MapDisplay>> MapDisplays;
    /// Map units from the middle of the first icon down to what stands beside the level button. A column that is longer
    /// has smaller icons.
    float Room = 100;

    /// Makes all registered icons: those at the edges on this object, the others beside the level button.
    void AddIcons(Object& besideLevelButton);
    /// One was shown, hidden or has a new size.
    void OnMapDisplaysChange();
    /// The columns may be longer or shorter.
    Signal<> Arranged;
    /// From the middle of the first icon to the lower edge of the last, in map units.
    float DepthOf(MapSide side) const { return WholeDepthOf(side) * ScaleOf(side); }
    /// Every icon brings itself up to date.
    void PrepareAll();
    /// An icon is shown beside the level button at that side.
    bool IsBesideButton(MapSide side) const;
    void PlayStarCollectAnimations(int stars);
    /// The icon of that class; null if there is none.
    template <class T>
    T* Find() const
    {
        for (const auto* icons : {&MapDisplays, &besideButton})
            for (const auto& icon : *icons)
                if (T* found = dynamic_cast<T*>(icon.Get())) return found;
        return nullptr;
    }

private:
    void ResetSwappedMapDisplay();
    void UpdateMapDisplays();
    void SwapMapIconIfNeeded();
    float ScaleOf(MapSide side) const;
    /// At full size.
    float WholeDepthOf(MapSide side) const;
    int CountShown(MapSide side) const;

    std::vector<Ref<MapDisplay>> besideButton;
    /// Stands at the other side for now.
    Ref<MapDisplay> swapped;
};

}  // namespace game
