#pragma once
#include <functional>
#include <vector>

#include "engine/drawing/Renderer.h"

namespace engine {

enum class Align : unsigned char { Left, Center, Right };
enum class AlignVertical : unsigned char { Top, Middle, Bottom };

/// What decides where each character stands.
struct TextSettings {
    std::string text;
    /// The file in fonts/ without ending: "text" or "title".
    std::string font = "title";
    /// Height of a line in hundredths of a unit (design pixels).
    float fontSize = 40;
    /// Off for what players wrote: tags are then shown as they stand.
    bool markup = true;
    /// The box in world units that it wraps, aligns and fits into, around the object's place. A zero side is as long as
    /// the text, which then starts, has its middle or ends at the object's place, as it is aligned.
    Vec2 box;
    bool wrap = true;
    /// Shrinks the text, down to `minimumSize`, until it fits the box.
    bool autoSize = false;
    float minimumSize = 12;
    Align align = Align::Center;
    AlignVertical alignVertical = AlignVertical::Middle;
    /// Added to each line and character, in design pixels.
    float lineSpacing = 0, characterSpacing = 0;
    /// Only the first characters are shown; -1 shows all.
    int visibleCharacters = -1;

    bool operator==(const TextSettings&) const = default;
};

/// Draws rich text. Markup: <b>, <color=#RRGGBB[AA]>, <size=N> or <size=N%>, <alpha=#AA>, <sprite name="...">, <br>,
/// <nobr>; an unknown tag is shown as it stands. "\n" breaks the line. Emoji have their colours where the device knows
/// them.
class TextRenderer : public Renderer, public TextSettings {
public:
    TextRenderer() = default;
    explicit TextRenderer(std::string text, float fontSize, Layer layer = Layer::Default, int order = 0)
    {
        this->text = std::move(text);
        this->fontSize = fontSize;
        SetOrder(layer, order);
    }

    /// An edge around the letters and a shadow below them, in design pixels; 0 draws none.
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;
    Color shadowColor{0, 0, 0, 0.35f};
    /// A second colour at the lower edge of each line, mixed with the text's colour.
    Color lowerColor;

    /// One laid-out character: the corners of its place in the line, from the line's lower to its upper edge, in local
    /// space (lower left, lower right, upper right, upper left). Line breaks have none.
    struct Glyph {
        char32_t character = 0;
        int line = 0;
        Vec2 corners[4];
        Color color;
        bool visible = true;
    };
    /// Changes the laid-out characters before they are drawn, each frame: for waving or falling letters.
    std::function<void(std::vector<Glyph>&)> shape;

    /// The laid-out text for the current settings.
    const std::vector<Glyph>& Glyphs() const;
    /// What it would need without wrapping, in world units.
    Vec2 PreferredSize() const;
    Vec2 PreferredSize(std::string_view other) const;
    int LineCount() const;
    /// The part of its size that `autoSize` has left.
    float Fit() const;
    Rect LocalBounds() const override;
    void Draw(DrawList& list) const override;

private:
    struct Cache;
    /// Laid out anew when a setting has changed.
    Cache& Current() const;
    mutable std::shared_ptr<Cache> cache;
};

}  // namespace engine
