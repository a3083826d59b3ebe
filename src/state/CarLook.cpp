// How an owned car looks and drives, from its record.
#include "engine/content/Content.h"
#include "engine/core/Log.h"
#include "engine/core/Members.h"
#include "engine/physics/WheelCollider.h"
#include "engine/prefs/Prefs.h"
#include "engine/render/LineRenderer.h"
#include "engine/render/MeshRenderer.h"
#include "engine/ui/Picture.h"
#include "engine/ui/Sprites.h"
#include "packages/vehicle/CarController.h"
#include "packages/vehicle/CarWheel.h"
#include "state/CarCustomization.h"
#include "state/CarInfoRandomizer.h"
#include "state/CarWear.h"
#include "state/EngineTuning.h"
#include "state/OwnedCar.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>

static const PropertyId BaseColor("_BaseColor"), BaseMap("_BaseMap"), BumpMap("_BumpMap"),
    BumpScale("_BumpScale"), Smoothness("_Smoothness"), Metallic("_Metallic");
static const KeywordSet NormalMap = Keyword("_NORMALMAP");

static constexpr std::string_view PlateKey = "CarPlate"; // one design for all cars
static constexpr int32_t None = -1;
static constexpr int32_t Worst = 10;     // of dirt and rust
static constexpr int32_t DirtyPaint = 8; // above it the paint keeps what it wears
static constexpr float UsualSpring = 0.15f;
static constexpr Color Clear{0, 0, 0, 0};

MEMBERS(Hearthforge::CarCustomization)
{
    OPERATION(RefreshCar);
    OPERATION(ChangeCarColorMulti);
    OPERATION(ChangeWindowsColorMulti);
    OPERATION(ChangePrintsColorMulti);
    OPERATION(ChangeStickersColorMulti);
    OPERATION(ChangeWheelsMulti);
    OPERATION(ChangeWheelColorsMulti);
    OPERATION(AddEnginePowerMulti);
    OPERATION(AddSuspensionMulti);
    OPERATION(AddSpoilersMulti);
}

