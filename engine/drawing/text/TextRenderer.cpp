/*
 * Draws a text as textured quads and answers questions about its size. Current keeps the laid-out
 * characters in a cache and lays them out again only when the settings differ from those it was
 * made from. Draw takes that cache, leaves early when the list can't see the text, notes scale and
 * place, lets `shape` change a copy of the glyphs and hands the result to a Pen. The Pen goes
 * through the characters once for each part, shadow first and letters last, so no character's
 * shadow covers its neighbour's letters.
 */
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

// The arguments are fractions of the character's place, whose corners run from lower left round to
// upper left. Values below 0 or above 1 land outside it: in a place 10 wide, a left of -0.1 lies 1
// to the left. The third corner isn't read, so a place is taken for a parallelogram.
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

/// Draws laid-out characters, one part of all of them after the other.
struct Pen {
    enum Part { Shadow, Outline, Letters };

    const TextRenderer& text;
    DrawList& list;
    Font& face;
    const std::vector<MarkedCharacter>& marks;
    const std::vector<float>& heights;
    const std::vector<TextRenderer::Glyph>&laidOut, &shaped;
    Rect extent;
    Matrix place;
    /// How much the text was shrunk to fit, and the pixels of a unit in the characters' pictures.
    float fit, pictureScale;

    void Draw(Part part) const
    {
        Effect own = text.effect;
        if (part != Letters) own.shine = -1;  // light falls on the letters only
        list.SetBrush(text.color, own);
        // A shape function may leave more glyphs than there are marks; the surplus has no height
        // or laid-out place to go with it and is not drawn.
        for (size_t i = 0; i < std::min(shaped.size(), marks.size()); ++i) {
            if (!shaped[i].visible || shaped[i].color.a <= 0) continue;
            if (!marks[i].sprite)
                DrawCharacter(i, part);
            else if (part == Letters && marks[i].sprite->texture)
                DrawSprite(*marks[i].sprite, shaped[i]);
        }
    }

private:
    void DrawSprite(const Sprite& picture, const TextRenderer::Glyph& glyph) const
    {
        // A sprite keeps its own colours and takes only the fading from the glyph.
        list.SetColor(White.WithAlpha(glyph.color.a));
        list.Quad(*picture.texture, ToWorld(place, Inside(glyph.corners, 0, 0, 1, 1)),
                  {ToWhole(picture.u0), ToWhole(picture.v0), ToWhole(picture.u1), ToWhole(picture.v1)});
    }

    void DrawCharacter(size_t i, Part part) const
    {
        const TextRenderer::Glyph& glyph = shaped[i];
        // With 600 pixels the factor is 0.5: the picture is made at 300 and the quad stretches it
        // to twice its size. Below the limit the factor is 1.
        const float pixels = heights[i] * pictureScale, factor = std::min(1.f, LargestPixels / pixels);
        const float edge = part == Letters ? 0 : text.outline * fit / PixelsPerUnit * pictureScale * factor;
        const Font::Picture& picture = face.GetPicture(glyph.character, {pixels * factor, edge, marks[i].bold});
        if (!picture.page) return;

        // The picture's place in the character's place.
        const float width = (laidOut[i].corners[1].x - laidOut[i].corners[0].x) * pictureScale * factor;
        const float height = pixels * factor;
        // Pixels of the picture become fractions of the character's place. With a height of 40, a
        // picture 40 high whose bottom is -10, and a baseline at 0.25, bottom is 0 and top is 1.
        // The width is that of the laid-out glyph, not the shaped one, so a glyph that `shape`
        // widens has its picture widened too.
        const float left = picture.left / width, right = (picture.left + picture.width) / width;
        const float bottom = picture.bottom / height + face.Baseline(), top = bottom + picture.height / height;
        Corners corners = Inside(glyph.corners, left, bottom, right, top);
        // Moved before ToWorld, so the shadow turns and grows with the object; `fit` shrinks it
        // together with the letters.
        if (part == Shadow)
            for (Vec2& corner : corners)
                corner += text.shadow * (fit / PixelsPerUnit);
        // Measured across the whole text and not the single character: with an extent from -2 to
        // 2, a corner at 1 is at 0.75.
        auto along = [&](float x) { return ToWhole((x - extent.x) / extent.width); };
        list.Quad(*picture.page, ToWorld(place, corners), picture.part,
                  {along(corners[0].x), 0, along(corners[1].x), Whole}, ColorAt(bottom, part, glyph.color),
                  ColorAt(top, part, glyph.color));
    }

    /// `height`: in the character's place, from 0 to 1.
    uint32_t ColorAt(float height, Part part, const Color& letters) const
    {
        // Shadow and outline fade with their letter: an alpha of 0.5 on both sides gives 0.25.
        if (part != Letters) {
            const Color& plain = part == Shadow ? text.shadowColor : text.outlineColor;
            return Pack(plain.WithAlpha(plain.a * letters.a));
        }
        const Color& mix = text.lowerColor;
        // White would leave the letters' colour unchanged at every height, so there is nothing to
        // blend.
        if (mix == White) return Pack(letters);
        // From the baseline to the top of capitals.
        const float t = std::clamp((height - face.Baseline()) / face.CapitalHeight(), 0.f, 1.f);
        return Pack(Lerp({letters.r * mix.r, letters.g * mix.g, letters.b * mix.b, letters.a * mix.a}, letters, t));
    }
};

}  // namespace

