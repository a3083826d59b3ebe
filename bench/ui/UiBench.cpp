// What the interface costs: opening a panel of 300 elements, and a HUD on which nothing changes.
#include "MakeCanvas.h"
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/core/Loop.h"
#include "engine/ui/CanvasPainter.h"

#include <benchmark/benchmark.h>

namespace {

int CountElements(const SceneObject& object)
{
    int count = 1;
    for (size_t i = 0; i < object.ChildCount(); ++i)
        count += CountElements(*object.Child(i));
    return count;
}

// Made, laid out, its letters shaped and its corners sent: all that the first picture of it needs.
void OpenPanel(benchmark::State& state)
{
    SceneObject* canvas = MakeCanvas();
    SceneObject* panel = SceneObject::CreateTemplate("panel");
    panel->Add<Rectangle>()->Stretch();
    while (CountElements(*panel) < 300) {
        SceneObject* part = Content::Template("look/talk")->Instantiate();
        part->SetActive(false);
        part->Instantiate(panel)->SetActive(true);
        part->Destroy();
    }
    Canvas::SetScreenSize({1920, 1080});
    panel->Instantiate(canvas)->Destroy();
    for (auto _ : state) {
        SceneObject* shown = panel->Instantiate(canvas);
        CanvasPainter::DrawScreen(Renderer::Output());
        state.PauseTiming();
        shown->Destroy();
        Loop::RunFrame(0.016);
        state.ResumeTiming();
    }
    state.counters["elements"] = CountElements(*panel);
    canvas->Destroy();
}
BENCHMARK(OpenPanel)->Unit(benchmark::kMillisecond);

void IdleHud(benchmark::State& state)
{
    SceneObject* canvas = MakeCanvas();
    Content::Template("look/hud")->Instantiate(canvas);
    for (int i = 0; i < 30; ++i)
        Loop::RunFrame(0.016);
    const uint32_t rebuilds = CanvasPainter::Latest().rebuilds;
    const size_t before = AllocationCount();
    for (auto _ : state)
        Loop::RunFrame(0.016);
    state.counters["allocations"] = double(AllocationCount() - before);
    state.counters["rebuilds"] = CanvasPainter::Latest().rebuilds - rebuilds;
    state.counters["draws"] = CanvasPainter::Latest().drawCalls;
    canvas->Destroy();
}
BENCHMARK(IdleHud)->Unit(benchmark::kMicrosecond);

}
