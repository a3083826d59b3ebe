#include "engine/content/AssetFiles.h"

#include <algorithm>
#include <filesystem>
#include <fstream>
#include <unordered_map>

namespace {

using Index = std::unordered_map<std::string, std::string>; // small letters to the file's own spelling

std::string InSmallLetters(std::string_view text)
{
    std::string small(text);
    for (char& letter : small)
        if (letter >= 'A' && letter <= 'Z')
            letter = char(letter - 'A' + 'a');
    return small;
}

Index ListFiles(const std::string& folder)
{
    namespace fs = std::filesystem;
    Index index;
    std::error_code error;
    for (fs::recursive_directory_iterator entry(folder, error), end; entry != end; entry.increment(error))
        if (entry->is_regular_file(error) && !entry->is_symlink(error))
            index.emplace(InSmallLetters(entry->path().lexically_relative(folder).generic_string()),
                          entry->path().generic_string());
    return index;
}

Index& Files()
{
    static Index files = ListFiles("assets");
    return files;
}

}

void AssetFiles::SetFolder(const std::string& folder)
{
    Files() = ListFiles(folder);
}

std::string AssetFiles::Find(std::string_view path)
{
    const auto found = Files().find(InSmallLetters(path));
    return found != Files().end() ? found->second : std::string();
}

std::string AssetFiles::Find(std::string_view folder, std::string_view path,
                             std::span<const std::string> extensions)
{
    std::string file = std::string(folder) + "/" + std::string(path);
    const size_t length = file.size();
    for (const std::string& extension : extensions) {
        file.replace(length, file.npos, extension);
        if (std::string found = Find(file); !found.empty())
            return found;
    }
    return {};
}

std::optional<std::string> AssetFiles::Read(const std::string& file)
{
    std::ifstream stream(file, std::ios::binary | std::ios::ate);
    const std::streamoff size = stream ? std::streamoff(stream.tellg()) : -1;
    if (size < 0 || std::filesystem::is_directory(file))
        return {};
    std::string bytes(size_t(size), '\0');
    if (!stream.seekg(0).read(bytes.data(), size))
        return {};
    return bytes;
}

std::vector<std::string> AssetFiles::List(std::string_view folder, std::string_view extension)
{
    const std::string start = InSmallLetters(folder) + "/";
    std::vector<std::pair<std::string, std::string>> found;
    for (const auto& [small, file] : Files())
        if (small.starts_with(start) && small.ends_with(extension)) {
            const size_t from = file.size() - small.size() + start.size();
            found.emplace_back(small, file.substr(from, file.size() - from - extension.size()));
        }
    std::ranges::sort(found);
    std::vector<std::string> paths;
    for (auto& [small, path] : found)
        paths.push_back(std::move(path));
    return paths;
}
