/*
 * Passes each message to standard error, if that is on, and then to the listeners on the calling
 * thread. One lock guards the listeners and the warnings already given; the console switch is
 * atomic instead.
 */
#include "engine/core/Log.h"

#include <atomic>
#include <cstdio>
#include <map>
#include <mutex>
#include <set>

#include "engine/core/Guarded.h"

namespace engine {

namespace {

struct Listeners {
    std::mutex lock;
    std::map<int, Log::Listener> all;
    std::set<std::string> warned;
    int next = 1;
};

Listeners& State()
{
    // Never deleted, so that destructors at the program's end can still log.
    static auto* state = new Listeners;
    return *state;
}

std::atomic<bool> console = true;

}  // namespace

void Log::Write(LogLevel level, std::string_view message)
{
    static constexpr const char* Prefix[] = {"", "warning: ", "error: ", "exception: "};
    if (console) std::fprintf(stderr, "%s%.*s\n", Prefix[int(level)], int(message.size()), message.data());
    std::map<int, Listener> listeners;
    {
        std::lock_guard guard(State().lock);
        // The copy lets listeners run without the lock, so one may log or remove itself without a
        // deadlock. One that is removed meanwhile can still get this message.
        listeners = State().all;
    }
    for (auto& [id, listener] : listeners)
        listener(level, std::string(message));
}

void Log::WarnOnce(const std::string& message)
{
    {
        std::lock_guard guard(State().lock);
        if (!State().warned.insert(message).second) return;
    }
    // Outside the lock, because `Write` takes it again.
    Warning(message);
}

void Log::ForgetWarned()
{
    std::lock_guard guard(State().lock);
    State().warned.clear();
}

int Log::AddListener(Listener listener)
{
    std::lock_guard guard(State().lock);
    State().all[State().next] = std::move(listener);
    return State().next++;
}

void Log::RemoveListener(int id)
{
    std::lock_guard guard(State().lock);
    State().all.erase(id);
}

void Log::SetConsole(bool on)
{
    console = on;
}

void LogException(const char* where, const char* what) noexcept
{
    try {
        Log::Write(LogLevel::Exception, std::string("exception in ") + where + ": " + what);
    } catch (...) {
        // A listener may throw, and leaving a `noexcept` function that way would end the program.
        std::fputs("an exception could not be logged\n", stderr);
    }
}

}  // namespace engine
