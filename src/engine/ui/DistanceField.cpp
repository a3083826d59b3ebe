/*
 * Turns the coverage of a glyph into distances from its edge, in a bitmap that is larger by reach
 * on every side. Two fields of squared distances are built, one to the nearest covered cell and
 * one to the nearest uncovered cell, and the difference of their roots is stored as a byte.
 */
#include "engine/ui/DistanceField.h"

#include <algorithm>
#include <cmath>

namespace {

constexpr float Far = 1e10f;

// Squared distances along one line: the lowest of the parabolas that stand on every cell.
void TransformLine(float* cells, int count, int stride, std::vector<float>& line, std::vector<int>& places,
                   std::vector<float>& borders)
{
    int last = 0;
    places[0] = 0;
    borders[0] = -Far;
    borders[1] = Far;
    // The results overwrite the cells, so the heights are read from a copy.
    for (int i = 0; i < count; ++i)
        line[size_t(i)] = cells[i * stride];
    for (int i = 1; i < count; ++i) {
        float border;
        do {
            const int place = places[size_t(last)];
            // Where the two parabolas cross: equal heights at cells 0 and 4 give 16 / 8 = 2. If
            // that is not beyond the start of the last one's stretch, the last is nowhere lowest
            // and is dropped.
            border = (line[size_t(i)] - line[size_t(place)] + float(i * i - place * place)) /
                     float(2 * (i - place));
        } while (border <= borders[size_t(last)] && --last >= 0);
        ++last;
        places[size_t(last)] = i;
        borders[size_t(last)] = border;
        borders[size_t(last) + 1] = Far;
    }
    int at = 0;
    for (int i = 0; i < count; ++i) {
        // Cells and borders both rise, so this never has to go back.
        while (borders[size_t(at) + 1] < float(i))
            ++at;
        const int away = i - places[size_t(at)];
        cells[i * stride] = line[size_t(places[size_t(at)])] + float(away * away);
    }
}

void Transform(std::vector<float>& cells, int width, int height)
{
    const size_t longest = size_t(std::max(width, height));
    std::vector<float> line(longest), borders(longest + 1);
    std::vector<int> places(longest);
    // Squared distances add up, so the rows can build on the columns' results: 4 down and 3 across
    // make 16 + 9 = 25.
    for (int x = 0; x < width; ++x)
        TransformLine(&cells[size_t(x)], height, width, line, places, borders);
    for (int y = 0; y < height; ++y)
        TransformLine(&cells[size_t(y * width)], width, 1, line, places, borders);
}

}

GlyphBitmap MakeDistanceField(const GlyphBitmap& glyph, int reach)
{
    GlyphBitmap field{glyph.width + 2 * reach, glyph.height + 2 * reach, {}};
    const size_t count = size_t(field.width * field.height);
    std::vector<float> outside(count, Far), inside(count, 0.0f);
    for (int y = 0; y < glyph.height; ++y)
        for (int x = 0; x < glyph.width; ++x) {
            const float covered = float(glyph.coverage[size_t(y * glyph.width + x)]) / 255;
            const size_t cell = size_t((y + reach) * field.width + x + reach);
            if (covered <= 0)
                continue;
            // A cell that is partly covered tells where within it the edge runs.
            const float toEdge = 0.5f - covered;
            // A quarter covered gives 0.25 squared outside and 0 inside; half covered gives 0 in
            // both, as the edge runs through the middle.
            outside[cell] = covered >= 1 ? 0 : std::max(toEdge, 0.0f) * std::max(toEdge, 0.0f);
            inside[cell] = covered >= 1 ? Far : std::max(-toEdge, 0.0f) * std::max(-toEdge, 0.0f);
        }
    Transform(outside, field.width, field.height);
    Transform(inside, field.width, field.height);

    field.coverage.resize(count);
    for (size_t cell = 0; cell < count; ++cell) {
        const float distance = std::sqrt(inside[cell]) - std::sqrt(outside[cell]);
        // The edge is at 128, with higher values inside. With a reach of 8, 4 cells inside give
        // 191 and 8 outside give 1. The reach must be above 0, since it divides.
        field.coverage[cell] = uint8_t(std::clamp(128 + distance * 127 / float(reach), 0.0f, 255.0f));
    }
    return field;
}
