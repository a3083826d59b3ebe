// The ground that people can walk on, baked from triangles into tiles. Obstacles cut into the tiles later.
//
// Templates that are placed and replaced while playing bring pieces of it. The tiles that such pieces touch
// are baked for each choice of them, so that nothing is baked while playing.
#pragma once

#include "engine/core/Bounds.h"

#include <cstdint>
#include <optional>
#include <span>
#include <string>
#include <vector>

struct NavSettings {
    float cellSize = 0.2f;
    float cellHeight = 0.1f;
    float agentHeight = 1.8f;
    float agentRadius = 0.35f;
    float stepHeight = 0.3f;
    float slopeLimit = 40; // degrees
    int tileCells = 64;
};

enum class NavArea : uint8_t { None, Path, Road }; // where areas lie on each other, the higher one counts

struct NavGeometry {
    std::vector<Vec3> corners;
    std::vector<int> triangles; // three corners each, clockwise seen from above
    std::vector<NavArea> areas; // of each triangle
    std::vector<int> pieces;    // of each triangle; NoPiece: it is always there

    static constexpr int NoPiece = -1;

    void Add(std::span<const Vec3> moreCorners, std::span<const uint32_t> indices, const Mat4& toWorld,
             NavArea area = NavArea::Path, int piece = NoPiece);
};

struct NavPieceInfo {
    std::string name;
    Vec3 position{0};
    int choice = 0; // of those with the same number one stands at a time, or none
};

struct NavTile {
    int x = 0;
    int z = 0;
    uint64_t pieces = 0;           // that stand on it, a bit each
    std::vector<uint8_t> heights;  // packed, to cut obstacles into; empty: nobody can walk here
    std::vector<uint8_t> polygons; // while there is no obstacle

    bool operator==(const NavTile&) const = default;
};

struct NavData {
    NavSettings settings;
    Vec3 min{0};
    Vec3 max{0};
    uint64_t digest = 0; // of all that it was baked from
    std::vector<NavPieceInfo> pieces;
    std::vector<NavTile> tiles; // row by row

    // All of the geometry, or what lies within bounds.
    static NavData Bake(const NavGeometry& geometry, const NavSettings& settings = {},
                        const std::optional<Bounds>& within = {},
                        const std::vector<NavPieceInfo>& pieces = {});
    static uint64_t DigestOf(const NavGeometry& geometry, const NavSettings& settings,
                             const std::optional<Bounds>& within);

    // Both throw with the file's name.
    static NavData Read(const std::string& path);
    void Write(const std::string& path) const;
};
