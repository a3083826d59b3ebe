#include "minigames/drag/garage/Kelt_MainMenuManager.h"

#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/Members.h"
#include "engine/core/Random.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Prefs.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "hud/HudPart.h"
#include "minigames/MiniGameKeys.h"
#include "minigames/drag/garage/Kelt_PlayerVehicles.h"
#include "minigames/drag/garage/Kelt_UI_CartItem.h"
#include "minigames/drag/garage/Kelt_UI_Informer.h"
#include "minigames/drag/garage/Kelt_UI_PurchaseItem.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarFigures.h"
#include "startup/QorPlayerPref.h"
#include "state/AdvancedGameManager.h"
#include "state/NamesV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarLoader.h"
#include "ui/loading/DPLoadScreen.h"

#include <fmt/format.h>

#include <algorithm>

using Hearthforge::AdvancedGameManager;

KIND(Kelt_MainMenuManager, Component)
{
    FIELD(spawnPoint);
    FIELD(panels);
    FIELD(cashText);
    FIELD(vehiclePriceText);
    FIELD(vehicleName);
    FIELD(selectVehicleButton);
    FIELD(purchaseVehicleButton);
    FIELD(startButton);
    FIELD(purchaseCartButton);
    FIELD(vehicleStats_Engine);
    FIELD(vehicleStats_Acceleration);
    FIELD(vehicleStats_Speed);
    FIELD(cartPanel);
    FIELD(cartItemsContent);
    FIELD(cartItemReference);
    OPERATION(NextVehicle);
    OPERATION(PreviousVehicle);
    OPERATION(SelectVehicle);
    OPERATION(PurchaseVehicle);
    OPERATION(StartScene);
    OPERATION(OpenParts);
    OPERATION(CloseParts);
    OPERATION(PurchaseCart);
}

Ref<Kelt_MainMenuManager> Kelt_MainMenuManager::instance;

static const EconReason Reason{"minigame", "drag_garage"};

static void Tell(const std::string& text)
{
    Kelt_UI_Informer::instance->Info(text);
}

void Kelt_MainMenuManager::OnCreated()
{
    instance = this;
    Clock::SetScale(1);
    selectedVehicleIndex = Kelt_API::GetVehicle();
}

void Kelt_MainMenuManager::OnStarted()
{
    if (Kelt_API::PlayerVehicles()[size_t(selectedVehicleIndex)].price < 1)
        Kelt_API::UnlockVehicle(selectedVehicleIndex); // a free car is his at once
    SpawnVehicle();
    UpdateCart();
}

// --- cars --------------------------------------------------------------------------------------------------

void Kelt_MainMenuManager::SpawnVehicle()
{
    if (currentVehicle)
        currentVehicle->Destroy();
    const int32_t carId = Kelt_API::PlayerVehicles()[size_t(selectedVehicleIndex)].CarId;
    currentVehicle = CarLoader::Instantiate(CarLoader::KeyFor(carId), spawnPoint.Get());
    vehicleName->SetText(NamesV2::Car(carId));
    if (!currentVehicle)
        return;
    Hearthforge::CarInfoRandomizer& info = *currentVehicle->Get<Hearthforge::CarInfoRandomizer>();
    info.isInDragRaceMode = true;
    info.HideCarSaleTooltip();
    currentVehicle->Get<CarController>()->canControl = false;
    currentVehicle->Get<Body>()->SetKinematic(true); // the turntable carries nobody
}

void Kelt_MainMenuManager::Browse(int32_t step)
{
    const auto count = int32_t(Kelt_API::PlayerVehicles().size());
    selectedVehicleIndex = (selectedVehicleIndex + step + count) % count;
    SpawnVehicle();
}

void Kelt_MainMenuManager::SelectVehicle() const
{
    Kelt_API::SetVehicle(selectedVehicleIndex);
}

void Kelt_MainMenuManager::PurchaseVehicle()
{
    const int32_t price = Kelt_API::PlayerVehicles()[size_t(selectedVehicleIndex)].price;
    const int32_t missing = price - QorPlayerPref::Money.Get();
    if (Kelt_API::IsOwnedVehicle(selectedVehicleIndex))
        return;
    if (missing > 0)
        return Tell(
            fmt::format("{}{}", missing, Texts::GetOrTerm(" more money needed to purchase this vehicle!")));
    AdvancedGameManager::Spend(price, Reason);
    Kelt_API::UnlockVehicle(selectedVehicleIndex);
    Prefs::Save();
    Tell(Texts::GetOrTerm("New vehicle has been purchased!"));
}

