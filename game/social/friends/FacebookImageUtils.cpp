#include "game/social/friends/FacebookImageUtils.h"

#include <algorithm>

#include "engine/drawing/Image.h"
#include "engine/files/Files.h"
#include "game/shell/images/TextureExtensions.h"

namespace game {

namespace {

/// Nobody needs a larger one, and a hostile one may claim any size.
constexpr int LongestSide = 4096;
constexpr long MostBytes = 8 << 20;

std::string FolderOf(FacebookImageUtils::Keep keep)
{
    return Files::HomeFolder() + (keep == FacebookImageUtils::Keep::Long ? "/FacebookImages/" : "/TempFacebookImages/");
}

/// The middle of it, round.
Image CutCircle(const Image& whole)
{
    constexpr int Size = FacebookImageUtils::Size, Radius = Size / 2;
    const std::int64_t shorter = std::min(whole.width, whole.height);
    Image scaled =
        TextureExtensions::ResizePro(whole, int(whole.width * Size / shorter), int(whole.height * Size / shorter));
    Image circle(Size, Size);
    const int left = scaled.width / 2 - Radius, top = scaled.height / 2 - Radius;
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const int right = x - Radius, below = y - Radius;
            if (right * right + below * below < Radius * Radius)
                std::copy_n(scaled.At(left + x, top + y), 4, circle.At(x, y));
        }
    return circle;
}

}  // namespace

bool FacebookImageUtils::SaveCircularImage(const std::string& picturePath, const std::string& purpose, Keep keep)
{
    if (Files::Size(picturePath) > MostBytes) return false;
    const std::string bytes = Files::Read(picturePath).value_or("");
    const int longer = Image::LongerSideOf(bytes);
    if (longer == 0 || longer > LongestSide) return false;
    const Image picture = Image::Decode(bytes, true);
    if (picture.IsEmpty()) return false;
    Files::MakeFolder(FolderOf(keep));
    return Files::Write(FolderOf(keep) + purpose, CutCircle(picture).ToPng());
}

std::optional<std::string> FacebookImageUtils::GetCircularImagePath(const std::string& purpose)
{
    for (Keep keep : {Keep::Long, Keep::Shortly})
        if (const std::string path = FolderOf(keep) + purpose; Files::Exists(path)) return path;
    return {};
}

void FacebookImageUtils::ClearTemporaryImages()
{
    Files::DeleteFolder(FolderOf(Keep::Shortly));
}

void FacebookImageUtils::ClearFacebookImages()
{
    Files::DeleteFolder(FolderOf(Keep::Long));
}

bool FacebookImageUtils::IsPlain(const std::string& id)
{
    constexpr std::size_t Longest = 64;
    return !id.empty() && id.size() <= Longest && std::ranges::all_of(id, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
    });
}

}  // namespace game
