#pragma once
#include <functional>
#include <string>

#include "game/core/PerStart.h"
#include "game/core/stores/Stored.h"

namespace game {

/// What the shell shares with the level and the map, which stand above it. They set the functions once, before the game
/// starts; until then the defaults hold.
struct GameLinks {
    // The level that is played, or played next.
    static inline PerStart<int> CurrentLevelNo = 1;
    static inline PerStart<std::string> LevelStartType;
    /// A file that is played in place of the packaged level; empty for none. Set by the developer's level loader.
    static inline PerStart<std::string> CurrentLevelPath;
    /// How often the player was told that the finale can be skipped.
    static inline Stored<int> TapToSkipCount{"TapToSkipCount"};
    /// Tutorials are shown again to a player who knows them.
    static inline PerStart<bool> ForceShowTutorials = false;
    /// Set by the level once its pictures are there; cleared before every scene switch.
    static inline PerStart<bool> BackgroundAssetsLoaded = false;
    /// Set by the level when it has none to show: the player is brought to the map.
    static inline PerStart<bool> LevelFailedToLoad = false;

    /// The map stands and can be shown.
    static inline Slot<bool()> IsMapReady = [] { return true; };
    /// What the map will show at first is read from now on.
    static inline Slot<void()> StartReadingMap = [] {};
    /// The map goes on with what it shows after a dialog has closed.
    static inline Slot<void()> StartMapAnimations = [] {};

    static inline Slot<bool()> IsTutorialActive = [] { return false; };
    /// All goals of the level are reached.
    static inline Slot<bool()> AreGoalsCompleted = [] { return false; };
    /// The level has no moves left or is won.
    static inline Slot<bool()> IsLevelOver = [] { return false; };
    /// The back key in a level: closes the settings panel, disarms a booster. True when that was all it should do.
    static inline Slot<bool()> GoBackInLevel = [] { return false; };
    /// A dialog is about to close: the place for an advert.
    static inline Slot<void()> BeforeDialogCloses = [] {};
};

}  // namespace game
