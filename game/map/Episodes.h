#pragma once
#include <string>

namespace game {

/// The levels of an episode.
struct LevelRange {
    int First = 0, Last = 0;
};

/// The levels are grouped into episodes, each with a land of its own.
struct Episodes {
    static constexpr int Count = 41;

    /// 1 to `Count`. Levels after the last episode belong to it.
    static int OfLevel(int level);
    static LevelRange Levels(int episode);
    /// In the player's language.
    static std::string Title(int episode);
    /// The lands that are drawn; the episodes take turns. Episode 0, the champions league, has the last one.
    static constexpr int Lands = 3;
    /// From 0.
    static int Land(int episode) { return (episode + Lands - 1) % Lands; }
    /// The land, and the same land behind a board.
    static std::string Picture(int episode);
    static std::string BoardBackground(int episode);
};

}  // namespace game