// Against any of the garage's cars, for the fun of it.
void Kelt_MainMenuManager::StartScene() const
{
    const std::vector<PlayerVehicle>& cars = Kelt_API::PlayerVehicles();
    const int32_t rival = cars[size_t(Random::Shared().Below(int32_t(cars.size())))].CarId;
    MiniGameKeys::DragCar.Set(fmt::format("car{}", cars[size_t(Kelt_API::GetVehicle())].CarId));
    MiniGameKeys::DragRival.Set(fmt::format("car{}", rival));
    MiniGameKeys::DragStake.Set(0);
    Prefs::Save();
    DPLoadScreen::Instance().LoadLevel("CityDay", "LoadScreen");
}

void Kelt_MainMenuManager::OnFrame()
{
    const PlayerVehicle& car = Kelt_API::PlayerVehicles()[size_t(selectedVehicleIndex)];
    const bool isOwned = Kelt_API::IsOwnedVehicle(selectedVehicleIndex);
    cashText->SetText(fmt::to_string(QorPlayerPref::Money.Get()));
    selectVehicleButton->Object().SetActive(isOwned);
    selectVehicleButton->SetInteractable(Kelt_API::GetVehicle() != selectedVehicleIndex);
    purchaseVehicleButton->Object().SetActive(!isOwned);
    vehiclePriceText->SetText(isOwned ? "" : fmt::format("$ {}", car.price));
    const CarFigures* figures = currentVehicle ? currentVehicle->Get<CarFigures>() : nullptr;
    if (!figures)
        return;
    const float part = std::min(15 * Clock::UnscaledFrame(), 1.0f);
    const auto fill = [part](const Ref<Picture>& bar, float value) {
        bar->SetFillAmount(bar->FillAmount() + (std::min(value, 1.0f) - bar->FillAmount()) * part);
    };
    fill(vehicleStats_Engine, figures->power / 600);
    fill(vehicleStats_Acceleration, 3 / figures->secondsToHundred);
    fill(vehicleStats_Speed, figures->topSpeed / 380);
}

// --- pages and the cart ------------------------------------------------------------------------------------

void Kelt_MainMenuManager::OpenPanel(SceneObject* panel) const
{
    for (const Ref<SceneObject>& each : panels)
        each->SetActive(each.Get() == panel);
}

void Kelt_MainMenuManager::OpenParts() const
{
    OpenPanel(panels.back().Get());
}

void Kelt_MainMenuManager::CloseParts() const
{
    if (!itemsInCart.empty())
        return Tell(Texts::GetOrTerm("You've left items in your cart, please clear or purchase the items!"));
    OpenPanel(panels.front().Get());
}

void Kelt_MainMenuManager::CheckItemPurchased(const Kelt_CartItem& item)
{
    RemoveItemFromCart(item);
    if (!Prefs::Has(item.saveKey))
        itemsInCart.push_back(item);
    UpdateCart();
}

void Kelt_MainMenuManager::RemoveItemFromCart(const Kelt_CartItem& item)
{
    std::erase_if(itemsInCart, [&item](const Kelt_CartItem& each) { return each.itemType == item.itemType; });
    UpdateCart();
}

int32_t Kelt_MainMenuManager::CartSum() const
{
    int32_t sum = 0;
    for (const Kelt_CartItem& item : itemsInCart)
        sum += item.price;
    return sum;
}

void Kelt_MainMenuManager::UpdateCart() const
{
    cartItemsContent->ForEachChild([](SceneObject& row) { row.Destroy(); });
    for (const Kelt_CartItem& item : itemsInCart)
        cartItemReference->Instantiate(cartItemsContent.Get())->Get<Kelt_UI_CartItem>()->SetItem(item);
    cartPanel->SetActive(!itemsInCart.empty());
    purchaseCartButton->Object().GetBelow<Label>(true)->SetText(
        fmt::format("{}{}", Texts::GetOrTerm("Purchase For\n$ "), CartSum()));
}

void Kelt_MainMenuManager::PurchaseCart()
{
    if (itemsInCart.empty())
        return;
    if (QorPlayerPref::Money.Get() < CartSum())
        return Tell(Texts::GetOrTerm("Not enough money to purchase the cart!"));
    AdvancedGameManager::Spend(CartSum(), Reason);
    for (const Kelt_CartItem& item : itemsInCart)
        Prefs::SetInt(item.saveKey, 1);
    Prefs::Save();
    itemsInCart.clear();
    UpdateCart();
    for (Kelt_UI_PurchaseItem* button : Find::All<Kelt_UI_PurchaseItem>())
        button->CheckPurchase();
}
