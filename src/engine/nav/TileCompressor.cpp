/*
 * Run-length coding: compress turns each run of equal bytes into a pair of count and value, and
 * decompress writes the runs out again. There is no header, so both must agree on the order within
 * a pair.
 */
#include "engine/nav/TileCompressor.h"

#include <algorithm>

// The worst case is a buffer without equal neighbours: 7 8 9 becomes three pairs, six bytes.
int TileCompressor::maxCompressedSize(int bufferSize)
{
    return 2 * bufferSize;
}

// How often a byte comes, and the byte.
dtStatus TileCompressor::compress(const unsigned char* buffer, int bufferSize, unsigned char* compressed,
                                  int /*maxCompressedSize*/, int* compressedSize)
{
    const unsigned char* const end = buffer + bufferSize;
    unsigned char* out = compressed;
    while (buffer < end) {
        // A count has to fit one byte, so 300 equal bytes become runs of 255 and 45.
        const unsigned char* const last = std::min(buffer + 255, end);
        const unsigned char* const next =
            std::find_if(buffer, last, [value = *buffer](unsigned char byte) { return byte != value; });
        *out++ = static_cast<unsigned char>(next - buffer);
        *out++ = *buffer;
        buffer = next;
    }
    *compressedSize = int(out - compressed);
    return DT_SUCCESS;
}

dtStatus TileCompressor::decompress(const unsigned char* compressed, int compressedSize,
                                    unsigned char* buffer, int maxBufferSize, int* bufferSize)
{
    int size = 0;
    for (int i = 0; i + 1 < compressedSize; i += 2) {
        // Compared with the room that is left before anything is written, so a run can't pass the
        // end of the buffer.
        if (compressed[i] > maxBufferSize - size)
            return DT_FAILURE;
        std::fill_n(buffer + size, compressed[i], compressed[i + 1]);
        size += compressed[i];
    }
    *bufferSize = size;
    return DT_SUCCESS;
}
