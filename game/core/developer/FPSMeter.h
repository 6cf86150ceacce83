#pragma once
#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"

namespace game {

/// Measures a level's frames per second for the record of its end. A developer can have them shown.
class FPSMeter : public Component {
public:
    /// A second below it counts as slow.
    static constexpr float SpikeThreshold = 50;

    /// Hidden at first.
    Ref<TextRenderer> FPSText;

    void Created() override;
    void Update() override;
    /// The frame's time in seconds of game time.
    void CalculateFps(float frameTime, float timeScale);
    void SwitchFPSMeter();
    void Reset();

    // 0 when the value makes no sense.
    float MinimumFps() const { return Sensible(minimumFps); }
    float MaximumFps() const { return Sensible(maximumFps); }
    float AverageFps() const { return totalFPSCount > 0 ? Sensible(totalFPS / float(totalFPSCount)) : 0; }
    int SpikeCount() const { return spikeCount > 100 ? 0 : spikeCount; }

private:
    static float Sensible(float fps) { return fps < 0 || fps > 100 ? 0 : fps; }

    static constexpr float UpdateInterval = 1;
    float accum = 0, timeleft = 0, minimumFps = 60, maximumFps = 0, totalFPS = 0;
    int frames = 0, totalFPSCount = 0, spikeCount = 0;
};

}  // namespace game
