#include "minigames/drag/Kelt_VehicleRandomCustomizer.h"

#include "engine/core/Random.h"
#include "minigames/drag/Kelt_LaunchGripController.h"
#include "packages/vehicle/CarController.h"
#include "state/cars/CarCustomization.h"

Ref<Hearthforge::CarCustomization> Kelt_VehicleRandomCustomizer::customizer;

static float Part()
{
    return Random::Shared().Between(0.0f, 1.0f);
}

// One of so many; -1: none of them.
static int32_t OneOrNone(size_t count)
{
    return Random::Shared().Below(int32_t(count) + 1) - 1;
}

void Kelt_VehicleRandomCustomizer::RandomizePaint()
{
    customizer->ChangeCarColorMulti(Part(), Part(), Part());
}

void Kelt_VehicleRandomCustomizer::RandomizeWheels()
{
    if (const size_t count = customizer->wheelsCollection.size())
        customizer->ChangeWheelsMulti(Random::Shared().Below(int32_t(count)));
}

void Kelt_VehicleRandomCustomizer::RandomizeSpoiler()
{
    customizer->AddSpoilersMulti(-1);
    customizer->AddSpoilersMulti(OneOrNone(customizer->Spoilers.size()));
}

void Kelt_VehicleRandomCustomizer::RandomizeSiren() {}

void Kelt_VehicleRandomCustomizer::RandomizeNeon()
{
    static constexpr Color Lights[]{{0.35f, 0.82f, 1, 1}, {1, 0.37f, 0.66f, 1}, {0.48f, 1, 0.54f, 1}};
    const int32_t light = OneOrNone(std::size(Lights));
    if (light < 0)
        customizer->RemoveNeons();
    else
        customizer->LightNeons(Lights[light]);
}

void Kelt_VehicleRandomCustomizer::RandomizeDecals()
{
    customizer->ChangeStickersColorMulti(OneOrNone(customizer->stickersCollection.size()), 1, 1, 1, 1);
}

void Kelt_VehicleRandomCustomizer::RandomizeUpgrades()
{
    constexpr int32_t Highest = 5;
    constexpr float EachLevel = 0.05f;
    const auto level = [] { return Random::Shared().Below(Highest + 1); };
    const auto factor = [&] { return 1 + EachLevel * float(level()); };
    CarController& car = *customizer->Get<CarController>();
    car.engineFactor = factor();
    car.brakeTorque = car.Train().brakeTorque * factor();
    car.SetTopSpeedFactor(factor());
    if (Kelt_LaunchGripController* tyres = customizer->Get<Kelt_LaunchGripController>())
        tyres->gripLevel = level();
}

void Kelt_VehicleRandomCustomizer::RandomizeCustomizationData()
{
    constexpr float MostLean = 7.5f; // degrees
    customizer->AddCamberMulti(MostLean * Part(), MostLean * Part());
}
