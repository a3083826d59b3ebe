#include "player/tasks/NextStep.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "market/AuctionSpot.h"
#include "market/AuctionSystem.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/AdvertisingBannerSpots.h"
#include "meta/Deeds.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskManager.h"
#include "player/tasks/TaskNeeds.h"
#include "player/yard/TrashBin.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"
#include "startup/QorPlayerPref.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/InsideDealershipCollider.h"
#include "town/TowingScript.h"
#include "town/WorldMapIcon.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>
#include <functional>

namespace Hearthforge {

static bool IsOneOf(std::string_view deed, std::initializer_list<std::string_view> deeds)
{
    return std::ranges::count(deeds, deed) > 0;
}

// Some are counted apart: by day, or in the second economy.
static std::string_view DeedOf(const TaskItem& task)
{
    const std::string_view deed = task.ObjectiveName;
    if (IsOneOf(deed, {CountersV2::Paints, CountersV2::RustRemoved}))
        return Deeds::Paint;
    if (deed == CountersV2::WrecksRepaired)
        return Deeds::Repair;
    if (deed == Progress::SoldToday.key || deed == Deeds::AllCarsSold)
        return Deeds::CarSold;
    if (deed == Deeds::AllCarsHome)
        return Deeds::CarBroughtHome;
    return deed == CountersV2::Washes ? Deeds::Wash : deed;
}

static bool IsDoneWithBuyer(std::string_view deed)
{
    return IsOneOf(deed, {Deeds::CarSold, Deeds::TalkToBuyer, CountersV2::NegotiationsWon});
}

static bool IsService(const TaskItem& task)
{
    return IsOneOf(DeedOf(task),
                   {Deeds::Refuelling, Deeds::Wash, Deeds::Paint, Deeds::Repair, Deeds::Detailing});
}

bool WantsCar(const TaskItem& task)
{
    return task.ShowMarker && (IsService(task) || std::ranges::count(task.Needs, "Car") > 0);
}

static std::vector<SceneObject*> OwnCars()
{
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    return yard ? yard->GetOwnedCars() : std::vector<SceneObject*>();
}

static std::vector<SceneObject*> OwnCars(bool areAtYard)
{
    std::vector<SceneObject*> cars = OwnCars();
    std::erase_if(cars, [areAtYard](const SceneObject* car) {
        return ShowroomParkingSpots::instance->IsCarInDealershipArea(*car) != areAtYard;
    });
    return cars;
}

static bool IsOnWayHome(const SceneObject& place)
{
    const InsideDealershipCollider* yard = InsideDealershipCollider::instance.Get();
    return yard && !yard->isPlayerInside && yard->Contains(place.Position());
}

static constexpr float InSight = 60; // m

static float Away(const SceneObject* place)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const SceneObject* driven = TowingScript::BroughtCar(); // he himself stands where he got in
    const SceneObject* here = driven || !hero ? driven : &hero->Object();
    return here ? glm::distance(here->Position(), place->Position()) : 0;
}

static bool IsAtWork(ServiceBay& bay)
{
    const TimedJob* job = bay.Job();
    return job && job->HeldCar();
}

// By somebody else: what waits for himself only holds it, too.
static const TimedJob* JobOn(const SceneObject* car)
{
    for (ServiceBay* bay : ServiceBay::All())
        if (const TimedJob* job = bay->Job(); job && job->HeldCar() == car)
            return job;
    return nullptr;
}

// It can only be towed to the pump, from its menu. In the first economy no tank runs dry.
static bool IsEmpty(const SceneObject* car)
{
    return ServicePrices::IsV2(car) && car->Get<CarInfoRandomizer>()->v2State.fuel >= 1; // of it is missing
}

// While all that he means are served, another one may do.
static NextStep ToNearest(std::vector<SceneObject*> cars, const auto& isMeant)
{
    if (std::ranges::any_of(cars, isMeant))
        std::erase_if(cars, std::not_fn(isMeant));
    SceneObject* nearest = *std::ranges::min_element(cars, {}, Away);
    if (JobOn(nearest))
        return {nearest, ServiceBay::Holding(nearest), nullptr, true};
    return {nearest, IsEmpty(nearest) ? "Refuel it first" : "Your car"};
}

