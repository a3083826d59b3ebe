// A folder of assets for one test.
#pragma once

#include "engine/content/AssetFiles.h"

#include <filesystem>
#include <fstream>
#include <initializer_list>
#include <unistd.h>

class ContentFolder {
public:
    ContentFolder(std::initializer_list<std::pair<const char*, std::string>> files)
    {
        for (const auto& [path, text] : files)
            Write(path, text);
    }
    ~ContentFolder() { std::filesystem::remove_all(folder); }
    ContentFolder(const ContentFolder&) = delete;
    ContentFolder& operator=(const ContentFolder&) = delete;

    void Write(const std::string& path, const std::string& text) const
    {
        const std::filesystem::path file = folder / path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file, std::ios::binary) << text;
        AssetFiles::SetFolder(folder); // lists it anew
    }

private:
    std::filesystem::path folder =
        std::filesystem::temp_directory_path() / ("brassmeadow-content-" + std::to_string(getpid()));
};
