/*
 * Fetches test levels, sounds and a picture over HTTP, puts them in the home folder and reads the
 * list of levels back. Archives are written to a file, unpacked by a background job and then
 * deleted. Each download ends by calling its callback once with a text for the screen, whether it
 * worked or not. The levels can be read once their folder has been replaced, which is why the
 * callback comes last.
 */
#include "game/shell/levelloader/OnlineLevels.h"

#include <algorithm>
#include <nlohmann/json.hpp>

#include "engine/files/Files.h"
#include "engine/network/Http.h"
#include "game/Prelude.h"
#include "game/core/identity/Settings.h"
#include "game/core/jobs/NativeThreadHelper.h"
#include "game/core/jobs/SimpleZip.h"
#include "game/core/logging/LogManager.h"
#include "game/shell/audio/AudioManager.h"
#include "game/shell/levelloader/LevelLoaderController.h"

namespace game {

namespace {

std::string Administration(const std::string& page)
{
    return Settings::Get("AdministrationAddress", "") + page;
}

// Turns a reply into the text for the screen. A request that finished with a bad status shows the
// number, such as 404; one that broke off in another way shows the error text.
std::string Outcome(const HttpReply& reply)
{
    switch (reply.result) {
        case HttpReply::Result::Finished:
            if (reply.Ok()) return "Download Completed: \n";
            return "Download failed for request with error " + std::to_string(reply.status);
        case HttpReply::Result::ConnectTimeout:
            return "Download Connection TimedOut";
        case HttpReply::Result::RequestTimeout:
            return "Download TimedOut";
        default:
            return "Download failed for request with error " + reply.error;
    }
}

/// Replaces the folder by an archive, or by a folder in it, in the background; `done` gets whether all of it worked.
void Unpack(const std::string& content, const std::string& zipPath, const std::string& folder, const std::string& part,
            std::function<void(bool)> done)
{
    // The unpacking works on a path, so the content goes to disk first. If that fails, no job
    // starts and the old folder stays.
    if (!Files::Write(zipPath, content)) return done(false);
    // Both functions hold copies of the paths and the callback, because they run after this call
    // has returned.
    NativeThreadHelper::DoJobAsync<int>([=] { return SimpleZip::replaceFolder(zipPath, folder, part); },
                                        [=](int result) {
                                            // The archive is removed whatever the result, so
                                            // failed attempts leave none behind.
                                            Files::Delete(zipPath);
                                            LogManager::Debug(LogTags::LevelLoader,
                                                              "Unzipping resulted with {0}: From {1} to {2}", result,
                                                              zipPath, folder);
                                            // A result of 0 is the only one that counts as
                                            // success.
                                            done(result == 0);
                                        });
}

}  // namespace

// Each download replaces this folder as a whole, so nothing else should be kept in it.
std::string OnlineLevels::Folder()
{
    return Files::HomeFolder() + "/onlinelevels";
}

// Gives an empty list both when there is no description file, without a log line, and when it
// cannot be parsed, with one.
std::vector<OnlineLevels::JsonDescriptionData> OnlineLevels::Read()
{
    std::vector<JsonDescriptionData> levels;
    auto text = Files::Read(Folder() + "/desc.json");
    if (!text) return levels;
    try {
        const auto description = nlohmann::json::parse(*text);
        // A missing key or a value of the wrong type throws, so a single bad entry ends the
        // reading.
        for (auto& level : description.at("list"))
            levels.push_back({level.at("fileName"), level.at("description")});
    } catch (const std::exception& error) {
        LogManager::Error(LogTags::LevelLoader, "The list of test levels cannot be read: {0}", error.what());
        // Entries already read are dropped too, as a partial list would shift the places from
        // which level numbers are worked out.
        return {};
    }
    // The controller counts places in this order, so changing it changes which number a level
    // gets.
    std::ranges::sort(levels, {}, &JsonDescriptionData::description);
    return levels;
}

// The name comes from the downloaded list and may point elsewhere; an empty result tells the
// caller that there is no path inside the folder.
std::string OnlineLevels::PathOf(const JsonDescriptionData& level)
{
    return Files::Inside(Folder(), level.fileName).value_or("");
}

void OnlineLevels::Download(Done done)
{
    Http::Send({.url = Administration("online")}, [done = std::move(done)](const HttpReply& reply) {
        if (!reply.Ok()) return done(Outcome(reply));
        // The text is made now and copied, because the reply is only borrowed for this handler
        // while the unpacking ends later.
        Unpack(
            reply.body, Files::HomeFolder() + "/onlinelevels.zip", Folder(), "",
            [=, text = Outcome(reply)](bool ok) { done(ok ? text : "The archive of test levels cannot be unpacked"); });
    });
}

void OnlineLevels::DownloadAudioFiles(Done done)
{
    // The header asks caches on the way to check for a newer archive instead of answering with a
    // stored one.
    HttpRequest request{.url = Administration("online/getAudioZip"), .headers = {{"Cache-Control", "no-cache"}}};
    Http::Send(std::move(request), [done = std::move(done)](const HttpReply& reply) {
        // Every failure of this download is logged and shown with the same words. It holds its own
        // copy of the callback, so it can also be used after unpacking.
        auto fail = [done](const std::string& reason) {
            LogManager::Error(LogTags::LevelLoader, "Error Downloading audio files:{0}", reason);
            done(reason);
        };
        if (!reply.Ok()) return fail(Outcome(reply));
        const std::string& home = Files::HomeFolder();
        Unpack(reply.body, home + "/audio.zip", home + "/temp_audio", "temp_audio",
               [=, text = Outcome(reply)](bool ok) {
                   if (!ok) return fail("The archive of sounds cannot be unpacked");
                   // Runs only once the folder has been replaced, and before the screen is told of
                   // the success.
                   AudioManager::ProcessDownloadedAudioFiles();
                   done(text);
               });
    });
}

void OnlineLevels::DownloadMarketingBackgroundImage(Done done)
{
    HttpRequest request{.url = Settings::Get("MarketingImageAddress", ""),
                        .user = Settings::Get("MarketingImageUser", ""),
                        .password = Settings::Get("MarketingImagePassword", "")};
    Http::Send(std::move(request), [done = std::move(done)](const HttpReply& reply) {
        std::string path = Files::HomeFolder() + LevelLoaderController::MarketingBackgroundImagePath;
        // A failed request skips the writing, so an earlier picture stays, and the line below
        // reports it. Only a good reply that cannot be written gets this message.
        if (reply.Ok() && !Files::Write(path, reply.body)) return done("The picture cannot be stored");
        done(Outcome(reply));
    });
}

}  // namespace game
