#include "minigames/drag/Kelt_AccelerationTimeSaver.h"

#include "engine/core/Clock.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "minigames/drag/Kelt_API.h"
#include "minigames/drag/Kelt_PlayerVehicles.h"
#include "packages/vehicle/CarController.h"

KIND(Kelt_AccelerationTimeSaver, Component) {}

void Kelt_AccelerationTimeSaver::OnFrame()
{
    const CarController* car = Get<CarController>();
    if (timeRecorded || !car)
        return;
    time += Clock::GameFrame();
    if (car->Speed() < 100)
        return;
    timeRecorded = true;
    timeTo100kmh = time;
    Save();
}

void Kelt_AccelerationTimeSaver::Save()
{
    std::vector<PlayerVehicle>& cars = Kelt_PlayerVehicles::Instance().playerVehicles;
    const int32_t index = Kelt_API::GetVehicle();
    if (size_t(index) >= cars.size())
        return Log::Warning("Invalid vehicle index. Cannot save 0-100 time.");
    cars[size_t(index)].accelerationTime_0_100 = timeTo100kmh;
    Log::Info("<color=#00FF00>Saved 0-100 km/h time ({:.2f}s) into vehicle index: {}</color>", timeTo100kmh,
              index);
    Object().Destroy();
}
