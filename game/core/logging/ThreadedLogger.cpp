/*
 * Logs from many threads through one queue: Log formats a line and appends it under the lock, and
 * WriteBatches on its own thread swaps the queue out and writes it with the lock released.
 * Terminate clears running, wakes that thread and joins it, after which nothing more is queued.
 */
#include "game/core/logging/ThreadedLogger.h"

#include <chrono>
#include <cstdio>
#include <ctime>

#include "engine/core/Guarded.h"

namespace game {

namespace {

/// "05-03-2026 | 14:02:07.045" in UTC.
std::string TimeText()
{
    using namespace std::chrono;
    auto now = system_clock::now().time_since_epoch();
    std::time_t seconds = duration_cast<std::chrono::seconds>(now).count();
    std::tm parts{};
    gmtime_r(&seconds, &parts);
    char date[32], text[40];
    std::strftime(date, sizeof date, "%d-%m-%Y | %H:%M:%S", &parts);
    std::snprintf(text, sizeof text, "%s.%03d", date, int(duration_cast<milliseconds>(now).count() % 1000));
    return text;
}

// Indexed by the number of a LogType, so the order must match the enum.
constexpr const char* TypeNames[] = {"Log", "Warning", "Exception", "Error"};

}  // namespace

// The thread starts while the members are initialised, so writeThread must stay declared last:
// WriteBatches uses the lock, the queue and the flag at once.
ThreadedLogger::ThreadedLogger(const std::string& folder)
    : writer(std::make_shared<LogFileWriter>(folder)), writeThread([this] { WriteBatches(); })
{
}

ThreadedLogger::~ThreadedLogger()
{
    Terminate();
}

void ThreadedLogger::Log(LogTags tag, std::string_view message, LogType type)
{
    std::string line = TimeText() + " | " + TypeNames[int(type)] + " | " + NameOf(tag) + ":" + std::string(message);
    std::lock_guard guard(lock);
    if (!running) return;
    currentMessages.push_back(std::move(line));
    if (currentMessages.size() >= MaxEntryCount) wake.notify_one();
}

void ThreadedLogger::SetAutoSaveInterval(int milliseconds)
{
    std::lock_guard guard(lock);
    if (milliseconds > 0) autoSaveInterval = milliseconds;
}

void ThreadedLogger::Terminate()
{
    {
        std::lock_guard guard(lock);
        running = false;
    }
    wake.notify_one();
    // A second call finds the thread already joined, as when the destructor follows DeleteLogFile.
    if (writeThread.joinable()) writeThread.join();
}

void ThreadedLogger::DeleteLogFile()
{
    Terminate();
    writer->Delete();
}

void ThreadedLogger::WriteBatches()
{
    for (bool last = false; !last;) {
        std::vector<std::string> batch;
        {
            std::unique_lock guard(lock);
            wake.wait_for(guard, std::chrono::milliseconds(autoSaveInterval),
                          [&] { return !running || currentMessages.size() >= MaxEntryCount; });
            batch.swap(currentMessages);
            // Read under the same lock as the swap, so the last batch holds every line accepted
            // before running was cleared.
            last = !running;
        }
        if (!batch.empty()) engine::Guarded("log file", [&] { writer->Write(batch); });
    }
}

}  // namespace game
