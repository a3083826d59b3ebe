#include "engine/ui/TextLayout.h"

#include "base/Unicode.h"
#include "engine/ui/LineBreaks.h"
#include "engine/ui/Sprites.h"
#include "engine/ui/TextSpans.h"

#include <algorithm>
#include <cmath>

void TextLayout::Shape(std::string_view text, bool hasTags, const TextStyle& style)
{
    pieces.clear();
    std::vector<ShapedGlyph> shaped;
    char32_t before = 0;
    const std::vector<TextRun> runs = SplitIntoRuns(text, hasTags);
    for (const TextSpan& span : SplitIntoSpans(runs, style.font)) {
        const TextRun& run = *span.run;
        if (!run.sprite.empty()) {
            const SpritePtr sprite = Sprites::Named(run.sprite);
            const float width = sprite && sprite->size.y > 0 ? sprite->size.x / sprite->size.y : 1;
            pieces.push_back({span.font, 0, sprite, Vec2(0), width * 1.1f, run.size, run.color, span.level,
                              false, false, false});
            continue;
        }
        shaped.clear();
        span.font->Shape(span.text, shaped, span.IsRightToLeft());
        if (span.IsRightToLeft())
            std::ranges::reverse(shaped);
        for (const ShapedGlyph& glyph : shaped) {
            std::string_view rest = span.text.substr(glyph.cluster);
            const char32_t character = TakeCharacter(rest);
            const bool endsLine = character == '\n';
            pieces.push_back({span.font, glyph.glyph, nullptr, glyph.offset, endsLine ? 0 : glyph.advance,
                              run.size, run.color, span.level, character == ' ' || endsLine, endsLine,
                              before != 0 && MayBreakBetween(before, character)});
            before = character;
        }
    }
}

// Lines end between words; one that is wider than the room is cut where it must be.
void TextLayout::Break(float size, float width)
{
    lines.clear();
    cutsWords = false;
    size_t begin = 0, wordBegin = 0;
    float used = 0, usedByWords = 0, usedBeforeWord = 0; // spaces at a line's end take no room
    const auto endLine = [&](size_t end, float lineWidth) {
        float tallest = end > begin ? 0 : size;
        for (size_t i = begin; i < end; ++i)
            tallest = std::max(tallest, pieces[i].size > 0 ? pieces[i].size : size);
        lines.push_back({begin, end, lineWidth, tallest});
    };
    for (size_t i = 0; i < pieces.size(); ++i) {
        const Piece& piece = pieces[i];
        if (piece.endsLine) {
            endLine(i, used);
            begin = wordBegin = i + 1;
            used = usedByWords = 0;
            continue;
        }
        if (piece.beginsWord || (i > begin && !piece.isSpace && pieces[i - 1].isSpace)) {
            wordBegin = i;
            usedBeforeWord = usedByWords;
        }
        const float advance = WidthOf(piece, size);
        while (width > 0 && !piece.isSpace && used + advance > width + 0.01f && i > begin) {
            if (wordBegin > begin) {
                endLine(wordBegin, usedBeforeWord);
                begin = wordBegin;
            } else {
                cutsWords = true;
                endLine(i, used);
                begin = wordBegin = i;
            }
            used = 0;
            for (size_t moved = begin; moved < i; ++moved)
                used += WidthOf(pieces[moved], size);
        }
        used += advance;
        if (!piece.isSpace)
            usedByWords = used;
    }
    endLine(pieces.size(), used);
}

float TextLayout::HeightOf(const TextStyle& style) const
{
    float height = lines.empty() ? 0 : lines.front().size * style.font->LineHeight();
    for (size_t i = 1; i < lines.size(); ++i)
        height += lines[i].size * style.font->LineHeight() * style.lineSpacing;
    return height;
}

// Finds the size of the letters and breaks the lines. Before a word is cut in two, its text shrinks, to half
// its size where nothing else is said.
void TextLayout::Fit(const TextStyle& style, const Vec2& room)
{
    const float wrapWidth = style.wraps ? room.x : 0;
    const auto fits = [&](float tried) {
        Break(tried, wrapWidth);
        return !cutsWords &&
               (style.smallest <= 0 ||
                (HeightOf(style) <= room.y + 0.01f &&
                 std::ranges::all_of(lines, [&](const Line& line) { return line.width <= room.x + 0.01f; })));
    };

    fontSize = style.size;
    if (fits(fontSize))
        return;
    // Whole sizes, halving the range.
    float low = style.smallest > 0 ? style.smallest : std::ceil(style.size / 2), high = style.size;
    while (high - low > 1) {
        const float middle = std::floor((low + high) / 2);
        (fits(middle) ? low : high) = middle;
    }
    Break(low, wrapWidth);
    fontSize = low;
    if (style.smallest <= 0 && cutsWords) { // it didn't help
        fontSize = style.size;
        Break(fontSize, wrapWidth);
    }
}

