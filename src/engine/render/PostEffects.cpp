#include "engine/render/PostEffects.h"

#include "engine/render/Shader.h"

#include <algorithm>

static const PropertyId source("_Source");
static const PropertyId sourceSize("_SourceSize");
static const PropertyId bloomStep("_BloomStep");
static const std::array<PropertyId, 3> blooms{PropertyId("_Bloom0"), PropertyId("_Bloom1"),
                                              PropertyId("_Bloom2")};
static const PropertyId hueVsSat("_HueVsSat");
static const PropertyId composeLight("_ComposeLight");
static const PropertyId composeOutput("_ComposeOutput");

// The tone curve is authored for light that was lifted by 0.67 stops, so that levels without it agree.
static constexpr float ToneScale = 0.63f;

static void DrawScreen(const char* shaderName, const std::shared_ptr<Texture>& from, const RenderTarget& to,
                       int pass = 0)
{
    Shader* shader = Shader::Find(shaderName);
    ShaderGlobals::SetTexture(source, from);
    to.Bind();
    if (!shader || !shader->Program(0, pass).Use())
        return;
    Gpu::SetState(shader->State());
    Gpu::DrawVertices(3);
}

// Three blurs of what is too bright. Their pictures have fixed heights, so that a glow covers the same part
// of a picture of any size.
static std::array<TargetPool::Loan, 3> Blur(const RenderTarget& scene, float threshold)
{
    std::array<TargetPool::Loan, 3> blurred;
    std::shared_ptr<Texture> from = scene.Color();
    int height = 180;
    for (size_t i = 0; i < blurred.size(); ++i, height /= 2) {
        const int width = std::max(height * scene.Width() / scene.Height(), 1);
        const TargetOptions options{
            .width = width, .height = height, .color = scene.Options().color, .hasDepth = false};
        const float taps = float(std::max((from->Height() + height) / (2 * height), 1));
        ShaderGlobals::SetVector(bloomStep, {1.0f / float(from->Width()), 1.0f / float(from->Height()), taps,
                                             i == 0 ? threshold : 0});
        blurred[i] = TargetPool::Borrow(options);
        DrawScreen("Bloom", from, *blurred[i]);

        const TargetPool::Loan sideways = TargetPool::Borrow(options);
        ShaderGlobals::SetVector(bloomStep, {1.0f / float(width), 0, 0, 0});
        DrawScreen("Bloom", blurred[i]->Color(), *sideways, 1);
        ShaderGlobals::SetVector(bloomStep, {0, 1.0f / float(height), 0, 0});
        DrawScreen("Bloom", sideways->Color(), *blurred[i], 1);
        from = blurred[i]->Color();
    }
    return blurred;
}

void PostEffects::Apply(const RenderTarget& scene, const PostSettings* settings, bool smoothsEdges,
                        const RenderTarget& output)
{
    static const PostSettings plain;
    const PostSettings& use = settings ? *settings : plain;

    std::array<TargetPool::Loan, 3> blurred;
    if (use.bloomIntensity > 0) {
        blurred = Blur(scene, use.bloomThreshold);
        for (size_t i = 0; i < blurred.size(); ++i)
            ShaderGlobals::SetTexture(blooms[i], blurred[i]->Color());
    }
    ShaderGlobals::SetTexture(hueVsSat, use.hueVsSat);
    ShaderGlobals::SetVector(composeLight, {std::exp2(use.exposure) * (use.hasToneCurve ? ToneScale : 1),
                                            use.bloomIntensity, use.hasToneCurve, use.vignette});

    // Textures have their first row at the top, windows at the bottom.
    const Vec4 how{output.IsWindow() ? 1 : -1, output.IsWindow(), use.hueVsSat != nullptr, 0};
    if (!smoothsEdges) {
        ShaderGlobals::SetVector(composeOutput, how);
        DrawScreen("Compose", scene.Color(), output);
        return;
    }
    const TargetPool::Loan composed = TargetPool::Borrow(
        {.width = scene.Width(), .height = scene.Height(), .color = ColorFormat::Plain, .hasDepth = false});
    ShaderGlobals::SetVector(composeOutput, {how.x, 1, how.z, 0});
    DrawScreen("Compose", scene.Color(), *composed);
    ShaderGlobals::SetVector(composeOutput, how);
    ShaderGlobals::SetVector(sourceSize, {scene.Width(), scene.Height(), 1.0f / float(scene.Width()),
                                          1.0f / float(scene.Height())});
    DrawScreen("Fxaa", composed->Color(), output);
}
