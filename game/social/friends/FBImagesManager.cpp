#include "game/social/friends/FBImagesManager.h"

#include "game/backend/calls/NetworkHelper.h"
#include "game/core/download/DownloadManager.h"
#include "game/core/download/DownloadPurposes.h"
#include "game/core/logging/LogManager.h"
#include "game/social/friends/FBFriendsManager.h"

namespace game {

SpriteRef FBImagesManager::Find(const std::string& purpose)
{
    if (auto found = cache.find(purpose); found != cache.end()) return found->second;
    auto path = FacebookImageUtils::GetCircularImagePath(purpose);
    SpriteRef picture = path ? Sprites::FromFile(*path) : nullptr;
    if (picture) cache[purpose] = picture;
    return picture;
}

Question<SpriteRef> FBImagesManager::DownloadUserImage(const std::string& personId, Keep keep)
{
    Question<SpriteRef> question;
    Answerer answer = question.Answerer();
    if (!FacebookImageUtils::IsPlain(personId)) return question;
    const std::string purpose = DownloadPurposes::GetPurposeFbId(personId);
    if (SpriteRef picture = Find(purpose); picture || cache.contains(purpose)) {
        answer(picture);
        return question;
    }
    std::vector<Answerer>& others = waiting[purpose];
    others.push_back(std::move(answer));
    if (others.size() == 1) RoutineRunner::Instance().Start(Fetch(personId, purpose, keep), nullptr);
    return question;
}

Routine FBImagesManager::Fetch(std::string personId, std::string purpose, Keep keep)
{
    constexpr int MostTries = 3;
    // Of friends the network has told where their pictures are.
    const FacebookFriend* known = FBFriendsManager::Instance().Find(personId);
    const std::string address = known ? known->ImagePath : SocialNetwork::Current->PictureOf(personId);
    DownloadManager& downloads = DownloadManager::Instance();
    bool isThere = false;
    for (int tries = 0; !address.empty() && tries < MostTries && !isThere && waiting.contains(purpose); ++tries) {
        downloads.StartOrResumeDownload(purpose, address, address);
        Question<bool> finished;
        co_await downloads.ShowProgress({}, finished.Answerer(), {purpose});
        isThere = finished.Answer();
    }
    if (!waiting.contains(purpose)) co_return;
    if (isThere && !FacebookImageUtils::SaveCircularImage(downloads.GetPath(purpose), purpose, keep))
        LogManager::Warning(LogTags::FacebookImageUtils, "Can not process the image of {0}", personId);
    downloads.DeleteFile(purpose);
    SpriteRef picture = Find(purpose);
    // Most who have none now won't have one in this run.
    if (!picture && NetworkHelper::IsThereConnection()) cache[purpose] = nullptr;
    for (const Answerer& answer : std::exchange(waiting[purpose], {}))
        answer(picture);
    waiting.erase(purpose);
}

void FBImagesManager::AbortDownloads()
{
    waiting.clear();
    DownloadManager::Instance().AbortAll(DownloadPurposes::GetPurposeFbId(""));
}

void FBImagesManager::ForgetPictures()
{
    AbortDownloads();
    cache.clear();
    FacebookImageUtils::ClearTemporaryImages();
    FacebookImageUtils::ClearFacebookImages();
}

}  // namespace game
