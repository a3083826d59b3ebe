#include "minigames/drag/Kelt_VehicleRandomCustomizer.h"

#include "engine/core/Random.h"
#include "state/cars/CarCustomization.h"

using Hearthforge::CarCustomization;

static float Part()
{
    return Random::Shared().Between(0.0f, 1.0f);
}

// One of so many; -1: none of them.
static int32_t OneOrNone(size_t count)
{
    return Random::Shared().Below(int32_t(count) + 1) - 1;
}

static void RandomizePaint(CarCustomization& customizer)
{
    customizer.ChangeCarColorMulti(Part(), Part(), Part());
}

static void RandomizeWheels(CarCustomization& customizer)
{
    const auto& all = customizer.wheelsCollection;
    if (!all.empty())
        customizer.ChangeWheelsMulti(all[size_t(Random::Shared().Below(int32_t(all.size())))].WheelId);
}

static void RandomizeSpoiler(CarCustomization& customizer)
{
    customizer.AddSpoilersMulti(OneOrNone(customizer.Spoilers.size()));
}

static void RandomizeDecals(CarCustomization& customizer)
{
    customizer.ChangeStickersColorMulti(OneOrNone(customizer.stickersCollection.size()), 1, 1, 1, 1);
}

// What its engine and brakes can do stays: both race in one class.
void Kelt_VehicleRandomCustomizer::RandomizeVehicle(CarCustomization& customizer)
{
    RandomizePaint(customizer);
    RandomizeWheels(customizer);
    RandomizeSpoiler(customizer);
    RandomizeDecals(customizer);
}
