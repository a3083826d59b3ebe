/*
 * Draws outlines in two steps: first the shapes of all shown things go into a mask, then each
 * outline is composed from it over the picture. AddPasses decides for each camera whether the pass
 * runs at all. Both steps walk ObjectOutline::Shown by index to find an outline's channel, so the
 * list must stay the same between them.
 */
#include "world/OutlineRendererFeature.h"

#include "engine/core/Startup.h"
#include "engine/render/Drawable.h"
#include "engine/render/Renderer.h"
#include "engine/render/Srgb.h"
#include "engine/render/TargetPool.h"
#include "hud/GameCanvas.h"
#include "world/ObjectOutline.h"

#include <algorithm>
#include <array>

static constexpr const char* ShaderName = "Hidden/Plovan/ObjectOutline";
static constexpr int MaskPass = 0, ComposePass = 1;
static constexpr float ReferenceHeight = 1080;

static const PropertyId MaskId("_OutlineMask"), MaskSizeId("_OutlineMaskSize"), ChannelId("_OutlineChannel"),
    ColorId("_OutlineColor"), WidthId("_OutlineWidth"), RectId("_OutlineRect");

// Four outlines have a mask each; others share theirs.
static const std::array<Vec4, 4> Channels{Vec4(1, 0, 0, 0), Vec4(0, 1, 0, 0), Vec4(0, 0, 1, 0),
                                          Vec4(0, 0, 0, 1)};

// Behind a panel a line would only lead the eye away.
void OutlineRendererFeature::AddPasses(const Camera& camera, std::vector<RenderPass*>& passes)
{
    const Hearthforge::GameCanvas* hud = Hearthforge::GameCanvas::Instance.Get();
    if (ObjectOutline::Shown.empty() || camera.purpose != CameraPurpose::Game || (hud && hud->isPaused))
        return;
    // The shader is looked up only while there is no material. If it isn't found, no pass is added
    // and the next camera tries again.
    if (Shader* shader = pass.material ? nullptr : Shader::Find(ShaderName))
        pass.material.emplace("Outline", *shader);
    if (pass.material)
        passes.push_back(&pass);
}

OutlineRendererFeature::OutlinePass::OutlinePass()
{
    label = "Object Outline";
}

void OutlineRendererFeature::OutlinePass::Draw(const Camera& camera, const RenderTarget& target)
{
    const TargetPool::Loan mask = TargetPool::Borrow(
        {.width = target.Width(), .height = target.Height(), .color = ColorFormat::Plain, .hasDepth = false});
    // The mask has no depth of its own and uses the target's, which is why it is borrowed in the
    // same size.
    mask->ShareDepth(&target);
    DrawMasks(camera, *mask);
    // DrawMasks has left the mask bound.
    target.Bind();
    const Vec2 size(target.Width(), target.Height());
    ShaderGlobals::SetTexture(MaskId, mask->Color());
    ShaderGlobals::SetVector(MaskSizeId, Vec4(size, 1.0f / size));
    for (size_t i = 0; i < ObjectOutline::Shown.size(); ++i) {
        // Must match the channel in DrawMasks. The outline at index 4 gets 4 % 4 = 0 and shares
        // the first channel with index 0.
        ShaderGlobals::SetVector(ChannelId, Channels[i % Channels.size()]);
        Compose(*ObjectOutline::Shown[i], camera, size);
    }
    // The loan ends with this method, so the global value must not go on pointing to the mask.
    ShaderGlobals::SetTexture(MaskId, nullptr);
}

void OutlineRendererFeature::OutlinePass::DrawMasks(const Camera& camera, const RenderTarget& mask) const
{
    mask.Bind();
    Gpu::SetState({});
    const Vec4 nothing(0);
    Gl::ClearBufferfv(GL_COLOR, 0, &nothing.x);
    for (size_t i = 0; i < ObjectOutline::Shown.size(); ++i) {
        ShaderGlobals::SetVector(ChannelId, Channels[i % Channels.size()]);
        for (const Ref<Drawable>& part : ObjectOutline::Shown[i]->Parts())
            if (ObjectOutline::Drawn(part.Get()))
                DrawShape(*part, camera, *material, MaskPass);
    }
}

void OutlineRendererFeature::OutlinePass::Compose(const ObjectOutline& outline, const Camera& camera,
                                                  const Vec2& size) const
{
    // Width follows the height of the picture: 3 becomes 4 pixels at 1440 and 2 at 720, but never
    // less than 1.
    const float width = std::max(1.0f, size.y / ReferenceHeight * outline.width);
    // The margin is a share of the picture, one pixel wider than the line: at 1080 high, 4 / 1080
    // above and below.
    const std::optional<Vec4> rect = outline.ScreenRect(camera, (width + 1) / size);
    if (!rect)
        return;
    const Vec4 light = Srgb::ToLinear(outline.color);
    // Only the colour is turned to linear; alpha is a plain factor, scaled by the intensity.
    ShaderGlobals::SetVector(ColorId, Vec4(Vec3(light), outline.color.a * outline.intensity));
    ShaderGlobals::SetFloat(WidthId, width);
    ShaderGlobals::SetVector(RectId, *rect);
    DrawVertices(*material, 6, ComposePass);
}

static const StartupHook hook(StartupMoment::Earliest, 0, [] {
    // The renderer gets a reference, and the pass inside is handed out by address, so the feature
    // has to outlive this call.
    static OutlineRendererFeature feature;
    Renderer::AddFeature(feature);
});
