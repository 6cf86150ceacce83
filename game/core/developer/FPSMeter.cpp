/*
 * Averages the frame rate over intervals of game time and gathers the lowest, highest, total and
 * slow ones for the getters. `Update` feeds it each frame and clears the record while time stands
 * still.
 */
#include "game/core/developer/FPSMeter.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Clock.h"
#include "engine/scene/Object.h"

namespace game {

void FPSMeter::Created()
{
    if (!FPSText) return;
    FPSText->text.clear();
    FPSText->GetObject().SetActive(false);
}

void FPSMeter::Update()
{
    if (Clock::TimeScale() == 0)
        Reset();
    else
        CalculateFps(Clock::Delta(), Clock::TimeScale());
}

void FPSMeter::CalculateFps(float frameTime, float timeScale)
{
    if (frameTime <= 0) return;
    timeleft -= frameTime;
    // The frame's time is scaled, so the scale is divided out: 0.04 at double speed is 0.02 real
    // seconds, or 50 frames per second.
    accum += timeScale / frameTime;
    ++frames;
    if (timeleft > 0) return;
    const float fps = accum / float(frames);
    ++totalFPSCount;
    totalFPS += fps;
    minimumFps = std::min(minimumFps, fps);
    maximumFps = std::max(maximumFps, fps);
    if (fps < SpikeThreshold) ++spikeCount;
    accum = 0;
    frames = 0;
    timeleft = UpdateInterval;
    if (FPSText) FPSText->text = std::to_string(std::lround(fps));
    if (totalFPSCount > 3600 || totalFPS > 9999999) Reset();
}

void FPSMeter::SwitchFPSMeter()
{
    if (FPSText) FPSText->GetObject().SetActive(!FPSText->GetObject().IsActiveSelf());
}

void FPSMeter::Reset()
{
    spikeCount = totalFPSCount = 0;
    totalFPS = 0;
    // Higher than a real rate, so the next interval replaces it; until then `MinimumFps` gives 0.
    minimumFps = 99999;
}

}  // namespace game