namespace Hearthforge {

// Gives null for an empty reference, an object without a MeshRenderer or a slot outside its
// materials. Callers take null to mean there is nothing to paint.
static Material* OwnMaterial(const Ref<SceneObject>& object, int32_t slot)
{
    MeshRenderer* renderer = object ? object->Get<MeshRenderer>().Get() : nullptr;
    const bool hasSlot = renderer && slot >= 0 && size_t(slot) < renderer->materials.Count();
    return hasSlot ? renderer->materials.Own(size_t(slot)).get() : nullptr;
}

static std::shared_ptr<Texture> Print(int32_t number)
{
    return Content::Load<Texture>(fmt::format("CarPrints/print{}", number));
}

// The steps run from left to right and stop at the first one that returns false. If ChangeCarColor
// finds no paint material, for example, nothing after it runs, not even the neons. A new step must
// therefore return false only where the rest should be skipped.
void CarCustomization::RefreshCar()
{
    if (isTowingCar)
        return;
    // Drops the result of ChangeWheels, so that a wheel number outside wheelsCollection doesn't
    // end the chain.
    const auto fitWheels = [this] {
        ChangeWheels();
        return true;
    };
    ChangeCarColor() && ChangeWindowsColor() && ChangePrintsColor() && ChangeStickersColor() && fitWheels() &&
        ChangeWheelColors() && AddEnginePower() && AddSuspension() && AddSpoilers() &&
        AddBodyPart(BodyPart::TowingHook) && AddBodyPart(BodyPart::Hood) && AddBodyPart(BodyPart::FrontLip) &&
        AddBodyPart(BodyPart::RoofTop) && AddBodyPart(BodyPart::SideSkirts) && ChangePlateMaterial() &&
        AddNeons();
}

// Writes only the values that the record holds; for the others the material keeps what it has. The
// result is false only when there is no paint material.
bool CarCustomization::ChangeCarColor()
{
    Material* paint = OwnMaterial(CarBodyColor, CarBodyTextureNbr);
    if (!paint)
        return false;
    const OwnedCar car(CarPrefId);
    if (car.Has(CarKeys::BodyColor))
        paint->SetColor(BaseColor, car.Get(CarKeys::BodyColor));
    if (car.Has(CarKeys::Shine))
        paint->SetFloat(Smoothness, car.Get(CarKeys::Shine));
    if (car.Has(CarKeys::Metallic))
        paint->SetFloat(Metallic, car.Get(CarKeys::Metallic));
    return true;
}

// A car without a windows object or a stored windows color counts as done. Only a stored color
// with no material to put it on is a failure.
bool CarCustomization::ChangeWindowsColor()
{
    const OwnedCar car(CarPrefId);
    if (!CarWindowsColor || !car.Has(CarKeys::WindowsColor))
        return true;
    Material* glass = OwnMaterial(CarWindowsColor, CarWindowsTextureNbr);
    if (glass)
        glass->SetColor(BaseColor, car.Get(CarKeys::WindowsColor));
    return glass != nullptr;
}

bool CarCustomization::ChangePrintsColor()
{
    Material* paint = OwnMaterial(CarBodyColor, CarBodyTextureNbr);
    if (!paint)
        return false;
    const OwnedCar car(CarPrefId);
    const CarInfoRandomizer* info = Get<CarInfoRandomizer>();
    const int32_t dirt = info ? info->dirty : 0;
    const int32_t print = car.Get(CarKeys::Print, None);
    // A stored print wins over dirt. Without one, the initial texture returns if cleaning was paid
    // for or dirt is at most 8. At dirt 9 with nothing paid, neither branch runs and the current
    // texture stays. A car without a CarInfoRandomizer counts as dirt 0.
    if (print > None)
        paint->SetTexture(BaseMap, Print(print));
    else if (car.Has(CarKeys::CleanPaid) || dirt <= DirtyPaint)
        paint->SetTexture(BaseMap, InitialTexture);
    ChangeRust(*paint);
    return true;
}

void CarCustomization::ChangeRust(Material& paint) const
{
    static constexpr const char* Blisters = "assets/textures/CarTierIco/DirtCar_normal.png";
    const OwnedCar car(CarPrefId);
    const CarInfoRandomizer* info = Get<CarInfoRandomizer>();
    // Only the full 10 counts, either when bought or now: a car bought at 9 that is still at 9
    // isn't worn.
    const bool isWorn =
        car.Get(CarKeys::PaintAndRustWhenBought) == Worst || (info && info->paintAndRust == Worst);
    const bool isRusty = isWorn && !(info && info->fullycarPaintAndRustFree);
    // A car that isn't rusty is touched only after paid paintwork. Going on then clears the normal
    // map and sets its scale to 0, which takes off blisters that an earlier call put on.
    if (!isRusty && !car.Has(CarKeys::PaintAndRustPaid))
        return;
    paint.SetKeyword(NormalMap, true);
    // A normal map holds directions and not colors, so it is loaded as data.
    paint.SetTexture(BumpMap, isRusty ? Texture::Load(Blisters, {.content = TextureContent::Data}) : nullptr);
    paint.SetFloat(BumpScale, isRusty ? 1 : 0);
}

// A record without a sticker gives -1, which makes ShowSticker clear the pictures, so a removed
// sticker disappears at the next refresh.
bool CarCustomization::ChangeStickersColor()
{
    const OwnedCar car(CarPrefId);
    ShowSticker(car.Get(CarKeys::Sticker, None), car.Get(CarKeys::StickerColor));
    return true;
}

// Every slot shows the same sticker. With a negative number, or no sprite to show, the pictures
// turn fully transparent instead of taking the color.
void CarCustomization::ShowSticker(int32_t sticker, const Color& color)
{
    const SpritePtr sprite =
        sticker < 0 ? nullptr : Sprites::Named(fmt::format("CarStickers/sticker{}", sticker));
    for (const Ref<SceneObject>& slot : Stickers) {
        slot->Get<Picture>()->SetSprite(sprite);
        slot->Get<Picture>()->SetColor(sprite ? color : Clear);
    }
}

bool CarCustomization::ChangeWheels()
{
    OwnedCar car(CarPrefId);
    // A record that reads -1 is changed to wheel 0 and saved at once, so a mere refresh can write
    // to the prefs.
    if (car.Get(CarKeys::Wheels) == None) {
        car.Set(CarKeys::Wheels, 0);
        Prefs::Save();
    }
    return FitWheels(car.Get(CarKeys::Wheels));
}

// Serves both the stored wheels and ChangeWheelsMulti. A number outside wheelsCollection returns
// false before any wheel is changed.
bool CarCustomization::FitWheels(int32_t wheels)
{
    if (wheels < 0 || size_t(wheels) >= wheelsCollection.size())
        return false;
    const WheelsCollection& chosen = wheelsCollection[size_t(wheels)];
    for (const Ref<SceneObject>& wheel : Wheels) {
        // Each wheel object needs a child named "wheel" that carries the renderer; PaintWheels
        // looks for the same child.
        MeshRenderer& renderer = *wheel->FindChild("wheel")->Get<MeshRenderer>();
        renderer.mesh = chosen.WheelMesh;
        // Slot 0 is also the one that PaintWheels colors, so RefreshCar has to paint after it has
        // fitted the wheels.
        renderer.materials.Set(0, chosen.MaterialReplace1);
        renderer.materials.Set(1, chosen.MaterialReplace2);
    }
    return true;
}

// Without a stored color the wheels keep the one their material came with.
bool CarCustomization::ChangeWheelColors()
{
    const OwnedCar car(CarPrefId);
    if (car.Has(CarKeys::WheelsColor))
        PaintWheels(car.Get(CarKeys::WheelsColor));
    return true;
}

void CarCustomization::PaintWheels(const Color& color)
{
    for (const Ref<SceneObject>& wheel : Wheels)
        if (Material* rim = OwnMaterial(wheel->FindChild("wheel"), 0))
            rim->SetColor(BaseColor, color);
}

// Level 0 adds 15, level 1 adds 30 with turbo, and level 2 adds 50 with turbo and nitrous. Without
// a level, or with one past the table, the added torque is 0.
bool CarCustomization::AddEnginePower()
{
    static constexpr std::array<float, 3> Added{15, 30, 50}; // newton metres
    const int32_t level = OwnedCar(CarPrefId).Get(CarKeys::Engine, None);
    SetEnginePower(level >= 0 && size_t(level) < Added.size() ? Added[size_t(level)] : 0);
    if (currentRcc) {
        // Both flags are written at every call, so a car whose level drops loses turbo and nitrous
        // again.
        currentRcc->hasTurbo = level == 1 || level == 2;
        currentRcc->hasNitrous = level == 2;
    }
    return true;
}

void CarCustomization::SetEnginePower(float torque)
{
    // Apply is handed the object but not the torque, so the field is set before the call.
    enginePower = torque;
    EngineTuning::Apply(Object());
}

// Each axle has its own spring distance, 0.15 when none is stored, while camber is set wheel by
// wheel from the key of its axle.
bool CarCustomization::AddSuspension()
{
    const OwnedCar car(CarPrefId);
    SetSuspension(true, car.Get(CarKeys::SuspensionFront, UsualSpring));
    SetSuspension(false, car.Get(CarKeys::SuspensionRear, UsualSpring));
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true))
        wheel->camber = car.Get(wheel->IsFront() ? CarKeys::CamberFront : CarKeys::CamberRear);
    return true;
}

