/*
 * Drives the engine frame by frame through static functions that share two variables, the drawing
 * callback and the pause flag. Start does only the between-frames work, so it belongs before the
 * first Run. Run passes control from phase to phase and steps woken routines in between. The pause
 * flag is only kept and announced here: Run doesn't look at it, so holding frames back is up to
 * the caller.
 */
#include "engine/host/FrameLoop.h"

#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/core/Lateness.h"
#include "engine/core/Log.h"
#include "engine/core/Random.h"
#include "engine/device/Device.h"
#include "engine/files/Preferences.h"
#include "engine/files/SecretStore.h"
#include "engine/input/Input.h"
#include "engine/network/Http.h"
#include "engine/network/SocketIo.h"
#include "engine/routines/Routine.h"
#include "engine/scene/SceneLoads.h"
#include "engine/scene/World.h"
#include "engine/tween/TweenNode.h"

namespace engine {

namespace {

void (*drawFrame)() = nullptr;
bool paused = false;

void BetweenFrames()
{
    Preferences::SaveSoon();
    SecretStore::CatchUp();
    Jobs::Deliver();
    Http::Deliver();
    WebSocket::Deliver();
    SocketIo::Update();
    SceneLoads::Run();
    // Last, so that routines woken by the deliveries or a load go on before the next frame.
    RoutineRunner::Instance().StepWoken();
}

}  // namespace

void FrameLoop::Start()
{
    BetweenFrames();
}

void FrameLoop::Run(double realSeconds)
{
    World& world = World::Instance();
    RoutineRunner& routines = RoutineRunner::Instance();
    Clock::Advance(realSeconds);
    Input::NextFrame();

    world.RunFirstFrames();
    world.RunUpdates();
    routines.StepWoken();

    routines.StepDue();

    TweenRunner::Instance().Update(Clock::Delta(), Clock::UnscaledDelta());
    routines.StepWoken();

    world.RunLateUpdates();
    routines.StepWoken();

    if (drawFrame) drawFrame();
    routines.StepFrameEnd();

    // After drawing and the end-of-frame routines, so that both come before anything doomed in
    // this frame goes.
    world.DestroyDoomed();
    BetweenFrames();
}

void FrameLoop::SetDraw(void (*draw)())
{
    drawFrame = draw;
}

void FrameLoop::SetPaused(bool on)
{
    // A repeated call stops here, so the world hears of each change once.
    if (paused == on) return;
    paused = on;
    World::Instance().SendPaused(on);
    Preferences::Save();
    SecretStore::Save();
}

bool FrameLoop::IsPaused()
{
    return paused;
}

void FrameLoop::Quit()
{
    World::Instance().SendQuit();
    Preferences::Save();
    SecretStore::Save();
    Reset();
    Preferences::Save();  // what the last hooks have changed
}

void FrameLoop::Reset()
{
    RoutineRunner::Instance().Reset();
    TweenRunner::Instance().Reset();
    World::Instance().Reset();
    // Again, for routines that hooks may have started while the world was torn down.
    RoutineRunner::Instance().Reset();
    SceneLoads::Reset();
    Input::Reset();
    Http::Reset();
    Jobs::Reset();
    Device::Reset();
    Clock::Reset();
    Lateness::Reset();
    Random::Seed(1);
    Log::ForgetWarned();
    // The drawing callback isn't cleared: it outlives a reset.
    paused = false;
}

}  // namespace engine
