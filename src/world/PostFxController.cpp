#include "world/PostFxController.h"

#include "engine/core/Find.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Camera.h"

void PostFxController::RefreshSettings()
{
    for (Camera* camera : Find::All<Camera>(true))
        camera->antialiasing = Prefs::GetInt("Antialising") == 1;
}
