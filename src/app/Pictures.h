// Pictures without a display: `./play --shot NAME FILE.png`, where the name is that of a scene, a template, a
// panel or a model.
#pragma once

#include <string>
#include <vector>

int TakePicture(const std::vector<std::string>& arguments); // the process's result
