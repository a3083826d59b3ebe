#include "engine/render/CameraPainter.h"

#include "engine/core/SceneObject.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/PostEffects.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/SortIfNeeded.h"
#include "engine/render/Srgb.h"
#include "engine/render/TargetPool.h"

#include <algorithm>

static const PropertyId depthTexture("_CameraDepthTexture");
static const PropertyId headlight("_HeadlightColor");
static const KeywordSet lamps = Keyword("LAMPS");

CameraPainter::CameraPainter() : blockBuffer(Gpu::MakeBuffer())
{
    Gl::BindBufferBase(GL_UNIFORM_BUFFER, 0, blockBuffer);
    Collector::Square();
}

void CameraPainter::SetBlock(const FrameBlock& block) const
{
    Gl::BindBuffer(GL_UNIFORM_BUFFER, blockBuffer);
    Gl::BufferData(GL_UNIFORM_BUFFER, sizeof block, &block, GL_STREAM_DRAW);
}

// Reflections leave out whole cars and people, though only the top of each has their layer.
static bool IsLeftOut(const Drawable& drawable, const Camera& camera)
{
    if (camera.purpose == CameraPurpose::Reflection)
        for (const SceneObject* object = &drawable.Object(); object; object = object->Parent())
            if ((camera.layers >> object->Layer() & 1) == 0)
                return true;
    return false;
}

void CameraPainter::Collect(const Camera& camera, const View& view, const Frame& frame, bool withShadows)
{
    lists.Clear();
    data.Begin(view.position);
    Collector collector(lists, data, view, uint32_t(camera.layers), withShadows ? &shadowMap : nullptr);
    const std::vector<Drawable*>& all = Drawable::All();
    const std::span<const Vec4> balls = Drawable::Balls();
    for (size_t i = 0; i < all.size(); ++i)
        if (collector.MaySee(balls[i], *all[i]) && !all[i]->isHidden && !IsLeftOut(*all[i], camera))
            all[i]->Collect(collector);
    for (const InstancedDraw& draw : frame.instanced)
        if (!draw.camera || draw.camera == &camera)
            collector.Add(draw);

    for (DrawList* list :
         {&lists.shadows[0], &lists.shadows[1], &lists.opaque, &lists.stains, &lists.transparent})
        list->Prepare(data);
    data.Upload();

    passes.clear();
    if (camera.purpose == CameraPurpose::Game)
        for (RendererFeature* feature : frame.features)
            feature->AddPasses(camera, passes);
    SortIfNeeded(passes,
                 [](const RenderPass* left, const RenderPass* right) { return left->point < right->point; });
}

void CameraPainter::DrawShadows(FrameBlock& block)
{
    const Vec3 eye(block.cameraPosition);
    const Mat4 toClip = block.toClip;
    shadowMap.Begin();
    for (int cascade = 0; cascade < ShadowMap::Cascades; ++cascade) {
        block.toClip = shadowMap.Cascade(cascade).ToClipFrom(eye);
        block.toShadow[size_t(cascade)] = shadowMap.ToTexture(cascade, eye);
        SetBlock(block);
        shadowMap.Select(cascade);
        lists.shadows[size_t(cascade)].Draw(data);
    }
    ShadowMap::End();
    block.toClip = toClip;
}

static int NearestPoint(const RenderPass& pass)
{
    return std::clamp((pass.point + 50) / 100 * 100, FramePoint::BeforeOpaque, FramePoint::AfterEffects);
}

void CameraPainter::RunPasses(int point, const Camera& camera, const RenderTarget& target,
                              RenderStats& stats) const
{
    for (RenderPass* pass : passes)
        if (NearestPoint(*pass) == point) {
            const PassTimer timer(stats, pass->label);
            target.Bind();
            pass->Draw(camera, target);
        }
    target.Bind();
}

