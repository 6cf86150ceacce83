/*
 * Runs coroutines step by step for the frame loop. Start makes a Chain and steps it to its first
 * wait; the wait objects note in the chain what it waits for, and StepDue, StepWoken and
 * StepFrameEnd resume its innermost routine when that has come. Finishing a completion only marks
 * the waiting chains, and StepWoken steps them later. A chain ends at most once, through End,
 * which frees its frames before it finishes `ended`. Nothing here is locked, so all of it belongs
 * to one thread.
 */
#include "engine/routines/Routine.h"

#include <array>
#include <new>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/scene/Component.h"

namespace engine {

namespace {

constexpr std::size_t FrameStep = 64, FrameClasses = 32;

// With the sanitizer every frame is its own piece of memory, so that it sees the use of a dead one.
#if __has_feature(address_sanitizer)
constexpr bool ReusesFrames = false;
#else
constexpr bool ReusesFrames = true;
#endif

/// The list of freed frames for a size; null when frames of that size are not kept.
std::vector<void*>* FreeFrames(std::size_t size)
{
    static auto* lists = new std::array<std::vector<void*>, FrameClasses>;  // outlives every static routine
    // Rounds up: 100 bytes give (100 + 63) / 64 = 2, the list whose frames have 128 bytes. The
    // largest size that is kept is 31 * 64 = 1984.
    std::size_t list = (size + FrameStep - 1) / FrameStep;
    return ReusesFrames && list < FrameClasses ? &(*lists)[list] : nullptr;
}

}  // namespace

void* detail::AllocateFrame(std::size_t size)
{
    auto* frames = FreeFrames(size);
    if (!frames) return ::operator new(size);
    // A new frame gets the full size of its list, so that it fits whatever later request takes it
    // from there.
    if (frames->empty()) return ::operator new((size + FrameStep - 1) / FrameStep * FrameStep);
    void* frame = frames->back();
    frames->pop_back();
    return frame;
}

void detail::FreeFrame(void* frame, std::size_t size) noexcept
{
    if (auto* frames = FreeFrames(size))
        frames->push_back(frame);
    else
        ::operator delete(frame);
}

void detail::ClockWait::await_suspend(std::coroutine_handle<>) const
{
    chain->wait = kind;
    chain->waitingSince = Clock::Frame();
    chain->until = seconds + (kind == Chain::Wait::RealTime ? Clock::RealTime() : Clock::Time());
}

void detail::ConditionWait::await_suspend(std::coroutine_handle<>)
{
    if (chain->stopped) return;
    chain->wait = Chain::Wait::Condition;
    chain->condition = std::move(condition);
}

void Completion::Finish()
{
    if (std::exchange(done, true)) return;
    for (auto& waiter : std::exchange(waiters, {}))
        if (auto chain = waiter.lock(); chain && !chain->done) {
            chain->ready = true;
            ++RoutineRunner::Instance().woken;
        }
}

Chain::Chain(Routine routine, Component* owner)
    : root(std::move(routine)), leaf(root.handle), owner(owner), ownerComponent(owner)
{
    root.handle.promise().chain = this;
}

Chain::~Chain() = default;

void Chain::WaitFor(Completion& completion)
{
    wait = Wait::Completion;
    completion.waiters.push_back(self);
}

void Run::Stop()
{
    if (!IsRunning()) return;
    chain->stopped = true;
    // While it runs, its frames can't be destroyed; Step sees the flag and ends it when it next
    // suspends.
    if (!chain->stepping) RoutineRunner::Instance().End(chain, true);
}

void Run::StopWhenDue()
{
    if (chain) chain->stopWhenDue = true;
}

void Run::SetPaused(bool paused)
{
    if (chain) chain->paused = paused;
}

void Run::OnFinished(std::function<void(bool)> callback)
{
    if (chain) chain->finished = std::move(callback);
}

RoutineRunner& RoutineRunner::Instance()
{
    static auto* runner = new RoutineRunner;  // static objects may still stop runs while the program ends
    return *runner;
}

Run RoutineRunner::Start(Routine routine, Component* owner)
{
    auto chain = std::make_shared<Chain>(std::move(routine), owner);
    chain->self = chain;
    if (owner) ++owner->routines;
    chains.push_back(chain);
    Step(chain);
    return Run(chain);
}

void RoutineRunner::Step(std::shared_ptr<Chain> chain)
{
    if (chain->stepping || chain->done) return;
    chain->ready = false;
    chain->wait = Chain::Wait::None;
    if (chain->stopWhenDue) chain->stopped = true;
    if (!chain->stopped) {
        chain->stepping = true;
        chain->leaf.resume();
        chain->stepping = false;
    }
    if (chain->stopped || chain->root.handle.done()) End(chain, true);
}

void RoutineRunner::End(std::shared_ptr<Chain> chain, bool report)
{
    if (std::exchange(chain->done, true)) return;
    if (chain->ownerComponent) --chain->ownerComponent->routines;
    // The error lies in the root's frame, so it is reported before the frames go.
    if (auto error = chain->root.handle.promise().error) Guarded("routine", [&] { std::rethrow_exception(error); });
    {
        // An awaited routine is held in the frame of the one that awaits it, so destroying the
        // root destroys the whole chain.
        Routine frames = std::move(chain->root);  // holds in it are given back here and may run game code
    }
    chain->condition = nullptr;
    chain->ended->Finish();
    // Whoever owned it may itself remember this run.
    Kept<Managed> owner = std::exchange(chain->owner, nullptr);
    chain->ownerComponent = nullptr;
    // Drop and Reset pass false for `report`: `ended` is still finished, but the callback isn't
    // called.
    if (auto finished = std::exchange(chain->finished, nullptr); finished && report)
        Guarded("routine's end", [&] { finished(chain->stopped); });
}

void RoutineRunner::Drop(Component& owner)
{
    if (owner.routines == 0) return;
    // By index, and with the size read anew: End may run game code that starts routines and makes
    // the vector grow.
    for (std::size_t i = 0; i < chains.size() && owner.routines > 0; ++i) {
        auto chain = chains[i];
        if (chain->ownerComponent != &owner || chain->done) continue;
        chain->stopped = true;
        if (chain->stepping)
            chain->finished = nullptr;
        else
            End(chain, false);
    }
}

void RoutineRunner::StepDue()
{
    double now = Clock::Time(), real = Clock::RealTime();
    // The count is fixed first: a routine started during this loop has already had its first step
    // in Start.
    for (std::size_t i = 0, count = chains.size(); i < count; ++i) {
        Chain& chain = *chains[i];
        if (chain.done || chain.stepping || chain.paused) continue;
        bool due = false, laterFrame = chain.waitingSince != Clock::Frame();
        switch (chain.wait) {
            case Chain::Wait::Frame:
                due = laterFrame;
                break;
            case Chain::Wait::Time:
                // The margin lets a wait pass whose end misses `now` by mere rounding: in doubles,
                // 0.1 + 0.2 is a little more than 0.3.
                due = laterFrame && chain.until <= now + 1e-9;
                break;
            case Chain::Wait::RealTime:
                due = laterFrame && chain.until <= real;
                break;
            case Chain::Wait::Condition:
                chain.stepping = true;  // the condition may stop its own routine
                if (!Guarded("routine's condition", [&] { due = chain.condition(); })) chain.stopped = true;
                chain.stepping = false;
                due = due || chain.stopped;
                break;
            case Chain::Wait::Completion:
                due = chain.ready;
                break;
            case Chain::Wait::None:
            case Chain::Wait::FrameEnd:
                break;
        }
        if (due) Step(chains[i]);
    }
    StepWoken();
    // Removed after the loops, whose indices would shift otherwise; one that is still stepping is
    // left for Step to end.
    std::erase_if(chains, [](const auto& chain) { return chain->done && !chain->stepping; });
}

void RoutineRunner::StepWoken()
{
    // A step may finish further completions, so the rounds go on until none has woken anybody. A
    // paused chain stays ready, and StepDue steps it after the pause.
    while (std::exchange(woken, 0) > 0)
        for (std::size_t i = 0; i < chains.size(); ++i)
            if (chains[i]->ready && !chains[i]->paused && !chains[i]->done) Step(chains[i]);
}

void RoutineRunner::StepFrameEnd()
{
    for (std::size_t i = 0, count = chains.size(); i < count; ++i)
        if (chains[i]->wait == Chain::Wait::FrameEnd && !chains[i]->paused && !chains[i]->done) Step(chains[i]);
    StepWoken();
}

void RoutineRunner::Reset()
{
    // The one running now is left out; Step holds its own pointer to it, so it survives the clear.
    for (std::size_t i = 0; i < chains.size(); ++i)
        if (!chains[i]->stepping) End(chains[i], false);
    chains.clear();
    woken = 0;
}

}  // namespace engine
