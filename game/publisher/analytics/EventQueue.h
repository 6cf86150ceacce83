#pragma once
#include <condition_variable>
#include <deque>
#include <functional>
#include <memory>
#include <mutex>
#include <optional>
#include <string>
#include <thread>

#include "game/core/Inspection.h"

namespace game {

struct JsonEventData;

/// Something that happened, on its way out.
struct EventData {
    std::string N;  ///< `AnalyticsTags`
    /// Mostly the level that it is about.
    std::optional<int> L;
    std::optional<int> V;
    /// The first is mostly the user's id. Empty for none.
    std::string St1, St2, St3;
    std::shared_ptr<const JsonEventData> JsonData;

    /// For whoever receives it, and the log.
    Inspection::Json AsJson() const;
};

/// Brings events from whoever reports them to whoever receives them, in their order, each once. A thread of its own
/// does it, so that the game never waits for the receiver.
class EventQueue {
public:
    using Receiver = std::function<void(const EventData&)>;

    /// `receive` runs on the queue's thread, and for the last events on the one that stops it. When it throws, that
    /// event is lost and no other.
    explicit EventQueue(Receiver receive) : receive(std::move(receive)) {}
    ~EventQueue() { Stop(); }

    /// From any thread. What comes before `Start` and after `Stop` waits for the next start.
    void Add(EventData event);
    void Start();
    /// Ends the thread once all that was added has been received.
    void Stop();

private:
    void Work();
    void Drain();
    std::optional<EventData> Next();

    Receiver receive;
    std::mutex lock;
    std::condition_variable stopped;
    std::deque<EventData> events;
    bool isRunning = false;
    std::thread worker;
};

}  // namespace game
