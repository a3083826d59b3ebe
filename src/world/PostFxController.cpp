#include "world/PostFxController.h"

#include "engine/core/Find.h"
#include "engine/render/Camera.h"
#include "startup/QorPlayerPref.h"

void PostFxController::RefreshSettings()
{
    for (Camera* camera : Find::All<Camera>(true))
        camera->antialiasing = QorPlayerPref::Antialiasing.Get();
}
