#include "engine/render/PostEffects.h"

#include "engine/render/Shader.h"
#include "engine/render/StandardEffects.h"

#include <algorithm>

static const PropertyId source("_Source");
static const PropertyId sourceSize("_SourceSize");
static const PropertyId bloomStep("_BloomStep");
static const std::array<PropertyId, 3> blooms{PropertyId("_Bloom0"), PropertyId("_Bloom1"),
                                              PropertyId("_Bloom2")};
static const PropertyId hueVsSat("_HueVsSat");
static const PropertyId lensDirt("_LensDirt");
static const PropertyId composeLight("_ComposeLight");
static const PropertyId composeOutput("_ComposeOutput");

static constexpr float ToneScale = 0.63f; // 0.67 stops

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
            .width = width, .height = height, .color = RenderTarget::FormatForLight(), .hasDepth = false};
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

// The curve as a row of pixels, made anew when its keys change.
static std::shared_ptr<Texture> HueTexture(const Curve& curve)
{
    static constexpr int Steps = 64;
    static std::shared_ptr<Texture> texture;
    static std::vector<CurveKey> shown;
    if (curve.keys.empty())
        return nullptr;
    if (texture && shown == curve.keys)
        return texture;
    shown = curve.keys;
    Image row{Steps, 1, {}};
    for (int i = 0; i < Steps; ++i) {
        const float value = std::clamp(curve.At((float(i) + 0.5f) / Steps), 0.0f, 1.0f);
        row.pixels.insert(row.pixels.end(), {uint8_t(value * 255 + 0.5f), 0, 0, 255});
    }
    if (!texture)
        texture =
            Texture::Make("hue", std::move(row), {.content = TextureContent::Data, .hasMipMaps = false});
    else
        texture->SetImage(std::move(row));
    return texture;
}

void PostEffects::KeepForMirrors(const RenderTarget& scene, const RenderTarget& output)
{
    DrawScreen("Mirrored", scene.Color(), output);
}

void PostEffects::Apply(const RenderTarget& scene, bool withVolumes, bool smoothsEdges,
                        const RenderTarget& output)
{
    std::array<TargetPool::Loan, 3> blurred;
    Vec4 light{1, 0, 0, 0}, how{0, 0, 0, 0};
    if (withVolumes) {
        const Bloom& bloom = EffectVolume::Blended<Bloom>();
        const bool hasToneCurve = EffectVolume::HasAny<Tonemapping>();
        if (bloom.intensity > 0) {
            blurred = Blur(scene, bloom.threshold);
            for (size_t i = 0; i < blurred.size(); ++i)
                ShaderGlobals::SetTexture(blooms[i], blurred[i]->Color());
            ShaderGlobals::SetTexture(lensDirt, bloom.dirtTexture);
        }
        const std::shared_ptr<Texture> hues = HueTexture(EffectVolume::Blended<ColorCurves>().hueVsSat);
        ShaderGlobals::SetTexture(hueVsSat, hues);
        // Pictures that end at white had their highlights rolled off while they were drawn.
        const bool needsCurve = hasToneCurve && scene.Options().color == ColorFormat::Float;
        light = {std::exp2(EffectVolume::Blended<ColorAdjustments>().postExposure) *
                     (hasToneCurve ? ToneScale : 1),
                 bloom.intensity, needsCurve, EffectVolume::Blended<Vignette>().intensity};
        how = {0, 0, hues != nullptr, bloom.dirtIntensity};
    }
    ShaderGlobals::SetVector(composeLight, light);

    // Textures have their first row at the top, windows at the bottom.
    how.x = output.IsWindow() ? 1 : -1;
    how.y = output.IsWindow();
    if (!smoothsEdges) {
        ShaderGlobals::SetVector(composeOutput, how);
        DrawScreen("Compose", scene.Color(), output);
        return;
    }
    const TargetPool::Loan composed = TargetPool::Borrow(
        {.width = scene.Width(), .height = scene.Height(), .color = ColorFormat::Plain, .hasDepth = false});
    ShaderGlobals::SetVector(composeOutput, {how.x, 1, how.z, how.w});
    DrawScreen("Compose", scene.Color(), *composed);
    ShaderGlobals::SetVector(composeOutput, how);
    ShaderGlobals::SetVector(sourceSize, {scene.Width(), scene.Height(), 1.0f / float(scene.Width()),
                                          1.0f / float(scene.Height())});
    DrawScreen("Fxaa", composed->Color(), output);
}
