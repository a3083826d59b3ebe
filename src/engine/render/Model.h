// Model files as templates: a tree of objects with a renderer for each mesh.
//
// Meshes named <name>_LOD1, <name>_LOD2 replace the rest of the model where it is far away; the first of them
// also throws the shadows of all.
#pragma once

#include "engine/render/ModelData.h"

#include <string>

class SceneObject;

namespace Models {

SceneObject& MakeTemplate(const ModelData& model);

ModelData StandIn(const std::string& path); // a magenta box for a model that can't be read

}
