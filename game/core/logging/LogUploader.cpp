/*
 * Uploads a log file as a multipart form in one POST request and tells the caller the outcome
 * together with the random name it was sent under.
 */
#include "game/core/logging/LogUploader.h"

#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "game/core/identity/ShortGuid.h"

namespace game {

void LogUploader::Upload(const std::string& path, const std::string& crmId, UploadComplete afterUpload) const
{
    const std::string name = ShortGuid::Hyphenated(ShortGuid::NewGuid()) + ".zip";
    const auto log = engine::Files::Read(path);
    // Nothing is sent without a file; the callback then runs at once, inside this call.
    if (!log) {
        if (afterUpload) afterUpload(false, name);
        return;
    }
    // Must not occur in the content, or the receiver would cut a part there; a new GUID makes that
    // all but impossible.
    const std::string boundary = "form-" + ShortGuid::Hyphenated(ShortGuid::NewGuid());
    auto part = [&](const std::string& about, const std::string& content) {
        return "--" + boundary + "\r\nContent-Disposition: form-data; " + about + "\r\n\r\n" + content + "\r\n";
    };
    engine::HttpRequest request{.method = "POST", .url = uploadUrl};
    request.headers["Content-Type"] = "multipart/form-data; boundary=" + boundary;
    // The last boundary has two more dashes behind it, which mark the end of the form.
    request.body = part("name=\"filename\"", name) + part("name=\"crmId\"", crmId) +
                   part("name=\"log\"; filename=\"" + path + "\"\r\nContent-Type: text/plain", *log) + "--" + boundary +
                   "--\r\n";
    request.requestSeconds = UploadTimeout;
    engine::Http::Send(std::move(request),
                       [name, afterUpload = std::move(afterUpload)](const engine::HttpReply& reply) {
                           if (afterUpload) afterUpload(reply.Ok(), name);
                       });
}

}  // namespace game
