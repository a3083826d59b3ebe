// Ways into the store when something is missing, a buyer at once, and an empty stomach.
#include "engine/core/Members.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "ui/Utils.h"

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(BuyerSpawnInstantButtons);
    FIELD(BuyerSpawnInstantCosttxt);
    FIELD(HungryPopup);
    FIELD(Panel_GameOver);
    FIELD(HungryPriceTxt);
}

namespace Hearthforge {

void GameCanvas::Show_GameOverPanel()
{
    if (EconomyService::IsV2() || !HungryPopup)
        return;
    if (HungryPriceTxt)
        HungryPriceTxt->SetText(Utils::FormatPrice(GlobalFunctions::HungryPrice(), false));
    HungryPopup->SetActive(true);
}

}
