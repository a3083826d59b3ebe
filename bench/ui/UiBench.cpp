// What the interface costs: opening a panel of 300 elements, a HUD on which nothing changes, and a long list
// beside it that is scrolled or faded.
#include "MakeCanvas.h"
#include "engine/content/Content.h"
#include "engine/core/Allocations.h"
#include "engine/core/Loop.h"
#include "engine/prefs/Prefs.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/CanvasPainter.h"
#include "engine/ui/Label.h"
#include "engine/ui/Mask.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "state/AdvancedGameManager.h"

#include <benchmark/benchmark.h>

namespace {

// Each benchmark first brings a canvas to the state it needs, then times either whole frames or
// just its own change and CanvasPainter::DrawScreen. The two HUD benchmarks share MakeHud, and
// scrolling and fading share LongList, which draws once while it is built, so that the first
// picture stays out of the loop. CountElements goes down the tree and counts the object itself, so
// one without children gives 1.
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
    // Whole parts are added, so the panel may end up with more than 300; the counter reports the
    // real number.
    while (CountElements(*panel) < 300) {
        SceneObject* part = Content::Template("look/talk")->Instantiate();
        part->SetActive(false);
        part->Instantiate(panel)->SetActive(true);
        part->Destroy();
    }
    Canvas::SetScreenSize({1920, 1080});
    // One copy is made and thrown away before the loop, so that what only the first copy has to
    // load isn't timed.
    panel->Instantiate(canvas)->Destroy();
    for (auto _ : state) {
        SceneObject* shown = panel->Instantiate(canvas);
        CanvasPainter::DrawScreen(Renderer::Output());
        // Clearing away, and the frame after it, stay out of the time: only the copying and
        // drawing count.
        state.PauseTiming();
        shown->Destroy();
        Loop::RunFrame(0.016);
        state.ResumeTiming();
    }
    state.counters["elements"] = CountElements(*panel);
    canvas->Destroy();
}
BENCHMARK(OpenPanel)->Unit(benchmark::kMillisecond);

// The 200 frames make 3.2 s of game time. The caller owns the canvas and destroys it.
SceneObject* MakeHud()
{
    StartRenderer(1920, 1080);
    SceneObject::Create("Game")->Add<Hearthforge::AdvancedGameManager>();
    Prefs::SetText("DealershipName", "Sunny Motors");
    SceneObject* canvas = Content::Template("hud")->Instantiate();
    for (int i = 0; i < 200; ++i) // until nothing moves any more
        Loop::RunFrame(0.016);
    return canvas;
}

void IdleHud(benchmark::State& state)
{
    SceneObject* canvas = MakeHud();
    // Rebuilds and allocations are running totals, so their values from before the loop are
    // subtracted below. Both results are sums over all iterations, not per frame; draws is taken
    // as it stands after the last frame.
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

// All values change and are drawn.
void HudRefresh(benchmark::State& state)
{
    SceneObject* canvas = MakeHud();
    const auto hud = canvas->Get<Hearthforge::GameCanvas>();
    int32_t money = 36000;
    for (auto _ : state) {
        // A new number in each pass, so no text can stay as it was: 36001 with 1 gem, then 36002
        // with 2. At 37000 the gems go from 999 back to 0.
        Prefs::SetInt("Money", ++money);
        Prefs::SetInt("Gems", money % 1000);
        hud->UpdateStatus();
        hud->UpdateHealth();
        hud->UpdateStamina();
        CanvasPainter::DrawScreen(Renderer::Output());
    }
    canvas->Destroy();
}
BENCHMARK(HudRefresh)->Unit(benchmark::kMicrosecond);

// A list of 300 cars, of which a dozen show at a time.
struct LongList {
    static constexpr int Rows = 300;
    static constexpr float RowHeight = 80;

    LongList()
    {
        window->Add<Rectangle>()->SetSizeDelta({900, 900});
        window->Add<Mask>();
        content->Add<Rectangle>()->SetSizeDelta({900, Rows * RowHeight});
        for (int i = 0; i < Rows; ++i)
            AddRow(i);
        CanvasPainter::DrawScreen(Renderer::Output());
    }
    ~LongList() { canvas->Destroy(); }

    void AddRow(int index) const
    {
        SceneObject* row = SceneObject::Create("Row", content);
        auto* rectangle = row->Add<Rectangle>();
        rectangle->SetAnchor({0.5f, 1});
        // Downwards from the top edge: row 0 at -40, row 1 at -120, row 299 at -23960, in a
        // content 24000 high.
        rectangle->SetPosition({0, (float(index) + 0.5f) * -RowHeight});
        // The 8 units less than RowHeight leave a gap between the plates.
        rectangle->SetSizeDelta({880, RowHeight - 8});
        auto* plate = row->Add<Picture>();
        plate->SetSprite(Sprites::Named("plate"));
        plate->type = PictureType::Sliced;
        // Two labels of 400 centred 210 to either side leave 20 between them and fit the plate's
        // 880.
        for (const float side : {-1.0f, 1.0f}) {
            auto* label = SceneObject::Create("Text", row)->Add<Label>();
            label->Area().SetSizeDelta({400, 60});
            label->Area().SetPosition({side * 210, 0});
            label->SetText(side < 0 ? "Wren 1.4 Estate" : "148.200 km, 36.000");
        }
    }

    // These four are initialised in this order before the constructor's body runs, and each needs
    // one above it as its parent, so they mustn't be reordered.
    SceneObject* canvas = MakeCanvas();
    SceneObject* hud = Content::Template("hud")->Instantiate(canvas);
    SceneObject* window = SceneObject::Create("Window", canvas);
    SceneObject* content = SceneObject::Create("Content", window);
};

void ScrollRows(benchmark::State& state)
{
    const LongList list;
    const auto content = list.content->Get<Rectangle>();
    int step = 0;
    for (auto _ : state) {
        // One unit further in each pass, up to 999, about twelve rows, then back to 0: the window
        // never runs past the end of the list.
        content->SetPosition({0, float(++step % 1000)});
        CanvasPainter::DrawScreen(Renderer::Output());
    }
}
BENCHMARK(ScrollRows)->Unit(benchmark::kMillisecond);

void FadeRows(benchmark::State& state)
{
    const LongList list;
    // The group sits on the window, so the list fades while the HUD beside it doesn't.
    auto* group = list.window->Add<CanvasGroup>();
    int step = 0;
    for (auto _ : state) {
        // Runs from 1/101 to 100/101 and so never reaches 0 or 1, where a list wholly hidden or
        // wholly opaque could be drawn differently.
        group->SetAlpha(float(++step % 100 + 1) / 101);
        CanvasPainter::DrawScreen(Renderer::Output());
    }
}
BENCHMARK(FadeRows)->Unit(benchmark::kMillisecond);

}