// Until it is repaired it can't drive.
static bool IsWreck(const SceneObject* car)
{
    return car->Get<CarInfoRandomizer>()->rustEnable;
}

// Whose mechanic he can't pay yet: neither of them can do anything about it.
static bool IsStuckWreck(const SceneObject* car)
{
    return IsWreck(car) && ServicePrices::Repair(car) > QorPlayerPref::Money.Get();
}

// What he has just bought, or had washed or repaired.
static SceneObject* CarBesideHim(std::vector<SceneObject*> cars)
{
    std::erase_if(cars, [](const SceneObject* car) { return Away(car) > InSight || IsStuckWreck(car); });
    return cars.empty() ? nullptr : *std::ranges::min_element(cars, {}, Away);
}

// --- to bed, and to a car for sale -------------------------------------------------------------------------

static NextStep ToBed(const TaskManager& list)
{
    constexpr float Walk = 100;     // m, for which nobody takes his car
    constexpr float Patience = 180; // s, until it is served
    SceneObject* bed = ItemScript::FirstOf(ItemType::Bed);
    const bool isFar = bed && Away(bed) > Walk;
    SceneObject* car = isFar && !TowingScript::BroughtCar() ? CarBesideHim(OwnCars(false)) : nullptr;
    if (const TimedJob* job = car ? JobOn(car) : nullptr; job && job->JobRemaining < Patience)
        return {car, job->WhyHeld(), list.NightTask.get(), true};
    if (car && !IsWreck(car) && !ServiceBay::Holding(car))
        return {car, "Your car", list.NightTask.get()};
    return {bed, "", list.NightTask.get()};
}

// At night nobody sells, and he is sent to bed: he would have gone there for nothing.
static bool IsTooFarToday(const SceneObject& place, bool byCar = false)
{
    constexpr float Walking = 4, Driving = 7, Talking = 10; // m/s, seconds
    const DayNightManager* clock = DayNightManager::Instance.Get();
    if (!clock || clock->IsHeld() || !HeroPlayerScript::Instance)
        return false;
    const float left = (clock->sunSetHour * 3600 - clock->time) / float(clock->speed);
    return Away(&place) > std::max((left - Talking) * (byCar ? Driving : Walking), InSight);
}

static NextStep Tomorrow()
{
    return {ItemScript::FirstOf(ItemType::Bed), "Tomorrow", nullptr, true}; // it takes nobody yet
}

static std::string NameOfMarket(const SceneObject& car)
{
    const std::vector<WorldMapIcon*> pins = Find::All<WorldMapIcon>();
    const auto pin = std::ranges::min_element(pins, {}, [&car](const WorldMapIcon* each) {
        return glm::distance(each->Object().Position(), car.Position());
    });
    return pin == pins.end() ? "" : (*pin)->Name();
}

// Whoever stands among the cars of another market isn't sent across the town for one.
static NextStep ToSellerBesideHim(std::string_view deed, const SceneObject& market)
{
    constexpr float Market = 150; // m
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    const bool isBound = IsOneOf(deed, {CountersV2::BuysMain, CountersV2::BuysScrapyard});
    if (!hero || isBound || glm::distance(hero->Object().Position(), market.Position()) < Market)
        return {};
    SceneObject* car = CarToBuy::BesideHim(deed);
    return car ? NextStep{car, NameOfMarket(*car)} : NextStep();
}

// He has come all the way, and would go home on foot with nothing.
static NextStep ToCarWhereHeWasSent(const TaskManager& list)
{
    constexpr float Market = 150; // m
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!list.visited || Away(list.visited.Get()) > Market || !yard || yard->IsFull() ||
        CarBesideHim(OwnCars()))
        return {};
    SceneObject* car = CarToBuy::BesideHim(Deeds::CarBought);
    return car ? NextStep{car, NameOfMarket(*car), list.MarketTask.get()} : NextStep();
}

