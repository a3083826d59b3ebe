#include "player/tasks/TaskWay.h"

#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "meta/AdvertisingBannerParent.h"
#include "meta/AdvertisingBannerSpots.h"
#include "meta/Deeds.h"
#include "player/HeroPlayerScript.h"
#include "player/items/ItemScript.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/HisCars.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskNeeds.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"
#include "startup/QorPlayerPref.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "town/TowingScript.h"
#include "town/WorldMapIcon.h"
#include "trading/BuyerController.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>
#include <functional>

namespace Hearthforge {

using HisCars::Away, HisCars::Cars, HisCars::InSight;

// --- kinds of tasks ----------------------------------------------------------------------------------------

static bool IsOneOf(std::string_view deed, std::initializer_list<std::string_view> deeds)
{
    return std::ranges::count(deeds, deed) > 0;
}

// Some deeds are counted apart, by day or in the second economy, but done in the same place.
std::string_view TaskWay::DeedOf(const TaskItem& task)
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

bool TaskWay::IsService(const TaskItem& task)
{
    return IsOneOf(DeedOf(task),
                   {Deeds::Refuelling, Deeds::Wash, Deeds::Paint, Deeds::Repair, Deeds::Detailing});
}

bool TaskWay::IsDoneWithBuyer(const TaskItem& task)
{
    return IsOneOf(DeedOf(task), {Deeds::CarSold, Deeds::TalkToBuyer, CountersV2::NegotiationsWon});
}

bool TaskWay::IsToSell(const TaskItem& task)
{
    return DeedOf(task) == Deeds::CarListed || IsDoneWithBuyer(task);
}

bool TaskWay::WantsCar(const TaskItem& task)
{
    return task.ShowMarker && (IsService(task) || std::ranges::count(task.Needs, "Car") > 0);
}

// --- not today ---------------------------------------------------------------------------------------------

// Whoever is still on his way at night is sent to bed, and has gone there for nothing.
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
    return {ItemScript::FirstOf(ItemType::Bed), "Tomorrow", nullptr, true}; // the bed takes nobody yet
}

// --- to a car for sale -------------------------------------------------------------------------------------

static std::string NameOfMarket(const SceneObject& car)
{
    const std::vector<WorldMapIcon*> pins = Find::All<WorldMapIcon>();
    const auto pin = std::ranges::min_element(pins, {}, [&car](const WorldMapIcon* each) {
        return glm::distance(each->Object().Position(), car.Position());
    });
    return pin == pins.end() ? "" : (*pin)->Name();
}

NextStep TaskWay::SellerBeside(std::string_view deed)
{
    SceneObject* car = CarToBuy::BesideHim(deed);
    return car ? NextStep{car, NameOfMarket(*car)} : NextStep();
}

// Whoever stands among the cars of another market isn't sent across the town for one.
static bool MayBuyElsewhere(std::string_view deed, const SceneObject& market)
{
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    return hero && !IsOneOf(deed, {CountersV2::BuysMain, CountersV2::BuysScrapyard}) &&
           glm::distance(hero->Object().Position(), market.Position()) >= CarToBuy::MarketSize;
}

static NextStep ToSeller(std::string_view deed, const NextStep& market)
{
    if (MayBuyElsewhere(deed, *market.place))
        if (const NextStep beside = TaskWay::SellerBeside(deed); beside.place)
            return beside;
    SceneObject* found = CarToBuy::Near(*market.place, deed);
    const bool isAtMarket = !found || found->Get<CarInfoRandomizer>();
    if (isAtMarket && IsTooFarToday(*market.place)) {
        SceneObject* laptop = CarToBuy::AtLaptop(deed);
        return laptop && Away(laptop) < InSight ? NextStep{laptop, "Office laptop"} : Tomorrow();
    }
    return found ? NextStep{found, isAtMarket ? market.name : "Office laptop"} : market;
}

// --- with his car ------------------------------------------------------------------------------------------

// A bay where somebody is already at work has nothing to offer.
SceneObject* TaskWay::WhereHePaysFor(std::string_view deed)
{
    for (ServiceBay* bay : ServiceBay::All()) {
        const TimedJob* job = bay->Job();
        const bool isFree = !bay->isClosed && !(job && job->HeldCar());
        if (SceneObject* place = isFree ? bay->PaidAt(deed) : nullptr)
            return place;
    }
    return nullptr;
}

