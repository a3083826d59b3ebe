#include "engine/ui/TextLayout.h"

#include "engine/ui/Sprites.h"

#include <algorithm>
#include <cmath>

void TextLayout::Shape(std::string_view text, bool hasTags, const TextStyle& style)
{
    pieces.clear();
    std::vector<ShapedGlyph> shaped;
    for (const TextRun& run : SplitIntoRuns(text, hasTags)) {
        Font* font = run.isBold ? style.font->Bold().get() : style.font.get();
        if (!run.sprite.empty()) {
            const SpritePtr sprite = Sprites::Named(run.sprite);
            const float width = sprite && sprite->size.y > 0 ? sprite->size.x / sprite->size.y : 1;
            pieces.push_back({font, 0, sprite, Vec2(0), width * 1.1f, run.size, run.color, false, false});
            continue;
        }
        shaped.clear();
        font->Shape(run.text, shaped);
        for (const ShapedGlyph& glyph : shaped) {
            const char character = run.text[glyph.cluster];
            const bool endsLine = character == '\n';
            pieces.push_back({font, glyph.glyph, nullptr, glyph.offset, endsLine ? 0 : glyph.advance,
                              run.size, run.color, character == ' ' || endsLine, endsLine});
        }
    }
}

// Lines end at spaces; a word that is wider than the room is cut where it must be.
void TextLayout::Break(float size, float width)
{
    lines.clear();
    size_t begin = 0, wordBegin = 0;
    float used = 0, usedBeforeWord = 0;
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
            used = usedBeforeWord = 0;
            continue;
        }
        const float advance = WidthOf(piece, size);
        if (width > 0 && !piece.isSpace && used + advance > width + 0.01f && i > begin) {
            if (wordBegin > begin) {
                endLine(wordBegin, usedBeforeWord);
                begin = wordBegin;
            } else {
                endLine(i, used);
                begin = i;
            }
            used = 0;
            for (size_t moved = begin; moved < i; ++moved)
                used += WidthOf(pieces[moved], size);
            wordBegin = begin;
            usedBeforeWord = 0;
        }
        if (piece.isSpace) {
            // Spaces at a line's end take no room.
            if (i == 0 || !pieces[i - 1].isSpace || i == begin)
                usedBeforeWord = used;
            wordBegin = i + 1;
        }
        used += advance;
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
    const Piece piece{
        style.font.get(), dots[0].glyph, nullptr, dots[0].offset, dots[0].advance, 0, {}, false, false};
    pieces.insert(pieces.begin() + ptrdiff_t(line.end), piece);
    ++line.end;
    line.width += dotsWidth;
}

void TextLayout::Arrange(std::string_view text, bool hasTags, const TextStyle& style, const Vec2& room)
{
    glyphs.clear();
    isCut = false;
    Shape(text, hasTags, style);
    const float wrapWidth = style.wraps ? room.x : 0;
    const auto fits = [&](float tried) {
        Break(tried, wrapWidth);
        return HeightOf(style) <= room.y + 0.01f &&
               std::ranges::all_of(lines, [&](const Line& line) { return line.width <= room.x + 0.01f; });
    };

    fontSize = style.size;
    if (style.smallest > 0 && !fits(fontSize)) {
        // Whole sizes, halving the range.
        float low = style.smallest, high = style.size;
        while (high - low > 1) {
            const float middle = std::floor((low + high) / 2);
            (fits(middle) ? low : high) = middle;
        }
        fontSize = low;
    }
    Break(fontSize, wrapWidth);

    if (style.overflow != TextOverflow::Free && room.y > 0) {
        bool isTooLong = false;
        while (lines.size() > 1 && HeightOf(style) > room.y + 0.01f) {
            lines.pop_back();
            isTooLong = true;
        }
        if (isTooLong || (style.overflow == TextOverflow::Ellipsis && lines.back().width > room.x + 0.01f))
            CutLastLine(style, room.x);
    }

    lineCount = int(lines.size());
    extent = {0, HeightOf(style)};
    for (const Line& line : lines)
        extent.x = std::max(extent.x, line.width);

    const Font& font = *style.font;
    float top = (room.y - extent.y) * PartAlong(style.alignment, 1);
    for (const Line& line : lines) {
        float x = (room.x - line.width) * PartAlong(style.alignment, 0);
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
