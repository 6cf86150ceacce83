#include "engine/drawing/TextRenderer.h"

#include <algorithm>
#include <cmath>

#include "engine/core/Guarded.h"
#include "engine/drawing/frame/DrawList.h"
#include "engine/drawing/text/TextLayout.h"
#include "engine/scene/Object.h"

namespace engine {

namespace {

/// Larger characters are magnified.
constexpr float LargestPixels = 300;

Corners Inside(const Vec2 (&place)[4], float left, float bottom, float right, float top)
{
    const Vec2 across = place[1] - place[0], up = place[3] - place[0];
    auto at = [&](float x, float y) { return place[0] + across * x + up * y; };
    return {at(left, bottom), at(right, bottom), at(right, top), at(left, top)};
}

Corners ToWorld(const Matrix& place, const Corners& corners)
{
    return {place.Apply(corners[0]), place.Apply(corners[1]), place.Apply(corners[2]), place.Apply(corners[3])};
}

}  // namespace

struct TextRenderer::Cache {
    /// What the layout was made from.
    struct Settings {
        std::string text, font;
        float fontSize, minimumSize, lineSpacing, characterSpacing;
        Vec2 box;
        bool markup, wrap, autoSize;
        Align align;
        AlignVertical alignVertical;
        int visibleCharacters;
        bool operator==(const Settings&) const = default;
    };
    Settings settings;
    std::vector<Glyph> glyphs, shaped;
    std::vector<MarkedCharacter> marks;
    std::vector<float> heights;
    float scale = 1;
    int lineCount = 0;
    Rect extent;
    Color color{-1, 0, 0, 0};

