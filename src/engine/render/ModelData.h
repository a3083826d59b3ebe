// A model as plain data, in the game's frame: what a reader or code makes and the renderer uploads.
//
// Seen from its front a triangle runs clockwise.
#pragma once

#include "engine/anim/Clip.h"
#include "engine/core/Math.h"

#include <array>
#include <cstdint>
#include <string>
#include <vector>

struct MeshPart {
    uint32_t firstIndex = 0;
    uint32_t indexCount = 0;
    std::string material; // looked up by name
};

// Arrays are empty where a mesh has no such values; otherwise as long as `positions`.
struct MeshData {
    std::string name;
    std::vector<Vec3> positions;
    std::vector<Vec3> normals;
    std::vector<Vec4> tangents;
    std::vector<Vec2> uv;     // (0, 0) is the top left of the picture
    std::vector<Vec4> colors; // linear
    std::vector<std::array<uint8_t, 4>> joints;
    std::vector<Vec4> weights;
    std::vector<uint32_t> indices;
    std::vector<MeshPart> parts;
};

struct ModelNode {
    std::string name;
    int parent = -1; // parents come before their children
    Pose pose;
    int mesh = -1;
    int skin = -1;
};

struct SkinData {
    std::vector<int> joints; // nodes
    std::vector<Mat4> inverseBindPoses;
};

struct ModelData {
    std::string path;
    std::vector<ModelNode> nodes;
    std::vector<MeshData> meshes;
    std::vector<SkinData> skins;
    std::vector<Clip> clips;
};
