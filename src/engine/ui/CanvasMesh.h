// What one canvas shows, as one list of corners. It is gathered anew when something on that canvas has
// changed; what lies outside of the screen or of a mask takes no part.
#pragma once

#include "engine/ui/Canvas.h"
#include "engine/ui/PaintBatch.h"

class Graphic;

class CanvasMesh {
public:
    explicit CanvasMesh(const Canvas& shownCanvas) : canvas(&shownCanvas) {}

    bool IsOf(const Canvas& other) const { return canvas == &other; }
    bool IsUpToDate() const;
    void Gather();

    const PaintBatch& Batch() const { return batch; }

private:
    // The masks around an element; together they leave no more than an upright rectangle.
    struct Window {
        Vec2 min, max;
        bool isExact = true; // nothing in it is hidden
    };
    struct Placed {
        Ref<SceneObject> object;
        uint32_t poseVersion;
    };
    struct Inner {
        Ref<Canvas> canvas;
        bool isPart;
    };

    float AlphaAround() const;
    void GatherBelow(const SceneObject& object, float alpha, const Window& window);
    Mat4 ToSheet(const SceneObject& object); // from now on its moves count
    void Add(Graphic& graphic, float alpha, const Window& window);
    Window Masked(const SceneObject& object, const Window& window); // its pieces are put on the list

    Ref<Canvas> canvas;
    Mat4 toSheet{1};
    PaintBatch batch;
    std::vector<std::vector<MaskPiece>> masks; // around what is being gathered
    std::vector<Placed> placed;
    std::vector<Inner> inner; // canvases within this one

    uint32_t builtChanges = 0;
    Vec2 builtScreen{0};
    float builtScale = 0; // none: not gathered yet
    float builtAlpha = 1;
};
