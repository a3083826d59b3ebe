#include "meta/DoorTapV2.h"

#include "engine/core/Members.h"
#include "meta/TutorialDoorV2.h"

KIND(DoorTapV2, PointerReceiver) {}

void DoorTapV2::OnClicked(const Pointer& pointer)
{
    if (TutorialDoorV2::Active())
        TutorialDoorV2::Tapped(pointer.position);
    else
        Destroy();
}
