/*
 * Chooses a font for each character, measures it and draws it. Find settles on a face and a glyph:
 * first the font's own, then the game's other fonts, then those that OtherFace opens one by one.
 * Advance and Kerning build on it and answer in parts of the line height, so that one result
 * serves all sizes. GetPicture has Face::Draw render the glyph and puts it on a page shared by all
 * fonts, while Write blends it straight into an image. Results are remembered; TidyPictures drops
 * pictures and pages together, after which earlier references from GetPicture are no longer valid.
 */
#include "engine/drawing/text/Font.h"

#include <ft2build.h>
#include <hb-ot.h>
#include <hb.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include FT_OUTLINE_H

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "engine/core/Log.h"
#include "engine/drawing/text/GlyphPage.h"
#include "engine/files/Files.h"
#include "engine/files/Texts.h"

namespace engine {

namespace {

constexpr size_t MostPages = 4;

/// Of other scripts; the one of the player's language comes first.
constexpr const char* OtherFonts[] = {"ru", "zh"};
/// For what all of them lack: players write in any language.
constexpr const char* DeviceFonts[] = {
    "/system/fonts/Roboto-Regular.ttf",
    "/system/fonts/NotoSansCJK-Regular.ttc",
    "/usr/share/fonts/truetype/dejavu/DejaVuSans-Bold.ttf",
    "/usr/share/fonts/opentype/noto/NotoSansCJK-Bold.ttc",
};

std::map<std::string, std::unique_ptr<Font>>& Fonts()
{
    static auto* fonts = new std::map<std::string, std::unique_ptr<Font>>;
    return *fonts;
}

// Pictures hold plain pointers to these pages, so a page may go only when the pictures of all
// fonts go too.
std::vector<std::unique_ptr<GlyphPage>>& Pages()
{
    static auto* pages = new std::vector<std::unique_ptr<GlyphPage>>;
    return *pages;
}

FT_Library Library()
{
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

FT_Stroker Stroker()
{
    // One for all faces: Draw must set its radius before each use, and two threads can't draw at
    // once.
    static FT_Stroker stroker = [] {
        FT_Stroker made = nullptr;
        FT_Stroker_New(Library(), &made);
        return made;
    }();
    return stroker;
}

bool IsInvisible(char32_t c)
{
    return c < 32 || (c >= 0x200B && c <= 0x200F) || (c >= 0xFE00 && c <= 0xFE0F) || c == 0x2060 || c == 0xFEFF;
}

/// A drawn character, freed at the end.
struct Drawn {
    FT_Glyph glyph = nullptr;
    ~Drawn()
    {
        if (glyph) FT_Done_Glyph(glyph);
    }
    // Right only after Face::Draw has succeeded; until its last step the glyph is an outline.
    FT_BitmapGlyph Bitmap() const { return reinterpret_cast<FT_BitmapGlyph>(glyph); }
};

}  // namespace

struct Font::Face {
    FT_Face face = nullptr;
    hb_font_t* shaper = nullptr;
    hb_buffer_t* buffer = nullptr;
    /// Design units of the font in a line.
    float line = 1;
    /// Makes thin letters as strong as the game's own; a part of their size.
    float edge = 0;

    ~Face()
    {
        hb_buffer_destroy(buffer);
        hb_font_destroy(shaper);
        if (face) FT_Done_Face(face);
    }

    bool Open(const std::string& path)
    {
        // Both map the file: of a large one only the letters that are seen take memory.
        if (!Files::Exists(path) || FT_New_Face(Library(), path.c_str(), 0, &face)) return false;
        // The descender is negative: 950 and -250 make 1200. At least 1, because nearly all
        // measures are divided by it.
        line = float(std::max(1, face->ascender - face->descender));
        hb_blob_t* blob = hb_blob_create_from_file(path.c_str());
        hb_face_t* shape = hb_face_create(blob, 0);
        shaper = hb_font_create(shape);
        hb_face_destroy(shape);
        hb_blob_destroy(blob);
        buffer = hb_buffer_create();
        return true;
    }

