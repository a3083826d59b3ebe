#include "engine/physics/TriangleTree.h"

#include <algorithm>
#include <limits>
#include <numeric>

// By the parts of space from which each corner, each edge and the face are nearest.
Vec3 ClosestPoint(const Triangle& triangle, const Vec3& point)
{
    const auto& [a, b, c] = triangle;
    const Vec3 ab = b - a, ac = c - a;
    const float abToA = glm::dot(ab, point - a), acToA = glm::dot(ac, point - a);
    if (abToA <= 0 && acToA <= 0)
        return a;
    const float abToB = glm::dot(ab, point - b), acToB = glm::dot(ac, point - b);
    if (abToB >= 0 && acToB <= abToB)
        return b;
    const float abToC = glm::dot(ab, point - c), acToC = glm::dot(ac, point - c);
    if (acToC >= 0 && abToC <= acToC)
        return c;

    const float ofC = abToA * acToB - abToB * acToA;
    if (ofC <= 0 && abToA >= 0 && abToB <= 0)
        return a + ab * (abToA / (abToA - abToB));
    const float ofB = abToC * acToA - abToA * acToC;
    if (ofB <= 0 && acToA >= 0 && acToC <= 0)
        return a + ac * (acToA / (acToA - acToC));
    const float ofA = abToB * acToC - abToC * acToB;
    const float fromB = acToB - abToB, fromC = abToC - acToC;
    if (ofA <= 0 && fromB >= 0 && fromC >= 0)
        return b + (c - b) * (fromB / (fromB + fromC));
    return a + (ab * ofB + ac * ofC) / (ofA + ofB + ofC);
}

TriangleTree::TriangleTree(const std::vector<Vec3>& meshCorners, const std::vector<uint32_t>& meshIndices)
    : corners(meshCorners), indices(meshIndices), order(meshIndices.size() / 3)
{
    std::iota(order.begin(), order.end(), 0u);
    std::vector<Vec3> middles(order.size());
    for (const uint32_t triangle : order) {
        const Triangle all = Scaled(triangle, Vec3(1));
        middles[triangle] = (all[0] + all[1] + all[2]) / 3.0f;
    }
    Build(middles, 0, uint32_t(order.size()));
    nodes.shrink_to_fit();
}

void TriangleTree::Build(std::vector<Vec3>& middles, uint32_t first, uint32_t count)
{
    const size_t own = nodes.size();
    Bounds bounds{Vec3(std::numeric_limits<float>::max()), Vec3(std::numeric_limits<float>::lowest())};
    for (uint32_t i = first; i < first + count; ++i)
        for (const Vec3& corner : Scaled(order[i], Vec3(1)))
            bounds = bounds.Joined({corner, corner});
    nodes.push_back({bounds, first, count});
    if (count <= TrianglesInLeaf)
        return;

    const Vec3 size = bounds.Size();
    const int axis = size.x >= size.y && size.x >= size.z ? 0 : size.y >= size.z ? 1 : 2;
    const auto begin = order.begin() + first;
    std::nth_element(begin, begin + count / 2, begin + count,
                     [&](uint32_t one, uint32_t other) { return middles[one][axis] < middles[other][axis]; });
    Build(middles, first, count / 2);
    nodes[own].first = uint32_t(nodes.size());
    nodes[own].count = 0;
    Build(middles, first + count / 2, count - count / 2);
}

Bounds TriangleTree::BoundsOf(uint32_t node, const Vec3& scale) const
{
    return {nodes[node].bounds.min * scale, nodes[node].bounds.max * scale};
}

Triangle TriangleTree::Scaled(uint32_t triangle, const Vec3& scale) const
{
    const uint32_t* index = &indices[3 * size_t(triangle)];
    return {corners[index[0]] * scale, corners[index[1]] * scale, corners[index[2]] * scale};
}

Vec3 TriangleTree::ClosestPoint(const Vec3& point, const Vec3& scale) const
{
    Nearest nearest{point, std::numeric_limits<float>::max()};
    Search(0, point, scale, nearest);
    return nearest.point;
}

void TriangleTree::Search(uint32_t index, const Vec3& point, const Vec3& scale, Nearest& nearest) const
{
    const Node& node = nodes[index];
    for (uint32_t i = 0; i < node.count; ++i) {
        const Vec3 found = ::ClosestPoint(Scaled(order[node.first + i], scale), point);
        const Vec3 way = found - point;
        if (glm::dot(way, way) < nearest.squareDistance)
            nearest = {found, glm::dot(way, way)};
    }
    if (node.count > 0)
        return;
    uint32_t near = index + 1, far = node.first;
    float toNear = BoundsOf(near, scale).SquareDistance(point);
    float toFar = BoundsOf(far, scale).SquareDistance(point);
    if (toFar < toNear) {
        std::swap(near, far);
        std::swap(toNear, toFar);
    }
    if (toNear < nearest.squareDistance)
        Search(near, point, scale, nearest);
    if (toFar < nearest.squareDistance)
        Search(far, point, scale, nearest);
}
