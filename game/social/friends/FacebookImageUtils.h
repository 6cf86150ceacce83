#pragma once
#include <optional>
#include <string>

#include "engine/drawing/Image.h"
#include "engine/routines/Question.h"
#include "game/Prelude.h"

namespace game {

/// The round pictures of people, as files of the player's device. They are read, cut and written in the background.
class FacebookImageUtils {
public:
    static constexpr int Size = 100;
    /// Of a file that is worth its download.
    static constexpr long MostBytes = 8 << 20;

    /// Kept until the player signs out, or only until the next start.
    enum class Keep { Long, Shortly };
    /// Cuts a circle out of a downloaded picture; an empty one when it is none, or far too large.
    static Question<Image> SaveCircularImage(const std::string& picturePath, const std::string& purpose, Keep keep);
    /// One that was saved; empty when there is none.
    static Question<Image> ReadCircularImage(const std::string& purpose);
    /// Of a purpose of `DownloadPurposes`; nothing when there is none yet.
    static std::optional<std::string> GetCircularImagePath(const std::string& purpose);

    static void ClearTemporaryImages();
    static void ClearFacebookImages();

    /// Whether files may be called by this id: others can't have a picture.
    static bool IsPlain(const std::string& id);
};

}  // namespace game
