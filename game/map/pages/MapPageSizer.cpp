/*
 * Works out from the view and its panels how large the pages and their contents are, once at the
 * start and again whenever the view changes.
 */
#include "game/map/pages/MapPageSizer.h"

#include <algorithm>

#include "game/shell/cameras/CameraHelper.h"

namespace game {

void MapPageSizer::Created()
{
    Fit();
    CameraHelper::ViewChanged.Listen(*this, &MapPageSizer::Fit);
}

void MapPageSizer::Fit()
{
    constexpr float UsedWidth = 0.8f, LargestContent = 1.3f;
    if (!CurrentCameraSizer) return;
    float panelScale = CameraHelper::Width / CurrentCameraSizer->DesiredWidth;
    TopPanelHeight = CurrentCameraSizer->HeightOfTopPanel * panelScale;
    BottomPanelHeight = CurrentCameraSizer->HeightOfBottomPanel * panelScale;
    CenterPanelHeight = CameraHelper::Height - TopPanelHeight - BottomPanelHeight;
    CenterPanelExtend = CenterPanelHeight - PageHeight;
    Scale = std::min(1.f, CenterPanelHeight / PageHeight);
    CurrentWidth = CameraHelper::Width / Scale;
    // With 8.61 units between the panels Scale is 0.6. A view 9 wide is then 15 page units, and
    // 0.8 of that over 9 gives 1.33, held at 1.3.
    ContentScale = std::clamp(CurrentWidth * UsedWidth / ContentWidth, 1.f, LargestContent);
    // Comes last, since listeners read the fields set above.
    OnResize(CurrentWidth);
}

void MapPageSizer::Place(Object& page) const
{
    page.SetLocalScale(Scale);
    page.SetLocalPosition({0, CameraHelper::Height / 2 - TopPanelHeight});
}

}  // namespace game