    float HeightOf(char32_t character) const
    {
        // Unscaled, so the result is in design units and doesn't depend on the size that Draw set
        // last.
        FT_Load_Glyph(face, FT_Get_Char_Index(face, character), FT_LOAD_NO_SCALE);
        return float(face->glyph->metrics.height);
    }
    /// Of a letter's stroke, for the height of a capital.
    float Strength() const
    {
        const float capital = HeightOf('H');
        FT_Load_Glyph(face, FT_Get_Char_Index(face, 'l'), FT_LOAD_NO_SCALE);
        return capital > 0 ? float(face->glyph->metrics.width) / capital : 0;
    }
    /// Letters of all scripts are equally large and strong, whatever their fonts make of a line.
    void Match(const Face& own)
    {
        constexpr char32_t Square = 0x56FD;
        constexpr float SquareHeight = 1.2f, SquareEdge = 0.02f;  // the first for the height of a capital letter
        const bool hasSquares = FT_Get_Char_Index(face, Square) != 0;
        // The height of a capital, or what it would be beside such a square: East Asian fonts are
        // measured by their own characters, not by their Western letters.
        const float height = hasSquares ? HeightOf(Square) / SquareHeight : HeightOf('H');
        if (height <= 0) return;
        // Gives capitals the same share of the line in both fonts: if own has 700 of 1200 and this
        // one's are 1400 high, the line becomes 2400.
        line = height * own.line / own.HeightOf('H');
        // Strength is a part of the capital's height, and this turns it into a part of the em.
        // Half of it is enough for the edge, which grows on both sides of a stroke.
        const float missing = (own.Strength() - Strength()) * height / float(face->units_per_EM);
        edge = hasSquares ? SquareEdge : std::max(0.f, missing / 2);
    }

    /// 0 when the font lacks it.
    unsigned GlyphOf(char32_t character) const
    {
        unsigned glyph = FT_Get_Char_Index(face, character);
        if (character != '0' || !glyph || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE)) return glyph;
        // A zero with a dot or stroke inside closes up under an edge; the letter has the same shape without it.
        const FT_GlyphSlot zero = face->glyph;
        const bool isPlain = zero->format != FT_GLYPH_FORMAT_OUTLINE || zero->outline.n_contours <= 2;
        return isPlain ? glyph : FT_Get_Char_Index(face, 'O');
    }

