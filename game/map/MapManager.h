#pragma once
#include <string>
#include <utility>

#include "engine/drawing/Camera.h"
#include "game/core/Hold.h"
#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/core/identity/Constants.h"
#include "game/map/Episodes.h"

namespace game {

class ContainerManager;
class FadingAndFloatingText;
class NewMapAnimationController;
class NewMapPage;
class SwipeManager;

/// Runs the map: finds the next level and its episode, shows the land, and hands over to what the map has to tell.
/// Other features reach the map through it.
class MapManager : public SceneSingleton<MapManager> {
public:
    static constexpr int MAP_BACKGROUND_IMAGE_COUNT = Episodes::Count;
    /// Of the whole game.
    static constexpr int TOTAL_LEVEL_COUNT = Constants::TotalLevel;

    /// The player knows already that there are no more levels yet.
    static inline PerStart<bool> DidShowMoreLevelsPopup = false;
    /// Until the first flow of the map since the program started.
    static inline PerStart<bool> IsFirstTime = true;

    /// What it will show when the game has started.
    static void StartReading();

    static int GetMapIdForLevel(int level) { return Episodes::OfLevel(level); }
    static LevelRange GetLevelsForEpisode(int episode) { return Episodes::Levels(episode); }
    /// The picture behind the level's board.
    static std::string GetBackgroundImagePathForLevel(int level);
    static void EnlivenBackground(Object& sky, int level);

    /// The next level to play.
    int CurrentLevelNo = 1;
    /// The land that is shown, or was before the champions league.
    int CurrentEpisodeNo = 1;
    /// The last win opened a new episode; the map still shows the old one.
    bool EpisodeUnlocked = false;

    Ref<Camera> CurrentCamera;
    Ref<NewMapAnimationController> CurrentNewMapAnimationController;
    Ref<ContainerManager> CurrentContainerManager;
    Ref<SwipeManager> CurrentSwipeManager;
    Ref<NewMapPage> NewMapContent;
    Ref<FadingAndFloatingText> ErrorMessage;

    // A message that floats up and fades. A new one takes the place of the last.
    void ShowErrorMessage(const std::string& text);
    void ShowErrorMessageAtPosition(const std::string& text, Vec3 position);
    /// Where the last one was.
    void UpdateErrorMessage(const std::string& text);

    /// The last level has filled the star chest further.
    bool StarsCollected() const { return starsCollected; }
    /// The land is there.
    bool IsMapReady() const;
    /// As long as it is held, the map neither swipes nor clicks. Open dialogs answer.
    struct TapBlock {
        Hold Swipes, Clicks;
    };
    TapBlock BlockTaps();

    /// The champions league has begun or ended.
    void ShouldShowChampionsLeague();

    void OnLevelStopClick(int levelNo);
    void OnSettingsClick();
    void OnMapTouch();
    void OnMapAnimationsCompleted();

    void Created() override;
    void FirstFrame() override;

private:
    static int LandOf(int level);
    bool ShouldDisplayNewEpisodeInstalled();
    Routine CelebrateInstalledEpisode();
    void LoadMapAsset();
    Routine StartMusic();
    /// What is tapped most often opens at once, whenever it is tapped.
    Routine ReadPrelevelPictures();
    /// As soon as the land is there.
    Routine TellWhatHappened();
    Routine ShowLeague();
    Routine TellLater();

    bool starsCollected = false;
};

}  // namespace game
