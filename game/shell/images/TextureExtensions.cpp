/*
 * Scales an image by finding the block of source pixels behind each result pixel and averaging its
 * four channels separately.
 */
#include "game/shell/images/TextureExtensions.h"

#include <algorithm>
#include <cstdint>

namespace game {

Image TextureExtensions::ResizePro(const Image& image, int width, int height)
{
    Image scaled(std::max(1, width), std::max(1, height));
    if (image.IsEmpty()) return scaled;
    // The rows or columns of the source that one of the result covers, at least one.
    struct Span {
        int from, to;
    };
    auto covered = [](int at, int count, int of) {
        int from = int(std::int64_t(at) * of / count);
        // Shrinking 5 to 2 gives the spans 0 to 2 and 2 to 5, the end excluded, so no pixel is
        // skipped. Enlarging 2 to 3 would give empty spans, hence the end at least one past the
        // start. The 64-bit products keep large sizes from overflowing.
        return Span{from, std::max(from + 1, int(std::int64_t(at + 1) * of / count))};
    };
    for (int y = 0; y < scaled.height; ++y) {
        Span rows = covered(y, scaled.height, image.height);
        for (int x = 0; x < scaled.width; ++x) {
            Span columns = covered(x, scaled.width, image.width);
            std::int64_t sums[4] = {};
            for (int row = rows.from; row < rows.to; ++row) {
                const unsigned char* pixel = &image.pixels[(std::size_t(row) * image.width + columns.from) * 4];
                for (int column = columns.from; column < columns.to; ++column)
                    for (auto& sum : sums)
                        sum += *pixel++;
            }
            int count = (rows.to - rows.from) * (columns.to - columns.from);
            // Adding half the count rounds to the nearest value: a sum of 7 over 4 pixels gives 2,
            // not 1.
            for (int i = 0; i < 4; ++i)
                scaled.At(x, y)[i] = static_cast<unsigned char>((sums[i] + count / 2) / count);
        }
    }
    return scaled;
}

}  // namespace game
