#include "world/TreeTileData.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(Dunmarrow::Streaming::TreeLodLevel)
{
    FIELD(mesh);
    FIELD(materials);
    FIELD(screenRelativeHeight);
    FIELD(shadows);
}

RECORD(Dunmarrow::Streaming::TreePrototype)
{
    FIELD(name);
    FIELD(size);
    FIELD(lods);
    FIELD(shadowMesh);
    FIELD(shadowMaterial);
}

RECORD(Dunmarrow::Streaming::TreeChunk)
{
    FIELD(cell);
    FIELD(prototype);
    FIELD(bounds);
    FIELD(matrices);
    FIELD(scales);
    FIELD(slopes);
}

RECORD(Dunmarrow::Streaming::TreeTileData)
{
    FIELD(prototypes);
    FIELD(chunks);
}

namespace Dunmarrow::Streaming {

static const RecordAsset<TreeTileData> asset("TreeTileData");

}
