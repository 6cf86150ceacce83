#pragma once
#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "engine/routines/Routine.h"
#include "game/Prelude.h"
#include "game/core/Service.h"
#include "game/core/download/ResumeDownloader.h"

namespace game {

/// Downloads one file for each purpose, a short name that the caller chooses. What was interrupted goes on where it
/// stopped, also after a restart of the game.
class DownloadManager : public Service<DownloadManager> {
public:
    static constexpr int MostTries = 3;

    DownloadManager();

    /// False when the purpose has that version already. Another version than before starts from scratch; the old file
    /// stays until the new one is there.
    bool StartOrResumeDownload(const std::string& purpose, const std::string& url, const std::string& version,
                               long mostBytes = UrlAndVersion().MostBytes);
    bool IsInProgress(const std::string& purpose) const { return inProgress.contains(purpose); }
    bool HasDownloaded(const std::string& purpose) const;
    /// Empty when it isn't downloaded.
    std::string GetPath(const std::string& purpose) const;
    /// Not while it is being downloaded.
    void DeleteFile(const std::string& purpose);
    /// What it has got so far is thrown away.
    void Abort(const std::string& purpose);
    /// Those whose purpose begins with the filter.
    void AbortAll(const std::string& filter = "");

    /// Tells the bytes of all purposes together every frame, less than the total until the end. `onComplete` gets false
    /// as soon as one of them has failed or was never started.
    Routine ShowProgress(std::function<void(int downloaded, int total)> progressCallback,
                         std::function<void(bool)> onComplete, std::vector<std::string> purposes);

private:
    struct Download {
        std::unique_ptr<ResumeDownloader> downloader;
        int tries = 0;
    };
    void Start(const UrlAndVersion& what);
    void Ended(const std::string& purpose, ResumeDownloader::End end);
    void Forget(const std::string& purpose) const;
    std::string FilePath(const std::string& purpose) const;

    std::string folder;
    std::map<std::string, Download> inProgress;
};

}  // namespace game
