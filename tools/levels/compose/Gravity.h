#pragma once
#include "game/levelfile/LevelMetaData.h"

namespace compose {

/// Where new cubes come to, as a level file has the board. The kinds of pieces have to be registered.
class Gravity {
public:
    explicit Gravity(const game::LevelMetaData& level);

    /// Something that never leaves stands above it.
    bool IsSealed(int x, int y) const { return At(x, y) == Above::Sealed; }
    /// Cells above which nothing stands, at the beginning.
    int CountRefilled() const;

private:
    enum class Above { Hole, Free, Closed, Sealed };
    Above At(int x, int y) const { return cells[std::size_t(x * height + y)]; }

    int height;
    std::vector<Above> cells;  // column by column
};

}  // namespace compose
