#pragma once
#include <atomic>
#include <condition_variable>
#include <memory>
#include <mutex>
#include <string>
#include <string_view>
#include <thread>
#include <vector>

#include "game/core/logging/LogFileWriter.h"
#include "game/core/logging/LogTags.h"

namespace game {

enum class LogType : int { Log, Warning, Exception, Error };

/// Queues the lines of the log file and writes them on its own thread, so that nobody who logs waits for the disk.
class ThreadedLogger {
public:
    explicit ThreadedLogger(const std::string& folder);
    ~ThreadedLogger();

    /// From any thread. Lines after `Terminate` are dropped.
    void Log(LogTags tag, std::string_view message, LogType type);
    /// The longest wait between two batches, in milliseconds; ignored unless positive.
    void SetAutoSaveInterval(int milliseconds);
    /// Writes what is queued and ends the thread.
    void Terminate();
    void DeleteLogFile();

    std::shared_ptr<LogFileWriter> Writer() const { return writer; }

private:
    void WriteBatches();

    static constexpr size_t MaxEntryCount = 100;

    std::shared_ptr<LogFileWriter> writer;  // shared with a zip job that is under way
    std::mutex lock;
    std::condition_variable wake;
    std::vector<std::string> currentMessages;
    int autoSaveInterval = 1000;
    bool running = true;
    std::thread writeThread;
};

}  // namespace game