static NextStep ToSeller(std::string_view deed, const NextStep& market)
{
    if (const NextStep beside = ToSellerBesideHim(deed, *market.place); beside.place)
        return beside;
    SceneObject* found = CarToBuy::Near(*market.place, deed);
    const bool isAtMarket = !found || found->Get<CarInfoRandomizer>();
    if (isAtMarket && IsTooFarToday(*market.place)) {
        SceneObject* laptop = CarToBuy::AtLaptop(deed);
        return laptop && Away(laptop) < InSight ? NextStep{laptop, "Office laptop"} : Tomorrow();
    }
    return found ? NextStep{found, isAtMarket ? market.name : "Office laptop"} : market;
}

// --- to where his car is served ----------------------------------------------------------------------------

// The car itself has nothing to offer where it is served, nor whoever is already at work on it.
static SceneObject* WhereHePaysFor(std::string_view deed)
{
    for (ServiceBay* bay : ServiceBay::All())
        if (SceneObject* place = bay->isClosed || IsAtWork(*bay) ? nullptr : bay->PaidAt(deed))
            return place;
    return nullptr;
}

// --- home with his car, and to its buyer -------------------------------------------------------------------

// Whoever has brought a car there would otherwise be sent off in it before anybody has served it.
static ServiceBay::Step OnOffer()
{
    static constexpr struct {
        std::string_view deed;
        int32_t (*price)(const SceneObject*);
        const char* term;
        bool (*pays)(const SceneObject*); // null: he has come for it, or needs it
    } services[] = {
        {Deeds::Repair, ServicePrices::Repair, "Repair it first",
         [](const SceneObject* car) { return IsWreck(car) || ServicePrices::PaysToRepair(car, 0); }},
        {Deeds::Wash, ServicePrices::Wash, "Wash it first", nullptr},
        {Deeds::Refuelling, ServicePrices::Refuel, "Refuel it first", nullptr},
        {Deeds::Paint, ServicePrices::Coat, "Paint it first",
         [](const SceneObject* car) { return ServicePrices::PaysToPaint(car, 0); }},
    };
    const int32_t money = QorPlayerPref::Money.Get();
    for (const ServiceBay* bay : ServiceBay::All()) {
        const SceneObject* car = bay->currentCar.Get();
        if (bay->isClosed || !car || ServiceBay::Holding(car))
            continue;
        for (const auto& [deed, price, term, pays] : services)
            if (SceneObject* place = bay->PaidAt(deed); place && price(car) <= money && (!pays || pays(car)))
                return {place, term};
    }
    return {};
}

static NextStep OfferBesideHim()
{
    const ServiceBay::Step offer = OnOffer();
    return offer.place && Away(offer.place) < InSight ? NextStep{offer.place, offer.term} : NextStep();
}

static NextStep WithCarTo(const NextStep& place, const TaskItem& task)
{
    const std::vector<SceneObject*> cars = OwnCars();
    const auto isMeant = [&task](const SceneObject* car) { return IsMeant(*car, task); };
    const SceneObject* brought = TowingScript::BroughtCar();
    if (cars.empty() || (brought && (isMeant(brought) || std::ranges::none_of(cars, isMeant))))
        return place;
    if (const NextStep offer = brought ? NextStep() : OfferBesideHim(); offer.place)
        return offer;
    return ToNearest(cars, isMeant);
}

// He can drive one of them home, and would forget the others.
static SceneObject* CarAtAuction()
{
    const AuctionSystem* hall =
        AuctionSpot::instance ? AuctionSpot::instance->AuctionSystemObj.Get() : nullptr;
    return hall && !TowingScript::BroughtCar() ? hall->CarToFetch() : nullptr;
}

// Which comes before all that he does without it.
static bool BringsCarHome()
{
    const SceneObject* car = TowingScript::BroughtCar();
    return car && !ShowroomParkingSpots::instance->IsCarInDealershipArea(*car);
}

