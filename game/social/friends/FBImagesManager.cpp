/*
 * Gets round pictures of people, from memory, from the device or from the network, in this order.
 * Askers for the same person gather in one list while a single Fetch works for them, and all who
 * are still in it get the same picture. Fetch reads a saved circle first; failing that, Download
 * brings the file, Cut makes the circle, and the raw file is deleted. An emptied list is how the
 * work learns that nobody wants it any more.
 */
#include "game/social/friends/FBImagesManager.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/core/download/DownloadManager.h"
#include "game/core/download/DownloadPurposes.h"
#include "game/core/logging/LogManager.h"
#include "game/social/friends/FBFriendsManager.h"

namespace game {

Question<SpriteRef> FBImagesManager::DownloadUserImage(const std::string& personId, Keep keep)
{
    Question<SpriteRef> question;
    std::function<void(SpriteRef)> answer = question.Answerer();
    if (!FacebookImageUtils::IsPlain(personId)) return question;
    const std::string purpose = DownloadPurposes::GetPurposeFbId(personId);
    // A stored null counts as known too, so someone without a picture isn't looked up again.
    if (auto known = cache.find(purpose); known != cache.end()) {
        answer(known->second);
        return question;
    }
    // Must be asked before the next line, which creates the entry; afterwards it would be true for
    // everybody and no Fetch would start.
    const bool isBeingFetched = waiting.contains(purpose);
    waiting[purpose].push_back({keep, std::move(answer)});
    // The first asker's keep decides the folder for all who join later.
    if (!isBeingFetched) RoutineRunner::Instance().Start(Fetch(personId, purpose, keep), nullptr);
    return question;
}

Routine FBImagesManager::Fetch(std::string personId, std::string purpose, Keep keep)
{
    Image face = co_await FacebookImageUtils::ReadCircularImage(purpose);
    if (face.IsEmpty()) {
        if (co_await Download(personId, purpose)) face = co_await Cut(purpose, keep);
        DownloadManager::Instance().DeleteFile(purpose);  // also a part of one
    }
    // Taken out before the answers run, so an asker that asks again from its answer doesn't join a
    // list that is already being served.
    const std::vector<Asker> askers = waiting.extract(purpose).mapped();
    if (askers.empty()) co_return;
    SpriteRef picture = face.IsEmpty() ? nullptr : Sprites::FromImage(std::move(face), purpose);
    // Most who have none now won't have one in this run.
    if (picture || NetworkHelper::IsThereConnection()) cache[purpose] = picture;
    for (const Asker& asker : askers)
        asker.answer(picture);
}

RoutineFor<bool> FBImagesManager::Download(std::string personId, std::string purpose)
{
    constexpr int MostTries = 3;
    // Of friends the network has told where their pictures are.
    const FacebookFriend* known = FBFriendsManager::Instance().Find(personId);
    const std::string address = known ? known->ImagePath : SocialNetwork::Current->PictureOf(personId);
    if (address.empty()) co_return false;
    DownloadManager& downloads = DownloadManager::Instance();
    // At most three tries, and none once the askers are gone: an aborted download would otherwise
    // be started again.
    for (int tries = 0; tries < MostTries && !waiting[purpose].empty(); ++tries) {
        downloads.StartOrResumeDownload(purpose, address, address, FacebookImageUtils::MostBytes);
        Question<bool> finished;
        co_await downloads.ShowProgress({}, finished.Answerer(), {purpose});
        if (finished.Answer()) co_return true;
    }
    co_return false;
}

RoutineFor<Image> FBImagesManager::Cut(std::string purpose, Keep keep)
{
    // One at a time: a hostile one takes up room and time.
    while (std::exchange(isCutting, true))
        co_await NextFrame{};
    // Whoever gets here has set the flag itself; the others see it set and look again in the next
    // frame. It has to be cleared once the cutting is over, or they would wait for good.
    const std::string path = DownloadManager::Instance().GetPath(purpose);
    Image face = co_await FacebookImageUtils::SaveCircularImage(path, purpose, keep);
    isCutting = false;
    if (face.IsEmpty()) LogManager::Warning(LogTags::FacebookImageUtils, "Can not process the image of {0}", purpose);
    co_return face;
}

void FBImagesManager::AbortDownloads(Keep keep)
{
    for (auto& [purpose, askers] : waiting) {
        // The entry stays even when it is empty, since Fetch still extracts it at its end.
        std::erase_if(askers, [=](const Asker& asker) { return asker.keep == keep; });
        if (askers.empty()) DownloadManager::Instance().Abort(purpose);
    }
}

void FBImagesManager::ForgetPictures()
{
    // Emptied before the downloads are aborted, so that Download doesn't try again and Fetch finds
    // nobody and leaves the cache alone.
    for (auto& [purpose, askers] : waiting)
        askers.clear();
    DownloadManager::Instance().AbortAll(DownloadPurposes::GetPurposeFbId(""));
    cache.clear();
    FacebookImageUtils::ClearTemporaryImages();
    FacebookImageUtils::ClearFacebookImages();
}

}  // namespace game
