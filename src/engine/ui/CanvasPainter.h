// Draws all canvases. What stands still is kept on the graphics card and costs a few draw calls; as soon as
// something changes, the corners of its canvas are gathered anew.
#pragma once

#include <cstdint>

class RenderTarget;

namespace CanvasPainter {

struct Counters {
    uint32_t drawCalls = 0;
    uint32_t quads = 0;
    uint32_t rebuilds = 0; // since the start
};

void DrawScreen(const RenderTarget& output); // over the finished picture
const Counters& Latest();

}
