#pragma once
#include <deque>

#include "game/core/Hold.h"
#include "game/playscreen/animations/FallListener.h"

namespace game {

class Cell;
class Item;

/// Moves an item's picture down through the cells of its fall, faster and faster, and lands it.
class FallAnimation : public Component {
public:
    static constexpr float MaxCrashSpeed = 30;  ///< units a second
    static constexpr float StartSpeed = 6;
    static constexpr float Acceleration = 40;

    explicit FallAnimation(Item& item) : item(&item) {}

    /// Starts a fall, or makes the running one longer.
    void AppendFallTo(Cell& target, FallListener* listener);
    bool IsFalling() const { return state != State::Idle; }
    /// In game time.
    double LandedAt() const { return landedAt; }
    /// Lands it at once, at the cell that it is passing.
    void Cancel();
    /// The item has left the board.
    void Forget();

    /// Called once a frame by the `FallManager`, from the frame after the beginning on.
    void Move();

private:
    enum class State { Idle, NotStarted, StartFalling, Falling };
    void Step(float seconds);
    void Land();

    Item* item;  // on the same object
    std::deque<Vec3> routes;
    Vec3 currentTarget;
    float currentSpeed = StartSpeed;
    bool maxReached = false;
    double landedAt = -1;
    State state = State::Idle;
    Hold counted;
    Ref<FallListener> fallListener;
};

}  // namespace game
