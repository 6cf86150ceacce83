#pragma once
#include <string>
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/input/TextInput.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"
#include "game/core/player/InventoryItemType.h"
#include "game/shell/levelloader/OnlineLevels.h"

namespace game {

/// The developers' screen: plays any level, downloads test levels and changes what the player owns. The game itself
/// leaves it at once for the map.
class LevelLoaderController : public Component {
public:
    // The level that is played comes from here. The map forgets it by `EndLevelTest`.
    static inline PerStart<bool> IsOnlineLevel = false, IsOfflineLevel = false;
    /// Shows the marketing picture behind the board.
    static inline PerStart<bool> IsMarketingLevel = false;
    static bool IsLevelTest() { return IsOnlineLevel || IsOfflineLevel || IsMarketingLevel; }
    /// Dialogs show this number for the level's own when it is 0 or more.
    static inline PerStart<int> FakeLevelNo = -1;
    static void EndLevelTest()
    {
        IsOnlineLevel = IsOfflineLevel = IsMarketingLevel = false;
        FakeLevelNo = -1;
    }
    /// Below the home folder.
    static constexpr const char* MarketingBackgroundImagePath = "/marketingBackgroundImage.png";

    /// Set by developers' builds: the screen can be used.
    static inline PerStart<bool> StaysOpen = false;

    static void BuildScene();

    void Created() override;
    void FirstFrame() override;

    // Levels.
    void UpdateLevelButtons();
    void DownloadNewLevels();
    void NextLevel() { OnLevelChange(currentLevelNo + 1); }
    void PrevLevel() { OnLevelChange(currentLevelNo - 1); }
    void OnLevelChange(int levelNo);
    void NextOfflineLevel() { SelectOfflineLevel(offlineLevel + 1); }
    void OnOfflineLevelInputEnded(const std::string& typed);
    void PlaySelectedLevel();
    void PlaySelectedOfflineLevel();
    void WonUntil();
    void OpenMapScene();

    // The player.
    void AddCoins();
    void AddResources();
    void RemoveAllResources();
    void AddStarsButtonClick();
    void UseLife();
    void FullLife();
    void IncreaseUnlimitedLife();
    void AddInboxLife();
    void ResetTapToSkipCount();
    void HideTapToSkip();
    void ClearCloud();

    // The game.
    void ChangeLanguage();
    void SwitchTutorials();
    void DownloadAudioFiles();
    void DownloadMarketingBackgroundImage();
    void TakeScreenShots();
    void CrashNative();
    void CrashMono();

    Ref<TextRenderer> LevelText, MessageText, StateText, IdentityText;
    Ref<TextInput> OfflineLevelInput, FakeLevelInput, WonUntilInput;

private:
    Routine RefreshEverySecond();
    Routine ReadCloudAgain();
    void ReadCloud();
    void SelectOfflineLevel(int levelNo);
    void TakeFakeLevelNo();
    void Play();
    void ShowLevel();
    void ShowState();
    void Say(const std::string& message);
    OnlineLevels::Done WhenDownloaded(bool rereadsLevels = false);
    void SetTapToSkipCount(int count);

    std::vector<OnlineLevels::JsonDescriptionData> levels;
    /// Counted from 1 in `levels`; those without a number come first.
    int currentLevelNo = 1, levelOffset = 0;
    int offlineLevel = 1;
    bool leaves = false, isLeaving = false, isDownloading = false, wonUntil = false;
    int inboxLives = 0;
    std::string cloudText;
};

}  // namespace game
