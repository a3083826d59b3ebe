// The same shape without what is smaller than a given size: how a mesh looks from so far away that such parts
// are less than a pixel.
#pragma once

#include "engine/render/ModelData.h"

MeshData MakeCoarse(const MeshData& fine, float size);
