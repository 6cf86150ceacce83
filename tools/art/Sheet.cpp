/*
 * Arranges pictures in rows and paints them with cairo into one PNG. A first pass gives each
 * picture its spot and finds the height of the sheet, which has to be known before the surface is
 * created; a second pass paints picture and label at that spot.
 */
#include "Sheet.h"

#include <cairo.h>

#include <algorithm>
#include <stdexcept>

namespace art {

void WriteSheet(const std::vector<Picture>& pictures, const std::filesystem::path& file)
{
    constexpr int SheetWidth = 1500, Gap = 14, LabelHeight = 16;
    struct Spot {
        int x, y;
    };
    std::vector<Spot> spots;
    int x = Gap, y = Gap, rowHeight = 0;
    for (const Picture& picture : pictures) {
        // Allows about 6 pixels for each letter of the label, so a 40 pixel picture with a name of
        // 20 letters takes 120.
        const int w = std::max(picture.w, int(picture.name.size()) * 6);
        // Starts a new row when the picture would cross the right margin: 1400 + 100 + 14 is more
        // than 1500. The first test keeps a picture wider than the sheet from leaving an empty row
        // above it.
        if (x > Gap && x + w + Gap > SheetWidth) x = Gap, y += rowHeight + Gap, rowHeight = 0;
        spots.push_back({x, y});
        x += w + Gap;
        rowHeight = std::max(rowHeight, picture.h + LabelHeight);
    }

    cairo_surface_t* sheet = cairo_image_surface_create(CAIRO_FORMAT_RGB24, SheetWidth, y + rowHeight + Gap);
    cairo_t* canvas = cairo_create(sheet);
    cairo_set_source_rgb(canvas, 0.23, 0.34, 0.55);
    cairo_paint(canvas);
    cairo_set_font_size(canvas, 11);
    for (size_t i = 0; i < pictures.size(); ++i) {
        const Picture& picture = pictures[i];
        std::vector<uint32_t> argb(picture.pixels.size() / 4);
        for (size_t p = 0; p < argb.size(); ++p) {
            const uint8_t* rgba = &picture.pixels[p * 4];
            // Cairo wants each pixel as one 32-bit number with alpha on top. Its colours are
            // premultiplied as well, so the bytes only change places.
            argb[p] = uint32_t(rgba[3]) << 24 | uint32_t(rgba[0]) << 16 | uint32_t(rgba[1]) << 8 | rgba[2];
        }
        // The surface uses the memory of argb without copying it, so argb has to outlive the
        // painting.
        cairo_surface_t* image = cairo_image_surface_create_for_data(
            reinterpret_cast<uint8_t*>(argb.data()), CAIRO_FORMAT_ARGB32, picture.w, picture.h, picture.w * 4);
        cairo_set_source_surface(canvas, image, spots[i].x, spots[i].y);
        cairo_paint(canvas);
        cairo_surface_destroy(image);
        // Replacing the source also makes the canvas let go of the image before argb is freed.
        cairo_set_source_rgb(canvas, 1, 1, 1);
        cairo_move_to(canvas, spots[i].x, spots[i].y + picture.h + LabelHeight - 4);
        cairo_show_text(canvas, picture.name.c_str());
    }
    cairo_destroy(canvas);
    const cairo_status_t status = cairo_surface_write_to_png(sheet, file.c_str());
    cairo_surface_destroy(sheet);
    if (status != CAIRO_STATUS_SUCCESS) throw std::runtime_error(file.string() + ": " + cairo_status_to_string(status));
}

}  // namespace art
