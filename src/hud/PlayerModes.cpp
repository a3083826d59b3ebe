// Panels, and what the player can do beside them.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_Pause);
    FIELD(Panel_Settings);
    FIELD(Panel_Inventory);
    FIELD(MapPanel);
    FIELD(MapPanelCamera);
    FIELD(Panel_CarSeller);
    FIELD(Panel_CarBuyer);
    FIELD(PanelPutOnSale);
    FIELD(PutCarOnSalePopup);
    FIELD(OpenDoorArrows);
}
