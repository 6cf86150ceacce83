/*
 * Works on pictures of three bytes a pixel: softens, resizes, fades, pastes and stores them. Blur
 * is built from running means over rows and columns, and FarOff from Part and Blur. Part, FarOff
 * and Faded return new pictures, while Paste and Read change the pixels in place and leave the
 * size as it is. At and its users check no bounds, so areas passed in must lie within the picture.
 */
#include "tools/lands/Photos.h"

#include <jpeglib.h>

#include <algorithm>
#include <cstdio>
#include <fstream>
#include <numeric>
#include <stdexcept>

namespace lands {

namespace {

/// The mean of each pixel and its neighbours in a row, for all rows; `step` and `line` are in bytes.
void BlurRows(std::vector<uint8_t>& pixels, int length, size_t step, int rows, size_t line, int channels, int radius)
{
    // A copy of the old values with `radius` more at both ends, needed because the means overwrite
    // the row while later pixels still want what stood there.
    std::vector<int> before(size_t(length + 2 * radius));
    for (int row = 0; row < rows; ++row)
        for (int channel = 0; channel < channels; ++channel) {
            uint8_t* first = &pixels[row * line + channel];
            for (int i = 0; i < length; ++i)
                before[size_t(i + radius)] = first[i * step];
            // The row goes on beyond its ends.
            std::fill_n(before.begin(), radius, before[size_t(radius)]);
            std::fill_n(before.end() - radius, radius, before[size_t(length + radius - 1)]);
            // A running sum spares adding up the whole window for each pixel. With radius 1 the
            // row 10 20 60 is copied as 10 10 20 60 60; the sums 40, 90 and 140 give 13, 30 and
            // 46.
            int sum = std::accumulate(before.begin(), before.begin() + 2 * radius, 0);
            for (int i = 0; i < length; ++i) {
                sum += before[size_t(i + 2 * radius)];
                first[i * step] = uint8_t(sum / (2 * radius + 1));
                sum -= before[size_t(i)];
            }
        }
}

}  // namespace

void Blur(std::vector<uint8_t>& pixels, int w, int h, int channels, int radius)
{
    const size_t step = size_t(channels), line = step * size_t(w);
    // The second pass makes near pixels count more than far ones, where a single mean weighs all
    // alike. With radius 2 a pixel is touched by others up to 4 away.
    for (int pass = 0; pass < 2; ++pass) {
        BlurRows(pixels, w, step, h, line, channels, radius);
        // Columns are blurred as rows by swapping the two strides.
        BlurRows(pixels, h, line, w, step, channels, radius);
    }
}

Photo::Photo(int w, int h, const art::Pixels& rgba) : Photo(w, h)
{
    // Alpha is dropped without being reckoned in, so the picture should be opaque already.
    for (size_t i = 0; i < size_t(w) * h; ++i)
        std::copy_n(&rgba[i * 4], 3, &pixels[i * 3]);
}

Photo Photo::Part(int x, int y, int width, int height, int newWidth, int newHeight) const
{
    Photo part(newWidth, newHeight);
    for (int row = 0; row < newHeight; ++row)
        for (int column = 0; column < newWidth; ++column) {
            // Taking 10 pixels to 4, the columns cover 0-1, 2-4, 5-6 and 7-9, with no gap or
            // overlap. At least one pixel is taken, so enlarging repeats pixels and never divides
            // by zero.
            const int left = x + column * width / newWidth,
                      right = std::max(left + 1, x + (column + 1) * width / newWidth);
            const int top = y + row * height / newHeight, low = std::max(top + 1, y + (row + 1) * height / newHeight);
            int sums[3] = {};
            for (int v = top; v < low; ++v)
                for (int u = left; u < right; ++u)
                    for (int channel = 0; channel < 3; ++channel)
                        sums[channel] += At(u, v)[channel];
            for (int channel = 0; channel < 3; ++channel)
                part.At(column, row)[channel] = uint8_t(sums[channel] / ((right - left) * (low - top)));
        }
    return part;
}

Photo Photo::FarOff() const
{
    constexpr int Radius = 2;
    // Shrinking first makes the blur cheaper and wider: a radius of 2 here is 8 pixels of the
    // original. The picture needs at least FarOffShrink pixels each way.
    Photo far = Part(0, 0, w, h, w / FarOffShrink, h / FarOffShrink);
    Blur(far.pixels, far.w, far.h, 3, Radius);
    return far;
}

Photo Photo::Faded() const
{
    constexpr int Veil[] = {110, 128, 150};
    Photo faded = *this;
    for (size_t i = 0; i < pixels.size(); i += 3) {
        const int grey = (pixels[i] * 30 + pixels[i + 1] * 59 + pixels[i + 2] * 11) / 100;
        // One part own colour, three parts grey, one part veil. For 200, 50, 50 the grey is 95 and
        // the result 119, 92, 97. The most possible is 234, so nothing overflows.
        for (int channel = 0; channel < 3; ++channel)
            faded.pixels[i + channel] = uint8_t((pixels[i + channel] + 3 * grey + Veil[channel]) / 5);
    }
    return faded;
}

void Photo::Paste(const Photo& part, int x, int y)
{
    for (int row = 0; row < part.h; ++row)
        std::copy_n(part.At(0, row), size_t(part.w) * 3, At(x, y + row));
}

void Photo::Write(const std::filesystem::path& file) const
{
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(pixels.data()), std::streamsize(pixels.size()));
    // A failed opening or writing leaves its mark on the stream, so one check at the end finds
    // either.
    if (!out.flush()) throw std::runtime_error(file.string() + ": can't be written");
}

