// What the tutorial shows in the world and on the map: the line that says what to do, a green line round the
// thing to use, the way there, and once a step a look at it.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/physics/Collider.h"
#include "engine/render/Camera.h"
#include "engine/text/Texts.h"
#include "engine/ui/Button.h"
#include "engine/ui/Sprites.h"
#include "hud/GameCanvas.h"
#include "market/LaptopManager.h"
#include "meta/TutorialDoorV2.h"
#include "meta/TutorialFingerV2.h"
#include "meta/TutorialMarkV2.h"
#include "meta/TutorialV2.h"
#include "packages/vehicle/CarController.h"
#include "player/CameraScript.h"
#include "player/FirstPersonController.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "services/CarPaintTrigger.h"
#include "services/LiftStationSpot.h"
#include "services/ServiceBay.h"
#include "state/PlayerStats.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/BusStop.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "town/WorldMapRoute.h"
#include "trading/BuyerController.h"
#include "trading/KeyHandover.h"
#include "trading/PanelStatsChat.h"
#include "trading/SellerCarSpawn.h"
#include "trading/ShowroomParkingSpots.h"
#include "ui/notifications/NotificationBand.h"
#include "ui/panels/PopupQueue.h"
#include "world/DealershipOpenSign.h"

#include <fmt/format.h>

#include <algorithm>
#include <utility>

using Hearthforge::BuyerController;
using Hearthforge::CameraScript;
using Hearthforge::CarInfoRandomizer;
using Hearthforge::CarPaintTrigger;
using Hearthforge::GameCanvas;
using Hearthforge::HeroPlayerScript;
using Hearthforge::ItemScript;
using Hearthforge::ItemType;
using Hearthforge::LiftStationSpot;
using Hearthforge::ServiceBay;
using enum TutorialStep;

static constexpr float InSight = 60, AtPlace = 120; // m
static constexpr float TurnSeconds = 1.2f;

// --- things of the town ------------------------------------------------------------------------------------

CarInfoRandomizer* TutorialV2::OwnCar(const CarTest& isMeant)
{
    for (CarInfoRandomizer* car : Find::All<CarInfoRandomizer>())
        if (car->isPurchased && isMeant(*car))
            return car;
    return nullptr;
}

CarInfoRandomizer* TutorialV2::CarToList()
{
    CarInfoRandomizer* taken = OwnCar([](const CarInfoRandomizer& car) {
        return !car.isOnSale && !ShowroomParkingSpots::IsAtYard(car.Object()) &&
               ServiceBay::IsWithPlayer(car);
    });
    return taken ? taken : OwnCar([](const CarInfoRandomizer& car) { return !car.isOnSale; });
}

bool TutorialV2::Listed()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    return showroom &&
           std::ranges::any_of(showroom->UpForSaleCars, [](const auto& car) { return bool(car); });
}

bool TutorialV2::SecondCarToList()
{
    const CarInfoRandomizer* car = CarToList();
    return car && ShowroomParkingSpots::IsAtYard(car->Object()) && !car->isInCar && !Client();
}

// Its buyers come to the yard: a ride there would leave it behind.
bool TutorialV2::TookCarAlong()
{
    const CarInfoRandomizer* car = CarToList();
    return car && !ShowroomParkingSpots::IsAtYard(car->Object()) && Near(&car->Object(), AtPlace);
}

SceneObject* TutorialV2::Client()
{
    const BuyerController* client = Find::First<BuyerController>();
    return client ? &client->Object() : nullptr;
}

SellerCarSpawn* TutorialV2::Starter()
{
    for (SellerCarSpawn* seller : Find::All<SellerCarSpawn>())
        if (seller->v2Location == Economy::MarketLocation::Town && seller->v2Spot == seller->v2StarterIndex)
            return seller;
    return nullptr;
}

SceneObject* TutorialV2::StarterCar()
{
    const SellerCarSpawn* seller = Starter();
    return seller ? seller->car_container.Get() : nullptr;
}

SceneObject* TutorialV2::StopAt(std::string_view name)
{
    SceneObject* stop = nullptr;
    for (const BusStop* each : Find::All<BusStop>())
        if (each->Object().Parent() && each->Object().Parent()->Name() == name)
            stop = &each->Object();
    return stop;
}

SceneObject* TutorialV2::NearestDoor()
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const Vec3 here = hero ? hero->Object().Position() : Vec3(0);
    SceneObject* nearest = nullptr;
    for (const Ref<ItemScript>& door : TutorialDoorV2::Doors())
        if (!nearest ||
            glm::distance(door->Object().Position(), here) < glm::distance(nearest->Position(), here))
            nearest = &door->Object();
    return nearest;
}