void CarCustomization::SetSuspension(bool ofFront, float distance)
{
    for (CarWheel* wheel : Object().GetAllBelow<CarWheel>(true))
        if (wheel->IsFront() == ofFront)
            wheel->Collider().suspensionDistance = distance;
}

bool CarCustomization::AddSpoilers()
{
    // Hides every spoiler before looking at the record, so the one fitted earlier doesn't stay
    // beside the new one. A stored number outside the list leaves them all hidden and returns
    // false, which ends RefreshCar before the body parts.
    for (const Ref<SceneObject>& spoiler : Spoilers)
        spoiler->SetActive(false);
    const int32_t fitted = OwnedCar(CarPrefId).Get(CarKeys::Spoiler, None);
    if (fitted == None)
        return true;
    if (fitted < 0 || size_t(fitted) >= Spoilers.size())
        return false;
    Spoilers[size_t(fitted)]->SetActive(true);
    return true;
}

// --- parts that are screwed on -----------------------------------------------------------------------------

namespace {

// Ties a body part to its record key, its model path and its places on the car. The places are
// pointers to members, so one static table serves all cars, and AddBodyPart and RemoveBodyPart
// need no code for a single part.
struct Mount {
    const CarKey<int32_t>& key;
    const char* model; // its number comes next
    std::vector<Ref<SceneObject>> CarCustomization::*targets;
    std::vector<Ref<SceneObject> CarCustomization::*> fitted; // two: one for each child of the target
};

// The row is picked by the number of the enum value, so the rows must stay in the order of
// BodyPart, and a new part needs a row here.
const Mount& MountOf(BodyPart part)
{
    using Car = CarCustomization;
    static const std::array<Mount, 5> mounts{{
        {CarKeys::TowingHook,
         "TowingHooks/TowingHook",
         &Car::TowingHooksTarget,
         {&Car::TowingHookCustomPrefab}},
        {CarKeys::Hood, "Hoods/Hood", &Car::HoodsTarget, {&Car::HoodCustomPrefab}},
        {CarKeys::FrontLip, "FrontLips/Lip", &Car::FrontLipsTarget, {&Car::FrontLipCustomPrefab}},
        {CarKeys::RoofTop, "RoofTop/rooftop", &Car::RoofTopsTarget, {&Car::RoofTopCustomPrefab}},
        {CarKeys::SideSkirts,
         "SideSkirts/sideskirt",
         &Car::SideSkirtsTarget,
         {&Car::SideSkirtCustomPrefab0, &Car::SideSkirtCustomPrefab1}},
    }};
    return mounts[size_t(part)];
}

}

