#include "world/TreeTileData.h"

#include "engine/content/RecordAsset.h"
#include "engine/core/Members.h"

RECORD(TreeLodLevel)
{
    FIELD(mesh);
    FIELD(materials);
    FIELD(screenRelativeHeight);
    FIELD(shadows);
}

RECORD(TreePrototype)
{
    FIELD(name);
    FIELD(size);
    FIELD(lods);
    FIELD(shadowMesh);
    FIELD(shadowMaterial);
}

RECORD(TreeChunk)
{
    FIELD(cell);
    FIELD(prototype);
    FIELD(bounds);
    FIELD(matrices);
    FIELD(scales);
    FIELD(slopes);
}

RECORD(TreeTileData)
{
    FIELD(prototypes);
    FIELD(chunks);
}

static const RecordAsset<TreeTileData> asset("TreeTileData");