// Or it will soon be given back.
static bool IsOutWithCar()
{
    constexpr float Soon = 90; // s
    const SceneObject* beside = CarBesideHim(OwnCars(false));
    const TimedJob* job = beside ? JobOn(beside) : nullptr;
    return BringsCarHome() || (beside && (job ? job->JobRemaining < Soon : !ServiceBay::Holding(beside)));
}

static NextStep HomeWithCar(const NextStep& home)
{
    const std::vector<SceneObject*> inTown = OwnCars(false);
    SceneObject* brought = TowingScript::BroughtCar();
    if (brought && IsEmpty(brought))
        return {brought, "Refuel it first"};
    if (inTown.empty() || brought)
        return home;
    if (const ServiceBay::Step offer = OnOffer(); offer.place)
        return {offer.place, offer.term};
    const NextStep car = ToNearest(inTown, std::not_fn(IsWreck));
    return IsTooFarToday(*car.place) ? Tomorrow() : car;
}

// After a restart, or in the morning, he has priced them already.
static bool HasPricedCar()
{
    return std::ranges::any_of(
        OwnCars(), [](const SceneObject* car) { return ShowroomParkingSpots::instance->HasPrice(*car); });
}

// At home. Whoever wants to play with one may keep it.
static SceneObject* NearestUnsold(bool keepsOne = false)
{
    std::vector<SceneObject*> cars = OwnCars(true);
    std::erase_if(cars, [](const SceneObject* car) {
        return ShowroomParkingSpots::instance->HasPrice(*car) || car->Get<CarInfoRandomizer>()->isOnSale ||
               IsWreck(car) || ServiceBay::Holding(car);
    });
    return cars.size() <= size_t(keepsOne) ? nullptr : *std::ranges::min_element(cars, {}, Away);
}

// Of a yard full of cars to the one with a buyer beside it. The others are all to be on sale.
static NextStep ToBuyer(const std::vector<SceneObject*>& cars, bool isToSell)
{
    const auto info = [](const SceneObject* car) { return car->Get<CarInfoRandomizer>().Get(); };
    SceneObject* car = *std::ranges::max_element(cars, {}, [&](const SceneObject* each) {
        return std::pair(info(each)->isOnSale + info(each)->HasBuyer, -Away(each));
    });
    if (const BuyerController* buyer = BuyerController::WaitingAt(*car))
        return {&buyer->Object(), "A buyer"};  // the car may hide him
    if (SceneObject* unsold = NearestUnsold()) // or he waits for buyers who never come
        return {unsold, isToSell ? "Put it on sale" : ""};
    if (!info(car)->HasBuyer && SpawnBuyers::IsTooLateToCome())
        return Tomorrow();
    return {car, "Wait for a buyer", nullptr, true};
}

// -----------------------------------------------------------------------------------------------------------

// For his name. One that he has rented already has nothing more to offer.
static SceneObject* EmptyBoard()
{
    const AdvertisingBannerSpots* town = AdvertisingBannerSpots::instance.Get();
    if (!town)
        return nullptr;
    SceneObject* nearest = nullptr;
    for (const Ref<AdvertisingBannerParent>& board : town->advertisingBannerParents)
        if (board->Level() == 0 && (!nearest || Away(&board->Object()) < Away(nearest)))
            nearest = &board->Object();
    return nearest;
}

static NextStep ForTask(const TaskManager& list, const TaskItem& task);

static NextStep First(const TaskManager& list, const TaskItem& other)
{
    NextStep step = ForTask(list, other);
    step.instead = &other;
    return step;
}

