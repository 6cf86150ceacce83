/*
 * Turns PNG and JPEG bytes into RGBA pixels and back into PNG, and reworks such pixels in place or
 * into a smaller copy. `Decode` tries PNG first, then JPEG, and premultiplies unless told that
 * this is done; an empty image stands for failure all the way up. libpng reports failure by its
 * return value, libjpeg by a jump that `JpegReader` catches. `LongerSideOf` reads a few header
 * bytes and leaves both libraries alone.
 */
#include "engine/drawing/Image.h"

#include <cstdio>
// It needs the one before it.
#include <jpeglib.h>
#include <png.h>

#include <algorithm>
#include <climits>
#include <csetjmp>
#include <memory>

namespace engine {

namespace {

/// Larger pictures are refused: nothing of the game needs them, and a broken file may claim any size.
constexpr int LongestSide = 8192;

Image DecodePng(std::string_view bytes)
{
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    if (!png_image_begin_read_from_memory(&header, bytes.data(), bytes.size())) return {};
    header.format = PNG_FORMAT_RGBA;
    Image image;
    // Checked before memory is taken: at most 8192 * 8192 * 4 bytes, 256 MiB.
    if (header.width <= LongestSide && header.height <= LongestSide) {
        image = Image(int(header.width), int(header.height));
        if (!png_image_finish_read(&header, nullptr, image.pixels.data(), 0, nullptr)) image = {};
    }
    // Needed for a refused size, where `png_image_finish_read`, which frees by itself, was not
    // reached; after it this does nothing.
    png_image_free(&header);
    return image;
}

/// A library that gives up by a jump.
class JpegReader {
public:
    JpegReader()
    {
        jpeg.err = jpeg_std_error(&errors);
        errors.error_exit = [](j_common_ptr jpeg) { std::longjmp(static_cast<Errors*>(jpeg->err)->giveUp, 1); };
        errors.output_message = [](j_common_ptr) {};
        // Clears the struct apart from `err`, so `err` has to be set before it and `progress`
        // after it.
        jpeg_create_decompress(&jpeg);
        progress.progress_monitor = [](j_common_ptr jpeg) {
            // The 101st scan ends the decoding by the same jump as a broken file.
            if (reinterpret_cast<j_decompress_ptr>(jpeg)->input_scan_number > MostScans) jpeg->err->error_exit(jpeg);
        };
        jpeg.progress = &progress;
    }
    // `jpeg` points at `errors` and `progress` in the same object; a copy would still point into
    // the old one.
    JpegReader(const JpegReader&) = delete;
    JpegReader& operator=(const JpegReader&) = delete;
    ~JpegReader() { jpeg_destroy_decompress(&jpeg); }

    bool Read(std::string_view bytes, Image& image)
    {
        // Returns 0 at first and 1 after a jump out of a libjpeg call below. The image may be half
        // filled by then; `DecodeJpeg` empties it.
        if (setjmp(errors.giveUp)) return false;
        jpeg_mem_src(&jpeg, reinterpret_cast<const unsigned char*>(bytes.data()), bytes.size());
        jpeg_read_header(&jpeg, true);
        if (jpeg.image_width > LongestSide || jpeg.image_height > LongestSide) return false;
        // A format of libjpeg-turbo that sets alpha to 255, so `Premultiply` has nothing to
        // change.
        jpeg.out_color_space = JCS_EXT_RGBA;
        jpeg_start_decompress(&jpeg);
        image = Image(int(jpeg.output_width), int(jpeg.output_height));
        while (jpeg.output_scanline < jpeg.output_height) {
            unsigned char* row = image.At(0, int(jpeg.output_scanline));
            jpeg_read_scanlines(&jpeg, &row, 1);
        }
        return true;
    }

private:
    /// Cameras write ten. Each takes time, and a small hostile file has room for thousands.
    static constexpr int MostScans = 100;

