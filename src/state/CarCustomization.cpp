/*
 * Makes the car's parts, prices and scene objects known by name and writes where the car is parked
 * into the save. The records describe what each tuning collection offers, and the component holds
 * lists of them. SavePos is the only logic here: it checks the place, then stores position and
 * heading under the car's CarPrefId.
 */
#include "state/CarCustomization.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "state/CarSafety.h"
#include "state/OwnedCar.h"

// Wheels carry a mesh, materials and an id of their own; the ten records after this one list
// nothing but a price.
RECORD(Hearthforge::WheelsCollection)
{
    FIELD(WheelMesh);
    FIELD(MaterialReplace1);
    FIELD(MaterialReplace2);
    FIELD(WheelId);
    FIELD(Price);
}

RECORD(Hearthforge::PrintsCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::StickersCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::EnginesCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::SuspensionsCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::SpoilerCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::TowingHooksCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::HoodsCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::FrontLipsCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::SideSkirtsCollection)
{
    FIELD(Price);
}

RECORD(Hearthforge::RoofTopsCollection)
{
    FIELD(Price);
}

KIND(Hearthforge::CarCustomization, Component)
{
    FIELD(CarId);
    FIELD(CarPrefId);
    FIELD(RefuellingSpot);
    FIELD(CarBodyColor);
    FIELD(CarBodyTextureNbr);
    FIELD(CarWindowsColor);
    FIELD(CarWindowsTextureNbr);
    FIELD(Wheels);
    FIELD(Stickers);
    FIELD(Spoilers);
    FIELD(TowingHooksTarget);
    FIELD(HoodsTarget);
    FIELD(FrontLipsTarget);
    FIELD(SideSkirtsTarget);
    FIELD(RoofTopsTarget);
    FIELD(wheelsCollection);
    FIELD(printsCollection);
    FIELD(stickersCollection);
    FIELD(engineCollection);
    FIELD(suspensionCollection);
    FIELD(spoilerCollection);
    FIELD(towingHooksCollection);
    FIELD(hoodsCollection);
    FIELD(frontLipsCollection);
    FIELD(sideSkirtsCollection);
    FIELD(roofTopsCollection);
    FIELD(RealisticSoundObj);
    FIELD(CarExterior);
    FIELD(CarInterior);
    FIELD(DriverAvatar);
    FIELD(AvatarExitPos);
    FIELD(BodyPaintPrice);
    FIELD(WindowsPaintPrice);
    FIELD(StickerPaintPrice);
    FIELD(SuspensionTuningPrice);
    FIELD(isTowingCar);
    FIELD(TowTruckCrane);
    FIELD(NeonsPrefab);
    FIELD(PlateMaterial);
}

namespace Hearthforge {

// CarPrefId must be set by now, as it picks the record that is written.
void CarCustomization::SavePos(bool flush)
{
    // In a bad place nothing is written, so the last good position stays in the save; the flush is
    // skipped too.
    if (!CarSafety::IsSafeToSave(Object()))
        return;
    OwnedCar car(CarPrefId);
    const Vec3 position = Object().Position();
    car.Set(CarKeys::PositionX, position.x);
    car.Set(CarKeys::PositionY, position.y);
    car.Set(CarKeys::PositionZ, position.z);
    // Only the heading is kept: a car standing at angles of 12, 90 and 5 is stored as 0, 90 and 0,
    // so a tilt never gets into the save.
    car.Set(CarKeys::RotationX, 0.0f);
    car.Set(CarKeys::RotationY, Space::ToEuler(Object().Rotation()).y);
    car.Set(CarKeys::RotationZ, 0.0f);
    // With flush off the values are set but not saved here, so a caller with several cars can save
    // once at the end.
    if (flush)
        Prefs::Save();
}

}