// Each kind of task has its own way.
static NextStep ForTask(const TaskManager& list, const TaskItem& task)
{
    const std::string_view deed = DeedOf(task);
    SceneObject* marker = task.ShowMarker ? Find::Object(task.MarkerName).Get() : nullptr;
    if (deed == Deeds::OfficeOpened && DealershipDoor::Instance)
        marker = DealershipDoor::Instance->DoorMesh.Get(); // each building has another one
    if (SceneObject* board = deed == Deeds::Billboard ? EmptyBoard() : nullptr)
        marker = board;
    if (!marker && !task.ShowMarker)
        return WithCarTo({}, task); // it is done in his car, or from its menu
    if (!marker)
        return {};
    const WorldMapIcon* pin = marker->Get<WorldMapIcon>();
    const NextStep there{marker, pin ? pin->Name() : ""};
    if (SceneObject* place = WhereHePaysFor(deed))
        return {place};
    const std::vector<SceneObject*> atHome = OwnCars(true), inTown = OwnCars(false);
    if (WantsCar(task) && IsTooFarToday(*marker, true))
        return IsOutWithCar() ? First(list, *list.HomeTask) : Tomorrow();
    if (WantsCar(task))
        return WithCarTo(there, task);
    if (deed == Deeds::CarBroughtHome)
        return HomeWithCar(there);
    if (!task.IsUrgent && CarAtAuction())
        return First(list, *list.HomeTask);
    if (BringsCarHome())
        return First(list, *list.HomeTask);
    if (IsOneOf(deed, {Deeds::CarBought, Deeds::AnyCar, Deeds::TalkToSeller, Deeds::Inspection,
                       CountersV2::BuysMain, CountersV2::BuysScrapyard}))
        return ToSeller(deed, there);
    if (deed == TaskItem::Visit && IsTooFarToday(*marker))
        return Tomorrow();

    const bool sells = deed == Deeds::CarListed || IsDoneWithBuyer(deed);
    const bool wouldLeaveIt = IsOnWayHome(*marker) && CarBesideHim(inTown); // and come back for it
    if (wouldLeaveIt || (sells && atHome.empty() && !inTown.empty()))
        return First(list, *list.HomeTask);
    if (!sells || atHome.empty())
        return there;
    if (!ShowroomParkingSpots::instance->DealershipOpen) // as after a restart
        return First(list, *list.DoorTask);
    return ToBuyer(atHome, IsDoneWithBuyer(deed));
}

// Of a car in sight: from further away he may not come in time. Nobody is sent off while one is on his way.
static NextStep ToWaitingBuyer()
{
    std::vector<SceneObject*> cars = OwnCars(true);
    std::erase_if(cars, [](const SceneObject* car) {
        return !BuyerController::IsComingFor(*car) || Away(car) > InSight;
    });
    const BuyerController* nearest = nullptr;
    for (const SceneObject* car : cars)
        if (const BuyerController* buyer = BuyerController::WaitingAt(*car);
            buyer && (!nearest || Away(&buyer->Object()) < Away(&nearest->Object())))
            nearest = buyer;
    if (nearest)
        return {&nearest->Object(), "A buyer"};
    return cars.empty() ? NextStep() : NextStep{cars.front(), "Wait for a buyer", nullptr, true};
}

// It can't drive home, as those that he buys at a scrapyard.
static SceneObject* WreckToTow()
{
    std::vector<SceneObject*> cars = OwnCars(false);
    std::erase_if(cars, [](const SceneObject* car) {
        return !IsWreck(car) || std::ranges::any_of(ServiceBay::All(), [car](const ServiceBay* bay) {
            return bay->currentCar.Get() == car;
        });
    });
    return TowingScript::BroughtCar() ? nullptr : CarBesideHim(cars);
}

static bool HasCarInTown()
{
    return std::ranges::any_of(
        OwnCars(false), [](const SceneObject* car) { return !IsWreck(car) && !ServiceBay::Holding(car); });
}

static SceneObject* CarWithBuyerDue()
{
    const SpawnBuyers* buyers = SpawnBuyers::instance.Get();
    std::vector<SceneObject*> cars = buyers ? OwnCars(true) : std::vector<SceneObject*>();
    std::erase_if(cars, [buyers](const SceneObject* car) { return !buyers->IsBuyerDue(*car); });
    return CarBesideHim(cars);
}

