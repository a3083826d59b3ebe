#include "state/cars/CopyWheelRotation.h"

#include "engine/core/Members.h"

KIND(CopyWheelRotation, Component)
{
    FIELD(wheelToCopy);
    FIELD(useLocalRotation);
    FIELD(rotationOffset);
}

void CopyWheelRotation::OnLateFrame()
{
    if (!wheelToCopy)
        return;
    const Quat offset = Space::FromEuler(rotationOffset);
    if (useLocalRotation)
        Object().SetLocalRotation(wheelToCopy->LocalRotation() * offset);
    else
        Object().SetRotation(wheelToCopy->Rotation() * offset);
}
