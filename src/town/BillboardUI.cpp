#include "town/BillboardUI.h"

#include "engine/core/Members.h"
#include "engine/render/Camera.h"

KIND(BillboardUI, Component)
{
    FIELD(targetCamera);
    ORDER(5); // the camera has moved by then
}

void BillboardUI::OnLateFrame()
{
    if (const Camera* camera = targetCamera ? targetCamera.Get() : Camera::Main())
        Object().SetRotation(Space::LookAlong(camera->Object().Forward(), camera->Object().Up()));
}