    struct Errors : jpeg_error_mgr {
        std::jmp_buf giveUp;
    };
    Errors errors;
    jpeg_progress_mgr progress{};
    jpeg_decompress_struct jpeg;
};

Image DecodeJpeg(std::string_view bytes)
{
    Image image;
    if (!JpegReader().Read(bytes, image)) image = {};
    return image;
}

/// Where a JPEG tells its height and width: behind the marker of its first frame. Past the end when it doesn't.
size_t FrameOfJpeg(std::string_view bytes)
{
    auto byte = [&](size_t at) { return at < bytes.size() ? (unsigned char)bytes[at] : 0; };
    for (size_t at = 2; byte(at) == 0xFF;) {
        const int kind = byte(at + 1);
        const bool isFrame = kind >= 0xC0 && kind <= 0xCF && kind != 0xC4 && kind != 0xC8 && kind != 0xCC;
        // Behind the marker (2 bytes), the length (2) and the sample depth (1).
        if (isFrame) return at + 5;
        // A segment's length counts its own two bytes but not the marker: FF E0 00 10 at 2 leads
        // to 2 + 2 + 16 = 20. A repeated FF is filler and is passed singly. Reads past the end
        // give 0, which ends the loop.
        at += kind == 0xFF ? 1 : 2 + size_t(byte(at + 2)) * 256 + byte(at + 3);
    }
    return bytes.size();
}

}  // namespace

// Rounds to the nearest: 101 at alpha 128 becomes (12928 + 127) / 255 = 51. A second call would
// darken the colours again.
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

// Averages blocks of two by two pixels. An odd column or row at the end is dropped: 5 wide becomes
// 2, made from columns 0 to 3.
Image Image::Halved() const
{
    Image half(std::max(1, width / 2), std::max(1, height / 2));
    // A side of one pixel is read twice.
    const size_t right = width > 1 ? 4 : 0, below = height > 1 ? size_t(width) * 4 : 0;
    unsigned char* to = half.pixels.data();
    for (int y = 0; y < half.height; ++y) {
        const unsigned char* from = &pixels[size_t(y) * 2 * size_t(width) * 4];
        for (int x = 0; x < half.width; ++x, from += 8, to += 4)
            for (size_t c = 0; c < 4; ++c)
                to[c] =
                    (unsigned char)((from[c] + from[c + right] + from[c + below] + from[c + right + below] + 2) / 4);
    }
    return half;
}

int Image::LongerSideOf(std::string_view bytes)
{
    using namespace std::string_view_literals;
    // So many bytes for a side, the first one here.
    size_t at = 0, width = 0;
    // A PNG has its width behind 8 bytes of signature, 4 of length and 4 of chunk name.
    if (bytes.starts_with("\x89PNG\r\n\x1a\n"sv))
        at = 16, width = 4;
    else if (bytes.starts_with("\xff\xd8"sv))
        at = FrameOfJpeg(bytes), width = 2;
    if (width == 0 || at + 2 * width > bytes.size()) return 0;
    unsigned sides[2] = {};
    // The highest byte comes first: 00 00 04 00 makes 1024. `i / width` is 0 for the first side
    // and 1 for the second.
    for (size_t i = 0; i < 2 * width; ++i)
        sides[i / width] = sides[i / width] * 256 + (unsigned char)bytes[at + i];
    // The four bytes of a PNG can claim more than an int holds.
    return int(std::min(std::max(sides[0], sides[1]), unsigned(INT_MAX)));
}

Image Image::Decode(std::string_view bytes, bool premultiplied)
{
    Image image = DecodePng(bytes);
    if (image.IsEmpty()) image = DecodeJpeg(bytes);
    if (!premultiplied) image.Premultiply();
    return image;
}

std::string Image::ToPng() const
{
    if (IsEmpty()) return {};
    png_image header{};
    header.version = PNG_IMAGE_VERSION;
    header.width = png_uint_32(width);
    header.height = png_uint_32(height);
    header.format = PNG_FORMAT_RGBA;
    header.flags = PNG_IMAGE_FLAG_FAST;
    // An upper bound; the write puts the true length into `size`, and the string is cut to it.
    png_alloc_size_t size = PNG_IMAGE_PNG_SIZE_MAX(header);
    std::string bytes(size, '\0');
    if (!png_image_write_to_memory(&header, bytes.data(), &size, 0, pixels.data(), 0, nullptr)) return {};
    bytes.resize(size);
    return bytes;
}

}  // namespace engine
