#pragma once
#include <functional>
#include <string>
#include <utility>
#include <vector>

#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/loading/Splash.h"
#include "game/shell/scenes/Scenes.h"

namespace game {

class LoadingInfoDialog;
class LoadingScreenResizer;

/// Covers the screen, and takes all touches, while scenes change. One for the whole program. It moves on while the game
/// behind it stands still.
class LoadingScreenDisplayer : public SceneSingleton<LoadingScreenDisplayer> {
public:
    static constexpr float FadeDuration = 0.3f;

    /// Replaces the one that exists.
    static LoadingScreenDisplayer& Make();

    /// Fades are done at once: for the first screen after the start.
    bool InstantFade = false;

    /// `onComplete` runs when it has faded in.
    void ShowLoading(LoadingType type, std::function<void()> onComplete = {}, const std::string& bottomLineKey = "");
    /// The same for routines, which go on when it has faded in.
    Routine GetShowLoadingEnumerator(LoadingType type, std::function<void()> onComplete, std::string bottomLineKey);
    /// `hideImages` removes background and car at once.
    void StartFadeOut(std::function<void()> onComplete = {}, bool hideImages = false);
    bool IsLoadingBeingDiplayed() const { return isDisplayed; }
    /// Displayed and not about to go.
    bool IsCovering() const { return isDisplayed && !isFadingOut; }
    /// Something of the game can still be seen through it.
    bool IsFadingIn() const { return IsCovering() && shown < 1; }

    void Created() override;
    void FirstFrame() override;
    void Destroyed() override;

private:
    /// A picture or text that fades with the screen, up to its own alpha.
    struct Part {
        Ref<Renderer> renderer;
        float alpha = 1;
    };

    void Build();
    void BuildCar(class Screen& screen);
    void ShowParts(LoadingType type, const std::string& bottomLineKey);
    void Show(const Ref<SpriteRenderer>& part, float alpha = 1);
    /// Splash and car are large: they are in memory only while one of them is seen.
    void KeepLargePictures(bool kept);
    Routine ShowInfo(std::string path);
    Tween DoFade(float to, bool instant);
    void SetShown(float part);
    void FadedOut();
    Routine UnloadPictures();

    Ref<LoadingScreenResizer> renderGroup;
    Splash splash;
    Ref<SpriteRenderer> carBackground;
    Ref<Object> car;
    Ref<TextRenderer> loadingText;
    std::vector<std::pair<Ref<SpriteRenderer>, std::string>> largePictures;  // with their names

    std::vector<Part> parts;
    Ref<LoadingInfoDialog> info;
    Tween fade;
    /// How far it has faded in, from 0 to 1.
    float shown = 0;
    /// Counts the times it was shown or hidden: what began before the last one has been overtaken.
    int turn = 0;
    bool isDisplayed = false, isFadingOut = false;
};

}  // namespace game