// Whoever has brought a car to a bay would otherwise be sent off in it before anybody has served it.
static NextStep ServiceOnOffer()
{
    static constexpr struct {
        std::string_view deed;
        int32_t (*price)(const SceneObject*);
        const char* term;
        bool (*pays)(const SceneObject*); // null: always
    } services[] = {
        {Deeds::Repair, ServicePrices::Repair, "Repair it first",
         [](const SceneObject* car) { return HisCars::IsWreck(car) || ServicePrices::PaysToRepair(car, 0); }},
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

NextStep TaskWay::ServiceBeside()
{
    const NextStep offer = ServiceOnOffer();
    return offer.place && Away(offer.place) < InSight ? offer : NextStep();
}

// While all cars that are meant are being served, another one may do.
static NextStep ToNearest(Cars cars, const auto& isMeant)
{
    if (std::ranges::any_of(cars, isMeant))
        std::erase_if(cars, std::not_fn(isMeant));
    SceneObject* nearest = HisCars::Nearest(cars);
    if (HisCars::JobOn(nearest))
        return {nearest, ServiceBay::Holding(nearest), nullptr, true};
    return {nearest, HisCars::IsEmpty(nearest) ? "Refuel it first" : "Your car"};
}

static NextStep WithCarTo(const NextStep& place, const TaskItem& task)
{
    const Cars cars = HisCars::All();
    const auto isMeant = [&task](const SceneObject* car) { return IsMeant(*car, task); };
    const SceneObject* brought = TowingScript::BroughtCar();
    if (cars.empty() || (brought && (isMeant(brought) || std::ranges::none_of(cars, isMeant))))
        return place;
    if (const NextStep offer = brought ? NextStep() : TaskWay::ServiceBeside(); offer.place)
        return offer;
    return ToNearest(cars, isMeant);
}

static NextStep HomeWithCar(const NextStep& home)
{
    const Cars inTown = HisCars::InTown();
    SceneObject* brought = TowingScript::BroughtCar();
    if (brought && HisCars::IsEmpty(brought))
        return {brought, "Refuel it first"};
    if (inTown.empty() || brought)
        return home;
    if (const NextStep offer = ServiceOnOffer(); offer.place)
        return offer;
    const NextStep car = ToNearest(inTown, std::not_fn(HisCars::IsWreck));
    return IsTooFarToday(*car.place) ? Tomorrow() : car;
}

// --- to a buyer --------------------------------------------------------------------------------------------

// A car with a buyer beside it comes first in a full yard. The others are all to be on sale: nobody comes for
// one that isn't.
static NextStep ToBuyer(const Cars& cars, const TaskItem& task)
{
    const auto info = [](const SceneObject* car) { return car->Get<CarInfoRandomizer>().Get(); };
    SceneObject* car = *std::ranges::max_element(cars, {}, [&](const SceneObject* each) {
        return std::pair(info(each)->isOnSale + info(each)->HasBuyer, -Away(each));
    });
    if (const BuyerController* buyer = BuyerController::WaitingAt(*car))
        return {&buyer->Object(), "A buyer"}; // not the car, which may hide him
    if (SceneObject* unsold = HisCars::Nearest(HisCars::Unsold()))
        return {unsold, TaskWay::IsDoneWithBuyer(task) ? "Put it on sale" : ""};
    if (!info(car)->HasBuyer && SpawnBuyers::IsTooLateToCome())
        return Tomorrow();
    return {car, "Wait for a buyer", nullptr, true};
}

// -----------------------------------------------------------------------------------------------------------

// A board that he has rented already has nothing more to offer.
static SceneObject* EmptyBoard()
{
    const AdvertisingBannerSpots* town = AdvertisingBannerSpots::instance.Get();
    if (!town)
        return nullptr;
    std::vector<SceneObject*> boards;
    for (const Ref<AdvertisingBannerParent>& board : town->advertisingBannerParents)
        if (board->Level() == 0)
            boards.push_back(&board->Object());
    return HisCars::Nearest(boards);
}

SceneObject* TaskWay::Marker(const TaskItem& task)
{
    if (task.ObjectiveName == Deeds::OfficeOpened && DealershipDoor::Instance)
        return DealershipDoor::Instance->DoorMesh.Get(); // each building has its own
    if (SceneObject* board = task.ObjectiveName == Deeds::Billboard ? EmptyBoard() : nullptr)
        return board;
    return task.ShowMarker ? Find::Object(task.MarkerName).Get() : nullptr;
}

NextStep TaskWay::To(const TaskItem& task)
{
    SceneObject* marker = Marker(task);
    if (!marker) // a task that has none is done in his car, or from its menu
        return task.ShowMarker ? NextStep() : WithCarTo({}, task);
    const std::string_view deed = DeedOf(task);
    const WorldMapIcon* pin = marker->Get<WorldMapIcon>();
    const NextStep there{marker, pin ? pin->Name() : ""};
    if (SceneObject* place = WhereHePaysFor(deed))
        return {place};
    if (WantsCar(task))
        return IsTooFarToday(*marker, true) ? Tomorrow() : WithCarTo(there, task);
    if (deed == Deeds::CarBroughtHome)
        return HomeWithCar(there);
    if (IsOneOf(deed, {Deeds::CarBought, Deeds::AnyCar, Deeds::TalkToSeller, Deeds::Inspection,
                       CountersV2::BuysMain, CountersV2::BuysScrapyard}))
        return ToSeller(deed, there);
    if (deed == TaskItem::Visit && IsTooFarToday(*marker))
        return Tomorrow();
    const Cars atHome = HisCars::AtHome();
    return IsToSell(task) && !atHome.empty() ? ToBuyer(atHome, task) : there;
}

}
