#include "ui/menus/CarSelection.h"

#include "engine/content/Content.h"
#include "engine/core/Handlers.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/text/Texts.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/ScrollView.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Sprites.h"
#include "packages/store/StoreService.h"
#include "packages/vehicle/CarController.h"
#include "services/FreeLookCarCamera.h"
#include "startup/Analytics/Telemetry.h"
#include "startup/QorPlayerPref.h"
#include "state/EconomyService.h"
#include "state/NamesV2.h"
#include "state/cars/CarCustomization.h"
#include "state/cars/CarFootprint.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "state/cars/CarsInfo.h"
#include "state/cars/OwnedCar.h"
#include "state/cars/OwnedCars.h"
#include "store/IapsPopup.h"
#include "trading/CarTrade.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/menus/CarSelectPrefab.h"
#include "ui/menus/MenuScript.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::CarCustomization;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarsInfo;
using Hearthforge::CarTier;

KIND(CarSelection, Component)
{
    FIELD(SpawnPoint);
    FIELD(BuyBtn);
    FIELD(popupCarUnlocked);
    FIELD(BuyBtnPriceTxt);
    FIELD(CarNameTxt);
    FIELD(CarPriceTxt);
    FIELD(TorqueNmTxt);
    FIELD(HorsePowerTxt);
    FIELD(PropulsionTxt);
    FIELD(SliderTorqueNm);
    FIELD(SliderHorsePower);
    FIELD(carSelectPrefab);
    FIELD(carSelectionList);
    FIELD(carSelectionScrollview);
    FIELD(MyGarageBtn);
    FIELD(TiersButtons);
    OPERATION(ShowMyGarageCars);
    OPERATION(ShowTierCars);
    OPERATION(BuyCar);
    OPERATION(ShowCarList);
    OPERATION(SpawnCarMenu);
    OPERATION(RevertToSelectedCar);
    HANDLER(SnapTo, self.StartRoutine(self.SnapTo()));
}

Ref<CarSelection> CarSelection::instance;

static void Notify(const std::string& text)
{
    if (MenuScript::Instance)
        MenuScript::Instance->ShowNotification(text);
}

// --- the strip --------------------------------------------------------------------------------------------

void CarSelection::ShowMyGarageCars()
{
    std::vector<std::string> cars = OwnedCars::Ids();
    std::erase_if(cars, [](const std::string& id) { return !CarsInfo::Row(OwnedCars::ModelOf(id)); });
    if (cars.empty()) {
        Notify("You have 0 Cars in your garage");
        return ShowTierCars(int32_t(CarTier::A));
    }
    ClearCarList();
    for (const std::string& id : cars)
        AddToList(OwnedCars::ModelOf(id), id);
    UpdateTabButtonColors(-1);
    Select(OwnedCars::ModelOf(cars.front()), cars.front());
}

void CarSelection::ShowTierCars(int32_t tier)
{
    std::vector<int32_t> models;
    const size_t count = CarsInfo::instance ? CarsInfo::instance->carinfo.size() : 0;
    for (size_t model = 0; model < count; ++model)
        if (int32_t(CarsInfo::instance->carinfo[model].carTier) == tier)
            models.push_back(int32_t(model));
    if (models.empty())
        return;
    ClearCarList();
    for (const int32_t model : models)
        AddToList(model, "");
    UpdateTabButtonColors(tier);
    Select(models[size_t(Random::Shared().Below(int32_t(models.size())))], "");
}

void CarSelection::ShowCarList()
{
    ClearCarList();
    const size_t count = CarsInfo::instance ? CarsInfo::instance->carinfo.size() : 0;
    for (size_t model = 0; model < count; ++model)
        AddToList(int32_t(model), "");
    MarkSelected();
}

void CarSelection::ClearCarList()
{
    carSelectionList->ForEachChild([](SceneObject& item) { item.Destroy(); });
}

void CarSelection::AddToList(int32_t model, const std::string& prefId)
{
    const Hearthforge::carInfo& row = *CarsInfo::Row(model);
    SceneObject* object = carSelectPrefab->Instantiate(carSelectionList.Get());
    CarSelectPrefab* item = object->Get<CarSelectPrefab>();
    item->selectedCarIndex = model;
    item->carPrefId = prefId;
    object->FindBelow("carImage")->Get<Picture>()->SetSprite(CarsInfo::PictureOf(model));
    if (item->NewCarIcon)
        item->NewCarIcon->SetActive(row.isNew);
    if (item->CarTierImage)
        item->CarTierImage->SetSprite(Sprites::Named(
            fmt::format("CarTierIco/carTierIco{}", ShowroomParkingSpots::TelemetryTier(model))));
}

void CarSelection::MarkSelected() const
{
    const CarCustomization* shown = MenuSpawnedCar ? MenuSpawnedCar->Get<CarCustomization>() : nullptr;
    for (const CarSelectPrefab* item : carSelectionList->GetAllBelow<CarSelectPrefab>(true))
        if (item->Selected)
            item->Selected->SetActive(
                item->selectedCarIndex == MenuCurrentCar &&
                (item->carPrefId.empty() || (shown && shown->CarPrefId == item->carPrefId)));
}

// The list has its places once the frame in which it was made is over.
Routine CarSelection::SnapTo()
{
    co_await Wait::Frame();
    constexpr float FromLeft = 250; // units
    const ScrollView& view = *carSelectionScrollview->Get<ScrollView>();
    for (const CarSelectPrefab* item : carSelectionList->GetAllBelow<CarSelectPrefab>())
        if (item->Selected && item->Selected->IsActive()) {
            Rectangle& list = *view.content;
            const float window = carSelectionScrollview->Get<Rectangle>()->Size().x;
            const float left = FromLeft - item->Object().LocalPosition().x;
            list.SetPosition(
                {std::clamp(left, std::min(window - list.Size().x, 0.0f), 0.0f), list.Position().y});
            co_return;
        }
}

