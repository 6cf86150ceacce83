/*
 * Turns a text with tags into a flat list in which each character carries its own copy of the
 * style in force. `ReadMarkup` cuts the text at opening brackets; a tag that the reader accepts
 * changes its current style or adds a character, and one it refuses comes out as plain text.
 * Colours and sizes are put back from two separate stacks, so their tags may overlap without
 * nesting.
 */
#include "engine/drawing/text/Markup.h"

#include <charconv>
#include <optional>

#include "engine/drawing/text/Font.h"

namespace engine {

namespace {

constexpr char32_t PictureCharacter = 0xFFFC;

// Takes digits to the very end or nothing: an empty text, a stray sign or a value above 32 bits
// gives no result.
std::optional<uint32_t> ReadHex(std::string_view digits)
{
    uint32_t value = 0;
    auto [end, error] = std::from_chars(digits.data(), digits.data() + digits.size(), value, 16);
    if (error != std::errc() || end != digits.data() + digits.size()) return {};
    return value;
}

bool Take(std::string_view& text, std::string_view start)
{
    if (!text.starts_with(start)) return false;
    text.remove_prefix(start.size());
    return true;
}

class Reader {
public:
    /// False when it is no tag of ours.
    bool Tag(std::string_view tag)
    {
        if (tag == "b") return Open(&MarkedCharacter::bold, true);
        if (tag == "/b") return Open(&MarkedCharacter::bold, false);
        if (tag == "nobr") return Open(&MarkedCharacter::together, true);
        if (tag == "/nobr") return Open(&MarkedCharacter::together, false);
        if (tag == "br" || tag == "br/") return Add(U'\n');
        // The alpha stays as it is now, so an alpha tag inside a colour still holds after the
        // colour ends.
        if (tag == "/color")
            return Close(colors, [&](const MarkedCharacter& before) {
                now.hasColor = before.hasColor;
                now.color = before.color.WithAlpha(now.color.a);
            });
        if (tag == "/size")
            return Close(sizes, [&](const MarkedCharacter& before) {
                now.size = before.size;
                now.sizeIsFactor = before.sizeIsFactor;
            });
        if (tag == "/alpha") {
            now.color.a = 1;
            return true;
        }
        if (Take(tag, "color=")) return SetColor(tag);
        if (Take(tag, "size=")) return SetSize(tag);
        if (Take(tag, "alpha=#")) {
            // Exactly two digits: 80 gives 128 / 255, about 0.5.
            auto alpha = tag.size() == 2 ? ReadHex(tag) : std::nullopt;
            if (alpha) now.color.a = float(*alpha) / 255;
            return alpha.has_value();
        }
        if (Take(tag, "sprite name=\"") && tag.size() > 1 && tag.ends_with('"')) {
            Add(PictureCharacter);
            characters.back().sprite = Sprites::Get(tag.substr(0, tag.size() - 1));
            return true;
        }
        return false;
    }

    bool Add(char32_t character)
    {
        characters.push_back(now);
        characters.back().character = character;
        return true;
    }

    std::vector<MarkedCharacter> characters;

private:
    // No stack here: the first closing tag ends the style, however many were opened.
    bool Open(bool MarkedCharacter::* what, bool on)
    {
        now.*what = on;
        return true;
    }

    template <class F>
    bool Close(std::vector<MarkedCharacter>& opened, F&& putBack)
    {
        // A closing tag without an opening one is swallowed, not shown.
        if (opened.empty()) return true;
        putBack(opened.back());
        opened.pop_back();
        return true;
    }

    bool SetColor(std::string_view code)
    {
        if (!Take(code, "#") || (code.size() != 6 && code.size() != 8)) return false;
        auto value = ReadHex(code);
        if (!value) return false;
        colors.push_back(now);
        now.hasColor = true;
        // With eight digits the last two are the alpha: FF000080 gives the colour FF0000 and 128 /
        // 255. With six the current alpha stays.
        now.color =
            code.size() == 6 ? Color::Rgb(*value, now.color.a) : Color::Rgb(*value >> 8, float(*value & 255) / 255);
        return true;
    }

    bool SetSize(std::string_view text)
    {
        float value = 0;
        auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
        std::string_view unit(end, text.data() + text.size());
        // Written as a negation so that a parsed NaN fails too. 150% becomes the factor 1.5, a
        // plain 40 stays 40.
        if (error != std::errc() || !(value > 0 && value < 10000) || (!unit.empty() && unit != "%")) return false;
        sizes.push_back(now);
        now.sizeIsFactor = unit == "%";
        now.size = now.sizeIsFactor ? value / 100 : value;
        return true;
    }

    MarkedCharacter now;
    std::vector<MarkedCharacter> colors, sizes;  // as it was before each open tag
};

}  // namespace

std::vector<MarkedCharacter> ReadMarkup(std::string_view text, bool markup)
{
    Reader reader;
    while (!text.empty()) {
        size_t end = markup ? text.find('<') : text.npos;
        if (end == 0) {
            size_t close = text.find('>');
            if (close != text.npos && reader.Tag(text.substr(1, close - 1))) {
                text.remove_prefix(close + 1);
                continue;
            }
            // Searching from 1 takes the refused bracket itself as text, so the loop moves on and
            // a tag behind it is still found.
            end = text.find('<', 1);
        }
        // Without the carriage return, a Windows line end gives one break.
        for (char32_t character : FromUtf8(text.substr(0, end)))
            if (character != U'\r') reader.Add(character);
        text.remove_prefix(std::min(end, text.size()));
    }
    return std::move(reader.characters);
}

}  // namespace engine
