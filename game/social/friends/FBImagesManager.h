#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/drawing/Sprite.h"
#include "game/core/Service.h"
#include "game/social/friends/FacebookImageUtils.h"
#include "game/social/network/SocialNetwork.h"

namespace game {

/// The faces of the player's friends: each is fetched once, and read once in a run.
class FBImagesManager : public Service<FBImagesManager> {
public:
    using Keep = FacebookImageUtils::Keep;

    /// A round picture of who has this id in the social network; null for who has none, or when it can't be fetched.
    Question<SpriteRef> DownloadUserImage(const std::string& personId, Keep keep = Keep::Long);
    /// Nobody looks any more at those that were asked for with this `keep`: who waits for one so gets none.
    void AbortDownloads(Keep keep);
    /// The device knows no faces any more.
    void ForgetPictures();

private:
    Routine Fetch(std::string personId, std::string purpose, Keep keep);
    RoutineFor<bool> Download(std::string personId, std::string purpose);
    RoutineFor<Image> Cut(std::string purpose, Keep keep);

    struct Asker {
        Keep keep;
        std::function<void(SpriteRef)> answer;
    };
    /// By purpose, as long as it is being fetched.
    std::map<std::string, std::vector<Asker>> waiting;
    std::map<std::string, SpriteRef> cache;
    bool isCutting = false;
};

}  // namespace game
