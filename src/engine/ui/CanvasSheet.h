// What the canvases of one place show, on the graphics card.
#pragma once

#include "engine/render/Gpu.h"
#include "engine/ui/CanvasMesh.h"

#include <memory>

class ShaderProgram;

class CanvasSheet {
public:
    explicit CanvasSheet(CanvasPlace canvasPlace) : place(canvasPlace) {}

    bool Update(); // gathers the canvases on which something has changed, and tells whether there were any
    void Draw(ShaderProgram& program, uint32_t layers = ~0u); // a bit for each layer that is shown

    uint32_t DrawCount() const { return uint32_t(draws.size()); }
    uint32_t QuadCount() const { return quadCount; }

private:
    void CollectDraws();
    void Prepare();
    void Upload();

    const CanvasPlace place;
    std::vector<std::unique_ptr<CanvasMesh>> meshes; // in the order of drawing
    std::vector<PaintDraw> draws;
    uint32_t quadCount = 0;

    Gpu::Buffer vertexBuffer, indexBuffer;
    Gpu::VertexArray vertexArray;
    size_t indexedQuads = 0;
    bool isUploaded = false;
};
