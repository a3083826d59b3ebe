#include "town/TakeScreenshot.h"

#include "engine/core/Build.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/core/SceneObject.h"
#include "engine/core/Startup.h"
#include "engine/input/Input.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"

#include <filesystem>

KIND(TakeScreenshot, Component) {}

static const StartupHook hook(StartupMoment::AfterFirstScene, 0, [] {
    if (Build::IsDevelopment)
        SceneObject::Create("~TakeScreenshot")->Add<TakeScreenshot>();
});

void TakeScreenshot::OnStarted()
{
    Object().KeepAcrossScenes();
}

void TakeScreenshot::OnFrame()
{
    if (!Input::WentDown(Key::F10))
        return;
    std::string name;
    do
        name = "screenshot" + std::to_string(++screenshotCount) + ".png";
    while (std::filesystem::exists(name));
    Log::Info("snapping {}", name);
    const Vec2& size = Canvas::ScreenSize();
    Renderer::TakePicture(int(size.x), int(size.y)).WritePng(name);
}
