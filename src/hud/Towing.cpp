// The tow home of a car that was bought far away, and the scrapyard's truck, which one rents or buys.
#include "economy/EconomyProfileV2.h"
#include "engine/content/Content.h"
#include "engine/core/Clock.h"
#include "engine/core/Handlers.h"
#include "engine/physics/Body.h"
#include "engine/prefs/Stored.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Rectangle.h"
#include "engine/ui/Slider.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "meta/WorkersV2.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/PlayerCar.h"
#include "services/LiftStationSpot.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/Till.h"
#include "state/VouchersV2.h"
#include "state/cars/CarInfoRandomizer.h"
#include "store/FreeRewards.h"
#include "town/JunkyardSpot.h"
#include "town/TowingScript.h"
#include "town/TruckPickupAnim.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"
#include "ui/notifications/NotificationBand.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

MEMBERS(Hearthforge::GameCanvas)
{
    FIELD(Panel_CarTowing);
    FIELD(CarTowingPriceTxt);
    FIELD(FreeTowingTxt);
    FIELD(towingProgress);
    FIELD(towingAttachButton);
    FIELD(towingDetachButton);
    FIELD(Panel_JunkyardCarTowPurchase);
    FIELD(JunkyardRentTowingBtn);
    FIELD(JunkyardRewardedTowingBtn);
    FIELD(JunkyardBuyTowingCarBtn);
    FIELD(JunkyardOwnTowingCarBtn);
    FIELD(JunkyardRentTowingTxt);
    FIELD(JunkyardBuyTowingCarTxt);
    FIELD(progressUI);
    FIELD(progressSlider);
    FIELD(percentText);
    FIELD(TimeText);
    FIELD(ProgressText);
    FIELD(RentTowingTruckEnabled);
    FIELD(progressTimePassed);

    OPERATION(Show_Panel_CarTowing);
    OPERATION(SetTowingCurrencyIcon);
    OPERATION(Show_Panel_JunkyardBuyCarTow);
    OPERATION(Hide_Panel_JunkyardBuyCarTow);
    OPERATION(EnterJunkyardTowingCar);
    OPERATION(DetachCarTowing);
}