// The picture with one sample for each pixel; none when it has only one already.
static TargetPool::Loan Merge(const RenderTarget& drawn, bool withDepth)
{
    TargetOptions options = drawn.Options();
    if (options.samples == 1)
        return {};
    options.samples = 1;
    TargetPool::Loan merged = TargetPool::Borrow(options);
    drawn.CopyTo(*merged, true, withDepth);
    return merged;
}

// Passes read a copy, since they may draw with the depth itself.
static TargetPool::Loan CopyDepth(const RenderTarget& from)
{
    TargetPool::Loan copy =
        TargetPool::Borrow({.width = from.Width(), .height = from.Height(), .color = ColorFormat::None});
    from.CopyTo(*copy, false, true);
    ShaderGlobals::SetTexture(depthTexture, copy->Depth());
    return copy;
}

static void Clear(const RenderTarget& target, const Color& background)
{
    target.Bind();
    Gpu::SetState({});
    const float farthest = 1;
    const Vec4 color = Srgb::ToLinear({background.r, background.g, background.b, 0});
    Gl::ClearBufferfv(GL_DEPTH, 0, &farthest);
    Gl::ClearBufferfv(GL_COLOR, 0, &color.x);
}

void CameraPainter::Draw(const Camera& camera, const RenderTarget& output, const TargetOptions& picture,
                         const Frame& frame, RenderStats& stats)
{
    const View view = camera.GetView();
    FrameBlock block = FrameBlock::For(view);
    block.fogStart.z = picture.color != ColorFormat::Float;
    if (camera.farInstead > 0) {
        block.skyColor.w = view.far;
        block.fogStart.w = 1e9f; // the haze at the view's end is of one colour
    }
    const bool isReflection = camera.purpose == CameraPurpose::Reflection;
    if (isReflection)
        block.sunColor.w = 1; // who mirrors it is exposed in turn
    const Light* sun = Light::Sun();
    const bool hasShadows = camera.showsShadows && sun && sun->throwsShadows;
    {
        const PassTimer timer(stats, "collect");
        if (hasShadows) {
            shadowMap.Aim(view, Vec3(block.sunDirection), Quality::ShadowDistance());
            block.sunDirection.w = sun->shadowStrength;
        }
        Collect(camera, view, frame, hasShadows);
    }
    if (hasShadows) {
        const PassTimer timer(stats, "shadows");
        DrawShadows(block);
    }
    SetBlock(block);
    const bool hasLamps = block.fogStart.y > 0 || ShaderGlobals::Get(headlight).vector.x > 0;
    ShaderGlobals::SetKeyword(lamps, hasLamps);
    ReflectionProbe::ShowTo(camera);

    const TargetPool::Loan drawn = TargetPool::Borrow(picture);
    {
        const PassTimer timer(stats, "opaque");
        Clear(*drawn, camera.backgroundColor);
        RunPasses(FramePoint::BeforeOpaque, camera, *drawn, stats);
        lists.opaque.Draw(data);
        lists.stains.Draw(data);
        RunPasses(FramePoint::AfterOpaque, camera, *drawn, stats);
        if (const Material* sky = Environment::Current().sky.get();
            sky && camera.background == Background::Sky)
            DrawVertices(*sky, 3);
        RunPasses(FramePoint::AfterSky, camera, *drawn, stats);
    }
    {
        const PassTimer timer(stats, "transparent");
        lists.transparent.Draw(data);
    }

    const PassTimer timer(stats, "finish");
    const bool needsDepth = camera.needsDepth || std::ranges::any_of(passes, &RenderPass::needsDepth);
    const TargetPool::Loan merged = Merge(*drawn, needsDepth || !passes.empty());
    const RenderTarget& finished = merged ? *merged : *drawn;
    const TargetPool::Loan depth = needsDepth ? CopyDepth(finished) : TargetPool::Loan();
    RunPasses(FramePoint::AfterTransparents, camera, finished, stats);
    if (isReflection)
        PostEffects::KeepForMirrors(finished, output);
    else
        PostEffects::Apply(finished, camera.postProcessing, camera.antialiasing, output);
    RunPasses(FramePoint::AfterEffects, camera, output, stats);
}