// While he is out, his cars bring nothing unless buyers can have them.
static NextStep ToSaleFirst(const TaskManager& list, float way, bool isLongAway, bool takesCar)
{
    if (BringsCarHome() || SpawnBuyers::IsTooLateToCome())
        return {};
    SceneObject* unsold = isLongAway ? NearestUnsold(takesCar) : nullptr;
    if (unsold && Away(unsold) > std::max(way, InSight))
        unsold = nullptr;
    SceneObject* door = DealershipDoor::Instance->DoorMesh.Get();
    if (!ShowroomParkingSpots::instance->DealershipOpen &&
        (unsold || (HasPricedCar() && Away(door) < std::max(way, InSight))))
        return {door, "", list.DoorTask.get()};
    if (unsold)
        return {unsold, "Your car", list.ListingTask.get()};
    SceneObject* awaited = isLongAway ? CarWithBuyerDue() : nullptr;
    return awaited ? NextStep{awaited, "Wait for a buyer", list.BuyerTask.get(), true} : NextStep();
}

// Each brings more than what he goes out for.
static NextStep OrHisCarsFirst(const TaskManager& list, const TaskItem& task, const NextStep& step)
{
    if (!step.place || !ShowroomParkingSpots::instance || !DealershipDoor::Instance)
        return step;
    const bool takesCar = WantsCar(task) && !step.isAwaited;
    const SceneObject* marker = takesCar ? Find::Object(task.MarkerName).Get() : nullptr;
    const float way = Away(marker ? marker : step.place);
    const bool goesOut = !step.instead && !takesCar && way > InSight;
    const bool isToPlay = takesCar && std::ranges::count(task.Needs, "Car") > 0;
    if (SceneObject* wreck = takesCar ? nullptr : WreckToTow())
        return {wreck, "Your car", list.WreckTask.get()};
    const bool isForHome = DeedOf(task) == Deeds::CarBroughtHome;
    if (!step.instead && !takesCar && IsOutWithCar())
        return isForHome ? step : First(list, *list.HomeTask);
    if (!step.instead)
        if (const NextStep sale = ToSaleFirst(list, way, goesOut || isToPlay, takesCar); sale.place)
            return sale;
    return goesOut && !isForHome && HasCarInTown() ? First(list, *list.HomeTask) : step;
}

// He would come back in the morning for what he has brought his car here for.
static NextStep BeforeBed(const TaskManager& list, const TaskItem* task)
{
    SceneObject* place = task ? WhereHePaysFor(DeedOf(*task)) : nullptr;
    if (place && Away(place) < InSight)
        return {place};
    NextStep offer = OfferBesideHim();
    offer.instead = list.NightTask.get();
    return offer.place ? offer : ToBed(list);
}

static NextStep Look(const TaskManager& list, const TaskItem* task)
{
    if (FPSArms::Instance && FPSArms::Instance->IsCarrying()) {
        const TrashBin* bin = TrashBin::Nearest(FPSArms::Instance->Object().Position());
        return {bin ? &bin->Object() : nullptr, "", list.BagTask.get()};
    }
    const bool isDark = DayNightManager::Instance && DayNightManager::Instance->isDark;
    if (const ServiceBay::Step begun = ServiceBay::Begun(); begun.place)
        return {begun.place, begun.term, task && IsService(*task) ? nullptr : list.BegunTask.get()};
    if (isDark)
        return BeforeBed(list, task);
    if (NextStep buyer = ToWaitingBuyer(); buyer.place && !BringsCarHome()) {
        const bool isMeant = task && IsDoneWithBuyer(DeedOf(*task));
        buyer.instead = isMeant ? nullptr : list.BuyerTask.get();
        return buyer;
    }
    if (const NextStep car = BringsCarHome() ? NextStep() : ToCarWhereHeWasSent(list); car.place)
        return car;
    if (task)
        return OrHisCarsFirst(list, *task, ForTask(list, *task));
    if (!BringsCarHome())
        return {WhereHePaysFor(Deeds::Refuelling)};
    return First(list, *list.HomeTask);
}

// Where he only has to wait, an arrow would have him look for something to do.
NextStep NextStep::Of(const TaskManager& list, const TaskItem* task)
{
    constexpr float Beside = 20; // m
    NextStep step = Look(list, task);
    if (step.isAwaited && step.place && Away(step.place) < Beside)
        step.place = nullptr;
    return step;
}

}