    // How it was drawn last: characters keep their pictures while the text grows, shrinks or moves.
    float seenScale = 0, pictureScale = 0;
    Vec2 seenPlace;
};

TextRenderer::Cache& TextRenderer::Current() const
{
    if (!cache) cache = std::make_shared<Cache>();
    Cache& now = *cache;
    const bool same = now.color.r >= 0 && now.settings.text == text && now.settings.font == font &&
                      now.settings.fontSize == fontSize && now.settings.minimumSize == minimumSize &&
                      now.settings.lineSpacing == lineSpacing && now.settings.characterSpacing == characterSpacing &&
                      now.settings.box == box && now.settings.markup == markup && now.settings.wrap == wrap &&
                      now.settings.autoSize == autoSize && now.settings.align == align &&
                      now.settings.alignVertical == alignVertical &&
                      now.settings.visibleCharacters == visibleCharacters;
    if (!same) {
        now.settings = {text,   font, fontSize, minimumSize, lineSpacing,   characterSpacing, box,
                        markup, wrap, autoSize, align,       alignVertical, visibleCharacters};
        TextLayout layout(*this);
        layout.Place(now.glyphs, now.marks, now.heights);
        now.scale = layout.Scale();
        now.lineCount = layout.LineCount();
        now.extent = layout.Extent();
    }
    if (!same || now.color != color) {
        now.color = color;
        for (size_t i = 0; i < now.glyphs.size(); ++i) {
            const MarkedCharacter& mark = now.marks[i];
            now.glyphs[i].color = (mark.hasColor ? mark.color : color).WithAlpha(color.a * mark.color.a);
        }
    }
    return now;
}

const std::vector<TextRenderer::Glyph>& TextRenderer::Glyphs() const
{
    return Current().glyphs;
}

Vec2 TextRenderer::PreferredSize() const
{
    return PreferredSize(text);
}

Vec2 TextRenderer::PreferredSize(std::string_view other) const
{
    return TextLayout(*this, other, false).NaturalSize();
}

int TextRenderer::LineCount() const
{
    return Current().lineCount;
}

Rect TextRenderer::LocalBounds() const
{
    Rect bounds = Current().extent;
    if (box.x > 0) {
        bounds.x = -box.x / 2;
        bounds.width = box.x;
    }
    if (box.y > 0) {
        bounds.y = -box.y / 2;
        bounds.height = box.y;
    }
    return bounds;
}

void TextRenderer::Draw(DrawList& list) const
{
    if (text.empty() || color.a <= 0 || fontSize <= 0) return;
    Cache& now = Current();
    const Matrix& place = GetObject().ToWorld();
    if (!shape) {  // shaped characters may be anywhere
        const Rect& in = now.extent;
        const float edge =
            (outline + std::abs(shadow.x) + std::abs(shadow.y)) / PixelsPerUnit + fontSize / PixelsPerUnit / 4;
        const Vec2 low{in.x - edge, in.y - edge}, high{in.x + in.width + edge, in.y + in.height + edge};
        if (!list.Sees(ToWorld(place, {low, {high.x, low.y}, high, {low.x, high.y}}))) return;
    }

    const float scale = Vec2{place.yx, place.yy}.Length() * list.PixelsPerUnit();
    if (scale <= 0) return;
    const bool rests = scale == now.seenScale && Vec2{place.x, place.y} == now.seenPlace;
    const float change = now.pictureScale > 0 ? scale / now.pictureScale : 0;
    if (scale == now.seenScale || change < 0.6f || change > 1.6f) now.pictureScale = scale;
    now.seenScale = scale;
    now.seenPlace = {place.x, place.y};

    const std::vector<Glyph>* glyphs = &now.glyphs;
    if (shape) {
        now.shaped = now.glyphs;
        Guarded("shape of a text", [&] { shape(now.shaped); });
        glyphs = &now.shaped;
    }
    const size_t count = std::min(glyphs->size(), now.marks.size());

    // At rest the baseline lies between two rows of pixels: letters are then as sharp as they can be.
    Matrix to = place;
    Font& face = Font::Get(font);
    if (rests && !shape && place.xy == 0 && place.yx == 0 && count) {
        const float baseline = now.glyphs[0].corners[0].y + now.heights[0] * face.Baseline();
        const float y = place.Apply({0, baseline}).y;
        to.y += list.OnPixelRow(y) - y;
    }

    const Rect& whole = now.extent;
    const float edge = outline * now.scale / PixelsPerUnit * now.pictureScale;
    enum Part { Shadow, Outline, Letters };
    auto draw = [&](Part part) {
        Effect own = effect;
        if (part != Letters) own.shine = -1;  // light falls on the letters only
        list.SetBrush(color, own);
        const Vec2 offset = part == Shadow ? shadow * (now.scale / PixelsPerUnit) : Vec2{};
        for (size_t i = 0; i < count; ++i) {
            const Glyph& glyph = (*glyphs)[i];
            const MarkedCharacter& mark = now.marks[i];
            if (!glyph.visible || glyph.color.a <= 0) continue;
            if (mark.sprite) {
                if (part != Letters || !mark.sprite->texture) continue;
                const Sprite& picture = *mark.sprite;
                list.SetColor(White.WithAlpha(glyph.color.a));
                list.Quad(*picture.texture, ToWorld(to, Inside(glyph.corners, 0, 0, 1, 1)),
                          {ToWhole(picture.u0), ToWhole(picture.v0), ToWhole(picture.u1), ToWhole(picture.v1)});
                continue;
            }
            const float pixels = now.heights[i] * now.pictureScale;
            const float factor = std::min(1.f, LargestPixels / pixels);
            const Font::Picture& picture =
                face.GetPicture(glyph.character, {pixels * factor, part == Letters ? 0 : edge * factor, mark.bold});
            if (!picture.page) continue;

            // The picture's place in the character's place.
            const float width = (now.glyphs[i].corners[1].x - now.glyphs[i].corners[0].x) * now.pictureScale * factor;
            const float height = pixels * factor;
            const float left = picture.left / width, right = (picture.left + picture.width) / width;
            const float bottom = picture.bottom / height + face.Baseline();
            const float top = bottom + picture.height / height;
            Corners corners = Inside(glyph.corners, left, bottom, right, top);
            for (Vec2& corner : corners)
                corner += offset;
            auto along = [&](float x) { return ToWhole((x - whole.x) / whole.width); };
            const engine::Part inText{along(corners[0].x), 0, along(corners[1].x), Whole};

            if (part != Letters) {
                const Color& plain = part == Shadow ? shadowColor : outlineColor;
                const uint32_t packed = Pack(plain.WithAlpha(plain.a * glyph.color.a));
                list.Quad(*picture.page, ToWorld(to, corners), picture.part, inText, packed, packed);
                continue;
            }
            if (lowerColor == White) {
                const uint32_t packed = Pack(glyph.color);
                list.Quad(*picture.page, ToWorld(to, corners), picture.part, inText, packed, packed);
                continue;
            }
            // From the baseline to the top of capitals.
            auto at = [&](float y) {
                const float t = std::clamp((y - face.Baseline()) / face.CapitalHeight(), 0.f, 1.f);
                const Color &top = glyph.color, &mix = lowerColor;
                return Pack(Lerp({top.r * mix.r, top.g * mix.g, top.b * mix.b, top.a * mix.a}, top, t));
            };
            list.Quad(*picture.page, ToWorld(to, corners), picture.part, inText, at(bottom), at(top));
        }
    };
    if (shadow != Vec2{} && shadowColor.a > 0) draw(Shadow);
    if (outline > 0 && outlineColor.a > 0) draw(Outline);
    draw(Letters);
}

}  // namespace engine
