#include "engine/nav/NavData.h"

#include "engine/content/AssetFiles.h"
#include "engine/content/AssetType.h"

#include <zlib.h>

#include <cstring>
#include <fstream>
#include <memory>
#include <stdexcept>

namespace {

const AssetLoader<NavData> loader({.name = "walkable ground", .folders = {"ground"}, .extensions = {".nav"}},
                                  [](const AssetFile& file) {
                                      return std::make_shared<NavData>(NavData::Read(file.file));
                                  });

constexpr uint32_t FileMark = 0x3356414E; // "NAV3"

struct FileHead {
    uint32_t mark = FileMark;
    uint32_t size = 0; // of what follows, unpacked
};

class Writer {
public:
    template <class T>
    void Put(const T& value)
    {
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        data.insert(data.end(), bytes, bytes + sizeof value);
    }
    template <class Bytes>
    void PutBytes(const Bytes& bytes)
    {
        Put(uint32_t(bytes.size()));
        data.insert(data.end(), bytes.begin(), bytes.end());
    }
    std::vector<uint8_t> data;
};

class Reader {
public:
    explicit Reader(std::vector<uint8_t> bytes) : data(std::move(bytes)) {}

    template <class T>
    T Get()
    {
        T value{};
        std::memcpy(&value, Take(sizeof value), sizeof value);
        return value;
    }
    template <class Bytes>
    Bytes GetBytes()
    {
        const uint32_t size = Get<uint32_t>();
        const uint8_t* start = Take(size);
        return Bytes(start, start + size);
    }

private:
    const uint8_t* Take(size_t size)
    {
        if (size > data.size() - place)
            throw std::runtime_error("it ends too early");
        place += size;
        return data.data() + place - size;
    }
    std::vector<uint8_t> data;
    size_t place = 0;
};

std::vector<uint8_t> Unpack(const std::string& file)
{
    constexpr uint32_t MostBytes = 1u << 29;
    FileHead head;
    if (file.size() < sizeof head)
        throw std::runtime_error("it ends too early");
    std::memcpy(&head, file.data(), sizeof head);
    if (head.mark != FileMark || head.size > MostBytes)
        throw std::runtime_error("it holds no walkable ground of this version");
    std::vector<uint8_t> data(head.size);
    uLongf size = head.size;
    const auto* packed = reinterpret_cast<const Bytef*>(file.data() + sizeof head);
    if (uncompress(data.data(), &size, packed, uLong(file.size() - sizeof head)) != Z_OK || size != head.size)
        throw std::runtime_error("it is damaged");
    return data;
}

}

void NavData::Write(const std::string& path) const
{
    Writer writer;
    writer.Put(settings);
    writer.Put(min);
    writer.Put(max);
    writer.Put(digest);
    writer.Put(uint32_t(pieces.size()));
    for (const NavPieceInfo& piece : pieces) {
        writer.PutBytes(piece.name);
        writer.Put(piece.position);
        writer.Put(piece.choice);
    }
    writer.Put(uint32_t(tiles.size()));
    for (const NavTile& tile : tiles) {
        writer.Put(tile.x);
        writer.Put(tile.z);
        writer.Put(tile.pieces);
        writer.PutBytes(tile.heights);
        writer.PutBytes(tile.polygons);
    }
    const FileHead head{.size = uint32_t(writer.data.size())};
    uLongf size = compressBound(uLong(writer.data.size()));
    std::vector<Bytef> packed(size);
    compress2(packed.data(), &size, writer.data.data(), uLong(writer.data.size()), Z_BEST_COMPRESSION);
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(&head), sizeof head);
    file.write(reinterpret_cast<const char*>(packed.data()), std::streamsize(size));
    if (!file.flush())
        throw std::runtime_error(path + ": it can't be written");
}

NavData NavData::Read(const std::string& path)
{
    const std::optional<std::string> file = AssetFiles::Read(path);
    if (!file)
        throw std::runtime_error(path + ": it can't be read");
    try {
        Reader reader(Unpack(*file));
        NavData data;
        data.settings = reader.Get<NavSettings>();
        data.min = reader.Get<Vec3>();
        data.max = reader.Get<Vec3>();
        data.digest = reader.Get<uint64_t>();
        data.pieces.resize(std::min(reader.Get<uint32_t>(), 64u));
        for (NavPieceInfo& piece : data.pieces) {
            piece.name = reader.GetBytes<std::string>();
            piece.position = reader.Get<Vec3>();
            piece.choice = reader.Get<int>();
        }
        for (uint32_t count = reader.Get<uint32_t>(); count > 0; --count) {
            NavTile& tile = data.tiles.emplace_back();
            tile.x = reader.Get<int>();
            tile.z = reader.Get<int>();
            tile.pieces = reader.Get<uint64_t>();
            tile.heights = reader.GetBytes<std::vector<uint8_t>>();
            tile.polygons = reader.GetBytes<std::vector<uint8_t>>();
        }
        return data;
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}
