/*
 * Measures the characters once, at full size, and works out lines and places from those widths.
 * The constructor fills `marks` and `widths`, which share their indices. `BreakLines` rebuilds
 * `lines` for a given width, and `Fits` and `BalanceLines` call it as a trial, so the lines are
 * those of the last call. `Place` searches for a scale, breaks and balances the lines for it, and
 * then writes the glyphs. Shrinking leaves the widths alone: the box is divided by the scale
 * instead.
 */
#include "engine/drawing/text/TextLayout.h"

#include <algorithm>

#include "engine/drawing/text/Emoji.h"

namespace engine {

namespace {

bool IsSpace(char32_t c)
{
    return c == U' ' || c == U'\t' || c == 0x3000 || c == 0x200B;
}

/// Scripts without spaces break between any two characters.
bool BreaksAnywhere(char32_t c)
{
    return (c >= 0x2E80 && c < 0xA4D0) || (c >= 0xAC00 && c < 0xD7B0) || (c >= 0xF900 && c < 0xFB00) ||
           (c >= 0xFF00 && c < 0xFFF0);
}

/// Stays with what stands before it.
bool EndsSomething(char32_t c)
{
    constexpr std::u32string_view Ends =
        U"。、，．！？：；）］｝」』】》〉…ー々をぁぃぅぇぉっゃゅょァィゥェォッャュョ,.!?:;)%";
    return Ends.find(c) != Ends.npos;
}

bool BeginsSomething(char32_t c)
{
    constexpr std::u32string_view Begins = U"（［｛「『【《〈(";
    return Begins.find(c) != Begins.npos;
}

// The refusals come first and win over the reasons to break in the last line. In "Bonjour !" the
// space would allow a break before the mark, but `AfterSpaces` refuses it.
bool MayBreakAfter(const MarkedCharacter& left, const MarkedCharacter& right)
{
    if (left.together && right.together) return false;
    if (IsSpace(right.character)) return false;  // a line ends with its spaces
    if (EndsSomething(right.character) && !IsSpace(left.character)) return false;
    constexpr std::u32string_view AfterSpaces = U"!?:;»%—";  // French has a space before its marks
    if (BeginsSomething(left.character) || AfterSpaces.find(right.character) != AfterSpaces.npos) return false;
    return IsSpace(left.character) || BreaksAnywhere(left.character) || BreaksAnywhere(right.character);
}

/// Within what is read in one go, where a script has no spaces: Japanese words begin with other signs than they end
/// with.
bool ReadsOn(char32_t left, char32_t right)
{
    constexpr std::u32string_view Pauses = U" \u3000\u200B。、，！？：；）」』…を的";
    constexpr std::u32string_view Polite = U"おご";  // belongs to the word that follows
    auto isHiragana = [](char32_t c) { return c >= 0x3041 && c < 0x30A0; };
    if (Pauses.find(left) != Pauses.npos) return false;
    // Hiragana followed by another script is a pause, as between は and 行, while a kanji and the
    // hiragana after it read on.
    return !isHiragana(left) || isHiragana(right) || Polite.find(left) != Polite.npos;
}

/// Puts pictures in the place of symbols.
void FindEmoji(std::vector<MarkedCharacter>& marks)
{
    constexpr char32_t LastLetter = 0x2038;  // nearly every text ends here
    if (std::ranges::none_of(marks, [](const auto& mark) { return mark.character > LastLetter; })) return;
    std::u32string text;
    // One character for each mark, so that the indices of the emoji found are also indices into
    // `marks`.
    for (const MarkedCharacter& mark : marks)
        text += mark.sprite ? U' ' : mark.character;
    const std::vector<Emoji> all = Emoji::AllIn(text);
    auto next = all.begin();
    std::size_t kept = 0;
    // Closes the gaps in place: an emoji of 2 characters at index 3 becomes one mark at 3 with the
    // style of its first character, and mark 5 moves to 4.
    for (std::size_t i = 0; i < marks.size(); ++kept) {
        if (kept != i) marks[kept] = std::move(marks[i]);
        if (next != all.end() && next->first == i) {
            marks[kept].sprite = next->picture;
            i += next->characters;
            ++next;
        } else {
            ++i;
        }
    }
    marks.resize(kept);
}

// The share of the free room that goes before the text: an enum value of 1 gives 0.5, half on each
// side.
float Shift(Align align)
{
    return float(align) / 2;
}

}  // namespace

TextLayout::TextLayout(const TextRenderer& text, std::string_view content, bool wraps)
    : text(text),
      font(Font::Get(text.font)),
      wraps(wraps),
      spacing(text.characterSpacing / PixelsPerUnit),
      marks(ReadMarkup(content, text.markup))
{
    FindEmoji(marks);
    widths.reserve(marks.size());
    for (size_t i = 0; i < marks.size(); ++i) {
        MarkedCharacter& mark = marks[i];
        if (mark.character == U'\n') {
            widths.push_back(0);
            continue;
        }
        const float height = Height(mark);
        if (mark.sprite) {
            widths.push_back(mark.sprite->height > 0 ? height * mark.sprite->width / mark.sprite->height : height);
            continue;
        }
        float advance = font.Advance(mark.character);
        if (i + 1 < marks.size() && !marks[i + 1].sprite && marks[i + 1].character != U'\n')
            advance += font.Kerning(mark.character, marks[i + 1].character);
        widths.push_back(advance * height + spacing);
    }
}

float TextLayout::Height(const MarkedCharacter& mark) const
{
    return (mark.sizeIsFactor ? mark.size * text.fontSize : mark.size) / PixelsPerUnit;
}

void TextLayout::AddLine(size_t first, size_t end)
{
    Line line{first, end, 0, 0, 0};
    // Spaces at the end count for the height but not for the width, so they do not pull a centred
    // line aside.
    size_t seen = end;
    while (seen > first && IsSpace(marks[seen - 1].character))
        --seen;
    for (size_t i = first; i < end; ++i) {
        if (i < seen) line.width += widths[i];
        line.height = std::max(line.height, Height(marks[i]));
    }
    if (seen > first) line.width -= spacing;
    if (first == end) line.height = text.fontSize / PixelsPerUnit;
    line.below = line.height * font.Baseline();
    lines.push_back(line);
}

void TextLayout::BreakLines(float width)
{
    lines.clear();
    cutsWords = false;
    breaksInPhrases = 0;
    size_t first = 0, lastBreak = 0, lastPause = 0;
    float used = 0, beforePause = 0;
    for (size_t i = 0; i < marks.size(); ++i) {
        if (marks[i].character == U'\n') {
            AddLine(first, i);
            first = lastBreak = i + 1;
            used = 0;
            continue;
        }
        if (i > first && MayBreakAfter(marks[i - 1], marks[i])) {
            lastBreak = i;
            if (!ReadsOn(marks[i - 1].character, marks[i].character)) {
                lastPause = i;
                beforePause = used;
            }
        }
        // Spaces may hang over the edge, as `AddLine` leaves them out of the width, and the
        // spacing after the last character does not count. The small factor forgives rounding.
        const bool tooLong = wraps && !IsSpace(marks[i].character) && used + widths[i] - spacing > width * 1.0001f;
        if (tooLong && i > first) {
            // No place to break on this line: the word is cut here, which `Fits` takes as a
            // failure.
            if (lastBreak <= first) {
                cutsWords = true;
                lastBreak = i;
            } else if (lastPause > first && beforePause > width / 3) {
                // An earlier pause wins only if it leaves the line over a third full: at width 9 a
                // pause after 4 is taken, one after 2 is not.
                lastBreak = lastPause;
            }
            breaksInPhrases += ReadsOn(marks[lastBreak - 1].character, marks[lastBreak].character);
            AddLine(first, lastBreak);
            // Reading goes back to the start of the new line. As `lastBreak` lies after `first`,
            // the finished line holds at least one character and the loop cannot get stuck.
            first = i = lastBreak;
            used = 0;
        }
        used += widths[i];
    }
    // Runs even for an empty text, so there is at least one line and `TotalHeight` can subtract 1.
    AddLine(first, marks.size());
}

void TextLayout::BalanceLines(float width)
{
    constexpr size_t MostLines = 5;  // longer texts are read, not looked at
    const size_t count = lines.size(), inPhrases = breaksInPhrases;
    if (!wraps || cutsWords || text.align != Align::Center || count < 2 || count > MostLines) return;
    // Halves the range towards a narrow width that keeps the line count, cuts no word and breaks
    // no more phrases. `high` always holds a width that passed; after six steps the range is 1/128
    // of `width`.
    float low = width / 2, high = width;
    for (int step = 0; step < 6; ++step) {
        const float middle = (low + high) / 2;
        BreakLines(middle);
        (lines.size() == count && !cutsWords && breaksInPhrases <= inPhrases ? high : low) = middle;
    }
    // The last trial may have failed, so the lines are made again.
    BreakLines(high);
}

float TextLayout::TotalHeight() const
{
    float total = text.lineSpacing / PixelsPerUnit * float(lines.size() - 1);
    for (const Line& line : lines)
        total += line.height;
    return total;
}

bool TextLayout::Fits(float part)
{
    // At part 0.5 a box 4 wide takes lines of 8 at full size.
    BreakLines(text.box.x / part);
    if (cutsWords) return false;
    if (text.box.y > 0 && TotalHeight() * part > text.box.y * 1.0001f) return false;
    // Needed even after wrapping, as a lone character can be wider than the box.
    return text.box.x <= 0 || std::all_of(lines.begin(), lines.end(),
                                          [&](const Line& line) { return line.width * part <= text.box.x * 1.0001f; });
}

Vec2 TextLayout::NaturalSize()
{
    // Stays off for this object, so a later `Place` does not wrap either.
    wraps = false;
    BreakLines(0);
    float width = 0;
    for (const Line& line : lines)
        width = std::max(width, line.width);
    return {width, TotalHeight()};
}

void TextLayout::Place(std::vector<TextRenderer::Glyph>& glyphs, std::vector<MarkedCharacter>& placedMarks,
                       std::vector<float>& heights)
{
    if (text.autoSize && text.fontSize > text.minimumSize && !Fits(1)) {
        // `low` is a scale that fitted or else the minimum, which is taken even if the text is
        // still too big there. With sizes from 20 to 40 the first try is 0.75.
        float low = text.minimumSize / text.fontSize, high = 1;
        for (int step = 0; step < 8; ++step) {
            const float middle = (low + high) / 2;
            (Fits(middle) ? low : high) = middle;
        }
        scale = low;
    }
    BreakLines(text.box.x / scale);
    BalanceLines(text.box.x / scale);

    glyphs.clear();
    placedMarks.clear();
    heights.clear();
    const float total = TotalHeight() * scale;
    // The origin is the middle of the box: a box height of 4, a text of 2 and a shift of 0.5 give
    // a top of 1 and a bottom of -1.
    float top = text.box.y / 2 - Shift(Align(text.alignVertical)) * (text.box.y - total);
    extent = {0, top - total, 0, total};
    bool isFirst = true;
    for (size_t index = 0; index < lines.size(); ++index) {
        const Line& line = lines[index];
        const float left = -text.box.x / 2 + Shift(text.align) * (text.box.x - line.width * scale);
        const float baseline = top - (line.height - line.below) * scale;
        float x = left;
        for (size_t i = line.first; i < line.end; ++i) {
            const float height = Height(marks[i]) * scale, bottom = baseline - height * font.Baseline();
            const float width = (widths[i] - spacing * float(!marks[i].sprite)) * scale;
            const float right = x + std::max(width, height * 0.001f);  // never without area: places are told in it
            glyphs.push_back({marks[i].character,
                              int(index),
                              {{x, bottom}, {right, bottom}, {right, bottom + height}, {x, bottom + height}}});
            // Counted after the push: with a limit of 3 the third glyph is the last one seen, and
            // a negative limit shows all.
            glyphs.back().visible = text.visibleCharacters < 0 || int(glyphs.size()) <= text.visibleCharacters;
            placedMarks.push_back(marks[i]);
            heights.push_back(height);
            x += widths[i] * scale;
        }
        const float right = left + line.width * scale;
        // Read before `extent.x` moves, as the right edge is stored only as left plus width.
        const float oldRight = isFirst ? right : extent.x + extent.width;
        extent.x = isFirst ? left : std::min(extent.x, left);
        extent.width = std::max(oldRight, right) - extent.x;
        isFirst = false;
        top -= (line.height + text.lineSpacing / PixelsPerUnit) * scale;
    }
}

}  // namespace engine
