#pragma once
#include "tools/playtest/Sketch.h"

namespace playtest {

/// Looks two taps ahead: each tap is tried on a drawing of the board, and judged by the best one that follows. So it
/// gathers a group for what only special items break, and puts a rocket beside a bomb.
class Planner {
public:
    /// For the board as it stands now.
    explicit Planner(game::Level& level) : now(level), isLastMove(level.MovesLeft() <= 1) {}

    /// Null when nothing can be tapped. Who slips takes another good tap than the best.
    game::Cell* BestTap(bool slips) const;
    /// It clears cubes, and nothing else comes of it.
    bool IsInVain(const game::Cell* tapped) const;

private:
    using Worths = std::array<float, Sketch::MostSpots>;

    /// With what each would bring, in cubes that leave the board.
    static std::vector<Sketch::Tap> JudgedTaps(const Sketch& board, bool placesSpecials);
    static float WorthOfHit(const Sketch& board, int i);
    static float WorthOfBlast(const Sketch& board, const Worths& worths, Sketch::Blast blast, int color, int from);
    static float WorthOfGroup(const Sketch& board, const Worths& worths, const std::vector<int>& group);
    /// Of the special item that a group leaves there, before it is fired.
    static float WorthOfMaking(const Sketch& board, const Worths& worths, const Sketch::Tap& tap, int at);

    Sketch now;
    bool isLastMove;
};

}  // namespace playtest
