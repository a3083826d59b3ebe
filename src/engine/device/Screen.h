// The display, and how much of it the game asks for.
//
// The resolution is the size of the 3D picture: the window and the interface keep theirs, and the picture is
// drawn no finer than the window.
#pragma once

#include <cstdint>
#include <vector>

namespace Screen {

struct RefreshRate {
    uint32_t numerator = 60;
    uint32_t denominator = 1;

    double Hertz() const { return double(numerator) / denominator; }
    bool operator==(const RefreshRate&) const = default;
};

struct Resolution {
    int width = 0;
    int height = 0;
    RefreshRate rate;
    bool operator==(const Resolution&) const = default;
};

struct Display {
    Resolution native{1920, 1080, {}};
    std::vector<Resolution> modes; // in the order in which the display offers them
};

const Display& TheDisplay();
void SetDisplay(Display display); // by the window, or by tests

const Resolution& Current();
bool IsFullScreen();
void SetResolution(const Resolution& resolution, bool isFullScreen);

// What cut-outs and round corners hide at each edge, in pixels; told by the window, or by tests.
struct Margins {
    int left = 0, bottom = 0, right = 0, top = 0;
};
const Margins& Hidden();
void SetHidden(const Margins& margins);

int VerticalSync(); // frames of the display for each of ours; 0: none
void SetVerticalSync(int count);
int TargetFrameRate(); // 0: as fast as it goes
void SetTargetFrameRate(int framesPerSecond);

}
