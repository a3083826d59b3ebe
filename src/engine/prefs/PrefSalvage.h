// Reads the rows of a damaged save, whatever SQLite thinks of it.
//
// Each row tells its own length, so it can be found without all that leads to it.
#pragma once

#include "engine/prefs/PrefValue.h"

#include <filesystem>

PrefValues SalvageRows(const std::filesystem::path& file); // its log's too; none where there is no file
