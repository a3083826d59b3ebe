/*
 * Sets how far the main camera sees, by the quality level, each time a camera begins.
 */
#include "world/QualityRenderDistance.h"

#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/render/Camera.h"
#include "engine/render/Quality.h"
#include "engine/render/Renderer.h"

#include <algorithm>
#include <iterator>

namespace QualityRenderDistance {

float Override = 0;

void Hook()
{
    static ListenerId listener{};
    // Removing the earlier listener first keeps a repeated Hook from adding a second one.
    Renderer::CameraBegins().Remove(listener);
    listener = Renderer::CameraBegins().Add(&OnBeginCamera);
}

void OnBeginCamera(const Ref<Camera>& camera)
{
    if (!camera->Object().HasTag("MainCamera"))
        return;
    const size_t level = size_t(Quality::Level());
    // An override ignores the camera's own far plane, while the table can only shorten it.
    camera->farInstead = Override > 0                      ? Override
                         : level < std::size(FarByQuality) ? std::min(camera->farClip, FarByQuality[level])
                                                           : 0;
}

static const StartupHook hook(StartupMoment::Earliest, 0, &Hook);

}
