// The corners of many interface elements in one list, cut to their masks, and the draws that they make up.
#pragma once

#include "engine/core/Math.h"
#include "engine/ui/UiMesh.h"

#include <array>
#include <span>

struct PaintVertex {
    Vec3 position;
    Vec2 uv;
    uint32_t color;  // a byte each, red lowest
    Vec2 maskUv{-1}; // of the atlas; below 0: no mask with a shape
    float ink;       // as Ink.glsl counts them
    float width;
};

struct PaintDraw {
    Texture* texture = nullptr; // besides the two atlases
    uint32_t firstQuad = 0;
    uint32_t quadCount = 0;
    int layer = 0; // of a canvas in the world
};

// The corners of a mask's pieces, with where in the atlas its shape lies: one piece without a shape, or the
// quads of a sprite.
struct MaskPiece {
    std::array<Vec3, 4> corners; // from the lower left, clockwise
    std::array<Vec2, 4> uvs;
    bool hasShape = false;
};

class PaintBatch {
public:
    std::vector<PaintVertex> vertices; // four a quad
    std::vector<PaintDraw> draws;

    void Clear();
    void BeginDraw(int layer); // what follows isn't drawn together with what came before
    void Add(const UiMesh& mesh, const Mat4& toCanvas, float alpha,
             std::span<const std::vector<MaskPiece>> masks);

private:
    using Polygon = std::vector<PaintVertex>;
    void CutAndAdd(Polygon& polygon, std::span<const std::vector<MaskPiece>> masks);
    void AddPolygon(const Polygon& polygon);

    std::vector<Polygon> spare; // one for each depth of masks, kept for their memory
};
