// Reads a glTF 2.0 model, .glb or .gltf, into the game's frame.
//
// The file's frame is right-handed, so x is negated and with it all that turns: rotations, tangents, and the
// order of a triangle's corners. A model whose front is Blender's -Y then looks along +z.
#pragma once

#include "engine/render/ModelData.h"

#include <filesystem>

// Safe on any thread. Throws std::runtime_error that begins with the path.
ModelData ReadGltf(const std::filesystem::path& path);
