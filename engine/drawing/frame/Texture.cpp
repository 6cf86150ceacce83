#include "engine/drawing/frame/Texture.h"

#include <GLES2/gl2.h>

#include <algorithm>
#include <bit>
#include <cstring>

#include "engine/core/Jobs.h"
#include "engine/drawing/frame/Graphics.h"

namespace engine {

namespace {

std::vector<Texture*>& AllTextures()
{
    static auto* all = new std::vector<Texture*>;
    return *all;
}

/// What is waiting to get to the graphics side, the first one first.
std::vector<PictureTexture*>& Prepared()
{
    static auto* waiting = new std::vector<PictureTexture*>;
    return *waiting;
}

/// In one frame.
constexpr std::chrono::milliseconds SendingTime{3};
/// Between two looks at the clock.
constexpr int SliceBytes = 1 << 18;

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

Texture::Texture() : place(int(AllTextures().size()))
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

PictureTexture::~PictureTexture()
{
    std::erase(Prepared(), this);
}

void PictureTexture::Prepare()
{
    if (uploaded || reading.valid() || !levels.empty()) return;
    auto work =
        std::make_shared<std::packaged_task<std::vector<Image>()>>([read = read] { return WithSmallerCopies(read()); });
    reading = work->get_future();
    Jobs::Run([work] { (*work)(); });
    Prepared().push_back(this);
}

void PictureTexture::SendPrepared()
{
    const auto end = std::chrono::steady_clock::now() + SendingTime;
    std::vector<PictureTexture*>& waiting = Prepared();
    for (size_t i = 0; i < waiting.size() && std::chrono::steady_clock::now() < end;) {
        PictureTexture& next = *waiting[i];
        const bool isRead =
            !next.reading.valid() || next.reading.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
        if (!next.uploaded && isRead) {
            next.Bind();
            next.Send(end);
        }
        if (next.uploaded)
            waiting.erase(waiting.begin() + long(i));
        else
            ++i;
    }
}

void PictureTexture::Upload()
{
    Send(std::chrono::steady_clock::time_point::max());
}

void PictureTexture::Send(std::chrono::steady_clock::time_point end)
{
    if (levels.empty()) {
        levels = reading.valid() ? reading.get() : WithSmallerCopies(read());
        if (!MayHaveSmallerCopies(levels[0].width, levels[0].height)) levels.resize(1);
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
            if (std::chrono::steady_clock::now() >= end) return;
            glTexSubImage2D(GL_TEXTURE_2D, int(sentLevels), 0, sentRows, level.width,
                            std::min(slice, level.height - sentRows), GL_RGBA, GL_UNSIGNED_BYTE, level.At(0, sentRows));
        }
    }
    if (levels.size() > 1) glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR_MIPMAP_LINEAR);
    levels.clear();
    levels.shrink_to_fit();
    uploaded = true;
}

void PictureTexture::Free()
{
    Texture::Free();
    levels.clear();
    std::erase(Prepared(), this);
}

Texture& WhiteTexture()
{
    static auto* white = new PictureTexture([] {
        Image image(4, 4);  // like any other: some drivers make a program anew for a texture without smaller copies
        image.pixels.assign(image.pixels.size(), 255);
        return image;
    });
    return *white;
}

}  // namespace engine
