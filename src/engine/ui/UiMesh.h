// The corners of interface elements, four a quad, as one shader draws them all: sprites and glyphs alike.
#pragma once

#include "engine/core/Math.h"

#include <cstdint>
#include <vector>

class Texture;

// Where the colour of a quad comes from.
enum class UiInk : uint8_t {
    Sprite, // a picture, tinted
    Glyph,  // the distance to a letter's edge
    Shape   // the vertex; a picture gives only its shape
};

struct UiVertex {
    Vec2 position{0}; // in the element's rectangle, about its pivot
    Vec2 uv{0};
    Color color;
    UiInk ink = UiInk::Sprite;
    float width = 0; // by which a glyph is grown, in parts of its distance field's reach
};

struct UiMesh {
    std::vector<UiVertex> vertices; // quads from the lower left corner, clockwise
    Vec2 lowest{0}, highest{0};     // around all of them
    Texture* texture = nullptr;     // of its sprites when they aren't in the shared atlas

    void Clear()
    {
        vertices.clear();
        texture = nullptr;
    }
    void AddQuad(const Vec2& min, const Vec2& max, const Vec2& uvMin, const Vec2& uvMax, const Color& color,
                 UiInk ink = UiInk::Sprite);
    void FindBounds();
    void Clip(const Vec2& min, const Vec2& max); // upright quads; what they show isn't squeezed
};
