/*
 * Draws the canvases in the world as a pass of each camera, after the sky, and those on the screen
 * once all cameras are done. Each of the two places has its own sheet, which is updated before it
 * is drawn. Only the screen's sheet feeds the counters.
 */
#include "engine/ui/CanvasPainter.h"

#include "engine/render/Renderer.h"
#include "engine/render/Shader.h"
#include "engine/ui/CanvasSheet.h"

namespace {

CanvasPainter::Counters counters;

const PropertyId screenSize("_ScreenSize");

const ListenerId drawLast =
    Renderer::CamerasAreDone().Add([] { CanvasPainter::DrawScreen(Renderer::Output()); });

// Signs, boards and notes that stand among other things, before whatever one looks through.
class WorldCanvases final : public RendererFeature, public RenderPass {
public:
    WorldCanvases()
    {
        label = "signs";
        point = FramePoint::AfterSky;
        Renderer::AddFeature(*this);
    }

    void AddPasses(const Camera&, std::vector<RenderPass*>& passes) override
    {
        sheet.Update();
        if (sheet.QuadCount() > 0)
            passes.push_back(this);
    }

    void Draw(const Camera& camera, const RenderTarget&) override
    {
        // Looked up at the first drawing, as this object itself is already built during static
        // initialisation.
        static Shader& shader = *Shader::Find("Sign");
        Gpu::SetState(shader.State());
        sheet.Draw(shader.Program(ShaderGlobals::Keywords()), uint32_t(camera.layers));
    }

private:
    CanvasSheet sheet{CanvasPlace::World};
};
WorldCanvases worldCanvases;

}

void CanvasPainter::DrawScreen(const RenderTarget& output)
{
    static CanvasSheet sheet(CanvasPlace::Screen);
    // Has to come before Update, which compares the screen size with the one each mesh was
    // gathered for.
    Canvas::SetScreenSize(Vec2(output.Width(), output.Height()));
    // Adds 1 at most, however many canvases were gathered.
    counters.rebuilds += sheet.Update();
    counters.drawCalls = sheet.DrawCount();
    counters.quads = sheet.QuadCount();

    static Shader& shader = *Shader::Find("Interface");
    const Vec2& size = Canvas::ScreenSize();
    ShaderGlobals::SetVector(screenSize, {2 / size.x, 2 / size.y, output.IsWindow() ? 1 : -1, 0});
    output.Bind();
    Gpu::SetEncoding(false); // colours are mixed as they are written
    Gpu::SetState(shader.State());
    sheet.Draw(shader.Program(0));
}

const CanvasPainter::Counters& CanvasPainter::Latest()
{
    return counters;
}
