#pragma once
#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "engine/network/Http.h"
#include "game/Prelude.h"
#include "game/core/download/DownloadMetaDataDao.h"

namespace game {

struct UrlAndVersion {
    /// May hold a token: only for requests.
    std::string Url;
    std::string Version, Purpose;
    /// A larger file fails.
    long MostBytes = 256 << 20;
};

/// Fetches one file, from where the last try ended, into `path` + ".temp" and then to `path`. Its row in the database
/// says how far it is. Letting go of it ends it without a word.
class ResumeDownloader {
public:
    enum class End {
        Finished,
        /// What has come so far is kept for the next try.
        Failed,
        /// What has come so far is useless.
        Broken
    };

    /// `ended` may let go of the downloader.
    ResumeDownloader(UrlAndVersion what, std::string path, std::function<void(End)> ended);
    ~ResumeDownloader();

    void ResumeDownload();
    const UrlAndVersion& What() const { return what; }

private:
    void ReceiveHead(const HttpReply& head);
    void ReceiveData(std::string_view piece);
    void ReceiveEnd(const HttpReply& reply);
    void Finish();

    const UrlAndVersion what;
    const std::string path, temporary;
    const std::function<void(End)> ended;
    std::optional<DownloadMetaData> row;
    std::shared_ptr<Http::Call> request;
};

/// An address as it may be logged and stored: without the query, which can hold a token.
std::string WithoutQuery(const std::string& url);

}  // namespace game
