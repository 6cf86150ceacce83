/*
 * Appends log lines to a live file, moves that file aside once it is full and zips what has been
 * gathered in the temp folder. One lock covers writing, deleting and copying, while the zipping
 * runs outside it so that logging needn't wait.
 */
#include "game/core/logging/LogFileWriter.h"

#include <algorithm>
#include <utility>

#include "engine/files/Files.h"
#include "game/core/jobs/SimpleZip.h"

namespace game {

using engine::Files;

LogFileWriter::LogFileWriter(const std::string& folder)
    : logFile(folder + "/brelm.log"),
      folderPath(folder + "/temp"),
      archivedFile(folderPath + "/brelm-archived.log"),
      loggedFile(folderPath + "/brelm-logged.log"),
      compressedFile(folder + "/brelm.zip")
{
    Files::MakeFolder(folderPath);
}

void LogFileWriter::Write(const std::vector<std::string>& lines)
{
    std::lock_guard guard(lock);
    // A negative size counts as an empty file.
    long size = std::max(0L, Files::Size(logFile));
    std::string text;
    for (const std::string& line : lines) {
        // Checked before each line, so the last one may take the file past the limit: at 2097151
        // bytes one more still goes in.
        if (size >= MaxFileSizeInByte) {
            // What has been gathered belongs to the old file and must be in it before it moves.
            Files::Append(logFile, std::exchange(text, {}));
            // If the move fails, the size stays and the next line tries again.
            if (Files::Move(logFile, archivedFile)) size = 0;
        }
        text += line;
        text += '\n';
        size += long(line.size()) + 1;
    }
    if (!text.empty()) Files::Append(logFile, text);
}

void LogFileWriter::Delete()
{
    std::lock_guard guard(lock);
    Files::Delete(logFile);
    Files::Delete(archivedFile);
}

bool LogFileWriter::CompressAll()
{
    {
        std::lock_guard guard(lock);
        if (Files::Exists(logFile) && !Files::Copy(logFile, loggedFile)) return false;
    }
    std::vector<std::string> files;
    for (const std::string& name : Files::List(folderPath))
        files.push_back(folderPath + "/" + name);
    // Anything else in there is not ours to send.
    return !files.empty() && files.size() <= 3 && SimpleZip::Compress(files, compressedFile, 6) == 0;
}

}  // namespace game
