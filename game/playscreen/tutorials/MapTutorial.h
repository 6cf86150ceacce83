#pragma once
#include <string>

#include "engine/drawing/SpriteRenderer.h"
#include "engine/routines/Completion.h"
#include "engine/scene/Template.h"
#include "engine/tween/Tween.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/buttons/BaseButton.h"
#include "game/shell/guide/SpeechBubble.h"

namespace game {

/// Darkens the map and points at something new on it, with a few words when there is something to say.
class MapTutorial : public SceneSingleton<MapTutorial> {
public:
    static const Template Prefab;
    /// Order in `Layer::UI` of what stands above the darkness.
    static constexpr int InFront = 1500;

    Ref<Object> Content, UpArrow, ArrowContainer;
    Ref<SpeechBubble> Bubble;
    Ref<SpriteRenderer> BlackBackground;
    Ref<EventBasedButton> BackgroundButton;

    /// `position`: of the message, a world place. Everything is still hidden.
    void Init(const std::string& message, Vec3 position);
    /// Lets the map come to rest, and waits for the pictures of what is to come.
    static Routine UntilReady(Ref<MapTutorial> tutorial);
    /// As large as the view is now, with the message there.
    void Place(Vec3 position);
    /// Whether a tap beside everything ends it.
    void EnableBackgroundButton(bool on);
    void FadeInBackground();
    /// `swing`: how far it moves up and down again, in world units.
    void ShowArrow(Vec3 position, float degrees, float swing);
    void ShowDialog(bool withContinueButton);
    /// It can't be seen any more, but isn't over.
    void HideTutorial();
    void Remove(bool atOnce, float duration = 0.3f);
    /// Tapped, or what it points at was.
    void OnClick();
    /// Done when it is removed.
    CompletionRef Ended() const { return ended; }
    /// One is up.
    static bool IsShown() { return InstanceOrNull() && !InstanceOrNull()->removed; }

    void Destroyed() override { ended->Finish(); }

private:
    std::string words;
    bool removed = false;
    Tween swinging;
    CompletionRef ended = MakeCompletion();
};

}  // namespace game
