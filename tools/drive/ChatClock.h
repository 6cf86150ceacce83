#pragma once
#include "engine/scene/Component.h"

namespace drive {

/// Lets the team chat of the development server live by the game's clock, which runs as fast as the machine can.
class ChatClock : public engine::Component {
public:
    static void Start();
    /// What the others have done until now arrives, if the game is connected.
    static void CatchUp();

    void Update() override;

private:
    double next = 0;
};

}  // namespace drive
