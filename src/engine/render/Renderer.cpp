#include "engine/render/Renderer.h"

#include "engine/core/Allocations.h"
#include "engine/core/Clock.h"
#include "engine/core/Loop.h"
#include "engine/device/Screen.h"
#include "engine/render/CameraPainter.h"
#include "engine/render/EffectVolume.h"
#include "engine/render/Quality.h"
#include "engine/render/ReflectionProbe.h"
#include "engine/render/TargetPool.h"

#include <algorithm>
#include <optional>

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
static std::optional<RenderTarget> output;
static Instances instances;
static std::vector<Camera*> cameras;
static std::vector<RendererFeature*> features;
static RenderStats stats;
static int maxSamples = 4;
static int64_t drawnFrame = -2;

void Start()
{
    Gpu::ForgetState();
    painter = std::make_unique<CameraPainter>();
}

bool IsRunning()
{
    return painter != nullptr;
}

bool DrewLatestFrame()
{
    return drawnFrame >= Clock::FrameCount() - 1;
}

void SetOutput(RenderTarget newOutput)
{
    output = std::move(newOutput);
}
const RenderTarget& Output()
{
    return *output;
}

Vec2 OutputSize()
{
    return output ? Vec2(output->Width(), output->Height())
                  : Vec2(Screen::Current().width, Screen::Current().height);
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

Event<>& CamerasAreDone()
{
    static Event<> done;
    return done;
}

const std::vector<Camera*>& Cameras()
{
    return cameras;
}

void AddFeature(RendererFeature& feature)
{
    if (std::ranges::find(features, &feature) == features.end()) // a second game of the same process
        features.push_back(&feature);
}
void RemoveFeature(RendererFeature& feature)
{
    std::erase(features, &feature);
}

const RenderStats& Stats()
{
    return stats;
}

void DrawInstanced(const InstancedDraw& draw)
{
    instances.Add(draw);
}

// A window's 3D picture is no finer than the resolution, measured along the short side.
static float ResolutionScale(const RenderTarget& target)
{
    const Screen::Resolution& wanted = Screen::Current();
    const float shortSide = float(std::min(target.Width(), target.Height()));
    return target.IsWindow() ? std::min(float(std::min(wanted.width, wanted.height)) / shortSide, 1.0f) : 1;
}

// High quality keeps light beyond white; the others draw to 8 bits a channel.
TargetOptions PictureOptions(int width, int height)
{
    const int level = Quality::Level();
    return {.width = width,
            .height = height,
            .color = level == 2 ? RenderTarget::FormatForLight() : ColorFormat::Srgb,
            .samples = level == 0 ? 1 : maxSamples};
}

void DrawCamera(Camera& camera)
{
    CameraBegins().Raise(&camera);
    const RenderTarget& target = camera.target ? *camera.target : *output;
    const float scale = ResolutionScale(target);
    const TargetOptions picture =
        PictureOptions(int(float(target.Width()) * scale), int(float(target.Height()) * scale));
    painter->Draw(camera, target, picture, {instances.draws, features}, stats);
}

static int covers = 0;

Cover::Cover()
{
    ++covers;
}

Cover::~Cover()
{
    --covers;
}

static void BeginFrame()
{
    static size_t allocations = 0;
    stats.allocations = AllocationCount() - std::exchange(allocations, AllocationCount());
    stats.passes.clear();
    Gpu::counters = {};
    Gpu::DeleteReleased();
    if (covers == 0) // else they are needed again as soon as it is gone
        TargetPool::EndFrame();
}

void DrawFrame()
{
    BeginFrame();
    drawnFrame = Clock::FrameCount();
    {
        const PassTimer timer(stats, "uploads");
        Uploads::Run(UploadMilliseconds);
    }
    EffectVolume::BlendAll();
    cameras = Camera::All();
    ContextBegins().Raise();
    ReflectionProbe::DrawRequested();
    if (covers == 0)
        for (Camera* camera : cameras)
            DrawCamera(*camera);
    instances.draws.clear();
    CamerasAreDone().Raise();
    stats.gpu = Gpu::counters;
}

Image TakePicture(int width, int height)
{
    Uploads::Finish();
    std::optional<RenderTarget> picture =
        RenderTarget(TargetOptions{.width = width, .height = height, .hasDepth = false});
    std::swap(output, picture);
    DrawFrame();
    if (Uploads::Finish()) // of what only this picture shows
        DrawFrame();
    Image image = output->Read();
    std::swap(output, picture);
    for (size_t alpha = 3; alpha < image.pixels.size(); alpha += 4)
        image.pixels[alpha] = 255;
    return image;
}

static const Loop::Hook hook(Loop::Moment::Draw, 0, [] {
    if (IsRunning() && output)
        DrawFrame();
});

}
