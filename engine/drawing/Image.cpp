#include "engine/drawing/Image.h"

#include <SDL_image.h>

#include <algorithm>
#include <memory>

namespace engine {

namespace {

/// Larger pictures are refused: nothing of the game needs them, and a broken file may claim any size.
constexpr int LongestSide = 8192;

struct Writer {
    std::string bytes;
    size_t place = 0;
};

Writer& WriterOf(SDL_RWops* stream)
{
    return *static_cast<Writer*>(stream->hidden.unknown.data1);
}

Sint64 Seek(SDL_RWops* stream, Sint64 offset, int whence)
{
    Writer& writer = WriterOf(stream);
    Sint64 from = whence == RW_SEEK_SET ? 0 : whence == RW_SEEK_CUR ? Sint64(writer.place) : Sint64(writer.bytes.size());
    writer.place = size_t(std::max<Sint64>(0, from + offset));
    return Sint64(writer.place);
}

size_t Write(SDL_RWops* stream, const void* data, size_t size, size_t count)
{
    Writer& writer = WriterOf(stream);
    writer.bytes.resize(std::max(writer.bytes.size(), writer.place + size * count));
    std::copy_n(static_cast<const char*>(data), size * count, writer.bytes.begin() + writer.place);
    writer.place += size * count;
    return count;
}

}  // namespace

void Image::Premultiply()
{
    for (size_t i = 0; i < pixels.size(); i += 4) {
        const int alpha = pixels[i + 3];
        if (alpha == 255) continue;
        for (size_t c = i; c < i + 3; ++c)
            pixels[c] = (unsigned char)((pixels[c] * alpha + 127) / 255);
    }
}

void Image::FlipRows()
{
    const size_t row = size_t(width) * 4;
    for (int top = 0, bottom = height - 1; top < bottom; ++top, --bottom)
        std::swap_ranges(&pixels[top * row], &pixels[top * row] + row, &pixels[bottom * row]);
}

Image Image::Decode(std::string_view bytes, bool premultiplied)
{
    using Surface = std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)>;
    Surface read(IMG_Load_RW(SDL_RWFromConstMem(bytes.data(), int(bytes.size())), 1), SDL_FreeSurface);
    if (!read || read->w <= 0 || read->h <= 0 || read->w > LongestSide || read->h > LongestSide) return {};
    if (read->format->format != SDL_PIXELFORMAT_RGBA32)
        read.reset(SDL_ConvertSurfaceFormat(read.get(), SDL_PIXELFORMAT_RGBA32, 0));
    if (!read) return {};
    Image image(read->w, read->h);
    for (int y = 0; y < image.height; ++y)
        std::copy_n(static_cast<const unsigned char*>(read->pixels) + size_t(y) * read->pitch, size_t(image.width) * 4,
                    image.At(0, y));
    if (!premultiplied) image.Premultiply();
    return image;
}

std::string Image::ToPng() const
{
    if (IsEmpty()) return {};
    std::unique_ptr<SDL_Surface, decltype(&SDL_FreeSurface)> surface(
        SDL_CreateRGBSurfaceWithFormatFrom(const_cast<unsigned char*>(pixels.data()), width, height, 32, width * 4,
                                           SDL_PIXELFORMAT_RGBA32),
        SDL_FreeSurface);
    std::unique_ptr<SDL_RWops, decltype(&SDL_FreeRW)> stream(SDL_AllocRW(), SDL_FreeRW);
    if (!surface || !stream) return {};
    Writer writer;
    stream->hidden.unknown.data1 = &writer;
    stream->seek = Seek;
    stream->write = Write;
    stream->size = [](SDL_RWops* self) { return Sint64(WriterOf(self).bytes.size()); };
    stream->read = [](SDL_RWops*, void*, size_t, size_t) { return size_t(0); };
    stream->close = [](SDL_RWops*) { return 0; };
    return IMG_SavePNG_RW(surface.get(), stream.get(), 0) == 0 ? std::move(writer.bytes) : std::string();
}

}  // namespace engine
