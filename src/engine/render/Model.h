// Model files as templates: a tree of objects with a renderer for each mesh.
//
// Meshes named <name>_LOD1, <name>_LOD2 replace the rest of the model where it is far away; the first of them
// also throws the shadows of all.
#pragma once

#include "engine/render/ModelData.h"

#include <memory>
#include <string>

class Mesh;
class SceneObject;

namespace Models {

// What goes to the graphics card, one for each of the model's meshes that is shown. On any thread.
using Meshes = std::vector<std::shared_ptr<Mesh>>;
Meshes Pack(const ModelData& model);

SceneObject& MakeTemplate(const ModelData& model, Meshes packed);

ModelData StandIn(const std::string& path); // a magenta box for a model that can't be read

}
