// The trees of one tile of the town: what kinds there are, and where each one stands.
#pragma once

#include "engine/render/Drawable.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "world/CellDatabase.h"

namespace Dunmarrow::Streaming {

struct TreeLodLevel {
    std::shared_ptr<Mesh> mesh;
    MaterialSlots materials;        // one for each part
    float screenRelativeHeight = 0; // used while the tree takes at least this part of the picture's height
    ShadowMode shadows = ShadowMode::Off;
};

struct TreePrototype {
    std::string name;
    float size = 10;                  // metres, at scale 1
    std::vector<TreeLodLevel> lods;   // the finest first
    std::shared_ptr<Mesh> shadowMesh; // a plainer one, if there is any
    MaterialSlots shadowMaterial;
};

struct TreeChunk {
    GridPlace cell;
    int32_t prototype = 0;
    Bounds bounds;
    std::vector<Mat4> matrices;
    std::vector<float> scales; // 1 for those without one
    std::vector<Vec2> slopes;  // how the ground rises to the east and north; none where it is level
};

struct TreeTileData {
    std::vector<TreePrototype> prototypes;
    std::vector<TreeChunk> chunks;
};

}
