// Bakes the walkable ground of every scene that names a file for it, and tells which files are out of date.
//
// Each scene comes to life in a process of its own, so these must be called before anything has started.
#pragma once

#include <string>
#include <vector>

namespace GroundBake {

std::vector<std::string> Write(); // what went wrong
std::vector<std::string> Check();

}
