#pragma once
#include <vector>

#include "engine/drawing/TextRenderer.h"
#include "engine/drawing/text/Font.h"
#include "engine/drawing/text/Markup.h"

namespace engine {

/// Breaks a text into lines and puts each character in its place.
class TextLayout {
public:
    explicit TextLayout(const TextRenderer& text) : TextLayout(text, text.text, text.wrap && text.box.x > 0) {}
    TextLayout(const TextRenderer& text, std::string_view content, bool wraps);

    /// Its size without wrapping, before it is shrunk to fit, in world units.
    Vec2 NaturalSize();
    /// Fits it into the box and fills the lists: one glyph for each character but line breaks, and beside it what its
    /// tags say and its height in world units.
    void Place(std::vector<TextRenderer::Glyph>& glyphs, std::vector<MarkedCharacter>& marks,
               std::vector<float>& heights);

    // After `Place`.
    float Scale() const { return scale; }
    int LineCount() const { return int(lines.size()); }
    const Rect& Extent() const { return extent; }

private:
    struct Line {
        size_t first, end;
        float width, height, below;  // below the baseline
    };
    /// In world units at the full size.
    float Height(const MarkedCharacter& mark) const;
    void BreakLines(float width);
    /// Makes the lines of a centred text as even as can be, without more of them: no word stands alone in the last one.
    /// A phrase that can stay whole does.
    void BalanceLines(float width);
    /// Whether it fits the box at a part of its size.
    bool Fits(float part);
    void AddLine(size_t first, size_t end);
    float TotalHeight() const;

    const TextRenderer& text;
    Font& font;
    bool wraps;
    float spacing;
    std::vector<MarkedCharacter> marks;
    std::vector<float> widths;  // with the kerning to the next one
    std::vector<Line> lines;
    bool cutsWords = false;
    size_t breaksInPhrases = 0;
    float scale = 1;
    Rect extent;
};

}  // namespace engine
