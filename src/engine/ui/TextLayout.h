// Where every letter of a text goes: shaping, wrapping, fitting and cutting, apart from any element.
#pragma once

#include "engine/ui/Alignment.h"
#include "engine/ui/Font.h"
#include "engine/ui/Sprite.h"
#include "engine/ui/TextRuns.h"

enum class TextOverflow : uint8_t { Free, Cut, Ellipsis };
ENUM_NAMES(TextOverflow, {"Free", TextOverflow::Free}, {"Cut", TextOverflow::Cut},
           {"Ellipsis", TextOverflow::Ellipsis});

struct TextStyle {
    std::shared_ptr<Font> font;
    float size = 30;
    float smallest = 0; // above 0: the largest size from here to `size` that fits
    float lineSpacing = 1;
    Alignment alignment = Alignment::UpperLeft;
    bool wraps = true;
    TextOverflow overflow = TextOverflow::Free;
};

struct PlacedGlyph {
    Font* font = nullptr;
    uint32_t glyph = 0;
    SpritePtr sprite; // instead of a glyph
    Vec2 pen{0};      // on the line, from the upper left corner of the room; y goes down
    float size = 0;
    std::optional<Color> color;
};

class TextLayout {
public:
    std::vector<PlacedGlyph> glyphs;
    Vec2 extent{0};     // that the text takes
    float fontSize = 0; // that it got
    int lineCount = 0;
    bool isCut = false;

    // Without room to wrap in, the lines are as long as they are written.
    void Arrange(std::string_view text, bool hasTags, const TextStyle& style, const Vec2& room);

private:
    struct Piece { // a glyph or sprite at size 1
        Font* font;
        uint32_t glyph;
        SpritePtr sprite;
        Vec2 offset;
        float advance;
        float size; // of its run; 0: the text's
        std::optional<Color> color;
        uint8_t level; // of its direction
        bool isSpace;
        bool endsLine;
        bool beginsWord; // without a space before it
    };
    struct Line {
        size_t begin;
        size_t end;
        float width;
        float size; // of its largest letters
    };

    void Shape(std::string_view text, bool hasTags, const TextStyle& style);
    void Break(float size, float width);
    float WidthOf(const Piece& piece, float size) const
    {
        return piece.advance * (piece.size > 0 ? piece.size : size);
    }
    float HeightOf(const TextStyle& style) const; // of all lines
    void Fit(const TextStyle& style, const Vec2& room);
    void CutToRoom(const TextStyle& style, const Vec2& room);
    void CutLastLine(const TextStyle& style, float width);
    void OrderAsSeen(const Line& line);
    void Place(const TextStyle& style, const Vec2& room);

    std::vector<Piece> pieces; // in the order in which they are read
    std::vector<Line> lines;
    bool cutsWords = false;
};
