#include "market/MyCarElement.h"

#include "engine/core/Members.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "market/CarVisit.h"
#include "market/MyCarsContent.h"
#include "player/HeroPlayerScript.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarsInfo.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;

KIND(MyCarElement, Component)
{
    FIELD(BtnSale);
    FIELD(OnSaleTxt);
    FIELD(CarIco);
    FIELD(CarNameTxt);
    FIELD(CarYearTxt);
    FIELD(OnSaleTxtColor);
    FIELD(OnSaleTxtDisabledColor);
    FIELD(SaleBtnColor);
    FIELD(OnSaleBtnColor);
    FIELD(toCar);
    FIELD(toOptions);
    OPERATION(PutOnSale);
    OPERATION(OpenTeleportPopup);
}

void MyCarElement::Setup(SceneObject& car, int32_t carId)
{
    currentCar = &car;
    CarIco->SetSprite(Hearthforge::CarsInfo::PictureOf(carId));
    CarNameTxt->SetText(NamesV2::Car(carId));
    year = fmt::to_string(NamesV2::Year(carId));
    toCar->SetActive(!EconomyService::IsV2());
    toOptions->SetActive(EconomyService::IsV2());
    CheckOnSale();
}

void MyCarElement::OnFrame()
{
    if (currentCar)
        CheckOnSale();
    else
        Object().Destroy();
}

void MyCarElement::CheckOnSale()
{
    const bool isOnSale = ShowroomParkingSpots::instance->HasPrice(*currentCar);
    const bool isUsable = isOnSale || ShowroomParkingSpots::IsAtYard(*currentCar);
    OnSaleTxt->SetText(Texts::GetOrTerm(isOnSale ? "ON SALE" : "SELL"));
    CarYearTxt->SetText(isUsable ? year : year + " · " + Texts::GetOrTerm("Bring it to your yard first."));
    OnSaleTxt->SetColor(isUsable ? OnSaleTxtColor : OnSaleTxtDisabledColor);
    BtnSale->SetInteractable(isUsable);
    BtnSale->colors.normal = isOnSale ? OnSaleBtnColor : SaleBtnColor;
    for (const Ref<SceneObject>& relief : BtnSale->hiddenWhenDisabled)
        relief->SetActive(isUsable && !isOnSale); // nothing more to do here: it no longer invites
}

void MyCarElement::PutOnSale()
{
    if (!currentCar)
        return;
    const bool isOnSale = ShowroomParkingSpots::instance->HasPrice(*currentCar); // opening lists it
    if (!DealershipDoor::OpenToSell())
        return;
    GameCanvas& hud = *GameCanvas::Instance;
    hud.CurrentSelectedCar = currentCar;
    if (isOnSale) {
        hud.AskToTakeOffSale();
    } else {
        hud.CurrentCarPanelStats = currentCar;
        hud.Show_Panel_PutOnSale();
    }
}

// --- getting to it -----------------------------------------------------------------------------------------

static bool IsWithPlayer(const SceneObject& car)
{
    constexpr float Beside = 8;
    return glm::distance(HeroPlayerScript::Instance->Object().Position(), car.Position()) < Beside;
}

void MyCarElement::OpenTeleportPopup()
{
    if (!currentCar)
        return;
    if (EconomyService::IsV2()) {
        GameCanvas::Instance->UpgradeMenuObj.SetActive(false);
        GameCanvas::Instance->Show_Panel_CarOptionsFromListV2(*currentCar);
        return;
    }
    if (IsWithPlayer(*currentCar)) // he would pay for nothing
        return Teleport();
    MyCarsContent::instance->SelectedMyCarElement = this;
    CarVisit::Offer(*MyCarsContent::instance->TeleportPopup, currentCar->Get<CarCustomization>()->CarId);
}

void MyCarElement::BuyTeleport()
{
    CarVisit::Pay([this] { Teleport(); });
}

void MyCarElement::Teleport()
{
    CarVisit::GoToOwn(*currentCar);
    GameCanvas::Instance->UpgradeMenuObj.SetActive(false);
}