SceneObject* TutorialV2::MapIcon(std::string_view name)
{
    for (const WorldMapIcon* pin : Find::All<WorldMapIcon>())
        if (pin->Object().Name() == name)
            return &pin->Object();
    return nullptr;
}

LiftStationSpot* TutorialV2::LiftWithCar()
{
    for (const Ref<LiftStationSpot>& lift : LiftStationSpot::all)
        if (lift && lift->currentCar)
            return lift.Get();
    return nullptr;
}

bool TutorialV2::Near(const SceneObject* target, float metres)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const SceneObject* player = hero && hero->Object().IsActive() ? &hero->Object()
                                : CarController::ActivePlayerCar  ? &CarController::ActivePlayerCar->Object()
                                                                  : nullptr;
    return target && player && glm::distance(target->Position(), player->Position()) < metres;
}

// --- each check --------------------------------------------------------------------------------------------

void TutorialV2::Show(const std::string& text, TutorialStep task)
{
    constexpr std::string_view Icons[] = {"",       "key",    "key",   "key",   "spot",   "search",
                                          "car",    "tag",    "bed",   "store", "person", "search",
                                          "wrench", "wrench", "paint", "tag",   ""};
    static_assert(std::size(Icons) == size_t(TutorialStep::Done) + 1);
    if (text == shownText)
        return;
    shownText = text;
    NotificationBand::SetObjective(text, Icons[size_t(task)]);
}

void TutorialV2::Guide(TutorialStep step)
{
    Show(Text(step), Task(step));
    BusStopSpots(false);
    Glows glows;
    if (step >= SleepAtHome) {
        GuideLater(step, glows);
        Finger(laterPhase.ends_with("taxi") ? &MapTargets() : nullptr);
        BuyGlows(glows);
        return ApplyGlows(glows);
    }
    if (step <= OpenOffice) {
        TutorialDoorV2::ClearYard();
        TutorialDoorV2::ListenForTaps();
    }
    Finger(step == GoToVillage ? &MapTargets() : nullptr);
    Route(Task(step));
    SceneObject* target = Target(Task(step));
    TutorialMarkV2::Mark(target);
    if ((step <= OpenOffice || step == BuyFirstCar) && target && !turned &&
        Hearthforge::FirstPersonController::Instance &&
        Hearthforge::FirstPersonController::Instance->IsEnabled() && Near(target, InSight)) {
        CameraScript::Instance->TurnTowards(target->Position() + Vec3(0, 1, 0), TurnSeconds);
        turned = true;
    }
    CarPin(step == BuyFirstCar ? target : nullptr);
    if (step == BringItHome)
        GuideFirstDrive(target);
    if (step == ListFirstCar) {
        TutorialFingerV2::DragSlider = ListingSlider;
        TutorialFingerV2::Ensure();
        TurnToLaptop();
        if (!FirstCarListed() && Task(step) == ListFirstCar)
            ListingGlows(glows);
    }
    const GameCanvas& hud = *GameCanvas::Instance;
    if (Task(step) == BringItHome && drove && hud.Panel_CarOptions->IsActive() && hud.DriveCarBtn->IsActive())
        glows.push_back(hud.DriveCarBtn->Get<Button>());
    BuyGlows(glows);
    ApplyGlows(glows);
    if (step == ListFirstCar)
        NoteFirstListing();
}

// --- the first day: what to use, the way home, a look round ------------------------------------------------

SceneObject* TutorialV2::Target(TutorialStep step)
{
    if (step <= OpenOffice)
        return TutorialDoorV2::StillToOpen() ? NearestDoor() : nullptr;
    if (step == BuyFirstCar)
        return StarterCar();
    if (step == BringItHome) {
        if (SceneObject* begun = ServiceBay::Begun().place)
            return begun;
        if (const CarInfoRandomizer* car =
                OwnCar([](const CarInfoRandomizer& each) { return !each.isInCar; }))
            return &car->Object();
    }
    if (step != ListFirstCar || FirstCarListed())
        return nullptr;
    return ListingPhase() == Listing::Laptop ? ItemScript::FirstOf(ItemType::Computer)
           : ListingPhase() == Listing::Door ? NearestDoor()
                                             : nullptr;
}

