#pragma once
#include <memory>
#include <string>
#include <unordered_map>

#include "engine/drawing/frame/DrawList.h"

namespace engine {

/// A font of the game: how wide its characters are, and their pictures in any size. Lengths without a unit are parts of
/// the height of a line. What a font lacks comes from the other ones.
class Font {
public:
    /// By its name in the fonts folder. A missing one warns once; its texts take up room and stay invisible.
    static Font& Get(const std::string& name);
    /// Frees the pictures of characters once they fill too many pages. Between frames only.
    static void TidyPictures();

    /// One of the game's fonts has it; other characters come from the device.
    static bool IsOwn(char32_t character);

    float Advance(char32_t character);
    /// What is added to the advance of `left` when `right` follows.
    float Kerning(char32_t left, char32_t right);
    /// From the lower edge of the line.
    float Baseline() const { return baseline; }
    float CapitalHeight() const { return capitalHeight; }

    struct Style {
        /// Height of a line in pixels.
        float pixels;
        /// Width of the edge around it in pixels; 0 is the plain character.
        float outline = 0;
        bool bold = false;
    };
    struct Picture {
        Texture* page = nullptr;  // null for what has nothing to see
        Part part;
        /// In pixels from the start of the character on its baseline.
        float left = 0, bottom = 0, width = 0, height = 0;
    };
    const Picture& GetPicture(char32_t character, const Style& style);

    /// Writes into an image, for labels that need no screen. The place is the start of the baseline.
    void Write(Image& image, const std::string& text, float x, float y, float pixels);

    ~Font();

private:
    static constexpr const char* OwnFonts[] = {"text", "title"};
    struct Face;
    struct Character {
        Face* face;
        unsigned glyph;
        float advance;
    };
    explicit Font(const std::string& name);
    const Character& Find(char32_t character);
    /// For the characters that the game's own fonts lack.
    Face* OtherFace(size_t index);

    std::unique_ptr<Face> face;
    std::vector<std::unique_ptr<Face>> others;
    float baseline = 0.2f, capitalHeight = 0.56f;
    std::unordered_map<char32_t, Character> characters;
    std::unordered_map<uint64_t, float> kernings;
    std::unordered_map<uint64_t, Picture> pictures;
};

/// The characters of a UTF-8 text; broken bytes become U+FFFD.
std::u32string FromUtf8(std::string_view text);

}  // namespace engine
