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

    // Names of pictures. Episode 0 is the champions league.
    static std::string Picture(int episode);
    /// What moves there: pictures with this name and a number, and a list of them among the game's art.
    static std::string Movers(int episode);
    /// The same land out of focus.
    static std::string BoardBackground(int episode);
    /// For the list of episodes; ten share a page. The league has none.
    static std::string Thumbnail(int episode, bool isLocked);
};

}  // namespace game
