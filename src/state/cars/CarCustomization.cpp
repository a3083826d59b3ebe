#include "state/cars/CarCustomization.h"

#include "engine/core/Members.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/Material.h"
#include "engine/render/Mesh.h"
#include "engine/render/Texture.h"
#include "packages/vehicle/CarController.h"
#include "state/EconomyService.h"
#include "state/GlobalFunctions.h"
#include "state/cars/CarSafety.h"
#include "state/cars/CarWear.h"
#include "state/cars/OwnedCar.h"

#include <cmath>

RECORD(Hearthforge::WheelsCollection)
{
    FIELD(WheelMesh);
    FIELD(MaterialReplace1);
    FIELD(MaterialReplace2);
    FIELD(WheelId);
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::PrintsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::StickersCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::EnginesCollection)
{
    FIELD(EngineImage);
    FIELD(EngineTexture);
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::SuspensionsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::SpoilerCollection)
{
    FIELD(Name);
    FIELD(Price);
    FIELD(SpoilerImage);
    FIELD(SpoilerTexture);
}

RECORD(Hearthforge::TowingHooksCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::HoodsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::FrontLipsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::SideSkirtsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

RECORD(Hearthforge::RoofTopsCollection)
{
    FIELD(Name);
    FIELD(Price);
}

KIND(Hearthforge::CarCustomization, Component)
{
    FIELD(CarId);
    FIELD(CarPrefId);
    FIELD(RefuellingSpot);
    FIELD(CarBodyColor);
    FIELD(CarBodyTextureNbr);
    FIELD(InitialTexture);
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
    FIELD(v2PricesScaled); // so that a copy's aren't again
}

namespace Hearthforge {

Ref<CarCustomization> CarCustomization::instance;

void CarCustomization::OnEnabled()
{
    instance = this;
    currentRcc = Get<CarController>();
    for (const Ref<SceneObject> hidden : {RefuellingSpot, DriverAvatar})
        if (hidden)
            hidden->SetActive(false);
}

void CarCustomization::OnStarted()
{
    Object().GetOrAdd<CarWear>();
    if (RealisticSoundObj)
        RealisticSoundObj->SetActive(false);
    RefreshCar();
}

void CarCustomization::ScaleV2Prices()
{
    if (v2PricesScaled || !EconomyService::IsV2())
        return;
    v2PricesScaled = true;
    BodyPaintPrice = GlobalFunctions::OurCoins(BodyPaintPrice);
    const auto scale = [](auto&... lists) {
        const auto scaleList = [](auto& list) {
            for (auto& part : list)
                part.Price = GlobalFunctions::OurCoins(part.Price);
        };
        (scaleList(lists), ...);
    };
    scale(wheelsCollection, printsCollection, stickersCollection, engineCollection, suspensionCollection,
          spoilerCollection, towingHooksCollection, hoodsCollection, frontLipsCollection,
          sideSkirtsCollection, roofTopsCollection);
}

static std::string PoseKey(const std::string& id)
{
    return std::string(CarKeys::PositionX.prefix) + id;
}

void CarCustomization::SavePos(bool flush)
{
    if (!CarSafety::IsSafeToSave(Object()))
        return;
    saveKey = PoseKey(CarPrefId);
    OwnedCar car(CarPrefId);
    const Vec3 position = Object().Position();
    car.Set(CarKeys::PositionX, position.x);
    car.Set(CarKeys::PositionY, position.y);
    car.Set(CarKeys::PositionZ, position.z);
    car.Set(CarKeys::RotationX, 0.0f);
    car.Set(CarKeys::RotationY, Space::ToEuler(Object().Rotation()).y);
    car.Set(CarKeys::RotationZ, 0.0f);
    if (flush)
        Prefs::Save();
}

bool CarCustomization::LoadPos()
{
    saveKey = PoseKey(CarPrefId);
    const OwnedCar car(CarPrefId);
    for (const auto* key : {&CarKeys::PositionX, &CarKeys::PositionY, &CarKeys::PositionZ,
                            &CarKeys::RotationX, &CarKeys::RotationY, &CarKeys::RotationZ})
        if (!car.Has(*key))
            return false;
    const Vec3 saved(car.Get(CarKeys::PositionX), car.Get(CarKeys::PositionY), car.Get(CarKeys::PositionZ));
    const float yaw = car.Get(CarKeys::RotationY);
    const std::optional<Vec3> place = CarSafety::TryGetGroundedPosition(Object(), saved);
    if (!place || !std::isfinite(yaw))
        return false;
    Object().SetPositionAndRotation(*place, Space::Yaw(yaw));
    return true;
}

}
