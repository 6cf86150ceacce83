#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "game/board/level/Level.h"
#include "game/board/level/LevelScreen.h"
#include "game/board/level/win/LastLevel.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/GameLinks.h"

namespace game {

class FPSMeter;
class HintManager;
class LevelSetup;
class MorvexTopPanel;
class SpecialItem;

/// Owns the level scene from loading to retry. Loading, building the board, making items and setting the scene up each
/// have a class of their own; this one holds what the rest of the game asks for.
class LevelBuilder : public SceneSingleton<LevelBuilder> {
public:
    LevelBuilder();
    ~LevelBuilder() override;

    // The level to play, and the last one played.
    static inline int& CurrentLevelNo = GameLinks::CurrentLevelNo;
    static inline std::string& LevelStartType = GameLinks::LevelStartType;  ///< "Map", "Automatic" or "TryAgain"
    static inline std::string& CurrentLevelPath = GameLinks::CurrentLevelPath;
    static inline PerStart<game::LastLevel> LastLevel;
    /// Null while none is played.
    static Level* ActiveLevel();
    static inline bool& BackgroundAssetsLoaded =
        GameLinks::BackgroundAssetsLoaded;  ///< the running scene switch waits for it
    static inline PerStart<bool> IsLevelDataLoaded = false;
    static inline PerStart<bool> UserPlayedALevel = false;
    static inline PerStart<bool> DidUseLife = false;
    static inline PerStart<int64_t> GameplayUserId = 0;
    static void Reset();

    static constexpr const char* LevelStart_Map = "Map";
    static constexpr const char* LevelStart_TryAgain = "TryAgain";
    static constexpr const char* LevelStart_Auto = "Automatic";

    std::unique_ptr<Level> CurrentLevel;
    /// The board of a new attempt stands: whoever shows it begins to listen to its signals.
    engine::Signal<Level&> LevelBuilt;
    Ref<MorvexTopPanel> CurrentTopPanel;
    Ref<Object> CellContainer, ItemContainer;  ///< made anew for every attempt
    std::vector<Ref<Object>> ShakePanels;      ///< what moves when the screen shakes, the board last
    /// Behind the panel above the board, however tall the screen is. New items appear at its height, or just above a
    /// board that ends far below it.
    Ref<Object> FallReference;
    Ref<SpriteRenderer> NewMapBackgroundImage;
    Ref<FPSMeter> FrameMeter;

    /// One that shows nothing until another is set.
    LevelScreen& Screen();
    void SetScreen(LevelScreen& shown) { screen = shown; }

    /// Plays the level again in the same scene.
    void RetryLevel();

    /// Plays `LevelLoader::Given` in the same scene, for those who play many levels in a row.
    void PlayGivenLevel() { StartRoutine(StartUp()); }

    void Created() override;
    void FirstFrame() override;
    void Destroyed() override;

private:
    friend class LevelSetup;
    Routine StartUp();
    /// False when it could not: the player leaves for the map.
    bool Begin();
    Routine WaitForActiveAnimations();
    /// `reason`: a text that the map shows; none when it has its own.
    void LeaveForMap(const std::string& reason = "");

    LevelMetaData levelData;
    bool isTrial = false;
    std::unique_ptr<LevelSetup> setup;
    Run retry;  // waits for the old board to settle
    Ref<LevelScreen> screen;
};

}  // namespace game
