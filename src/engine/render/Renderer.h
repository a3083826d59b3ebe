// Draws every camera's picture once a frame.
//
// A picture is made in this order, with the game's own passes in between: shadows, opaque things, soft
// patches on the ground, sky, transparent things; then samples are merged, and the picture is finished.
#pragma once

#include "engine/core/Event.h"
#include "engine/render/Drawable.h"
#include "engine/render/Mesh.h"
#include "engine/render/RenderStats.h"
#include "engine/render/RenderTarget.h"
#include "engine/render/RendererFeature.h"

#include <span>

// Many copies of one part of a mesh, such as trees: the caller sees to culling and detail.
struct InstancedDraw {
    const Mesh* mesh = nullptr;
    size_t part = 0;
    const Material* material = nullptr;
    std::span<const Mat4> matrices; // copied
    int layer = 0;
    ShadowMode shadowMode = ShadowMode::On;
    bool receivesShadows = true;
    const MaterialValues* values = nullptr; // must live until the frame is drawn
    const Camera* camera = nullptr;         // none: all of them
};

namespace Renderer {

void Start(); // once an OpenGL context is current
bool IsRunning();
bool DrewLatestFrame(); // else nobody can say what is in sight

// Where cameras without a target draw to.
void SetOutput(RenderTarget output);
const RenderTarget& Output();
Vec2 OutputSize();                                   // where nothing is drawn, the screen's resolution
void SetMaxSamples(int samples);                     // 4 unless told otherwise; low quality always has one
TargetOptions PictureOptions(int width, int height); // of what cameras draw at the quality of now

void DrawFrame();
void DrawCamera(Camera& camera);

// While one lives, something covers the whole screen: no camera draws what nobody sees.
class Cover {
public:
    Cover();
    ~Cover();
    Cover(const Cover&) = delete;
    Cover& operator=(const Cover&) = delete;
};

void DrawInstanced(const InstancedDraw& draw); // in the frame that is being made

// Raised before any camera of the frame draws, and before each one.
Event<>& ContextBegins();
const std::vector<Camera*>& Cameras(); // of this frame
Event<Ref<Camera>>& CameraBegins();
Event<>& CamerasAreDone(); // what lies over the picture can be drawn to the output

void AddFeature(RendererFeature& feature);
void RemoveFeature(RendererFeature& feature);

const RenderStats& Stats();

// The whole screen as a picture of this size, with everything loaded that is still on its way.
Image TakePicture(int width, int height);

}
