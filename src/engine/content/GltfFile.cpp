#include "engine/content/GltfFile.h"

#include "base/Base64.h"
#include "engine/content/AssetFiles.h"
#include "engine/content/Problems.h"

#include <array>
#include <cmath>
#include <cstring>
#include <limits>
#include <type_traits>

namespace {

constexpr size_t MostNumbers = 64u << 20;

std::string ReadFile(const std::filesystem::path& path)
{
    std::optional<std::string> bytes = AssetFiles::Read(path);
    if (!bytes)
        Refuse("can't open {}", path.filename().string());
    return std::move(*bytes);
}

uint32_t WordAt(std::string_view bytes, size_t offset)
{
    uint32_t word;
    std::memcpy(&word, bytes.data() + offset, sizeof word);
    return word;
}

std::string FromBase64(std::string_view text)
{
    std::optional<std::string> bytes = Base64ToBytes(text);
    if (!bytes)
        Refuse("a buffer's text isn't base64");
    return std::move(*bytes);
}

// "my%20car.bin" names the file "my car.bin"; a model's buffers lie in its own folder.
std::string FileNameFromUri(const std::string& uri)
{
    std::string name;
    for (size_t i = 0; i < uri.size(); ++i) {
        if (uri[i] == '%' && i + 2 < uri.size() && std::isxdigit(uint8_t(uri[i + 1])) &&
            std::isxdigit(uint8_t(uri[i + 2]))) {
            name.push_back(char(std::stoi(uri.substr(i + 1, 2), nullptr, 16)));
            i += 2;
        } else {
            name.push_back(uri[i]);
        }
    }
    if (std::filesystem::path(name).filename() != name || name == "..")
        Refuse("the buffer \"{}\" isn't beside the model", uri);
    return name;
}

size_t SizeOfComponent(size_t componentType)
{
    switch (componentType) {
    case 5120: // signed and unsigned byte
    case 5121:
        return 1;
    case 5122: // signed and unsigned short
    case 5123:
        return 2;
    case 5125: // unsigned int, float
    case 5126:
        return 4;
    default:
        Refuse("unknown component type {}", componentType);
    }
}

template <class Stored, class T>
T Convert(Stored value, bool isNormalized)
{
    if constexpr (std::is_integral_v<Stored> && std::is_floating_point_v<T>)
        if (isNormalized)
            return std::max(T(value) / T(std::numeric_limits<Stored>::max()), T(-1));
    return T(value);
}

// Where the numbers of one element lie in `to`: one after the other, or at the places that `places` lists.
template <class Stored, class T>
void CopyElements(const char* from, size_t stride, size_t count, size_t width, bool isNormalized,
                  const uint32_t* places, T* to)
{
    for (size_t i = 0; i < count; ++i) {
        T* element = to + (places ? places[i] : i) * width;
        for (size_t k = 0; k < width; ++k) {
            Stored value;
            std::memcpy(&value, from + i * stride + k * sizeof value, sizeof value);
            element[k] = Convert<Stored, T>(value, isNormalized);
        }
    }
}

template <class T>
void CopyElements(size_t componentType, std::string_view bytes, size_t stride, size_t count, size_t width,
                  bool isNormalized, const uint32_t* places, T* to)
{
    const size_t elementSize = SizeOfComponent(componentType) * width;
    if (stride == 0)
        stride = elementSize;
    if (count == 0)
        return;
    if (stride < elementSize || stride > 252 || (count - 1) * stride + elementSize > bytes.size())
        Refuse("an accessor ends beyond its buffer view");
    const auto copy = [&]<class Stored>(Stored) {
        CopyElements<Stored>(bytes.data(), stride, count, width, isNormalized, places, to);
    };
    switch (componentType) {
    case 5120:
        return copy(int8_t());
    case 5121:
        return copy(uint8_t());
    case 5122:
        return copy(int16_t());
    case 5123:
        return copy(uint16_t());
    case 5125:
        return copy(uint32_t());
    default:
        if constexpr (std::is_integral_v<T>)
            Refuse("an accessor of whole numbers holds fractions");
        else
            return copy(float());
    }
}

}

