/*
 * Keeps one downloader for each purpose in `inProgress`, while the database rows tell what is
 * finished or half done. `StartOrResumeDownload` compares both with the wanted version and calls
 * `Start` when there is work. The downloader reports its end to `Ended`, which tries broken
 * downloads again and otherwise removes the entry. An entry in the map therefore means that the
 * download is still running, and `ShowProgress` takes an unfinished purpose without one as failed.
 */
#include "game/core/download/DownloadManager.h"

#include <algorithm>

#include "engine/files/Files.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {
constexpr DebugLog<LogTags::DownloadManager> Tell;
}  // namespace

DownloadManager::DownloadManager() : folder(Files::HomeFolder() + "/CSDownloads")
{
    Files::MakeFolder(folder);
}

bool DownloadManager::StartOrResumeDownload(const std::string& purpose, const std::string& url,
                                            const std::string& fullVersion, long mostBytes)
{
    // Rows hold the version in this shortened form too, so a changed query alone doesn't start a
    // new download.
    const std::string version = WithoutQuery(fullVersion);
    if (FilePath(purpose).empty()) {
        LogManager::Error(LogTags::DownloadManager, "'{0}' can't be the name of a download", purpose);
        // True although nothing was started: false is kept for "already there". `ShowProgress`
        // will report such a purpose as failed.
        return true;
    }
    if (auto running = inProgress.find(purpose); running != inProgress.end()) {
        if (running->second.downloader->What().Version == version) {
            Tell("Download already in progress for purpose '{0}'", purpose);
            return true;
        }
        Tell("Download in progress for purpose '{0}' will be cancelled due to new version download.", purpose);
        // Destroys the downloader, which cancels its request without a call to `Ended`. The count
        // of tries starts again too.
        inProgress.erase(running);
    }
    if (auto row = DownloadMetaDataDao::Instance().FindByPurpose(purpose)) {
        if (row->Version != version) {
            // From here until the new version is complete, `GetPath` gives nothing, though the old
            // file still lies in the folder.
            Forget(purpose);
        } else if (row->Status == DownloadMetaData::Finished) {
            Tell("Already downloaded purpose '{0}' for version '{1}'", purpose, version);
            return false;
        } else {
            Tell("Will resume purpose '{0}' for version '{1}'", purpose, version);
        }
    }
    Start({url, version, purpose, mostBytes});
    return true;
}

void DownloadManager::Start(const UrlAndVersion& what)
{
    // A first try makes the entry, a repeated one finds it with its count.
    auto& download = inProgress[what.Purpose];
    ++download.tries;
    download.downloader = std::make_unique<ResumeDownloader>(
        what, FilePath(what.Purpose), [this, purpose = what.Purpose](auto end) { Ended(purpose, end); });
    // Must stay the last step. It can end at once, without a request, and `Ended` then erases the
    // entry that `download` refers to.
    download.downloader->ResumeDownload();
}

void DownloadManager::Ended(const std::string& name, ResumeDownloader::End end)
{
    const std::string purpose = name;  // it goes with the downloader
    auto download = inProgress.find(purpose);
    // Kept until this is over: the call comes from it.
    auto downloader = std::move(download->second.downloader);
    if (end == ResumeDownloader::End::Broken) {
        // With row and partial file gone, the next try begins at byte 0. After `Failed` both stay,
        // so that a later start can resume.
        Forget(purpose);
        // `tries` is 1 after the first start, so a download that keeps breaking is started three
        // times in all.
        if (download->second.tries < MostTries) return Start(downloader->What());
    }
    inProgress.erase(download);
}

// Leaves the finished file alone; `DeleteFile` removes that itself.
void DownloadManager::Forget(const std::string& purpose) const
{
    Files::Delete(FilePath(purpose) + ".temp");
    if (auto row = DownloadMetaDataDao::Instance().FindByPurpose(purpose))
        DownloadMetaDataDao::Instance().DeleteEntity(*row);
}

/// Empty when the purpose is no plain name.
std::string DownloadManager::FilePath(const std::string& purpose) const
{
    const bool plain = !purpose.empty() && purpose.find('/') == purpose.npos;
    return plain ? Files::Inside(folder, purpose).value_or("") : "";
}

bool DownloadManager::HasDownloaded(const std::string& purpose) const
{
    auto row = DownloadMetaDataDao::Instance().FindByPurpose(purpose);
    return row && row->Status == DownloadMetaData::Finished;
}

std::string DownloadManager::GetPath(const std::string& purpose) const
{
    return HasDownloaded(purpose) ? FilePath(purpose) : "";
}

void DownloadManager::DeleteFile(const std::string& purpose)
{
    if (IsInProgress(purpose) || !DownloadMetaDataDao::Instance().FindByPurpose(purpose)) return;
    Forget(purpose);
    Files::Delete(FilePath(purpose));
}

void DownloadManager::Abort(const std::string& purpose)
{
    if (!IsInProgress(purpose)) return;
    Tell("Cancelling  download purpose {0}", purpose);
    Forget(purpose);
    inProgress.erase(purpose);
}

void DownloadManager::AbortAll(const std::string& filter)
{
    // Names are collected first because `Abort` erases from the map, which would break the loop
    // over it. An empty filter matches every purpose.
    std::vector<std::string> purposes;
    for (auto& [purpose, download] : inProgress)
        if (purpose.starts_with(filter)) purposes.push_back(purpose);
    for (const std::string& purpose : purposes)
        Abort(purpose);
}

// The list and the callbacks are taken by value, since the routine uses them long after the call
// has returned.
Routine DownloadManager::ShowProgress(std::function<void(int, int)> progressCallback,
                                      std::function<void(bool)> onComplete, std::vector<std::string> purposes)
{
    for (;; co_await NextFrame{}) {
        int total = 0, downloaded = 0;
        bool finished = true, failed = false;
        for (const std::string& purpose : purposes) {
            auto row = DownloadMetaDataDao::Instance().FindByPurpose(purpose);
            if (row) {
                // A purpose without a row adds nothing yet, so the total can grow while the first
                // replies come in.
                total += row->DownloadSize;
                downloaded += row->DownloadedSize;
            }
            if (row && row->Status == DownloadMetaData::Finished) continue;
            finished = false;
            if (!IsInProgress(purpose)) failed = true;
        }
        if (finished || failed) {
            // An empty list ends here in the first round, with 0 of 0 bytes and success.
            if (finished && progressCallback) progressCallback(total, total);
            if (onComplete) onComplete(finished);
            co_return;
        }
        total = std::max(total, 1);
        // With all 1000 bytes there but the file not yet finished, this tells 999 of 1000. Before
        // any size is known it tells 0 of 1.
        if (progressCallback) progressCallback(std::min(downloaded, total - 1), total);
    }
}

}  // namespace game
