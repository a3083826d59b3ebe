// The files below assets/, found by paths that ignore case.
//
// The folder is listed once, and only what the list names is ever opened: no path, whoever wrote it, leads
// anywhere else. Safe on any thread.
#pragma once

#include <optional>
#include <span>
#include <string>
#include <string_view>
#include <vector>

namespace AssetFiles {

void SetFolder(const std::string& folder); // for tests and tools, before anything is loaded

// The file in its own spelling, "assets/textures/ui/Card.png", or nothing. The path has no extension.
std::string Find(std::string_view folder, std::string_view path, std::span<const std::string> extensions);
std::string Find(std::string_view path); // with its extension: "catalogue.xml"

std::optional<std::string> Read(const std::string& file); // all of it; nothing when that fails

// All in a folder and below, in alphabetical order; as paths without folder and extension.
std::vector<std::string> List(std::string_view folder, std::string_view extension);

}
