// Which car this is, and how it looks: paint, glass, wheels and tuning parts, as its owner chose them.
//
// The shops write an owned car's choices into its record and call RefreshCar.
#pragma once

#include "engine/core/Component.h"
#include "state/cars/CarParts.h"

#include <optional>
#include <string>
#include <vector>

class CarController;
class Texture;

namespace Hearthforge {

enum class BodyPart : uint8_t { TowingHook, Hood, FrontLip, RoofTop, SideSkirts };

class CarCustomization final : public Component {
    MEMBERS_BY_NAME

public:
    static Ref<CarCustomization> instance; // the latest that came to life

    int32_t CarId = 0;               // the model: its row in CarsInfo
    std::string CarPrefId;           // of an owned car
    int32_t assignedSpotId = -1;     // in the showroom; -1: none
    bool isProgrammaticMove = false; // code is moving it
    Ref<CarController> currentRcc;

    Ref<SceneObject> RefuellingSpot;
    Ref<SceneObject> CarBodyColor;
    int32_t CarBodyTextureNbr = 0; // which of its materials, like that of the windows
    std::shared_ptr<Texture> InitialTexture;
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
    std::shared_ptr<Material> PlateMaterial; // of the player's cars, once he has chosen one
    bool canStickerBePainted = false;        // it wears one

    // What RefreshCar has fitted
    Ref<SceneObject> TowingHookCustomPrefab, HoodCustomPrefab, FrontLipCustomPrefab, RoofTopCustomPrefab;
    Ref<SceneObject> SideSkirtCustomPrefab0, SideSkirtCustomPrefab1;

    Material* BodyPaint() const; // this car's own, or none

    // From the car's record. Each step tells whether it could be done; RefreshCar takes all of them.
    void RefreshCar();
    bool ChangeCarColor();
    bool ChangeWindowsColor();
    bool ChangePrintsColor(); // and what rust does to the paint
    bool ChangeStickersColor();
    bool ChangeWheels();
    bool ChangeWheelColors();
    bool AddEnginePower();
    bool AddSuspension();
    bool AddSpoilers();
    bool AddBodyParts();
    bool AddBodyPart(BodyPart part);
    bool ChangePlateMaterial();
    bool AddNeons();
    void RemoveBodyPart(BodyPart part);
    void RemoveNeons();

    bool AddTowingHooks() { return AddBodyPart(BodyPart::TowingHook); }
    bool AddHoods() { return AddBodyPart(BodyPart::Hood); }
    bool AddFrontLips() { return AddBodyPart(BodyPart::FrontLip); }
    bool AddRoofTops() { return AddBodyPart(BodyPart::RoofTop); }
    bool AddSideSkirts() { return AddBodyPart(BodyPart::SideSkirts); }
    void RemoveTowingHooks() { RemoveBodyPart(BodyPart::TowingHook); }
    void RemoveHoods() { RemoveBodyPart(BodyPart::Hood); }
    void RemoveFrontLips() { RemoveBodyPart(BodyPart::FrontLip); }
    void RemoveRoofTops() { RemoveBodyPart(BodyPart::RoofTop); }
    void RemoveSideSkirts() { RemoveBodyPart(BodyPart::SideSkirts); }
    bool ChangeWheelsPrefs(bool checkforPrefs) { return !checkforPrefs || ChangeWheels(); }
    bool ChangeWheelColorsPrefs(bool checkforPrefs) { return !checkforPrefs || ChangeWheelColors(); }

    // The same with a value that isn't kept
    void ChangeCarColorMulti(float r, float g, float b);
    void ChangeWindowsColorMulti(float r, float g, float b, float a);
    void ChangePrintsColorMulti(int32_t print);
    void ChangeStickersColorMulti(int32_t sticker, float r, float g, float b, float a);
    void ChangeWheelsMulti(int32_t wheels);
    void ChangeWheelColorsMulti(float r, float g, float b, float a);
    void AddEnginePowerMulti(int32_t level);
    void AddSuspensionMulti(float front, float rear);     // metres; 0: as it is
    void AddCamberMulti(float front, float rear);         // degrees
    bool AddBodyPartMulti(BodyPart part, int32_t number); // false: there is no mount or no model for it
    void AddSpoilersMulti(int32_t spoiler);
    bool LightNeons(const Color& color);    // false: it has none
    bool PaintStickers(const Color& color); // false: it wears none

    // For controls that are bound to them: cars have no such figure to show.
    void ShowHideAvatar(int32_t) {}
    void JumpingAvatar(int32_t) {}
    void MovingAvatar(int32_t) {}

    float EnginePower() const { return enginePower; }

    std::string saveKey = "PlayerTransform"; // with the car's id once its place was saved or loaded
    void SavePos(bool flush = true);         // where it is parked; not where it can't stay
    bool LoadPos();                          // false: there is no such place, and it hasn't moved

protected:
    void OnCreated() override { ScaleV2Prices(); }
    void OnEnabled() override;
    void OnStarted() override;

private:
    void ScaleV2Prices();
    void ChangeRust(Material& paint) const;
    void ShowSticker(int32_t sticker, const Color& color);
    void FitWheels(int32_t wheels);
    void PaintWheels(const Color& color);
    void SetSuspension(bool ofFront, float distance);
    void StandHigher(bool inFront, float lift);
    bool FitBodyPart(BodyPart part, int32_t number);
    void SetEnginePower(float torque);

    bool v2PricesScaled = false;
    std::optional<Color> ownGlass; // once it has tried on another
    float enginePower = 0;         // newton metres that its tuning adds
};

}
