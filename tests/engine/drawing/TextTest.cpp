/*
 * Lays out texts with a TextRenderer and checks the resulting glyphs: their line, character,
 * corners, colour and visibility. No window or GL context is set up here, as layout alone is
 * tested. Box widths are mostly measured with Width instead of written as numbers, which keeps the
 * tests free of the font's exact metrics. The tests change fields of one shared renderer and ask
 * again for Glyphs or LineCount, which have to reflect the latest values.
 */
#include <limits>

#include "engine/drawing/TextRenderer.h"
#include "tests/Engine.h"

using namespace engine;
using testing::ElementsAre;
using testing::FloatNear;

namespace {

struct TextTest : tests::Engine {
    // At size 100 a line is one unit high, which is where the heights in the tests come from.
    TextRenderer& text = Make<TextRenderer>("", 100);

    /// The lines as they are laid out.
    std::vector<std::string> Lines() const
    {
        // Sized by LineCount, not by the glyphs, so a blank line shows up as an empty string.
        // Characters beyond ASCII become question marks.
        std::vector<std::string> lines(size_t(text.LineCount()));
        for (const auto& glyph : text.Glyphs())
            lines[size_t(glyph.line)] += glyph.character < 128 ? char(glyph.character) : '?';
        return lines;
    }
    // Measured with the renderer's current style, so a change of characterSpacing shows in the
    // result.
    float Width(const char* content) const { return text.PreferredSize(content).x; }
};

TEST_F(TextTest, WrapsAtWords)
{
    text.text = "one two three";
    EXPECT_THAT(Lines(), ElementsAre("one two three"));
    // The extra 0.01 absorbs rounding. The space after "two" stays on the first line although the
    // box has no room for it, so trailing spaces don't force a break.
    text.box = {Width("one two") + 0.01f, 0};
    EXPECT_THAT(Lines(), ElementsAre("one two ", "three"));
    text.text = "one\n\ntwo<br>three";
    EXPECT_THAT(Lines(), ElementsAre("one", "", "two", "three"));
    // "one two" would fit on the first line, but nobr keeps its two words together and moves both
    // down.
    text.text = "one <nobr>two three</nobr>";
    text.box.x = Width("two three") + 0.01f;
    EXPECT_THAT(Lines(), ElementsAre("one ", "two three"));
    text.text = "abcdefabcdef";  // longer than a line: cut
    text.box.x = Width("abcdef") + 0.01f;
    EXPECT_THAT(Lines(), ElementsAre("abcdef", "abcdef"));
    text.wrap = false;
    EXPECT_EQ(text.LineCount(), 1);
    text.wrap = true;
    text.box.x = 0.001f;  // not even a letter fits
    // Each line takes at least one letter even if it is too wide; otherwise layout would find no
    // place for it. Twelve letters make twelve lines.
    EXPECT_EQ(text.LineCount(), 12);
    text.text = "";
    // An empty text still has one line, but no glyphs.
    EXPECT_EQ(text.LineCount(), 1);
    EXPECT_TRUE(text.Glyphs().empty());
}

TEST_F(TextTest, WordsStayWholeWithoutSpacesToo)
{
    struct {
        const char* text;
        float width;  // in characters
        Align align;
        // The first text falls into three phrases of five characters. Cutting at 8.5 would split
        // the second; instead each gets its own line. The second text could take ten characters on
        // its first line, but centred it is divided more evenly, 7 and 8.
        std::u32string_view lineBeginnings;
    } cases[] = {{"ロケットを飛ばそう！ブースター", 8.5f, Align::Left, U"ロ飛ブ"},
                 {"消掉灯泡旁边的方块，点亮灯泡！", 10.5f, Align::Center, U"消方"}};
    for (const auto& each : cases) {
        text.text = each.text;
        text.box = {Width("あ") * each.width, 0};
        text.align = each.align;
        std::u32string firsts;
        int line = -1;
        for (const auto& glyph : text.Glyphs())
            if (std::exchange(line, glyph.line) != glyph.line) firsts += glyph.character;
        EXPECT_EQ(firsts, each.lineBeginnings) << each.text;
    }
}

TEST_F(TextTest, NoLineBeginsWithWhatEndsASentence)
{
    text.text = "あいうえお。かき「くけ」";
    text.align = Align::Left;
    // The text has 12 characters, so each width up to 11 forces a break. At 5 a plain cut would
    // put 。 at the start of a line, and at 9 it would leave 「 at the end of one.
    for (float width = 2; width < 12; ++width) {
        text.box = {Width("あ") * width + 0.01f, 0};
        char32_t before = 0;
        int line = 0;
        for (const auto& glyph : text.Glyphs()) {
            if (glyph.line != line) {
                EXPECT_EQ(std::u32string(U"。」").find(glyph.character), std::u32string::npos) << width;
                EXPECT_NE(before, U'「') << width;
            }
            line = glyph.line;
            before = glyph.character;
        }
    }
}

/// However many characters a symbol is written with.
TEST_F(TextTest, AnEmojiIsOnePicture)
{
    // The numbers count glyphs, not code points. Two flags are four code points but two glyphs, a
    // lone half of a flag is one, and a joiner with nothing after it stays a glyph of its own.
    const std::pair<const char*, size_t> texts[] = {
        {"😀", 1},           {"❤️", 1},      {"🇩🇪🇫🇷", 2},           {"👨‍👩‍👧", 1},
        {"👋🏽", 1},         {"1️⃣2", 2},     {"🏴‍☠️a", 2}, {"🇩", 1},
        {"12 → привет", 11}, {"👍‍", 2}};
    for (auto [content, count] : texts) {
        text.text = content;
        EXPECT_EQ(text.Glyphs().size(), count) << content;
    }
    EXPECT_NEAR(Width("😀😀"), 2 * Width("😀"), 1e-4f);
    text.text = "שלום 👋🏽👨‍👩‍👧 1️⃣🇩🇪";
    // Four letters, a space, two emoji, a space, the keycap and the flag make ten.
    EXPECT_EQ(text.Glyphs().size(), 10u) << "among letters of any script";
    text.text = "🇦🇦🇩🇪";
    EXPECT_EQ(text.Glyphs().size(), 2u) << "a flag that nobody knows takes nothing from the next one";
}

/// A single message could stop the game of everybody who reads it.
TEST_F(TextTest, AnEndlessChainOfEmojiIsNoWork)
{
    std::string chain, apart;
    for (int i = 0; i < 256; ++i) {
        chain += "👨\u200D";
        apart += "👨 ";
    }
    text.text = chain;
    // No such chain exists as one picture, so all 256 people and 256 joiners remain separate.
    EXPECT_EQ(text.Glyphs().size(), 512u);
    auto work = [&](const std::string& content) {
        double least = std::numeric_limits<double>::max();
        // The changing last digit makes ten different strings, so a remembered result can't hide
        // the work. The least of ten runs leaves out chance delays.
        for (char last = '0'; last <= '9'; ++last)
            least = std::min(least, ProcessorSeconds([&] { text.PreferredSize(content + last); }));
        return least;
    };
    // Both strings have 512 characters, so their cost should be alike. Trying each length from
    // each link would take about 256 * 257 / 2 = 32896 attempts and exceed the factor of ten.
    EXPECT_LT(work(chain), 10 * work(apart));
}

TEST_F(TextTest, CentredLinesAreEven)
{
    text.text = "one two three four";
    text.box = {Width("one two three") + 0.01f, 0};
    // "one two three" would fit on the first line, as the left-aligned case shows. Centred text
    // breaks earlier to balance the lines.
    EXPECT_THAT(Lines(), ElementsAre("one two ", "three four"));
    text.align = Align::Left;
    EXPECT_THAT(Lines(), ElementsAre("one two three ", "four"));
}

TEST_F(TextTest, Aligns)
{
    text.text = "MM";
    const float width = Width("MM");
    // Corner 0 is at the lower left of a glyph and corner 3 at its top.
    auto left = [&] { return text.Glyphs().front().corners[0].x; };
    auto top = [&] { return text.Glyphs().front().corners[3].y; };
    // Without a box the text is aligned to the origin itself: centred around it first, then
    // starting there and growing right and down.
    EXPECT_NEAR(left(), -width / 2, 1e-4f);
    EXPECT_NEAR(top(), 0.5f, 1e-4f);
    text.align = Align::Left;
    text.alignVertical = AlignVertical::Top;
    EXPECT_NEAR(left(), 0, 1e-4f);
    EXPECT_NEAR(top(), 0, 1e-4f);
    text.box = {6, 4};
    // The box is centred on the origin, so its left edge is at -6 / 2 = -3 and its top at 4 / 2 =
    // 2. At the bottom, one line above -2 has its top at -1.
    EXPECT_NEAR(left(), -3, 1e-4f);
    EXPECT_NEAR(top(), 2, 1e-4f);
    text.align = Align::Right;
    text.alignVertical = AlignVertical::Bottom;
    EXPECT_NEAR(left(), 3 - width, 1e-4f);
    EXPECT_NEAR(top(), -1, 1e-4f);
}

TEST_F(TextTest, ShrinksToFit)
{
    text.text = "several words in a small box";
    text.autoSize = true;
    text.box = {4, 1};
    auto height = [&] { return text.Glyphs().front().corners[3].y - text.Glyphs().front().corners[0].y; };
    // Half the box is 2 by 0.5; the rest of each limit is tolerance.
    auto fits = [&] {
        for (const auto& glyph : text.Glyphs())
            for (Vec2 corner : glyph.corners)
                if (std::abs(corner.x) > 2.1f || std::abs(corner.y) > 0.51f) return false;
        return true;
    };
    EXPECT_TRUE(fits());
    EXPECT_GT(height(), 0.25f);
    EXPECT_LT(height(), 1);
    text.minimumSize = 90;
    // The minimum wins over fitting: at 90 the text is 0.9 high although it no longer fits the
    // box.
    EXPECT_NEAR(height(), 0.9f, 0.01f);
    text.text = "a";
    EXPECT_NEAR(height(), 1, 1e-4f) << "never larger than its own size";
}

TEST_F(TextTest, ReadsTags)
{
    text.color = Color{1, 1, 1, 0.5f};
    text.text =
        "a<color=#FF0000>b<color=#00FF0080>c</color></color><alpha=#00>d</alpha><size=50%>e</size><size=20>f</size>g";
    const auto& glyphs = text.Glyphs();
    ASSERT_EQ(glyphs.size(), 7u);
    EXPECT_EQ(glyphs[0].color, text.color);
    // A colour without alpha takes that of the text. One with alpha is multiplied by it: 0x80 is
    // 128, so 128 / 255 * 0.5.
    EXPECT_EQ(glyphs[1].color, (Color{1, 0, 0, 0.5f}));
    EXPECT_EQ(glyphs[2].color, (Color{0, 1, 0, 0.5f * 128 / 255}));
    EXPECT_EQ(glyphs[3].color.a, 0);
    auto height = [&](size_t i) { return glyphs[i].corners[3].y - glyphs[i].corners[0].y; };
    // A percentage refers to the text's size of 100, a plain number is a size itself, and after
    // the closing tag g is back at full height.
    EXPECT_NEAR(height(4), 0.5f, 1e-4f);
    EXPECT_NEAR(height(5), 0.2f, 1e-4f);
    EXPECT_NEAR(height(6), 1, 1e-4f);
    text.SetAlpha(0.25f);
    EXPECT_EQ(text.Glyphs()[1].color.a, 0.25f);

    // What isn't a complete, valid tag is shown as it was typed, for example a colour with five
    // digits or a negative size.
    for (const char* plain : {"1 < 2", "<what>", "<color=red>", "<color=#12345>", "<size=-1>", "<size=>", "a<b", "<"}) {
        text.text = plain;
        EXPECT_EQ(Lines()[0], plain);
    }
    // A known tag without effect on the letters checked here is still taken out, unless markup is
    // off.
    text.text = "<b>x</b>";
    EXPECT_EQ(Lines()[0], "x");
    text.markup = false;
    EXPECT_EQ(Lines()[0], "<b>x</b>");
}

TEST_F(TextTest, TakesAnyBytes)
{
    struct Case {
        const char* text;
        std::vector<char32_t> characters;
    };
    // A byte that can't be decoded becomes one U+FFFD by itself, and reading goes on with the
    // next. This covers a stray byte, a sequence cut short, an overlong zero and a surrogate,
    // which give one, two, two and three of them.
    for (const auto& [bytes, expected] : std::vector<Case>{{"ä€😀", {U'ä', U'€', U'😀'}},
                                                           {"a\xFF"
                                                            "b",
                                                            {'a', 0xFFFD, 'b'}},
                                                           {"\xE2\x82", {0xFFFD, 0xFFFD}},
                                                           {"\xC0\x80", {0xFFFD, 0xFFFD}},
                                                           {"\xED\xA0\x80", {0xFFFD, 0xFFFD, 0xFFFD}}}) {
        text.text = bytes;
        std::vector<char32_t> characters;
        for (const auto& glyph : text.Glyphs())
            characters.push_back(glyph.character);
        EXPECT_EQ(characters, expected) << bytes;
    }
}

TEST_F(TextTest, MeasuresWithKerning)
{
    // Kerning moves A and V closer together, so the pairs are narrower than the letters measured
    // apart.
    EXPECT_LT(Width("AVAVAV"), Width("AAA") + Width("VVV") - 0.05f);
    EXPECT_NEAR(text.PreferredSize("a\nb").y, 2, 1e-4f);
    text.characterSpacing = 10;
    const float spaced = Width("iii");
    text.characterSpacing = 0;
    // A spacing of 10 adds 0.1 at this size. Three letters have two gaps, hence 0.2 and not 0.3.
    EXPECT_NEAR(spaced, Width("iii") + 0.2f, 1e-4f) << "between the characters only";
    text.text = "hello";
    // Hidden characters stay among the glyphs and are only marked, so revealing them doesn't move
    // the text.
    text.visibleCharacters = 2;
    EXPECT_TRUE(text.Glyphs()[1].visible);
    EXPECT_FALSE(text.Glyphs()[2].visible);
}

}  // namespace
