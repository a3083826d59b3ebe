#include "minigames/DragRaceMyCarPrefab.h"

#include "engine/core/Members.h"
#include "minigames/DragRacePopup.h"

KIND(DragRaceMyCarPrefab, Component)
{
    OPERATION(OpenVsPopup);
}

void DragRaceMyCarPrefab::OpenVsPopup()
{
    dragRacePopup->OpenVsPopup(carFullIdString);
}
