// A typeface from a font file, shaped by HarfBuzz and drawn from distance fields that are made when a glyph
// is needed for the first time.
#pragma once

#include "engine/core/Math.h"

#include <memory>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

// Where a glyph lies in the atlas, and its rectangle about the pen, in parts of the font's size.
struct Glyph {
    Vec2 min{0};
    Vec2 max{0};
    Vec2 uvMin{0}; // lower left
    Vec2 uvMax{0};
};

struct ShapedGlyph {
    uint32_t glyph = 0;
    uint32_t cluster = 0; // the byte of the text that it belongs to
    Vec2 offset{0};       // in parts of the font's size, like all lengths here
    float advance = 0;
};

class Font {
public:
    // By the name of its file without the extension, "OpenSans-Bold". A missing one is reported, and the
    // default face takes its place.
    static const std::shared_ptr<Font>& Named(std::string_view name);
    static const std::shared_ptr<Font>& Default();

    explicit Font(const std::string& path, bool thickens = false); // throws when there is no such font
    ~Font();

    const std::string& Name() const { return name; }
    const std::shared_ptr<Font>& Bold() const; // itself when it is bold already

    float Ascent() const { return ascent; }
    float Descent() const { return descent; } // positive
    float LineHeight() const { return lineHeight; }

    Font& For(char32_t character); // itself, or the first of those for other scripts that has the letter

    // Appends the glyphs from left to right.
    void Shape(std::string_view utf8, std::vector<ShapedGlyph>& shaped, bool isRightToLeft = false) const;
    const Glyph& GlyphAt(uint32_t index);

    static constexpr int PixelSize = 48;
    static constexpr int Reach = 6; // of the distances, in pixels of that size

private:
    bool Has(char32_t character) const;

    struct Face;
    std::string name;
    std::unique_ptr<Face> face;
    bool isThickened; // for want of a bold face
    float ascent = 1;
    float descent = 0.3f;
    float lineHeight = 1.3f;
    std::unordered_map<uint32_t, Glyph> glyphs;
};
