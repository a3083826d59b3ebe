// Pixels in memory: read from PNG or JPEG files, written as PNG.
#pragma once

#include <cstdint>
#include <string>
#include <vector>

struct Image {
    int width = 0;
    int height = 0;
    std::vector<uint8_t> pixels; // red, green, blue, alpha; the top row first

    static bool ReadSize(const std::string& path, int& width, int& height); // false: no such picture
    static Image Read(const std::string& path);                             // throws with the file's name
    void WritePng(const std::string& path) const;                           // throws too

    // Half as wide and high. Colours are averaged as light where they are stored as sRGB.
    Image Halved(bool isSrgb) const;
};
