#pragma once
#include "game/playscreen/collect/CollectAnimation.h"

namespace game {

/// Beats its wings all the way to its goal.
class WingedFlight : public CollectAnimation {
public:
    Ref<SpriteRenderer> LeftWing, RightWing;

    void Update() override;
};

/// The picture of the wing points to the right from its pivot, the shoulder; the left one mirrors it.
Template WingedFlightTemplate(std::string name, std::string_view wing, Vec3 rightShoulder);

}  // namespace game
