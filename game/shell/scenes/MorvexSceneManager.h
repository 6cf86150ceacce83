#pragma once
#include <functional>
#include <string>

#include "game/core/PerStart.h"
#include "game/core/SceneSingleton.h"
#include "game/shell/scenes/Scenes.h"

namespace game {

/// Switches scenes behind the loading screen. One for the whole program.
class MorvexSceneManager : public SceneSingleton<MorvexSceneManager> {
public:
    /// Replaces the one that exists; the switches that it was busy with are forgotten.
    static MorvexSceneManager& Make();

    /// Returns at once. Switches asked for while another runs follow it, under the same loading screen.
    /// `bottomLineKey`: the text on the loading screen; empty is the usual one.
    static void Load(Scenes scene, const std::string& bottomLineKey = "");
    static void ShowLoading(LoadingType type);
    static void HideLoading();

    static bool IsInLoading() { return isInLoading; }
    /// `None` when no switch runs.
    static Scenes SceneToBeLoaded() { return sceneToBeLoaded; }
    static Scenes CurrentScene() { return currentScene; }
    static std::string GetSceneName(Scenes scene);

    /// Something that starts afresh with every scene. Called before each switch, in the order of registration; what is
    /// registered for `BeforeDialogs` comes before open dialogs are closed.
    enum class Reset { BeforeDialogs, AfterDialogs };
    static void OnSwitch(Reset when, std::function<void()> reset);

private:
    Routine Switch(Scenes scene, std::string bottomLineKey);
    Routine Prepare(Scenes scene);
    static void LoadFast(Scenes scene);
    static void ResetBeforeLoad(Scenes scene);
    static LoadingType ChooseLoading(Scenes scene);
    static void SetInLoading(bool on);

    static inline PerStart<bool> isInLoading = false;
    static inline PerStart<Scenes> sceneToBeLoaded = Scenes::None, currentScene = Scenes::Start;
    int waitingAsyncLoads = 0;
};

}  // namespace game