// One number picks both the place and the model: hood 3 goes onto HoodsTarget[3] and is made from
// "TuningParts/Hoods/Hood3". False means that there is no such place or no such model.
bool CarCustomization::AddBodyPart(BodyPart part)
{
    // The old part goes first, whatever the record says, so a part that is no longer stored also
    // leaves the car.
    RemoveBodyPart(part);
    const Mount& mount = MountOf(part);
    const int32_t number = OwnedCar(CarPrefId).Get(mount.key, None);
    if (number == None)
        return true;
    const std::vector<Ref<SceneObject>>& targets = this->*mount.targets;
    if (number < 0 || size_t(number) >= targets.size() || !targets[size_t(number)])
        return false;
    const SceneObject* model = Content::Template(fmt::format("TuningParts/{}{}", mount.model, number));
    if (!model)
        return false;
    SceneObject* target = targets[size_t(number)].Get();
    for (size_t i = 0; i < mount.fitted.size(); ++i) {
        // A part with one piece hangs on the target itself. Side skirts have two, which go onto
        // the target's children 0 and 1, so a side skirt target needs at least two children.
        SceneObject* fitted = model->Instantiate(mount.fitted.size() > 1 ? target->Child(i).Get() : target);
        // The copy takes the default pose under its parent, so the target alone decides where the
        // part sits.
        fitted->SetLocalPose({});
        this->*mount.fitted[i] = fitted;
    }
    return true;
}

void CarCustomization::RemoveBodyPart(BodyPart part)
{
    const Mount& mount = MountOf(part);
    // The part counts as fitted only when all its references are set, which for side skirts means
    // both.
    if (std::ranges::all_of(mount.fitted, [this](auto fitted) { return bool(this->*fitted); }))
        for (const auto fitted : mount.fitted)
            (this->*fitted)->Destroy();
}

// --- plate and neon ----------------------------------------------------------------------------------------

