#pragma once
#include <mutex>
#include <string>
#include <vector>

namespace game {

/// The log's files in a folder: "brelm.log", which rolls over into "temp/" at `MaxFileSizeInByte`, and the zip of both.
/// Safe from any thread.
class LogFileWriter {
public:
    static constexpr long MaxFileSizeInByte = 2097152;

    explicit LogFileWriter(const std::string& folder);

    /// Lines that cannot be written are dropped; the next ones are tried again.
    void Write(const std::vector<std::string>& lines);
    /// Deletes the live and the rolled-over file.
    void Delete();
    /// Zips the live and the rolled-over file; for a background job. False when it failed.
    bool CompressAll();
    const std::string& CompressedFile() const { return compressedFile; }

private:
    std::mutex lock;
    std::string logFile, folderPath, archivedFile, loggedFile, compressedFile;
};

}  // namespace game
