#pragma once
#include <optional>
#include <string>

#include "game/Prelude.h"

namespace game {

/// The round pictures of people, as files of the player's device.
class FacebookImageUtils {
public:
    static constexpr int Size = 100;

    /// Kept until the player signs out, or only until the next start.
    enum class Keep { Long, Shortly };
    /// Cuts a circle out of a downloaded picture. False when it is none, or far too large.
    static bool SaveCircularImage(const std::string& picturePath, const std::string& purpose, Keep keep);
    /// Of a purpose of `DownloadPurposes`; nothing when there is none yet.
    static std::optional<std::string> GetCircularImagePath(const std::string& purpose);

    static void ClearTemporaryImages();
    static void ClearFacebookImages();

    /// Whether files may be called by this id: others can't have a picture.
    static bool IsPlain(const std::string& id);
};

}  // namespace game
