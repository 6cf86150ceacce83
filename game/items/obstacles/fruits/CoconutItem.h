#pragma once
#include "game/items/mechanics/LayeredItem.h"

namespace game {

/// Only a blast cracks it; then any group beside it will do. Two blasts of one frame are two hits.
class CoconutItem : public LayeredItem {
public:
    bool CanExplodeDueToExplodeInNeigbour(MatchType color) const override;
    void InformToBeExplodedBySpecialItem(SpecialItem* by, Direction comingFrom) override;
    bool TryExplode(bool forceSameFrame) override;

protected:
    void DecreaseLayerCount() override;

private:
    void Crack();

    float crackDelay = 0;  // until the blast is seen to reach it
    bool hitFromAbove = false;
};

}  // namespace game