GltfFile::GltfFile(const std::filesystem::path& path) : bytes(ReadFile(path)), numbersLeft(MostNumbers)
{
    if (bytes.starts_with("glTF"))
        OpenBinary();
    else
        description = Json::parse(bytes);
    if (!Text(Member(description, "asset"), "version").starts_with("2."))
        Refuse("not a glTF 2 file");
    for (const Json& extension : List(description, "extensionsRequired")) {
        const std::string name = extension.get<std::string>();
        if (name != "KHR_mesh_quantization" && !name.starts_with("KHR_materials_") &&
            !name.starts_with("KHR_texture_"))
            Refuse("needs {}, which isn't supported", name);
    }
    OpenBuffers(path.parent_path());
}

void GltfFile::OpenBinary()
{
    constexpr size_t HeaderSize = 12, ChunkHeaderSize = 8;
    constexpr uint32_t JsonChunk = 0x4E4F534A, BinaryChunk = 0x004E4942;

    std::string_view text;
    size_t at = HeaderSize;
    while (at + ChunkHeaderSize <= bytes.size()) {
        const size_t size = WordAt(bytes, at);
        const uint32_t type = WordAt(bytes, at + 4);
        at += ChunkHeaderSize;
        if (size > bytes.size() - at)
            Refuse("ends in the middle of a chunk");
        const std::string_view chunk = std::string_view(bytes).substr(at, size);
        if (type == JsonChunk && text.empty())
            text = chunk;
        else if (type == BinaryChunk && binaryChunk.empty())
            binaryChunk = chunk;
        at += size;
    }
    description = Json::parse(text);
}

void GltfFile::OpenBuffers(const std::filesystem::path& folder)
{
    const Json& list = List(description, "buffers");
    loaded.reserve(list.size()); // the views point into these texts
    for (const Json& entry : list) {
        const std::string uri = Text(entry, "uri");
        std::string_view buffer = binaryChunk;
        if (!uri.empty()) {
            constexpr std::string_view Base64 = ";base64,";
            const size_t data = uri.starts_with("data:") ? uri.find(Base64) : std::string::npos;
            loaded.push_back(data != std::string::npos
                                 ? FromBase64(std::string_view(uri).substr(data + Base64.size()))
                                 : ReadFile(folder / FileNameFromUri(uri)));
            buffer = loaded.back();
        }
        const size_t size = Number(entry, "byteLength", 0);
        if (size > buffer.size())
            Refuse("a buffer is shorter than it says");
        buffers.push_back(buffer.substr(0, size));
    }
}

const GltfFile::Json& GltfFile::Member(const Json& of, const char* key)
{
    static const Json none;
    if (!of.is_object() && !of.is_null())
        Refuse("a {} stands where an object belongs", of.type_name());
    const auto found = of.find(key);
    return found == of.end() ? none : *found;
}

const GltfFile::Json& GltfFile::List(const Json& of, const char* key)
{
    static const Json empty = Json::array();
    const Json& list = Member(of, key);
    if (list.is_null())
        return empty;
    if (!list.is_array())
        Refuse("\"{}\" isn't a list", key);
    return list;
}

size_t GltfFile::Number(const Json& of, const char* key, size_t fallback)
{
    const Json& value = Member(of, key);
    return value.is_null() ? fallback : Index(value, UINT32_MAX);
}

size_t GltfFile::Index(const Json& of, const char* key, size_t count)
{
    const Json& value = Member(of, key);
    return value.is_null() ? None : Index(value, count);
}

size_t GltfFile::Index(const Json& value, size_t count)
{
    if (!value.is_number_unsigned())
        Refuse("a {} stands where a whole number belongs", value.type_name());
    if (value.get<uint64_t>() >= count)
        Refuse("the number {} is out of range", value.get<uint64_t>());
    return value.get<size_t>();
}

