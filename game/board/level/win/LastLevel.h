#pragma once

namespace game {

/// How the last level played ended, for the map.
struct LastLevel {
    bool MovedToNextLevel = false;
    bool IsClLevel = false;  ///< champions league
    int StarCount = 0;

    void Won(int stars)
    {
        MovedToNextLevel = true;
        StarCount = stars;
    }
    void Lost()
    {
        MovedToNextLevel = false;
        StarCount = 0;
    }
    void Reset() { Lost(); }
};

}  // namespace game
