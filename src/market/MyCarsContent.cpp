#include "market/MyCarsContent.h"

#include "engine/core/Members.h"
#include "market/MyCarElement.h"
#include "state/Till.h"
#include "state/cars/CarCustomization.h"
#include "trading/ParkingSpot.h"
#include "trading/ShowroomParkingSpots.h"

#include <algorithm>
#include <limits>

KIND(MyCarsContent, Component)
{
    FIELD(MyCarTemplate);
    FIELD(ContentMyCars);
    FIELD(noCars);
    FIELD(TeleportPopup);
    OPERATION(BuyTeleport);
    OPERATION(BuyRewardedTeleport);
}

Ref<MyCarsContent> MyCarsContent::instance;

static constexpr int RowsAtOnce = 6; // so many fill the page; the others come unseen, a few in each frame

// Those that he can sell come first, also the one that he has just left beside the spots.
static int32_t SpotOrder(const ShowroomParkingSpots& parking, const SceneObject& car)
{
    constexpr int32_t Away = std::numeric_limits<int32_t>::max();
    if (const ParkingSpot* spot = parking.GetSpotOf(car))
        return spot->ParkingId;
    return ShowroomParkingSpots::IsAtYard(car) ? Away - 1 : Away;
}

void MyCarsContent::OnEnabled()
{
    ContentMyCars->ForEachChild([](SceneObject& row) { row.Destroy(); });
    StartRoutine(ShowMyCars());
}

Routine MyCarsContent::ShowMyCars()
{
    const ShowroomParkingSpots* showroom = ShowroomParkingSpots::instance.Get();
    if (!showroom)
        co_return;
    std::vector<std::pair<int32_t, Ref<SceneObject>>> cars;
    for (SceneObject* car : showroom->GetOwnedCars())
        cars.emplace_back(SpotOrder(*showroom, *car), car);
    noCars->SetActive(cars.empty());
    std::ranges::stable_sort(cars, {}, [](const auto& car) { return car.first; });
    for (int count = 0; const auto& [order, car] : cars) {
        if (++count % RowsAtOnce == 0)
            co_await Wait::Frame();
        if (car)
            MyCarTemplate->Instantiate(ContentMyCars.Get())
                ->Get<MyCarElement>()
                ->Setup(*car, car->Get<Hearthforge::CarCustomization>()->CarId);
    }
}

void MyCarsContent::BuyTeleport()
{
    SelectedMyCarElement->BuyTeleport();
}

void MyCarsContent::BuyRewardedTeleport()
{
    Hearthforge::Till::SellForAdvert(*SelectedMyCarElement, "teleport_car",
                                     [](MyCarElement& row) { row.Teleport(); });
}
