#pragma once
#include <functional>
#include <optional>

namespace game {

/// What the map asks of the backend, the live events, the chests and the social features. They set the functions once,
/// before the game starts; until then the map shows what a player sees who is offline and in no event.
struct MapLinks {
    /// The map is being entered: what the backend has to hear and to tell at the start of the game.
    static inline std::function<void()> SendGameStartCommands = [] {};
    /// A login that an older map began counts as ended.
    static inline std::function<void()> ForgetLogin = [] {};
    /// The map stands still: teams and chat may connect.
    static inline std::function<void()> StartSocial = [] {};
    /// Goes on with the tour of the social features, when that is what the map shows.
    static inline std::function<void(int step)> ContinueSocialTutorial = [](int) {};

    /// Stars of the last level that have not flown into their chest yet.
    static inline std::function<int()> StarCollectCount = [] { return 0; };

    // Champions league. Whether the player is in it, `LevelLinks` knows.
    static inline std::function<int()> LeagueSecondsLeft = [] { return 0; };
    static inline std::function<int()> NextStage = [] { return 1; };
    static inline std::function<bool()> ShowsRankAfterLeague = [] { return false; };

    // The icons around the level button.
    static inline std::function<void()> PrepareEventIcons = [] {};
    static inline std::function<void(bool shown, bool withTimer)> ShowLeagueRank = [](bool, bool) {};
    static inline std::function<void(int rank)> UpdateLeagueRank = [](int) {};
    static inline std::function<void(bool shown)> ShowLevelChest = [](bool) {};

    /// Crowns won in a row, 0 to 3, now and before the last level.
    struct Crowns {
        int Stage = 0, PreviousStage = 0;
    };
    /// Nothing while no crown rush runs.
    static inline std::function<std::optional<Crowns>()> CrownRush = [] { return std::optional<Crowns>(); };
};

/// The dialog that celebrates a new episode. It shows the episode's picture on the map itself.
struct IEpisodeUnlockedDialog {
    virtual ~IEpisodeUnlockedDialog() = default;
    /// `onComplete` runs when it has closed.
    virtual void PrepareDialog(std::function<void()> onComplete) = 0;
};

}  // namespace game
