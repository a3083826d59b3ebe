// How long the frames of the last minute took.
#pragma once

#include <array>
#include <cstddef>

class FrameWindow {
public:
    void Add(float seconds);
    size_t Count() const { return count; }

    struct Summary {
        double averageRate = 0; // frames a second
        double slowRate = 0;    // which one frame in twenty doesn't reach
        float longest = 0;      // seconds
    };
    Summary Summarize() const;

private:
    static constexpr size_t FrameRing = 8192;
    static constexpr double Seconds = 60;

    float Oldest() const { return times[(head + FrameRing - count) % FrameRing]; }
    void DropOldest();

    std::array<float, FrameRing> times{};
    size_t head = 0, count = 0;
    double sum = 0;
};
