/*
 * Loads a file over HTTP and records each piece in a database row, so that a later object can go
 * on from there. `ResumeDownload` compares the row with the partial file and asks for what is
 * lacking. `ReceiveHead` accepts the rest or begins a new row, `ReceiveData` appends, and
 * `ReceiveEnd` checks the size before `Finish` moves the file. The `ended` callback may destroy
 * the object, so no member may be used after calling it.
 */
#include "game/core/download/ResumeDownloader.h"

#include <algorithm>

#include "engine/files/Files.h"
#include "game/core/Numbers.h"
#include "game/core/logging/LogManager.h"

namespace game {

namespace {

constexpr DebugLog<LogTags::DownloadManager> TellOfResuming;

std::string Header(const HttpReply& reply, const char* name)
{
    auto found = reply.headers.find(name);
    return found == reply.headers.end() ? "" : found->second;
}

}  // namespace

// Without a question mark `find` gives `npos`, and the whole text comes back.
std::string WithoutQuery(const std::string& url)
{
    return url.substr(0, url.find('?'));
}

// `temporary` reads the member `path`, as the parameter has been moved from by then. This relies
// on `path` being declared before it.
ResumeDownloader::ResumeDownloader(UrlAndVersion what, std::string path, std::function<void(End)> ended)
    : what(std::move(what)), path(std::move(path)), temporary(this->path + ".temp"), ended(std::move(ended))
{
}

ResumeDownloader::~ResumeDownloader()
{
    // The callbacks of the request hold `this` and must not run after this point.
    if (request) request->Cancel();
}

void ResumeDownloader::ResumeDownload()
{
    row = DownloadMetaDataDao::Instance().FindByPurpose(what.Purpose);
    HttpRequest get{.url = what.Url, .mostBytes = what.MostBytes};
    get.headers["Cache-Control"] = "no-cache";
    if (row) {
        // The file knows better than the row when the game was killed between the two.
        row->DownloadedSize = int(std::max(0L, Files::Size(temporary)));
        // All bytes had come but the file was never moved, so no request is needed. An empty
        // partial file can't match, since rows are only made for sizes above zero.
        if (row->DownloadedSize == row->DownloadSize) return Finish();
        if (row->DownloadedSize > row->DownloadSize) return ended(End::Broken);
        // With 400 of 1000 bytes there, this asks for "bytes=400-1000". Positions count from 0, so
        // the last byte is 999; HTTP cuts an end beyond it to the end of the file. With nothing
        // there, the whole file is asked for.
        if (row->DownloadedSize > 0)
            get.headers["Range"] =
                "bytes=" + std::to_string(row->DownloadedSize) + "-" + std::to_string(row->DownloadSize);
    }
    TellOfResuming("Asking content for {0} from byte {1}", what.Purpose, row ? row->DownloadedSize : 0);
    get.onHead = [this](const HttpReply& head) { ReceiveHead(head); };
    get.onData = [this](std::string_view piece) { ReceiveData(piece); };
    request = Http::Send(std::move(get), [this](const HttpReply& reply) { ReceiveEnd(reply); });
}

void ResumeDownloader::ReceiveHead(const HttpReply& head)
{
    if (head.status == 206) {
        // "bytes 400-999/1000" fits a row with 400 of 1000 bytes. The dash in the comparison keeps
        // 400 from matching 4000. A total that the server leaves open is accepted.
        const std::string range = Header(head, "content-range");
        // Another part than asked for, or of another file.
        if (!row || !range.starts_with("bytes " + std::to_string(row->DownloadedSize) + "-") ||
            !(range.ends_with("/" + std::to_string(row->DownloadSize)) || range.ends_with("/*")))
            ended(End::Broken);
        return;
    }
    // The whole file, whether it was asked for or not.
    const int size = ParseInt(Header(head, "content-length"));
    // The size is what progress and completeness are measured by, so there is no going on without
    // it.
    if (size <= 0) {
        LogManager::Error(
            LogTags::DownloadManager,
            "An error occured during download purpose '{0}' due to {1}. Content-Length and Resume Support is "
            "mandatory for this downlaoder.",
            what.Purpose, "a missing size");
        return ended(End::Failed);
    }
    TellOfResuming("Will download {0} bytes for  '{1}'", size, what.Purpose);
    // The data starts at byte 0 now; appended to old bytes it would make a corrupt file.
    Files::Delete(temporary);
    auto& dao = DownloadMetaDataDao::Instance();
    if (row) dao.DeleteEntity(*row);
    row.emplace();
    row->ContentUrl = WithoutQuery(what.Url);
    row->DownloadSize = size;
    row->Version = what.Version;
    row->Purpose = what.Purpose;
    dao.CreateEntity(*row);
}

void ResumeDownloader::ReceiveData(std::string_view piece)
{
    // Tested before writing: at 900 of 1000 bytes, a piece of 101 is refused.
    if (piece.size() > std::size_t(row->DownloadSize - row->DownloadedSize)) return ended(End::Broken);
    // The file comes before the row. If the game stops between the two, the file is ahead, and
    // `ResumeDownload` takes its size.
    if (!Files::Append(temporary, piece)) {
        LogManager::Error(LogTags::DownloadManager, "An error occured while downloading {0} due to {1}.Cancelling!",
                          what.Purpose, "a file that cannot be written");
        return ended(End::Broken);
    }
    row->Status = DownloadMetaData::Downloading;
    row->DownloadedSize += int(piece.size());
    DownloadMetaDataDao::Instance().UpdateEntity(*row);
}

void ResumeDownloader::ReceiveEnd(const HttpReply& reply)
{
    // The call is over, so the destructor has nothing left to cancel.
    request = nullptr;
    if (reply.result != HttpReply::Result::Finished) {
        TellOfResuming("Response null. Server unreachable? Try again later.");
        return ended(End::Failed);
    }
    if (!reply.Ok()) {
        LogManager::Error(LogTags::DownloadManager, "Unexpected response from server: {0}", reply.status);
        // 416 means that the server can't serve the range asked for, so the partial file is of no
        // use. After other errors it is kept for resuming.
        return ended(reply.status == 416 ? End::Broken : End::Failed);
    }
    if (!row) return ended(End::Failed);  // an empty file
    TellOfResuming("Download for {0} Status: Range {1}/{2}", what.Purpose, row->DownloadedSize, row->DownloadSize);
    // A reply can end properly and still be short, for instance with 900 of 1000 bytes.
    if (row->DownloadedSize != row->DownloadSize) return ended(End::Broken);
    Finish();
}

void ResumeDownloader::Finish()
{
    // Moved before the row says `Finished`, so that the status never runs ahead of the file. If
    // moving fails, the full partial file stays, and the next `ResumeDownload` comes straight back
    // here.
    if (!Files::Move(temporary, path)) return ended(End::Failed);
    row->Status = DownloadMetaData::Finished;
    DownloadMetaDataDao::Instance().UpdateEntity(*row);
    TellOfResuming("Download finished for: {0}", what.Purpose);
    ended(End::Finished);
}

}  // namespace game
