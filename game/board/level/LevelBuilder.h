#pragma once
#include <memory>
#include <set>
#include <string>
#include <vector>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/input/Collider.h"
#include "game/board/level/LastLevel.h"
#include "game/board/level/Level.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/GameLinks.h"

namespace game {

class FPSMeter;
class HintManager;
class LevelSetup;
class MorvexTopPanel;
class SpecialItem;
class WinCharsAnimation;
class WinLogoAnimation;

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
    static inline game::LastLevel LastLevel;
    /// Null while none is played.
    static Level* ActiveLevel();
    static inline bool& BackgroundAssetsLoaded =
        GameLinks::BackgroundAssetsLoaded;  ///< the running scene switch waits for it
    static inline bool IsLevelDataLoaded = false;
    static inline bool UserPlayedALevel = false;
    static inline bool DidUseLife = false;
    static inline int64_t GameplayUserId = 0;
    static void Reset();

    static constexpr const char* LevelStart_Map = "Map";
    static constexpr const char* LevelStart_TryAgain = "TryAgain";
    static constexpr const char* LevelStart_Auto = "Automatic";

    std::unique_ptr<Level> CurrentLevel;
    Ref<MorvexTopPanel> CurrentTopPanel;
    Ref<Object> CellContainer, ItemContainer;  ///< made anew for every attempt
    std::vector<Ref<Object>> ShakePanels;      ///< what moves when the screen shakes, the board last
    Ref<SpriteRenderer> NewMapBackgroundImage;
    Ref<TextRenderer> TapToSkipText;
    Ref<Collider> TapToSkipCollider;
    Ref<WinLogoAnimation> WinLogo;
    Ref<WinCharsAnimation> WinChars;
    Ref<FPSMeter> FrameMeter;

    /// Plays the level again in the same scene.
    void RetryLevel();

    // Skipping the win's finale.
    bool IsTapToSkipEnabled() const { return CurrentLevelNo > 2; }
    void OfferTapToSkip(float delay);
    /// The celebration begins: it can be skipped as well, but nothing says so any more.
    void FadeTapToSkipText();
    void FinishTapToSkip();
    void TapToSkip();

    /// Plays `LevelLoader::Given` in the same scene, for those who play many levels in a row.
    void PlayGivenLevel() { StartRoutine(StartUp()); }
    /// Plays the next song, once for each attempt.
    void PlayMusic();
    /// Places the specials that an accepted offer of extra moves brought.
    void PopulateEgoItems();

    void Created() override;
    void FirstFrame() override;
    void Destroyed() override;

private:
    friend class LevelSetup;
    Routine StartUp();
    Routine WaitForActiveAnimations();
    Routine PlayIntroMusic();
    void HideTapToSkipText();
    void LeaveForMap();

    LevelMetaData levelData;
    bool isTrial = false;  // not the game's own level of that number: it teaches nothing
    std::unique_ptr<LevelSetup> setup;
    Run retry;                                   // waits for the old board to settle
    bool musicStarted = false, skipped = false;  // of this attempt
};

}  // namespace game
