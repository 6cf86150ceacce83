#pragma once
#include <functional>
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/drawing/TextRenderer.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/lifetime/SceneSingleton.h"
#include "game/shell/scenes/Scenes.h"

namespace game {

class LoadingInfoDialog;
class LoadingScreenResizer;

/// Covers the screen, and takes all touches, while scenes change. One for the whole program.
class LoadingScreenDisplayer : public SceneSingleton<LoadingScreenDisplayer> {
public:
    static constexpr float FadeDuration = 0.3f;
    static const Template Prefab;

    /// Fades are done at once: for the first screen after the start.
    bool InstantFade = false;

    /// `onComplete` runs when it has faded in.
    void ShowLoading(LoadingType type, std::function<void()> onComplete = {}, const std::string& bottomLineKey = "");
    /// The same for routines, which go on when it has faded in.
    Routine GetShowLoadingEnumerator(LoadingType type, std::function<void()> onComplete, std::string bottomLineKey);
    /// `hideImages` removes background and car at once.
    void StartFadeOut(std::function<void()> onComplete = {}, bool hideImages = false);
    bool IsLoadingBeingDiplayed() const { return isDisplayed; }

    void Created() override;
    void Destroyed() override;

    // Its parts, set by the template.
    Ref<LoadingScreenResizer> RenderGroup;
    Ref<SpriteRenderer> BackgroundSpriteRenderer, BackgroundTopSpriteRenderer, BackgroundBottomSpriteRenderer;
    Ref<SpriteRenderer> Logo, LogoShadow, CarLoadingBackground;
    Ref<Object> CarLoading;
    Ref<TextRenderer> LoadingText;

private:
    void Prepare(LoadingType type);
    Routine FadeIn(std::function<void()> onComplete, std::string bottomLineKey);
    void ShowParts(const std::string& bottomLineKey);
    void ShowSplash();
    Routine ShowInfo(LoadingType type);
    LoadingType InfoFor(LoadingType type, const std::string& bottomLineKey) const;
    Sequence DoFade(float from, float to, bool instant);
    void KillPrevious();
    void FadedOut();

    LoadingType type = LoadingType::None;
    bool isDisplayed = false;
    Tween fade;
    Ref<LoadingInfoDialog> info;
};

}  // namespace game