namespace Hearthforge {

// --- the tow home ------------------------------------------------------------------------------------------

void GameCanvas::Show_Panel_CarTowing()
{
    HudPart::Show(Panel_CarOptions, false);
    if (!Panel_CarTowing)
        return;
    const SceneObject* car = CurrentSelectedCar.Get();
    HudPart::Write(CarTowingPriceTxt, Utils::FormatPrice(ServicePrices::Tow(car), false));
    HudPart::Write(FreeTowingTxt, fmt::to_string(FreeRewards::Count(FreeKind::Towing)));
    VouchersV2::PopupCar = CurrentSelectedCar;
    SetTowingCurrencyIcon(ServicePrices::TowInGems(car));
    Panel_CarTowing->SetActive(true);
    if (EconomyService::IsV2())
        ShowTowPanelV2();
    AudioManager::Click();
}

void GameCanvas::SetTowingCurrencyIcon(bool gems)
{
    if (Panel_CarTowing)
        SetCurrencyIcons(*Panel_CarTowing, gems);
}

SceneObject* GameCanvas::FindDeepV2(const SceneObject& root, const std::string& name)
{
    for (size_t i = 0; i < root.ChildCount(); ++i)
        if (SceneObject* found = root.Child(i)->FindBelow(name))
            return found;
    return nullptr;
}

void GameCanvas::SetY(const SceneObject& root, const std::string& name, float y, float height)
{
    const SceneObject* found = FindDeepV2(root, name);
    Rectangle* rectangle = found ? found->Get<Rectangle>() : nullptr;
    if (!rectangle)
        return;
    rectangle->SetPosition({rectangle->Position().x, y});
    if (height > 0)
        rectangle->SetSizeDelta({rectangle->SizeDelta().x, height});
}

static void WriteIn(const SceneObject& panel, const std::string& name, std::string_view text)
{
    const SceneObject* found = GameCanvas::FindDeepV2(panel, name);
    if (Label* label = found ? found->GetBelow<Label>(true) : nullptr)
        label->SetText(text);
}

static void HideNamed(const SceneObject& panel, std::initializer_list<std::string_view> names)
{
    for (Rectangle* part : panel.GetAllBelow<Rectangle>(true))
        if (std::ranges::count(names, part->Object().Name()) > 0)
            part->Object().SetActive(false);
}

// The second economy's tow leads to the repair garage and is always paid for.
void GameCanvas::ShowTowPanelV2()
{
    const SceneObject& panel = *Panel_CarTowing;
    const SceneObject* close = FindDeepV2(panel, "Close");
    Button* closeButton = close ? close->Get<Button>() : nullptr;
    if (!towCloseFixedV2 && closeButton && !closeButton->onClick.Calls("Hide_Panel_CarOptions"))
        closeButton->onClick.Add(Ref<Referable>(this), [this] { Hide_Panel_CarOptions(); });
    towCloseFixedV2 = true;

    const SceneObject* car = CurrentSelectedCar.Get();
    const bool inGems = ServicePrices::TowInGems(car);
    const std::string price =
        Utils::FormatPrice(WorkersV2::DriverReady() ? 0 : ServicePrices::Tow(car), false);
    WriteIn(panel, "Description",
            Texts::Get("V2_TowDescription", "TOW YOUR CAR <color=#52F226>TO AUTO REPAIR</color>!"));
    WriteIn(panel, "TowingPrice", price);
    WriteIn(panel, "Price", price);
    HudPart::Write(CarTowingPriceTxt, price);
    SetTowingCurrencyIcon(inGems);

    HideNamed(panel, {"FreeColumn", "VideoColumn", "SectionTitle", "SectionLine", "Info"});
    if (const SceneObject* column = FindDeepV2(panel, "PayColumn")) {
        if (SceneObject* card = column->FindChild("Card"))
            card->SetActive(false);
        WriteIn(*column, "Sub",
                inGems ? Texts::Get("V2_TowPayGems", "PAY WITH GEMS TO TOW NOW!")
                       : Texts::Get("V2_TowPayCoins", "PAY WITH COINS TO TOW NOW!"));
    }
    WriteIn(panel, "Info",
            Texts::Get("V2_TowInfo", "THE CAR GOES TO A FREE LIFT AT AUTO REPAIR, AND YOU WITH IT."));

    SetY(panel, "BGPopup", 0, 600);
    SetY(panel, "Description", 170);
    SetY(panel, "IcoCar", 10);
    SetY(panel, "IconGlow", 10);
    SetY(panel, "ScanRings", 10);
    SetY(panel, "Methods", -100);
}

void GameCanvas::TowButtonV2()
{
    Button* button = TowCarBtn ? TowCarBtn->Get<Button>() : nullptr;
    if (!button)
        return;
    if (!std::exchange(towButtonRewiredV2, true)) {
        button->onClick.authored.clear();
        button->onClick.Add(Ref<Referable>(this), [this] { Show_Panel_CarTowing(); });
    }
    HudPart::Show(TeleportToRepairBtn, false);
    HidePrices(*TowCarBtn);
    WriteIn(*TowCarBtn, "Text", Texts::GetOrTerm("Tow it to repair"));
}

static SceneObject* CarToTow(const GameCanvas& hud)
{
    SceneObject* car = hud.CurrentSelectedCar.Get();
    return ServiceBay::TellIfHeld(car) ? nullptr : car;
}

static void Tow(GameCanvas& hud, const char* payMethod)
{
    GameCanvas::TelemetryService("tow", payMethod, GlobalFunctions::carTowingPrice(), "gems",
                                 hud.CurrentSelectedCar.Get());
    Deeds::Count(Deeds::Tow);
    hud.TowCar();
}

void GameCanvas::TowToLiftV2()
{
    AudioManager::Click();
    if (ServiceClosedForNight())
        return HudPart::Show(Panel_CarTowing, false);
    if (!LiftStationSpot::FirstFree()) {
        static const char* const occupied =
            "The Lift Station is currently occupied! Please remove the current car first.";
        return Show_Warning_Not(occupied, false);
    }
    if (CarToTow(*this))
        Till::Redeem([this] { return PayTowV2(true); },
                     [this] {
                         HudPart::Show(Panel_CarTowing, false);
                         TeleportToRepair();
                         Deeds::Count(Deeds::Tow);
                     });
}

static void PayTow(GameCanvas& hud)
{
    if (EconomyService::IsV2())
        return hud.TowToLiftV2();
    const SceneObject* car = CarToTow(hud);
    if (car && Till::Sell(Gems(GlobalFunctions::carTowingPrice()),
                          {"service", "tow", GameCanvas::TelemetryCarKey(car)}, [&] { Tow(hud, "gems"); }))
        AudioManager::Click();
}

static void UseFreeTow(GameCanvas& hud)
{
    if (CarToTow(hud) &&
        Till::Redeem([] { return FreeRewards::TryUse(FreeKind::Towing); }, [&] { Tow(hud, "free_pass"); }))
        AudioManager::Click();
    else
        hud.RefreshFreeOptions();
}

static void BuyTow(GameCanvas& hud)
{
    if (!EconomyService::IsV2() && FreeRewards::Count(FreeKind::Towing) > 0)
        UseFreeTow(hud);
    else
        PayTow(hud);
}

static void GrantTow(GameCanvas& hud)
{
    GameCanvas::RememberAdvert();
    if (CarToTow(hud))
        Tow(hud, "rewarded_ad");
}

static void WatchTowAdvert(GameCanvas& hud)
{
    if (CarToTow(hud))
        Till::SellForAdvert(
            hud, "svc_tow", [](const GameCanvas& then) { return then.CurrentSelectedCar.Get(); }, GrantTow);
    AudioManager::Click();
}

// The player watches how a truck fetches his car.
void GameCanvas::TowCar()
{
    SceneObject* car = std::exchange(CurrentSelectedCar, {}).Get(); // it is paid for once
    const SellerCarSpawn* seller = CurrentCarSeller ? CurrentCarSeller->Get<SellerCarSpawn>() : nullptr;
    Blink();
    HudPart::Show(Panel_CarOptions, false);
    HudPart::Show(Panel_CarTowing, false);
    HideNotification();

    const SceneObject* pickup = Content::Template("TruckPickupAnim");
    if (!pickup || !seller || !seller->PickupSpawnPosition) {
        if (ShowroomParkingSpots::instance)
            ShowroomParkingSpots::instance->ReturnCarToDealership(*car);
        return;
    }
    if (towingProgress) {
        towingProgress->SetActive(true);
        if (Slider* slider = towingProgress->GetBelow<Slider>(true))
            slider->SetValue(0);
    }
    pickup->Instantiate(seller->PickupSpawnPosition.Get())->Get<TruckPickupAnim>()->Begin(*car);
}

// --- the scrapyard's truck ---------------------------------------------------------------------------------

static SceneObject* Truck()
{
    return JunkyardSpot::instance ? JunkyardSpot::instance->TowingTruck.Get() : nullptr;
}

static void LetPlayerUse(SceneObject* truck, bool may)
{
    if (CarInfoRandomizer* info = ServicePrices::Info(truck))
        info->isPurchased = may;
}

static bool HasRentedTruck(const GameCanvas& hud)
{
    return hud.RentTowingTruckEnabled && hud.progressTimePassed < GlobalFunctions::RentTime;
}

void GameCanvas::Show_Panel_JunkyardBuyCarTow()
{
    HudPart::Show(Panel_JunkyardCarTowPurchase, true);
    HudPart::Write(JunkyardRentTowingTxt, Utils::FormatPrice(RentTowPrice(), false));
    HudPart::Write(JunkyardBuyTowingCarTxt, Utils::FormatPrice(GlobalFunctions::CarTowingCostGold(), false));
    const bool hasTruck = Progress::OwnsTowTruck.Exists() || HasRentedTruck(*this);
    HudPart::Show(JunkyardOwnTowingCarBtn, hasTruck);
    HudPart::Show(JunkyardRentTowingBtn, !hasTruck);
    HudPart::Show(JunkyardRewardedTowingBtn, !hasTruck);
    HudPart::Show(JunkyardBuyTowingCarBtn, !hasTruck);
    if (Panel_JunkyardCarTowPurchase)
        HudPart::Show(Panel_JunkyardCarTowPurchase->FindPath("Plate/Terms"), !hasTruck);
}

void GameCanvas::Hide_Panel_JunkyardBuyCarTow()
{
    SceneObject* truck = Truck();
    if (truck && CurrentSelectedCar == truck) {
        EndRental();
        if (const CarInfoRandomizer* info = ServicePrices::Info(truck); info && info->isInCar)
            ExitCar();
    }
    HudPart::Show(Panel_JunkyardCarTowPurchase, false);
    if (Panel_CarOptions && Panel_CarOptions->IsActiveItself()) {
        Panel_CarOptions->SetActive(false);
        CurrentSelectedCar = {};
    }
    AudioManager::Click();
}

// Kept in the save: a game that ended meanwhile has cost him no rent. While he has the truck, it buys no
// time.
static constexpr Stored<bool> IsRentPaid{"TowTruckRented"};

int32_t GameCanvas::RentTowPrice()
{
    if (IsRentPaid.Get() && !Instance->RentTowingTruckEnabled)
        return 0;
    return EconomyService::IsV2() ? EconomyService::Profile().wreck.towSelfCost
                                  : GlobalFunctions::rentCarTowingGold;
}

static void RentTruck(GameCanvas& hud)
{
    const int32_t price = GameCanvas::RentTowPrice();
    if (Truck())
        Till::Sell(Coins(price), {"service", "tow_rent"}, [&] {
            Telemetry::ServiceUsed("tow_rent", "coins", price, "coins", {}, {});
            Deeds::Count(CountersV2::TowTruckRents);
            hud.RentJunkyardTowingCar();
        });
}

static void RentTruckForAdvert(GameCanvas& hud)
{
    Till::SellForAdvert(hud, "svc_tow_rent", [](GameCanvas& here) {
        Telemetry::ServiceUsed("tow_rent", "rewarded_ad", GlobalFunctions::rentCarTowingGold, "coins", {},
                               {});
        here.RentJunkyardTowingCar();
    });
    AudioManager::Click();
}

// Who sits in it already, perhaps with a car on its hook, drives on.
static void TakeTruck(GameCanvas& hud, bool isRented, float timePassed = 0)
{
    SceneObject* truck = Truck();
    if (!truck)
        return;
    const bool isInIt = truck->Get<CarInfoRandomizer>()->isInCar;
    if (isInIt)
        HudPart::Show(hud.Panel_JunkyardCarTowPurchase, false);
    else
        hud.Hide_Panel_JunkyardBuyCarTow();
    LetPlayerUse(truck, true); // after the panel, which ends a rental
    hud.CurrentSelectedCar = truck;
    hud.RentTowingTruckEnabled = isRented;
    hud.progressTimePassed = timePassed;
    if (!TowingScript::LoadOf(*truck))
        hud.Show_Warning_Not("Back the truck up to the car that you want to tow!", true);
    if (!isInIt)
        return hud.EnterCar();
    truck->Get<CarController>()->GoOn();
    if (isRented)
        hud.ShowProgress();
}

void GameCanvas::RentJunkyardTowingCar()
{
    TakeTruck(*this, true);
    IsRentPaid.Set(true);
}

void GameCanvas::CountDownRental()
{
    static constexpr float Length = GlobalFunctions::RentTime;
    if (!RentTowingTruckEnabled || progressTimePassed >= Length)
        return;
    progressTimePassed += Clock::GameFrame();
    const float left = std::max(Length - progressTimePassed, 0.0f);
    DrawProgress("Tow Truck Time Left..", left, Length);
    if (left > 0)
        return;
    if (CurrentSelectedCar && CurrentSelectedCar == Truck())
        return hideTowingRentProgressUi();
    IsRentPaid.Delete();
    LetPlayerUse(Truck(), false);
}

void GameCanvas::UpdateCountdownUI(float remainingSeconds)
{
    const int seconds = int(std::ceil(remainingSeconds));
    HudPart::Write(TimeText, Texts::Fill(Texts::GetOrTerm("Remaining Time: {0}"),
                                         fmt::format("{:02}:{:02}", seconds / 60, seconds % 60)));
}

void GameCanvas::EndRental()
{
    IsRentPaid.Delete();
    RentTowingTruckEnabled = false;
    progressTimePassed = 0;
    HideProgress();
    SceneObject* truck = Truck();
    if (!truck)
        return;
    if (CarController* controller = truck->Get<CarController>())
        controller->Halt();
    LetPlayerUse(truck, false);
}

void GameCanvas::hideTowingRentProgressUi()
{
    EndRental();
    Show_Panel_JunkyardBuyCarTow();
}

static void BuyTruck(GameCanvas& hud)
{
    const int32_t price = GlobalFunctions::CarTowingCostGold();
    if (Progress::OwnsTowTruck.Exists() || !Truck() ||
        !Till::Sell(Coins(price), {"unlock", "tow_truck"}, [] { Progress::OwnsTowTruck.Set(1); }))
        return;
    Telemetry::FeatureUnlocked("tow_truck", "coins", price);
    HudPart::Show(JunkyardSpot::instance->JunkYardOwner, false);
    hud.Show_Warning_Not("Towing Truck purchased succesfully!", true);
    hud.EnterJunkyardTowingCar();
}

void GameCanvas::EnterJunkyardTowingCar()
{
    const bool isRented = HasRentedTruck(*this) && !Progress::OwnsTowTruck.Exists();
    TakeTruck(*this, isRented, isRented ? progressTimePassed : 0); // he only gets in again
}

static void AttachCar()
{
    if (TowingScript::instance)
        TowingScript::instance->StartTowing();
}

void GameCanvas::DetachCarTowing()
{
    if (TowingScript::instance)
        TowingScript::instance->DetachCar();
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(PurchaseTowCar, BuyTow(self));
    HANDLER(PayTowCar, PayTow(self));
    HANDLER(UseFreeTowing, UseFreeTow(self));
    HANDLER(UnlockCarTowingRewarded, WatchTowAdvert(self));
    HANDLER(userEarnedRewardCallbackCarTowing, GrantTow(self));
    HANDLER(checkRentJunkyardTowingCar, RentTruck(self));
    HANDLER(UnlockJunkyardRentalTowingRewarded, RentTruckForAdvert(self));
    HANDLER(buyJunkyardTowingCar, BuyTruck(self));
    HANDLER(AttachCarTowing, AttachCar());
}
