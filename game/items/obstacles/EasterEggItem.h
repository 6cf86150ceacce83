#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// The first hit gives it a colour: that of the group beside it, or else one of the level's. Then only groups of that
/// colour break it.
class EasterEggItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType by) const override;
    void InformToBeExplodedByMatch(MatchType by) override;
    void RemoveAllLayers() override;

protected:
    void DecreaseLayerCount() override;

private:
    MatchType DrawColor() const;
};

}  // namespace game
