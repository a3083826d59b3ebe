// A car and its owner set down at a service at once, in place of the drive.
#include "base/NumberText.h"
#include "engine/core/Handlers.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Picture.h"
#include "hud/GameCanvas.h"
#include "hud/HudPart.h"
#include "meta/WorkersV2.h"
#include "player/CameraScript.h"
#include "player/HeroPlayerScript.h"
#include "services/AutomaticCarWashTrigger.h"
#include "services/GasStationSpot.h"
#include "services/LiftStationSpot.h"
#include "startup/Analytics/Telemetry.h"
#include "state/AudioManager.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/ServicePrices.h"
#include "state/SessionStateV2.h"
#include "state/Till.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/CarSafety.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/Utils.h"

#include <algorithm>

MEMBERS(Hearthforge::GameCanvas)
{
    OPERATION(Show_Panel_TeleportToRepair);
    OPERATION(Show_Panel_TeleportToGasStation);
    OPERATION(Show_Panel_TeleportToAutoCarWash);
    OPERATION(HideTeleportToRepair);
    OPERATION(HideTeleportToAutoCarWash);
}

namespace Hearthforge {

namespace {

struct Move {
    const char* item;      // of the payment
    const char* service;   // in reports
    const char* placement; // of its advert
    const char* occupied;
    bool isTowInV2; // paid like one, or done by the player's own driver
    int32_t (*Gems)();
    ServiceBay* (*FreeBay)();
    void (GameCanvas::*Go)();
    void (GameCanvas::*HideOffer)() = nullptr; // of what closes for the night
};

template <class Bay>
ServiceBay* IfFree()
{
    return Bay::instance && Bay::instance->IsFree() ? Bay::instance.Get() : nullptr;
}

const Move ToRepair{
    .item = "repair",
    .service = "teleport_repair",
    .placement = "teleport_repair",
    .occupied = "The Lift Station is currently occupied! Please remove the current car first.",
    .isTowInV2 = true,
    .Gems = GlobalFunctions::repairTeleportPrice,
    .FreeBay = [] { return static_cast<ServiceBay*>(LiftStationSpot::FirstFree()); },
    .Go = &GameCanvas::TeleportToRepair,
    .HideOffer = &GameCanvas::HideTeleportToRepair,
};

const Move ToGasStation{
    .item = "refuel",
    .service = "teleport_refuel",
    .placement = "teleport_refuel",
    .occupied = "The Gas Station is currently occupied! Please remove the current car from the gas station!",
    .isTowInV2 = true,
    .Gems = GlobalFunctions::refuelTeleportPrice,
    .FreeBay = IfFree<GasStationSpot>,
    .Go = &GameCanvas::TeleportToRefuel,
};

const Move ToAutomaticWash{
    .item = "wash_auto",
    .service = "teleport_wash_auto",
    .placement = "teleport_wash",
    .occupied = "The Automatic Car Wash is currently occupied! Please remove the current car first.",
    .isTowInV2 = false,
    .Gems = GlobalFunctions::autoCarWashTeleportPrice,
    .FreeBay = IfFree<AutomaticCarWashTrigger>,
    .Go = &GameCanvas::TeleportToAutoCarWash,
    .HideOffer = &GameCanvas::HideTeleportToAutoCarWash,
};

SceneObject* Selected(const GameCanvas& hud)
{
    return hud.CurrentSelectedCar.Get();
}

bool CanGo(GameCanvas& hud, const Move& move)
{
    if (ServiceBay::TellIfHeld(hud.CurrentSelectedCar.Get()))
        return false;
    if (move.FreeBay())
        return true;
    hud.Show_Warning_Not(move.occupied, false);
    return false;
}

// It was still open when he began to think about the offer.
bool HasShutMeanwhile(GameCanvas& hud, const Move& move)
{
    if (!move.HideOffer || !hud.ServiceClosedForNight())
        return false;
    (hud.*move.HideOffer)();
    return true;
}

void Pay(GameCanvas& hud, const Move& move)
{
    if (!hud.CurrentSelectedCar || HasShutMeanwhile(hud, move))
        return;
    if (EconomyService::IsV2() && move.isTowInV2) {
        if (CanGo(hud, move))
            Till::Redeem([&] { return hud.PayTowV2(true); }, [&] { (hud.*move.Go)(); });
        return AudioManager::Click();
    }
    const SceneObject* car = hud.CurrentSelectedCar.Get();
    const Price price = Gems(move.Gems());
    const EconReason reason{"teleport", move.item, GameCanvas::TelemetryCarKey(car)};
    if (!Till::HasEnough(price, reason))
        return;
    if (CanGo(hud, move))
        Till::Sell(price, reason, [&] {
            GameCanvas::TelemetryService(move.service, "gems", price.amount, "gems", car);
            (hud.*move.Go)();
        });
    AudioManager::Click();
}

void WatchAdvert(GameCanvas& hud, const Move& move)
{
    AudioManager::Click();
    if (!hud.CurrentSelectedCar || HasShutMeanwhile(hud, move) || !CanGo(hud, move))
        return;
    Till::SellForAdvert(hud, move.placement, Selected, [&move](GameCanvas& then) {
        if (!Selected(then) || !CanGo(then, move))
            return;
        GameCanvas::TelemetryService(move.service, "rewarded_ad", move.Gems(), "gems", Selected(then));
        (then.*move.Go)();
    });
}

void Go(GameCanvas& hud, const Move& move)
{
    const ServiceBay* bay = move.FreeBay();
    const ServiceBay::Plan place = bay ? bay->GetPlan() : ServiceBay::Plan();
    SceneObject* car = hud.CurrentSelectedCar.Get();
    if (!place.car || !place.owner || !car)
        return;
    hud.Blink();
    if (HeroPlayerScript::Instance)
        HeroPlayerScript::Instance->Object().SetPosition(place.owner->Position());
    if (CameraScript::Instance)
        CameraScript::Instance->LookAt(place.car->Position());
    CarSafety::SetDown(*car, *place.car);
    if (ShowroomParkingSpots::instance)
        ShowroomParkingSpots::instance->OnCarTeleported(*car);
    hud.Hide_Panel_CarOptions();
    SessionStateV2::HasArrived();
}

bool IsPrice(const Label& label)
{
    std::string text = label.Text();
    std::erase_if(text, [](char letter) { return letter == '.' || letter == ',' || letter == ' '; });
    return TextToInt64(text).has_value();
}

bool BeginsWith(const Picture& picture, std::string_view start)
{
    return picture.GetSprite() && picture.GetSprite()->name.starts_with(start);
}

SpritePtr FindIcon(const Ref<SceneObject>& panel, std::string_view start)
{
    if (panel)
        for (const Picture* picture : panel->GetAllBelow<Picture>(true))
            if (BeginsWith(*picture, start))
                return picture->GetSprite();
    return nullptr;
}

}

// Or he stands there, his gems gone, and can't pay the mechanic, or has nothing from it.
static void TellRepairPrice(SceneObject& popup, SceneObject* car)
{
    const auto coins = [](int32_t amount) {
        return Utils::FormatPrice(amount, false) + "\u00A0<sprite name=coin>";
    };
    std::string text = Texts::GetOrTerm("You and your car are there at once.");
    if (ServicePrices::NeedsRepair(car)) {
        const int32_t gain = car->Get<CarInfoRandomizer>()->GainOf(CarInfoRandomizer::Service::Repair);
        text = Texts::Fill(Texts::Fill(Texts::GetOrTerm("Mending costs {0} and brings about {1}."),
                                       coins(ServicePrices::Repair(car))),
                           coins(gain), 1);
    }
    HudPart::Write(popup.FindPath("Plate/Text")->Get<Label>(), text);
}

void GameCanvas::OpenMovePanel(PanelHandle panel)
{
    panel.SetActive(true);
    HudPart::Show(Panel_CarOptions, false);
}

void GameCanvas::Show_Panel_TeleportToRepair()
{
    if (ServiceClosedForNight())
        return;
    OpenMovePanel(TeleportToRepairPopup);
    TellRepairPrice(*TeleportToRepairPopup.Load(), CurrentSelectedCar.Get());
    if (!EconomyService::IsV2())
        return;
    SceneObject& popup = *TeleportToRepairPopup.Load();
    popup.FindPath("Plate/Title")->Get<Label>()->SetTerm("Tow it to repair");
    ShowMovePriceV2(popup, "TeleportRewardedRepair");
}

void GameCanvas::Show_Panel_TeleportToGasStation()
{
    OpenMovePanel(TeleportToGasStationPopup);
    if (!EconomyService::IsV2())
        return;
    SceneObject& popup = *TeleportToGasStationPopup.Load();
    ShowMovePriceV2(popup, "TeleportRewardedRefuel");
    // Whoever has run dry may have nothing left to pay with.
    const CarInfoRandomizer* car = ServicePrices::Info(CurrentSelectedCar.Get());
    for (Button* advert : Button::AllCalling("TeleportRewardedRefuel", &popup))
        advert->Object().SetActive(car && car->carFuel == 0);
}

void GameCanvas::Show_Panel_TeleportToAutoCarWash()
{
    if (ServiceClosedForNight())
        return;
    OpenMovePanel(TeleportToAutoCarWashPopup);
    if (EconomyService::IsV2())
        WritePrices(*TeleportToAutoCarWashPopup.Load(), GlobalFunctions::autoCarWashTeleportPrice());
}

void GameCanvas::TeleportToRepair()
{
    Go(*this, ToRepair);
    CallLater(&GameCanvas::HideTeleportToRepair, 0.1f);
}

void GameCanvas::TeleportToRefuel()
{
    TeleportToGasStationPopup.SetActive(false);
    Go(*this, ToGasStation);
    const GasStationSpot* station = GasStationSpot::instance.Get();
    if (station && station->GasPump && CameraScript::Instance)
        CameraScript::Instance->LookAt(station->GasPump->Position()); // he doesn't look for it behind his car
}

void GameCanvas::TeleportToAutoCarWash()
{
    Go(*this, ToAutomaticWash);
    CallLater(&GameCanvas::HideTeleportToAutoCarWash, 0.1f);
}

void GameCanvas::HideTeleportToRepair()
{
    TeleportToRepairPopup.SetActive(false);
}

void GameCanvas::HideTeleportToAutoCarWash()
{
    TeleportToAutoCarWashPopup.SetActive(false);
}

// --- prices of the second economy --------------------------------------------------------------------------

void GameCanvas::WritePrices(const SceneObject& panel, int32_t price)
{
    for (Label* label : panel.GetAllBelow<Label>(true))
        if (IsPrice(*label))
            label->SetText(Utils::FormatPrice(price, false));
}

void GameCanvas::HidePrices(const SceneObject& panel)
{
    for (Label* label : panel.GetAllBelow<Label>(true))
        if (IsPrice(*label))
            label->Object().SetActive(false);
}

void GameCanvas::ShowMovePriceV2(SceneObject& popup, const std::string& adMethod)
{
    const SceneObject* car = CurrentSelectedCar.Get();
    WritePrices(popup, WorkersV2::DriverReady() ? 0 : ServicePrices::Tow(car));
    SetCurrencyIcons(popup, ServicePrices::TowInGems(car));
    for (Button* button : Button::AllCalling(adMethod, &popup))
        button->Object().SetActive(false);
}

void GameCanvas::SetCurrencyIcons(SceneObject& panel, bool gems)
{
    if (!gemPriceSprite)
        gemPriceSprite = FindIcon(Panel_CarTowing, "Icon_Gem");
    const SpritePtr coin = FindIcon(CarRepairPopup, "coin");
    for (Picture* picture : panel.GetAllBelow<Picture>(true)) {
        const bool isGem = BeginsWith(*picture, "Icon_Gem");
        if (isGem && !gemPriceSprite)
            gemPriceSprite = picture->GetSprite();
        if (isGem && !gems && coin)
            picture->SetSprite(coin);
        else if (gems && coin && gemPriceSprite && BeginsWith(*picture, "coin"))
            picture->SetSprite(gemPriceSprite);
    }
}

bool GameCanvas::PayTowV2(bool byDriver)
{
    const SceneObject* car = CurrentSelectedCar.Get();
    const int32_t price = ServicePrices::Tow(car);
    const bool inGems = ServicePrices::TowInGems(car);
    const char* currency = inGems ? "gems" : "coins";
    if (byDriver && WorkersV2::DriverReady()) {
        TelemetryService("tow", "worker", price, currency, car);
        WorkersV2::UseDriver();
        Show_Warning_Not(Texts::Get("V2_DriverMoved", "Your Tow Driver moved the car for free."), true);
        return true;
    }
    return Till::Sell({price, inGems}, {"service", "tow", TelemetryCarKey(car)},
                      [&] { TelemetryService("tow", currency, price, currency, car); });
}

}

using namespace Hearthforge;

// The buttons.
MEMBERS(Hearthforge::GameCanvas)
{
    HANDLER(checkToTeleportToRepair, Pay(self, ToRepair));
    HANDLER(checkToTeleportToRefuel, Pay(self, ToGasStation));
    HANDLER(checkToTeleportToAutoCarWash, Pay(self, ToAutomaticWash));
    HANDLER(TeleportRewardedRepair, WatchAdvert(self, ToRepair));
    HANDLER(TeleportRewardedRefuel, WatchAdvert(self, ToGasStation));
    HANDLER(TeleportRewardedAutoCarWash, WatchAdvert(self, ToAutomaticWash));
}
