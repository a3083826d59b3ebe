// Pictures without a display: `./play --shot NAME FILE.png`, where the name is that of a scene, a template, a
// panel or a model.
#pragma once

#include <filesystem>
#include <string>
#include <vector>

// Returns the process's result.
int TakePicture(const std::vector<std::string>& arguments, const std::filesystem::path& pathsFrom);
