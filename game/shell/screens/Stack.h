#pragma once
#include <vector>

#include "engine/scene/Object.h"
#include "game/Prelude.h"

namespace game {

/// Keeps parts side by side or one below the other, in the middle of its object. Parts that are switched off take no
/// room.
class Stack : public Component {
public:
    enum class Direction { Right, Down };
    enum class Side { Start, Middle };

    Direction direction = Direction::Down;
    float gap = 0.2f;
    /// Across the direction.
    Side side = Side::Middle;
    /// The first part begins at the object's place instead.
    bool fromStart = false;

    /// A size of zero is that of the part's picture, text or stack.
    void Add(Object& part, Vec2 size = {});
    /// After a part was switched on or off, or has a new size.
    void Arrange();
    /// Of all parts together.
    Vec2 Size() const { return total; }
    /// The parts that are switched on, in their order.
    std::vector<Object*> Shown() const;

    void Created() override { Arrange(); }

private:
    struct Part {
        Ref<Object> object;
        Vec2 size;
    };
    std::vector<Part> parts;
    Vec2 total;
};

}  // namespace game
