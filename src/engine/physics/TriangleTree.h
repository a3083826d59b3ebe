// The triangles of a mesh by place, for questions that need only few of them and may end early.
#pragma once

#include "engine/core/Bounds.h"

#include <array>
#include <cstdint>
#include <vector>

using Triangle = std::array<Vec3, 3>;

Vec3 ClosestPoint(const Triangle& triangle, const Vec3& point);

class TriangleTree {
public:
    TriangleTree(const std::vector<Vec3>& corners, const std::vector<uint32_t>& indices);

    // All of these take and give places in the space of the mesh after the scale.
    Vec3 ClosestPoint(const Vec3& point, const Vec3& scale) const;

    // Whether the test says yes to any triangle whose box touches the given one.
    template <class Test>
    bool IsAny(const Bounds& within, const Vec3& scale, Test&& test) const;

private:
    static constexpr uint32_t TrianglesInLeaf = 4;

    struct Node {
        Bounds bounds;
        uint32_t first = 0; // of the triangles of a leaf; else the second of its two nodes, after the next
        uint32_t count = 0; // none: not a leaf
    };
    struct Nearest {
        Vec3 point{0};
        float squareDistance;
    };

    void Build(std::vector<Vec3>& middles, uint32_t first, uint32_t count);
    Bounds BoundsOf(uint32_t node, const Vec3& scale) const;
    Triangle Scaled(uint32_t triangle, const Vec3& scale) const;
    void Search(uint32_t node, const Vec3& point, const Vec3& scale, Nearest& nearest) const;

    const std::vector<Vec3>& corners;
    const std::vector<uint32_t>& indices;
    std::vector<uint32_t> order; // of the triangles, leaf by leaf
    std::vector<Node> nodes;
};

template <class Test>
bool TriangleTree::IsAny(const Bounds& within, const Vec3& scale, Test&& test) const
{
    std::array<uint32_t, 64> waiting{0};
    for (size_t count = 1; count > 0;) {
        const uint32_t index = waiting[--count];
        const Bounds bounds = BoundsOf(index, scale);
        if (glm::any(glm::lessThan(bounds.max, within.min)) ||
            glm::any(glm::greaterThan(bounds.min, within.max)))
            continue;
        const Node& node = nodes[index];
        for (uint32_t i = 0; i < node.count; ++i)
            if (test(Scaled(order[node.first + i], scale)))
                return true;
        if (node.count == 0) {
            waiting[count++] = node.first;
            waiting[count++] = index + 1;
        }
    }
    return false;
}
