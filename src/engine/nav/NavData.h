// The ground that people can walk on, baked from triangles into tiles. Obstacles cut into the tiles later.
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

    void Add(std::span<const Vec3> moreCorners, std::span<const uint32_t> indices, const Mat4& toWorld,
             NavArea area = NavArea::Path);
};

struct NavData {
    NavSettings settings;
    Vec3 min{0};
    Vec3 max{0};
    std::vector<std::vector<uint8_t>> tiles;

    // All of the geometry, or what lies within bounds.
    static NavData Bake(const NavGeometry& geometry, const NavSettings& settings = {},
                        const std::optional<Bounds>& within = {});

    // Both throw with the file's name.
    static NavData Read(const std::string& path);
    void Write(const std::string& path) const;
};