bool CarCustomization::ChangePlateMaterial()
{
    // The design is read from Prefs directly and not from the car's record. When none was chosen,
    // the material stays as it is.
    if (!Prefs::Has(PlateKey))
        return true;
    // A negative number is taken as design 0, so -1 shows plate0.
    const int32_t design = std::max(Prefs::GetInt(PlateKey), 0);
    const auto texture = Content::Load<Texture>(fmt::format("TuningParts/Plates/plate{}", design));
    if (!PlateMaterial || !texture)
        return false;
    PlateMaterial->SetTexture(BaseMap, texture);
    return true;
}

bool CarCustomization::AddNeons()
{
    const OwnedCar car(CarPrefId);
    // Neon needs both a stored number and a color. The number only says that there is neon; the
    // look comes from the color.
    if (car.Get(CarKeys::Neon, None) == None || !car.Has(CarKeys::NeonColor)) {
        RemoveNeons();
        return true;
    }
    // A car without neon objects has nothing to light, which doesn't count as a failure.
    if (!NeonsPrefab)
        return true;
    Log::Info("Neon Eklendi");
    NeonsPrefab->ForEachChild([&](SceneObject& child) {
        // Only children that draw a line are colored and switched on.
        if (LineRenderer* line = child.Get<LineRenderer>()) {
            line->color = car.Get(CarKeys::NeonColor);
            child.SetActive(true);
        }
    });
    return true;
}

void CarCustomization::RemoveNeons()
{
    if (NeonsPrefab)
        NeonsPrefab->ForEachChild([](SceneObject& child) { child.SetActive(false); });
}

// --- values that aren't kept -------------------------------------------------------------------------------

void CarCustomization::ChangeCarColorMulti(float r, float g, float b)
{
    // Paints this car without writing to its record, so a later RefreshCar puts a stored color
    // back. Alpha is fixed at 1, while the windows take theirs from the caller.
    if (Material* paint = OwnMaterial(CarBodyColor, CarBodyTextureNbr))
        paint->SetColor(BaseColor, {r, g, b, 1});
}

void CarCustomization::ChangeWindowsColorMulti(float r, float g, float b, float a)
{
    if (Material* glass = OwnMaterial(CarWindowsColor, CarWindowsTextureNbr))
        glass->SetColor(BaseColor, {r, g, b, a});
}

void CarCustomization::ChangePrintsColorMulti(int32_t print)
{
    if (Material* paint = OwnMaterial(CarBodyColor, 0))
        paint->SetTexture(BaseMap, print < 0 ? nullptr : Print(print));
}

void CarCustomization::ChangeStickersColorMulti(int32_t sticker, float r, float g, float b, float a)
{
    ShowSticker(sticker, {r, g, b, a});
}

void CarCustomization::ChangeWheelsMulti(int32_t wheels)
{
    FitWheels(wheels);
}

void CarCustomization::ChangeWheelColorsMulti(float r, float g, float b, float a)
{
    PaintWheels({r, g, b, a});
}

void CarCustomization::AddEnginePowerMulti(int32_t level)
{
    // Levels count from 1 here and give 50, 100 or 150. Any other level leaves the torque alone,
    // and turbo and nitrous aren't touched in either case.
    if (level >= 1 && level <= 3)
        SetEnginePower(50.0f * float(level));
}

// A distance below 0.05 means "leave this axle alone": 0.1 and 0 change the front only.
void CarCustomization::AddSuspensionMulti(float front, float rear)
{
    constexpr float Shortest = 0.05f;
    if (front >= Shortest)
        SetSuspension(true, front);
    if (rear >= Shortest)
        SetSuspension(false, rear);
}

void CarCustomization::AddSpoilersMulti(int32_t spoiler)
{
    // A negative number hides all spoilers, and a number past the end of the list does nothing.
    if (spoiler >= 0 && size_t(spoiler) < Spoilers.size())
        Spoilers[size_t(spoiler)]->SetActive(true);
    else if (spoiler < 0)
        for (const Ref<SceneObject>& each : Spoilers)
            each->SetActive(false);
}

}
