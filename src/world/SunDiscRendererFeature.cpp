/*
 * Adds a pass after the sky that draws a disc where the sun stands. For each camera AddPasses
 * looks up the sun, decides whether the disc is worth drawing, and copies the settings into the
 * one pass object. Draw later reads them from there, relying on AddPasses to have queued it only
 * with a sun and a material.
 */
#include "world/SunDiscRendererFeature.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/render/Environment.h"
#include "engine/render/Light.h"
#include "engine/render/Renderer.h"
#include "engine/render/Srgb.h"
#include "packages/sky/DaySky.h"

static constexpr const char* ShaderName = "Hidden/Plovan/SunDisc";
static constexpr float Dimmest = 0.01f;

static const PropertyId DirectionId("_SunDiscDirection"), ColorId("_SunDiscColor"), SizeId("_SunDiscSize"),
    SkySunColorId("_SunColor");

// By night the first light of the sky is the moon's, which the sky draws itself.
static const Light* TheSun()
{
    const DaySky* sky = Find::First<DaySky>();
    const Light* sun = sky ? sky->sun.Get() : Light::Sun();
    return sun && sun->IsActiveAndEnabled() ? sun : nullptr;
}

void SunDiscRendererFeature::AddPasses(const Camera& camera, std::vector<RenderPass*>& passes)
{
    pass.sun = TheSun();
    // At the default intensity of 1000, a sun below 0.00001 draws no disc.
    if (camera.purpose != CameraPurpose::Game || !camera.postProcessing || !pass.sun ||
        pass.sun->intensity * intensity < Dimmest)
        return;
    // The material is made once, at first need. While the shader can't be found, no pass is queued
    // and the next call tries again.
    if (Shader* shader = pass.material ? nullptr : Shader::Find(ShaderName))
        pass.material.emplace("Sun disc", *shader);
    pass.intensity = intensity;
    pass.size = size;
    if (pass.material)
        passes.push_back(&pass);
}

SunDiscRendererFeature::SunDiscPass::SunDiscPass()
{
    label = "Sun Disc";
    point = FramePoint::AfterSky;
}

void SunDiscRendererFeature::SunDiscPass::Draw(const Camera&, const RenderTarget&)
{
    const Material* sky = Environment::Current().sky.get();
    const Color color = sky && sky->Has(SkySunColorId) ? sky->GetColor(SkySunColorId) : sun->color;
    // Light travels along Forward, so the sun lies the opposite way.
    ShaderGlobals::SetVector(DirectionId, Vec4(-sun->Object().Forward(), 0));
    ShaderGlobals::SetVector(ColorId, Srgb::ToLinear(color) * (sun->intensity * intensity));
    ShaderGlobals::SetFloat(SizeId, size);
    DrawVertices(*material, 6);
}

static const StartupHook hook(StartupMoment::Earliest, 0, [] {
    // Static, because the renderer keeps using the feature after this hook has returned.
    static SunDiscRendererFeature feature;
    Renderer::AddFeature(feature);
});
