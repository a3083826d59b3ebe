// What panels cost: showing one that was loaded ahead, and frames in which all of them are loaded but closed.
#include "MakeCanvas.h"
#include "engine/core/Loop.h"
#include "engine/ui/CanvasPainter.h"
#include "ui/panels/PanelLoader.h"

#include <benchmark/benchmark.h>

namespace {

SceneObject* MakeHud()
{
    SceneObject* canvas = MakeCanvas();
    Content::Template("PanelSlots")->Instantiate(canvas);
    return canvas;
}

// For the first time, when everything in it starts as well.
void OpenPreloadedPanel(benchmark::State& state)
{
    SceneObject* canvas = MakeHud();
    size_t elements = 0;
    for (auto _ : state) {
        state.PauseTiming();
        SceneObject* panel = PanelLoader::Load(PanelId::PausePopup);
        Content::Template("PausePopup")->Instantiate(panel); // as large as panels get
        state.ResumeTiming();
        panel->SetActive(true);
        CanvasPainter::DrawScreen(Renderer::Output());
        state.PauseTiming();
        elements = panel->GetAllBelow<Rectangle>(true).size();
        PanelLoader::Release(PanelId::PausePopup);
        Loop::RunFrame(0.016);
        state.ResumeTiming();
    }
    state.counters["elements"] = double(elements);
    canvas->Destroy();
}
BENCHMARK(OpenPreloadedPanel)->Unit(benchmark::kMillisecond);

void FrameWithClosedPanels(benchmark::State& state)
{
    SceneObject* canvas = MakeHud();
    if (state.range(0))
        for (const PanelCatalog::Entry& entry : PanelLoader::Catalog()->entries) {
            PanelLoader::Load(entry.id);
            PanelLoader::Hold(entry.id, canvas);
        }
    for (int i = 0; i < 30; ++i)
        Loop::RunFrame(0.016);
    for (auto _ : state)
        Loop::RunFrame(0.016);
    canvas->Destroy();
}
BENCHMARK(FrameWithClosedPanels)->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);

}
