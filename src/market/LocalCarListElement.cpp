#include "market/LocalCarListElement.h"

#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "hud/GameCanvas.h"
#include "market/CarVisit.h"
#include "market/LocalCarsList.h"
#include "player/tasks/TaskManager.h"
#include "state/cars/CarsInfo.h"
#include "ui/Utils.h"

KIND(LocalCarListElement, CarListElement)
{
    OPERATION(OpenTeleportPopup);
}

void LocalCarListElement::GenerateCarStats(int32_t carId)
{
    ShowModel(carId);
    if (const Hearthforge::carInfo* model = Hearthforge::CarsInfo::Row(carId))
        NewCarPrice = model->CarPrice;
    CarPriceTxt->SetText("~" + Utils::FormatPrice(NewCarPrice, false));
    CarConditionTxt->SetText(Texts::GetOrTerm(Random::Shared().Below(2) == 0 ? "Old Car" : "New Car"));
    ShowRating(Random::Shared().Below(4));
}

void LocalCarListElement::OpenTeleportPopup()
{
    LocalCarsList::instance->SelectedLocalListElement = this;
    CarVisit::Offer(*LocalCarsList::instance->TeleportPopup, currentCarId);
}

void LocalCarListElement::BuyTeleport()
{
    CarVisit::Pay([this] { Teleport(); });
}

// The laptop closes at once: nobody can press again.
void LocalCarListElement::Teleport()
{
    CarVisit::Go(*TeleportPosition, LookAtTarget.Get());
    Hearthforge::TaskManager::Instance->visited = LookAtTarget;
    Hearthforge::GameCanvas::Instance->LaptopPopup.SetActive(false);
}
