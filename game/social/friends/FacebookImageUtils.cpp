/*
 * Turns downloaded pictures into small round ones, saves them in one of two folders, and reads
 * them back. SaveCircularImage and ReadCircularImage hand their work to a background job and
 * answer through a Question. The two folders differ only in how long their files are kept, and a
 * search looks into both. A shared counter of clearings ties the jobs to the Clear methods, so
 * that a job begun before a clearing writes no file after it.
 */
#include "game/social/friends/FacebookImageUtils.h"

#include <algorithm>
#include <atomic>
#include <cstring>
#include <mutex>

#include "engine/files/Files.h"
#include "game/core/jobs/NativeThreadHelper.h"
#include "game/shell/images/TextureExtensions.h"

namespace game {

namespace {

/// Nobody needs a larger one, and a hostile one may claim any size.
constexpr int LongestSide = 4096;

std::string FolderOf(FacebookImageUtils::Keep keep)
{
    return Files::HomeFolder() + (keep == FacebookImageUtils::Keep::Long ? "/FacebookImages/" : "/TempFacebookImages/");
}

/// Its middle, as wide as it is high.
void CutSquare(Image& image)
{
    const int side = std::min(image.width, image.height);
    // A picture of 300 by 200 gives a side of 200, a left of 50 and a top of 0.
    const int left = (image.width - side) / 2, top = (image.height - side) / 2;
    const std::size_t row = std::size_t(side) * 4;
    // The rows move towards the front of the same buffer. A row's new place is never behind its
    // old one, so going from top to bottom overwrites nothing still to be read; the two places may
    // overlap, hence memmove.
    for (int y = 0; y < side; ++y)
        std::memmove(&image.pixels[std::size_t(y) * row], image.At(left, top + y), row);
    image.pixels.resize(std::size_t(side) * row);
    image.width = image.height = side;
}

Image CutCircle(Image whole)
{
    constexpr int Size = FacebookImageUtils::Size, Radius = Size / 2;
    CutSquare(whole);
    Image scaled = TextureExtensions::ResizePro(whole, Size, Size);
    Image circle(Size, Size);
    for (int y = 0; y < Size; ++y)
        for (int x = 0; x < Size; ++x) {
            const int right = x - Radius, below = y - Radius;
            // With a radius of 50, the pixel at x 0, y 50 gives 2500 and is left out, while its
            // neighbour at x 1 gives 2401 and is copied.
            if (right * right + below * below < Radius * Radius) std::copy_n(scaled.At(x, y), 4, circle.At(x, y));
        }
    return circle;
}

/// Empty when it is no picture, or far too large.
Image ReadDownload(const std::string& path)
{
    const std::string bytes = Files::Read(path).value_or("");
    // The size is found before decoding, so a small file that claims a huge picture isn't
    // unpacked. Zero stands for no picture.
    const int longer = Image::LongerSideOf(bytes);
    return longer == 0 || longer > LongestSide ? Image() : Image::Decode(bytes, true);
}

/// What is still being cut when the pictures are thrown away isn't written any more.
class Folders {
public:
    /// Waits for no disk.
    int Cleared() const { return cleared; }
    void Clear(FacebookImageUtils::Keep keep)
    {
        // Counted before the lock is taken: a write already under way ends first and its file is
        // deleted below, and one that comes later sees the new number and gives up. Both folders
        // share the count, so clearing one also stops pending writes to the other.
        ++cleared;
        std::lock_guard guard(lock);  // one may just be written
        Files::DeleteFolder(FolderOf(keep));
    }
    void Write(int clearedBefore, const std::string& folder, const std::string& name, const std::string& content)
    {
        std::lock_guard guard(lock);
        if (cleared != clearedBefore) return;
        Files::MakeFolder(folder);
        Files::Write(folder + name, content);
    }

private:
    std::mutex lock;
    std::atomic<int> cleared = 0;
} folders;

Question<Image> InBackground(std::function<Image()> job)
{
    Question<Image> question;
    NativeThreadHelper::DoJobAsync<Image>(std::move(job), question.Answerer());
    return question;
}

}  // namespace

Question<Image> FacebookImageUtils::SaveCircularImage(const std::string& picturePath, const std::string& purpose,
                                                      Keep keep)
{
    // The folder and the count are taken now, on the caller's side. Read inside the job, the count
    // could already include a clearing that should stop it.
    return InBackground([picturePath, purpose, folder = FolderOf(keep), cleared = folders.Cleared()] {
        Image picture = ReadDownload(picturePath);
        if (picture.IsEmpty()) return picture;
        Image circle = CutCircle(std::move(picture));
        // The file is made before Premultiply changes the colours, so it holds them as they were
        // cut.
        folders.Write(cleared, folder, purpose, circle.ToPng());
        circle.Premultiply();
        return circle;
    });
}

Question<Image> FacebookImageUtils::ReadCircularImage(const std::string& purpose)
{
    return InBackground([path = GetCircularImagePath(purpose)] {
        return path ? Image::Decode(Files::Read(*path).value_or(""), false) : Image();
    });
}

std::optional<std::string> FacebookImageUtils::GetCircularImagePath(const std::string& purpose)
{
    for (Keep keep : {Keep::Long, Keep::Shortly})
        if (const std::string path = FolderOf(keep) + purpose; Files::Exists(path)) return path;
    return {};
}

void FacebookImageUtils::ClearTemporaryImages()
{
    folders.Clear(Keep::Shortly);
}

void FacebookImageUtils::ClearFacebookImages()
{
    folders.Clear(Keep::Long);
}

bool FacebookImageUtils::IsPlain(const std::string& id)
{
    constexpr std::size_t Longest = 64;
    // The id goes into a file's name, so only ASCII letters, digits, hyphens and underscores pass:
    // "ab_1" does, "a/b" doesn't.
    return !id.empty() && id.size() <= Longest && std::ranges::all_of(id, [](char c) {
        return (c >= '0' && c <= '9') || (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || c == '-' || c == '_';
    });
}

}  // namespace game
