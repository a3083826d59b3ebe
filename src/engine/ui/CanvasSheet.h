// What the canvases of one place show, as one list of corners. It stays on the graphics card until something
// changes; then all of it is gathered anew.
#pragma once

#include "engine/render/Gpu.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/PaintBatch.h"

class Graphic;
class ShaderProgram;

class CanvasSheet {
public:
    explicit CanvasSheet(CanvasPlace canvasPlace) : place(canvasPlace) {}

    bool IsUpToDate() const;
    void Gather();
    void Draw(ShaderProgram& program, uint32_t layers = ~0u); // a bit for each layer that is shown

    uint32_t DrawCount() const { return uint32_t(batch.draws.size()); }
    uint32_t QuadCount() const { return uint32_t(batch.vertices.size() / 4); }

private:
    struct Shown {
        Graphic* graphic;
        uint32_t poseVersion;
    };

    void GatherBelow(const SceneObject& object, const Mat4& toSheet, float alpha);
    void Prepare();
    void Upload();

    const CanvasPlace place;
    PaintBatch batch;
    std::vector<Shown> shown;
    std::vector<std::vector<MaskPiece>> masks; // around what is being gathered
    uint32_t builtChanges = 0;
    uint32_t builtTree = 0;
    Vec2 builtSize{0};

    Gpu::Buffer vertexBuffer, indexBuffer;
    Gpu::VertexArray vertexArray;
    size_t indexedQuads = 0;
    bool isUploaded = false;
};
