// What the benches of the interface share: a canvas on a screen of 1920 by 1080 that nobody sees.
#pragma once

#include "engine/core/SceneObject.h"
#include "engine/device/OffscreenContext.h"
#include "engine/render/Renderer.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

inline SceneObject* MakeCanvas()
{
    static const OffscreenContext context;
    static const bool isStarted =
        (Renderer::Start(), Renderer::SetOutput(RenderTarget({.width = 1920, .height = 1080})), true);
    (void)isStarted;
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    return canvas;
}
