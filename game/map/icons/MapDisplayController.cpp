/*
 * Instantiates the registered icons and stacks those of the edge columns from the top down.
 * Whenever one is shown or hidden, any earlier swap is undone, the columns are laid out at their
 * own scale, and an icon may then change sides to relieve a crowded left column. Listeners of
 * Arranged hear of it last, when the places are final. Icons beside the level button take no part
 * in this layout.
 */
#include "game/map/icons/MapDisplayController.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Guarded.h"

namespace game {

namespace {

// Map units.
constexpr float LeftColumn = -3.918f, RightColumn = 3.995f, RowStep = 2.452f, HalfIcon = 1.2f;
constexpr Vec2 BesideButton{3.9f, 0.85f};

MapSide OtherThan(MapSide side)
{
    return side == MapSide::Left ? MapSide::Right : MapSide::Left;
}

}  // namespace

void MapDisplayController::AddIcons(Object& besideLevelButton)
{
    for (const MapIcon& icon : MapIcons::All()) {
        auto& display =
            icon.Icon->Instantiate<MapDisplay>(icon.IsBesideLevelButton ? &besideLevelButton : &GetObject());
        display.Side = icon.Side;
        display.HeightOffset = icon.HeightOffset;
        if (icon.IsBesideLevelButton) {
            float x = icon.Side == MapSide::Left ? -BesideButton.x : BesideButton.x;
            display.GetObject().SetLocalPosition({x, BesideButton.y});
            besideButton.push_back(display);
        } else {
            // Given only now, so that icons enabled while they are being made don't each start a
            // new layout; one call at the end does it for all.
            display.Controller = *this;
            MapDisplays.push_back(display);
        }
    }
    OnMapDisplaysChange();
}

void MapDisplayController::PrepareAll()
{
    for (const auto* icons : {&MapDisplays, &besideButton})
        for (const auto& icon : *icons)
            Guarded("map icon", [&] { icon->Prepare(); });
}

bool MapDisplayController::IsBesideButton(MapSide side) const
{
    return std::ranges::any_of(besideButton, [side](const auto& icon) {
        return icon && icon->Side == side && icon->GetObject().IsActiveSelf();
    });
}

void MapDisplayController::PlayStarCollectAnimations(int stars)
{
    for (const auto* icons : {&MapDisplays, &besideButton})
        for (const auto& icon : *icons)
            if (icon->GetObject().IsActive()) Guarded("map icon", [&] { icon->PlayStarCollectAnimation(stars); });
}

void MapDisplayController::OnMapDisplaysChange()
{
    // Must come first: the counts and the choice of a swap have to start from the icons' own
    // sides, or a moved icon would stay where it is.
    ResetSwappedMapDisplay();
    UpdateMapDisplays();
    SwapMapIconIfNeeded();
    Arranged();
}

void MapDisplayController::ResetSwappedMapDisplay()
{
    if (swapped) swapped->Side = OtherThan(swapped->Side);
    swapped = nullptr;
}

void MapDisplayController::UpdateMapDisplays()
{
    struct {
        float x, scale = 1, depth = 0;
    } columns[] = {{LeftColumn, ScaleOf(MapSide::Left)}, {RightColumn, ScaleOf(MapSide::Right)}};
    for (const auto& icon : MapDisplays) {
        if (!icon) continue;
        auto& column = columns[int(icon->Side)];
        bool isShown = icon->GetObject().IsActiveSelf();
        if (isShown) column.depth += icon->HeightOffset;
        // Shrinking happens around the icon's middle, so it moves outwards to keep its outer edge
        // in place. At scale 0.5 the left column goes from -3.918 to -4.518, and the edge stays at
        // -5.118.
        float outwards = std::copysign((1 - column.scale) * HalfIcon, column.x);
        // Hidden icons are placed too but take up no room, so the next one shown gets the same
        // spot.
        icon->GetObject().SetLocalPosition({column.x + outwards, -column.depth * column.scale});
        icon->GetObject().SetLocalScale(column.scale);
        if (isShown) column.depth += RowStep;
    }
}

float MapDisplayController::WholeDepthOf(MapSide side) const
{
    // The first icon adds a full row, though only its lower half counts. Three icons without
    // offsets give 1.2 - 2.452 + 3 * 2.452 = 6.104. An empty column gives -1.252.
    float depth = HalfIcon - RowStep;
    for (const auto& icon : MapDisplays)
        if (icon && icon->Side == side && icon->GetObject().IsActiveSelf()) depth += icon->HeightOffset + RowStep;
    return depth;
}

float MapDisplayController::ScaleOf(MapSide side) const
{
    const float depth = WholeDepthOf(side);
    // With a room of 5, a depth of 6.104 gives a scale of about 0.82. A column that fits is never
    // enlarged.
    return depth > Room ? Room / depth : 1;
}

int MapDisplayController::CountShown(MapSide side) const
{
    return int(std::ranges::count_if(MapDisplays, [side](const auto& icon) {
        return icon && icon->Side == side && icon->GetObject().IsActiveSelf();
    }));
}

void MapDisplayController::SwapMapIconIfNeeded()
{
    constexpr int Crowded = 3, NearlyEmpty = 1;
    // Three shown at the left and one at the right lead to a swap; two at the right already
    // prevent it.
    if (CountShown(MapSide::Left) < Crowded || CountShown(MapSide::Right) > NearlyEmpty) return;
    auto icon = std::ranges::find_if(MapDisplays, [](const auto& icon) { return icon && icon->CanBeSwapped(); });
    if (icon == MapDisplays.end()) return;
    // Remembered so that the next change can put it back.
    swapped = *icon;
    swapped->Side = OtherThan(swapped->Side);
    // Both columns may have a new length and therefore a new scale, so all places are worked out
    // again.
    UpdateMapDisplays();
}

}  // namespace game