void Photo::Read(const std::filesystem::path& file)
{
    std::ifstream in(file, std::ios::binary);
    // A file that is too short throws. The photo must have its right size before, as that decides
    // how much is read.
    if (!in.read(reinterpret_cast<char*>(pixels.data()), std::streamsize(pixels.size())))
        throw std::runtime_error(file.string() + ": can't be read");
}

void Photo::WriteJpeg(const std::filesystem::path& file, int quality) const
{
    jpeg_compress_struct jpeg;
    jpeg_error_mgr errors;
    jpeg.err = jpeg_std_error(&errors);
    // The library's own handler ends the program. This one must not return either, so it throws.
    errors.error_exit = [](j_common_ptr jpeg) {
        char message[JMSG_LENGTH_MAX];
        jpeg->err->format_message(jpeg, message);
        throw std::runtime_error(message);
    };
    jpeg_create_compress(&jpeg);
    unsigned char* bytes = nullptr;
    unsigned long size = 0;
    jpeg_mem_dest(&jpeg, &bytes, &size);
    jpeg.image_width = JDIMENSION(w);
    jpeg.image_height = JDIMENSION(h);
    jpeg.input_components = 3;
    jpeg.in_color_space = JCS_RGB;
    // The defaults depend on the colour space set above, and would undo the quality and coding
    // chosen below.
    jpeg_set_defaults(&jpeg);
    jpeg_set_quality(&jpeg, quality, TRUE);
    jpeg.optimize_coding = TRUE;
    jpeg_start_compress(&jpeg, TRUE);
    for (int row = 0; row < h; ++row) {
        // The library's interface wants a pointer to changeable bytes, though it just reads them
        // when compressing.
        JSAMPROW line = const_cast<JSAMPROW>(At(0, row));
        jpeg_write_scanlines(&jpeg, &line, 1);
    }
    jpeg_finish_compress(&jpeg);
    // `bytes` and `size` are final once compression has finished. The library allocated the buffer
    // but leaves it to the caller to free.
    std::ofstream out(file, std::ios::binary);
    out.write(reinterpret_cast<const char*>(bytes), std::streamsize(size));
    jpeg_destroy_compress(&jpeg);
    std::free(bytes);
    if (!out.flush()) throw std::runtime_error(file.string() + ": can't be written");
}

}  // namespace lands