// To the car he has left behind until he sees it glow, and home once he sits in it.
const SceneObject* TutorialV2::FirstCarRouteTarget() const
{
    constexpr float BackAtCar = 15;
    const SceneObject* office = MapIcon("DealershipMinimap");
    const CarInfoRandomizer* car = CarToList();
    if (!car || car->isInCar)
        return office;
    const bool isLedThere = routed && routedTo == &car->Object();
    return Near(&car->Object(), isLedThere ? BackAtCar : InSight) ? nullptr : &car->Object();
}

void TutorialV2::Route(TutorialStep step)
{
    if (step != BringItHome || !WorldMapRoute::instance)
        return routed ? EndRoute() : void();
    const SceneObject* to = FirstCarRouteTarget();
    if (!to)
        return EndRoute();
    const bool isToCar = to->Get<CarInfoRandomizer>();
    const float arrival = isToCar ? 10 : 0;
    if (routed && routedTo == to && !Lost(to, arrival))
        return;
    routedTo = to;
    routed = true;
    WorldMapRoute::instance->SetRoute(to->Position(), isToCar ? "" : Texts::GetOrTerm("DEALERSHIP"), arrival,
                                      true);
}

// The way there has ended though he isn't there, and not because he wanted it.
bool TutorialV2::Lost(const SceneObject* to, float arrival)
{
    constexpr float Beyond = 20;
    const WorldMapRoute& route = *WorldMapRoute::instance;
    return to && !route.HasRoute() && !route.ClearedByPlayer() &&
           !Near(to, (arrival > 0 ? arrival : route.arrivalDistance) + Beyond);
}

void TutorialV2::EndRoute()
{
    if (routed && WorldMapRoute::instance && WorldMapRoute::instance->HasRoute())
        WorldMapRoute::instance->ClearRoute();
    routedTo = {};
    routed = false;
}

void TutorialV2::GuideFirstDrive(const SceneObject* car)
{
    if (drove)
        return;
    if (OwnCar([](const CarInfoRandomizer& each) { return each.isInCar; })) {
        NoteFirstDrive();
        Route(BringItHome);
        if (WorldMapRoute::instance && WorldMapRoute::instance->HasRoute())
            WorldMapRoute::instance->DrawAttention();
    } else if (!turned && car && SettledFor(0.8f) && Near(car, InSight)) {
        CameraScript::Instance->TurnTowards(car->Position() + Vec3(0, 0.5f, 0), TurnSeconds);
        turned = true;
    }
}

// Nothing holds him or asks for his attention, for so long.
bool TutorialV2::SettledFor(float seconds)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const CameraScript* eyes = CameraScript::Instance.Get();
    if (!hero || !hero->Object().IsActive() || !eyes || !eyes->IsActiveAndEnabled() ||
        !PopupQueue::IsIdle() || talking) {
        settledSince = -1;
        return false;
    }
    if (settledSince < 0)
        settledSince = Clock::GameTime();
    return Clock::GameTime() - settledSince >= seconds;
}

void TutorialV2::TurnToLaptop()
{
    if (turned || FirstCarListed() || ListingPhase() == Listing::InCar || !SettledFor(0.6f))
        return;
    const SceneObject* laptop = ItemScript::FirstOf(ItemType::Computer);
    if (!Near(laptop, InSight))
        return;
    CameraScript::Instance->TurnTowards(laptop->Position(), TurnSeconds);
    turned = true;
}

// A pin for the car that he is to buy.
void TutorialV2::CarPin(SceneObject* car)
{
    if (!car || (carPin && carPin->Parent() != car)) {
        if (carPin)
            carPin->Destroy();
        carPin = {};
    }
    const SceneObject* village =
        car && !carPin && WorldMap::instance ? MapIcon("NeighbourHoodMinimap") : nullptr;
    if (!village)
        return;
    const WorldMapIcon& model = *village->Get<WorldMapIcon>();
    carPin = SceneObject::Create("TutorialCarPinV2", car);
    carPin->SetActive(false);
    WorldMapIcon& pin = *carPin->Add<WorldMapIcon>();
    pin.viewPrefab = model.viewPrefab;
    pin.pinLength = model.pinLength;
    pin.icon = Sprites::Named("Notifications/icon_car");
    pin.label = Texts::Get("V2_TutCarPin", "YOUR FIRST CAR");
    pin.onClick.authored = model.onClick.authored; // it stands before the village's, and he wants to go there
    carPin->SetActive(true);
}

// The markers of bus stops would lead him astray.
void TutorialV2::BusStopSpots(bool areShown)
{
    if (std::exchange(areSpotsShown, areShown) == areShown)
        return;
    for (const BusStop* stop : Find::All<BusStop>(true))
        for (const char* part : {"VerticalGlow", "Cube"})
            if (SceneObject* marker = stop->Object().FindChild(part))
                marker->SetActive(areShown);
}

