#include "engine/render/CoarseMesh.h"

#include <algorithm>
#include <cfloat>
#include <numeric>
#include <unordered_map>

namespace {

// Corners that share a cube of the given size come together in their middle.
class Snapping {
public:
    Snapping(const std::vector<Vec3>& points, float size)
    {
        std::unordered_map<uint64_t, uint32_t> known;
        known.reserve(points.size());
        for (const Vec3& point : points) {
            uint64_t cube = 0;
            for (int axis = 0; axis < 3; ++axis)
                cube = cube << 21 | (uint64_t(int64_t(std::floor(point[axis] / size))) & 0x1FFFFF);
            const uint32_t group = known.try_emplace(cube, uint32_t(sums.size())).first->second;
            if (group == sums.size())
                sums.emplace_back(0, 0, 0, 0);
            sums[group] += Vec4(point, 1);
            groups.push_back(group);
        }
    }
    uint32_t Group(uint32_t point) const { return groups[point]; }
    Vec3 Place(uint32_t point) const { return Vec3(sums[groups[point]]) / sums[groups[point]].w; }

private:
    std::vector<uint32_t> groups;
    std::vector<Vec4> sums; // w: of how many
};

// Each face stays in its own plane: a window would sink into the wall around it.
Vec3 PlaceOf(const MeshData& fine, const Snapping& snapping, uint32_t corner)
{
    const Vec3 middle = snapping.Place(corner);
    if (fine.normals.empty())
        return middle;
    const Vec3& out = fine.normals[corner];
    return middle + out * glm::dot(out, fine.positions[corner] - middle);
}

// Small flat pieces of many faces: letters on signs, whose strokes are thinner than a cube.
std::vector<bool> FindLetters(const MeshData& fine, float size)
{
    struct Piece {
        Vec3 low{FLT_MAX}, high{-FLT_MAX};
        uint32_t faces = 0;
        bool isFlat = true;
    };
    // Each corner leads on to another one of its piece, the last one to itself.
    std::vector<uint32_t> next(fine.positions.size());
    std::iota(next.begin(), next.end(), 0u);
    const auto last = [&next](uint32_t corner) {
        while (next[corner] != corner)
            corner = next[corner] = next[next[corner]];
        return corner;
    };
    for (size_t i = 0; i < fine.indices.size(); ++i)
        next[last(fine.indices[i])] = last(fine.indices[i - i % 3]);

    std::vector<Piece> pieces(next.size());
    for (size_t i = 0; i < fine.indices.size(); ++i) {
        const uint32_t corner = fine.indices[i], end = last(corner);
        Piece& piece = pieces[end];
        piece.low = glm::min(piece.low, fine.positions[corner]);
        piece.high = glm::max(piece.high, fine.positions[corner]);
        piece.faces += i % 3 == 0;
        piece.isFlat &= !fine.normals.empty() && glm::dot(fine.normals[corner], fine.normals[end]) > 0.999f;
    }
    std::vector<bool> letters(next.size());
    for (uint32_t corner = 0; corner < letters.size(); ++corner) {
        const Piece& piece = pieces[last(corner)];
        const float length = glm::distance(piece.low, piece.high);
        letters[corner] = piece.isFlat && piece.faces > 3 && length > 2 * size && length < 6 * size;
    }
    return letters;
}

template <class T>
void Keep(std::vector<T>& to, const std::vector<T>& from, uint32_t corner)
{
    if (!from.empty())
        to.push_back(from[corner]);
}

}

MeshData MakeCoarse(const MeshData& fine, float size)
{
    const Snapping snapping(fine.positions, size);
    const std::vector<bool> letters = FindLetters(fine, size);
    constexpr uint32_t Unused = UINT32_MAX;
    std::vector<uint32_t> places(fine.positions.size(), Unused);
    MeshData coarse;
    coarse.name = fine.name;
    for (const MeshPart& part : fine.parts) {
        const uint32_t first = uint32_t(coarse.indices.size());
        for (uint32_t i = part.firstIndex; i < part.firstIndex + part.indexCount; i += 3) {
            const uint32_t a = snapping.Group(fine.indices[i]), b = snapping.Group(fine.indices[i + 1]),
                           c = snapping.Group(fine.indices[i + 2]);
            const bool isLetter = letters[fine.indices[i]];
            if (!isLetter && (a == b || b == c || c == a))
                continue;
            for (uint32_t k = i; k < i + 3; ++k) {
                const uint32_t corner = fine.indices[k];
                if (places[corner] == Unused) {
                    places[corner] = uint32_t(coarse.positions.size());
                    coarse.positions.push_back(isLetter ? fine.positions[corner]
                                                        : PlaceOf(fine, snapping, corner));
                    Keep(coarse.normals, fine.normals, corner);
                    Keep(coarse.tangents, fine.tangents, corner);
                    Keep(coarse.uv, fine.uv, corner);
                    Keep(coarse.colors, fine.colors, corner);
                }
                coarse.indices.push_back(places[corner]);
            }
        }
        coarse.parts.push_back({first, uint32_t(coarse.indices.size()) - first, part.material});
    }
    return coarse;
}
