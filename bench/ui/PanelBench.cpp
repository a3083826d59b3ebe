// What panels cost: showing one that was loaded ahead, and frames in which all of them are loaded but closed.
#include "engine/core/Loop.h"
#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/Rectangle.h"
#include "ui/PanelLoader.h"

#include <benchmark/benchmark.h>

namespace {

SceneObject* MakeHud()
{
    static const OffscreenContext context;
    static const bool isStarted =
        (Renderer::Start(), Renderer::SetOutput(RenderTarget({.width = 1920, .height = 1080})), true);
    (void)isStarted;
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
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
