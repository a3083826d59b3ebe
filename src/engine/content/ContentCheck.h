// Reads every scene, template and record in assets/ and lists what doesn't resolve: kinds, fields, handlers,
// references, assets and keys, each with file and line. Meant for a process of its own, since assets are only
// looked for and stay unloaded.
#pragma once

#include <string>
#include <vector>

std::vector<std::string> CheckContent();
