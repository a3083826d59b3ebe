// Model files as objects: a tree with a renderer for each mesh, made once and copied for each use.
//
// Meshes named <name>_LOD1, <name>_LOD2 replace the rest of the model where it is far away; the first of them
// also throws the shadows of all.
#pragma once

#include "engine/render/ModelData.h"

#include <string>

class SceneObject;

namespace Models {

// The template for "models/cars/hatchback.glb", below assets. One that is missing or broken is reported, and
// a magenta box stands in for it.
SceneObject& Load(const std::string& path);

SceneObject& MakeTemplate(const ModelData& model); // for loaders that read on another thread

}
