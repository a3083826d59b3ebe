// Where the objective list leads: to what the task in hand needs next.
#include "engine/core/Clock.h"
#include "engine/core/Find.h"
#include "engine/core/SceneObject.h"
#include "engine/text/Texts.h"
#include "hud/HudPart.h"
#include "meta/Deeds.h"
#include "packages/map/TownMap.h"
#include "player/FPSArms.h"
#include "player/HeroPlayerScript.h"
#include "player/TargetPointer.h"
#include "player/items/ItemScript.h"
#include "player/tasks/CarToBuy.h"
#include "player/tasks/TaskItem.h"
#include "player/tasks/TaskItemUI.h"
#include "player/tasks/TaskManager.h"
#include "player/yard/TrashBin.h"
#include "services/GasStationSpot.h"
#include "services/ServiceBay.h"
#include "startup/QorPlayerPref.h"
#include "state/Progress.h"
#include "state/ServicePrices.h"
#include "state/cars/CarInfoRandomizer.h"
#include "state/cars/OwnedCars.h"
#include "town/InsideDealershipCollider.h"
#include "town/TowingScript.h"
#include "town/WorldMap.h"
#include "town/WorldMapIcon.h"
#include "trading/BuyerController.h"
#include "trading/ShowroomParkingSpots.h"
#include "world/DayNightManager.h"
#include "world/DealershipDoor.h"

#include <fmt/format.h>

#include <algorithm>