std::string GltfFile::Text(const Json& of, const char* key)
{
    const Json& value = Member(of, key);
    return value.is_null() ? std::string() : value.get<std::string>();
}

std::vector<float> GltfFile::Floats(const Json& of, const char* key, std::vector<float> fallback)
{
    const Json& list = Member(of, key);
    if (list.is_null())
        return fallback;
    const std::vector<double> values = list.get<std::vector<double>>();
    if (values.size() != fallback.size())
        Refuse("\"{}\" has the wrong length", key);
    for (size_t i = 0; i < values.size(); ++i) {
        if (!(std::abs(values[i]) <= std::numeric_limits<float>::max()))
            Refuse("\"{}\" is too large", key);
        fallback[i] = float(values[i]);
    }
    return fallback;
}

const GltfFile::Json& GltfFile::Entry(const char* list, size_t index) const
{
    const Json& entries = List(description, list);
    if (index >= entries.size())
        Refuse("{} has no entry {}", list, index);
    return entries[index];
}

std::string_view GltfFile::View(const Json& of) const
{
    const Json& view = Entry("bufferViews", Number(of, "bufferView"));
    const size_t buffer = Number(view, "buffer");
    const size_t offset = Number(view, "byteOffset", 0);
    const size_t size = Number(view, "byteLength", 0);
    if (buffer >= buffers.size() || offset + size > buffers[buffer].size())
        Refuse("a buffer view ends beyond its buffer");
    const size_t start = Number(of, "byteOffset", 0);
    if (start > size)
        Refuse("an accessor begins beyond its buffer view");
    return buffers[buffer].substr(offset, size).substr(start);
}

size_t GltfFile::WidthOf(size_t accessor) const
{
    static constexpr std::array<std::pair<std::string_view, size_t>, 7> widths{
        {{"SCALAR", 1}, {"VEC2", 2}, {"VEC3", 3}, {"VEC4", 4}, {"MAT2", 4}, {"MAT3", 9}, {"MAT4", 16}}};
    const std::string type = Text(Entry("accessors", accessor), "type");
    for (const auto& [name, width] : widths)
        if (name == type)
            return width;
    Refuse("unknown accessor type \"{}\"", type);
}

template <class T>
std::vector<T> GltfFile::Read(size_t accessor, size_t width)
{
    const Json& entry = Entry("accessors", accessor);
    const size_t count = Number(entry, "count", 0);
    const size_t type = Number(entry, "componentType");
    const bool isNormalized = Member(entry, "normalized") == true;
    if (WidthOf(accessor) != width)
        Refuse("accessor {} has the wrong type", accessor);
    if (count * width > numbersLeft)
        Refuse("asks for too much memory");
    numbersLeft -= count * width;

    std::vector<T> values(count * width); // zeros where no buffer view is named
    if (!Member(entry, "bufferView").is_null()) {
        const size_t stride = Number(Entry("bufferViews", Number(entry, "bufferView")), "byteStride", 0);
        CopyElements(type, View(entry), stride, count, width, isNormalized, nullptr, values.data());
    }
    if (const Json& sparse = Member(entry, "sparse"); !sparse.is_null()) {
        const Json& indices = Member(sparse, "indices");
        const Json& replacements = Member(sparse, "values");
        std::vector<uint32_t> places(Index(Member(sparse, "count"), count + 1));
        CopyElements(Number(indices, "componentType"), View(indices), 0, places.size(), 1, false, nullptr,
                     places.data());
        for (const uint32_t place : places)
            if (place >= count)
                Refuse("accessor {} replaces an element that it hasn't", accessor);
        CopyElements(type, View(replacements), 0, places.size(), width, isNormalized, places.data(),
                     values.data());
    }
    if constexpr (std::is_floating_point_v<T>)
        for (const T value : values)
            if (!std::isfinite(value))
                Refuse("accessor {} holds a value that is no number", accessor);
    return values;
}

template std::vector<float> GltfFile::Read(size_t accessor, size_t width);
template std::vector<uint32_t> GltfFile::Read(size_t accessor, size_t width);
