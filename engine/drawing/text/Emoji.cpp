#include "engine/drawing/text/Emoji.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <map>
#include <memory>
#include <vector>

#include "engine/drawing/Image.h"
#include "engine/drawing/text/Font.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

constexpr const char* DeviceFonts[] = {
    "/system/fonts/NotoColorEmoji.ttf",
    "/usr/share/fonts/truetype/noto/NotoColorEmoji.ttf",
};

constexpr char32_t FirstSymbol = 0x203C, Joiner = 0x200D, InColour = 0xFE0F, Keycap = 0x20E3;
/// No symbol has more than ten characters. What goes on joined is several.
constexpr size_t MostCharacters = 16;

bool IsSkinTone(char32_t c)
{
    return c >= 0x1F3FB && c <= 0x1F3FF;
}

bool IsFlagLetter(char32_t c)
{
    return c >= 0x1F1E6 && c <= 0x1F1FF;
}

bool IsTag(char32_t c)
{
    return c >= 0xE0020 && c <= 0xE007F;
}

/// Where the symbol can end that the text begins with, the longest first.
std::vector<size_t> EndsOf(std::u32string_view text)
{
    if (text.size() > 1 && IsFlagLetter(text[0]) && IsFlagLetter(text[1])) return {2, 1};
    std::vector<size_t> ends;
    for (size_t end = 1; end <= text.size();) {
        while (end < text.size() &&
               (text[end] == InColour || text[end] == Keycap || IsSkinTone(text[end]) || IsTag(text[end])))
            ++end;
        ends.push_back(end);
        if (end + 1 >= text.size() || text[end] != Joiner) break;
        end += 2;
    }
    if (ends.front() > 1) ends.insert(ends.begin(), 1);
    std::ranges::reverse(ends);
    return ends;
}

/// Read from the file as it is needed.
class ColourFont {
public:
    static ColourFont& Instance()
    {
        static auto* font = new ColourFont;
        return *font;
    }

    bool Has(char32_t character) const
    {
        hb_codepoint_t glyph = 0;
        return shaper && hb_font_get_nominal_glyph(shaper, character, &glyph);
    }

    /// 0 unless they are one picture.
    unsigned GlyphOf(std::u32string_view symbol)
    {
        hb_buffer_clear_contents(buffer);
        hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
        hb_buffer_add_utf32(buffer, reinterpret_cast<const uint32_t*>(symbol.data()), int(symbol.size()), 0, -1);
        hb_buffer_guess_segment_properties(buffer);
        hb_shape(shaper, buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
        return count == 1 ? glyphs[0].codepoint : 0;
    }

    /// Null when it has no colours. Drawn anew when no text shows it any more.
    SpriteRef PictureOf(unsigned glyph)
    {
        std::weak_ptr<const Sprite>& kept = pictures[glyph];
        SpriteRef picture = kept.lock();
        if (!picture) kept = picture = Draw(glyph);
        return picture;
    }

private:
    ColourFont()
    {
        const auto path = std::ranges::find_if(DeviceFonts, [](const char* file) { return Files::Exists(file); });
        if (path == std::end(DeviceFonts) || FT_Init_FreeType(&library)) return;
        if (FT_New_Face(library, *path, 0, &face) || !FT_HAS_COLOR(face)) return;
        if (face->num_fixed_sizes > 0)
            FT_Select_Size(face, 0);
        else
            FT_Set_Pixel_Sizes(face, 0, Height);
        hb_blob_t* blob = hb_blob_create_from_file(*path);
        hb_face_t* shape = hb_face_create(blob, 0);
        shaper = hb_font_create(shape);
        hb_face_destroy(shape);
        hb_blob_destroy(blob);
        buffer = hb_buffer_create();
    }

    SpriteRef Draw(unsigned glyph)
    {
        if (FT_Load_Glyph(face, glyph, FT_LOAD_COLOR | FT_LOAD_RENDER)) return nullptr;
        const FT_Bitmap& bitmap = face->glyph->bitmap;
        if (bitmap.pixel_mode != FT_PIXEL_MODE_BGRA || !bitmap.width || !bitmap.rows) return nullptr;
        Image image(int(bitmap.width), int(bitmap.rows));
        for (int y = 0; y < image.height; ++y)
            for (int x = 0; x < image.width; ++x) {
                const unsigned char* from = bitmap.buffer + y * bitmap.pitch + x * 4;
                const unsigned char pixel[] = {from[2], from[1], from[0], from[3]};
                std::copy_n(pixel, 4, image.At(x, y));
            }
        while (image.height > Height)
            image = image.Halved();
        return Sprites::FromImage(std::move(image), "emoji");
    }

    static constexpr int Height = 96;  // pixels
    FT_Library library = nullptr;
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    std::map<unsigned, std::weak_ptr<const Sprite>> pictures;
};

}  // namespace

Emoji Emoji::AtStartOf(std::u32string_view text)
{
    if (text.empty()) return {};
    const bool isMarked = text.size() > 1 && (text[1] == InColour || text[1] == Keycap);
    if (text[0] < FirstSymbol && !isMarked) return {};
    ColourFont& font = ColourFont::Instance();
    if (!font.Has(text[0]) || (!isMarked && Font::IsOwn(text[0]))) return {};
    for (size_t end : EndsOf(text.substr(0, MostCharacters))) {
        const unsigned glyph = font.GlyphOf(text.substr(0, end));
        if (SpriteRef picture = glyph ? font.PictureOf(glyph) : nullptr) return {end, picture};
    }
    return {};
}

}  // namespace engine
