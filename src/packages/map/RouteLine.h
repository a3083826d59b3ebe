// A way through the town, drawn on its chart.
#pragma once

#include "engine/ui/Graphic.h"

#include <vector>

class RouteLine final : public Graphic {
    MEMBERS_BY_NAME

public:
    float width = 12; // units
    float rim = 4;
    Color rimColor{0.05f, 0.09f, 0.2f, 1};

    // From corner to corner, each 0 to 1 of the chart from its lower left corner.
    void SetPoints(std::vector<Vec2> newPoints);

protected:
    void Build(UiMesh& mesh) override;

private:
    void AddStrip(UiMesh& mesh, float halfWidth, const Color& ink) const;

    std::vector<Vec2> points;
};