void TextLayout::CutToRoom(const TextStyle& style, const Vec2& room)
{
    bool isTooLong = false;
    while (lines.size() > 1 && HeightOf(style) > room.y + 0.01f) {
        lines.pop_back();
        isTooLong = true;
    }
    if (isTooLong || (style.overflow == TextOverflow::Ellipsis && lines.back().width > room.x + 0.01f))
        CutLastLine(style, room.x);
}

void TextLayout::CutLastLine(const TextStyle& style, float width)
{
    isCut = true;
    if (style.overflow != TextOverflow::Ellipsis || lines.empty())
        return;
    std::vector<ShapedGlyph> dots;
    style.font->Shape("…", dots);
    Line& line = lines.back();
    const float dotsWidth = dots[0].advance * fontSize;
    while (line.end > line.begin && (line.width + dotsWidth > width || pieces[line.end - 1].isSpace))
        line.width -= WidthOf(pieces[--line.end], fontSize);
    const uint8_t level = line.end > line.begin ? pieces[line.end - 1].level : uint8_t(0);
    const Piece piece{style.font.get(),
                      dots[0].glyph,
                      nullptr,
                      dots[0].offset,
                      dots[0].advance,
                      0,
                      {},
                      level,
                      false,
                      false,
                      false};
    pieces.insert(pieces.begin() + ptrdiff_t(line.end), piece);
    ++line.end;
    line.width += dotsWidth;
}

// Turns round what runs from right to left, the innermost first.
void TextLayout::OrderAsSeen(const Line& line)
{
    const auto begin = pieces.begin() + ptrdiff_t(line.begin);
    auto end = pieces.begin() + ptrdiff_t(line.end);
    while (end != begin && std::prev(end)->isSpace) // takes no room
        --end;
    uint8_t deepest = 0;
    for (auto piece = begin; piece != end; ++piece)
        deepest = std::max(deepest, piece->level);
    for (uint8_t level = deepest; level > 0; --level) {
        const auto isDeep = [level](const Piece& piece) { return piece.level >= level; };
        for (auto from = std::find_if(begin, end, isDeep); from != end;) {
            const auto to = std::find_if_not(from, end, isDeep);
            std::reverse(from, to);
            from = std::find_if(to, end, isDeep);
        }
    }
}

void TextLayout::Place(const TextStyle& style, const Vec2& room)
{
    const Font& font = *style.font;
    float top = (room.y - extent.y) * PartAlong(style.alignment, 1);
    const float part = PartAlong(style.alignment, 0);
    // What is read from the right begins there, also where the text as a whole stands on the left.
    const bool isReadFromRight =
        !pieces.empty() && std::ranges::all_of(pieces, [](const Piece& piece) { return piece.level > 0; });
    const float partOfLine = isReadFromRight && part == 0 ? 1 : part;
    for (const Line& line : lines) {
        OrderAsSeen(line);
        float x = (room.x - extent.x) * part + (extent.x - line.width) * partOfLine;
        const float baseline = top + line.size * (font.LineHeight() + font.Ascent() - font.Descent()) / 2;
        for (size_t i = line.begin; i < line.end; ++i) {
            const Piece& piece = pieces[i];
            const float pieceSize = piece.size > 0 ? piece.size : fontSize;
            if (!piece.isSpace)
                glyphs.push_back({piece.font,
                                  piece.glyph,
                                  piece.sprite,
                                  {x + piece.offset.x * pieceSize, baseline - piece.offset.y * pieceSize},
                                  pieceSize,
                                  piece.color});
            x += piece.advance * pieceSize;
        }
        top += line.size * font.LineHeight() * style.lineSpacing;
    }
}

void TextLayout::Arrange(std::string_view text, bool hasTags, const TextStyle& style, const Vec2& room)
{
    glyphs.clear();
    isCut = false;
    Shape(text, hasTags, style);
    Fit(style, room);
    if (style.overflow != TextOverflow::Free && room.y > 0)
        CutToRoom(style, room);

    lineCount = int(lines.size());
    extent = {0, HeightOf(style)};
    for (const Line& line : lines)
        extent.x = std::max(extent.x, line.width);
    Place(style, room);
}
