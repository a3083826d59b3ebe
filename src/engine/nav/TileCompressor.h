// Packs the tiles of the walkable ground, which are mostly flat.
#pragma once

#include <recastnavigation/DetourTileCacheBuilder.h>

class TileCompressor final : public dtTileCacheCompressor {
public:
    int maxCompressedSize(int bufferSize) override;
    dtStatus compress(const unsigned char* buffer, int bufferSize, unsigned char* compressed,
                      int maxCompressedSize, int* compressedSize) override;
    dtStatus decompress(const unsigned char* compressed, int compressedSize, unsigned char* buffer,
                        int maxBufferSize, int* bufferSize) override;
};
