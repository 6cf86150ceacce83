#pragma once
#include "engine/core/Signal.h"
#include "engine/scene/Component.h"
#include "game/Prelude.h"
#include "game/core/PerStart.h"

namespace game {

/// What the core does when the application goes to the background, comes back and quits; and the clock of real play
/// time, which runs on across restarts. One object that is kept across scenes.
class FocusListener : public Component {
public:
    /// Game time in seconds of the last return to the game.
    static inline PerStart<float> LastTimeFocused = 0;
    /// Connections that were cut meanwhile are only just being noticed.
    static bool IsJustBack();
    /// Raised whenever the game is left or comes back.
    static inline PerStart<int> FocusCounter = 0;

    /// Makes the object, or replaces it.
    static void Init();

    /// Seconds that the game has run since `MarkTime`, over all its runs.
    static float RealtimeSinceMark();
    static void MarkTime();

    /// A level takes a life (right after this) and is not decided yet: if the game dies, the next start gives the life
    /// back. Ends by itself with the scene.
    static void SetGamePlayCrash();
    /// The level is lost, or won and the life given back.
    static void ResetGamePlayCrash();
    /// At the start: gives back what the last run died with.
    static void RestoreGamePlayCrash();
    /// Told with it, to whoever has something else to give back.
    static inline PerStart<Signal<>> GamePlayCrashed;

    void Update() override;
    void Paused(bool paused) override;
    void Quit() override;

private:
    /// By the real time since the program's start.
    double nextStore = 0;
};

}  // namespace game
