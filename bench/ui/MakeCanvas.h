// What the benches of the interface share: a canvas on a screen of 1920 by 1080 that nobody sees.
#pragma once

#include "../StartRenderer.h"
#include "engine/core/SceneObject.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/Rectangle.h"

inline SceneObject* MakeCanvas()
{
    StartRenderer(1920, 1080);
    SceneObject* canvas = SceneObject::Create("Canvas");
    canvas->Add<Rectangle>();
    canvas->Add<Canvas>();
    return canvas;
}