void CarSelection::UpdateTabButtonColors(int32_t active) const
{
    const auto show = [](const Ref<SceneObject>& tab, bool isActive) {
        if (Picture* plate = tab ? tab->Get<Picture>() : nullptr) {
            Color color = plate->GetColor();
            color.a = isActive ? 1 : 0.25f;
            plate->SetColor(color);
        }
    };
    show(MyGarageBtn, active == -1);
    for (size_t tier = 0; tier < TiersButtons.size(); ++tier)
        show(TiersButtons[tier], int32_t(tier) == active);
}

// --- the stand --------------------------------------------------------------------------------------------

void CarSelection::Select(int32_t model, const std::string& prefId)
{
    MenuCurrentCar = model;
    if (!prefId.empty())
        QorPlayerPref::CurrentSelectedCar.Set(model); // he drives it with others, too
    if (MenuSpawnedCar)
        MenuSpawnedCar->Destroy();
    SpawnCarMenuByNbr(model, prefId);
    MarkSelected();
    StartRoutine(SnapTo());
    if (FreeLookCarCamera::instance)
        FreeLookCarCamera::instance->ResetTheCamera();
}

void CarSelection::SpawnCarMenuByNbr(int32_t model, const std::string& prefId)
{
    SceneObject* car = CarLoader::Instantiate(prefId.empty() ? CarLoader::KeyFor(model) : prefId,
                                              SpawnPoint->Position(), SpawnPoint->Rotation());
    MenuSpawnedCar = car;
    if (!car)
        return;
    car->SetPosition(SpawnPoint->Position() + Vec3(0, CarFootprint::RestHeight(*car), 0));
    car->Get<CarCustomization>()->CarPrefId = prefId;
    if (Body* body = car->Get<Body>())
        body->SetKinematic(true);
    if (CarController* controller = car->Get<CarController>()) {
        controller->canControl = false;
        controller->KillEngine();
        controller->areLowBeamsOn = true;
    }
    if (FreeLookCarCamera::instance)
        FreeLookCarCamera::instance->SetCameraTarget(car);
    ShowCarInfo();
}

void CarSelection::SpawnCarMenu()
{
    Select(QorPlayerPref::CurrentSelectedCar.Get(), "");
}

void CarSelection::RevertToSelectedCar()
{
    if (QorPlayerPref::CurrentSelectedCar.Get() != MenuCurrentCar)
        SpawnCarMenu();
}

// The second economy has markets for that, where a car has its own price and condition.
static bool IsForSale(int32_t model)
{
    return !EconomyService::IsV2() && std::ranges::count(OwnedCars::Ids(), model, OwnedCars::ModelOf) == 0;
}

void CarSelection::ShowCarInfo()
{
    const Hearthforge::carInfo& row = *CarsInfo::Row(MenuCurrentCar);
    BuyBtn->SetActive(IsForSale(MenuCurrentCar));
    CarNameTxt->SetText(NamesV2::Car(MenuCurrentCar));
    CarPriceTxt->SetText(Utils::FormatPrice(row.CarPrice, false));
    BuyBtnPriceTxt->SetText(Utils::FormatPrice(row.CarPrice, false));
    TorqueNmTxt->SetText(fmt::format("{} Nm", row.TorqueNm));
    HorsePowerTxt->SetText(fmt::format("{} {}", row.HorsePower, Texts::GetOrTerm("HP")));
    PropulsionTxt->SetText(NamesV2::Drive(row.Propulsion));
    SliderTorqueNm->SetValue(float(row.TorqueNm));
    SliderHorsePower->SetValue(float(row.HorsePower));
}

// --- buying -----------------------------------------------------------------------------------------------

void CarSelection::TellNoMoney(int32_t price)
{
    Telemetry::ShortOf("coins", price, QorPlayerPref::Money.Get(),
                       {"car_purchase", CarLoader::KeyFor(MenuCurrentCar)});
    if (IapsPopup* store =
            StoreService::IsConnected() ? NotEnoughCoinsPopup.GetComponent<IapsPopup>() : nullptr) {
        NotEnoughCoinsPopup.SetActive(true);
        store->ShowIapPopup();
    }
    Notify("Insufficent Money!");
}

void CarSelection::BuyCar()
{
    const Hearthforge::carInfo* row = CarsInfo::Row(MenuCurrentCar);
    if (!row || !MenuSpawnedCar || !IsForSale(MenuCurrentCar))
        return;
    const int32_t price = row->CarPrice;
    if (QorPlayerPref::Money.Get() < price)
        return TellNoMoney(price);

    std::string id;
    const NewCar car{.carId = MenuCurrentCar,
                     .buyPrice = price,
                     .damage = 1,
                     .dirt = 1,
                     .paintAndRust = 1,
                     .fuel = 50,
                     .mileage = 99999};
    if (!CarTrade::Buy(car, {.source = "online", .price = Hearthforge::Coins(price)},
                       [&](const OwnedCar& record) {
                           id = record.Id();
                           QorPlayerPref::CurrentSelectedCar.Set(MenuCurrentCar);
                       }))
        return;

    MenuSpawnedCar->Get<CarCustomization>()->CarPrefId = id;
    MenuSpawnedCar->Get<CarInfoRandomizer>()->isPurchased = true;
    BuyBtn->SetActive(false);
    if (popupCarUnlocked)
        popupCarUnlocked->SetActive(true);
    if (MenuScript::Instance)
        MenuScript::Instance->UpdateStatus();
}
