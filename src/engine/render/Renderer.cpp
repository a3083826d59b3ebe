#include "engine/render/Renderer.h"

#include "engine/core/Loop.h"
#include "engine/render/CameraPainter.h"
#include "engine/render/Quality.h"

#include <algorithm>

namespace Renderer {

static constexpr double UploadMilliseconds = 2;

// Draws of this frame; their matrices are kept in lists that are used again and again.
struct Instances {
    std::vector<InstancedDraw> draws;
    std::vector<std::vector<Mat4>> matrices;

    void Add(const InstancedDraw& draw)
    {
        if (draws.size() == matrices.size())
            matrices.emplace_back();
        std::vector<Mat4>& copy = matrices[draws.size()];
        copy.assign(draw.matrices.begin(), draw.matrices.end());
        draws.push_back(draw);
        draws.back().matrices = copy;
    }
};

static std::unique_ptr<CameraPainter> painter;
static std::unique_ptr<RenderTarget> output;
static Instances instances;
static std::vector<Camera*> cameras;
static std::vector<RendererFeature*> features;
static PostSettings effects;
static RenderStats stats;
static float shadowDistance = 70;
static int resolutionWidth, resolutionHeight;
static int maxSamples = 4;

void Start()
{
    Gpu::ForgetState();
    painter = std::make_unique<CameraPainter>();
}

bool IsRunning()
{
    return painter != nullptr;
}

void SetOutput(RenderTarget newOutput)
{
    output = std::make_unique<RenderTarget>(std::move(newOutput));
}
const RenderTarget& Output()
{
    return *output;
}

void SetResolution(int width, int height)
{
    resolutionWidth = width;
    resolutionHeight = height;
}

void SetMaxSamples(int samples)
{
    maxSamples = samples;
}

Event<>& ContextBegins()
{
    static Event<> begins;
    return begins;
}

Event<Ref<Camera>>& CameraBegins()
{
    static Event<Ref<Camera>> begins;
    return begins;
}

const std::vector<Camera*>& Cameras()
{
    return cameras;
}

void AddFeature(RendererFeature& feature)
{
    features.push_back(&feature);
}
void RemoveFeature(RendererFeature& feature)
{
    std::erase(features, &feature);
}

PostSettings& Effects()
{
    return effects;
}
void SetShadowDistance(float metres)
{
    shadowDistance = metres;
}
float ShadowDistance()
{
    return shadowDistance;
}
const RenderStats& Stats()
{
    return stats;
}

void DrawInstanced(const InstancedDraw& draw)
{
    instances.Add(draw);
}

// High quality keeps light beyond white; the others draw to 8 bits a channel.
static TargetOptions PictureOptions(const RenderTarget& target)
{
    const int level = Quality::Level();
    const bool isSized = resolutionWidth > 0 && &target == output.get();
    const bool canFloat = !Gl::IsEmbedded() || Gl::HasExtension("GL_EXT_color_buffer_float");
    return {.width = isSized ? resolutionWidth : target.Width(),
            .height = isSized ? resolutionHeight : target.Height(),
            .color = level == 2 && canFloat ? ColorFormat::Float : ColorFormat::Srgb,
            .samples = level == 0 ? 1 : maxSamples};
}

void DrawCamera(Camera& camera)
{
    CameraBegins().Raise(&camera);
    const RenderTarget& target = camera.target ? *camera.target : *output;
    painter->Draw(camera, target, PictureOptions(target),
                  {instances.draws, features, effects, shadowDistance}, stats);
}

static void BeginFrame()
{
    stats = {};
    Gpu::counters = {};
    Gpu::DeleteReleased();
    TargetPool::EndFrame();
}

void DrawFrame()
{
    BeginFrame();
    {
        const PassTimer timer(stats, "uploads");
        Uploads::Run(UploadMilliseconds);
    }
    cameras = Camera::All();
    ContextBegins().Raise();
    for (Camera* camera : cameras)
        DrawCamera(*camera);
    instances.draws.clear();
    stats.gpu = Gpu::counters;
}

Image TakePicture(int width, int height)
{
    Uploads::Finish();
    std::unique_ptr<RenderTarget> picture =
        std::make_unique<RenderTarget>(TargetOptions{.width = width, .height = height, .hasDepth = false});
    std::swap(output, picture);
    DrawFrame();
    Image image = output->Read();
    std::swap(output, picture);
    return image;
}

static const Loop::Hook hook(Loop::Moment::Draw, 0, [] {
    if (IsRunning())
        DrawFrame();
});

}
