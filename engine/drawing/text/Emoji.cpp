/*
 * Finds the symbols of a text that are shown in colour and makes a picture of each. AllIn looks
 * for the first symbol, so that a text without one is never shaped; HarfBuzz then joins the rest
 * into glyphs, and FreeType draws them. Pictures are shared for as long as somebody holds them.
 * Without a usable device font the shaper stays null, Has says no to everything, and AllIn returns
 * before Shape or Draw could touch what wasn't opened.
 */
#include "engine/drawing/text/Emoji.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H

#include <algorithm>
#include <map>
#include <memory>
#include <span>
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

constexpr char32_t FirstSymbol = 0x203C, NonJoiner = 0x200C, Joiner = 0x200D, InColour = 0xFE0F, Keycap = 0x20E3;

bool IsFlagLetter(char32_t c)
{
    return c >= 0x1F1E6 && c <= 0x1F1FF;
}

/// What the font makes of some characters of a text.
struct Shaped {
    size_t first, end;
    unsigned glyph;
};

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

    /// Characters that belong together are one glyph. What can't be seen counts to the glyph before it.
    std::vector<Shaped> Shape(std::u32string_view text)
    {
        hb_buffer_clear_contents(buffer);
        hb_buffer_set_flags(buffer, HB_BUFFER_FLAG_REMOVE_DEFAULT_IGNORABLES);
        hb_buffer_set_cluster_level(buffer, HB_BUFFER_CLUSTER_LEVEL_MONOTONE_CHARACTERS);
        hb_buffer_set_content_type(buffer, HB_BUFFER_CONTENT_TYPE_UNICODE);
        // True after the first letter of a pair. For the letters D E F R a non-joiner follows E
        // and R, so that E and F can't pair up. It carries the index of the letter before it,
        // which keeps the clusters true to the text.
        bool isHalfAFlag = false;
        for (unsigned i = 0; i < text.size(); ++i) {
            hb_buffer_add(buffer, text[i], i);
            // A flag that the font doesn't know takes no letter from the next one.
            if (isHalfAFlag && IsFlagLetter(text[i])) hb_buffer_add(buffer, NonJoiner, i);
            isHalfAFlag = !isHalfAFlag && IsFlagLetter(text[i]);
        }
        // Whatever letters stand between the symbols.
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_buffer_set_script(buffer, HB_SCRIPT_COMMON);
        hb_shape(shaper, buffer, nullptr, 0);
        unsigned count = 0;
        const hb_glyph_info_t* glyphs = hb_buffer_get_glyph_infos(buffer, &count);
        std::vector<Shaped> shaped;
        // Clusters are indices into the text. A glyph reaches to the end of the text until the
        // next one cuts it short; of two with the same cluster, the first ends up empty, and AllIn
        // skips it.
        for (const hb_glyph_info_t& glyph : std::span(glyphs, count)) {
            if (!shaped.empty()) shaped.back().end = glyph.cluster;
            shaped.push_back({glyph.cluster, text.size(), glyph.codepoint});
        }
        return shaped;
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
    // Each early return leaves shaper null, which is what Has tests.
    ColourFont()
    {
        const auto path = std::ranges::find_if(DeviceFonts, [](const char* file) { return Files::Exists(file); });
        if (path == std::end(DeviceFonts) || FT_Init_FreeType(&library)) return;
        if (FT_New_Face(library, *path, 0, &face) || !FT_HAS_COLOR(face)) return;
        // A font made of bitmaps has fixed sizes and can't be scaled, so its first size is taken;
        // Draw halves what is too high.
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
                // Rows are pitch bytes apart, which may be more than their pixels need. Blue and
                // red change places; the colours come multiplied by alpha and stay so.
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

bool BeginsWithSymbol(std::u32string_view text)
{
    // The digit 1 followed by Keycap or InColour is a symbol, but a lone 1 stays a letter, even if
    // the colour font has it.
    const bool isMarked = text.size() > 1 && (text[1] == InColour || text[1] == Keycap);
    if (text[0] < FirstSymbol && !isMarked) return false;
    return ColourFont::Instance().Has(text[0]) && (isMarked || !Font::IsOwn(text[0]));
}

}  // namespace

std::vector<Emoji> Emoji::AllIn(std::u32string_view text)
{
    size_t start = 0;
    while (start < text.size() && !BeginsWithSymbol(text.substr(start)))
        ++start;
    if (start == text.size()) return {};
    text.remove_prefix(start);

    ColourFont& font = ColourFont::Instance();
    std::vector<Emoji> all;
    for (auto [first, end, glyph] : font.Shape(text)) {
        // Letters between the symbols were shaped too and drop out here. The test for an empty
        // range must come first, as BeginsWithSymbol reads the first character unasked.
        if (first == end || !BeginsWithSymbol(text.substr(first))) continue;
        if (text[end - 1] == Joiner && end - first > 1) --end;  // it has joined nothing
        // Shape counted from the shortened text: with two letters before the symbol, start is 2
        // and a first of 0 becomes 2.
        if (SpriteRef picture = font.PictureOf(glyph)) all.push_back({start + first, end - first, picture});
    }
    return all;
}

}  // namespace engine