    bool Draw(unsigned glyph, const Style& style, Drawn& drawn) const
    {
        // Style gives the height of a line, FreeType wants the em: 48 pixels with an em of 1000
        // and a line of 1200 make 40. At 72 dpi a point is a pixel, and sizes count in 64ths.
        const float em = style.pixels * float(face->units_per_EM) / line;
        if (FT_Set_Char_Size(face, 0, FT_F26Dot6(std::lround(em * 64)), 72, 72) ||
            FT_Load_Glyph(face, glyph, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP))
            return false;
        if (style.bold && face->glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
            // FreeType thickens to the right and upwards, so the outline is moved back by half to
            // stay centred.
            const FT_Pos strength = FT_Pos(em * 64 * 0.035f);
            FT_Outline_Embolden(&face->glyph->outline, strength);
            FT_Outline_Translate(&face->glyph->outline, -strength / 2, -strength / 2);
        }
        // A copy of its own, since the next character loaded into the face overwrites the slot.
        if (FT_Get_Glyph(face->glyph, &drawn.glyph)) return false;
        const float outline = style.outline + edge * em;
        if (outline > 0) {
            FT_Stroker_Set(Stroker(), FT_Fixed(outline * 64), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
            // Takes the outer border, so the result is the whole letter grown by the outline, not
            // a ring around it. The old glyph is freed and replaced.
            if (FT_Glyph_StrokeBorder(&drawn.glyph, Stroker(), false, true)) return false;
        }
        return FT_Glyph_To_Bitmap(&drawn.glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0;
    }
};

Font::Font(const std::string& name) : face(std::make_unique<Face>())
{
    for (const char* ending : {".ttf", ".otf"})
        if (face->Open(Files::DataFolder() + "/fonts/" + name + ending)) {
            baseline = float(-face->face->descender) / face->line;
            capitalHeight = face->HeightOf('H') / face->line;
            return;
        }
    // A font without a face still works: Find goes on to the others.
    face.reset();
    Log::WarnOnce("no font named " + name);
}

Font::~Font() = default;

Font::Face* Font::OtherFace(size_t index)
{
    while (others.size() <= index) {
        // Index 0 is the player's language, 1 and 2 are OtherFonts, and 3 to 6 are DeviceFonts.
        // For the first three `device` wraps around and isn't used. An index above 6 would read
        // past the list; Find stops before that.
        const size_t next = others.size(), device = next - std::size(OtherFonts) - 1;
        auto other = std::make_unique<Face>();
        bool found = false;
        if (next <= std::size(OtherFonts)) {
            const std::string path =
                Files::DataFolder() + "/fonts/" + (next == 0 ? Texts::Language().substr(0, 2) : OtherFonts[next - 1]);
            found = other->Open(path + ".ttf") || other->Open(path + ".ttc");
        } else {
            found = other->Open(DeviceFonts[device]);
        }
        if (found && face) other->Match(*face);
        // A font that can't be opened is remembered as null, so that it isn't looked for again.
        others.push_back(found ? std::move(other) : nullptr);
    }
    return others[index].get();
}

Font& Font::Get(const std::string& name)
{
    auto& font = Fonts()[name];
    if (!font) font.reset(new Font(name));
    return *font;
}

void Font::TidyPictures()
{
    // Counted here and not in GetPicture, so there may be more pages in between. Call it when
    // nobody holds a picture or a page any more.
    if (Pages().size() <= MostPages) return;
    for (auto& [name, font] : Fonts())
        font->pictures.clear();
    Pages().clear();
}

const Font::Character& Font::Find(char32_t character)
{
    // What no font knows keeps this entry: glyph 0 of the own face, which is the font's sign for a
    // missing character. Without a face, half a line of room is left.
    auto [at, isNew] = characters.try_emplace(character, Character{face.get(), 0, 0.5f});
    Character& found = at->second;
    if (!isNew) return found;
    if (IsInvisible(character)) {
        found = {nullptr, 0, 0};
        return found;
    }
    auto look = [&](Face* in) {
        if (!in) return false;
        unsigned glyph = in->GlyphOf(character);
        if (glyph) found = {in, glyph, 0};
        return glyph != 0;
    };
    // Once it is known, `font` is this and the rest of the loop does nothing.
    bool known = look(face.get());
    for (const char* other : OwnFonts)
        if (Font* font = known ? this : &Get(other); font != this) known = look(font->face.get());
    // East Asian fonts draw Western letters as wide as their own.
    if (!known && character < 0x2000) known = look(OtherFace(1));
    constexpr size_t Others = 1 + std::size(OtherFonts) + std::size(DeviceFonts);
    for (size_t i = 0; i < Others && !known; ++i)
        known = look(OtherFace(i));
    if (found.face) {
        FT_Load_Glyph(found.face->face, found.glyph, FT_LOAD_NO_SCALE);
        found.advance = float(found.face->face->glyph->metrics.horiAdvance) / found.face->line;
    }
    return found;
}

bool Font::IsOwn(char32_t character)
{
    return std::ranges::any_of(OwnFonts, [&](const char* name) {
        const Font& font = Get(name);
        return font.face && font.face->GlyphOf(character) != 0;
    });
}

float Font::Advance(char32_t character)
{
    return Find(character).advance;
}

float Font::Kerning(char32_t left, char32_t right)
{
    auto [at, isNew] = kernings.try_emplace(uint64_t(left) << 32 | right, 0.f);
    if (!isNew) return at->second;
    const Character &a = Find(left), &b = Find(right);
    // Letters of different fonts have no kerning in common; the 0 entered above stays for the next
    // time.
    if (!a.face || a.face != b.face) return 0;
    // The pair set with and without kerning; ligatures would hide it.
    const hb_codepoint_t pair[] = {left, right};
    // The sum of both advances in design units, as the shaper was given no scale. With 1140 kerned
    // and 1180 not, and a line of 1200, the pair moves together by 0.033 of a line.
    auto width = [&](unsigned kerning) {
        hb_buffer_t* buffer = a.face->buffer;
        hb_buffer_clear_contents(buffer);
        hb_buffer_add_codepoints(buffer, pair, 2, 0, 2);
        hb_buffer_guess_segment_properties(buffer);
        hb_feature_t features[] = {{HB_TAG('k', 'e', 'r', 'n'), kerning, 0, ~0u},
                                   {HB_TAG('l', 'i', 'g', 'a'), 0, 0, ~0u}};
        hb_shape(a.face->shaper, buffer, features, 2);
        unsigned count = 0;
        hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &count);
        int sum = 0;
        for (unsigned i = 0; i < count; ++i)
            sum += places[i].x_advance;
        return float(sum);
    };
    return at->second = (width(1) - width(0)) / a.face->line;
}

const Font::Picture& Font::GetPicture(char32_t character, const Style& style)
{
    // Sizes are told apart by quarters of a pixel: 32 and 32.1 both become 128 and share the
    // picture that was drawn first. In the key, the character has the lowest 24 bits, the size the
    // next 20 and the edge 12, hence its limit of 4095; bold is bit 62.
    const uint64_t size = uint64_t(std::lround(style.pixels * 4)), edge = uint64_t(std::lround(style.outline * 4));
    auto [at, isNew] = pictures.try_emplace(uint64_t(character) | size << 24 | std::min<uint64_t>(edge, 4095) << 44 |
                                            uint64_t(style.bold) << 62);
    Picture& picture = at->second;
    if (!isNew) return picture;
    const Character& found = Find(character);
    Drawn drawn;
    // The entry remains as it was made, so a space or a failed glyph isn't drawn again at each
    // call.
    if (!found.face || !found.face->Draw(found.glyph, style, drawn)) return picture;
    const FT_Bitmap& bitmap = drawn.Bitmap()->bitmap;
    if (!bitmap.width || !bitmap.rows) return picture;

    const int width = int(bitmap.width), height = int(bitmap.rows);
    int x = 0, y = 0;
    // Only the last page is tried. If an empty one can't take the letter either, the picture is
    // left without a page.
    if (Pages().empty() || !Pages().back()->Add(bitmap.buffer, width, height, bitmap.pitch, x, y)) {
        Pages().push_back(std::make_unique<GlyphPage>());
        if (!Pages().back()->Add(bitmap.buffer, width, height, bitmap.pitch, x, y)) return picture;
    }
    picture.page = Pages().back().get();
    // Half a pixel more on each side keeps the soft edge.
    constexpr float Side = GlyphPage::Side, More = 0.5f;
    picture.part = {ToWhole((float(x) - More) / Side), ToWhole((float(y) - More) / Side),
                    ToWhole((float(x + width) + More) / Side), ToWhole((float(y + height) + More) / Side)};
    picture.left = float(drawn.Bitmap()->left) - More;
    // FreeType's top is the height above the baseline: 30 with 38 rows puts the lower edge at -8,
    // and the soft edge at -8.5.
    picture.bottom = float(drawn.Bitmap()->top - height) - More;
    picture.width = float(width) + 2 * More;
    picture.height = float(height) + 2 * More;
    return picture;
}

void Font::Write(Image& image, const std::string& text, float x, float y, float pixels)
{
    for (char32_t character : FromUtf8(text)) {
        const Character& found = Find(character);
        Drawn drawn;
        if (found.face && found.face->Draw(found.glyph, {pixels}, drawn)) {
            const FT_Bitmap& bitmap = drawn.Bitmap()->bitmap;
            for (int row = 0; row < int(bitmap.rows); ++row)
                for (int column = 0; column < int(bitmap.width); ++column) {
                    // y is the baseline. Rows of the image run downwards, so top is subtracted.
                    const int toX = int(x) + drawn.Bitmap()->left + column, toY = int(y) - drawn.Bitmap()->top + row;
                    if (toX < 0 || toY < 0 || toX >= image.width || toY >= image.height) continue;
                    unsigned char* to = image.At(toX, toY);
                    // Moves all four channels, alpha too, towards 255 by that part: on an empty
                    // pixel a cover of 128 gives 128 in each. The letters become white.
                    const int covers = bitmap.buffer[row * bitmap.pitch + column];
                    for (int c = 0; c < 4; ++c)
                        to[c] = (unsigned char)(to[c] + (255 - to[c]) * covers / 255);
                }
        }
        x += found.advance * pixels;
    }
}

std::u32string FromUtf8(std::string_view text)
{
    std::u32string characters;
    characters.reserve(text.size());
    for (size_t i = 0; i < text.size();) {
        const auto first = (unsigned char)text[i++];
        const int more = first < 0x80                    ? 0
                         : first >= 0xC2 && first < 0xE0 ? 1
                         : (first & 0xF0) == 0xE0        ? 2
                         : first >= 0xF0 && first < 0xF5 ? 3
                                                         : -1;
        // Keeps the bits of the first byte that belong to the character. For E2 82 AC, more is 2
        // and the mask 0x0F: 2, then 0x82, then 0x20AC.
        char32_t character = more <= 0 ? first : first & (0x3F >> more);
        size_t at = i;
        int left = more;
        for (; left > 0 && at < text.size() && (text[at] & 0xC0) == 0x80; --left)
            character = character << 6 | (text[at++] & 0x3F);
        constexpr char32_t Lowest[] = {0, 0x80, 0x800, 0x10000};
        // A negative `more` must be tested first, as it would index Lowest out of range. The rest
        // turns away sequences cut short, longer than needed (E0 80 80 gives 0, below 0x800),
        // above Unicode's end, or in the range of surrogates.
        if (more < 0 || left > 0 || character < Lowest[more] || character > 0x10FFFF ||
            (character >= 0xD800 && character < 0xE000)) {
            // i stands just behind the first byte, so a broken sequence costs one byte and a good
            // character after it is still read.
            characters.push_back(0xFFFD);
            continue;
        }
        i = at;
        characters.push_back(character);
    }
    return characters;
}

}  // namespace engine
