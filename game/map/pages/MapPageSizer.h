#pragma once
#include "engine/core/Signal.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/cameras/CameraSizer.h"

namespace game {

/// Fits the pages between the panels. They are made for a height of `PageHeight`: where there is less room they are
/// scaled down, where there is more they may use it.
class MapPageSizer : public SceneSingleton<MapPageSizer> {
public:
    static constexpr float PageHeight = 14.35f;
    /// Of tabs and lists, at scale 1.
    static constexpr float ContentWidth = 9;

    Ref<CameraSizer> CurrentCameraSizer;

    /// Of a page, in its own units. 0 until it is known.
    float CurrentWidth = 0;
    /// World units.
    float CenterPanelHeight = 0, BottomPanelHeight = 0, TopPanelHeight = 0;
    /// What there is above `PageHeight`; below 0 there is less.
    float CenterPanelExtend = 0;
    /// Of the pages.
    float Scale = 1;
    /// Of what stands on them: above 1 where a page that was scaled down would leave much of its width empty.
    float ContentScale = 1;
    /// The pages have a new width.
    Signal<float> OnResize;

    /// Of a page from its upper edge to its lower one, in its own units.
    float RoomOfPage() const { return CenterPanelHeight / Scale; }
    void Fit();
    void Place(Object& page) const;

    void Created() override;
};

}  // namespace game
