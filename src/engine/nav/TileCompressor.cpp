#include "engine/nav/TileCompressor.h"

#include <zlib.h>

int TileCompressor::maxCompressedSize(int bufferSize)
{
    return int(compressBound(uLong(bufferSize)));
}

dtStatus TileCompressor::compress(const unsigned char* buffer, int bufferSize, unsigned char* compressed,
                                  int maxCompressedSize, int* compressedSize)
{
    uLongf size = uLongf(maxCompressedSize);
    const int result = compress2(compressed, &size, buffer, uLong(bufferSize), Z_BEST_SPEED);
    *compressedSize = int(size);
    return result == Z_OK ? DT_SUCCESS : DT_FAILURE;
}

dtStatus TileCompressor::decompress(const unsigned char* compressed, int compressedSize,
                                    unsigned char* buffer, int maxBufferSize, int* bufferSize)
{
    uLongf size = uLongf(maxBufferSize);
    const int result = uncompress(buffer, &size, compressed, uLong(compressedSize));
    *bufferSize = int(size);
    return result == Z_OK ? DT_SUCCESS : DT_FAILURE;
}
