#include "minigames/drag/garage/Kelt_UI_OrbitCameraSetAngle.h"

#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "minigames/drag/garage/Kelt_Camera_Orbit.h"

KIND(Kelt_UI_OrbitCameraSetAngle, Component)
{
    FIELD(desiredAngles);
    FIELD(orbiting);
    FIELD(desiredFOV);
    FIELD(transitionDuration);
    OPERATION(OnClick);
}

void Kelt_UI_OrbitCameraSetAngle::OnClick() const
{
    Kelt_Camera_Orbit* camera = Find::First<Kelt_Camera_Orbit>();
    if (!camera)
        return;
    camera->ApplyCameraAngleAndFOV(desiredAngles, desiredFOV, transitionDuration);
    camera->SetOrbiting(orbiting);
}
