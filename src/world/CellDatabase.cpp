/*
 * Reads the grid of cells and tiles from its record, with text conversions for grid places and
 * scene names. The fields of the entries are converted one by one, and the content check uses the
 * same way to find scenes that don't exist.
 */
#include "world/CellDatabase.h"

#include "engine/content/AssetStore.h"
#include "engine/content/FieldReader.h"
#include "engine/content/RecordAsset.h"
#include "engine/content/Template.h"
#include "engine/core/Members.h"

RECORD(Dunmarrow::Streaming::CellEntry)
{
    FIELD(coord);
    FIELD(bounds);
    FIELD(nearKey);
    FIELD(midKey);
}

RECORD(Dunmarrow::Streaming::TileEntry)
{
    FIELD(coord);
    FIELD(bounds);
    FIELD(farKey);
    FIELD(treesKey);
    FIELD(cells);
}

RECORD(Dunmarrow::Streaming::CellDatabase)
{
    FIELD(cellSize);
    FIELD(tileCells);
    FIELD(nearDistance);
    FIELD(midDistance);
    FIELD(hysteresis);
    FIELD(cells);
    FIELD(tiles);
}

namespace Dunmarrow::Streaming {

static const RecordAsset<CellDatabase> asset("CellDatabase");

bool ValueFromText(GridPlace& place, std::string_view text)
{
    const size_t gap = text.find(' ');
    // The leading :: is needed, as the overloads of this namespace hide the global ones. "12 -3"
    // gives x = 12 and z = -3.
    return gap != text.npos && ::ValueFromText(place.x, text.substr(0, gap)) &&
           ::ValueFromText(place.z, text.substr(gap + 1));
}

bool ValueFromText(SceneKey& key, std::string_view text)
{
    key.text = text;
    // Scenes are looked up only during the content check; an empty name passes.
    if (FieldReader::IsChecking() && !text.empty() && !assetTypeOf<SceneContent>->Has(text))
        throw MissingAsset("scene", text);
    return true;
}

}
