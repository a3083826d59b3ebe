// What panels cost: showing one that was loaded ahead, and frames in which all of them are loaded but closed.
#include "MakeCanvas.h"
#include "engine/core/Loop.h"
#include "engine/ui/CanvasPainter.h"
#include "ui/PanelLoader.h"

#include <benchmark/benchmark.h>

namespace {

SceneObject* MakeHud()
{
    SceneObject* canvas = MakeCanvas();
    Content::Template("PanelSlots")->Instantiate(canvas);
    return canvas;
}

void ShowPreloadedPanel(benchmark::State& state)
{
    SceneObject* canvas = MakeHud();
    SceneObject* panel = PanelLoader::Load(PanelId::PausePopup);
    PanelLoader::Hold(PanelId::PausePopup, canvas);
    for (auto _ : state) {
        panel->SetActive(true);
        CanvasPainter::DrawScreen(Renderer::Output());
        state.PauseTiming();
        panel->SetActive(false);
        Loop::RunFrame(0.016);
        state.ResumeTiming();
    }
    state.counters["elements"] = double(panel->GetAllBelow<Rectangle>(true).size());
    canvas->Destroy();
}
BENCHMARK(ShowPreloadedPanel)->Unit(benchmark::kMillisecond);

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
