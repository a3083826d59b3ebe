// Which car this is, and where on it paint, glass, wheels and tuning parts go.
#pragma once

#include "engine/core/Component.h"
#include "state/CarParts.h"

#include <string>
#include <vector>

namespace Hearthforge {

class CarCustomization final : public Component {
    MEMBERS_BY_NAME

public:
    int32_t CarId = 0;     // the model: its row in CarsInfo
    std::string CarPrefId; // of an owned car

    Ref<SceneObject> RefuellingSpot;
    Ref<SceneObject> CarBodyColor;
    int32_t CarBodyTextureNbr = 0;
    Ref<SceneObject> CarWindowsColor;
    int32_t CarWindowsTextureNbr = 0;
    std::vector<Ref<SceneObject>> Wheels, Stickers, Spoilers;
    std::vector<Ref<SceneObject>> TowingHooksTarget, HoodsTarget, FrontLipsTarget, SideSkirtsTarget,
        RoofTopsTarget;

    std::vector<WheelsCollection> wheelsCollection;
    std::vector<PrintsCollection> printsCollection;
    std::vector<StickersCollection> stickersCollection;
    std::vector<EnginesCollection> engineCollection;
    std::vector<SuspensionsCollection> suspensionCollection;
    std::vector<SpoilerCollection> spoilerCollection;
    std::vector<TowingHooksCollection> towingHooksCollection;
    std::vector<HoodsCollection> hoodsCollection;
    std::vector<FrontLipsCollection> frontLipsCollection;
    std::vector<SideSkirtsCollection> sideSkirtsCollection;
    std::vector<RoofTopsCollection> roofTopsCollection;

    Ref<SceneObject> RealisticSoundObj;
    Ref<SceneObject> CarExterior, CarInterior; // what only those outside see, and only the driver
    Ref<SceneObject> DriverAvatar, AvatarExitPos;
    int32_t BodyPaintPrice = 1500, WindowsPaintPrice = 500, StickerPaintPrice = 500,
            SuspensionTuningPrice = 800;
    bool isTowingCar = false;
    Ref<SceneObject> TowTruckCrane;
    Ref<SceneObject> NeonsPrefab;
    std::shared_ptr<Material> PlateMaterial;

    void SavePos(bool flush = true); // where it is parked; not where it can't stay
};

}