// What is derived from the settings, and how it was drawn last. `glyphs` stays as laid out;
// `shaped` is a working copy that is filled again at each draw with a shape function.
struct TextRenderer::Cache {
    TextSettings settings;  // what the layout was made from
    std::vector<Glyph> glyphs, shaped;
    std::vector<MarkedCharacter> marks;
    std::vector<float> heights;
    float scale = 1;
    int lineCount = 0;
    Rect extent;
    // The negative red says that nothing has been laid out yet; Current tests it before it
    // compares settings.
    Color color{-1, 0, 0, 0};

    // How it was drawn last: characters keep their pictures while the text grows, shrinks or moves.
    float seenScale = 0, pictureScale = 0;
    Vec2 seenPlace;
    /// `scale`: pixels of a unit. True when it is drawn as it was the last time.
    bool See(float scale, Vec2 place)
    {
        const bool rests = scale == seenScale && place == seenPlace;
        const float change = pictureScale > 0 ? scale / pictureScale : 0;
        // New pictures are due when the scale has settled or has moved too far from theirs. With
        // pictures for 100, a text that grows to 150 keeps them (1.5), while 170 (1.7) takes new
        // ones. A second draw at 150 takes new ones as well. At the first draw `change` is 0,
        // which also sets the scale.
        if (scale == seenScale || change < 0.6f || change > 1.6f) pictureScale = scale;
        seenScale = scale;
        seenPlace = place;
        return rests;
    }
};

TextRenderer::Cache& TextRenderer::Current() const
{
    if (!cache) cache = std::make_shared<Cache>();
    Cache& now = *cache;
    const bool same = now.color.r >= 0 && now.settings == *this;
    if (!same) {
        now.settings = *this;
        TextLayout layout(*this);
        layout.Place(now.glyphs, now.marks, now.heights);
        now.scale = layout.Scale();
        now.lineCount = layout.LineCount();
        now.extent = layout.Extent();
    }
    // Also needed after a new layout, because Place has filled the glyphs anew.
    if (!same || now.color != color) {
        now.color = color;
        for (size_t i = 0; i < now.glyphs.size(); ++i) {
            const MarkedCharacter& mark = now.marks[i];
            // The mark's alpha counts even where the mark has no colour of its own.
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
    // Laid out anew at each call and apart from the cache, so measuring another text doesn't
    // disturb the one being drawn.
    return TextLayout(*this, other, false).NaturalSize();
}

int TextRenderer::LineCount() const
{
    return Current().lineCount;
}

float TextRenderer::Fit() const
{
    return Current().scale;
}

Rect TextRenderer::LocalBounds() const
{
    Rect bounds = Current().extent;
    // A box side above 0 is centred on the origin and replaces the measured one: a width of 4 runs
    // from -2 to 2.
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
        // Room for what sticks out of the extent, the same on each side. At 100 pixels per unit,
        // an outline of 2, a shadow of (3, -3) and a font size of 40 give 0.08 + 0.1 = 0.18.
        const float edge =
            (outline + std::abs(shadow.x) + std::abs(shadow.y)) / PixelsPerUnit + fontSize / PixelsPerUnit / 4;
        const Vec2 low{in.x - edge, in.y - edge}, high{in.x + in.width + edge, in.y + in.height + edge};
        if (!list.Sees(ToWorld(place, {low, {high.x, low.y}, high, {low.x, high.y}}))) return;
    }

    const float scale = Vec2{place.yx, place.yy}.Length() * list.PixelsPerUnit();
    // DrawCharacter divides by sizes that come from this scale.
    if (scale <= 0) return;
    // Must come before the Pen is made, which copies the pictureScale that is set here.
    const bool rests = now.See(scale, {place.x, place.y});

    if (shape) {
        // Starts from the layout each time; otherwise the changes of `shape` would add up from one
        // draw to the next.
        now.shaped = now.glyphs;
        Guarded("shape of a text", [&] { shape(now.shaped); });
    }
    Pen pen{.text = *this,
            .list = list,
            .face = Font::Get(font),
            .marks = now.marks,
            .heights = now.heights,
            .laidOut = now.glyphs,
            .shaped = shape ? now.shaped : now.glyphs,
            .extent = now.extent,
            .place = place,
            .fit = now.scale,
            .pictureScale = now.pictureScale};
    // At rest the baseline lies between two rows of pixels: letters are then as sharp as they can be.
    if (rests && !shape && place.xy == 0 && place.yx == 0 && !now.glyphs.empty()) {
        // Only the Pen's copy of the matrix moves, not the object. If the baseline is at 10.3 and
        // OnPixelRow answers 10, the text is drawn 0.3 lower. The first character decides for all
        // lines.
        const float baseline = now.glyphs[0].corners[0].y + now.heights[0] * pen.face.Baseline();
        const float y = place.Apply({0, baseline}).y;
        pen.place.y += list.OnPixelRow(y) - y;
    }
    if (shadow != Vec2{} && shadowColor.a > 0) pen.Draw(Pen::Shadow);
    if (outline > 0 && outlineColor.a > 0) pen.Draw(Pen::Outline);
    pen.Draw(Pen::Letters);
}

}  // namespace engine
