#include "player/tasks/NextStep.h"

#include "engine/core/SceneObject.h"
#include "market/AuctionSpot.h"
#include "market/AuctionSystem.h"
#include "meta/Deeds.h"
#include "player/FPSArms.h"
#include "player/items/ItemScript.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/HisCars.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskManager.h"
#include "player/tasks/TaskWay.h"
#include "player/yard/TrashBin.h"
#include "services/ServiceBay.h"
#include "services/TimedJob.h"
#include "town/InsideDealershipCollider.h"
#include "town/TowingScript.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "trading/SpawnBuyers.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <algorithm>
#include <optional>

namespace Hearthforge {

using HisCars::Away, HisCars::Cars, HisCars::InSight;

// What the rules ask about the task in hand.
struct Plan {
    const TaskManager& list;
    const TaskItem* task;    // null: none
    NextStep goal;           // where it leads him by itself
    float way = 0;           // m, to there
    bool isForHome = false;  // it is to bring a car home
    bool takesCar = false;   // he drives there
    bool leavesTime = false; // for buyers to come to his yard
};

using Answer = std::optional<NextStep>; // none: the rule doesn't apply

static NextStep DriveHome(const Plan& plan)
{
    if (plan.isForHome)
        return plan.goal;
    NextStep step = TaskWay::To(*plan.list.HomeTask);
    step.instead = plan.list.HomeTask.get();
    return step;
}

// --- whatever his task is ----------------------------------------------------------------------------------

static Answer ThrowBagAway(const Plan& plan)
{
    if (!FPSArms::Instance || !FPSArms::Instance->IsCarrying())
        return {};
    const TrashBin* bin = TrashBin::Nearest(FPSArms::Instance->Object().Position());
    return NextStep{bin ? &bin->Object() : nullptr, "", plan.list.BagTask.get()};
}

static Answer FinishWhatIsBegun(const Plan& plan)
{
    const ServiceBay::Step begun = ServiceBay::Begun();
    const bool isTask = plan.task && TaskWay::IsService(*plan.task);
    const TaskItem* row = isTask ? nullptr : plan.list.BegunTask.get();
    return begun.place ? Answer({begun.place, begun.term, row}) : Answer();
}

// A car that he has brought to a bay is served first: he would have to come back for that in the morning.
static Answer GoToBed(const Plan& plan)
{
    constexpr float Walk = 100;     // m, for which nobody takes his car
    constexpr float Patience = 180; // s, until it is served
    if (!DayNightManager::Instance || !DayNightManager::Instance->isDark)
        return {};
    const TaskItem* row = plan.list.NightTask.get();
    SceneObject* place = plan.task ? TaskWay::WhereHePaysFor(TaskWay::DeedOf(*plan.task)) : nullptr;
    if (place && Away(place) < InSight)
        return NextStep{place};
    if (const NextStep offer = TaskWay::ServiceBeside(); offer.place)
        return NextStep{offer.place, offer.name, row};
    SceneObject* bed = ItemScript::FirstOf(ItemType::Bed);
    const bool isFar = bed && Away(bed) > Walk;
    SceneObject* car = isFar && !TowingScript::BroughtCar() ? HisCars::Beside(HisCars::InTown()) : nullptr;
    if (const TimedJob* job = car ? HisCars::JobOn(car) : nullptr; job && job->JobRemaining < Patience)
        return NextStep{car, job->WhyHeld(), row, true};
    if (car && HisCars::CanDrive(car))
        return NextStep{car, "Your car", row};
    return NextStep{bed, "", row};
}

static Answer DriveOn(const Plan& plan)
{
    const SceneObject* car = TowingScript::BroughtCar();
    if (!car || ShowroomParkingSpots::IsAtYard(*car))
        return {};
    const bool isDoneInCar = plan.task && !plan.goal.place;
    return plan.takesCar || isDoneInCar ? plan.goal : DriveHome(plan);
}

// A buyer who is further away than one sees may be gone before he comes.
static Answer MeetBuyer(const Plan& plan)
{
    const Cars cars = HisCars::Only(HisCars::AtHome(), [](const SceneObject* car) {
        return BuyerController::IsComingFor(*car) && Away(car) <= InSight;
    });
    Cars buyers;
    for (const SceneObject* car : cars)
        if (const BuyerController* buyer = BuyerController::WaitingAt(*car))
            buyers.push_back(&buyer->Object());
    const bool isTask = plan.task && TaskWay::IsDoneWithBuyer(*plan.task);
    const TaskItem* row = isTask ? nullptr : plan.list.BuyerTask.get();
    if (!buyers.empty())
        return NextStep{HisCars::Nearest(buyers), "A buyer", row};
    return cars.empty() ? Answer() : Answer({cars.front(), "Wait for a buyer", row, true});
}

static Answer LookAtCarsForSale(const Plan& plan)
{
    const SceneObject* sentTo = plan.list.visited.Get();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (!sentTo || Away(sentTo) > CarToBuy::MarketSize || !yard || yard->IsFull() ||
        HisCars::Beside(HisCars::All()))
        return {};
    const NextStep car = TaskWay::SellerBeside(Deeds::CarBought);
    return car.place ? Answer({car.place, car.name, plan.list.MarketTask.get()}) : Answer();
}

static Answer StayWhereHeIs(const Plan& plan)
{
    return plan.task && plan.goal.place ? Answer() : plan.goal;
}

// --- before he goes where his task leads him ---------------------------------------------------------------

static Answer TowWreck(const Plan& plan)
{
    if (plan.takesCar || TowingScript::BroughtCar())
        return {};
    const Cars wrecks = HisCars::Only(HisCars::InTown(), [](const SceneObject* car) {
        return HisCars::IsWreck(car) && std::ranges::none_of(ServiceBay::All(), [car](const ServiceBay* bay) {
                   return bay->currentCar.Get() == car;
               });
    });
    SceneObject* wreck = HisCars::Beside(wrecks);
    return wreck ? Answer({wreck, "Your car", plan.list.WreckTask.get()}) : Answer();
}

static bool IsCarLeftAtAuction()
{
    const AuctionSystem* hall =
        AuctionSpot::instance ? AuctionSpot::instance->AuctionSystemObj.Get() : nullptr;
    return hall && !TowingScript::BroughtCar() && hall->CarToFetch();
}

static Answer FetchNeededCar(const Plan& plan)
{
    const SceneObject* marker = TaskWay::Marker(*plan.task);
    if (!marker || plan.isForHome || TaskWay::WantsCar(*plan.task))
        return {};
    const Cars inTown = HisCars::InTown();
    const InsideDealershipCollider* yard = InsideDealershipCollider::instance.Get();
    const bool goesHome = yard && !yard->isPlayerInside && yard->Contains(marker->Position());
    const bool wouldLeaveOne = goesHome && HisCars::Beside(inTown);
    const bool wouldForgetOne = !plan.task->IsUrgent && IsCarLeftAtAuction();
    const bool needsOneToSell = TaskWay::IsToSell(*plan.task) && HisCars::AtHome().empty() && !inTown.empty();
    return wouldLeaveOne || wouldForgetOne || needsOneToSell ? DriveHome(plan) : Answer();
}

static Answer ToDoorIfShut(const Plan& plan)
{
    const DealershipDoor* door = DealershipDoor::Instance.Get();
    const ShowroomParkingSpots* office = ShowroomParkingSpots::instance.Get();
    const bool isShut = door && office && !office->DealershipOpen;
    return isShut ? Answer({door->DoorMesh.Get(), "", plan.list.DoorTask.get()}) : Answer();
}

static Answer OpenDoorToSell(const Plan& plan)
{
    return TaskWay::IsToSell(*plan.task) && !HisCars::AtHome().empty() ? ToDoorIfShut(plan) : Answer();
}

static Answer TakeCarBesideHim(const Plan& plan)
{
    constexpr float Soon = 90; // s, until it is given back
    const SceneObject* car = plan.takesCar ? nullptr : HisCars::Beside(HisCars::InTown());
    const TimedJob* job = car ? HisCars::JobOn(car) : nullptr;
    return car && (job ? job->JobRemaining < Soon : !ServiceBay::Holding(car)) ? DriveHome(plan) : Answer();
}

// The next car to put on sale. Whoever takes a car along to play with it may keep one.
static SceneObject* UnsoldCar(const Plan& plan)
{
    const Cars cars = plan.leavesTime ? HisCars::Unsold() : Cars();
    SceneObject* car = cars.size() > size_t(plan.takesCar) ? HisCars::Nearest(cars) : nullptr;
    return car && Away(car) <= std::max(plan.way, InSight) ? car : nullptr;
}

static Answer OpenDoorForBuyers(const Plan& plan)
{
    const Answer door = SpawnBuyers::IsTooLateToCome() ? Answer() : ToDoorIfShut(plan);
    const bool isOnWay = door && Away(door->place) < std::max(plan.way, InSight);
    const auto hasPrice = [](const SceneObject* car) {
        return ShowroomParkingSpots::instance->HasPrice(*car);
    };
    return UnsoldCar(plan) || (isOnWay && std::ranges::any_of(HisCars::All(), hasPrice)) ? door : Answer();
}

static Answer PutCarOnSale(const Plan& plan)
{
    SceneObject* car = UnsoldCar(plan);
    return car ? Answer({car, "Your car", plan.list.ListingTask.get()}) : Answer();
}

static Answer AwaitBuyer(const Plan& plan)
{
    const SpawnBuyers* buyers = SpawnBuyers::instance.Get();
    if (!plan.leavesTime || !buyers)
        return {};
    const auto isBuyerDue = [buyers](const SceneObject* car) { return buyers->IsBuyerDue(*car); };
    SceneObject* car = HisCars::Beside(HisCars::Only(HisCars::AtHome(), isBuyerDue));
    return car ? Answer({car, "Wait for a buyer", plan.list.BuyerTask.get(), true}) : Answer();
}

static Answer FetchCarFromTown(const Plan& plan)
{
    if (plan.takesCar || plan.way <= InSight)
        return {};
    return std::ranges::any_of(HisCars::InTown(), HisCars::CanDrive) ? DriveHome(plan) : Answer();
}

// -----------------------------------------------------------------------------------------------------------

// What comes before the task in hand, from top to bottom: he is led by the first rule that has an answer.
static constexpr Answer (*Order[])(const Plan& plan) = {
    ThrowBagAway,      // a bag in his hand keeps him from all else
    FinishWhatIsBegun, // a service that he has paid for may wait for him alone
    GoToBed,           // at night nobody sells or buys
    DriveOn,           // a car that he drives goes home, or to where the task wants it
    MeetBuyer,         // a buyer won't wait until the task is done
    LookAtCarsForSale, // whoever was sent to a market would go home on foot with nothing
    StayWhereHeIs,     // whoever has no task, or does it in his car, is sent nowhere
    // The rest brings more than what he is about to go out for.
    TowWreck,          // a wreck can't drive home
    FetchNeededCar,    // a car can only be sold at home, and he would have to come back for it
    OpenDoorToSell,    // the door is shut after a restart
    TakeCarBesideHim,  // a car that he has just bought or had served would be left behind
    OpenDoorForBuyers, // buyers may come while he is out
    PutCarOnSale,      // a car without a price brings nothing meanwhile
    AwaitBuyer,        // a buyer who is due would find nobody
    FetchCarFromTown,  // a car that stands about in town can't be sold
};

static NextStep First(const Plan& plan)
{
    for (const auto rule : Order)
        if (const Answer answer = rule(plan))
            return *answer;
    return plan.goal;
}

NextStep NextStep::Of(const TaskManager& list, const TaskItem* task)
{
    constexpr float Beside = 20; // m
    // Whoever has no task may still have brought a car to the pump.
    Plan plan{list, task, task ? TaskWay::To(*task) : NextStep{TaskWay::WhereHePaysFor(Deeds::Refuelling)}};
    if (task && plan.goal.place) {
        plan.isForHome = TaskWay::DeedOf(*task) == Deeds::CarBroughtHome;
        plan.takesCar = TaskWay::WantsCar(*task) && !plan.goal.isAwaited;
        plan.way = Away(plan.takesCar ? TaskWay::Marker(*task) : plan.goal.place);
        const bool isToPlay = std::ranges::count(task->Needs, "Car") > 0;
        plan.leavesTime = (plan.takesCar ? isToPlay : plan.way > InSight) && !SpawnBuyers::IsTooLateToCome();
    }
    NextStep step = First(plan);
    if (step.isAwaited && step.place && Away(step.place) < Beside)
        step.place = nullptr; // an arrow would have him look for something to do
    return step;
}

}