// --- from the first night on -------------------------------------------------------------------------------

void TutorialV2::GuideLater(TutorialStep step, Glows& glows)
{
    const Plan plan = LaterPlan(step);
    laterPhase = plan.phase;
    TutorialMarkV2::Mark(plan.mark);
    if (WorldMapRoute* route = WorldMapRoute::instance.Get()) {
        if (plan.route && (routedPhase != plan.phase || Lost(plan.route, plan.routeArrival))) {
            route->SetRoute(plan.route->Position(), "", plan.routeArrival, true);
            routedPhase = plan.phase;
            routed = true;
        } else if (!plan.route && routed) {
            EndRoute();
            routedPhase.clear();
        }
    }
    if (plan.look && lookedPhase != plan.phase && SettledFor(0.6f) && Near(plan.look, InSight)) {
        CameraScript::Instance->TurnTowards(plan.look->Position() + Vec3(0, 0.5f, 0), TurnSeconds);
        lookedPhase = plan.phase;
    }

    const TutorialStep task = Task(step);
    if (task == BringItToRepair)
        DrivableToRepair();
    if (task == BuySecondCar)
        LaptopBuyGlows(glows);
    if (task == SellSecondCar && SecondCarToList())
        ListingGlows(glows);
    LaterGlows(step, glows);
}

TutorialV2::Plan TutorialV2::LaterPlan(TutorialStep step)
{
    const auto named = [step](std::string_view situation) {
        return fmt::format("{}{}", int32_t(step), situation);
    };
    switch (Task(step)) {
    case SleepAtHome:
        if (SceneObject* bed = ItemScript::FirstOf(ItemType::Bed); Near(bed, AtPlace))
            return {.phase = "8home", .look = bed, .route = bed, .routeArrival = 6, .mark = bed};
        return {.phase = "8taxi"};
    case ReopenOffice:
        if (!Near(MapIcon("DealershipMinimap"), AtPlace))
            return {.phase = "9taxi"};
        return PlanToUse("9office", IsOfficeOpen() ? nullptr : NearestDoor());
    case SellFirstCar:
        if (SceneObject* client = Client()) {
            Plan plan = PlanToUse(step == SellFirstCar ? "10" : named("client"), client);
            if (!client->Get<BuyerController>()->WaitsAtCar())
                plan.mark = nullptr; // nobody need run after him
            return plan;
        }
        if (!IsOfficeOpen()) // a new building is shut
            return PlanToUse(named("door"), NearestDoor());
        return {.phase = step == SellFirstCar ? "10" : named("wait")};
    case BuySecondCar:
        return PlanToBuy(step);
    case BringItToRepair:
        return PlanToRepair();
    case HaveItRepaired: {
        const LiftStationSpot* lift = LiftWithCar() ? LiftWithCar() : LiftStationSpot::instance.Get();
        Plan plan = PlanToUse("13", lift && !CarToList()->isUnderRepair ? lift->CarMechanic.Get() : nullptr);
        if (const SceneObject* garage = MapIcon("CarRepairMinimap"); !Near(garage, InSight))
            plan.route = garage;
        return plan;
    }
    case HaveItPainted:
        return PlanToPaint();
    case Begin:
    case OpenOffice:
    case NameOffice:
    case GoToVillage:
    case BuyFirstCar:
    case BringItHome:
    case ListFirstCar:
    case SellSecondCar:
    case Done:
        break;
    }
    return PlanToList(step);
}

TutorialV2::Plan TutorialV2::PlanToUse(const std::string& phase, SceneObject* thing)
{
    return {.phase = phase, .look = thing, .mark = thing};
}

// It can't be used while it is being served, nor before he has paid.
TutorialV2::Plan TutorialV2::PlanToGetIn(const std::string& phase, SceneObject& car)
{
    if (SceneObject* begun = ServiceBay::Begun().place)
        return PlanToUse(phase + "begun", begun);
    return PlanToUse(phase, ServiceBay::Holding(&car) ? nullptr : &car);
}

TutorialV2::Plan TutorialV2::PlanToBuy(TutorialStep step)
{
    const std::string prefix = fmt::to_string(int32_t(step));
    if (!Near(MapIcon("DealershipMinimap"), AtPlace))
        return {.phase = prefix + "taxi"};
    if (!IsOfficeOpen())
        return PlanToUse(prefix + "door", NearestDoor());
    if (!LaptopManager::Current)
        return PlanToUse(prefix + "laptop", ItemScript::FirstOf(ItemType::Computer));
    return {.phase = prefix + (LaptopManager::Current->OnlineMarketParent->IsActive() ? "list" : "buycars")};
}