namespace Hearthforge {

void TaskManager::RemoveTarget()
{
    goal = {};
}

const TaskItem* TaskManager::InHand() const
{
    const auto task = std::ranges::find_if(
        Tasks, [this](const auto& each) { return each->isAssigned && MayProgress(*each); });
    return task == Tasks.end() ? nullptr : task->get();
}

static bool IsOneOf(std::string_view deed, std::initializer_list<std::string_view> deeds)
{
    return std::ranges::count(deeds, deed) > 0;
}

// Of a yard full of cars: the one with a buyer beside it, or one that isn't on sale yet.
static int32_t Urgency(const CarInfoRandomizer& car, std::string_view deed)
{
    if (deed == Deeds::CarSold)
        return int32_t(car.isOnSale) + int32_t(car.HasBuyer);
    return deed == Deeds::CarListed && !car.isOnSale;
}

static SceneObject* OfficeDoor()
{
    return DealershipDoor::Instance ? DealershipDoor::Instance->DoorMesh.Get() : nullptr;
}

static SceneObject* NextAtThePump()
{
    return GasStationSpot::instance ? GasStationSpot::instance->NextStep() : nullptr;
}

// The car itself has nothing to offer where it is served.
static SceneObject* WhereHePaysFor(std::string_view deed)
{
    for (const ServiceBay* bay : ServiceBay::All())
        if (SceneObject* place = bay->isClosed ? nullptr : bay->PaidAt(deed))
            return place;
    return nullptr;
}

// Whoever has brought a car there would otherwise be sent off in it before anybody has served it.
static ServiceBay::Step OnOffer()
{
    const int32_t money = QorPlayerPref::Money.Get();
    for (const ServiceBay* bay : ServiceBay::All()) {
        const SceneObject* car = bay->currentCar.Get();
        if (bay->isClosed || !car || ServiceBay::Holding(car))
            continue;
        SceneObject* mechanic = bay->PaidAt(Deeds::Repair);
        if (mechanic && ServicePrices::Repair(car) <= money)
            return {mechanic, "Repair it first"};
        SceneObject* attendant = bay->PaidAt(Deeds::Wash);
        if (attendant && ServicePrices::Wash(car) <= money)
            return {attendant, "Wash it first"};
    }
    return {};
}

static ServiceBay::Step BeforeTheWayHome(SceneObject& car)
{
    const ServiceBay::Step offer = OnOffer();
    return offer.place ? offer : ServiceBay::Step{&car, "Your car"};
}

// Some are counted apart: by day, or in the second economy.
static std::string_view ServiceOf(std::string_view deed)
{
    if (IsOneOf(deed, {CountersV2::Paints, CountersV2::RustRemoved}))
        return Deeds::Paint;
    if (deed == CountersV2::WrecksRepaired)
        return Deeds::Repair;
    if (deed == Progress::SoldToday.key)
        return Deeds::CarSold;
    return deed == CountersV2::Washes ? Deeds::Wash : deed;
}

static bool WantsCarBrought(const TaskItem& task)
{
    return IsOneOf(ServiceOf(task.ObjectiveName),
                   {Deeds::Refuelling, Deeds::Wash, Deeds::Paint, Deeds::Repair, Deeds::Detailing}) ||
           std::ranges::count(task.Needs, "Car") > 0;
}

const TaskItem* TaskManager::ForHisCar() const
{
    const TaskItem* task = InHand();
    return task && task->ShowMarker && WantsCarBrought(*task) ? task : nullptr;
}

// What he has just bought, or had washed or repaired. Later he would come back for it.
static SceneObject* CarLeftInTown()
{
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    for (SceneObject* car : yard ? yard->GetOwnedCars() : std::vector<SceneObject*>()) {
        const CarInfoRandomizer& info = *car->Get<CarInfoRandomizer>();
        if (!info.v2IsWreck && !yard->IsCarInDealershipArea(*car) && ServiceBay::IsWithPlayer(info))
            return car;
    }
    return nullptr;
}

static bool IsOnWayHome(const SceneObject& place)
{
    const InsideDealershipCollider* yard = InsideDealershipCollider::instance.Get();
    return yard && !yard->isPlayerInside && yard->Contains(place.Position());
}

// At night nobody sells, and he would have gone there for nothing.
static bool IsTooFarToday(const SceneObject& place)
{
    constexpr float Running = 6, Talking = 10; // m/s, seconds
    const DayNightManager* clock = DayNightManager::Instance.Get();
    const HeroPlayerScript* hero = HeroPlayerScript::Instance.Get();
    if (!clock || clock->IsHeld() || !hero || !OwnedCars::Ids().empty())
        return false;
    const float left = (clock->sunSetHour * 3600 - clock->time) / float(clock->speed);
    return glm::distance(hero->Object().Position(), place.Position()) > (left - Talking) * Running;
}

// His car may stand anywhere, and the door is shut after a restart.
TaskManager::Goal TaskManager::GoalOf(const TaskItem& task)
{
    const std::string_view deed = ServiceOf(task.ObjectiveName);
    SceneObject* marker = deed == Deeds::OfficeOpened ? OfficeDoor()
                          : task.ShowMarker           ? Find::Object(task.MarkerName).Get()
                                                      : nullptr;
    const WorldMapIcon* pin = marker ? marker->Get<WorldMapIcon>() : nullptr;
    const std::string name = pin ? pin->Name() : "";
    const bool sells = IsOneOf(deed, {Deeds::CarListed, Deeds::CarSold});
    if (marker && IsOneOf(deed, {Deeds::CarBought, Deeds::AnyCar, Deeds::TalkToSeller, Deeds::Inspection,
                                 CountersV2::BuysMain, CountersV2::BuysScrapyard})) {
        SceneObject* found = CarToBuy::Near(*marker, deed);
        const bool isAtMarket = !found || found->Get<CarInfoRandomizer>();
        if (isAtMarket && IsTooFarToday(*marker)) {
            missing = NightTask.get();
            return {ItemScript::FirstOf(ItemType::Bed)};
        }
        if (found)
            return {found, isAtMarket ? name : "Office laptop"};
    }

    if (deed == Deeds::Refuelling)
        if (SceneObject* next = NextAtThePump())
            return {next};
    if (SceneObject* place = WhereHePaysFor(deed))
        return {place};

    const bool needsCar = sells || deed == Deeds::CarBroughtHome || (marker && WantsCarBrought(task));
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    SceneObject *inYard = nullptr, *elsewhere = nullptr;
    int32_t most = -1;
    if (needsCar && yard)
        for (SceneObject* car : yard->GetOwnedCars()) {
            if (!yard->IsCarInDealershipArea(*car)) {
                elsewhere = car;
            } else if (const int32_t urgency = Urgency(*car->Get<CarInfoRandomizer>(), deed);
                       urgency > most) {
                most = urgency;
                inYard = car;
            }
        }
    if (!needsCar && marker && IsOnWayHome(*marker))
        if (SceneObject* car = CarLeftInTown()) {
            missing = HomeTask.get();
            const ServiceBay::Step next = BeforeTheWayHome(*car);
            return {next.place, next.term};
        }
    if (!inYard && !elsewhere)
        return {marker, name};
    if (sells)
        missing = !inYard ? HomeTask.get() : yard->DealershipOpen ? nullptr : DoorTask.get();
    const bool mustFetch = !inYard || (!sells && !elsewhere); // one out in town may stand there already
    if (mustFetch && !TowingScript::BroughtCar()) {
        const bool goesHome = !inYard && (sells || deed == Deeds::CarBroughtHome);
        SceneObject* car = inYard ? inYard : elsewhere;
        const ServiceBay::Step next = goesHome ? BeforeTheWayHome(*car) : ServiceBay::Step{car, "Your car"};
        return {next.place, next.term};
    }
    if (missing)
        return {missing == DoorTask.get() ? OfficeDoor() : Find::Object(missing->MarkerName).Get()};
    if (deed == Deeds::CarSold && inYard) {
        if (const BuyerController* buyer = BuyerController::WaitingAt(*inYard))
            return {&buyer->Object(), "A buyer"}; // the car may hide him
        const CarInfoRandomizer& car = *inYard->Get<CarInfoRandomizer>();
        if (!car.isOnSale)
            return {inYard, "Put it on sale"}; // or he waits for buyers who never come
        if (!car.HasBuyer)
            return {inYard, "Wait for a buyer", true};
    }
    return {sells ? inYard : marker, name};
}

// While the player is in his yard: from further away he may not come in time.
static BuyerController* BuyerHere()
{
    const InsideDealershipCollider* ground = InsideDealershipCollider::instance.Get();
    const ShowroomParkingSpots* yard = ShowroomParkingSpots::instance.Get();
    if (ground && ground->isPlayerInside && yard)
        for (const SceneObject* car : yard->GetOwnedCars())
            if (BuyerController* buyer = BuyerController::WaitingAt(*car))
                return buyer;
    return nullptr;
}

// Now and then: a new building has another laptop, and people and cars come and go.
void TaskManager::LookForGoal()
{
    constexpr double Pause = 1; // s
    if (Clock::UnscaledTime() < nextLookForGoal)
        return;
    nextLookForGoal = Clock::UnscaledTime() + Pause;
    const ServiceBay::Step begun = ServiceBay::Begun();
    if (urgent && urgent == BagTask.get()) {
        const TrashBin* bin = TrashBin::Nearest(FPSArms::Instance->Object().Position());
        goal = {bin ? &bin->Object() : nullptr};
    } else if (DayNightManager::Instance && DayNightManager::Instance->isDark) {
        goal = begun.place ? Goal{begun.place, begun.term} : Goal{ItemScript::FirstOf(ItemType::Bed)};
    } else {
        missing = nullptr;
        const TaskItem* task = InHand();
        if (const BuyerController* buyer = BuyerHere()) {
            goal = {&buyer->Object(), "A buyer"};
            if (!task || !IsOneOf(ServiceOf(task->ObjectiveName), {Deeds::CarSold, Deeds::TalkToBuyer}))
                missing = BuyerTask.get();
            return;
        }
        goal = begun.place ? Goal{begun.place, begun.term} : task ? GoalOf(*task) : Goal{NextAtThePump()};
    }
}

// With an arrow, and on the small map, which is there at the wheel, too.
void TaskManager::ShowWay()
{
    constexpr int32_t Awaited = -2; // instead of metres
    LookForGoal();
    SceneObject* place = goal.place.Get();
    if (TargetPointer* arrow = TargetPointer::Instance.Get(); arrow && arrow->PointedTarget != place) {
        arrow->SetEnabled(true);
        arrow->PointedTarget = place;
    }
    const WorldMap* map = WorldMap::instance.Get();
    if (!map || !map->map)
        return;
    map->map->goal = place;
    if (!place || !map->map->followed)
        return;
    const Vec3 way = place->Position() - map->map->followed->Position();
    const int32_t away = int32_t(glm::length(Vec2(way.x, way.z)));
    const int32_t meters = goal.isAwaited ? Awaited : away < 10 ? away : away / 10 * 10;
    if (meters == metersShown && goalShown == place && goalNameShown == goal.name)
        return;
    metersShown = meters;
    goalShown = place;
    goalNameShown = goal.name;
    const auto show = [&](const TaskItemUI& row, const TaskItem& task) {
        const std::string& name = goal.name.empty() ? task.Place : goal.name;
        const std::string text = Texts::GetOrTerm(name);
        if (!task.Place.empty())
            HudPart::Write(row.Way_Text, goal.isAwaited ? text : fmt::format("{} · {} m", text, meters));
    };
    if (urgent) // though he may have done it before
        return show(*urgentRow, *urgent);
    for (const Ref<TaskItemUI>& row : TaskUIs)
        if (const TaskItem* task = row ? TaskOf(row->ID) : nullptr; task && !task->isDone)
            show(*row, *task); // a finished one says what he got
}

}
