#pragma once
#include <map>
#include <string>

#include "engine/drawing/TextRenderer.h"
#include "game/Prelude.h"

namespace game {

struct TextStyle {
    std::string font = "title";
    float size = 40;
    Color color, lowerColor;
    float outline = 0;
    Color outlineColor{0, 0, 0, 1};
    Vec2 shadow;
    Color shadowColor{0, 0, 0, 0.35f};

    void ApplyTo(TextRenderer& text) const;
    /// Of one line, in world units.
    float LineHeight() const { return size * UnitsPerPoint; }
    static constexpr float UnitsPerPoint = 1.2f / 100;
};

struct ButtonStyle {
    std::string sprite, text;
    Vec2 size;
    /// Where the words stand, from the middle.
    Vec2 textOffset;
};

/// The body of a dialog.
struct FrameStyle {
    std::string sprite, title;
    /// From its edge to what is in it.
    float left = 0, top = 0, bottom = 0;
    /// The title's ribbon and the close button, from the middle of the upper edge and from the upper right corner.
    Vec2 ribbon, close;
};

/// How screens look: styles by their names in theme.json, which the whole interface shares.
class Theme {
public:
    /// An unknown name gives a plain style, with one warning.
    static const TextStyle& Text(const std::string& name);
    static const ButtonStyle& Button(const std::string& name);
    static const FrameStyle& Frame(const std::string& name);
    static Color GetColor(const std::string& name);
    /// Between the parts of a row or column, in world units.
    static float Gap();

private:
    std::map<std::string, TextStyle> texts;
    std::map<std::string, ButtonStyle> buttons;
    std::map<std::string, FrameStyle> frames;
    std::map<std::string, Color> colors;
    float gap = 0.2f;

    static const Theme& Get();
    void Read(const std::string& json);
};

}  // namespace game
