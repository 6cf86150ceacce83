#include "engine/drawing/frame/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/core/Clock.h"
#include "engine/core/Jobs.h"
#include "engine/core/Lateness.h"
#include "engine/drawing/frame/Graphics.h"

namespace engine {

namespace {

std::vector<Texture*>& AllTextures()
{
    static auto* all = new std::vector<Texture*>;
    return *all;
}

/// What is to get to the graphics side, the first one first.
std::vector<PictureTexture*>& Waiting()
{
    static auto* waiting = new std::vector<PictureTexture*>;
    return *waiting;
}

/// In one frame. Some drivers take it all at once and work on it later.
constexpr std::chrono::milliseconds SendingTime{3}, SendingTimeBeforePlay{8};
constexpr long SendingBytes = 4'500'000;
/// Between two looks at the clock.
constexpr int SliceBytes = 1 << 18;
/// Pictures that are read and not sent yet: that takes up memory.
constexpr size_t MostRead = 6;
/// Of all pictures on the graphics side, those left out that were seen a moment ago. The map takes 92 million with all
/// its pages: with less room, each page would wait for its pictures whenever it is opened.
constexpr long MostBytes = 95'000'000;
constexpr double Moment = 1;
/// Where pictures come late, one that nobody has asked for since then has to come again.
constexpr double ForgottenAfter = 10;
/// Such pictures stay.
constexpr long FewBytes = 1'500'000;

bool MayHaveSmallerCopies(int width, int height)
{
    if (std::has_single_bit(unsigned(width)) && std::has_single_bit(unsigned(height))) return true;
    static const bool any = [] {
        auto* extensions = reinterpret_cast<const char*>(glGetString(GL_EXTENSIONS));
        return extensions && std::strstr(extensions, "GL_OES_texture_npot");
    }();
    return any;
}

/// The picture with its smaller copies, down to one pixel. Any thread.
std::vector<Image> WithSmallerCopies(Image image)
{
    if (image.IsEmpty()) image = Image(1, 1);
    std::vector<Image> levels;
    levels.push_back(std::move(image));
    while (levels.back().width > 1 || levels.back().height > 1)
        levels.push_back(levels.back().Halved());
    return levels;
}

}  // namespace

Texture::Texture(bool holdsLetters) : holdsLetters(holdsLetters), place(int(AllTextures().size()))
{
    AllTextures().push_back(this);
}

Texture::~Texture()
{
    Free();
    Texture* last = AllTextures().back();
    AllTextures()[last->place = place] = last;
    AllTextures().pop_back();
}

void Texture::Bind()
{
    if (handle) return glBindTexture(GL_TEXTURE_2D, handle);
    glGenTextures(1, &handle);
    glBindTexture(GL_TEXTURE_2D, handle);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
    glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
}

unsigned Texture::Handle()
{
    if (IsCurrent()) return handle;
    Bind();
    Upload();
    uploaded = true;
    return handle;
}

void Texture::Free()
{
    if (handle && Graphics::IsOpen()) glDeleteTextures(1, &handle);
    handle = 0;
    uploaded = false;
}

void Texture::FreeAll()
{
    for (Texture* texture : AllTextures())
        texture->Free();
}

PictureTexture::PictureTexture(std::function<Image()> read, Source source) : source(source), read(std::move(read)) {}

PictureTexture::~PictureTexture()
{
    allBytes -= bytes;
    StopWaiting();
}

bool PictureTexture::IsReady()
{
    const double before = std::exchange(seen, Clock::RealTime());
    if (source == Source::AtHand) return true;
    if (Lateness::IsOn()) return HasCome(seen - before);
    if (uploaded) return true;
    if (!std::exchange(isWaiting, true)) {
        Waiting().push_back(this);
        ReadNext();
    }
    return false;
}

bool PictureTexture::HasCome(double unseen)
{
    static long serial = 0;
    if (comes == 0 || unseen > ForgottenAfter) comes = seen + Lateness::Seconds(Lateness::Of::Picture, ++serial);
    return seen >= comes;
}

void PictureTexture::StopWaiting()
{
    if (std::exchange(isWaiting, false)) std::erase(Waiting(), this);
}

void PictureTexture::ReadNext()
{
    const auto& waiting = Waiting();
    for (size_t i = 0; i < std::min(MostRead, waiting.size()); ++i)
        if (waiting[i]->levels.empty() && !waiting[i]->reading.valid()) waiting[i]->StartReading();
}

void PictureTexture::StartReading()
{
    auto work =
        std::make_shared<std::packaged_task<std::vector<Image>()>>([read = read] { return WithSmallerCopies(read()); });
    reading = work->get_future();
    Jobs::Run([work] { (*work)(); });
}

bool PictureTexture::IsRead() const
{
    return !levels.empty() ||
           (reading.valid() && reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready);
}

void PictureTexture::MakeRoom()
{
    if (allBytes <= MostBytes) return;
    std::vector<PictureTexture*> unseen;
    for (Texture* texture : AllTextures())
        if (auto* picture = dynamic_cast<PictureTexture*>(texture);
            picture && picture->uploaded && picture->bytes > FewBytes && Clock::RealTime() - picture->seen > Moment)
            unseen.push_back(picture);
    std::ranges::sort(unseen, {}, &PictureTexture::seen);
    for (PictureTexture* picture : unseen) {
        if (allBytes <= MostBytes) return;
        picture->Free();
    }
}

void PictureTexture::WorkOn(bool isPlayed)
{
    // Who waits for a picture asks in each frame: what was asked for in advance lets it go first.
    std::ranges::sort(Waiting(), {}, [](PictureTexture* next) { return std::pair(-next->seen, next); });
    const auto time = isPlayed ? SendingTime : SendingTimeBeforePlay;
    Allowance allowance{std::chrono::steady_clock::now() + time, SendingBytes};
    const std::vector<PictureTexture*> waiting = Waiting();
    for (PictureTexture* next : waiting) {
        if (!allowance.IsLeft()) break;
        if (!next->IsRead()) continue;
        next->Bind();
        next->Send(allowance);
    }
    ReadNext();
    MakeRoom();
}

void PictureTexture::Upload()
{
    Allowance all;
    Send(all);
}

void PictureTexture::Send(Allowance& allowance)
{
    if (levels.empty()) {
        levels = reading.valid() ? reading.get() : WithSmallerCopies(read());
        if (!MayHaveSmallerCopies(levels[0].width, levels[0].height)) levels.resize(1);
        for (const Image& level : levels)
            bytes += long(level.pixels.size());
        allBytes += bytes;
        if (Graphics::IsLive()) MakeRoom();  // elsewhere nobody tells what is seen
        // Told first: drivers then make room for all of them at once.
        if (levels.size() > 1) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
        for (size_t i = 0; i < levels.size(); ++i)
            glTexImage2D(GL_TEXTURE_2D, int(i), GL_RGBA, levels[i].width, levels[i].height, 0, GL_RGBA,
                         GL_UNSIGNED_BYTE, nullptr);
        sentLevels = 0;
        sentRows = 0;
    }
    for (; sentLevels < levels.size(); ++sentLevels, sentRows = 0) {
        Image& level = levels[sentLevels];
        const int slice = std::max(1, SliceBytes / (level.width * 4));
        for (; sentRows < level.height; sentRows += slice) {
            if (!allowance.IsLeft()) return;
            const int rows = std::min(slice, level.height - sentRows);
            glTexSubImage2D(GL_TEXTURE_2D, int(sentLevels), 0, sentRows, level.width, rows, GL_RGBA, GL_UNSIGNED_BYTE,
                            level.At(0, sentRows));
            allowance.bytes -= long(rows) * level.width * 4;
        }
    }
    levels.clear();
    levels.shrink_to_fit();
    uploaded = true;
    StopWaiting();
}

void PictureTexture::Free()
{
    Texture::Free();
    allBytes -= std::exchange(bytes, 0);
    levels.clear();
    StopWaiting();
}

Texture& WhiteTexture()
{
    static auto* white = new PictureTexture(
        [] {
            Image image(4, 4);  // like any other: some drivers make a program anew for a texture without smaller copies
            image.pixels.assign(image.pixels.size(), 255);
            return image;
        },
        PictureTexture::Source::AtHand);
    return *white;
}

}  // namespace engine
