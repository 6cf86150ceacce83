/*
 * Draws an SVG through librsvg on cairo canvases in memory and hands out plain bytes, either of
 * the whole or of one element cut out with its place. What is drawn passes through `Render`, which
 * owns the canvas and visits its pixels row by row. For a single element `Find` first measures a
 * rectangle in pixels of the whole drawing, then `DrawLayer` shifts the drawing so that this
 * rectangle fills a canvas of its own size.
 */
#include "Drawing.h"

#include <librsvg/rsvg.h>

#include <algorithm>
#include <cmath>
#include <cstring>
#include <stdexcept>

namespace art {
namespace {

/// Throws what `error` tells.
void Check(bool fine, GError*& error)
{
    if (fine) return;
    // Copied before g_clear_error frees the text.
    const std::string message = error ? error->message : "can't be drawn";
    g_clear_error(&error);
    throw std::runtime_error(message);
}

/// Calls `read` with each pixel of what `draw` draws on an empty canvas, row by row.
template <typename Draw, typename Read>
void Render(int w, int h, Draw draw, Read read)
{
    std::unique_ptr<cairo_surface_t, decltype(&cairo_surface_destroy)> surface(
        cairo_image_surface_create(CAIRO_FORMAT_ARGB32, w, h), &cairo_surface_destroy);
    // Declared after the surface, so it is destroyed first; both are freed too if `draw` throws.
    std::unique_ptr<cairo_t, decltype(&cairo_destroy)> canvas(cairo_create(surface.get()), &cairo_destroy);
    draw(canvas.get());
    cairo_surface_flush(surface.get());

    const uint8_t* rows = cairo_image_surface_get_data(surface.get());
    const int stride = cairo_image_surface_get_stride(surface.get());
    for (int y = 0; y < h; ++y)
        for (int x = 0; x < w; ++x) {
            // Cairo keeps a pixel as one number in the machine's byte order with alpha on top, so
            // shifts find the channels on any machine.
            uint32_t argb;
            std::memcpy(&argb, rows + y * stride + x * 4, 4);
            read(argb);
        }
}

template <typename Draw>
Pixels Render(int w, int h, Draw draw)
{
    Pixels pixels(size_t(w) * h * 4);
    uint8_t* out = pixels.data();
    Render(w, h, draw, [&out](uint32_t argb) {
        out[0] = argb >> 16, out[1] = argb >> 8, out[2] = argb, out[3] = argb >> 24;
        out += 4;
    });
    return pixels;
}

}  // namespace

void Drawing::Freed::operator()(_RsvgHandle* handle) const
{
    g_object_unref(handle);
}

Drawing::Drawing(const std::string& svg)
{
    GError* error = nullptr;
    handle.reset(rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error));
    Check(handle != nullptr, error);
    // Neither may be 0, since `Find` divides by both.
    if (!rsvg_handle_get_intrinsic_size_in_pixels(handle.get(), &width, &height) || width <= 0 || height <= 0)
        throw std::runtime_error("the svg element needs a width and a height");
}

Pixels Drawing::Draw(int w, int h) const
{
    return Render(w, h, [&](cairo_t* canvas) {
        GError* error = nullptr;
        const RsvgRectangle whole{0, 0, double(w), double(h)};
        Check(rsvg_handle_render_document(handle.get(), canvas, &whole, &error), error);
    });
}

Drawing::Place Drawing::Find(const std::string& id, int w, int h) const
{
    // It comes in the drawing's own pixels.
    const RsvgRectangle own{0, 0, width, height};
    RsvgRectangle ink{}, logical{};
    GError* error = nullptr;
    Check(rsvg_handle_get_geometry_for_layer(handle.get(), ("#" + id).c_str(), &own, &ink, &logical, &error), error);
    const double scaleX = w / width, scaleY = h / height;
    // What lies far outside is of no use.
    const int margin = std::max(w, h) / 4;
    // One pixel more on each side leaves room for soft edges. At a scale of 2, ink from 10.3 to
    // 30.2 becomes 20.6 to 60.4, so left is 19 and right 62.
    const int left = std::max(int(std::floor(ink.x * scaleX)) - 1, -margin);
    const int top = std::max(int(std::floor(ink.y * scaleY)) - 1, -margin);
    const int right = std::min(int(std::ceil((ink.x + ink.width) * scaleX)) + 1, w + margin);
    const int bottom = std::min(int(std::ceil((ink.y + ink.height) * scaleY)) + 1, h + margin);
    // Ink wholly beyond the margin would give a negative size; it becomes 0.
    return {left, top, std::max(0, right - left), std::max(0, bottom - top)};
}

void Drawing::DrawLayer(cairo_t* canvas, const std::string& id, const Place& place, int w, int h) const
{
    GError* error = nullptr;
    // The drawing keeps its size and only moves: with place.x at 19 it begins at -19, so its
    // column 19 lands in column 0.
    const RsvgRectangle whole{double(-place.x), double(-place.y), double(w), double(h)};
    Check(rsvg_handle_render_layer(handle.get(), canvas, ("#" + id).c_str(), &whole, &error), error);
}

Drawing::Piece Drawing::DrawAlone(const std::string& id, int w, int h, int smallest) const
{
    const Place place = Find(id, w, h);
    // A shorter side equal to `smallest` is dropped too; with 0 this catches just the empty
    // places.
    if (std::min(place.w, place.h) <= smallest) return {};
    return {place, Render(place.w, place.h, [&](cairo_t* canvas) { DrawLayer(canvas, id, place, w, h); })};
}

Cover Drawing::CoverAlone(const std::string& id, int w, int h) const
{
    const Place place = Find(id, w, h);
    Cover cover{place.x, place.y, place.w, place.h, {}};
    if (std::min(place.w, place.h) == 0) return {};
    cover.alpha.reserve(size_t(place.w) * place.h);
    Render(
        place.w, place.h, [&](cairo_t* canvas) { DrawLayer(canvas, id, place, w, h); },
        [&cover](uint32_t argb) { cover.alpha.push_back(uint8_t(argb >> 24)); });
    return cover;
}

}  // namespace art
