// The player's two buildings, and their name.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(DealershipTxt);
    FIELD(DealershipOpenCloseTxt);
    FIELD(DealershipNames);
    FIELD(Dealership0Position);
    FIELD(Dealership1Position);
    FIELD(Dealership2Position);
    FIELD(Dealership3Position);
    FIELD(House0Position);
    FIELD(House1Position);
    FIELD(House2Position);
    FIELD(House3Position);
    FIELD(StartPlayerosition);
    FIELD(DealershipInstance);
    FIELD(HouseInstance);
}
