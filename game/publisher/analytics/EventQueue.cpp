/*
 * Passes queued events to the receiver on a thread of its own. `Work` drains the deque about every
 * 100 ms until `Stop` clears the running flag; `Stop` then joins the thread and drains what is
 * left itself. One mutex guards the deque and the flag, and it isn't held while the receiver runs,
 * so `Add` doesn't wait for a slow one.
 */
#include "game/publisher/analytics/EventQueue.h"

#include <chrono>

#include "engine/core/Guarded.h"
#include "game/core/logging/LogManager.h"
#include "game/publisher/analytics/records/JsonEventData.h"

namespace game {

namespace {

constexpr std::chrono::milliseconds Interval{100};

}  // namespace

Json EventData::AsJson() const
{
    // An absent number becomes JSON null, which keeps it apart from 0.
    constexpr auto OrNull = [](const std::optional<int>& number) { return number ? Json(*number) : Json(); };
    return {{"event", N},
            {"l", OrNull(L)},
            {"v", OrNull(V)},
            {"st1", St1},
            {"st2", St2},
            {"st3", St3},
            {"data", JsonData ? JsonData->AsJson() : Json()}};
}

void EventQueue::Add(EventData event)
{
    std::lock_guard guard(lock);
    events.push_back(std::move(event));
}

void EventQueue::Start()
{
    std::lock_guard guard(lock);
    if (std::exchange(isRunning, true)) return;
    worker = std::thread([this] { Work(); });
}

void EventQueue::Stop()
{
    {
        // The lock ends with this block, because `Work` needs it to see the flag and return;
        // joining while holding it would hang.
        std::lock_guard guard(lock);
        if (!std::exchange(isRunning, false)) return;
    }
    stopped.notify_all();
    worker.join();
    Drain();
}

void EventQueue::Work()
{
    for (std::unique_lock guard(lock); !stopped.wait_for(guard, Interval, [this] { return !isRunning; });) {
        // `Next` locks the same mutex, which one thread can't lock twice.
        guard.unlock();
        Drain();
        guard.lock();
    }
}

std::optional<EventData> EventQueue::Next()
{
    std::lock_guard guard(lock);
    if (events.empty()) return {};
    EventData next = std::move(events.front());
    events.pop_front();
    return next;
}

void EventQueue::Drain()
{
    while (std::optional<EventData> event = Next()) {
        try {
            receive(*event);
        } catch (const std::exception& error) {
            LogManager::Warning(LogTags::EventSender, "Can not consume event {0}, Error:{1}", event->N, error.what());
        }
    }
}

}  // namespace game
