#include "engine/core/Jobs.h"

#include <condition_variable>
#include <deque>
#include <limits>
#include <map>
#include <mutex>
#include <thread>
#include <utility>

#include "engine/core/Clock.h"
#include "engine/core/Guarded.h"
#include "engine/core/Lateness.h"

namespace engine {

namespace {

constexpr int Workers = 3;

/// Calls for the main thread are ordered by the job that they come from, then by when that job gave them.
struct Order {
    long job;
    int part;
    auto operator<=>(const Order&) const = default;
};

constexpr int Last = 1 << 30;

struct State {
    std::mutex lock;
    std::condition_variable waiting, worked;
    std::deque<std::pair<long, std::function<void()>>> work;
    std::map<Order, std::function<void()>> calls;  // of finished jobs
    std::map<long, std::function<void()>> dones;   // of jobs that still work
    long serial = 0;
    int threads = 0;
};

State& Shared()
{
    static auto* state = new State;  // the threads outlive every static object
    return *state;
}

thread_local Order current{0, 0};

void Work()
{
    State& state = Shared();
    std::unique_lock guard(state.lock);
    for (;;) {
        state.waiting.wait(guard, [&] { return !state.work.empty(); });
        auto [job, work] = std::move(state.work.front());
        state.work.pop_front();
        current = {job, 0};
        guard.unlock();
        Guarded("background job", work);
        guard.lock();
        // What the work held goes with its `done`, on the main thread.
        state.calls[{job, Last}] = [work = std::move(work), done = std::move(state.dones[job])] {
            if (done) done();
        };
        state.dones.erase(job);
        state.worked.notify_all();
    }
}

/// The calls due now. Waits for all jobs given so far when asked to.
std::map<Order, std::function<void()>> Take(bool wait)
{
    State& state = Shared();
    std::unique_lock guard(state.lock);
    if (wait) state.worked.wait(guard, [&] { return state.dones.empty(); });
    return std::exchange(state.calls, {});
}

/// What the main thread is still to run.
Latecomers<std::function<void()>>& Ends()
{
    static auto* ends = new Latecomers<std::function<void()>>;
    return *ends;
}

/// Those that are due within so many seconds.
void RunEnds(bool wait, double seconds)
{
    for (auto& [order, call] : Take(wait))
        Ends().Add(Lateness::Seconds(Lateness::Of::Job, order.job), std::move(call));
    while (auto call = Ends().Take(Clock::RealTime() + seconds))
        Guarded("background job's end", *call);
}

}  // namespace

void Jobs::Run(std::function<void()> work, std::function<void()> done)
{
    State& state = Shared();
    std::lock_guard guard(state.lock);
    long job = ++state.serial;
    state.dones[job] = std::move(done);
    state.work.emplace_back(job, std::move(work));
    if (state.threads < Workers) {
        ++state.threads;
        std::thread(Work).detach();
    }
    state.waiting.notify_one();
}

void Jobs::OnMainThread(std::function<void()> call)
{
    State& state = Shared();
    std::lock_guard guard(state.lock);
    Order order = current.job > 0 ? Order{current.job, ++current.part} : Order{++state.serial, 0};
    state.calls[order] = std::move(call);
}

void Jobs::Deliver()
{
    RunEnds(Clock::IsVirtual(), 0);
}

int Jobs::Outstanding()
{
    State& state = Shared();
    std::lock_guard guard(state.lock);
    return int(state.dones.size() + state.calls.size()) + Ends().Count();
}

void Jobs::Finish()
{
    while (Outstanding() > 0)
        RunEnds(true, std::numeric_limits<double>::infinity());
}

void Jobs::Reset()
{
    while (Outstanding() > 0) {
        Take(true);
        Ends().Clear();
    }
}

}  // namespace engine