TutorialV2::Plan TutorialV2::PlanToRepair()
{
    CarInfoRandomizer* car = CarToList();
    if (!car->isInCar)
        return PlanToGetIn("12car", car->Object());
    const LiftStationSpot* lift = LiftStationSpot::FirstFree();
    if (!lift)
        lift = LiftStationSpot::instance.Get();
    return {
        .phase = "12drive", .route = lift ? &lift->Object() : MapIcon("CarRepairMinimap"), .routeArrival = 6};
}

TutorialV2::Plan TutorialV2::PlanToPaint()
{
    CarInfoRandomizer* car = CarToList();
    const CarPaintTrigger* bay = CarPaintTrigger::instance.Get();
    if (bay && bay->currentCar)
        return PlanToUse("14painter", car->isUnderPaint ? nullptr : bay->CarPainter.Get());
    if (!car->isInCar)
        return PlanToGetIn("14car", car->Object());
    return {
        .phase = "14drive", .route = bay ? &bay->Object() : MapIcon("CarPaintMinimap"), .routeArrival = 6};
}

TutorialV2::Plan TutorialV2::PlanToList(TutorialStep step)
{
    CarInfoRandomizer* car = CarToList();
    const std::string prefix = fmt::to_string(int32_t(step));
    if (car->isInCar) {
        if (ShowroomParkingSpots::IsAtYard(car->Object()))
            return {.phase = prefix + "park"};
        return {.phase = prefix + "drive", .route = MapIcon("DealershipMinimap"), .routeArrival = 10};
    }
    if (ShowroomParkingSpots::IsAtYard(car->Object())) {
        const Listing phase = ListingPhase();
        return PlanToUse(prefix + std::string(NameOf(phase)), phase == Listing::Door ? NearestDoor()
                                                              : phase == Listing::Laptop
                                                                  ? ItemScript::FirstOf(ItemType::Computer)
                                                                  : nullptr);
    }
    Plan plan = PlanToGetIn(prefix + "car", car->Object());
    if (!Near(&car->Object(), InSight)) {
        plan.route = &car->Object();
        plan.routeArrival = 10;
    }
    return plan;
}

bool TutorialV2::IsOfficeOpen()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    return !showroom || showroom->DealershipOpen;
}

// With an empty tank he wouldn't get there.
void TutorialV2::DrivableToRepair()
{
    constexpr double MostMissing = 0.9;
    CarInfoRandomizer* car = CarToList();
    if (!car || !car->hasV2State || car->v2State.fuel <= MostMissing)
        return;
    car->v2State.fuel = MostMissing;
    car->carFuel = 10;
    car->SaveV2State();
}

// --- when nothing has happened for a while -----------------------------------------------------------------

void TutorialV2::Renudge(TutorialStep step)
{
    constexpr double NudgeSeconds = 75;
    const bool isLaptopOpen = bool(LaptopManager::Current);
    if (isLaptopOpen && !laptopWasOpen && step <= BuyFirstCar && PlayerStats::CarsAcquired() == 0)
        NotificationBand::Show(
            Texts::Get("V2_TutNoCarTaxi", "You have no cars yet. Take a taxi to Village Town and buy one."),
            NotificationBand::Kind::Hint);
    const bool isMenuOpen = !isLaptopOpen && GameCanvas::Instance->UpgradeMenuObj.activeInHierarchy();
    if (isMenuOpen && !menuWasOpen &&
        Task(step) == BuySecondCar) // its sign and its key look like the laptop's
        NotificationBand::Show(
            Texts::Fill(Texts::Get("V2_Tut11Office", "{0} is on the laptop in your office."),
                        Texts::Get("V2_LaptopBuyCars", "BUY CARS")),
            NotificationBand::Kind::Hint);
    laptopWasOpen = isLaptopOpen;
    menuWasOpen = isMenuOpen;
    if (Clock::GameTime() - lastNudge < NudgeSeconds || !PopupQueue::IsIdle() || isLaptopOpen)
        return;
    Nudge();
    NotificationBand::NudgeObjective();
}

void TutorialV2::Nudge()
{
    lastNudge = Clock::GameTime();
    WorldMapRoute* route = WorldMapRoute::instance.Get();
    if (!route)
        return;
    if (route->HasRoute())
        return route->DrawAttention();
    routed = false;
    routedPhase.clear();
}
