#pragma once
#include "game/map/icons/MapDisplay.h"

namespace game {

/// The icon of the star chest, for the stars that fly into it after a level.
class StarChestIcon : public MapDisplay {
public:
    /// The chest is there for this player.
    virtual bool IsAvailable() const = 0;
    /// Won with the last level and not counted by the icon yet. They count as shown from this call on.
    virtual int TakeStarsToCome() = 0;
    /// With those that are still to come: how many the player has, and how many open it.
    virtual int StarCount() const = 0;
    virtual int StarsToOpen() const = 0;
    /// One star has landed.
    virtual void IncreaseStarCount(bool isLast) = 0;
    /// World place where they land.
    virtual Vec3 StarPlace() const { return GetObject().Position(); }
};

}  // namespace game
