/*
 * Stores baked ground in a binary file and loads it again. Writer appends values to a buffer as
 * they lie in memory, and Reader takes them out in the same order, checking that enough bytes are
 * left. Write and Read therefore have to mirror each other field by field, and the layout of
 * NavSettings and Vec3 is part of the format. A change to any of this calls for a new FileMark, or
 * old files would be misread.
 */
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

constexpr uint32_t FileMark = 0x3456414E; // "NAV4"

class Writer {
public:
    template <class T>
    void Put(const T& value)
    {
        // Copies the bytes of the object itself, so it suits plain values only; a string or vector
        // would leave its pointers in the file and belongs in PutBytes.
        const auto* bytes = reinterpret_cast<const uint8_t*>(&value);
        data.insert(data.end(), bytes, bytes + sizeof value);
    }
    template <class Bytes>
    void PutBytes(const Bytes& bytes)
    {
        // The size goes first, in 4 bytes: a name of 3 letters takes 7.
        Put(uint32_t(bytes.size()));
        data.insert(data.end(), bytes.begin(), bytes.end());
    }
    void PutPacked(const std::vector<uint8_t>& bytes)
    {
        // compressBound tells the most that packing can need, and compress2 then sets size to what
        // it used. Two sizes precede the bytes, the unpacked one first, as GetPacked expects.
        uLongf size = compressBound(uLong(bytes.size()));
        std::vector<uint8_t> packed(size);
        compress2(packed.data(), &size, bytes.data(), uLong(bytes.size()), Z_BEST_COMPRESSION);
        packed.resize(size);
        Put(uint32_t(bytes.size()));
        PutBytes(packed);
    }
    std::vector<uint8_t> data;
};

class Reader {
public:
    explicit Reader(std::span<const uint8_t> bytes) : data(bytes) {}

    template <class T>
    T Get()
    {
        T value{};
        // Copied rather than cast, because a value can begin at any byte, aligned or not.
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
    std::vector<uint8_t> GetPacked()
    {
        constexpr uint32_t MostBytes = 1u << 24;
        // The limit of 16 MiB keeps a damaged size from claiming gigabytes. Content that is really
        // larger doesn't fit then, and counts as damaged.
        std::vector<uint8_t> bytes(std::min(Get<uint32_t>(), MostBytes));
        const uint32_t packedSize = Get<uint32_t>();
        uLongf size = uLongf(bytes.size());
        if (uncompress(bytes.data(), &size, Take(packedSize), packedSize) != Z_OK || size != bytes.size())
            throw std::runtime_error("it is damaged");
        return bytes;
    }

private:
    const uint8_t* Take(size_t size)
    {
        // Compared with what is left, since place + size could overflow; place itself doesn't get
        // past the end.
        if (size > data.size() - place)
            throw std::runtime_error("it ends too early");
        place += size;
        return data.data() + place - size;
    }
    // Only a view: the bytes have to outlive the reader.
    std::span<const uint8_t> data;
    size_t place = 0;
};

}

// Each tile is packed on its own: what hasn't changed stays the same byte by byte, and the project's history
// needs no room for it.
void NavData::Write(const std::string& path) const
{
    Writer writer;
    writer.Put(FileMark);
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
        // Both shapes of a tile are gathered first and packed together, while its place and pieces
        // stay readable outside.
        Writer shape;
        shape.PutBytes(tile.heights);
        shape.PutBytes(tile.polygons);
        writer.PutPacked(shape.data);
    }
    std::ofstream file(path, std::ios::binary);
    file.write(reinterpret_cast<const char*>(writer.data.data()), std::streamsize(writer.data.size()));
    // A stream stays failed after its first error, so this one check also covers a file that
    // couldn't be opened.
    if (!file.flush())
        throw std::runtime_error(path + ": it can't be written");
}

NavData NavData::Read(const std::string& path)
{
    const std::optional<std::string> file = AssetFiles::Read(path);
    if (!file)
        throw std::runtime_error(path + ": it can't be read");
    // The reader doesn't know which file it reads; the path is put in front of its errors below.
    try {
        Reader reader({reinterpret_cast<const uint8_t*>(file->data()), file->size()});
        if (reader.Get<uint32_t>() != FileMark)
            throw std::runtime_error("it holds no walkable ground of this version");
        NavData data;
        data.settings = reader.Get<NavSettings>();
        data.min = reader.Get<Vec3>();
        data.max = reader.Get<Vec3>();
        data.digest = reader.Get<uint64_t>();
        // As many as NavTile::pieces has bits.
        data.pieces.resize(std::min(reader.Get<uint32_t>(), 64u));
        for (NavPieceInfo& piece : data.pieces) {
            piece.name = reader.GetBytes<std::string>();
            piece.position = reader.Get<Vec3>();
            piece.choice = reader.Get<int>();
        }
        // Tiles are added one by one, so a damaged count runs into the end of the data instead of
        // reserving room for billions.
        for (uint32_t count = reader.Get<uint32_t>(); count > 0; --count) {
            NavTile& tile = data.tiles.emplace_back();
            tile.x = reader.Get<int>();
            tile.z = reader.Get<int>();
            tile.pieces = reader.Get<uint64_t>();
            const std::vector<uint8_t> bytes = reader.GetPacked();
            Reader shape(bytes);
            tile.heights = shape.GetBytes<std::vector<uint8_t>>();
            tile.polygons = shape.GetBytes<std::vector<uint8_t>>();
        }
        return data;
    } catch (const std::runtime_error& error) {
        throw std::runtime_error(path + ": " + error.what());
    }
}
