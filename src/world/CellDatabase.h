// Where the pieces of the town lie and which scenes show them: one up close, a plainer one from farther away,
// and from afar one for a whole tile of cells. A cell that no tile lists is never shown.
#pragma once

#include "engine/content/Catalogue.h"
#include "engine/core/Bounds.h"

#include <compare>
#include <cstdint>
#include <string>
#include <vector>

namespace Dunmarrow::Streaming {

struct GridPlace {
    int32_t x = 0, z = 0;
    auto operator<=>(const GridPlace&) const = default;
};
bool ValueFromText(GridPlace& place, std::string_view text);

// The name of a scene; the content check looks for it. Empty: there is none.
struct SceneKey {
    std::string text;
};
bool ValueFromText(SceneKey& key, std::string_view text);

struct CellEntry {
    GridPlace coord;
    Bounds bounds;
    SceneKey nearKey; // ends in "_Near"
    SceneKey midKey;
};

struct TileEntry {
    GridPlace coord;
    Bounds bounds;
    SceneKey farKey;
    ContentKey treesKey;
    std::vector<GridPlace> cells;
};

struct CellDatabase {
    float cellSize = 250; // as the grid was built, and so is the size of a tile in cells
    int32_t tileCells = 4;
    float nearDistance = 100;
    float midDistance = 400;
    float hysteresis = 30;
    std::vector<CellEntry> cells;
    std::vector<TileEntry> tiles;
};

}
