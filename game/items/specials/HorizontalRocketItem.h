#pragma once
#include <array>

#include "game/items/base/SpecialItem.h"
#include "game/items/specials/RocketHead.h"

namespace game {

/// Clears a whole row: splits in two halves that hit cell after cell to both sides and fly off the screen.
class HorizontalRocketItem : public SpecialItem {
public:
    static constexpr float ExplodeTime = SecondsPerCell;
    static constexpr float Offset = RocketHead::Offset;
    /// From the start to the first cells beside the rocket.
    static constexpr float StartDuration = Offset * ExplodeTime;

    /// Fired by itself, it lets the rest of the board fall.
    void AllowBlockFalls() { rejectFallsInside = false; }

    ItemType GetItemType() const override { return ItemType::Rocket; }
    int GetScore() const override { return 250; }
    ItemLook GetLook() const override { return {.Direction = IsVertical() ? "vertical" : "horizontal"}; }
    bool ShouldBlockFalls() const override { return rejectFallsInside; }
    bool ShouldRejectFallInside() const override { return false; }  // blocks its whole line instead
    void AfterPoolInit() override;
    void OnBeforeRemove() override;
    Routine ExplodeCells() override;

    std::array<Ref<RocketHead>, 2> Heads;

protected:
    virtual bool IsVertical() const { return false; }

private:
    void HideHeads();

    bool rejectFallsInside = true;
};

/// The same for a column.
class VerticalRocketItem : public HorizontalRocketItem {
public:
    bool CanCastShadow() const override { return true; }

protected:
    bool IsVertical() const override { return true; }
};

}  // namespace game
