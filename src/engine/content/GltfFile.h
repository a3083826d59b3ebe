// A glTF 2.0 file opened: its description, and its arrays of numbers with every offset and count checked.
//
// Whatever is wrong with the file is thrown as std::runtime_error, without the file's name.
#pragma once

#include <nlohmann/json.hpp>

#include <cstdint>
#include <filesystem>
#include <string>
#include <string_view>
#include <vector>

class GltfFile {
public:
    using Json = nlohmann::json;
    static constexpr size_t None = SIZE_MAX;

    explicit GltfFile(const std::filesystem::path& path); // .glb, or .gltf with the buffers that it names
    GltfFile(const GltfFile&) = delete;
    GltfFile& operator=(const GltfFile&) = delete;

    const Json& Description() const { return description; }

    // Members of the description: what is absent reads as the fallback, what is of the wrong kind throws.
    static const Json& Member(const Json& of, const char* key);
    static const Json& List(const Json& of, const char* key);
    static size_t Number(const Json& of, const char* key, size_t fallback = None);
    static size_t Index(const Json& of, const char* key, size_t count); // below `count`, or None
    static size_t Index(const Json& value, size_t count);
    static std::string Text(const Json& of, const char* key);
    static std::vector<float> Floats(const Json& of, const char* key, std::vector<float> fallback);

    // All values of an accessor in one row, `width` for each element. T is float or uint32_t.
    template <class T>
    std::vector<T> Read(size_t accessor, size_t width);
    size_t WidthOf(size_t accessor) const;

private:
    void OpenBinary();
    void OpenBuffers(const std::filesystem::path& folder);
    const Json& Entry(const char* list, size_t index) const;
    std::string_view View(const Json& of) const; // the buffer view that `of` names, from its own offset on

    std::string bytes;
    std::string_view binaryChunk;
    std::vector<std::string> loaded; // buffers outside the file
    std::vector<std::string_view> buffers;
    Json description;
    size_t numbersLeft; // a small file can't ask for gigabytes by naming the same bytes over and over
};
