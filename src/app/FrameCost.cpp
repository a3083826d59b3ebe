#include "app/FrameCost.h"

#include "engine/core/Clock.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Label.h"
#include "world/CellStreamer.h"
#include "world/StreamingStats.h"

#include <fmt/format.h>

using namespace Dunmarrow::Streaming;

KIND(FrameCost, Component) {}

void FrameCost::OnFrame()
{
    ++frames;
    const double now = Clock::RealTime();
    if (now < since + 0.5)
        return;
    const RenderStats& stats = Renderer::Stats();
    std::string text =
        fmt::format("{:.1f} frames a second\n{} draw calls\n{} triangles\n{} state changes\n{} allocations\n",
                    frames / (now - since), stats.gpu.drawCalls, stats.gpu.triangles, stats.gpu.stateChanges,
                    stats.allocations);
    for (const RenderStats::Pass& pass : stats.passes)
        text += fmt::format("{}: {:.2f} ms\n", pass.name, pass.milliseconds);
    if (CellStreamer::Active) {
        text += fmt::format("{}\n", StreamingStats::Category);
        for (const StreamingStats::Counter* counter : StreamingStats::All())
            text += fmt::format("{}: {:.4g}\n", counter->label, counter->value);
    }
    Object().Get<Label>()->SetText(text);
    frames = 0;
    since = now;
}
